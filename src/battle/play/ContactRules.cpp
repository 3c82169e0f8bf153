#include "battle/play/ContactRules.h"

#include "battle/NotYet.h"

namespace Zyn {

void SourceDamageStateData::mSet(kBattleState state, ZynBattleData& unit, int32_t damage)
{
    for (Entry& entry : entries) {
        if (entry.state != state || entry.unit != &unit) continue;
        entry.damage += damage;
        return;
    }
    entries.push_back({state, &unit, damage});
}

void mCheckSourceDamageState(const ZynBattleData& source, int64_t damage, SourceDamageStateData& shares)
{
    notYet();
}

bool checkDamageSkill(const CharacterSkillInfo* skill)
{
    return notYet(false);
}

bool mCheckCommandSkillDamageBoost(const BattleSkillData& data)
{
    return notYet(false);
}

bool mCheckContactFriendState(const ZynBattleData* unit)
{
    return notYet(false);
}

bool mCheckContactFriendStateEnemyAllDeathAndGaugeMax(const ZynBattleData* unit, const ZynBattleData* other)
{
    return notYet(false);
}

bool checkSideAllDeath(const Battle& battle, kBattleSideId side)
{
    return notYet(false);
}

bool checkEnemyAllDeathAndGaugeMax(const ZynBattleData* unit, const ZynBattleData* other)
{
    return notYet(false);
}

bool mIsSuccessWhenTargetConditonFieldSurfaceOtherSide(const ZynBattleData* wall,
                                                       const CharacterSkillInfo& skill)
{
    return notYet(false);
}

bool mCheckContactThroughLeaderSkill(ZynBattleData& attacker, ZynBattleData& defender)
{
    return notYet(false);
}

void mSetMoveSelfContactAddActionCount(ZynBattleData& touched)
{
    notYet();
}

bool mIsActionCountReverse(const ZynBattleData* unit)
{
    return notYet(false);
}

void mUpdateEnemyContactedCount(ZynBattleData& touched)
{
    notYet();
}

ZynBattleData* mCheckContact(const Battle& battle, engine::Point point, const b2Shape& shape,
                             kBattleSideId side, bool skipsGadgets, int sideMask)
{
    return notYet<ZynBattleData*>({});
}

} // namespace Zyn
