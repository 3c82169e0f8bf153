/*
 * Turns a finger's place along the track into a value, and shows the value by the thumb's place
 * and a cut progress picture. A touch that lands on the box or the thumb is followed until it
 * ends; each step goes through setValue, which clamps, redraws with placeThumb and calls changed_.
 * Lifting keeps the value, cancelling brings back the one from before the touch, and both then
 * call released_.
 */
#include "engine/ui/slider.h"

#include "engine/ui/reach.h"

#include <algorithm>

namespace engine {

Ref<Slider> Slider::create(const Ref<Sprite>& track, const Ref<Sprite>& progress, const Ref<Sprite>& thumb)
{
    if (!track || !progress || !thumb) return nullptr;
    Ref<Slider> slider = make<Slider>();
    slider->track_ = track;
    slider->progress_ = progress;
    slider->thumb_ = thumb;
    // Kept uncut, since placeThumb shortens the picture anew from the full width.
    slider->wholeProgress_ = progress->textureRect();
    slider->setContentSize(track->contentSize());

    const float middle = track->contentSize().height / 2;
    for (Sprite* picture : {slider->track_.get(), slider->progress_.get()}) {
        picture->setAnchor(0, 0.5f);
        picture->setPosition(0, middle);
        slider->addChild(Ref<Node>(picture));
    }
    thumb->setAnchor(0.5f, 0.5f);
    slider->addChild(thumb);
    slider->placeThumb();
    return slider;
}

Slider::Slider()
{
    setCornerPlaced(false);
    setTouchMode(TouchMode::Single);
    setTouchable(true);
}

void Slider::setRange(float minimum, float maximum)
{
    minimum_ = minimum;
    maximum_ = std::max(minimum, maximum);
    setValue(value_);
    // setValue returns early if the value still fits, yet its place has moved: 0.5 sits at half of
    // 0 to 1, but at a quarter of 0 to 2.
    placeThumb();
}

void Slider::setValue(float value)
{
    value = std::clamp(value, minimum_, maximum_);
    if (value == value_) return;
    // Stored before changed_ runs, so a callback that sets the same value again returns above.
    value_ = value;
    placeThumb();
    changed_(this);
}

void Slider::placeThumb()
{
    if (!track_) return;
    const Size size = contentSize();
    const float part = maximum_ > minimum_ ? (value_ - minimum_) / (maximum_ - minimum_) : 0;
    thumb_->setPosition(size.width * part, size.height / 2);
    Rect shown = wholeProgress_;
    shown.width *= part;
    progress_->setTextureRect(shown);
}

bool Slider::isOn(Touch* touch) const
{
    return isUnder(*this, touch->location()) || isUnder(*thumb_, touch->location());
}

void Slider::follow(Touch* touch)
{
    // At x 150 of a track 200 wide, a range of 0 to 10 gives 7.5. Beyond the ends part leaves 0 to
    // 1, and setValue clamps the result.
    const float part = toLocal(touch->location()).x / std::max(1.0f, contentSize().width);
    setValue(minimum_ + part * (maximum_ - minimum_));
}

bool Slider::touchBegan(Touch* touch)
{
    if (!track_ || (touch_ && touch_->isDown())) return false;
    if (!isOn(touch) || !isReachable(*this, touch->location())) return false;
    touch_ = touch;
    valueBefore_ = value_;
    follow(touch);
    return true;
}

void Slider::touchMoved(Touch* touch)
{
    if (touch_ == touch) follow(touch);
}

void Slider::touchEnded(Touch* touch)
{
    if (touch_ != touch) return;
    touch_ = nullptr;
    released_(this);
}

void Slider::touchCancelled(Touch* touch)
{
    if (touch_ != touch) return;
    touch_ = nullptr;
    setValue(valueBefore_);
    released_(this);
}

void Slider::setOpacity(int opacity)
{
    Layer::setOpacity(opacity);
    for (const Ref<Sprite>& picture : {track_, progress_, thumb_}) {
        if (picture) picture->setOpacity(opacity);
    }
}

void Slider::setColour(Colour colour)
{
    Layer::setColour(colour);
    for (const Ref<Sprite>& picture : {track_, progress_, thumb_}) {
        if (picture) picture->setColour(colour);
    }
}

} // namespace engine
