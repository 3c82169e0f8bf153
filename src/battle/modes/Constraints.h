#pragma once

#include "battle/kinds/BattleConstraint.h"
#include "engine/base/geometry.h"
#include "quest/map/BattleConstraintData.h"

#include <list>
#include <vector>

class ZynBattleData;

namespace Zyn {

class Battle;

/// The rules that a soul poker deals out, one before each new group of enemies.
class Constraints {
public:
    explicit Constraints(Battle& battle) : battle_(battle) {}

    /// All that were dealt, also those that have ended.
    std::list<BattleConstraintData> mActiveConstraints;
    /// The next five.
    std::vector<int32_t> mStandbyConstraintIds;
    int32_t mStandbyConstraintIndex = 0;
    /// Chips that constraints have given or taken.
    int32_t mConstraintPlusPoint = 0;
    bool mConstraintListOpen = false;

    /// Draws the next five.
    void mSelectStundbyConstraintId();
    /// Deals the next one, over several calls. True when the enemies may come.
    bool mActivateConstraint();
    /// True while one is being dealt.
    bool mUpdateConstraintEffect() const;
    /// Those that act after each action of the player. True when one did.
    bool mActionEndConstraintProcess();
    void mCheckTurnRemoveConstraint();

    /// The first of that kind that is in force, or null.
    const BattleConstraintData* mGetActiveConstraintData_Single(kBattleConstraint kind) const;
    std::vector<const BattleConstraintData*> mGetActiveConstraintData(kBattleConstraint kind) const;
    /// Whether one of that kind is in force for the unit; with `anybody`, at all.
    bool mCheckActiveConstraintData(kBattleConstraint kind, const ZynBattleData* unit,
                                    bool anybody = false) const;
    bool mCheckConstraintFilterTarget(const BattleConstraintData& constraint,
                                      const ZynBattleData* unit) const;
    /// What is left of a gain of skill points.
    int mCheckSkillGaugeTypeConstraint(int gain, const ZynBattleData* unit) const;

    void mShowConstraintList();
    void mCloseConstraintList();
    /// A touch beside the list closes it.
    void touchInConstraintList(engine::Point touch);

private:
    [[maybe_unused]] Battle& battle_;
};

} // namespace Zyn
