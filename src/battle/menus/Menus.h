#pragma once

#include "battle/flow/Step.h"
#include "battle/menus/MenuButton.h"
#include "engine/scene/node.h"

#include <optional>

class ZynBattleData;
struct BattleUnitData;

namespace Zyn {

class Battle;
class CharacterSkillInfo;

/// The battle's windows and dialogs: pause and options, losing and giving up, and what is told of a unit.
/// Each holds the flow in a step of its own while it is open, and every button ends in `mMenuCallback`.
class Menus {
public:
    /// Of the open dialog on the screen, and of the pause menu in the main layer.
    static constexpr int kDialogTag = 98;
    /// On the screen.
    static constexpr int kSkillInfoTag = 87;

    explicit Menus(Battle& battle) : battle_(battle) {}

    /// The pause menu, a lose dialog or the wave's information is open.
    bool popupOpen = false;
    /// The player has given up, by choice or after losing.
    bool givenUp = false;

    // --- The pause menu, and all buttons (Menus.cpp)

    void mShowMenu();
    void mCloseMenu();
    /// A touch beside the open menu closes it.
    void touchInMenu(engine::Point touch);
    void mMenuCallback(MenuButton button);
    /// Does what the open dialog has named for the back key, if anything.
    void pressBackKeyItem();

    /// Before a popup opens: a command skill that stands by is switched off.
    void cancelStandbySkill(ZynBattleData* unit);
    /// After it has closed: the player goes on choosing or aiming.
    void returnToField();

    // --- Options (Menus_options.cpp)

    /// Copies the player's options into the globals, and back.
    static void mLoadOption();
    static void mSaveOption();
    /// Shows or hides the chart of the elements, as the option says.
    void mSetElementView();

    // --- Losing (Menus_lose.cpp)

    void mCreateLoseMenu();
    /// In its place in a festival.
    void mCreateEscapeMenu();

    // --- Healing a unit (Menus_heal.cpp)

    void mCreateUseLifePointConfirm();
    void mCloseUseLifePointConfirm();
    /// The server has taken a life point of that unit's, or else of the one in the window.
    void didUseLifePoint(int64_t userCardId, int lifePointsLeft);
    /// A life point has been spent, and its skills are still to play.
    bool lifePointSkillsPending = false;
    /// The skill points for which a state lets the unit heal without a life point.
    static int priceOfHealing(const ZynBattleData& unit);

    // --- What is told of a unit (Menus_info.cpp, Menus_enemy.cpp)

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
    kStep stepBehindProfile = kStepTurnStart; ///< on with it when the profile is closed

    enum class AfterInfo { Operate = 1, LifePointConfirm = 2 };
    void mCreateCharacterInfoWindow(int orderIndex, BattleUnitData& entry, ZynBattleData* unit);
    void mCreateCharacterInfoWindowEnemy(BattleUnitData& entry, ZynBattleData& unit);
    void mCreateCharacterInfoWindowEnemyReinforcement(BattleUnitData& entry);
    void mCreateCharacterProfileWindow(ZynBattleData& unit);
    /// Removes whichever of these windows is open.
    void mRemoveCharacterProfileWindow();
    bool hasInfoWindow() const { return infoWindow && infoWindow->parent(); }
    void mCallBackInfoCloseButton(AfterInfo next);

    /// The panel that describes the command skill which the player has switched on.
    void showSkillInfoView(ZynBattleData& unit, CharacterSkillInfo& skill);
    void removeSkillInfoView();

private:
    static constexpr int kDialogZ = 11;
    /// Children of the pause menu.
    enum Tag { kEntriesTag = 98, kOptionsTag = 99, kIconsTag = 100 };

    // Menus.cpp
    void mCreateMenu();
    void mBackMenuButtonNormal();
    void mCreateCallMenu();
    void callDealer();
    void giveUp();
    void toggleStatus();
    /// Null while it is closed.
    engine::Node* pauseMenu() const;
    /// A layer on the screen, in the place of the dialog that was open.
    engine::Node& openDialog(std::optional<MenuButton> forBackKey = {});
    void removeDialogs();

    // Menus_options.cpp
    /// A page over the pause menu, with the button that closes both. Null when it can't be opened.
    engine::Node* openPage(Tag tag);
    engine::Node* optionsPage() const;
    void mCreateOptionMenu();
    void changeSpeed(int by);
    void changeEffects(int by);
    void showElements(bool shown);
    void showSpeed();
    void setBattleEffectView();
    void mCreateIconDescriptionMenu();

    // Menus_lose.cpp
    void mCreateLoseMenu_UnlimitedContinue();
    void mCreateLoseMenu_InvalidContinue();
    void mCreateLoseRetryConfirm();
    void mCreateLoseNoDiamondConfirm();
    void mCreateLoseGiveUpConfirm();
    void mCreateGiveUpSelfConfirm();
    void mTokushoPopup();
    void mEscapeMenuCallback(bool escapes);

    // Menus_heal.cpp
    void askToHeal(bool forGauge);
    void heal();
    void healForGauge(ZynBattleData& unit);

    // Menus_info.cpp
    void openInfoWindow(const engine::Ref<engine::Node>& window, float closeLine);
    void setStatusButton(bool on);

    Battle& battle_;
    std::optional<MenuButton> backKeyButton_;
    bool healsForGauge_ = false;
};

} // namespace Zyn
