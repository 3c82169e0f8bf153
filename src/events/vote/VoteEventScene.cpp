#include "events/vote/VoteEventScene.h"

#include "events/rewards/EventRefusal.h"
#include "events/rewards/FeaturedRewards.h"
#include "events/rewards/PointEventData.h"
#include "events/rewards/RewardPictures.h"
#include "events/rewards/RewardReceipt.h"
#include "events/vote/BonusUnitHelp.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "quest/map/MapPlace.h"

using namespace engine;
using Banner = PointEventLytBuildLayer;

namespace {

const RegisteredScreen<VoteEventScene> registered("VoteEventScene");

} // namespace

void VoteEventScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kPointEvent, FooterView::kNone);
    setHearsBackKey(true);
    ask(Method::kGet, "/point_event_rewards", &VoteEventScene::showEvent);
}

bool VoteEventScene::backKey()
{
    ScreenRegister::open("MyPageScene", ScreenChange::Top);
    return true;
}

/// Some points may have been paid on the screen that lay above.
void VoteEventScene::onEnter()
{
    GXScene::onEnter();
    const tPointEventInfo& event = PointEventData::today().event;
    if (banner_) showPoints(UtilFunc::getPointString(event.userEventPoint, event.userPointNumberOnly));
}

void VoteEventScene::httpRefusedCallback(const Refusal& refusal)
{
    EventRefusal::tell(this, refusal);
}

void VoteEventScene::showEvent(JSON::Value answer)
{
    PointEventData::today().read(answer);
    HeaderData::takeCurrentUser(answer);
    showHeadContents();
    addChild(FeaturedRewards::create());
    showFootContents();
    receiveRewardIfNeeded();
}

// --- What there is to see

void VoteEventScene::showHeadContents()
{
    const tPointEventInfo& event = PointEventData::today().event;
    const int32_t id = event.pointEventId;
    const Ref<Banner> banner = make<Banner>();
    banner->initialize("PointEventExchangeRewardLayer.ccbi");
    banner->setDelegate(this);
    banner->setText(Banner::kPeriod,
                    UtilFunc::createStringTime(event.eventEndAt, "開催期間:%d/%d %02d:%02dまで"));
    banner->setText(Banner::kRewardPeriod,
                    UtilFunc::createStringTime(event.rewardExpireAt, "受取期限:%d/%d %02d:%02dまで"));
    banner->setPicture(Banner::kMainPicture, eventPicture("bg_user_%04d.png", id));
    banner->setPicture(Banner::kPointFrame, fill("point_frame_%04d.png", {id}));
    banner->setPicture(Banner::kPointCaption, fill("txt_pt_personal_%04d.png", {id}));
    banner->setButtonPicture(Banner::kQuest, fill("btn_event_quest_%04d.png", {id}));
    banner->setButtonPicture(Banner::kBonusUnits, fill("btn_bonusunit_%04d.png", {id}));
    banner->setButtonPicture(Banner::kHelp, fill("btn_howtoplay_%04d.png", {id}));
    addChild(banner);
    banner_ = banner;
    showPoints(UtilFunc::getPointString(event.userEventPoint));
}

void VoteEventScene::showPoints(const std::string& points)
{
    constexpr float kRoomBesideCaption = 66;
    KemoLabelTTF* label = banner_->getLabelByTag(Banner::kPoint);
    if (!label) return;
    label->setText(points);
    label->setScaleX(1);
    label->shortenWidth(kRoomBesideCaption);
}

void VoteEventScene::showFootContents()
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    const auto add = [&](const char* picture, const char* screen, Point place, Point anchor) {
        put(menu,
            MenuItemSpriteButton::create(picture,
                                         [screen] { ScreenRegister::open(screen, ScreenChange::Push); }),
            place, anchor);
    };
    add("cpn_btn_vuzoselection.png", "VoteScene", {20, 70}, Anchor::kLowerLeft);
    add("cpn_btn_gotolist.png", "VoteEventExchangeScene", {300, 70}, Anchor::kLowerRight);
    Sprite* bar = put(this, MainFrame::createTallGround(), {0, 0}, Anchor::kLowerLeft, MainFrame::kNavibarZ);
    bar->addChild(menu);
}

void VoteEventScene::callbackButtonPressdLyt(int tag, Node*)
{
    constexpr int32_t kSpecialStages = 100;
    const tPointEventInfo& event = PointEventData::today().event;
    switch (tag) {
    case Banner::kQuest:
        MapPlace::goToPart(kSpecialStages);
        ScreenRegister::open("StageListScene", ScreenChange::Top);
        return;
    case Banner::kHelp:
        return HelpImageLayer::create(eventPicture("point_help_%04d.png", event.pointEventId))
            ->showHelp(this);
    case Banner::kBonusUnits: return showSpecialAtkHelp(this, event);
    default: return;
    }
}

// --- The gift for who comes for the first time

void VoteEventScene::receiveRewardIfNeeded()
{
    const tRewardInfo* gift = PointEventData::today().startReward();
    if (!PointEventData::today().event.firstTransaction || !gift) return;
    const LiteralReader texts = LiteralReader::create("event_scene");
    const std::string text = texts
                                 ? texts.getString("first_reward_msg_sp")
                                 : "SPキャンペーン開始報酬として、「%s」をメッセージBOXにお送りいたします。";
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(fill(text, {gift->text}));
    dialog->mSetTarget(bind(this, &VoteEventScene::receiveRewardFromServer));
    dialog->mShowDialog(this);
}

void VoteEventScene::receiveRewardFromServer()
{
    const std::vector<PointEventData::Wanted> gifts = PointEventData::today().startRewards();
    receiveEventRewards(*this, PointEventData::today().receiveBody(gifts),
                        fill("報酬を%d件受け取りました。", {gifts.size()}), {});
}
