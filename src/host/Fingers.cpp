#include "host/Fingers.h"

#include "engine/director/view.h"
#include "engine/input/input.h"

#include <utility>

using engine::Input;
using engine::Point;

namespace host {

Point Fingers::mirrored() const
{
    return {engine::View::kDesign.width - at_.x, at_.y};
}

void Fingers::press(Point at)
{
    at_ = at;
    isDown_ = true;
    Input::get().touchBegan(first_, at_);
    if (areTwo_) Input::get().touchBegan(second_, mirrored());
}

void Fingers::moveTo(Point at)
{
    at_ = at;
    Input::get().touchMoved(first_, at_);
    if (areTwo_) Input::get().touchMoved(second_, mirrored());
}

void Fingers::release()
{
    isDown_ = false;
    Input::get().touchEnded(first_, at_);
    if (areTwo_) Input::get().touchEnded(second_, mirrored());
}

void Fingers::cancel()
{
    isDown_ = false;
    Input::get().touchCancelled(first_);
    if (areTwo_) Input::get().touchCancelled(second_);
}

void Fingers::setNumber(int number)
{
    const bool wereTwo = std::exchange(areTwo_, number > 1);
    if (!isDown_ || areTwo_ == wereTwo) return;
    areTwo_ ? Input::get().touchBegan(second_, mirrored()) : Input::get().touchEnded(second_, mirrored());
}

} // namespace host
