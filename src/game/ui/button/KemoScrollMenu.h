#pragma once

#include "game/ui/button/MenuSpriteButtonKemo.h"

/// A menu inside a scroll view. The view gets the finger as well, and as soon as that moves the menu lets go:
/// who drags a list presses nothing in it. It starts in the lower left corner of its parent.
class KemoScrollMenu : public MenuSpriteButtonKemo {
public:
    /// After what lies over the list, such as a bar that it goes on below.
    static constexpr int kPriority = 1;

    static engine::Ref<KemoScrollMenu> create(const std::vector<engine::Ref<engine::MenuItem>>& items = {});

    /// The part of the screen in which it answers; an empty one doesn't limit it.
    void setTouchRect(const engine::Rect& rect) { touchRect_ = rect; }
    const engine::Rect& getTouchRect() const { return touchRect_; }
    /// Whether the last finger moved away from where it landed.
    bool isMoved() const { return moved_; }

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;

protected:
    bool init() override;

private:
    engine::Rect touchRect_{0, 0, 320, 480};
    bool moved_ = false;
};
