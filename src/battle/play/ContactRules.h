#pragma once

// What contacts count, and the questions that contact skills ask.

#include "battle/field/Body.h"
#include "battle/kinds/Basics.h"
#include "battle/kinds/BattleState.h"

struct BattleSkillData;

namespace Zyn {

class Battle;
class CharacterSkillInfo;

/// The share of a played record's damage that passes to the holders of a state.
struct SourceDamageStateData {
    struct Entry {
        kBattleState state{};
        ZynBattleData* unit = nullptr;
        int32_t damage = 0;
    };
    std::vector<Entry> entries;

    /// Adds to what the unit already has by that state.
    void mSet(kBattleState state, ZynBattleData& unit, int32_t damage);
};

/// Adds the shares of those who feel the pain of `source`.
void mCheckSourceDamageState(const ZynBattleData& source, int64_t damage, SourceDamageStateData& shares);

/// Whether it deals the ordinary sort of damage, which counts for the combo.
bool checkDamageSkill(const CharacterSkillInfo* skill);
/// Whether `addition` follows the hit of a command.
bool checkAttackAddition_CommandSkill(const CharacterSkillInfo* hitSkill, const CharacterSkillInfo* addition,
                                      bool extra);
/// Whether a boost of commands has anything to work on in this one.
bool mCheckCommandSkillDamageBoost(const BattleSkillData& data);

// Skills that fire at every contact must stop when there is no point in them any more.

/// Its side still has somebody, and the combo isn't endless.
bool mCheckContactFriendState(const ZynBattleData* unit);
/// False once the gauge is full and the side of `other` is beaten.
bool mCheckContactFriendStateEnemyAllDeathAndGaugeMax(const ZynBattleData* unit, const ZynBattleData* other);
/// True once the gauge is full and the opponents of `other` are beaten.
bool checkEnemyAllDeathAndGaugeMax(const ZynBattleData* unit, const ZynBattleData* other);
/// Also for a side that has nobody.
bool checkSideAllDeath(const Battle& battle, kBattleSideId side);

/// Whether the unit has hit as many walls as the skill wants.
bool mIsSuccessContactFieldSkillMoveBoth(const ZynBattleData& mover, const CharacterSkillInfo& skill);
/// Whether the wall lies opposite the one that the skill names.
bool mIsSuccessWhenTargetConditonFieldSurfaceOtherSide(const ZynBattleData* wall,
                                                       const CharacterSkillInfo& skill);

/// Whether a leader skill lets the defender evade the hit.
bool mCheckContactThroughLeaderSkill(ZynBattleData& attacker, ZynBattleData& defender);
/// The actor's states may change the countdown of whom it touches.
void mSetMoveSelfContactAddActionCount(ZynBattleData& touched);
/// Whether what would push its turn back brings it nearer, and the other way round.
bool mIsActionCountReverse(const ZynBattleData* unit);
void mUpdateEnemyContactedCount(ZynBattleData& touched);
/// The first who would touch `shape` at a point of the view, or null.
ZynBattleData* mCheckContact(const Battle& battle, engine::Point point, const b2Shape& shape,
                             kBattleSideId side, bool skipsGadgets, int sideMask);

} // namespace Zyn
