#pragma once

#include "framework/ui/GXListView.h"
#include "game/core/screen/GXScene.h"

#include <span>

/// The developers' menu, from which nearly every screen can be opened, and some maintenance be done. No
/// control of the game leads here: `./play --open DebugScene` does.
class DebugScene : public gorvanBase::GXScene<DebugScene>, public GXListViewEventListener {
public:
    /// A line of one of the menus. The tag says what a tap on it does.
    struct Item {
        int tag;
        const char* text;
    };

    struct MenuLook {
        const char* title;
        std::span<const Item> items;
        float fontSize;
        int top, left; ///< where the lines begin
        int height;    ///< of a line
    };

    void initScene() override;
    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;

private:
    enum Tag { kMainMenuTag = 3, kSubMenuTag = 4 };
    static const MenuLook kMainMenu, kQuestMenu, kTutorialMenu, kFestivalMenu;

    void showMainMenu();
    void showSubMenu(const MenuLook& menu);
    void backToMainDebuglMenu();
    void addList(const MenuLook& menu, int tag);

    // DebugScene_actions.cpp

    void menuCallback(int tag);
    void resetNewQuests();
    void removeDatabaseConfirm();
    void resetSoulChipInformation();
};
