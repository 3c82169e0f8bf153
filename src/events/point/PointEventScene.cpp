#include "events/point/PointEventScene.h"

#include "events/rewards/EventRefusal.h"
#include "events/rewards/RewardPictures.h"
#include "events/rewards/RewardReceipt.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/platform/LinkerKemo.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/ItemListDialog.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "units/custom/UnitCustomScene.h"

using namespace engine;

namespace {

const RegisteredScreen<PointEventScene> registered("PointEventScene");

} // namespace

/// The answer offers the help only once. With a key it does so again when it got lost.
void PointEventScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kPointEvent, FooterView::kNone);
    setHearsBackKey(true);
    ask(Method::kGet, "/point_event_rewards?request_key=" + UtilFunc::getGuid(), &PointEventScene::showEvent);
}

bool PointEventScene::backKey()
{
    ScreenRegister::open("MyPageScene", ScreenChange::Top);
    return true;
}

/// Where points can be spent, there may be fewer after a visit to another screen.
void PointEventScene::onEnter()
{
    GXScene::onEnter();
    const int32_t type = PointEventData::today().event.pointType;
    if (!banner_ || (type != tPointEventInfo::kExchange && type != tPointEventInfo::kCustom)) return;
    showPoint();
    if (type == tPointEventInfo::kCustom) showRewards();
}

// --- The server

void PointEventScene::showEvent(JSON::Value answer)
{
    PointEventData::today().read(answer);
    HeaderData::takeCurrentUser(answer);
    const tPointEventInfo& event = PointEventData::today().event;
    const bool isSecret =
        event.pointType == tPointEventInfo::kPoints && event.withTotalRewards() && event.hideInfoForTotal;
    side_ = isSecret || event.pointType == tPointEventInfo::kDamage ? tRewardInfo::kTotal
                                                                    : tRewardInfo::kPersonal;
    showContents();
    showBeforeMainContentsDisplayIfNeeded();
}

void PointEventScene::showNewState()
{
    const float place = list_ ? list_->place() : 1;
    showContents();
    if (list_) list_->scrollTo(place);
    if (PointEventData::today().event.pointType == tPointEventInfo::kCustom) showLentUnit();
}

void PointEventScene::httpRefusedCallback(const Refusal& refusal)
{
    EventRefusal::tell(this, refusal);
}

// --- Receiving

void PointEventScene::receiveAll()
{
    std::vector<PointEventData::Wanted> wanted;
    std::vector<ItemListDialog::Item> items;
    const PointEventData& data = PointEventData::today();
    for (const tRewardInfo& reward : data.rewards) {
        if (reward.rewardType != side_ || reward.receiveStatus != tRewardInfo::kReceivable || reward.isUnit())
            continue;
        wanted.push_back({reward.id, data.timesDue(reward)});
        items.push_back({.name = reward.text, .count = fill("x %d", {wanted.back().count})});
    }
    const Ref<KemoDialog> dialog = ItemListDialog::create({"下記アイテムを受け取りますか？", "", items});
    dialog->mSetTarget(this, [this, wanted](KemoDialog* answered) {
        if (answered->result() != KemoDialog::kYes) return;
        if (list_) list_->scrollTo(1); // where a unit that is left waits
        httpPointEventGetReward(wanted);
    });
    dialog->mShowDialog(this);
}

void PointEventScene::httpPointEventGetReward(const std::vector<PointEventData::Wanted>& wanted)
{
    const PointEventData& data = PointEventData::today();
    std::string text;
    if (data.event.pointType != tPointEventInfo::kCustom)
        text = fill(LiteralReader::create("event_scene")
                        .getString("after_receive_message", "報酬を%d件受け取りました。"),
                    {PointEventData::countOf(wanted)});
    receiveEventRewards(*this, data.receiveBody(wanted), text, &PointEventScene::showNewState);
}

// --- The buttons of the layout

void PointEventScene::callbackButtonPressdLyt(int tag, Node*)
{
    switch (tag) {
    case PointEventLytBuildLayer::kTweet: return share("/social_share/tweet");
    case PointEventLytBuildLayer::kLine: return share("/social_share/line");
    case PointEventLytBuildLayer::kQuest: return questCallback();
    case PointEventLytBuildLayer::kHelp: return helpCallback();
    default: return;
    }
}

void PointEventScene::share(const char* path)
{
    ask(Method::kPost, path, &PointEventScene::openSharing);
}

void PointEventScene::openSharing(JSON::Value answer)
{
    LinkerKemo::linkToUrl(JSON::getString(answer, "url"));
}

/// Where a unit is built, that is what the event is about.
void PointEventScene::questCallback()
{
    if (PointEventData::today().event.pointType != tPointEventInfo::kCustom) {
        ScreenRegister::open("StageListScene", ScreenChange::Top);
        return;
    }
    for (const tRewardInfo& reward : PointEventData::today().rewards)
        if (reward.rewardType == tRewardInfo::kCampaignStart) {
            UnitCustomScene::sCustomUnitCardNumber = reward.cardInfo.number;
            break;
        }
    ScreenRegister::open("UnitCustomScene", ScreenChange::Push);
}

void PointEventScene::helpCallback()
{
    const tPointEventInfo& event = PointEventData::today().event;
    if (event.pointType == tPointEventInfo::kCustom)
        return HelpImageLayer::showText(this, "help_bg_how_to_play.png", "help_customunit_text.png");
    HelpImageLayer::create(eventPicture("point_help_%04d.png", event.pointEventId))->showHelp(this);
}
