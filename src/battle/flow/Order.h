#pragma once

#include "battle/field/Body.h"
#include "battle/kinds/Basics.h"

#include <list>

namespace Zyn {

class Battle;

struct OrderData {
    kBattleSideId side = kBattleSideId::Own;
    ZynBattleData* unit = nullptr; ///< null where the player chooses
    bool freeChoice = false;
    bool inserted = false; ///< an extra action that a skill has put in
    bool prepared = false; ///< and its unit has been made ready for it
};

/// Who is still to act in this turn. The player has an entry for each unit and chooses who uses it; an enemy
/// has one while its action count is 0. The front entry is the running action.
class Order {
public:
    explicit Order(Battle& battle) : battle_(battle) {}

    /// Skills put extra actions in.
    std::list<OrderData> mOrderList;
    /// All enemies, in the order in which they act.
    Units mEnemyOrder;

    /// The side of the front entry; neutral without one.
    kBattleSideId mGetActiveSideId() const;
    bool isFreeChoice() const { return !mOrderList.empty() && mOrderList.front().freeChoice; }
    bool mCheckLimitBattleInsertOrderTable(const ZynBattleData& unit) const;
    /// Whether the player can launch the unit now, as far as no lesson forbids it.
    bool mayGo(const ZynBattleData& unit) const;
    /// Whether the unit was the first to be launched in this turn, and isn't in an extra action.
    bool mCheckCurrentTurnFirstActionUnit(const ZynBattleData& unit) const;

    void mCreateEnemyOrderTable();
    /// Gives the player its entries, unless there are entries left.
    void mCreateOrderTable(bool buildsViews);
    /// For a new turn. Extra actions that skills have given at the last one's end come before the player's.
    void beginTurn();
    /// Puts the enemies whose time has come at the front.
    void mInsertEnemyOrder();
    /// Lets the unit act once more in this turn.
    void mInsertPlayerOrder(ZynBattleData& unit);
    /// Lets the player pick the unit again, without a further entry.
    void mReSelectionTarget(ZynBattleData& unit);
    /// Takes out the entries that nobody can use.
    void mUpdateOrderTable();

    /// Starts the action of the front entry.
    void mSetNextOrder();
    /// Takes the front entry out. After one of the player's the enemies count down.
    void advance();

    /// Counts down what wears off with each action of the player; true when a skill plays now.
    bool mUpdatePlayerActionCount();
    /// And what wears off with anybody's.
    void mUpdateSomeoneActionCount();

private:
    /// Lets the unit of an inserted entry act once more, when it is next.
    void prepareInserted();
    void turnStartProcess(const OrderData& entry);
    void startPlayerAction(const OrderData& entry);
    void pruneEnemyOrder();
    /// No countdown brings an action to who is won over. So it has one in each turn, also after a restart.
    void insertActionsOfWonOver();
    bool nextIsInserted() const;

    Battle& battle_;
    int idleTurns_ = 0; ///< in a row, in which nobody of the team was free to act
};

} // namespace Zyn
