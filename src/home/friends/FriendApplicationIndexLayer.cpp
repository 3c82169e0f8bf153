#include "home/friends/FriendApplicationIndexLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/TouchInterceptLayer.h"
#include "game/ui/layer/put.h"
#include "home/friends/FriendRows.h"
#include "units/detail/PlayerPlate.h"

using namespace engine;

namespace {

constexpr float kMiddle = View::kCentre.x;

} // namespace

FriendApplicationIndexLayer::FriendApplicationIndexLayer(Listener& listener,
                                                         std::vector<FriendApplicationInfo> applications)
    : listener_(listener), applications_(std::move(applications))
{
    showApplicationIndexList();
    showFriendApplicationCount();
}

void FriendApplicationIndexLayer::mRebuildFriendList(std::vector<FriendApplicationInfo> applications)
{
    const float offset = list_->getScrollView()->getScrollOffsetY();
    applications_ = std::move(applications);
    showApplicationIndexList();
    list_->getScrollView()->setScrollOffsetY(offset);
}

void FriendApplicationIndexLayer::showApplicationIndexList()
{
    if (list_) list_->remove();
    std::vector<Ref<Node>> rows;
    for (const FriendApplicationInfo& info : applications_)
        rows.push_back(createApplicationInfoRow(info));
    list_ = FriendRows::showList(this, rows);
}

Ref<Node> FriendApplicationIndexLayer::createApplicationInfoRow(const FriendApplicationInfo& info)
{
    const Ref<Sprite> plate = PlayerPlate::createFriend(info.nickname, info.level, {});
    FriendRows::addComment(plate, info.comment, 210);
    FriendRows::addText(plate, "申請日:", 10, {122, 24});
    FriendRows::addText(plate, info.lastAccess, 10, {122, 13});

    const Ref<KemoScrollMenu> menu = FriendRows::createMenu();
    const Callback showDetail =
        bind(this, [this, &info] { listener_.requestFriendApplicationDetailInfo(info); });
    const int64_t id = info.applicationId;
    FriendRows::addCoin(menu, info.card, PlayerPlate::kFriendCoin, 1, showDetail);
    FriendRows::addButton(menu, "friend_detail_btn.png", {97, 25}, showDetail);
    FriendRows::addButton(menu, "friend_deletion_btn.png", {kMiddle + 32, 26},
                          bind(this, [this, id] { listener_.askRefusal(id); }));
    FriendRows::addButton(menu, "friend_recognition_btn.png", {kMiddle + 104, 26},
                          bind(this, [this, id] { listener_.requestFriendApproval(id); }));
    plate->addChild(menu);
    return PlayerPlate::withHonor(plate, info.honor, PlayerPlate::kFriendOverlap);
}

void FriendApplicationIndexLayer::showFriendApplicationCount()
{
    constexpr float kSeconds = 0.5f;
    Sprite* strip = put(this, "cmn_bg_subtxt.png", {kMiddle, View::kDesign.height - 118}, Anchor::kCentre, 2);
    TouchInterceptLayer::cover(strip);
    strip->run(fadeIn(kSeconds));
    put(this,
        KemoLabelTTF::create(fill("申請数：%2d", {static_cast<int>(applications_.size())}), {.size = 12}),
        {kMiddle - 30, View::kDesign.height - 124}, Anchor::kLowerLeft, 3)
        ->run(fadeIn(kSeconds));

    if (!applications_.empty()) return;
    const Ref<KemoDialog> note =
        KemoDialog::createDialogWithoutButton("フレンド申請はありません。", "フレンド申請");
    note->mSetGrayOut(false);
    note->mSetInteractionControl(false);
    note->mShowDialog(this);
}
