/*
 * Builds the home screen's row of buttons and the button for the day's missions, and keeps their
 * badges up to date. Each button carries its Button value as its tag, by which it is found again,
 * and reports it to tapped_. Once a second the counts are read from HomeState, badges are made,
 * moved or removed, and the mission button's glow and bubble are rebuilt if what they show has
 * changed. Afterwards the blinking parts are started afresh together.
 */
#include "home/main/HomeButtons.h"

#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/handover/HomeState.h"
#include "game/core/handover/Lessons.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/bar/HeaderView.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"

using namespace engine;

namespace {

constexpr Point kDailyMissionPlace = View::kCentre - Point{112, 97};
constexpr int kGlowTag = 30;
enum Z { kMissionPartsZ = 1, kDailyMissionZ, kBadgeZ };
constexpr Colour kClosed{96, 96, 96};

constexpr FontDefinition kBubbleText{
    .font = "TT_NewCezanne-M",
    .size = 9,
    .shadow = FontDefinition::Shadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 0},
};

/// Where a button of the row stands, counted from the right edge.
Point inRow(float fromRight)
{
    return {View::kDesign.width - fromRight, View::kDesign.height - HeaderView::headerSize().height - 20};
}
// Functions and not constants, because inRow asks for the header's size, which should happen on
// use and not while the program's globals are being set up. The buttons stand 41 apart.
const auto kFriendPlace = [] { return inRow(21); };
const auto kInformationPlace = [] { return inRow(62); };
const auto kPresentPlace = [] { return inRow(103); };
const auto kMissionPlace = [] { return inRow(144); };

/// Where the badge lies on its button: the more figures it has, the further it moves over it.
Point badgeOffset(int32_t count, float one, float two, float three)
{
    // With 12, 10 and 8, a count of 5 gives 12, 40 gives 10 and 100 gives 8; the height stays at
    // 15.
    return {count < 10 ? one : count < 100 ? two : three, 15};
}

/// While the player is still in the tutorial's quest, there are no missions.
bool hasMissions()
{
    return !HeaderData::getData().getTutorialQuestFlag();
}

} // namespace

bool HomeButtons::init()
{
    addChild(makeMenu(kFriend, "myp_btn_friend.png", kFriendPlace()));
    addChild(makeMenu(kPresent, "myp_btn_message.png", kPresentPlace()));
    addChild(makeMenu(kInformation, "myp_btn_information.png", kInformationPlace()));
    showMissionButton();
    showDailyMissionButton();
    // Comes after the buttons, since the update reaches into missionMenu_.
    every<&HomeButtons::updateBudgeStatus>(1);
    return Node::init();
}

Ref<MenuSpriteButtonKemo> HomeButtons::makeMenu(Button button, const std::string& picture, Point place)
{
    Ref<MenuItemSpriteButton> item = MenuItemSpriteButton::create(
        ColorBlendSpriteKemo::create(picture), bind(this, [this, button] { tapped_(button); }));
    item->setAnimKind(MenuItemSpriteButton::AnimKind::WhiteFlash);
    item->setPosition(place);
    item->setTag(button);
    return MenuSpriteButtonKemo::create({item});
}

// Missions
// ----------------------------------------------------------------------------------------------------

void HomeButtons::showMissionButton()
{
    const bool isLimited = hasMissions() && !HomeState::sMissionInformation.empty();
    missionMenu_ = makeMenu(kMission, isLimited ? "myp_btn_mission_limited.png" : "myp_btn_mission_off.png",
                            kMissionPlace());
    addChild(missionMenu_, 0, kMissionMenuTag);
    // Without missions the button keeps its place in the row, but is darkened and can't be tapped.
    if (hasMissions()) return;
    auto* item = missionMenu_->child<MenuItem>(kMission);
    item->setColour(kClosed);
    item->setEnabled(false);
}

std::string HomeButtons::missionText() const
{
    // A notice goes before the count of rewards. The text comes from missionState_, which must
    // therefore be set before the parts are built.
    if (!missionState_.information.empty()) return missionState_.information;
    return fill(commonText("mission_speech_bubble"), {HomeState::sReceivableMissionCount});
}

