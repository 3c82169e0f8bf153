#pragma once

#include "framework/ui/CXScrollView.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"

/// A page of buttons that scrolls. Who drags it presses none of them.
class UnitCustomFilterScrollView : public gorvanApp::ui::CXScrollView {
public:
    using Items = std::vector<engine::Ref<engine::MenuItem>>;

    /// What is put into the container counts from its lower left corner; the page shows its top first.
    static engine::Ref<UnitCustomFilterScrollView> create(engine::Size view, engine::Size content);

    MenuSpriteButtonKemo* addMenu(const Items& items, engine::Point place);
    /// A title, and below it a menu whose first row is `rowHeight` high. Gives the height of that row's
    /// middle.
    float addSection(const std::string& title, engine::Point place, const Items& items, float rowHeight,
                     float gap);

    void touchMoved(engine::Touch* touch) override;
};
