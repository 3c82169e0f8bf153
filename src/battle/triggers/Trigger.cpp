#include "battle/triggers/Trigger.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Targets.h"
#include "battle/flow/Units.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillQueue.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"

namespace Zyn {

Rolled::Rolled(ZynBattleData& unit) : unit_(&unit)
{
    unit.skills.mSetSkillActionSuccessFlag();
}

Rolled::Rolled(Battle& battle) : battle_(&battle)
{
    mSetSkillActionSuccessFlag(battle);
}

Rolled::Rolled(const Skills& skills) : skills_(&skills)
{
    setSuccessFlags(skills);
}

Rolled::~Rolled()
{
    if (unit_) unit_->skills.mClearSkillActionSuccessFlag();
    if (battle_) mClearSkillActionSuccessFlag(*battle_);
    if (skills_) clearSuccessFlags(*skills_);
}

Trigger::Trigger(ZynBattleData& unit)
    : battle(unit.battle()), unit(&unit), body(unit.isOnField() ? &unit : nullptr),
      position(body ? body->body().viewPosition() : engine::Point())
{
}

bool Trigger::findsTarget(const CharacterSkillInfo& skill)
{
    found = mGetTargetList(battle, body, skill, position);
    return !found.empty() || skill.data().noTarget;
}

SkillRecord& Trigger::queue(CharacterSkillInfo& skill, const Queueing& how)
{
    SkillRecord record{.attackData = unit,
                       .attackBody = body,
                       .skillInfo = &skill,
                       .attackPos = how.at.value_or(position),
                       .targetPos = how.towards,
                       .showContactEffect = how.showContactEffect,
                       .isSkillEnd = how.isEnd};
    for (ZynBattleData* target : how.targets)
        record.mAddAttackedInfo(*target);
    const int before = battle.queue.addedSoFar();
    SkillRecord& queued =
        how.front ? battle.queue.addFront(record, how.copies) : battle.queue.add(record, how.copies);
    queued_ |= battle.queue.addedSoFar() > before;
    return queued;
}

bool Trigger::fire(CharacterSkillInfo& skill, const Queueing& how)
{
    if (!findsTarget(skill)) return false;
    queue(skill, how);
    return true;
}

bool walk(Trigger& trigger, const Skills& skills, const Rule& rule)
{
    // By index, and holding each: a rule may start or end skills.
    for (size_t i = 0; i < skills.size(); ++i) {
        const engine::Ref<CharacterSkillInfo> skill = skills[i];
        const Then then = rule(trigger, *skill);
        if (then == Then::Stop || (then == Then::Linked && !walk(trigger, skill->linked, rule))) return false;
    }
    return true;
}

void visit(const Skills& skills, const std::function<void(CharacterSkillInfo&)>& see)
{
    for (size_t i = 0; i < skills.size(); ++i) {
        const engine::Ref<CharacterSkillInfo> skill = skills[i];
        see(*skill);
        visit(skill->linked, see);
    }
}

bool ask(ZynBattleData& unit, const Rule& rule)
{
    if (unit.battle().isAiming()) return false;
    const Rolled rolled(unit);
    Trigger trigger(unit);
    walk(trigger, unit.skills.all(), rule);
    return trigger.hasQueued();
}

bool ask(Battle& battle, const Skills& skills, const Rule& rule)
{
    if (battle.isAiming()) return false;
    const Rolled rolled(skills);
    Trigger trigger(battle);
    walk(trigger, skills, rule);
    return trigger.hasQueued();
}

static engine::Ref<CharacterSkillInfo> started(const BattleSkillData& data, kSkillSlot slot,
                                               const ZynBattleData* owner)
{
    engine::Ref<CharacterSkillInfo> skill = CharacterSkillInfo::create();
    skill->mSetSkill(&data, slot, 0, owner);
    skill->mSetMovement();
    return skill;
}

engine::Ref<CharacterSkillInfo> fromSource(const BattleSkillData& data, const ZynBattleData* owner)
{
    return started(data, kSkillSlot::None, owner);
}

engine::Ref<CharacterSkillInfo> commandFromSource(const BattleSkillData& data, const ZynBattleData* owner)
{
    engine::Ref<CharacterSkillInfo> skill = started(data, kSkillSlot::Command, owner);
    for (const auto& linked : skill->linked)
        linked->mSetSuccessFlag();
    return skill;
}

bool isSpent(const CharacterSkillInfo& skill)
{
    return isOneOf<int>(skill.data().timeType, {TimeType::kUses, TimeType::kUsesDespiteGadgets}) &&
           skill.useCounter < 1;
}

bool isAllowed(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    return skill.slot() != kSkillSlot::Support || mIsEnableSupportSkill(unit);
}

bool isFighter(const ZynBattleData& unit)
{
    return !unit.isGadget() && !unit.isNoFight() && !unit.isDead();
}

Headcount::Headcount(const Battle& battle)
{
    for (const ZynBattleData& unit : battle.field.all())
        if (isValidActiveCharacter(unit)) ++(unit.getSide() == kBattleSideId::Own ? own : others);
}

bool hasState(const ZynBattleData& unit, int state)
{
    return unit.isActiveState(static_cast<kBattleState>(state));
}

bool hasStateFrom(const ZynBattleData& unit, int state, const ZynBattleData& giver)
{
    const StateData* held = unit.states.mGetActiveState(static_cast<kBattleState>(state));
    return held && held->mIsContainSourse(&giver);
}

} // namespace Zyn
