#pragma once

#include "engine/sprite/sprite.h"

/// What the guide says after a new player's first quest, on the result and about the supporter.
namespace QuestResultTutorialUtility {

enum kResultTutorialMessageId {
    kWhatIsMvp = 1,
    kThisIsMvp,
    kExperience,
    kMvpExperience,
    kItems,
    kItemsUse,
    kUnits,
    kUnitsKept,
    kFriendRequest,
};

/// Null for a number that is no message.
const char* getMessage(kResultTutorialMessageId id);
/// `foot` is the middle of its lower edge. Null for a number that is no message.
engine::Ref<engine::Sprite> createMessageBox(kResultTutorialMessageId id, bool grows = true,
                                             bool hasNextMark = true, engine::Point foot = {160, 70});

} // namespace QuestResultTutorialUtility
