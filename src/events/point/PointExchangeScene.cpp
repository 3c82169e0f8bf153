/*
 * Shows the rewards that today's event offers for exchange. The screen itself sets up the frame,
 * the tabs and the filter, and hands the list over to RewardExchange.
 */
#include "events/rewards/EventRefusal.h"
#include "events/rewards/RewardExchange.h"
#include "events/rewards/RewardPictures.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/layer/MainFrame.h"

namespace {

/// The exchange of a point event, over the event's own screen.
class PointExchangeScene : public gorvanBase::GXScene<PointExchangeScene>,
                           public HttpJsonloaderDelegate<PointExchangeScene> {
    void initScene() override
    {
        // A custom event brings its own background and tabs; the rest of the screen is the same
        // for other events.
        const bool isCustom = PointEventData::today().event.pointType == tPointEventInfo::kCustom;
        MainFrame::build(this, isCustom ? "bg_cpn_customunit.png" : "cmn_bg_spcpn.png", FooterView::kNone);
        MainFrame::showTitle(this, "報酬リスト");
        MainFrame::showTallFoot(this);
        RewardExchange::open(*this, {.tabs = isCustom ? customTabs() : RewardExchange::usualTabs(),
                                     .isOffered = [](const tRewardInfo& reward) {
                                         // The event's reward list also holds personal and total
                                         // rewards, which belong to the event screen and must not
                                         // be offered here.
                                         return reward.rewardType == tRewardInfo::kExchange;
                                     }});
    }

    static std::vector<RewardExchange::Tab> customTabs()
    {
        // The first tab takes whatever isOffered lets through, so skill items stand under both
        // tabs.
        return {{"cmn_tab_customunit_all", [](const tRewardInfo&) { return true; }},
                {"cmn_tab_customunit_skill", [](const tRewardInfo& reward) {
                     return IsCustomLinkSkillItem(reward) || IsCustomBreakSkillItem(reward);
                 }}};
    }

    void httpRefusedCallback(const Refusal& refusal) override { EventRefusal::tell(this, refusal); }
};

// Registers the screen under its name when the program starts. The event screen opens it by this
// same string, so the two must change together.
const RegisteredScreen<PointExchangeScene> registered("PointExchangeScene");

} // namespace
