#include "home/friends/FriendDetailLayer.h"

#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/KemoPager.h"
#include "units/detail/LeaderSheet.h"
#include "units/detail/PlayerPlate.h"

using namespace engine;

namespace {

constexpr int kZ = 100; // over the bars
constexpr int kShadeTag = 1;
constexpr int kPagerZ = 2, kArrowZ = 32;

std::string titleOf(const FriendDetailInfo& player, size_t page)
{
    if (player.applicationId != 0) return "フレンド申請";
    return fill("フレンド チーム%d", {static_cast<int>(page) + 1});
}

} // namespace

void FriendDetailLayer::show(Node* screen, const FriendDetailInfo& player,
                             const std::vector<Decision>& decisions)
{
    if (player.leaderCards.empty()) return;
    const auto popup = make<FriendDetailLayer>(player, decisions);
    popup->takeInput(screen);
    screen->addChild(popup, kZ);
    popup->castShade(kShade, 1, kShadeTag);
    popup->springUp({});
}

FriendDetailLayer::FriendDetailLayer(const FriendDetailInfo& player, const std::vector<Decision>& decisions)
    : ModalLayer({.startScale = 0.3f, .fadeInSeconds = 0.55f, .endScale = 0, .shrinkSeconds = 0.4f}),
      pages_(player.leaderCards.size())
{
    const Ref<KemoPager> pager = KemoPager::create(View::kDesign);
    for (size_t page = 0; page < pages_; ++page)
        pager->addItem(createPage(player, page, decisions));
    pager->setScrollViewTouchWillMove(pages_ > 1);
    pager->registerEventListener(this);
    addChild(pager, kPagerZ);
    showArrows();
    pageIndexChanged(pager, 0, 0);
}

Ref<Node> FriendDetailLayer::createPage(const FriendDetailInfo& player, size_t index,
                                        const std::vector<Decision>& decisions)
{
    const FriendInfo::FellowLeaderCardInfo& leader = player.leaderCards[index];
    const bool isFriend = player.applicationId == 0;
    const LeaderSheet sheet{
        .nickname = player.nickname,
        .level = player.level,
        .friendIcon = PlayerPlate::friendIconOf(isFriend, player.favorable),
        .unit = leader,
        .abilities = leader.supportSkillIds,
        .specialSlots = leader.attachmentSlotSpecialFlags,
        .raised = -5,
        .rowHeight = 25,
        .iconScale = 0.75f,
        .abilityLetters = 12,
    };
    const LeaderSheet::Extent extent = sheet.extent();

    const Ref<Node> page = Node::create();
    page->setContentSize(View::kDesign);
    page->addChild(PopupFrame::create(
        {.top = extent.top, .height = extent.middleHeight(), .title = titleOf(player, index)}));
    sheet.showOn(page);

    const Ref<KemoScrollMenu> menu = KemoScrollMenu::create();
    const auto add = [&](const char* picture, float x, float y, const Callback& closed) {
        put(menu, MenuItemSpriteButton::create(picture, bind(this, [this, closed] { shrinkAnd(closed); })),
            {View::kCentre.x + x, extent.foot + y});
    };
    constexpr float kApart = 104;
    float x = -kApart * static_cast<float>(decisions.size() - 1) / 2;
    for (const Decision& decision : decisions) {
        add(decision.picture, x, 50, decision.tapped);
        x += kApart;
    }
    add(PopupFrame::kCloseButtonImage, 0, 10, {});
    page->addChild(menu);
    return page;
}

/// They only show the way to swipe.
void FriendDetailLayer::showArrows()
{
    constexpr float kHeight = 267, kNudge = 4;
    leftArrow_ = put(this, "cmn_arrow_left.png", {10, kHeight}, Anchor::kCentre, kArrowZ);
    rightArrow_ = put(this, "cmn_arrow_right.png", {310, kHeight}, Anchor::kCentre, kArrowZ);
    UIAnimation::pointThisWayX(leftArrow_, -kNudge);
    UIAnimation::pointThisWayX(rightArrow_, kNudge);
}

void FriendDetailLayer::pageIndexChanged(gorvanApp::ui::CXPager*, size_t, size_t newIndex)
{
    leftArrow_->setVisible(newIndex > 0);
    rightArrow_->setVisible(newIndex + 1 < pages_);
}

bool FriendDetailLayer::backKey()
{
    close({});
    return true;
}

void FriendDetailLayer::shrinkAnd(const Callback& closed)
{
    removeChild(kShadeTag);
    shrinkAway(bind(this, [this, closed] { close(closed); }));
}

void FriendDetailLayer::close(const Callback& closed)
{
    giveTouchesBack();
    giveBackKeyBack();
    closed();
    remove();
}