/// The button shines, and says why. For rewards the glow stands in place of its still picture.
void HomeButtons::showMissionParts()
{
    if (missionParts_) missionParts_->remove();
    missionParts_ = nullptr;
    const bool isLimited = !missionState_.information.empty();
    const bool shines = isLimited || missionState_.isReceivable;
    // The picture is hidden only for rewards without a notice. This stands before the early
    // return, so that the picture comes back when there is nothing left to shine for.
    missionMenu_->child<MenuItemSpriteButton>(kMission)->image()->setVisible(isLimited || !shines);
    if (!shines) return;

    Ref<Node> parts = Node::create();
    Ref<GXSSPlayerKemo> glow = GXSSPlayerKemo::create(
        isLimited ? "mypage_button_mission_limited_glow_anime.ssd" : "mypage_button_mission_glow_anime.ssd",
        0);
    glow->setPosition(kMissionPlace());
    // syncBlinkables finds the glow by this tag.
    parts->addChild(glow, 0, kGlowTag);

    Ref<Sprite> bubble = Sprite::createOrEmpty("myp_speechbubble_mission.png");
    bubble->setPosition(kMissionPlace() + Point{71, -27});
    Ref<KemoLabelTTF> text = KemoLabelTTF::create(missionText(), kBubbleText);
    // Room for 14 characters of size 9, which is 126.
    text->shortenWidth(14 * kBubbleText.size);
    text->setPosition(bubble->contentSize().width / 2 - 2, bubble->contentSize().height / 2 + 0.2f);
    bubble->addChild(text);
    parts->addChild(bubble, 2);
    addChild(parts, kMissionPartsZ);
    missionParts_ = parts;
}

// The day's missions
// ----------------------------------------------------------------------------------------------------

void HomeButtons::showDailyMissionButton()
{
    Ref<MenuSpriteButtonKemo> menu = makeMenu(kDailyMission, "banner_daily_mission.png", kDailyMissionPlace);
    auto* item = menu->child<MenuItemSpriteButton>(kDailyMission);
    item->setAnimKind(MenuItemSpriteButton::AnimKind::PushDown);
    item->setIsRapid(true);
    addChild(menu, kDailyMissionZ);

    const Size size = item->contentSize();
    // The item's place is its middle, so half its size leads to the lower left corner, from which
    // mark and badge are measured.
    const Point corner = kDailyMissionPlace - Point{size.width / 2, size.height / 2};
    if (!HomeState::sIsHitDailyMissionAPI) {
        Ref<Sprite> mark = Sprite::createOrEmpty("daily_mission_mypage_new.png");
        mark->setPosition(corner + Point{85, 10});
        addChild(mark, kBadgeZ);
    }
    // Made once with the button: its pointer isn't kept, and the update each second leaves it
    // alone.
    updateBadge(nullptr, receivableDailyMissions_, corner + Point{95, 33});
}

// Badges
// ----------------------------------------------------------------------------------------------------

CountBadge* HomeButtons::updateBadge(CountBadge* badge, int32_t count, Point place)
{
    // Callers must store what comes back: at 0 the old badge is removed, and a pointer kept to it
    // would no longer hold.
    if (count < 1) {
        if (badge) badge->remove();
        return nullptr;
    }
    if (!badge) {
        Ref<CountBadge> made = CountBadge::create(count);
        addChild(made, kBadgeZ);
        // The plain pointer stays good after `made` is gone, because the badge is now a child of
        // this node.
        badge = made;
    }
    badge->setCount(count);
    badge->setPosition(place);
    return badge;
}

void HomeButtons::syncBlinkables()
{
    // Badges can be null at a count of 0, and so can the footer. Restarting them in one go keeps
    // them blinking in step, also with one that has just been made.
    for (CountBadge* badge :
         {presentBadge_, friendBadge_, missionBadge_, footer_ ? footer_->getBadge() : nullptr})
        if (badge) badge->restart();
    if (missionParts_) missionParts_->child<GXSSPlayerKemo>(kGlowTag)->setFrameNo(0);
}

void HomeButtons::updateBudgeStatus()
{
    // While the home lesson is due the gifts count as 0, which removes their badge.
    const int32_t gifts = Lessons::Home::isDue() ? 0 : HomeState::sGiftCount;
    presentBadge_ = updateBadge(presentBadge_, gifts, kPresentPlace() + badgeOffset(gifts, 8, 8, 6));
    const int32_t requests = HomeState::sFriendRequestCount;
    // The place is set anew each time, as it depends on the figures: from 9 to 10 requests the
    // offset drops from 10 to 8.
    friendBadge_ = updateBadge(friendBadge_, requests, kFriendPlace() + badgeOffset(requests, 10, 8, 6));
    if (hasMissions()) updateMissionBudgeStatus();
    syncBlinkables();
}

void HomeButtons::updateMissionBudgeStatus()
{
    const int32_t missions = HomeState::sReceivableMissionCount;
    // Must be asked before updateBadge, which sets the badge to the new count.
    const bool isNew = missionBadge_ && missionBadge_->count() != missions;
    missionBadge_ = updateBadge(missionBadge_, missions, kMissionPlace() + badgeOffset(missions, 12, 10, 8));
    const MissionState state{HomeState::sMissionInformation, missions > 0};
    // From 3 to 5 rewards the state stays equal, but the bubble names the number, so isNew forces
    // a rebuild. From 0 to 3 there was no badge to compare with, and the change of state does it.
    // Otherwise the parts are left standing and not built again each second.
    if (state == missionState_ && !isNew) return;
    missionState_ = state;
    showMissionParts();
}
