#pragma once

#include "battle/unit/CharacterSkillInfo.h"

namespace Zyn {

/// A friend that strikes whomever this unit hits next.
struct BattleChaseAttackData {
    ZynBattleData* target = nullptr; ///< the friend
    engine::Ref<CharacterSkillInfo> skill;
    int count = 1; ///< actions that it still lasts
};

/// Who hangs on one unit: the gadgets that it has placed, the unit that placed it, and the friends who
/// strike after it.
class UnitLinks {
public:
    explicit UnitLinks(ZynBattleData& unit) : unit_(unit) {}

    /// The unit that it is chained to, or null.
    ZynBattleData* parent() const { return parent_; }
    /// With `link`, the skill lasts as long as the child.
    void mSetChainObject(const CharacterSkillInfo* skill, ZynBattleData& child, bool link);
    /// A child that doesn't know its parent.
    void mSetChildObject(ZynBattleData& child) { children_.push_back(&child); }
    bool mIsChainChildObjectsGadget() const;
    /// Marks its children dead, and lets go of its parent.
    void mDestroyChainObject();

    const std::vector<BattleChaseAttackData>& chaseAttacks() const { return chaseAttacks_; }
    void mSetChaseAttack(ZynBattleData& target, CharacterSkillInfo* skill);
    void mRemoveChaseAttack(const ZynBattleData* target);
    /// At the end of its own action.
    void countDownChaseAttacks();

private:
    void forget(ZynBattleData& child);

    ZynBattleData& unit_;
    Units children_;
    ZynBattleData* parent_ = nullptr;
    std::vector<BattleChaseAttackData> chaseAttacks_;
};

} // namespace Zyn
