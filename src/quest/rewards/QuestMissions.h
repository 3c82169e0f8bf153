#pragma once

#include "battle/store/DungeonData.h"
#include "engine/sprite/sprite.h"

class KemoLabelTTF;

/// A quest's aims, and the pieces that their popups are drawn from. There are two kinds: the count mission
/// asks for a number of clears, a master mission for anything else.
namespace QuestMissions {

using Mission = DungeonData::QuestMissionRewardInfo;
using Condition = DungeonData::QuestMissionCondition;

bool isCountMission(const Mission& mission);
bool isMasterMission(const Mission& mission);
inline bool isMet(const Condition& condition)
{
    return condition.status == DungeonData::kMissionMet;
}
/// The first of the kind among the aims that the session holds; null when there is none.
const Mission* findCountMission();
const Mission* findMasterMission();

struct Tally {
    int metMasterConditions = 0;
    int masterConditions = 0;
    int clears = 0;
    int clearsNeeded = 0;
};
Tally tally(const std::vector<Mission>& missions);

// --- Pieces. They stand around x = 0 of their parent.

/// Heights of the middles of a card's two ends, and how much of what lies between them is filled.
struct Card {
    const char* kind; ///< "round" for aims, "drop" for drops
    float top, filled, bottom;
};
void addCard(engine::Node* parent, const Card& card);

/// "クリアする(現在 03/10回)"
std::string describeCount(const Condition& condition);
KemoLabelTTF* addLine(engine::Node* parent, const std::string& text, float y, engine::Point anchor,
                      float plateY);
constexpr engine::Colour kMetColour{102, 102, 102};
constexpr float kBadgeScale = 0.8f;
engine::Sprite* addBadge(engine::Node* line);
/// Greys the line, and gives it its badge.
void markAsMet(engine::Node* line);

} // namespace QuestMissions
