#pragma once

#include "battle/modes/QuestModeType.h"
#include "battle/store/DungeonData.h"
#include "framework/core/json/CXJsonValue.h"

/// The last exchange of a quest: what the server is told, and what its answer changes. Both work on the
/// session and the player's records, and need no screen.
namespace Zyn::QuestReport {

/// What only the running battle knows.
struct Ending {
    kQuestModeType mode = kQuestModeType::Normal;
    int64_t score = 0; ///< actions, chips or milliseconds, by the mode
    std::string requestKey;
};

/// Whether the last wave was won. Otherwise the quest is given up.
bool isWon(const DungeonData& session);
std::string path(const DungeonData& session);
gorvanApp::util::CXJsonValue::Object body(const DungeonData& session, const Ending& ending);

/// Takes in an answer that is no refusal, and marks what has to be fetched anew.
void readAnswer(DungeonData& session, JSON::Value answer);

} // namespace Zyn::QuestReport
