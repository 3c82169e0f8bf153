// Skills that play with time on the whole field.

#include "battle/Battle.h"
#include "battle/field/Areas.h"
#include "battle/field/Field.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "framework/core/util/Random.h"

namespace Zyn {
namespace {

/// What flies or shimmers by itself does so no more.
void freeze(ZynBattleData& unit, const ZynBattleData& actor)
{
    if (&unit != &actor && getActiveCloneState(unit)) unit.view.mSetMedalCloneVisible(false);
    if (unit.isGadgetOf(kCategory::LaunchedCopy) &&
        actor.states.hasAny({kBattleState::SecondArrow, kBattleState::LaunchesCopy})) {
        unit.body().stop();
        unit.view.mCleanUpLaunchCloneSelf();
    }
    if (unit.isGadgetOf(kCategory::Projectile)) unit.body().stop();
}

void answerTimeStop(ZynBattleData& unit)
{
    const Rolled rolled(unit);
    Trigger trigger(unit);
    const auto queueIfMeant = [&](CharacterSkillInfo& skill) {
        if (skill.data().actionType == kActionType::TimeStopBegins) trigger.queue(skill);
    };
    for (const auto& skill : unit.skills.all()) {
        queueIfMeant(*skill);
        for (const auto& linked : skill->linked)
            queueIfMeant(*linked);
    }
}

void setBGChangeFromHushfallSkill(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.present()) {
        if (unit.isGadget() && !unit.isGadgetOf(kCategory::LaunchedCopy) &&
            !unit.isGadgetOf(kCategory::Projectile))
            continue;
        if (unit.isActiveState(kBattleState::ShowsAura))
            unit.view.setVisibleAbilitySkillArea(kBattleState::ShowsAura, false);
        if (battle.actor()) freeze(unit, *battle.actor());
        if (isUseSkillCondition(unit, false)) answerTimeStop(unit);
    }
}

void stopTime(Battle& battle, void (*recolour)(engine::Sprite&))
{
    engine::Sprite& floor = battle.stage.background();
    battle.stage.isBackgroundChanged = true;
    if (floor.flipX()) floor.setColour(engine::kWhite);
    recolour(floor);
    setBGChangeFromHushfallSkill(battle);
}

} // namespace

void mChangeBackGroundWorldVorn(Battle& battle)
{
    stopTime(battle, mChangeTextureWorldVorn);
}

void mChangeBackGroundMirek(Battle& battle)
{
    stopTime(battle, mChangeTextureMirek);
}

void mCallBackSkillShuffleActionCount(Battle&, SkillEffectPhaseData& phase)
{
    if (std::exchange(phase.marks.countsShuffled, true)) return;
    const Units targets = phase.mGetTargetList();
    std::vector<int> counts;
    for (const ZynBattleData* target : targets)
        counts.push_back(target->skills.actionCount());

    // Not by the battle's own chance: a saved battle may deal them differently.
    for (ZynBattleData* target : targets) {
        const auto drawn =
            counts.begin() + gorvanBase::Random::between(0, static_cast<int>(counts.size()) - 1);
        target->skills.mChangeActionCount(kActionCountChangeMode::Set, *drawn);
        counts.erase(drawn);
    }
}

} // namespace Zyn
