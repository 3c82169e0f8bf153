#pragma once

#include "events/rewards/AllotGrid.h"
#include "events/rewards/PointEventData.h"
#include "game/core/net/RequestFront.h"

/// Where the player pays the event's points for rewards: how many there are, tabs, a grid to choose from, and
/// the buttons on a tall foot bar. It asks the server itself. A screen is little more than its frame:
///
///     MainFrame::build(this, "cmn_bg_spcpn.png", FooterView::kNone);
///     MainFrame::showTitle(this, "交換所");
///     MainFrame::showTallFoot(this);
///     RewardExchange::open(*this, {.tabs = RewardExchange::usualTabs()});
class RewardExchange : public AllotGrid {
public:
    struct Tab {
        std::string picture; ///< "cpn_tab_all" of "cpn_tab_all_on.png"
        std::function<bool(const tRewardInfo& reward)> has;
    };
    struct Options {
        std::vector<Tab> tabs;
        /// Which of the event's rewards can be exchanged at all.
        std::function<bool(const tRewardInfo& reward)> isOffered;
        float foot = 56; ///< of the grid
    };

    static RewardExchange* open(RequestFront& front, const Options& options);
    RewardExchange(RequestFront& front, Options options);
    /// What was chosen is forgotten with the page.
    ~RewardExchange() override;

    /// All, units, stones, other things, and what there is nowhere else.
    static std::vector<Tab> usualTabs();

protected:
    bool init() override;

private:
    engine::Ref<engine::Node> createCell(size_t index) override;
    void countChanged(size_t index, int32_t count) override;
    void budgetChanged(engine::Node& cell, bool isPayable) override;

    void showTabs();
    void showPoints();
    void showRewards();
    void showButtons();

    void reset();
    void askForExchange();
    void exchange();
    void showNewState();

    RequestFront& front_; ///< whose screen is its parent
    Options options_;
    std::vector<int32_t> shown_; ///< the rewards of the tab, by their places in the event
    int tab_ = 0;
    engine::Weak<engine::Node> points_, buttons_;
};
