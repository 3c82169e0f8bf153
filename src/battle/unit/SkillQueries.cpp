#include "battle/unit/SkillQueries.h"

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/play/SkillQueue.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Effects.h"

#include <algorithm>

namespace Zyn {

namespace {

CharacterSkillInfo* withEffect(const ZynBattleData& unit, kEffectType type)
{
    return findSkill(unit.skills.all(),
                     [&](const CharacterSkillInfo& skill) { return skill.data().effectType == type; });
}

/// Unless one was set, the first of the unit's skills that wait for a long pull.
CharacterSkillInfo* moveSkill(const ZynBattleData& unit,
                              std::optional<engine::Ref<CharacterSkillInfo>>& known)
{
    if (!known)
        known = findSkill(unit.skills.all(), [](const auto& skill) {
            return skill.data().actionType == kActionType::MoveStartByLongPull;
        });
    return *known;
}

} // namespace

Skills unsealedSkills(const ZynBattleData& unit)
{
    Skills skills = unit.skills.all();
    std::erase_if(skills, [&](const auto& skill) { return isSealedAbility(&unit, *skill); });
    return skills;
}

// --- Walls and gadgets

bool isWallThrough(const ZynBattleData& unit)
{
    if (mCheckDisableSkillState(&unit)) return false;
    return isWallThroughByBattleState(unit) || unit.skills.anyRunning(&CharacterSkillInfo::mIsWallThrough) ||
           unit.motion.isMoveGadgetWallThrough();
}

bool isWallThroughByBattleState(const ZynBattleData& unit)
{
    if (unit.states.hasAny({kBattleState::PassesWalls, kBattleState::ForcedThroughWalls2})) return true;
    const StateData* curse = unit.states.mGetActiveState(kBattleState::ForcedThroughWalls);
    if (!curse) return false;
    return !mCheckBlockSkillStateHushfallActiveBody(unit.battle()) ||
           (unit.battle().actor() == &unit && curse->mGetStateFromSingleUnit(&unit));
}

bool isWallThroughChildGadgetByBattleState(const ZynBattleData& unit)
{
    return unit.isActiveState(kBattleState::PassesWalls);
}

bool isGadgetThrough(const ZynBattleData& unit, const ZynBattleData& gadget, bool isStruck)
{
    return unit.skills.anyRunning([&](const CharacterSkillInfo& skill) {
        const kBattleState needed = skill.stateNeededToPassGadgets();
        return (needed == kBattleState{} || unit.isActiveState(needed)) &&
               skill.mIsGadgetThrough(gadget, isStruck);
    });
}

float mGetAttackRestitutionRate(const ZynBattleData& unit)
{
    float rate = 1;
    for (const auto& skill : unit.skills.all())
        if (skill->active) rate *= skill->data().restitutionRate;
    return rate;
}

int mGetSmashEffectRateByItemCount(const ZynBattleData& unit, int cap)
{
    const int items = mGetItemCountWithoutIronBallAndCloneSelf(unit.battle());
    return cap > 0 ? std::min(items, cap) : items;
}

// --- Effects

bool mIsActiveSkillEffect(const ZynBattleData& unit, kEffectType type)
{
    return findSkill(unit.skills.all(), [&](const CharacterSkillInfo& skill) {
        return skill.works() && skill.data().effectType == type;
    });
}

const BattleSkillData* getFirstSpecialRepopEffectSkill(const ZynBattleData& unit)
{
    const CharacterSkillInfo* skill = withEffect(unit, kEffectType::Appear);
    return skill ? &skill->data() : nullptr;
}

CharacterSkillInfo* getMoveFullScreenEffectSkill(ZynBattleData& unit)
{
    return moveSkill(unit, unit.skills.mMoveFullScreenEffectSkill);
}

void setMoveFullScreenEffectSkill(ZynBattleData& unit, CharacterSkillInfo* skill)
{
    unit.skills.mMoveFullScreenEffectSkill = skill;
}

CharacterSkillInfo* getMoveMedalSizeChangeSkill(ZynBattleData& unit)
{
    return moveSkill(unit, unit.skills.mMoveMedalSizeChangeSkill);
}

void setMoveMedalSizeChangeSkill(ZynBattleData& unit, CharacterSkillInfo* skill)
{
    unit.skills.mMoveMedalSizeChangeSkill = skill;
}

void cancelWorldVorn(ZynBattleData& unit)
{
    for (const auto& skill : Skills(unit.skills.all())) {
        Skills family = skill->linked;
        family.push_back(skill);
        const auto stopsTime = [](const auto& member) {
            return member->data().hasAddState(kBattleState::TimeStop);
        };
        if (!skill->active || std::ranges::none_of(family, stopsTime)) continue;
        for (const auto& member : family) {
            mRemoveCharacterState(unit, *member, CancelOn::kGiverLeaves);
            unit.skills.clearSupoortMode(*member);
        }
        unit.battle().queue.mRemoveAttackStack(unit);
        mRemoveSkillEffect_PieceDivide(unit, *skill);
        skill->mMovementEnd(false);
    }
    unit.motion.mUpdateDensity();
}

} // namespace Zyn
