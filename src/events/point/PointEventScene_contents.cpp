/*
 * Draws the event screen anew from today's event and rewards. showContents runs the steps in
 * order: showMainBg makes the banner and keeps it in banner_, and the steps that fill in rewards,
 * points, surroundings and the boss write into it, so it has to come first. side_ chooses between
 * personal and total rewards; a tab changes it and has showContents run again in the next frame.
 * The event's pointType decides the layout and which parts are left out.
 */
#include "events/point/PointEventScene.h"

#include "engine/sprite/progress_bar.h"
#include "events/point/AchieveExchangePanels.h"
#include "events/point/EventCharacters.h"
#include "events/rewards/FeaturedRewards.h"
#include "events/rewards/RewardPictures.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "units/custom/UnitCustomDataModel.h"

using namespace engine;
using Banner = PointEventLytBuildLayer;

namespace {

// Gives the event as const, so the drawing code here can read it but can't change it.
const tPointEventInfo& info()
{
    return PointEventData::today().event;
}

bool isDamageEvent()
{
    return info().pointType == tPointEventInfo::kDamage;
}

// The side matters for damage events and for the default case, which exchange events fall under
// too. A custom event has one layout for both sides.
const char* layoutFor(int32_t pointType, bool showsTotal)
{
    switch (pointType) {
    case tPointEventInfo::kDamage:
        return showsTotal ? "DamageEventTotalRewardLayer.ccbi" : "DamageEventUserRewardLayer.ccbi";
    case tPointEventInfo::kCustom: return "CustomEventRewardLayer.ccbi";
    default: return showsTotal ? "PointEventTotalRewardLayer.ccbi" : "PointEventUserRewardLayer.ccbi";
    }
}

} // namespace

void PointEventScene::showContents()
{
    showMainBg();
    showRewards();
    showPoint();
    // showReceiveAll adds a bar without looking for an old one, so the old one goes here or bars
    // would pile up with each redraw. It stands before the return because a custom event has no
    // such bar.
    removeChild(kReceiveAllTag);
    if (info().pointType == tPointEventInfo::kCustom) return;
    if (info().withTotalRewards()) showSurroundings();
    // The boss belongs to the total side of a damage event, where the points of all players count
    // against one goal.
    if (isDamageEvent() && showsTotal()) showBoss();
    showReceiveAll();
}

void PointEventScene::showMainBg()
{
    constexpr char kPeriodTimeMessage[] = "開催期間:%d/%d %02d:%02dまで";
    constexpr char kRewardPeriodTimeMessageOnTop[] = "受取期間:%d/%d %02d:%02dまで";
    const bool isCustom = info().pointType == tPointEventInfo::kCustom;
    // The two sides may end at different times. This end serves both the period text and the
    // choice of logo below.
    const std::string& end = showsTotal() ? info().eventTotalEndAt : info().eventEndAt;

    // The old banner has to go before the new one is added under the same tag, or it would stay on
    // the screen beneath it.
    removeChild(kBannerTag);
    const Ref<Banner> banner = make<Banner>();
    banner->initialize(layoutFor(info().pointType, showsTotal()));
    banner->setDelegate(this);
    banner->setText(Banner::kPeriod, UtilFunc::createStringTime(end, kPeriodTimeMessage));
    // Damage and custom events tell the time for receiving rewards up here. The others, apart from
    // custom events, which get no bar, have it on the plate in showReceiveAll.
    if (isDamageEvent() || isCustom)
        banner->setText(Banner::kRewardPeriod,
                        UtilFunc::createStringTime(info().rewardExpireAt, kRewardPeriodTimeMessageOnTop));
    banner->setPicture(
        Banner::kMainPicture,
        eventPicture(showsTotal() ? "bg_total_%04d.png" : "bg_user_%04d.png", info().pointEventId));
    banner->setButtonPicture(Banner::kHelp, eventPicture("btn_help_%04d.png", info().pointEventId));

    // Sharing follows the end of the total period on both sides, so it may still be offered on the
    // personal side after that side's own end.
    const bool isRunning = UtilFunc::isMoreTime(info().eventTotalEndAt);
    banner->showSharing(isRunning && info().hasTwitter, isRunning && info().hasLine);
    banner->setVisible(Banner::kLogo, info().withTotalRewards() && !isCustom);
    const std::string logo = fill(showsTotal() ? "logo_total_%04d" : "logo_user_%04d", {info().pointEventId});
    // For event 12 the total side has logo_total_0012.png while its period runs and
    // logo_total_0012_result.png afterwards. The picture is set even where the line above has
    // hidden the logo.
    banner->setPicture(Banner::kLogo, logo + (UtilFunc::isMoreTime(end) ? ".png" : "_result.png"));
    addChild(banner, 0, kBannerTag);
    banner_ = banner;
}

