#include "host/Wheel.h"

#include "engine/input/input.h"
#include "engine/input/touch_router.h"
#include "engine/ui/reach.h"
#include "engine/ui/scroll_view.h"
#include "framework/ui/ScrollBase.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace host {

namespace {

constexpr int kFinger = -2;         // the mouse itself is -1
constexpr float kPart = 0.3f;       // of what is left, in each frame
constexpr float kNearEnough = 0.5f; // points
constexpr int kFramesUntilLifted = 5;
constexpr float kShortPull = 50; // turns no page, but could end on the button where it began

bool isOverList(Point at)
{
    return std::ranges::any_of(TouchRouter::get().layers(), [at](Layer* layer) {
        const bool isList = as<ScrollView>(layer) || as<gorvanBase::ui::ScrollBase>(layer);
        return isList && layer->isTouchable() && isUnder(*layer, at) && isReachable(*layer, at);
    });
}

} // namespace

void Wheel::turn(Point at, Point pull)
{
    if (!finger_) {
        if (!isOverList(at)) return;
        finger_ = start_ = at;
        left_ = {};
        Input::get().touchBegan(kFinger, at);
    }
    left_ = left_ + pull;
    restingFrames_ = 0;
}

void Wheel::advance()
{
    if (!finger_) return;
    if (left_.length() > kNearEnough) {
        const Point step = left_ * kPart;
        left_ = left_ - step;
        finger_ = *finger_ + step;
        Input::get().touchMoved(kFinger, *finger_);
    } else if (++restingFrames_ == kFramesUntilLifted) {
        // Only pages need the lifting, and they are turned sideways. A list would swing on.
        if (std::abs(finger_->x - start_.x) > kShortPull)
            Input::get().touchEnded(kFinger, *finger_);
        else
            Input::get().touchCancelled(kFinger);
        finger_.reset();
    }
}

} // namespace host
