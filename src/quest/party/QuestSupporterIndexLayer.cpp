#include "quest/party/QuestSupporterIndexLayer.h"

#include "engine/director/view.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/UtilButtonAnimationObject.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "quest/party/PartyFrame.h"
#include "quest/party/SupporterRows.h"

using namespace engine;

namespace {

constexpr Rect kView{0, 50, 320, 365};
constexpr float kSlideSecondsPerRow = 0.07f;
constexpr float kLongPressSeconds = 0.5f;

/// A finger that has just missed the back, sort or reload button chooses nobody.
bool isBesideButton(Point place)
{
    const bool isLeft = place.x < 52;
    const bool isRight = place.x > 268;
    return (place.y < 112 && (isLeft || isRight)) || (place.y > 360 && isRight);
}

} // namespace

QuestSupporterIndexLayer::QuestSupporterIndexLayer(Listener& listener) : listener_(listener)
{
    setViewType(PersonalDatabase::getInstance()->userAction().supporterSelectViewType);
}

void QuestSupporterIndexLayer::setViewType(int type)
{
    const bool showsBonus = type == kBonusView && QuestSupportersData::sharedData().isOpenFriendBonus();
    viewType_ = showsBonus ? kBonusView : kNormalView;
    PersonalDatabase::getInstance()->update(&UserAction::supporterSelectViewType, viewType_);
}

void QuestSupporterIndexLayer::mChangeView()
{
    setViewType(viewType_ == kNormalView ? kBonusView : kNormalView);
    buildList(false);
}

// --- The rows

void QuestSupporterIndexLayer::mShowSupporterIndex(SupporterIndexInfo supporters)
{
    supporters_ = std::move(supporters);
    buildList(true);
}

void QuestSupporterIndexLayer::buildList(bool slidesIn)
{
    const float scrolled = list_ ? list_->getScrollPerY() : 1;
    removeAllChildren();
    detailButtons_.assign(supporters_.size(), nullptr);

    const Ref<GXListView> list = GXListView::create({0, 415}, kView.size());
    list->setMargin(56, 8, 75, 0);
    list->setItemIntervalV(20);
    list->setLongTouchInterval(kLongPressSeconds);
    for (size_t index = 0; index < supporters_.size(); ++index) {
        const Ref<Node> item = Sprite::create();
        Node* row = put(item, createRow(index), {}, Anchor::kLowerLeft);
        item->setAnchor(Anchor::kLowerLeft);
        item->setContentSize(row->contentSize());
        if (slidesIn) UIAnimation::sliding(row, kSlideSecondsPerRow * static_cast<float>(index + 1));
        list->addItem(item);
    }
    list->registerEventHandler(this);
    list->buildListView();
    list->setScrollPerY(scrolled);
    UtilFunc::setScrollViewConfiguration(list->getScrollView());
    if (PartyFrame::isSoulChipLesson()) list->getScrollView()->setDirection(GXScrollView::kFixed);
    addChild(list);
    list_ = list;
}

Ref<Node> QuestSupporterIndexLayer::createRow(size_t row)
{
    if (viewType_ == kBonusView) return SupporterRows::mCreateRowSupporterBonus(supporters_[row]);

    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        "friend_detail_btn.png", bind(this, [this, row] { listener_.tapDetail(row); }));
    button->setPosition(93, 19);
    button->setIsRapid(true);
    detailButtons_[row] = button.get();
    const Ref<KemoScrollMenu> menu = KemoScrollMenu::create({button});
    menu->setTouchRect(kView);
    return SupporterRows::mCreateRow(supporters_[row], menu);
}

void QuestSupporterIndexLayer::mUpdateSelectedSupporterSprite(size_t row, const SupporterInfo& supporter)
{
    supporters_.at(row) = supporter;
    Node* item = list_->getItemAtIndex(row);
    item->removeAllChildren();
    put(item, createRow(row), {}, Anchor::kLowerLeft);
}

// --- Fingers

/// The list hears of a finger on a row's button, too.
bool QuestSupporterIndexLayer::isOnDetailButton(size_t row, Point place) const
{
    const Node* button = detailButtons_[row];
    return button && button->bounds().contains(button->parent()->toLocal(place));
}

void QuestSupporterIndexLayer::itemTouchBegan(GXListView*, GXListViewEventArgs* args)
{
    const Point place = args->touch->location();
    args->ignore = isOnDetailButton(args->index, place);
    if (args->ignore) return;
    UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(args->item);
    isFingerOnCoin_ = place.x > 10 && place.x < 72;
}

void QuestSupporterIndexLayer::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    if (!isBesideButton(args->touch->location())) listener_.tapSupporter(supporters_[args->index]);
}

void QuestSupporterIndexLayer::itemLongTouched(GXListView*, GXListViewEventArgs* args)
{
    if (!isFingerOnCoin_ || PartyFrame::isSoulChipLesson()) return;
    args->ignore = true;
    listener_.pressUnit(supporters_[args->index].card);
}
