#include "tutorial/TutorialGXCircleListView.h"

#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace engine;
using Listener = TutorialGXCircleListViewEventListener;

namespace {

constexpr float kWholeTurn = 360;
constexpr float kFront = 270; // straight down
constexpr float kSnapEnd = 90, kSnapStep = 3;
constexpr float kTapReach = 10;
constexpr Point kAuraPlace = View::kCentre - Point{0, 90};

float toRadians(float degrees)
{
    return degrees * std::numbers::pi_v<float> / 180;
}

/// The shorter way round.
float getDistanceDegree(float from, float to)
{
    return std::remainder(to - from, kWholeTurn);
}

} // namespace

Ref<TutorialGXCircleListView> TutorialGXCircleListView::create(Size size, float radius, float scaleX,
                                                               float scaleY)
{
    Ref<TutorialGXCircleListView> view = make<TutorialGXCircleListView>(radius, scaleX, scaleY);
    view->setContentSize(size);
    view->setAnchor(Anchor::kLowerLeft);
    return view;
}

TutorialGXCircleListView::TutorialGXCircleListView(float radius, float scaleX, float scaleY)
    : mRadius(radius), mScaleX(scaleX), mScaleY(scaleY)
{
}

void TutorialGXCircleListView::addItem(const Ref<Node>& item)
{
    mItems.push_back(item);
}

void TutorialGXCircleListView::registerEventHandler(Listener* listener)
{
    if (std::ranges::find(mListeners, listener) == mListeners.end()) mListeners.push_back(listener);
}

void TutorialGXCircleListView::buildItem()
{
    setTouchMode(TouchMode::Single);
    setTouchable(true);
    removeAllChildren(false);
    mAura = nullptr;
    for (const Ref<Node>& item : mItems)
        addChild(item);
    showAura();
    setAllItemPosition();
}

/// It glows behind the front item, and before all others.
void TutorialGXCircleListView::showAura()
{
    if (mItems.empty()) return;
    const std::string file = fill("tutorial_chara_select_aura_%04d_anime.ssd", {mIndex + 1});
    if (!mAura) mAura = put(this, GXSSPlayerKemo::create(), kAuraPlace, Anchor::kCentre, itemCount() - 1);
    mAura->setAnimation(file, 0);
    mAura->setVisible(true);
}

// Where the items stand
// ----------------------------------------------------------------------------------------------------

Point TutorialGXCircleListView::getOrigin() const
{
    const Size size = contentSize();
    return {size.width * (0.5f - anchor().x), size.height * (0.5f - anchor().y)};
}

float TutorialGXCircleListView::getDegreeOfItemIndex(int index) const
{
    return static_cast<float>(index) * kWholeTurn / static_cast<float>(itemCount());
}

void TutorialGXCircleListView::setAllItemPosition()
{
    std::vector<Node*> sorted;
    for (int i = 0; i < itemCount(); ++i) {
        const float angle = toRadians(kFront + getDegreeOfItemIndex(i) + mOffsetDegree);
        mItems[i]->setPosition(
            getOrigin() + Point{std::cos(angle) * mRadius * mScaleX, std::sin(angle) * mRadius * mScaleY});
        sorted.push_back(mItems[i]);
    }
    std::ranges::stable_sort(sorted, {}, [](const Node* item) { return item->position().y; });
    for (int i = 0; i < itemCount(); ++i)
        sorted[i]->setZ(i == 0 ? itemCount() : itemCount() - 1 - i); // the aura's place stays free
    for (Listener* listener : mListeners)
        listener->reorderdZOrder(*this, sorted);
}

void TutorialGXCircleListView::setOffsetDegree(float degrees)
{
    mOffsetDegree = std::fmod(degrees, kWholeTurn);
    if (mOffsetDegree < 0) mOffsetDegree += kWholeTurn;
}

// Snapping
// ----------------------------------------------------------------------------------------------------

bool TutorialGXCircleListView::setIndex(int index)
{
    if (index < 0 || index >= itemCount()) return false;
    mSnapStartDegree = mOffsetDegree;
    mSnapDistance = getDistanceDegree(mSnapStartDegree, kWholeTurn - getDegreeOfItemIndex(index));
    mSnapProgress = 0;
    const int before = std::exchange(mIndex, index);
    startUpdate();
    if (before != index)
        for (Listener* listener : mListeners)
            listener->topItemIndexChanged(*this, before, index);
    return true;
}

void TutorialGXCircleListView::update(float)
{
    if (mSnapProgress < kSnapEnd) {
        mAura->setVisible(false);
        mSnapProgress += kSnapStep;
        setOffsetDegree(mSnapStartDegree + std::sin(toRadians(mSnapProgress)) * mSnapDistance);
    } else {
        showAura();
        setOffsetDegree(-getDegreeOfItemIndex(mIndex));
        stopUpdate();
    }
    setAllItemPosition();
}

// Fingers
// ----------------------------------------------------------------------------------------------------

Listener::Args TutorialGXCircleListView::argsOf(Touch* touch) const
{
    return {touch, mItems[mIndex], mIndex};
}

void TutorialGXCircleListView::tell(Event event, const Listener::Args& args)
{
    for (Listener* listener : mListeners)
        (listener->*event)(*this, args);
}

bool TutorialGXCircleListView::touchBegan(Touch* touch)
{
    if (mItems.empty() || !Rect({}, contentSize()).contains(toLocal(touch->location()))) return false;
    tell(&Listener::circleViewTouchBegan, argsOf(touch));
    return true;
}

void TutorialGXCircleListView::touchMoved(Touch* touch)
{
    if (itemCount() == 1) return;
    const float way = touch->delta().x;
    setOffsetDegree(mOffsetDegree + way / static_cast<float>(itemCount()));
    setAllItemPosition();
    tell(&Listener::circleViewTouchMoved, argsOf(touch));
    mAura->setVisible(false);
}

void TutorialGXCircleListView::touchEnded(Touch* touch)
{
    const Listener::Args args = argsOf(touch); // as it was before a drag
    const Point way = touch->start() - touch->location();
    const bool isTap = std::abs(way.x) <= kTapReach && std::abs(way.y) <= kTapReach;
    const int step = std::abs(way.x) <= mRadius / 1.5f ? 0 : way.x > 0 ? 1 : -1;
    setIndex((mIndex + step + itemCount()) % itemCount());
    tell(&Listener::circleViewTouchEnded, args);
    if (isTap) tell(&Listener::circleViewTouchSelected, args);
}

void TutorialGXCircleListView::touchCancelled(Touch* touch)
{
    tell(&Listener::circleViewTouchCancelled, argsOf(touch));
    setIndex(mIndex); // or it would stay half turned
}