// --- The rewards

void PointEventScene::showRewards()
{
    // Exchange and custom events fill the same place in the banner with contents of their own, and
    // so get neither the list nor the tabs below.
    if (info().pointType == tPointEventInfo::kExchange)
        return banner_->showRewards(FeaturedRewards::create(tRewardInfo::kExchange));
    if (info().pointType == tPointEventInfo::kCustom)
        return banner_->showRewards(createAchieveExchangePanels());

    const bool hasTabs = info().withTotalRewards();
    const float shift = isDamageEvent() ? -32 : 0; // there the boss's gauge needs room
    std::vector<EventRewardList::Row> rows;
    // Runs parallel to rows: both grow in the same pass and skip the same rewards, so a row's
    // index finds its reward id. Anything that filters or sorts one must do so to the other.
    std::vector<int32_t> ids;
    for (const tRewardInfo& reward : PointEventData::today().rewards) {
        if (reward.rewardType != side_) continue;
        rows.push_back(createRow(reward));
        ids.push_back(reward.id);
    }
    // The shift is taken from both the top and the height, so the lower edge stays in place. With
    // tabs the list starts at 250 and is 195 high; in a damage event it starts at 218 and is 163
    // high, and both end at 55.
    const float top = (hasTabs ? 250.0f : 273.0f) + shift;
    const Ref<EventRewardList> list =
        EventRewardList::create(rows,
                                {.frame = eventPicture("reward_frame_%04d.png", info().pointEventId),
                                 .topLeft = {8, top},
                                 .height = (hasTabs ? 195 : 220) + shift,
                                 .foot = isDamageEvent() ? 94.0f : 110.0f},
                                [this, ids](size_t row) {
                                    // ids was copied into the callback, because a tap comes long
                                    // after this function and its vectors are gone. at() throws if
                                    // the row is out of range.
                                    httpPointEventGetReward({{ids.at(row), 1}});
                                });
    const Ref<Node> room = Node::create();
    room->addChild(list);
    list_ = list;
    if (hasTabs) {
        const float y = 259 + shift;
        // Tab 1 is the total side. The tab lit at the start is taken from showsTotal(), so after a
        // redraw the new tabs still show the side the player has chosen.
        room->addChild(TabBar::create({{"tab_personalreward_on.png", "tab_personalreward_off.png", {80, y}},
                                       {"tab_totalreward_on.png", "tab_totalreward_off.png", {240, y}}},
                                      showsTotal() ? 1 : 0,
                                      [this](int tab) {
                                          side_ = tab == 1 ? tRewardInfo::kTotal : tRewardInfo::kPersonal;
                                          // In the next frame, because the tabs go with the rest.
                                          after<&PointEventScene::showContents>(0);
                                      }),
                       1);
    }
    banner_->showRewards(room);
}

// Turns a reward into what the list needs for one row. A row is dark when three things meet: the
// total side is shown, its information is hidden, and the reward isn't achieved yet. Personal
// rewards are therefore not darkened.
EventRewardList::Row PointEventScene::createRow(const tRewardInfo& reward) const
{
    return {.gift = reward.gift(),
            .condition = getConditionOf(reward),
            .name = reward.text,
            .state = stateOf(reward),
            .isRecommended = reward.pickUpContent,
            .isDark =
                showsTotal() && info().hideInfoForTotal && reward.receiveStatus == tRewardInfo::kNotAchieved,
            .unit = reward.cardInfo};
}

