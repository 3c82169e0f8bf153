#pragma once

#include "quest/map/StageMapTimeAttackInfo.h"
#include "quest/rewards/QuestPopup.h"

#include <array>

/// What a time attack gives for which time: once for the best time, and again for each run.
class QuestTimeAttackRewardPopup : public QuestPopup {
public:
    static void show(engine::Node* screen, const StageMapTimeAttackInfo& record);

    explicit QuestTimeAttackRewardPopup(const StageMapTimeAttackInfo& record);

private:
    void showTab(int tab);

    std::array<engine::Node*, 2> lists_{}; // children; each keeps its place
};
