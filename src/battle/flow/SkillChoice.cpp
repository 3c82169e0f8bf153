#include "battle/flow/SkillChoice.h"

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/AttackArea.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Placing.h"
#include "battle/field/SkillGadgets.h"
#include "battle/field/Targets.h"
#include "battle/flow/EnemyAi.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Movement.h"
#include "battle/input/Aim.h"
#include "battle/input/SkillButton.h"
#include "battle/play/Boost.h"
#include "battle/play/Combo.h"
#include "battle/play/ContinuedMove.h"
#include "battle/play/HitReactions.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/MoveStart.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

#include <algorithm>

using namespace engine;

namespace Zyn {
namespace {

constexpr Colour kDimmed{144, 144, 144};

/// A choice that is made.
struct Choice {
    Battle& battle;
    ZynBattleData& user;
    ZynBattleData& body; ///< from which the user strikes
    Ref<CharacterSkillInfo> skill;
    ZynBattleData& chosen;
    Point point; ///< on the field
    bool isPlace;

    const BattleSkillData& data() const { return skill->data(); }
    /// A skill's `attackArea` says who can be chosen; its first area for a choice, who is hit then.
    const BattleAttackAreaData& area() const
    {
        return data().targetSelectAttackAreas.empty() ? data().attackArea
                                                      : data().targetSelectAttackAreas.front();
    }
    Units targetsInArea() const
    {
        const Search search{.from = body.body().viewPosition(),
                            .to = point,
                            .limit = skill->getTargetLimit(),
                            .skillId = data().battleSkillId};
        return mGetTargetList(battle, &body, area(), search);
    }
};

void countHit(const Choice& choice)
{
    Battle& battle = choice.battle;
    const BattleSkillData& data = choice.data();
    battle.action.mCountData.markCommandSkill();
    if (data.actionType == kActionType::TapCommandChooseUnitNoCombo ||
        (data.actionType == kActionType::TapCommandChooseUnitFree && data.noHitCount))
        return;

    const bool countsDown = choice.user.isActiveState(kBattleState::ComboCountsDown);
    if (countsDown && battle.comboCount() == 0) mSetComboCount(battle, kComboCountdownStart);
    mAddComboCount(battle, countsDown ? -1 : 1);
}

void bookHit(const Choice& choice, ZynBattleData& target)
{
    ZynBattleData& user = choice.user;
    CharacterSkillInfo* skill = choice.skill;
    SkillEffectPhaseData& phase = choice.battle.queue.phase;

    CalcDamageOption option = optionForHit(user, skill, target);
    mSetDamageBoostAction(skill, &user, &target, 0, option);

    const int64_t damage = user.damage.calcDamage(skill, &target, option);
    choice.battle.action.mActionDamageTotal += static_cast<int32_t>(damage);
    mSetDamageBoostSubDamage(skill, &user, option, damage, false);
    phase.mAddAttacked(target);
    phase.mSetDamage(target, damage, option.spHitType);
    mCheckCoverSkill(&user, target, damage, false);
    if (damage > 0) mSetDamageCutAction(skill, &user, target, option);
}

/// Whether and how the user flies on.
void continueMove(const Choice& choice)
{
    using enum Continuity;
    const Continuity how{choice.data().continuityMove};
    MoveMoment& move = choice.battle.move;
    if (how == None) return;
    if (how != OnlyTap) move.mActionFrame = 0;
    if (how != OnlyLonger) move.tapUsed = false;
    if (how == OnlyLonger || how == OnlyTap) return;

    move.renewSmashes();
    flyOn(&choice.user, choice.body, how);
}

void teleport(Battle& battle, const Units& units, Point to)
{
    for (ZynBattleData* unit : units) {
        placeUnit(*unit, to);
        unit->view.updateAttackArea();
    }
    forgetLastContacts(battle);
}

void placeGadgets(const Choice& choice)
{
    if (!choice.data().gadgetData.empty())
        mSetSkillGadget(choice.user, *choice.skill, choice.point);
    else if (!choice.data().changeGadgetData.empty())
        mChangeTargetGadget(&choice.user, *choice.skill, choice.battle.queue.phase.mGetTargetList());
    else
        return;
    mUpdateObjectPosAll(choice.battle);
}

void actOnPlace(const Choice& choice)
{
    switch (choice.data().effectType) {
    case kEffectType::GadgetAtPlace: return placeGadgets(choice);
    case kEffectType::GadgetAndChaseAtPlace: placeGadgets(choice); [[fallthrough]];
    case kEffectType::ChaseAtPlace: return mAddCommandSkillChase(choice.body, choice.body.position());
    case kEffectType::TeleportToPlace: return teleport(choice.battle, {&choice.body}, choice.point);
    case kEffectType::TeleportTargets: return teleport(choice.battle, choice.targetsInArea(), choice.point);
    default: return;
    }
}

void play(const Choice& choice)
{
    Battle& battle = choice.battle;
    const BattleSkillData& data = choice.data();
    SkillEffectPhaseData& phase = battle.queue.phase;
    battle.action.skillPoint = choice.point;
    if (!choice.isPlace) battle.action.skillTarget = &choice.chosen;

    countHit(choice);
    phase.mInit({.skill = choice.skill,
                 .attacker = &choice.user,
                 .attackBody = &choice.body,
                 .chosenPoint = choice.point});
    for (ZynBattleData* target :
         choice.area().areaType == kAreaType::Contact ? Units{&choice.chosen} : choice.targetsInArea())
        bookHit(choice, *target);

    CalcDamageOption alone{.comboCount = battle.comboCount(), .comboBefore = battle.comboCount()};
    mSetDamageBoostAction(choice.skill, &choice.user, nullptr, 0, alone);
    mSetDamageBoostSubDamage(choice.skill, &choice.user, alone, 0, true);
    const int delay = mSetSkillAttackEffect(battle, choice.point, 0);
    mSetStopMoveSkill(phase);
    continueMove(choice);

    if (choice.isPlace)
        actOnPlace(choice);
    else
        addCommandSkillChase_UseAfterTargetSelect(choice.body, choice.body.position(), choice.chosen,
                                                  choice.point);

    phase.marks.selfDestruction |= data.selfDestruction;
    battle.queue.mSetSkillWorldAction(delay);
    battle.hud.mUpdateComboView(battle.comboCount());
    if (data.suspension) battle.flow.mSuspensionCharacter(choice.user);
    battle.flow.changeStep(data.suspension ? kStepOperate : kStepBattle);
}

} // namespace

void beginSkillChoice(Battle& battle)
{
    const SkillTargetSelect& select = battle.action.mTargetSelect;
    battle.stage.mMoveMainLayer();
    for (ZynBattleData* candidate : select.candidates)
        candidate->view.mSetTargetIconVisible(true);

    Units bright = select.candidates;
    bright.push_back(select.user);
    battle.stage.mSetFade(bright, kDimmed, kWhite);
}

void updateSkillChoice(Battle& battle)
{
    const SkillTargetSelect& select = battle.action.mTargetSelect;
    const bool isPlace = battle.flow.getStep() == kStepSkillPoint;
    if (!isPlace && select.held) return battle.aim.mUpdateLongTouchedTargetSelect(*select.user);
    if (!select.chosen) return;

    mSetSkillActionSuccessFlag(battle);
    auto& effects = battle.action.mTargetSelectEffects;
    const auto stillPlays = [](const Ref<Node>& effect) {
        const auto* player = as<GXSSPlayerKemo>(effect.get());
        return player && player->isRun() && !player->isInfinityLoop();
    };
    if (std::ranges::any_of(effects, stillPlays)) return;
    for (const Ref<Node>& effect : std::exchange(effects, {}))
        effect->remove();

    const Point point = isPlace ? select.point - Point{0, battle.stage.mainLayer().position().y}
                                : select.chosen->body().viewPosition();
    play({battle, *select.user, *select.userBody, select.skill, *select.chosen, point, isPlace});
}

void endSkillChoice(Battle& battle)
{
    battle.stage.mSetFade({}, kWhite, kWhite);
    for (ZynBattleData* candidate : std::exchange(battle.action.mTargetSelect, {}).candidates)
        candidate->view.mSetTargetIconVisible(false);
}

} // namespace Zyn
