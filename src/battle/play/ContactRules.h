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

void mCheckSourceDamageState(const ZynBattleData& source, int64_t damage, SourceDamageStateData& shares);

bool checkDamageSkill(const CharacterSkillInfo* skill);
bool mCheckCommandSkillDamageBoost(const BattleSkillData& data);

bool mCheckContactFriendState(const ZynBattleData* unit);
bool mCheckContactFriendStateEnemyAllDeathAndGaugeMax(const ZynBattleData* unit, const ZynBattleData* other);
bool checkSideAllDeath(const Battle& battle, kBattleSideId side);
bool checkEnemyAllDeathAndGaugeMax(const ZynBattleData* unit, const ZynBattleData* other);
bool mIsSuccessWhenTargetConditonFieldSurfaceOtherSide(const ZynBattleData* wall,
                                                       const CharacterSkillInfo& skill);

/// Whether a leader skill lets the defender evade the hit.
bool mCheckContactThroughLeaderSkill(ZynBattleData& attacker, ZynBattleData& defender);
/// The actor's states may change the countdown of whom it touches.
void mSetMoveSelfContactAddActionCount(ZynBattleData& touched);
bool mIsActionCountReverse(const ZynBattleData* unit);
void mUpdateEnemyContactedCount(ZynBattleData& touched);
/// The first who would touch `shape` at a point of the view, or null.
ZynBattleData* mCheckContact(const Battle& battle, engine::Point point, const b2Shape& shape,
                             kBattleSideId side, bool skipsGadgets, int sideMask);

} // namespace Zyn
