#include "battle/play/HitReactions.h"

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/SkillGadgets.h"
#include "battle/flow/Units.h"
#include "battle/play/ContactRules.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Addition.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "engine/director/view.h"

#include <cmath>

namespace Zyn {
namespace {

enum kKnockBackType {
    kToCentre = 1,
    kUpward = 2,
    kBackward = 3,
    kSideways = 4,
    kToAttacker = 5,
    kThroughCentre = 6,
    kAwayUnlessTimeStands = 7,
    kFromPoint = 8,
    kDownward = 9,
};

/// The distance to beat is kept in whole metres, so near a corner the earlier border often wins.
b2Vec2 awayFromNearestBorder(Body body)
{
    const b2Vec2 place = body.position();
    const struct {
        float offset;
        b2Vec2 inward;
    } borders[] = {{kWorldHeight - place.y, {0, -1}},
                   {kWorldWidth - place.x, {-1, 0}},
                   {place.y, {0, 1}},
                   {place.x, {1, 0}}};

    float nearest = INFINITY;
    b2Vec2 direction{0, 0};
    for (const auto& [offset, inward] : borders) {
        const float distance = std::max(std::abs(offset) - body.radius(), 0.0f);
        if (distance >= nearest) continue;
        nearest = std::trunc(distance);
        direction = inward;
    }
    return direction;
}

b2Vec2 pushDirection(int type, const ZynBattleData& attacker, const ZynBattleData& target, b2Vec2 point)
{
    const b2Vec2 place = target.body().position();
    const b2Vec2 away = place - attacker.body().position();
    b2Vec2 toCentre = toMetres(engine::View::kCentre) - place;
    switch (type) {
    case kThroughCentre:
        // One who passes walls mustn't fly along an axis for ever.
        if (isWallThroughByBattleState(target) && (toCentre.x == 0 || toCentre.y == 0))
            (toCentre.x == 0 ? toCentre.x : toCentre.y) = 0.01f;
        return toCentre;
    case kToCentre: return toCentre;
    case kUpward: return {0, 1};
    case kDownward: return {0, -1};
    case kBackward: return target.body().isMoving() ? -target.body().velocity() : away;
    case kSideways: return {away.x >= 0 ? 1.0f : -1.0f, 0};
    case kToAttacker: return -away;
    case kFromPoint: return place - point;
    default: return away;
    }
}

/// The target's skills that lessen the hit and have something to show for it.
std::vector<CharacterSkillInfo*> shownCuts(const ZynBattleData& target, HitToCut hit)
{
    std::vector<CharacterSkillInfo*> cuts;
    if (target.isDead()) return cuts;
    const Battle& battle = target.battle();
    const Units gadgets = countedGadgets(battle);
    const bool timeStands = mCheckBlockSkillStateHushfallActiveBody(battle);
    hit.defender = &target;
    hit.skillPoints = battle.points.points();
    hit.gadgets = &gadgets;
    hit.ignoresSeals = timeStands;

    for (const auto& skill : target.skills.all())
        if (skill->active) skill->mGetDamageCutSkillList(cuts, hit);
    std::erase_if(cuts, [&](const CharacterSkillInfo* cut) {
        const bool rests = timeStands && !target.isActiveState(kBattleState::ResistsTimeStop) &&
                           cut->slot() != kSkillSlot::Round;
        return rests || cut->data().attackEffects.empty();
    });
    return cuts;
}

void showCut(CharacterSkillInfo& cut, ZynBattleData& target, ZynBattleData* attacker)
{
    SkillEffectPhaseData& phase = target.battle().queue.phase;
    if (cut.data().overlapSkillFlag)
        phase.mAddOverlapSkill(target, attacker, cut, {mCallBack_SetSkillGadget});
    else
        phase.mAddExtensionEffectBlock(target, attacker, cut, {mCallBack_SetSkillGadget});
}

bool answersHeal(const CharacterSkillInfo& skill, const ZynBattleData& holder, const ZynBattleData& healer)
{
    const BattleSkillData& data = skill.data();
    if (!skill.works() || !data.overlapSkillFlag || data.effectType != kEffectType::HealTakenBoost)
        return false;
    if (data.actionType != kActionType::Always &&
        !(data.actionType == kActionType::HitOfUnit && healer.isGadget()))
        return false;
    const bool isOtherSide =
        holder.getSide() != kBattleSideId::None && healer.getSide() == opposite(holder.getSide());
    return data.rallyThrough == 0 ||
           skill.mIsRallyThrough(false, isOtherSide, holder.mThroughFlag, {}, &healer);
}

} // namespace

b2Vec2 mGetKnockBack(const CharacterSkillInfo& skill, const ZynBattleData& attacker,
                     const ZynBattleData& target, b2Vec2 point)
{
    const BattleSkillData& data = skill.data();
    if (target.states.hasAny({kBattleState::BoundNoKnockBack, kBattleState::NoKnockBack,
                              kBattleState::BoundNoKnockBack2, kBattleState::PhasedNoKnockBack,
                              kBattleState::BoundNoKnockBack3}))
        return {0, 0};
    if (data.knockBackType == kAwayUnlessTimeStands && attacker.isActiveState(kBattleState::TimeStop))
        return {0, 0};

    b2Vec2 direction = data.attackArea.areaType == kAreaType::Border
                           ? awayFromNearestBorder(target.body())
                           : pushDirection(data.knockBackType, attacker, target, point);
    direction.Normalize();
    return data.knockBackPower * direction;
}

void mSetDamageCutAction(const CharacterSkillInfo* skill, ZynBattleData* attacker, ZynBattleData& target,
                         const CalcDamageOption& option)
{
    if (skill && !checkDamageSkill(skill) &&
        !isOneOf(skill->data().effectType, {kEffectType::UnboostedDamage, kEffectType::LostHpDamage,
                                            kEffectType::UnboostedDefendedDamage}))
        return;
    const HitToCut hit{.attacker = attacker,
                       .skill = skill,
                       .comboCount = option.comboCount,
                       .isBackAttack = option.isBackAttack,
                       .defenderActs = mCheckActiveUnit(&target)};
    for (CharacterSkillInfo* cut : shownCuts(target, hit))
        showCut(*cut, target, attacker);
}

bool mSetDamageCutAction_SmashOnly(const CharacterSkillInfo* skill, ZynBattleData* attacker,
                                   ZynBattleData& target, int comboCount)
{
    if (skill && !checkDamageSkill(skill)) return false;
    const HitToCut hit{.attacker = attacker,
                       .skill = skill,
                       .comboCount = comboCount,
                       .defenderActs = mCheckActiveUnit(attacker)};
    bool blocked = false;
    for (CharacterSkillInfo* cut : shownCuts(target, hit)) {
        if (cut->data().effectType != kEffectType::DamageBlock) continue;
        target.battle().queue.phase.mAddAttacked(target);
        showCut(*cut, target, attacker);
        blocked = true;
    }
    return blocked;
}

void mSetFixDamageAction(const CharacterSkillInfo* skill, ZynBattleData* attacker, ZynBattleData& target,
                         int64_t damage, int comboCount)
{
    if ((skill && isOneOf(skill->data().effectType, kHarmlessEffects)) || target.isDead()) return;
    Battle& battle = target.battle();
    for (const auto& own : target.skills.all()) {
        const CharacterSkillInfo* fixing =
            own->active ? own->mGetAttackedFixDamageSkill(skill, damage, comboCount, battle.points.points())
                        : nullptr;
        if (fixing &&
            (fixing->slot() == kSkillSlot::Round || !mCheckBlockSkillStateHushfallActiveBody(battle)))
            return battle.queue.phase.mAddOverlapSkill(target, attacker, *own, {mCallBack_SetSkillGadget});
    }
}

void mSetOverlapEffect(Battle& battle, int comboCount, int comboBefore, const CharacterSkillInfo* skill,
                       bool damageEffectShown, bool isFieldDamage)
{
    SkillEffectPhaseData& phase = battle.queue.phase;
    ZynBattleData* attacker = phase.mGetAttackData();
    if (!attacker) return;

    if (!isFieldDamage) {
        for (const auto& subSkill : mGetAttackerSubSkill(attacker, comboCount, comboBefore, skill))
            if (!(subSkill->data().notOverlapFinish && damageEffectShown))
                mSetAttackOverlapEffect(battle, *subSkill, skill);
    }

    if (!skill || !isOneOf(skill->data().effectType, {kEffectType::Heal, kEffectType::FixedHeal})) return;
    for (ZynBattleData* target : phase.mGetTargetList()) {
        for (const auto& own : target->skills.all()) {
            if (!answersHeal(*own, *target, *attacker)) continue;
            std::vector<SkillEffectPhaseData::BlockCallBack> callBacks;
            if (!own->data().gadgetData.empty()) callBacks.push_back(mCallBack_SetSkillGadget);
            phase.mAddOverlapSkill(*target, attacker, *own, callBacks);
        }
    }
}

void mSetAttackOverlapEffect(Battle& battle, CharacterSkillInfo& subSkill, const CharacterSkillInfo* skill)
{
    SkillEffectPhaseData& phase = battle.queue.phase;
    ZynBattleData* attacker = phase.mGetAttackBody();
    if (!attacker) return;
    Units targets = phase.mGetParentTargetList();
    if (targets.empty()) targets.push_back(nullptr);
    for (ZynBattleData* target : targets) {
        if (skill && subSkill.data().extensionEffectFlag)
            phase.mAddExtensionEffectBlock(*attacker, target, subSkill, {mCallBack_SetSkillGadget});
        else
            phase.mAddOverlapSkill(*attacker, target, subSkill, {mCallBack_SetSkillGadget});
    }
}

} // namespace Zyn