// Says what has to be done for a reward. Damage events have wording of their own: points to reach
// on the personal side, and the boss's remaining strength on the total side.
std::string PointEventScene::getConditionOf(const tRewardInfo& reward) const
{
    if (!isDamageEvent()) return getRewardPointString(reward);
    const LiteralReader texts = LiteralReader::create("damage_event");
    // A loopPoint above 0 marks a reward that comes again. With 1000 points, a loopPoint of 500
    // and the name pt, the default text says that 1000 pt must be reached and that another follows
    // for each 500 pt after that. With a loopPoint of 0 it stops after the first part.
    const auto write = [&](const char* once, const char* again, const std::string& points,
                           const std::string& name) {
        return reward.loopPoint > 0 ? fill(texts.getString(again, "%s %s 達成\n以降 %lld %s毎に獲得"),
                                           {points, name, reward.loopPoint, name})
                                    : fill(texts.getString(once, "%s %s 達成"), {points, name});
    };
    if (!showsTotal())
        return write("need_damage_text", "need_damage_loop_text",
                     UtilFunc::getPointString(reward.point, info().userPointNumberOnly),
                     info().personalPointName);
    // reward.point counts up towards the goal, but the text tells what is left. With a goal of
    // 10000, a reward at 3000 is shown as 7000. A reward beyond the goal gives 0, not a negative
    // number.
    const int64_t rest = std::max<int64_t>(info().totalEventPointGoal - reward.point, 0);
    const std::string points = UtilFunc::getPointString(rest, info().totalPointNumberOnly);
    const std::string& name = info().totalPointName;
    // The text for a single reward takes the name before the points, the other way round from
    // write, so it is filled here. Since loopPoint has been tested already, write takes its
    // repeating text on this path.
    return reward.loopPoint > 0 ? write("rest_hp_text", "rest_hp_loop_text", points, name)
                                : fill(texts.getString("rest_hp_text", "残 %s %s"), {name, points});
}

// --- Above them

void PointEventScene::showPoint()
{
    const int32_t id = info().pointEventId;
    // On the total side a damage event counts down what is left, while other events count up what
    // has been gathered.
    const int64_t total = isDamageEvent() ? info().getRestPoint() : info().totalEventPoint;
    const std::string points =
        showsTotal() ? UtilFunc::getPointString(total, info().totalPointNumberOnly)
                     : UtilFunc::getPointString(info().userEventPoint, info().userPointNumberOnly);
    banner_->setPicture(Banner::kPointFrame, fill("point_frame_%04d.png", {id}));
    banner_->setPicture(Banner::kPointCaption,
                        fill(showsTotal() ? "txt_pt_total_%04d.png" : "txt_pt_personal_%04d.png", {id}));
    // A hidden total is replaced by question marks. The personal points stay readable, since the
    // test includes the side.
    banner_->setText(Banner::kPoint, showsTotal() && info().hideInfoForTotal ? "??????????" : points);
    if (info().pointType != tPointEventInfo::kCustom) return;
    // The energy goes through calcDisplayEnergy first, so the number on the screen need not equal
    // the stored one.
    const int32_t energy =
        UnitCustomDataModel::calcDisplayEnergy(UnitCustomDataModel::getInstance()->getEnergy());
    banner_->setText(Banner::kTotalPoint, UtilFunc::getPointString(info().totalEventPoint));
    banner_->setText(Banner::kEnergy, UtilFunc::getPointString(energy));
}

void PointEventScene::showSurroundings()
{
    // The secret covers the total side alone. It changes the effect and lays the hidden main
    // picture over the usual one.
    const bool isSecret = showsTotal() && info().hideInfoForTotal;
    // During a stage period the button has one picture shared by events; otherwise its name
    // carries the event's number.
    banner_->setButtonPicture(Banner::kQuest,
                              info().withinStagePeriod
                                  ? "btn_event_guerrilla.png"
                                  : eventPicture("btn_event_quest_%04d.png", info().pointEventId));
    banner_->setGogogoEffect(isSecret ? info().effectGogogoHideSsd : info().effectGogogoSsd);
    banner_->setPicture(Banner::kHiddenMainPicture,
                        fill("mainimage_hideinfo_%04d.png", {info().pointEventId}));
    banner_->setVisible(Banner::kHiddenMainPicture, isSecret);

    Node* place = banner_->getNodeByTag(Banner::kCharacters);
    // The button, the effect and the hidden picture are done by now. Exchange events, and layouts
    // without a place for characters, stop here.
    if (!place || info().pointType == tPointEventInfo::kExchange) return;
    // They speak when all have come, when there's a secret, or when all is over.
    constexpr size_t kAll = 10;
    const auto& pictures = showsTotal() ? info().backgroundImagesForTotal : info().backgroundImagesForUser;
    // hideInfoForTotal counts on both sides here, unlike in isSecret. With 9 pictures, no secret
    // and time left the message is held back; a tenth picture brings it out.
    const bool speaks =
        pictures.size() == kAll || info().hideInfoForTotal || !UtilFunc::isMoreTime(info().eventTotalEndAt);
    const std::string& message = showsTotal() ? info().messageForTotal : info().messageForUser;
    place->removeAllChildren();
    place->addChild(make<EventCharacters>(
        pictures, EventCharacters::Word{.balloon = showsTotal() ? "sb_vorn.png" : "sb_vuzo.png",
                                        .text = speaks ? message : "",
                                        .place = banner_->getNodeByTag(Banner::kCharactersMessage)}));
}

