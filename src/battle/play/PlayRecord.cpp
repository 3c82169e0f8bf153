// A record becomes the running activation. The steps stand in their order at the end.

#include "battle/Battle.h"
#include "battle/BattleLog.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Order.h"
#include "battle/flow/TurnEnd.h"
#include "battle/flow/Units.h"
#include "battle/kinds/KnownIds.h"
#include "battle/menus/Menus.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/Boost.h"
#include "battle/play/Combo.h"
#include "battle/play/HitEffect.h"
#include "battle/play/HitReactions.h"
#include "battle/play/PlaySkill.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/triggers/Addition.h"
#include "battle/triggers/Counter.h"
#include "battle/triggers/Repop.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Hud.h"
#include "battle/view/OrderBar.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "game/core/text/fill.h"

#include <algorithm>

namespace Zyn {
namespace {

/// The lowest `sBattleEffectSetting` with cut-ins and pop-ups.
constexpr int kFewEffects = -1;

constexpr kActionType kActionsWithoutCombo[] = {
    kActionType::TouchedByEnemyNoCombo,      kActionType::TouchedByEnemyOfOthers,
    kActionType::BeforeLastActionEndNoCombo, kActionType::AnyMoveStartWithFriends,
    kActionType::ChaseCommandNoCombo,        kActionType::TapCommandNoCombo,
    kActionType::OwnStatusWithinTurns,       kActionType::BeforeActionEndNoCombo,
    kActionType::GadgetKilledNoCombo,        kActionType::HealedAcross};
constexpr kEffectType kEffectsWithoutCombo[] = {kEffectType::ChangeActionCount,
                                                kEffectType::GiveStates,
                                                kEffectType::NoComboEffect,
                                                kEffectType::CureAll,
                                                kEffectType::CureSome,
                                                kEffectType::RemoveStatesOfSkill,
                                                kEffectType::Wait,
                                                kEffectType::SetActionCount,
                                                kEffectType::RemoveAllStates,
                                                kEffectType::SealAbilities,
                                                kEffectType::SealMarkedAbilities};

bool isOnActingSide(const Battle& battle, const ZynBattleData* unit)
{
    return unit && battle.actor() && unit->getSide() == battle.actor()->getSide();
}

// --- The start

/// The first of the record's targets is what is thrown; the nearest opponent takes its place.
void pickUpThrown(Playing& playing, ZynBattleData& goal)
{
    Battle& battle = playing.battle;
    SkillRecord& record = playing.record;
    ZynBattleData& thrown = *record.targetInfoList.front().data;
    record.targetInfoList.erase(record.targetInfoList.begin());
    record.showPopup = false;
    thrown.body().stop();
    battle.queue.mRemoveAttackStack(thrown);

    playing.thrown = {.unit = &thrown, .target = goal.position()};
    if (thrown.skills.mGetActiveSkill(KnownSkill::kComesBackWhenThrown))
        playing.thrown->landing =
            gGetFreeNearPos(battle.field, goal.body(), thrown.body()).value_or(goal.position());
    else
        battle.queue.phase.mAddCostData(thrown, record.skillInfo, true, false);
    record.mAddAttackedInfo(goal);
    record.targetPos = goal.body().viewPosition();
}

/// False for a throw with nothing to throw, or nobody to throw at.
bool startActivation(Playing& playing)
{
    const SkillRecord& record = playing.record;
    const bool throws =
        isOneOf(record.skillData().actionType, {kActionType::Throw, kActionType::ThrowAtSmash});
    ZynBattleData* goal = nullptr;
    if (throws && record.attackData && !record.targetInfoList.empty())
        goal = mGetNearTarget(*record.attackData, record.attackData->body().viewPosition());
    if (throws && !goal) return false;

    playing.battle.queue.phase.mInit({.skill = record.skillInfo,
                                      .attacker = record.attackData,
                                      .attackBody = record.attackBody,
                                      .victim = record.triggerData,
                                      .chosenPoint = playing.battle.action.skillPoint,
                                      .decrementUseCount = record.decrementUseCount});
    if (throws) pickUpThrown(playing, *goal);
    return true;
}

void changeBackground(Battle& battle, const SkillRecord& record)
{
    const BattleSkillData& data = record.skillData();
    if (!data.changeBackground) return;
    if (record.attackData) battle.stage.scenery.backgroundOwner = record.attackData->mUserCardId;
    mCancelCounterField(battle, record.attackData);
    battle.stage.scenery.mCancelStateChangeBG();
    if (data.actionType == kActionType::Repop) battle.stage.scenery.mResetStageBg(16, data.actionTypeParam);
}

void noteHowItPlays(Playing& playing)
{
    SkillRecord& record = playing.record;
    playing.validAttacker = hasValidAttacker(playing.battle, record);
    playing.effectsAllowed = globals().sBattleEffectSetting >= kFewEffects;
    if (playing.validAttacker && record.attackData->isGadget()) record.showPopup = false;
    if (record.skillInfo && !record.skillData().popupView) record.showPopup = false;
    playing.heals = isHealing(record.skillData()) || record.carriedDamage < 0;
    playing.hitMarks = mCheckContactEffectView(playing.battle, record);
    playing.comboBefore = playing.battle.comboCount();
}

// --- The combo

bool countsCombo(const Playing& playing)
{
    constexpr int kGadgetTargetTypes[] = {2, 12, 15};
    const BattleSkillData& data = playing.record.skillData();
    if (playing.heals || data.noHitCount || data.attackArea.areaType == kAreaType::Self) return false;
    if (isOneOf(data.attackArea.targetType, kGadgetTargetTypes) && !data.gadgetBreak && !data.stopMove)
        return false;
    if (isOneOf(data.actionType, kActionsWithoutCombo) || isOneOf(data.effectType, kEffectsWithoutCombo))
        return false;
    const ZynBattleData* attacker = playing.record.attackData;
    return (playing.validAttacker && isOnActingSide(playing.battle, attacker)) ||
           (attacker && globals().mPhysicsMode == kPhysicsBilliards);
}

/// What the user's skills add to the hit: at once, or for a command when it has played.
void addComboBonus(Battle& battle, const SkillRecord& record)
{
    const ZynBattleData* first = record.targetInfoList.empty() ? nullptr : record.targetInfoList.front().data;
    const bool back =
        first && gCheckBackAttack(record.attackData, *first, record.targetPos, record.contactPos);
    const bool ready = first && first->skills.mUseEnemySkillAction;
    CountData& counts = battle.action.mCountData;
    const auto gapTo = [&](int wanted) -> std::optional<int> {
        if (wanted <= counts.combo && !countsComboDown(record.attackData)) return std::nullopt;
        return std::abs(wanted - counts.combo);
    };

    if (const std::optional<int> more = gapTo(mCheckComboCountUpSkill(record, counts.combo, back, ready))) {
        counts.comboBonus += *more;
        mAddComboCount(battle, countsComboDown(record.attackData) ? -*more : *more);
    }
    if (const std::optional<int> more = gapTo(mCheckComboCountUpCommandSkill(record, counts.combo))) {
        counts.commandComboBase = counts.combo;
        counts.commandComboAddition = *more;
        counts.comboBonus += *more;
    }
}

/// The sound of the hit, written on the field.
void leaveHitIcon(Battle& battle, const SkillRecord& record)
{
    const UnitStates& states = record.attackData->states;
    engine::Node& layer = battle.stage.resultLayer();
    if (const StateData* unseen = states.mGetActiveState(kBattleState::Unseen)) {
        if (std::ranges::count(unseen->sources, 1.0f, &StateData::Source::power) > 0)
            playOnce(layer, "zyn_system_hiticon_trace_unseen_anime.ssd",
                     {.at = record.targetPos, .z = kHitZ});
        return;
    }
    const float scale = static_cast<float>(getRandom(150, 300)) / 100;
    const Showing how{.at = record.getMiddlePos(), .z = kHitZ, .scale = scale};
    if (states.hasAny({kBattleState::FadingHitMarks, kBattleState::FadingHitMarks2}))
        playOnce(layer, "zyn_system_hiticon_trace_gion_fadeout_anime.ssd", how);
    else
        playAndStay(layer, "zyn_system_hiticon_trace_gion_0001_anime_1.ssd", how);
}

void countHit(Playing& playing)
{
    Battle& battle = playing.battle;
    SkillRecord& record = playing.record;
    if (playing.hitMarks)
        playOnce(battle.stage.mainLayer(),
                 fill("zyn_koma_hit_effect_%04d_anime_1.ssd", {battle.comboCount() % 3 + 1}),
                 {.at = record.getMiddlePos(), .z = kHitZ});
    if (!countsCombo(playing)) return;

    // A smash counts its own hits.
    if (!isSmash(record)) {
        const BattleSkillData& data = record.skillData();
        if (!data.noHitCountWall && data.actionType != kActionType::ContactWithOwner) countOneHit(playing);
        addComboBonus(battle, record);
    }
    if (record.attackData->getSide() == kBattleSideId::Own)
        DungeonData::sharedData().updateZYNComboMax(battle.comboCount());
    if (playing.hitMarks) leaveHitIcon(battle, record);
}

// --- A plain hit

CalcDamageOption describeBlow(const Playing& playing, ZynBattleData& target)
{
    Battle& battle = playing.battle;
    const SkillRecord& record = playing.record;
    ActionMoment& action = battle.action;
    if (record.fieldDamage) {
        mSetComboCount(battle, 0);
        return {.spHitType = kBattleSPHitType::NeutralUnblocked};
    }
    ++action.mCountData.normalAttacks;
    if (!isAmong(&target, action.plainHitUnits)) action.plainHitUnits.push_back(&target);

    CalcDamageOption option{.givenDamage = record.presetDamage,
                            .comboCount = battle.comboCount(),
                            .comboOffset = action.mCountData.comboBonus,
                            .comboBefore = playing.comboBefore,
                            .baseDamageOverride = record.carriedDamage};
    if (ZynBattleData* attacker = record.attackData) {
        const bool carried = record.carriedDamage != 0;
        option.isCritical = attacker->damage.mCheckCriticalAttack(nullptr, &target);
        option.spHitType = attacker->damage.mCheckSPHitType(nullptr, carried, &target);
        option.isBackAttack =
            !carried && gCheckBackAttack(attacker, target, record.targetPos, record.contactPos);
        if (option.isBackAttack) attacker->mSetBackAttackActionFlag_Turn(true);
    }
    return option;
}

/// Some shields are paid for from the gauge, hit by hit.
void payForShields(Battle& battle, const ZynBattleData* attacker, const ZynBattleData& target)
{
    for (size_t i = 0; i < target.skills.all().size(); ++i) {
        const CharacterSkillInfo& skill = *target.skills.all()[i];
        const BattleSkillData& data = skill.data();
        if (data.actionType != kActionType::DefendGaugeAtLeast || !skill.mCheckSuccess() || data.cost <= 0)
            continue;
        const bool free = attacker && mCheckSkillGaugeUseCostZeroForceState(*attacker, false, false);
        const int cost = data.getCalcedCost(false, 0, free);
        if (cost <= battle.points.points()) battle.points.mUseSkillPoint(cost, false);
    }
}

int64_t priceBlow(Playing& playing, ZynBattleData& target, CalcDamageOption& option)
{
    Battle& battle = playing.battle;
    SkillRecord& record = playing.record;
    if (record.fieldDamage && !record.fieldDamageList.empty()) {
        const int64_t preset = record.fieldDamageList.front();
        record.fieldDamageList.pop_front();
        return preset;
    }
    const int64_t damage = record.attackData
                               ? record.attackData->damage.calcDamage(nullptr, &target, option)
                               : CalcDamage(battle, nullptr, &target, nullptr).mCalcAttackDamage(option);
    payForShields(battle, record.attackData, target);
    return damage;
}

/// True for the whole show.
bool showBlow(const Playing& playing, ZynBattleData& target, const CalcDamageOption& option)
{
    Battle& battle = playing.battle;
    const SkillRecord& record = playing.record;
    ZynBattleData* attacker = record.attackData;
    const bool leads = attacker == battle.actor() ||
                       (globals().mPhysicsMode == kPhysicsBilliards && isOnActingSide(battle, attacker));
    if (!attacker || !(record.moveGadgetDamageFlag || (record.showContactEffect && leads))) return false;
    return dealOrdinaryDamageEffectProcess({.attacker = *attacker,
                                            .target = target,
                                            .targetPos = record.targetPos,
                                            .contactPos = record.contactPos,
                                            .option = option,
                                            .force = record.moveGadgetDamageFlag});
}

void answerBlow(const SkillRecord& record, ZynBattleData& target, int64_t damage,
                const CalcDamageOption& option, bool wholeShow)
{
    ZynBattleData& attacker = *record.attackData;
    const bool carried = record.carriedDamage != 0;
    if (!attacker.isActiveState(kBattleState::Unseen)) {
        mSetCounterAction(nullptr, carried, attacker, target, damage, record.targetPos, record.contactPos);
        mSetCounterAction_Friend(nullptr, carried, attacker, target, damage, record.targetPos,
                                 record.contactPos);
    }
    mSetAttackAddition(nullptr, carried, attacker, target, damage, option.isBackAttack, option.comboCount,
                       wholeShow);
    mSetDamageCutAction(nullptr, &attacker, target, option);
    mSetFixDamageAction(nullptr, &attacker, target, damage, option.comboCount);
    if (record.attackBody) mSetNormalAttackChaseState(*record.attackBody, target);
}

void bookBlow(Playing& playing, const SkillRecord::TargetInfo& hit)
{
    Battle& battle = playing.battle;
    SkillRecord& record = playing.record;
    ZynBattleData& target = *hit.data;
    if (target.isGadget() && !target.isClash()) return;
    CalcDamageOption option = describeBlow(playing, target);
    const int64_t damage = priceBlow(playing, target, option);
    battle.action.mActionDamageTotal += static_cast<int32_t>(damage);
    if (battle.isAiming()) return;

    battle.queue.phase.mAddAttacked(target, hit.contactData);
    battle.queue.phase.mSetDamage(target, damage, option.spHitType);
    mCheckCoverSkill(record.attackData, target, damage, record.fieldDamage);
    mCheckSourceDamageState(target, damage, playing.sourceDamage);
    const bool wholeShow = showBlow(playing, target, option);
    if (record.attackData && !playing.heals && !record.fieldDamage)
        answerBlow(record, target, damage, option, wholeShow);
    mSetOverlapEffect(battle, option.comboCount, playing.comboBefore, nullptr, wholeShow, record.fieldDamage);
}

// --- The end that all records share

void askWhoFollows(const Playing& playing)
{
    Battle& battle = playing.battle;
    const SkillRecord& record = playing.record;
    ZynBattleData* attacker = record.attackData;
    const bool chases = attacker && attacker == battle.actor() && !playing.heals;
    bool opponentHit = false;
    for (const auto& hit : record.targetInfoList) {
        hit.data->motion.mSetMoveSmoke(true);
        if (!chases || hit.data->getSide() == attacker->getSide()) continue;
        for (const BattleChaseAttackData& chase : std::vector(attacker->links.chaseAttacks()))
            if (chase.skill) mSetChaseAttack(*chase.target, *chase.skill, *hit.data, record.targetPos);
        opponentHit = true;
    }
    if (opponentHit) mSetChaseAttack_PassiveSkill(battle, record); // at all of them
    mCheckPainSkill(battle, playing.sourceDamage);
    mSetFriendHPRecoverSkill(battle, battle.queue.phase);
}

void callReinforcementsAtEnd(Battle& battle, const BattleSkillData& data)
{
    if (data.effectType != kEffectType::Summon || data.damageCalcParam <= 0) return;
    SkillEffectPhaseData& phase = battle.queue.phase;
    battle.wave.repopCount = 0;
    const int count = std::min(data.damageCalcParam, battle.mode.mGetSkillRepopRemain());
    for (int i = 0; i < count; ++i)
        phase.mSetCallBackEnd([](Battle& battle, auto&) { battle.mode.mCallBackSkillRepop(); });
    if (count > 0) phase.mSetCallBackEnd([](Battle& battle, auto&) { mCallBackSkillRepopReaction(battle); });
}

void mCallBackExtraOperateWaitTapEffectEnd(Battle& battle, SkillEffectPhaseData& phase)
{
    battle.action.pendingWaitTaps.push_back(
        {.user = phase.mGetAttackData(), .userBody = phase.mGetAttackBody(), .skill = phase.mGetSkillData()});
}

void mCallBackUpdateElementViewEnd(Battle& battle, SkillEffectPhaseData&)
{
    for (ZynBattleData& unit : battle.field.withoutWalls())
        if (!unit.isGadget()) unit.view.mUpdatePieceElementViewDelay(0);
}

void actOnTarget(const SkillRecord& record, ZynBattleData& target)
{
    const BattleSkillData& data = record.skillData();
    switch (data.effectType) {
    case kEffectType::ExtraAction: target.battle().order.mInsertPlayerOrder(target); break;
    case kEffectType::PickAgain: target.battle().order.mReSelectionTarget(target); break;
    case kEffectType::ShowPiece:
    case kEffectType::ShowPieceWhenUsable:
        target.view.mSetSkillEffectVisible_PieceDivide(*record.skillInfo, true);
        break;
    case kEffectType::HidePiece:
        target.view.mSetSkillEffectVisible_PieceDivide_SkillId(data.damageCalcParam, false);
        break;
    case kEffectType::Attract:
        if (const ZynBattleData* magnet = record.triggerData ? record.triggerData : record.attackData)
            target.motion.attractActiveVelocity(*magnet, data.damageRate);
        break;
    default: break;
    }
}

/// The user flies on the way that the finger has slid.
void turnAlongSlide(const Battle& battle, const SkillRecord& record)
{
    const BattleSkillData& data = record.skillData();
    const ExtraOperateSlideData& slide = battle.action.mExtraSlide;
    if (data.actionType != kActionType::SmashChange || data.actionTypeParam != SmashChange::kBySlide) return;
    if (!record.attackBody || record.attackData != slide.user) return;
    b2Vec2 direction(slide.end.x - slide.start.x, slide.end.y - slide.start.y);
    if (direction.Normalize() > 0) record.attackBody->body().setVelocity(direction);
}

void actOnBattle(const Playing& playing)
{
    Battle& battle = playing.battle;
    const SkillRecord& record = playing.record;
    SkillEffectPhaseData& phase = battle.queue.phase;
    const BattleSkillData& data = record.skillData();
    ZynBattleData* first = phase.firstTarget();
    if (data.actionType == kActionType::BeforeRoundWaitTap && first && record.attackData && record.attackBody)
        phase.mSetCallBackEnd(mCallBackExtraOperateWaitTapEffectEnd);

    switch (data.effectType) {
    case kEffectType::RefreshElements:
        if (record.attackData && first) phase.mSetCallBackEnd(mCallBackUpdateElementViewEnd);
        break;
    case kEffectType::TurnBySlide: turnAlongSlide(battle, record); break;
    case kEffectType::ShowProfile:
        // It waits for a tap, so a skill that is used again and again opens it only once.
        if (playing.effectsAllowed && first && battle.queue.usesInAction(record) <= 1)
            battle.menus.mCreateCharacterProfileWindow(*first);
        break;
    case kEffectType::ClearReadySigns:
        for (const OrderViewData& icon : battle.orderBar.mPlayerOrderViews)
            if (icon.unit) icon.unit->node().removeChildren(UnitTag::kSkillReady);
        break;
    default: break;
    }
}

void finishRecord(const Playing& playing)
{
    Battle& battle = playing.battle;
    const SkillRecord& record = playing.record;
    battle.hud.mUpdateComboView(battle.comboCount());
    if (!battle.isAiming()) askWhoFollows(playing);
    if (record.carriedDamage == 0) mAttackStartFade(battle);
    if (record.skillInfo) battle.queue.mSetSkillWorldAction(playing.delay);
    callReinforcementsAtEnd(battle, record.skillData());
    if (record.forceNextTurn) {
        battle.flow.changeStep(kStepTurnStart);
        battle.queue.phase.mSetCallBackEnd([](Battle& battle, auto&) { mForceNextRoundCallBack(battle); });
    }
    actOnBattle(playing);
    for (ZynBattleData* target : battle.queue.phase.mGetTargetList())
        actOnTarget(record, *target);
    mClearSkillActionSuccessFlag(battle);
}

} // namespace

bool hasValidAttacker(const Battle& battle, const SkillRecord& record)
{
    return record.attackData && !battle.field.isStandingBy(record.attackData);
}

bool isSmash(const SkillRecord& record)
{
    return record.skillInfo && record.attackData && isActiveSmashSkill(*record.attackData, record.skillInfo);
}

bool isHealing(const BattleSkillData& data)
{
    return isOneOf(data.effectType, {kEffectType::Heal, kEffectType::FixedHeal});
}

void countOneHit(Playing& playing)
{
    if (!countsComboDown(playing.record.attackData)) return mAddComboCount(playing.battle, 1);
    if (playing.comboBefore == 0) {
        mSetComboCount(playing.battle, kComboCountdownStart);
        playing.comboBefore = kComboCountdownStart;
    }
    mAddComboCount(playing.battle, -1);
}

bool mCheckContactEffectView(const Battle& battle, const SkillRecord& record)
{
    const BattleSkillData& data = record.skillData();
    if (!record.showContactEffect || data.rallyThrough) return false;
    if (mCheckBlockSkillStateHushfallActiveBody(battle) && record.anyTarget(&ZynBattleData::isGadget))
        return false;

    const bool hasTargets = !record.targetInfoList.empty();
    if (hasTargets && data.actionType == kActionType::Contact && data.actionTypeParam == -2) return true;
    if (hasValidAttacker(battle, record) && record.attackData->isGadget()) return false;
    return data.attackArea.targetSide != kFriends && (hasTargets || record.carriedDamage != 0);
}

bool playRecord(Battle& battle, SkillRecord taken)
{
    Playing playing{battle, std::move(taken)};
    const SkillRecord& record = playing.record;
    const int32_t skillId = record.skillData().battleSkillId;
    if (!startActivation(playing)) {
        battle.log.note("drop", record.attackData, skillId, "no-target");
        return false;
    }
    battle.log.note("play", record.attackData, skillId);
    changeBackground(battle, record);
    noteHowItPlays(playing);

    // The rolls hold until `finishRecord`, or for a smash until its activation ends.
    mSetSkillActionSuccessFlag(battle);
    battle.queue.phase.mSetWaitTime(record.minPhaseTime);
    countHit(playing);

    if (!record.skillInfo) {
        for (const auto& hit : record.targetInfoList)
            bookBlow(playing, hit);
    } else if (const Played played = playSkill(playing); played != Played::Runs) {
        if (record.forceNextTurn) battle.order.mOrderList.clear(); // the turn ends after the smashes
        return played == Played::Smashed;
    }
    finishRecord(playing);
    return true;
}

} // namespace Zyn
