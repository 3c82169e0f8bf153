#include "units/growth/BalloonList.h"

#include "engine/action/actions.h"
#include "game/ui/bar/BarPriority.h"

using namespace engine;
using gorvanApp::ui::CXScrollView;

namespace {

/// Lies over the bars while a balloon is open: a tap there only closes it.
class BarsCover : public Layer {
public:
    explicit BarsCover(BalloonList* balloons) : balloons_(balloons) {}

    bool touchBegan(Touch* touch) override
    {
        return balloons_->balloon() && !UnitTableLayer::isBetweenBars(touch->location());
    }
    void touchEnded(Touch*) override { balloons_->close(); }

protected:
    bool init() override
    {
        setTouchMode(TouchMode::Single);
        setTouchPriority(BarPriority::kFootButtons - 1);
        setTouchable(true);
        return Layer::init();
    }

private:
    BalloonList* balloons_; // its parent
};

} // namespace

BalloonList::BalloonList(UnitTableLayer* list, const Looks& looks, UnitTableLayer::UnitCall wanted)
    : list_(list), looks_(looks), wanted_(std::move(wanted))
{
}

bool BalloonList::init()
{
    setTouchMode(TouchMode::Single);
    setTouchable(true);
    setHearsBackKey(true);
    list_->setUnitTapCallback(
        [self = Weak<BalloonList>(this)](const UserCardInfo& unit) { self ? self->tap(unit) : void(); });
    list_->setBusyCallback([self = Weak<BalloonList>(this)] { return self && self->rests_; });
    addChild(make<BarsCover>(this));
    return Layer::init();
}

void BalloonList::tap(const UserCardInfo& unit)
{
    if (balloon() && unit.userCardId == unit_) return close();
    unit_ = unit.userCardId;
    wanted_(unit);
}

float BalloonList::tailX() const
{
    const Node* coin = list_ ? list_->coinOf(unit_) : nullptr;
    return (coin ? coin->toWorld({}).x : 0) + looks_.tailX;
}

void BalloonList::show(const Ref<Node>& balloon, float messageHeight)
{
    const Node* coin = list_ ? list_->coinOf(unit_) : nullptr;
    if (!coin) return;
    CXScrollView* view = list_->getScrollView();
    const Size offset{view->getScrollOffsetX(), view->getScrollOffsetY()};
    if (!this->balloon()) {
        offset_ = offset;
        view->setDirection(CXScrollView::kFixed);
        list_->makeRoomAbove(unit_, looks_.room);
    }
    removeChild(kBalloonTag);
    balloon->setPosition(0, looks_.raise);
    addChild(balloon, 0, kBalloonTag);
    rowY_ = looks_.rowY - messageHeight;
    moveList({offset.width, offset.height + coin->toWorld({}).y - rowY_});
}

void BalloonList::close()
{
    if (!balloon()) return;
    removeChild(kBalloonTag);
    if (!list_ || !list_->getScrollView()) return;
    list_->getScrollView()->setDirection(CXScrollView::kVertical);
    list_->makeRoomAbove(unit_, 0);
    moveList(offset_);
}

/// Fingers that are still on their way would hit units that they weren't meant for.
void BalloonList::moveList(Size offset)
{
    rests_ = true;
    list_->setTouchDisableListView();
    list_->setCutAnimation(false);
    list_->getScrollView()->updateContainerPosition(offset, true);
    after<&BalloonList::didMoveList>(CXScrollView::DEFAULT_BOUNCE_ANIMATE_TIME);
}

void BalloonList::didMoveList()
{
    constexpr float kRestSeconds = 0.5f;
    if (list_) {
        list_->setTouchEnableListView();
        list_->setCutAnimation(true);
    }
    after<&BalloonList::endRest>(kRestSeconds);
}

/// While a balloon is open, all that lies beside it and the unit's row closes it.
bool BalloonList::touchBegan(Touch* touch)
{
    if (!balloon() || !list_) return false;
    const float y = touch->location().y;
    return y < rowY_ || y > rowY_ + list_->getTableMode()->layout().cell.height;
}

bool BalloonList::backKey()
{
    if (!balloon()) return false;
    close();
    return true;
}
