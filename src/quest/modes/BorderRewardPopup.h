#pragma once

#include "quest/rewards/BorderRewardList.h"
#include "quest/rewards/QuestPopup.h"

#include <array>

/// What a quest gives for which time or score, behind two tabs: once for the best result, and again for each
/// run.
class BorderRewardPopup : public QuestPopup {
public:
    enum Tab { kBest, kRun, kTabs };
    enum class Stamp { None, Reached, Received };
    struct Row {
        std::vector<BorderRewardList::Word> border;
        Stamp stamp = Stamp::None;
        std::vector<RewardInfo> rewards;
    };
    using Rows = std::array<std::vector<Row>, kTabs>;

    /// The tabs are named in "literals_TEXTS.json".
    explicit BorderRewardPopup(const char* texts, const Rows& rows, const engine::Callback& closed = {});

    void show(engine::Node* screen) { mScaleOpen(screen); }
    /// For a screen that sees to its input itself, and adds the popup.
    void showWithoutInput() { mScaleOpen(); }

private:
    void showTab(int tab);

    std::array<engine::Node*, kTabs> lists_{}; // children; each keeps its place
};
