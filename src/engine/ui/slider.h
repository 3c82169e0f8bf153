#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"

namespace engine {

/// A thumb that is dragged along a track. The value goes from `minimum` at the left to `maximum` at the
/// right.
class Slider : public Layer {
public:
    /// `progress` is shown from the left end to the thumb. Null when a picture is missing.
    static Ref<Slider> create(const Ref<Sprite>& track, const Ref<Sprite>& progress,
                              const Ref<Sprite>& thumb);
    Slider();

    float value() const { return value_; }
    /// Calls back when the value really changes.
    void setValue(float value);
    void setRange(float minimum, float maximum);

    /// Called at once at each change, also of one made from code or from inside the call.
    void onChange(Callback changed) { changed_ = std::move(changed); }
    /// Called when the finger is lifted, or was taken from the slider, which then has its old value again.
    void onRelease(Callback released) { released_ = std::move(released); }

    /// Null before the slider has its pictures.
    Sprite* thumb() const { return thumb_; }

    /// Both values go to the pictures.
    void setOpacity(int opacity) override;
    void setColour(Colour colour) override;
    bool hasOpacity() const override { return true; }

    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;
    bool followsPull(Touch*, Point way) override { return way.x != 0; }

private:
    bool isOn(Touch* touch) const;
    void follow(Touch* touch);
    void placeThumb();

    Ref<Sprite> track_, progress_, thumb_;
    Rect wholeProgress_; ///< of the progress picture
    float minimum_ = 0, maximum_ = 1, value_ = 0;
    Ref<Touch> touch_;
    float valueBefore_ = 0; ///< before the touch
    Callback changed_, released_;
};

} // namespace engine
