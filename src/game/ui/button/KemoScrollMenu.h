#pragma once

#include "engine/ui/menu.h"

/// A menu inside a scroll view. The view gets the finger as well, and as soon as that moves the menu lets go:
/// who drags a list presses nothing in it. It starts in the lower left corner of its parent.
class KemoScrollMenu : public engine::Menu {
public:
    /// After what lies over the list, such as a bar that it goes on below.
    static constexpr int kPriority = 1;

    static engine::Ref<KemoScrollMenu> create(const std::vector<engine::Ref<engine::MenuItem>>& items = {});

    /// The part of the screen in which it answers; an empty one doesn't limit it.
    void setTouchRect(const engine::Rect& rect) { touchRect_ = rect; }
    const engine::Rect& getTouchRect() const { return touchRect_; }
    /// Whether the last finger moved away from where it landed.
    bool isMoved() const { return moved_; }
    /// Whether its buttons sound like those of a `MenuSpriteButtonKemo`. In most lists they're silent.
    void setSounds(bool sounds) { sounds_ = sounds; }

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;

protected:
    bool init() override;

private:
    engine::Rect touchRect_{0, 0, 320, 480};
    bool moved_ = false;
    bool sounds_ = false;
};