void PointEventScene::showBoss()
{
    const int64_t rest = info().getRestPoint(), goal = info().totalEventPointGoal;
    // The goal is written here. What is left of it has already been put into kPoint by showPoint.
    banner_->setText(Banner::kRestPoint, UtilFunc::getPointString(goal, info().totalPointNumberOnly));
    const Node* gauge = banner_->getNodeByTag(Banner::kRestPointGauge);
    Sprite* frame = banner_->getSpriteByTag(Banner::kPointFrame);
    // The gauge node serves as a mark for the position, while the bar itself becomes a child of
    // the point frame. If either is missing there is no bar, but the mask below is still set.
    if (gauge && frame) {
        const Ref<ProgressBar> bar = ProgressBar::create("hp_gage_bar.png");
        // Dividing as double keeps the fraction, which whole numbers would lose: 2500 left of
        // 10000 gives 25 percent, not 0. A goal of 0 gives an empty bar instead of a division by
        // zero.
        bar->setPercent(
            goal > 0 ? static_cast<float>(static_cast<double>(rest) / static_cast<double>(goal) * 100) : 0);
        put(frame, bar, gauge->position());
    }
    // The mask appears once nothing is left, and also if the rest has gone below 0.
    banner_->setVisible(Banner::kCrushingMask, rest < 1);
}

// --- Below them

void PointEventScene::showReceiveAll()
{
    constexpr FontDefinition kDeadline{.size = 10, .align = Align::Left};
    constexpr char kRewardPeriodTimeMessage[] = "受け取り期限:\n%d/%d %02d:%02dまで";
    const Ref<Sprite> bar = MainFrame::createTallGround();
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    bar->addChild(menu);
    addChild(bar, MainFrame::kNavibarZ, kReceiveAllTag);
    bar->setAnchor(0, 0);
    bar->setPosition(0, isDamageEvent() ? -16 : 0);

    // A damage event has this deadline in its banner already, from showMainBg, so the plate is
    // left out there.
    if (!isDamageEvent()) {
        Sprite* plate = put(bar, "cmn_bg_btnoverlay_deadline.png", {0, 70}, Anchor::kLowerLeft);
        put(plate,
            KemoLabelTTF::create(UtilFunc::createStringTime(info().rewardExpireAt, kRewardPeriodTimeMessage),
                                 kDeadline),
            {15, 8}, Anchor::kLowerLeft);
    }
    // Here rewards are picked one by one on another screen, so a way to that list takes the place
    // of the button for receiving them together.
    if (info().pointType == tPointEventInfo::kExchange) {
        put(menu,
            MenuItemSpriteButton::create(
                "cpn_btn_gotolist.png",
                [] { ScreenRegister::open("PointExchangeScene", ScreenChange::Push); }),
            {300, 70}, Anchor::kLowerRight);
        return;
    }
    // Looks at the chosen side alone and leaves units out, so a unit as the sole receivable reward
    // keeps the button off. A change of tab redraws the bar and so works this out again.
    const bool isEnabled =
        std::ranges::any_of(PointEventData::today().rewards, [this](const tRewardInfo& reward) {
            return reward.rewardType == side_ && reward.receiveStatus == tRewardInfo::kReceivable &&
                   !reward.isUnit();
        });
    // The two sets of pictures are named differently. Damage events use
    // cpn_btn_exceptunit_190x60_on.png and cpn_btn_exceptunit_190x60_off.png; the others use
    // cpn_btn_exceptunit.png, without a suffix, and cpn_btn_exceptunit_off.png.
    const std::string size = isDamageEvent() ? "_190x60" : "";
    const std::string on = isDamageEvent() ? "_on" : "";
    const Ref<MenuItemSpriteButton> button =
        MenuItemSpriteButton::create("cpn_btn_exceptunit" + size + (isEnabled ? on : "_off") + ".png",
                                     bind(this, &PointEventScene::receiveAll));
    button->setEnabled(isEnabled);
    if (isDamageEvent())
        put(menu, button, {247, 91});
    else
        put(menu, button, {300, 70}, Anchor::kLowerRight);
}
