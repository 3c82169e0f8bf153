#pragma once

#include "game/ui/button/MenuItemSpriteButton.h"

/// A menu that can tell which item was pressed last.
class MenuEx : public engine::Menu {
public:
    /// -1 when there's none.
    int getSelectedItemTag() const { return selectedItem() ? selectedItem()->tag() : engine::kNoTag; }
};

/// Holds the buttons of a screen, one finger at a time, and plays their sound. It starts in the lower left
/// corner of its parent, so buttons stand where their position says.
class MenuSpriteButtonKemo : public MenuEx {
public:
    static engine::Ref<MenuSpriteButtonKemo>
    create(const std::vector<engine::Ref<engine::MenuItem>>& items = {});

    /// Silent buttons.
    void setSeCancel(bool silent) { isSilent_ = silent; }
    bool getSeCancel() const { return isSilent_; }
    /// Whether a button was pressed since the flag was set to false.
    void setPushedButton(bool pushed) { wasPushed_ = pushed; }
    bool getPushedButton() const { return wasPushed_; }

    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;

private:
    bool isSilent_ = false;
    bool wasPushed_ = false;
};
