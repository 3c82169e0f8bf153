#pragma once

#include "battle/kinds/Basics.h"
#include "engine/scene/node.h"

#include <list>

struct BattleUnitData;
class ZynBattleData;

namespace Zyn {

class Battle;

struct OrderViewData {
    ZynBattleData* unit = nullptr; ///< null while the member isn't on the field
    engine::Node* node = nullptr;  ///< child of the screen; enemies have none
    int slot = 0;
    BattleUnitData* member = nullptr;
};

/// The row of the team's portraits below the field, each with its hit points, and the list of the enemies
/// whose sights are shown.
class OrderBar {
public:
    explicit OrderBar(Battle& battle) : battle_(battle) {}

    std::list<OrderViewData> mPlayerOrderViews;
    std::list<OrderViewData> mEnemyOrderViews;

    /// Adds a portrait. A guest's is the last of the row and the first of the list.
    void addPlayer(ZynBattleData* unit, BattleUnitData* member);
    void addEnemy(ZynBattleData& enemy, int slot);
    /// The member is back from the reserve, as `unit`.
    void mSetRepopOrderView(OrderViewData& icon, ZynBattleData& unit);
    /// The unit has gone to the reserve, or fallen.
    void mRemovePlayerOrder(ZynBattleData& unit, bool toReserve);
    void mRemoveEnemyOrder(const ZynBattleData* unit);
    void removePlayers();

    /// The first slot that is free; -1 for neither side.
    int mGetFreeOrderIndex(kBattleSideId side) const;
    /// The portrait under a point of the screen. Without one it has only its slot, or -1 beyond the row.
    OrderViewData mGetOrderCharacter(engine::Point point) const;
    /// The unit's portrait, or null.
    const OrderViewData* mGetOrderCharacter(const ZynBattleData& unit) const;

    /// Dims all portraits but the unit's.
    void mSetOrderCharacterMask(const ZynBattleData& unit);
    void mRemoveOrderCharacterMask();
    /// Lifts and lights the portraits of those whose command skill is ready.
    void mUpdateOrderCondition(bool animates);
    void removeSkillReadyMarks(ZynBattleData& unit);

private:
    OrderViewData mCreateOrderViewData(ZynBattleData* unit, BattleUnitData* member, int slot);

    Battle& battle_;
};

} // namespace Zyn
