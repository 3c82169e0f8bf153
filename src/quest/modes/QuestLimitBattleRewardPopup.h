#pragma once

#include "quest/map/StageMapInfo.h"
#include "quest/rewards/QuestPopup.h"

/// What each rank of a limit battle gives the first time, the highest rank first.
class QuestLimitBattleRewardPopup : public QuestPopup {
public:
    static void show(engine::Node* screen, const std::vector<StageMapLimitBattleInfo>& ranks);

    explicit QuestLimitBattleRewardPopup(const std::vector<StageMapLimitBattleInfo>& ranks);
};
