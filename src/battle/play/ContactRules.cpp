#include "battle/play/ContactRules.h"

#include "battle/Battle.h"
#include "battle/field/AttackArea.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/kinds/EffectTable.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/BattleRandom.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Pictures.h"
#include "battle/view/Stage.h"

#include <algorithm>

namespace Zyn {
namespace {

bool anyIsBoosted(const std::vector<BattleSkillData>& skills)
{
    return std::ranges::any_of(skills, mCheckCommandSkillDamageBoost);
}

/// One draw, if the skill is there for the unit.
bool letsEvade(const CharacterSkillInfo& skill, const ZynBattleData& unit)
{
    const BattleSkillData& data = skill.data();
    if (data.actionType != kActionType::EvadeWithinTurns || data.effectType != kEffectType::Evade ||
        data.actionTypeParam < unit.battle().turn.mTurnNumber)
        return false;
    return mCheckAttackArea(nullptr, unit, data.attackArea, data.battleSkillId) &&
           asFloat(getRandom(0, 99)) < data.damageRate;
}

/// Whether something of that side may lie on the gadget.
bool makesRoomFor(const ZynBattleData& gadget, kBattleSideId side)
{
    const BattleGadgetData* data = gadget.getGadgetData();
    return data && (data->rallyThrough ||
                    (gadget.mSide == side && (data->friendContactThrough || data->parentTrace)));
}

} // namespace

// --- Shared pain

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
    for (ZynBattleData& holder : source.battle().field.present()) {
        const StateData* state = holder.states.mGetActiveState(kBattleState::SharedPain);
        if (!state || holder.isDead()) continue;
        for (const StateData::Source& link : state->sources)
            if (link.giver == &source)
                shares.mSet(state->id(), holder, toInteger<int32_t>(asFloat(damage) * link.power));
    }
}

// --- Commands

bool checkDamageSkill(const CharacterSkillInfo* skill)
{
    return skill && gGetBattleEffectData(skill->data().effectType).isDamage;
}

bool checkAttackAddition_CommandSkill(const CharacterSkillInfo* hitSkill, const CharacterSkillInfo* addition,
                                      bool extra)
{
    if (!addition || extra || !checkDamageSkill(hitSkill)) return false;
    const BattleSkillData& data = addition->data();
    return data.actionType == kActionType::AdditionToCommandRepeated &&
           !isOneOf(data.effectType,
                    {kEffectType::AttackBoost, kEffectType::ReachBoost, kEffectType::DamageBoost}) &&
           isOneOf(hitSkill->data().movementType,
                   {kMovementType::Command, kMovementType::CallReserve, kMovementType::CommandChoice}) &&
           addition->checkSkillTimeCount();
}

bool mCheckCommandSkillDamageBoost(const BattleSkillData& data)
{
    switch (data.effectType) {
    case kEffectType::None:
    case kEffectType::PureDamage2:
    case kEffectType::Support:
    case kEffectType::TeleportTargets:
        return !data.gadgetData.empty() ||
               anyIsBoosted(data.attackArea.areaType == kAreaType::MovingBarrier ? data.chainSkills
                                                                                 : data.addSkills);
    case kEffectType::GiveStates:
        return !data.gadgetData.empty() || anyIsBoosted(data.addSkills) || anyIsBoosted(data.chainSkills);
    default: return gGetBattleEffectData(data.effectType).isBoosted;
    }
}

// --- Whether contact skills go on firing

bool mCheckContactFriendState(const ZynBattleData* unit)
{
    constexpr int kEndlessCombo = 5000;
    return unit && unit->battle().comboCount() <= kEndlessCombo &&
           !checkSideAllDeath(unit->battle(), unit->getSide());
}

bool mCheckContactFriendStateEnemyAllDeathAndGaugeMax(const ZynBattleData* unit, const ZynBattleData* other)
{
    if (!other) return false;
    const Battle& battle = other->battle();
    return !battle.points.mCheckSkillPointMax(unit) || !checkSideAllDeath(battle, other->getSide());
}

bool checkSideAllDeath(const Battle& battle, kBattleSideId side)
{
    return !battle.field.living().find([=](const ZynBattleData& unit) { return unit.getSide() == side; });
}

bool checkEnemyAllDeathAndGaugeMax(const ZynBattleData* unit, const ZynBattleData* other)
{
    if (!other || other->getSide() == kBattleSideId::None) return false;
    const Battle& battle = other->battle();
    return checkSideAllDeath(battle, opposite(other->getSide())) && battle.points.mCheckSkillPointMax(unit);
}

// --- Walls

bool mIsSuccessContactFieldSkillMoveBoth(const ZynBattleData& mover, const CharacterSkillInfo& skill)
{
    const BattleAttackAreaData& area = skill.data().attackArea;
    return area.targetCondition != kTargetCondition::WallContacts ||
           mover.damage.mWallContactCount >= area.targetConditionParam;
}

bool mIsSuccessWhenTargetConditonFieldSurfaceOtherSide(const ZynBattleData* wall,
                                                       const CharacterSkillInfo& skill)
{
    // Opposite walls have neighbouring numbers.
    return wall && wall->mCharacterType == wallNamedBy(skill.data().attackArea.targetConditionParam ^ 1);
}

// --- Contacts

bool mCheckContactThroughLeaderSkill(ZynBattleData& attacker, ZynBattleData& defender)
{
    Battle& battle = defender.battle();
    if (mCheckBlockSkillStateHushfall(&attacker) || defender.getSide() != kBattleSideId::Own) return false;
    if (!findSkill(battle.shared.leaderSkills, [&](const auto& skill) { return letsEvade(skill, defender); }))
        return false;
    playOnce(battle.stage.mainLayer(), "zyn_common_attack_0011_avoid_sometime_0001_root.ssd",
             {.at = defender.body().viewPosition(), .z = 8});
    return true;
}

void mSetMoveSelfContactAddActionCount(ZynBattleData& touched)
{
    const ZynBattleData* actor = touched.battle().actor();
    if (!actor || actor->isDead() || mCheckBlockSkillStateHushfall(actor)) return;
    if (actor->states.hasAny({kBattleState::DelaysOnContact, kBattleState::DelaysOnContact2}) &&
        touched.mSide == kBattleSideId::Enemy && touched.mSide != actor->mSide)
        touched.skills.mChangeActionCount(kActionCountChangeMode::Increase, 1, actor);
}

bool mIsActionCountReverse(const ZynBattleData* unit)
{
    if (!unit) return false;
    const Battle& battle = unit->battle();
    if (mSearchStateAllUnitInWorldDisableHushfallOther(battle, kBattleState::AllCountsReversed)) return true;
    const StateData* state = unit->states.mGetActiveState(kBattleState::CountReversed);
    return state &&
           (!mCheckBlockSkillStateHushfallActiveBody(battle) || state->mIsContainSourse(battle.actor()));
}

void mUpdateEnemyContactedCount(ZynBattleData& touched)
{
    if (isOrdinary(touched)) touched.skills.mDecSkillEnemyContactedCount();
}

ZynBattleData* mCheckContact(const Battle& battle, engine::Point point, const b2Shape& shape,
                             kBattleSideId side, bool skipsGadgets, int sideMask)
{
    const Outline spot = placed(shape, viewToPhysics_All(point));
    return battle.field.present().find([&](const ZynBattleData& unit) {
        if (unit.isGadget() && (skipsGadgets || makesRoomFor(unit, side))) return false;
        return !hasSide(sideMask, unit.mSide) && overlap(unit.body(), spot);
    });
}

} // namespace Zyn
