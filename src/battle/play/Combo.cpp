#include "battle/play/Combo.h"

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/play/ContactRules.h"
#include "battle/play/HitEffect.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"

namespace Zyn {
namespace {

void fireFirstHitSkills(ZynBattleData& actor)
{
    Trigger trigger(actor);
    const auto offer = [&](CharacterSkillInfo& skill) {
        if (isActiveSkillAction_FirstAttack(actor.battle(), skill, true, true)) trigger.queue(skill);
    };
    for (const auto& skill : actor.skills.all()) {
        offer(*skill);
        for (const auto& linked : skill->linked)
            offer(*linked);
    }
}

/// A loop skill's own hits count towards its next use. One that any hit sets off would never end that way.
bool setsItselfOff(const Battle& battle, const CharacterSkillInfo& skill)
{
    return skill.data().actionTypeParam < 1 && battle.queue.phase.mGetSkillData() == &skill;
}

Then mActivateComboCountLoopSkill_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (data.actionType == kActionType::ComboLoop && trigger.battle.comboCount() > data.actionTypeParam &&
        skill.isInForce() && skill.checkSkillTimeCount() && !setsItselfOff(trigger.battle, skill))
        trigger.queue(skill);
    return Then::Linked;
}

void mActivateComboCountSkill(ZynBattleData& actor, int comboBefore)
{
    if (comboBefore == 0) fireFirstHitSkills(actor);
    Trigger loops(actor);
    walk(loops, actor.skills.all(), mActivateComboCountLoopSkill_Single);
    if (loops.hasQueued()) mSetComboCount(actor.battle(), 0);
}

/// Each before its linked ones.
template <class Visit>
void forEachSkill(const Skills& skills, const Visit& visit)
{
    for (const auto& skill : skills) {
        visit(*skill);
        forEachSkill(skill->linked, visit);
    }
}

int counted(int combo, int hits, const ZynBattleData& attacker)
{
    return hits != 0 && countsComboDown(&attacker) ? std::max(combo - hits, 1) : combo + hits;
}

/// To a plain blow.
int hitsAddedBy(const CharacterSkillInfo& skill, int combo, bool backAttack, bool targetReady)
{
    const BattleSkillData& data = skill.data();
    const int param = data.actionTypeParam;
    switch (data.actionType) {
    case kActionType::AdditionPlainHit:
    case kActionType::AdditionAndStop: return 1;
    case kActionType::AdditionFromCombo: return combo >= param;
    case kActionType::AdditionAtCombo: return combo == param;
    case kActionType::AdditionUpToCombo: return combo <= param;
    case kActionType::AdditionFromBehind: return backAttack;
    case kActionType::AdditionOnReadyEnemy: return backAttack && targetReady;
    case kActionType::AdditionRepeated:
        return data.actionTypeParamSub != 1 || skill.checkSkillTimeCount() ? param : 0;
    default: return 0;
    }
}

} // namespace

void mAddComboCount(Battle& battle, int amount, bool boosted)
{
    const int before = battle.comboCount();
    ZynBattleData* actor = battle.actor();
    if (boosted && actor) amount = toInteger<int>(amount * actor->states.power(kBattleState::ComboTimes, 1));
    mSetComboCount(battle, std::max(before + amount, 1));
    if (actor) mActivateComboCountSkill(*actor, before);
}

void mSetComboCount(Battle& battle, int count)
{
    battle.action.mCountData.combo = count;
}

bool countsComboDown(const ZynBattleData* attacker)
{
    return attacker && attacker->isActiveState(kBattleState::ComboCountsDown);
}

void comboReset(Battle& battle, const ZynBattleData* shownAt)
{
    if (shownAt)
        playOnce(battle.stage.mainLayer(), "zyn_common_attack_0011_tap_blastoff_0001_action_0001_root.ssd",
                 {.at = shownAt->position(), .z = kHitZ});
    battle.action.mCountData.comboBeforeReset = battle.comboCount();
    mSetComboCount(battle, 0);
    battle.hud.mClearComboView();
}

int mCheckComboCountUpSkill(const SkillRecord& record, int combo, bool backAttack, bool targetReady)
{
    const ZynBattleData* user = record.attackData;
    if (!user || record.skillInfo) return combo;
    Battle& battle = user->battle();
    const bool ignoresSeals = mCheckBlockSkillStateHushfallActiveBody(battle);
    forEachSkill(user->skills.all(), [&](const CharacterSkillInfo& skill) {
        if (!skill.mCheckSuccess() || skill.mSealCheck(ignoresSeals) || !checkDamageSkill(&skill)) return;
        const int hits = hitsAddedBy(skill, combo, backAttack, targetReady);
        if (hits != 0) battle.queue.phase.countedAdditions.push_back(&skill);
        combo = counted(combo, hits, *user);
    });
    return getActiveCloneState(*user) ? counted(combo, user->mUnitCloneNumber, *user) : combo;
}

int mCheckComboCountUpCommandSkill(const SkillRecord& record, int combo)
{
    if (!record.attackData) return combo;
    forEachSkill(record.attackData->skills.all(), [&](const CharacterSkillInfo& skill) {
        if (checkAttackAddition_CommandSkill(record.skillInfo, &skill, false) && checkDamageSkill(&skill))
            combo = counted(combo, skill.data().actionTypeParam, *record.attackData);
    });
    return combo;
}

} // namespace Zyn
