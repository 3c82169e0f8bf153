#pragma once

#include "engine/scene/node.h"

class ZynBattleData;
struct BattleUnitData;

namespace Zyn {

class Battle;
class CharacterSkillInfo;

/// The battle's windows and dialogs: pause and options, losing and giving up, and what is told of a unit.
class Menus {
public:
    /// Of every menu and dialog on the screen.
    static constexpr int kDialogTag = 98;

    explicit Menus(Battle& battle) : battle_(battle) {}

    /// The pause menu, a lose dialog or the wave's information is open.
    bool popupOpen = false;
    /// The player has given up, by choice or after losing.
    bool givenUp = false;

    // --- Pause and options (Menus.cpp)

    void mShowMenu();
    void mCloseMenu();
    /// A touch while the pause menu is open; it may close it.
    void touchInMenu(float x, float y);
    /// Copies the player's options into the globals, and back.
    static void mLoadOption();
    static void mSaveOption();
    /// Shows or hides the chart of the elements, as the option says.
    void mSetElementView();
    void mCreateEscapeMenu();
    /// Presses the button that the open dialog has named for the back key, if any.
    void pressBackKeyItem();

    // --- Losing and life points (Menus_lose.cpp)

    void mCreateLoseMenu();
    void mCreateUseLifePointConfirm();
    void mCloseUseLifePointConfirm();
    /// A life point has been spent, and its skills are still to play.
    bool lifePointSkillsPending = false;

    // --- What is told of a unit (Menus_info.cpp)

    /// Whom the information window is about.
    struct InfoTarget {
        int orderIndex = -1; ///< -1: it wasn't chosen in the order bar
        BattleUnitData* entry = nullptr;
        ZynBattleData* unit = nullptr;
    };
    InfoTarget infoTarget;
    engine::Weak<engine::Node> infoWindow;
    /// Touches at or above this height close the window.
    float infoCloseLine = 0;

    enum class AfterInfo { Operate = 1, LifePointConfirm = 2 };
    void mCreateCharacterInfoWindow(int orderIndex, BattleUnitData& entry, ZynBattleData* unit);
    void mCreateCharacterInfoWindowEnemy(BattleUnitData& entry, ZynBattleData& unit);
    void mCreateCharacterInfoWindowEnemyReinforcement(BattleUnitData& entry);
    void mCreateCharacterProfileWindow(ZynBattleData& unit);
    /// Removes whichever of these windows is open.
    void mRemoveCharacterProfileWindow();
    bool hasInfoWindow() const;
    void mCallBackInfoCloseButton(AfterInfo next);

    /// The panel that describes the command skill which the player has switched on.
    void showSkillInfoView(ZynBattleData& unit, CharacterSkillInfo& skill);
    void removeSkillInfoView();

private:
    [[maybe_unused]] Battle& battle_;
};

} // namespace Zyn
