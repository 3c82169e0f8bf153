#include "home/friends/FriendIndexLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/TouchInterceptLayer.h"
#include "game/ui/layer/put.h"
#include "home/friends/FriendRows.h"
#include "units/detail/PlayerPlate.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr Colour kOrange{255, 127, 0};
constexpr float kMiddle = View::kCentre.x;

} // namespace

FriendIndexLayer::FriendIndexLayer(Listener& listener, std::vector<FriendInfo> friends, const Counts& counts)
    : listener_(listener), friends_(std::move(friends)), counts_(counts)
{
    showFriendIndexList();
    showFriendCount();
}

void FriendIndexLayer::changeView()
{
    showsFriendship_ = !showsFriendship_;
    rebuildRows();
}

void FriendIndexLayer::mRebuildFriendList(std::vector<FriendInfo> friends)
{
    friends_ = std::move(friends);
    rebuildRows();
}

/// The rows of the two views differ in height, so the place is kept by its share of the whole.
void FriendIndexLayer::rebuildRows()
{
    const float part = list_->getScrollPerY();
    showFriendIndexList();
    list_->setScrollPerY(part);
}

float FriendIndexLayer::getScrollViewOffset() const
{
    const GXScrollView* view = list_->getScrollView();
    return std::clamp(view->getScrollOffsetY(), 0.0f, view->getMaxOffsetSize().height);
}

void FriendIndexLayer::setScrollViewOffset(float offset)
{
    list_->getScrollView()->setScrollOffsetY(offset);
}

void FriendIndexLayer::showFriendIndexList()
{
    if (list_) list_->remove();
    std::vector<Ref<Node>> rows;
    for (const FriendInfo& info : friends_)
        rows.push_back(showsFriendship_ ? createFriendshipRow(info) : createFriendInfoRow(info));
    list_ = FriendRows::showList(this, rows);
}

Ref<Node> FriendIndexLayer::createFriendInfoRow(const FriendInfo& info)
{
    const Ref<Sprite> plate = PlayerPlate::createFriend(info.nickname, info.level, {});
    FriendRows::addComment(plate, info.comment, 140);
    FriendRows::addText(plate, "最終プレイ：", 10, {122, 15});
    FriendRows::addText(plate, info.lastAccess, 10, {188, 15}, kOrange);

    const Ref<KemoScrollMenu> menu = FriendRows::createMenu();
    const Callback showDetail = bind(this, [this, &info] { listener_.requestFriendDetailInfo(info); });
    if (!info.leaderCards.empty())
        FriendRows::addCoin(menu, info.leaderCards.front(), PlayerPlate::kFriendCoin, 1, showDetail);
    FriendRows::addButton(menu, "friend_detail_btn.png", {97, 25}, showDetail);
    FriendRows::addButton(menu, "friend_release_btn.png", {kMiddle + 104, 26},
                          bind(this, [this, &info] { listener_.askRelease(info); }));
    addFavoriteMark(plate, menu, info);
    plate->addChild(menu);
    return PlayerPlate::withHonor(plate, info.honor, PlayerPlate::kFriendOverlap);
}

void FriendIndexLayer::addFavoriteMark(Node* plate, KemoScrollMenu* menu, const FriendInfo& info)
{
    constexpr Point kPlace{kMiddle + 104, 52};
    if (info.favorable)
        put(plate, "friend_bestfriend_on.png", kPlace);
    else if (counts_.favoritesLeft == 0)
        put(plate, "friend_bestfriend_off.png", kPlace);
    else
        FriendRows::addButton(menu, "friend_bestfriend_button.png", kPlace,
                              bind(this, [this, &info] { listener_.askFavorite(info); }));
}

Ref<Node> FriendIndexLayer::createFriendshipRow(const FriendInfo& info)
{
    constexpr Point kPlace{8, 7};
    const Ref<Sprite> plate = PlayerPlate::createFriendship(info.nickname, {}, info.friendship,
                                                            PlayerPlate::friendIconOf(true, info.favorable));
    const Ref<KemoScrollMenu> menu = FriendRows::createMenu();
    if (!info.leaderCards.empty())
        FriendRows::addCoin(menu, info.leaderCards.front(), PlayerPlate::kFriendshipCoin, 0.9f,
                            bind(this, [this, &info] { listener_.requestFriendDetailInfo(info); }));
    plate->addChild(menu);

    const Ref<Node> row = Node::create();
    put(row, plate, kPlace, Anchor::kLowerLeft);
    row->setContentSize({plate->contentSize().width, plate->contentSize().height + kPlace.y});
    return row;
}

void FriendIndexLayer::showFriendCount()
{
    constexpr float kFoot = View::kDesign.height - 124;
    constexpr float kSeconds = 0.5f;
    const auto favorites =
        static_cast<int>(std::ranges::count(friends_, true, [](const FriendInfo& i) { return i.favorable; }));

    Sprite* strip =
        put(this, "friend_isplay_frame.png", {kMiddle, View::kDesign.height - 118}, Anchor::kCentre, 2);
    TouchInterceptLayer::cover(strip);
    strip->run(fadeIn(kSeconds));
    const auto write = [&](const std::string& text, float x) {
        put(this, KemoLabelTTF::create(text, {.size = 12}), {kMiddle + x, kFoot}, Anchor::kFoot, 3)
            ->run(fadeIn(kSeconds));
    };
    write(fill("フレンド数：%2d/%2d", {static_cast<int>(friends_.size()), counts_.mostFriends}), -90);
    write(fill("戦友数:%d人　残り設定数:%d", {favorites, counts_.favoritesLeft}), 65);

    if (!friends_.empty()) return;
    const Ref<KemoDialog> advice = KemoDialog::createDialogWithoutButton(
        "クエストクリア後に助っ人\nにフレンド申請をするか、\n友達のIDをフレンド検索で調べよう。",
        "フレンドがいません");
    advice->mSetGrayOut(false);
    advice->mSetInteractionControl(false);
    advice->mShowDialog(this);
}
