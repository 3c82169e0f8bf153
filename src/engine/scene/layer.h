#pragma once

#include "engine/input/touch.h"
#include "engine/scene/node.h"

#include <string_view>

namespace engine {

/// A node as large as the design area that can take touches and the back key. Menus, sliders, edit boxes and
/// scroll views are layers too, so one walk over a tree can lock them all.
///
///     class Blocker : public Layer {
///         bool init() override
///         {
///             setTouchMode(TouchMode::Single);
///             setTouchPriority(-997);
///             setTouchable(true);
///             return Layer::init();
///         }
///         bool touchBegan(Touch*) override { return true; }   // claims it, and swallows it
///     };
///
/// Touches are offered by priority, lowest number first; among equals to the layer that entered the stage
/// last, whatever its z. `TouchRouter` tells the rules.
class Layer : public Node {
public:
    static Ref<Layer> create() { return make<Layer>(); }
    Layer();

    /// Off at start. A layer that is switched off loses its touches at once, and gets `touchCancelled` for
    /// them at the start of the next frame.
    bool isTouchable() const { return touchable_; }
    void setTouchable(bool touchable);
    TouchMode touchMode() const { return touchMode_; }
    void setTouchMode(TouchMode mode);
    int touchPriority() const { return touchPriority_; }
    void setTouchPriority(int priority);
    /// Whether a touch that it claims is kept from the layers after it. On at start.
    bool swallowsTouches() const { return swallowsTouches_; }
    void setSwallowsTouches(bool swallows) { swallowsTouches_ = swallows; }
    /// Lets go of all fingers, as if the layer had been switched off and on.
    void dropTouches();

    /// In single mode each finger is offered by itself: true claims it, and only who claimed it hears how it
    /// goes on. What a class remembers of a touch it must also forget in `touchCancelled`.
    virtual bool touchBegan(Touch* touch) { return false; }
    virtual void touchMoved(Touch* touch) {}
    virtual void touchEnded(Touch* touch) {}
    virtual void touchCancelled(Touch* touch) {}
    /// Whether the layer goes along with a finger that is pulled upright or sideways, like a list with room
    /// to scroll that way. It then takes the finger over from a button that lies on it.
    virtual bool followsPull(Touch* touch, Point way) { return false; }
    /// What a tap at this place is for, where one may want it several times in a row: "back", "next page".
    /// Who taps twice quickly wants the same twice, so the second tap reaches what has come in the place of
    /// the first only where that has the same purpose.
    virtual std::string_view purposeAt(Point finger) const { return {}; }

    /// In all-touches mode, the mode at start, come those that nobody swallowed, as sets.
    virtual void touchesBegan(const Touches& touches) {}
    virtual void touchesMoved(const Touches& touches) {}
    virtual void touchesEnded(const Touches& touches) {}
    virtual void touchesCancelled(const Touches& touches) {}

    /// Off at start.
    bool hearsBackKey() const { return hearsBackKey_; }
    void setHearsBackKey(bool hears) { hearsBackKey_ = hears; }
    /// The layer that entered last is asked first. True means that it has used the key: nobody else is asked.
    virtual bool backKey() { return false; }

    /// Counts up with each layer that enters the stage. It stays the same while the layer's scene is covered.
    uint64_t stageOrder() const { return stageOrder_; }

protected:
    void stageEntered(bool uncovered) override;
    void stageLeft() override;

private:
    uint64_t stageOrder_ = 0;
    int touchPriority_ = 0;
    TouchMode touchMode_ = TouchMode::AllTouches;
    bool touchable_ = false;
    bool swallowsTouches_ = true;
    bool hearsBackKey_ = false;
};

/// A layer filled with its colour; black and with opacity 0 at start.
class ColorLayer : public Layer {
public:
    static Ref<ColorLayer> create() { return make<ColorLayer>(); }
    static Ref<ColorLayer> create(Colour colour, int opacity = 255);
    static Ref<ColorLayer> create(Colour colour, int opacity, Size size);
    ColorLayer();

    bool hasOpacity() const override { return true; }

protected:
    void draw(Renderer& renderer) override;
    std::optional<Rect> drawnBox() const override { return Rect({}, contentSize()); }
};

} // namespace engine
