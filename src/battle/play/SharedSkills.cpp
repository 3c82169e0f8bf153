#include "battle/play/SharedSkills.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>

namespace Zyn {
namespace {

CharacterSkillInfo& append(Skills& skills, const BattleSkillData& data, kSkillSlot slot)
{
    return *skills.emplace_back(CharacterSkillInfo::create(&data, slot, static_cast<int>(skills.size())));
}

/// One that depends on the field is started by its condition.
void startUnlessConditional(CharacterSkillInfo& skill)
{
    if (!BattleSkillData::isMovementTypeFieldConditionGroup(skill.data().movementType, true))
        skill.mSetMovement();
}

} // namespace

void SharedSkills::gInitLeaderSkill()
{
    leaderSkills.clear();
    for (int32_t id : BattleDeckData::sharedUserDeck().leaderSkillIds) {
        const BattleSkillData* data = gAddBattleSkillData(id);
        if (!data) continue;
        CharacterSkillInfo& skill = append(leaderSkills, *data, kSkillSlot::Leader);
        if (gIsMovementCheckCountLeaderSkill(&skill)) skill.mSetMovement();
    }
    BattleResumeDatabase::getInstance()->loadBattleLeaderSkillCount(battle_, !globals().sResumed);
}

void SharedSkills::gRecoveryLeaderSkill()
{
    for (const auto& skill : leaderSkills) {
        if (!gIsMovementCheckCountLeaderSkill(skill)) continue;
        skill->mMovementEnd(false);
        skill->mSetMovement();
    }
}

bool SharedSkills::gCheckLeaderSkill(const CharacterSkillInfo* skill) const
{
    return findSkill(leaderSkills, [=](const CharacterSkillInfo& other) { return &other == skill; });
}

bool SharedSkills::gIsMovementCheckCountLeaderSkill(const CharacterSkillInfo* skill)
{
    return skill && isOneOf(skill->data().movementType, {kMovementType::Counted, kMovementType::Counted2});
}

void SharedSkills::initRoundSkill()
{
    roundSkillArray.clear();
    const DungeonData::BattleData* wave = DungeonData::sharedData().getCurrentZYNBattle();
    if (!wave) return;
    for (int32_t id : wave->roundSkillIds)
        if (const BattleSkillData* data = gAddBattleSkillData(id))
            startUnlessConditional(append(roundSkillArray, *data, kSkillSlot::Round));
}

void SharedSkills::addNoParentSkill(const BattleSkillData& data)
{
    startUnlessConditional(append(sNoParentSkillArray, data, kSkillSlot::None));
}

bool SharedSkills::isNoParentSkill(const CharacterSkillInfo* skill) const
{
    return std::ranges::any_of(sNoParentSkillArray, [=](const auto& other) { return other == skill; });
}

void SharedSkills::useNoParentSkillUseCount(CharacterSkillInfo& skill)
{
    if (!skill.active || skill.data().movementType != kMovementType::FromStart ||
        !countsItsUses(skill.data()) || !isNoParentSkill(&skill))
        return;
    const auto spend = [](CharacterSkillInfo& used) { used.useCounter = std::max(used.useCounter - 1, 0); };
    spend(skill);
    for (const auto& linked : skill.linked)
        if (linked->active) spend(*linked);
    if (skill.mCheckEnd()) skill.mMovementEnd(false);
}

bool countsItsUses(const BattleSkillData& data)
{
    using namespace TimeType;
    return isOneOf(data.timeType, {kTurnsWithUses, kUses, kUsesThisTurn, kUsesThisAction, kUsesDespiteGadgets,
                                   kUsesWithinTurns, kOnceWithinPlayerActions, kUsesThisTurnUnlessBound});
}

void setSuccessFlags(const Skills& skills)
{
    for (const auto& skill : skills) {
        skill->success = getRandom(0, 99) < skill->data().actionRate;
        setSuccessFlags(skill->linked);
    }
}

void clearSuccessFlags(const Skills& skills)
{
    for (const auto& skill : skills) {
        skill->mClearSuccessFlag();
        clearSuccessFlags(skill->linked);
    }
}

void mSetSkillActionSuccessFlag(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.withoutWalls())
        unit.skills.mSetSkillActionSuccessFlag();
    setSuccessFlags(battle.shared.leaderSkills);
}

void mClearSkillActionSuccessFlag(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.withoutWalls())
        unit.skills.mClearSkillActionSuccessFlag();
    clearSuccessFlags(battle.shared.leaderSkills);
}

} // namespace Zyn
