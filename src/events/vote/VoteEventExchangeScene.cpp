#include "events/rewards/EventRefusal.h"
#include "events/rewards/RewardExchange.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/layer/MainFrame.h"

namespace {

/// The exchange on the day of the vote, over `VoteEventScene`.
class VoteEventExchangeScene : public gorvanBase::GXScene<VoteEventExchangeScene>,
                               public HttpJsonloaderDelegate<VoteEventExchangeScene> {
    void initScene() override
    {
        MainFrame::build(this, "cmn_bg_spcpn.png", FooterView::kNone);
        MainFrame::showTitle(this, "交換所");
        MainFrame::showTallFoot(this);
        RewardExchange::open(*this, {.tabs = RewardExchange::usualTabs(),
                                     .isOffered =
                                         [](const tRewardInfo& reward) {
                                             return reward.rewardType != tRewardInfo::kCampaignStart;
                                         },
                                     .foot = 62});
    }

    void httpRefusedCallback(const Refusal& refusal) override { EventRefusal::tell(this, refusal); }
};

const RegisteredScreen<VoteEventExchangeScene> registered("VoteEventExchangeScene");

} // namespace
