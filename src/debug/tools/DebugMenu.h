#pragma once

#include "game/ui/button/KemoScrollMenu.h"

#include <string>

/// A column of plain texts that can be tapped, for developers. Its position is the upper end of the column.
/// The screen asks it in each frame what was chosen:
///
///     Ref<DebugMenu> menu = DebugMenu::create(DebugMenu::kLeft, {20, 440});
///     menu->setItem(kPlay, "play");
///     …
///     if (menu->getSelectedItemTag() == kPlay) …
class DebugMenu : public KemoScrollMenu {
public:
    /// Where a text stands to the menu's position.
    enum kBasePos { kLeft = 0, kRight = 1, kMiddle = 2 };
    static engine::Ref<DebugMenu> create(kBasePos base, engine::Point place);
    explicit DebugMenu(kBasePos base) : base_(base) {}

    /// For the items that are still to come.
    void setLine(float fontSize, float gap);

    void setItem(int tag, const std::string& text, bool enabled = true,
                 engine::Colour colour = engine::kWhite);
    engine::MenuItem* getMenuItem(int tag) const;
    // These do nothing without such an item.
    void changeItemLabel(int tag, const std::string& text);
    void setItemColor(int tag, engine::Colour colour);
    void setItemFunc(int tag, const engine::Callback& tapped);
    float getHeight() const;

    /// The item that was tapped since the last call, or -1.
    int getSelectedItemTag();
    /// Whether that tap fell on the item's left or right half, 0 or 1: for values that go down and up.
    int getTapPosition() const { return tapPosition_; }
    /// The item under a finger that is still down, or -1, and for how many milliseconds it has been.
    int getLongTapItemTag() const;
    int64_t getTapTime() const;
    /// For values that run on while the finger stays: true once every so many milliseconds.
    bool checkKeyRepat(int64_t milliseconds);

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

private:
    void align(engine::MenuItem& item) const;

    kBasePos base_;
    float lineHeight_ = 22, lineGap_ = 0;
    int64_t touchStart_ = 0; ///< 0: no finger is on an item
    int64_t lastRepeat_ = 0;
    bool isSelected_ = false;
    int tapPosition_ = 0;
};
