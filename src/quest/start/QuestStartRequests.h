#pragma once

#include "battle/store/DungeonData.h"
#include "framework/core/json/CXJsonValue.h"

/// The two requests that begin a quest. "start" asks what the quest holds and costs nothing; "execute" pays
/// for it.
namespace QuestStartRequests {

using Body = gorvanApp::util::CXJsonValue::Object;

/// `mtime` is the time of the start, in milliseconds; both requests name the same.
Body startBody(const DungeonData& session, const std::string& mtime);
Body executeBody(const DungeonData& session, int64_t challengeId, const std::string& mtime);

/// Fills the session, and saves it for a resume.
void readStartAnswer(DungeonData& session, JSON::Value answer, const std::string& mtime);
/// Takes the life points that the units have left after a soul poker's bet.
void mUpdateCurrentSoulChipWhenExecute(DungeonData& session, JSON::Value answer);

} // namespace QuestStartRequests
