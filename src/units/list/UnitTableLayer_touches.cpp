#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/input/TouchUtil.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/button/UtilButtonAnimationObject.h"
#include "units/list/UnitTableLayer.h"
#include "units/list/UnitTableLayerPopup.h"

using namespace engine;

namespace {

/// The function may bring the list another one while it runs.
void tell(const std::function<void(const UserCardInfo&)>& function, const UserCardInfo& unit)
{
    if (const auto kept = function) kept(unit);
}

} // namespace

bool UnitTableLayer::isBetweenBars(Point finger)
{
    const float fromTop = View::kDesign.height - finger.y;
    return fromTop > kUnitTouchLimitHeightTop && fromTop < kUnitTouchLimitHeightBottom;
}

/// The dial takes no fingers while the list moves, and nobody means the unit behind it.
void UnitTableLayer::itemTouchBegan(List*, Event* event)
{
    const Point finger = event->touch->location();
    const CustomFilterLayer* dial = bar_ ? bar_->getCustomFilterLayer() : nullptr;
    touchCanTap_ = !isAnswering() && isBetweenBars(finger) && !(dial && dial->covers(finger));
}

void UnitTableLayer::itemLongTouched(List* list, Event* event)
{
    const UserCardInfo* unit = unitAt(event->index);
    if (!touchCanTap_ || !held_ || !unit) return;
    touchCanTap_ = false;
    list->getScrollView()->raiseForceCancelledEvent();
    tell(held_, UserCardInfo(*unit));
}

void UnitTableLayer::itemTouchSelected(List*, Event* event)
{
    if (!touchCanTap_ || !TouchUtil::checkTouchData(event->touch) || (isBusy_ && isBusy_())) return;
    if (isLeaveCell(event->index)) return tapLeaveCell();
    const auto coin = coins_.find(event->index);
    const UserCardInfo* unit = unitAt(event->index);
    if (unit && coin != coins_.end() && coin->second) tapUnit(*unit, coin->second);
}

void UnitTableLayer::tapLeaveCell()
{
    setTouchDisableListView();
    UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(coins_[0]);
    left_(this);
}

void UnitTableLayer::tapUnit(UserCardInfo unit, Node* coin)
{
    if ((validId_ != 0 && unit.userCardId != validId_) || !mode_->canChoose(unit)) return;
    if (mode_->answersAtOnce()) {
        UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(coin);
        return tell(tapped_, unit);
    }
    tell(tapBegan_, unit);
    if (!tapped_) return;
    if (!flashes_) return answerTap(unit);

    // The list itself waits, since a new sort would end what the coin does.
    constexpr float kFlashSeconds =
        2 * UtilButtonAnimationObject::kEffectSeconds + UtilButtonAnimationObject::kWaitSeconds;
    flashLock_.beginInteractionExclusiveControl(true, gorvanBase::InteractionControl::kNobody, host_);
    UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(coin);
    run(sequence({delay(kFlashSeconds), call(bind(this, [this, unit = std::move(unit)] {
                      flashLock_.endInteractionExclusiveControl();
                      answerTap(unit);
                  }))}),
        kFlashTag);
}

void UnitTableLayer::answerTap(const UserCardInfo& unit)
{
    if (isDirect_)
        tell(tapped_, unit);
    else
        showPopup(unit);
}

// The popup
// ----------------------------------------------------------------------------------------------------

void UnitTableLayer::showPopup(const UserCardInfo& unit)
{
    Ref<UnitTableLayerPopup> popup =
        UnitTableLayerPopup::create(unit, {.select = bind(this, [this, unit] { tell(tapped_, unit); }),
                                           .info = bind(this, [this, unit] { tell(held_, unit); }),
                                           .back = bind(this, &UnitTableLayer::removeTableLayerPopup),
                                           .popedUp = popupOpened_});
    popup_ = popup.get();
    popup->show(popupParent_, popupZ_, popupTag_);
    if (popupButtonsEnabled_) return;
    popup->setBtnEnable(UnitTableLayerPopup::kInfo, false);
    popup->setBtnEnable(UnitTableLayerPopup::kBack, false);
}

UnitTableLayerPopup* UnitTableLayer::getPopup() const
{
    return popup_ && popup_->parent() ? popup_.get() : nullptr;
}

void UnitTableLayer::hidePopup()
{
    if (UnitTableLayerPopup* popup = getPopup()) popup->hide();
}

void UnitTableLayer::removeTableLayerPopup()
{
    if (UnitTableLayerPopup* popup = getPopup()) popup->close();
}
