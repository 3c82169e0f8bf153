// Which of a unit's skills answer a hit, or a touch of a gadget.

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>

namespace Zyn {
namespace {

/// The running skills for which `test` holds, each before its running linked ones.
template <class Test>
void collect(const Skills& skills, const Test& test, Skills& found)
{
    for (const auto& skill : skills) {
        if (!skill->active) continue;
        if (test(*skill)) found.push_back(skill);
        collect(skill->linked, test, found);
    }
}

template <class Test>
Skills runningSkills(const ZynBattleData& unit, const Test& test)
{
    Skills found;
    collect(unit.skills.all(), test, found);
    return found;
}

/// Whether the skill is free to answer, and the hit is a plain blow by the attacker's own force.
bool answersBlow(const ZynBattleData& unit, const CharacterSkillInfo& skill, const HitToCounter& hit)
{
    return !hit.skill && !hit.isCarried && skill.mCheckSuccess() &&
           !skill.mSealCheck(mCheckBlockSkillStateHushfallActiveBody(unit.battle()));
}

/// Whether the attacker's states let anybody answer at all.
bool mayBeCountered(const ZynBattleData& unit, const ZynBattleData* attacker)
{
    const StateData* ban = attacker ? mGetActiveStateInvalidCounterAll(*attacker, true, false) : nullptr;
    return !ban || (ban->mGetStateFromWorldVorn() && unit.isActiveState(kBattleState::ResistsTimeStop));
}

/// The same for the counters that go by a blow alone.
bool blowMayBeCountered(const ZynBattleData& unit, const ZynBattleData* attacker)
{
    const StateData* ban = attacker ? mGetActiveStateInvalidCounter(*attacker, true) : nullptr;
    return !ban || (!ban->mGetStateFromWorldVorn() && unit.isActiveState(kBattleState::ResistsTimeStop));
}

/// The attacker doesn't bear the skill's mark yet; with a second parameter of 1, not from this unit.
bool isUnmarked(const ZynBattleData& attacker, const ZynBattleData& unit, const BattleSkillData& data)
{
    const StateData* mark = attacker.states.mGetActiveState(kBattleState{data.actionTypeParam});
    return !mark || (data.actionTypeParamSub == 1 && !mark->mGetStateFromSingleUnit(&unit));
}

bool counters(const ZynBattleData& unit, const CharacterSkillInfo& skill, const HitToCounter& hit)
{
    const BattleSkillData& data = skill.data();
    const int param = data.actionTypeParam;
    const int hpPercent = toInteger<int>(unit.hpPercent());
    const bool hasUses = data.useCount > 0 && skill.useCounter > 0;
    const bool blow = answersBlow(unit, skill, hit);
    const bool seenBlow = blow && !(data.notActionBackattack && hit.isBackAttack);
    const auto allowed = [&] { return blowMayBeCountered(unit, hit.attacker); };

    switch (data.actionType) {
    case kActionType::CounterOpponent: return hit.attacker && hit.attacker->getSide() != unit.getSide();
    case kActionType::CounterAlways: return true;
    case kActionType::CounterPlainHit: return seenBlow && allowed();
    case kActionType::CounterFrontHit: return blow && !hit.isBackAttack && allowed();
    case kActionType::CounterColour: return blow && hit.attacker && mCheckColor(*hit.attacker, param);
    case kActionType::CounterHpAbove: return seenBlow && hpPercent > param;
    case kActionType::CounterHpBelow: return seenBlow && hpPercent < param;
    case kActionType::CounterAndTeleport: return seenBlow;
    case kActionType::CounterWithUses: return hasUses;
    case kActionType::CounterPlainHitWithUses: return seenBlow && hasUses && allowed();
    case kActionType::CounterUnmarked: return blow && hit.attacker && isUnmarked(*hit.attacker, unit, data);
    case kActionType::CounterPlainHitLimited:
        return seenBlow && allowed() && skill.checkSkillTimeCount() &&
               (param != 1 || unit.damage.mContactCountEnemy == 1);
    default: return false;
    }
}

bool answersTouch(const ZynBattleData& unit, const BattleSkillData& data, const ZynBattleData& touched,
                  Body body)
{
    enum { kOwnGadget = 1, kOwnGadgetToo = 2, kOwnGadgetByActor = 3 };
    constexpr int kOnlyDownwards = 1;
    const int param = data.actionTypeParam;
    const bool isItsGadget = touched.getGadgetData() &&
                             touched.getGadgetData()->gadgetId == data.actionTypeParamSub &&
                             touched.mGadgetOwner == &unit;
    const auto fits = [&] {
        if (param == kOwnGadgetByActor) return isItsGadget && body && body.unit() == unit.battle().actor();
        return isItsGadget || (param != kOwnGadget && param != kOwnGadgetToo);
    };

    switch (data.actionType) {
    case kActionType::EnemyTouchesGadget: return fits();
    case kActionType::EnemyTouchesGadgetOnce:
        return fits() && !std::ranges::count(unit.skills.mEnemyContactGadgetSkillIds, data.battleSkillId);
    case kActionType::EnemyFallsOnGadget:
        return isItsGadget && !(body && param == kOnlyDownwards && body.velocity().y >= -b2_epsilon);
    default: return false;
    }
}

} // namespace

Skills mGetCounterSkill(ZynBattleData& unit, const HitToCounter& hit)
{
    if (!mayBeCountered(unit, hit.attacker) || mCheckDisableSkillState(&unit) ||
        !isUseSkillCondition(unit, false))
        return {};
    const Skills found = runningSkills(unit, [&](const auto& skill) { return counters(unit, skill, hit); });
    for (const auto& skill : found)
        if (skill->data().actionType == kActionType::CounterUnmarked)
            unit.states.mSetState(kBattleState::HasAnswered,
                                  {.turns = 1, .giver = &unit, .cancelMask = CancelOn::kGiverLeaves});
    return found;
}

Skills mGetCounterSkill_FriendDamage(const ZynBattleData& unit, const HitToCounter& hit, bool isOwnDamage)
{
    if (!isUseSkillCondition(unit, false)) return {};
    return runningSkills(unit, [&](const CharacterSkillInfo& skill) {
        const kActionType type = skill.data().actionType;
        return (type == kActionType::CounterForFriend ||
                (type == kActionType::CounterForOtherFriend && !isOwnDamage)) &&
               answersBlow(unit, skill, hit);
    });
}

Skills mGetFriendContactGadgetSkill(const ZynBattleData& unit)
{
    return runningSkills(
        unit, [](const auto& skill) { return skill.data().actionType == kActionType::FriendTouchesGadget; });
}

Skills mGetEnemyContactGadgetSkill(const ZynBattleData& unit, const ZynBattleData& enemy, Body body)
{
    return runningSkills(unit,
                         [&](const auto& skill) { return answersTouch(unit, skill.data(), enemy, body); });
}

} // namespace Zyn
