#include "battle/triggers/Addition.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/SkillGadgets.h"
#include "battle/field/Targets.h"
#include "battle/input/SkillButton.h"
#include "battle/kinds/EffectTable.h"
#include "battle/play/Combo.h"
#include "battle/play/ContactRules.h"
#include "battle/play/HitReactions.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillGains.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"

using namespace engine;

namespace Zyn {
namespace {

/// However often a data file wants an addition or a clone to strike.
constexpr int kMostPasses = 100;

/// The hit to which skills may add something.
struct Hit {
    CharacterSkillInfo* skill = nullptr; ///< null: a plain blow
    bool isExtra = false;                ///< a smash, or the blow of a unit that is carried along
    ZynBattleData* target = nullptr;     ///< a smash has none
    int64_t damage = 0;
    bool isBackAttack = false;
    bool keepsOverlap = false; ///< it has a show of its own, which some additions leave undisturbed
    Point position;            ///< the attacker's
};

CalcDamageOption optionFor(const Hit& hit, int combo)
{
    return {.givenDamage = hit.damage,
            .comboCount = combo,
            .comboBefore = combo,
            .isBackAttack = hit.isBackAttack,
            .hitPosition = hit.position};
}

/// The parameter with which most additions wait for a turn of their own, and don't join the hit.
constexpr int kQueued = 1;
/// The further parameters of an addition to a plain hit.
enum kPlainHitParam { kQueuedAtTarget = 2, kNeedsTarget = 3, kNeedsState = 4 };

/// These may fire again while they run, as long as they have uses.
constexpr kActionType kFromComboAdditions[] = {kActionType::AdditionFromComboOnce,
                                               kActionType::AdditionFromComboAsActor,
                                               kActionType::AdditionFromComboUnqueued};

/// A skill's hit sets these off as well. Theirs don't, or they would strike until nobody stands.
constexpr kActionType kAnswersToAnyHit[] = {kActionType::AdditionFromComboOnce,
                                            kActionType::AdditionFromComboAsActor,
                                            kActionType::AdditionFromComboUnqueued,
                                            kActionType::AdditionAtComboSteps,
                                            kActionType::HitFromBehind,
                                            kActionType::HitFromBehindWithUses};

bool isAvailable(const ZynBattleData& user, const CharacterSkillInfo& skill)
{
    if (isSealedAbility(&user, skill)) return false;
    const BattleSkillData& data = skill.data();
    switch (data.movementType) {
    case kMovementType::OnTrigger:
        if (!skill.active) return skill.mCheckMaxMovementUse();
        return isOneOf(data.actionType, kFromComboAdditions) && skill.useCounter > 0;
    case kMovementType::EachMove: return skill.checkSkillTimeCount();
    default: return skill.mCheckSuccess();
    }
}

/// Whether the skill deals damage of its own when it joins a hit.
bool strikes(const BattleSkillData& data)
{
    if (isOneOf(data.effectType, {kEffectType::GaugeLoss, kEffectType::GaugeCost}))
        return data.actionType == kActionType::AdditionAtComboSteps;
    return !isOneOf(data.effectType, {kEffectType::AttackBoost, kEffectType::GaugeGainByStates,
                                      kEffectType::ReachBoost, kEffectType::DamageBoost,
                                      kEffectType::CommandGaugeCost, kEffectType::GaugeGainByTarget});
}

/// One skill of one unit at one hit.
class Addition {
public:
    Addition(ZynBattleData& user, CharacterSkillInfo& skill, const Hit& hit)
        : battle_(user.battle()), user_(user), skill_(skill), data_(skill.data()), hit_(hit), trigger_(user)
    {
        trigger_.position = hit.position;
    }

    /// As one of the attacker's skills. What is queued brings its linked skills along by itself.
    Then answerOwnHit()
    {
        const Row kind = row();
        if (!kind.fires) return Then::Linked;
        if (data_.actionType == kActionType::AdditionAndStop) stopBoth();
        if (data_.actionType == kActionType::AdditionMarkingTarget)
            battle_.action.additionTarget = hit_.target;

        if (!kind.queue) {
            joinHit(kind.passes);
            return Then::Linked;
        }
        if (!isAnswered()) (this->*kind.queue)();
        return Then::SkipLinked;
    }

    /// As a skill of anybody on the attacker's side.
    void answerComboStep()
    {
        if (data_.actionType != kActionType::AdditionAtComboSteps || !isAvailable(user_, skill_) ||
            (param_ == kQueued && isAnswered()) || !takesComboStep())
            return;
        if (param_ != kQueued)
            joinHit(1);
        else if (findsTarget())
            trigger_.queue(skill_);
    }

private:
    using Queue = void (Addition::*)();

    /// What sets one kind of addition apart from the others.
    struct Row {
        bool fires = false;
        Queue queue = nullptr; ///< gives it a turn of its own; null: it joins the hit
        int passes = 1;        ///< how often it joins
    };

    Row row()
    {
        const int combo = battle_.comboCount();
        // By its own strike the combo may have passed the number that it waits for.
        const bool isCounted = std::ranges::count(battle_.queue.phase.countedAdditions, &skill_) > 0;
        const bool available = isAvailable(user_, skill_);
        const bool open = available && !hit_.isExtra;
        const bool plain = open && !hit_.skill;
        const bool extra = available && hit_.isExtra;
        const auto queued = [this](Queue queue) { return param_ == kQueued ? queue : nullptr; };
        const Queue usual = queued(&Addition::queueAlone);

        // What draws lots or marks the unit stands last in its condition.
        switch (data_.actionType) {
        case kActionType::AdditionAlways: return {available};
        case kActionType::AdditionPlainHit:
            return {plain && hasWhatItNeeds(),
                    param_ == kQueuedAtTarget && hit_.target ? &Addition::queueFromTarget : usual};
        case kActionType::AdditionAndStop: return {plain, usual};
        case kActionType::AdditionRepeated:
            return {plain && (sub_ != 1 || skill_.checkSkillTimeCount()), nullptr, param_};
        case kActionType::AdditionWithUses: return {plain && skill_.checkSkillTimeCount()};
        case kActionType::AdditionPerClone:
            return {plain && getActiveCloneState(user_), nullptr, user_.mUnitCloneNumber};
        case kActionType::AdditionContactHit: return {open && isContactHit(), usual};
        case kActionType::AdditionContactHitRepeated:
            return {open && isContactHit(), usual, hasArea(kAreaType::SmallerFriends) ? 1 : sub_};
        case kActionType::AdditionCommandHit: return {open && isCommandHit()};
        case kActionType::AdditionToCommandRepeated:
            return {checkAttackAddition_CommandSkill(hit_.skill, &skill_, hit_.isExtra) && available, nullptr,
                    param_};
        case kActionType::AdditionAtTarget:
            return {!hit_.isExtra && !hit_.skill && hasArea(kAreaType::Contact), &Addition::queueAtTarget};
        case kActionType::AdditionMarkingTarget:
            return {plain && actorHitsEnemy() && (sub_ <= 0 || combo % sub_ == 0),
                    queued(&Addition::queueQuietly)};

        case kActionType::HitFromBehind:
            return {hit_.isBackAttack && (usual ? skill_.isInForce() : available), usual};
        case kActionType::HitFromBehindWithUses:
            return {hit_.isBackAttack && skill_.mCheckSuccess() && !skill_.mCheckEnd() &&
                        (usual || available),
                    usual};
        case kActionType::FirstHitFromBehind: return {hit_.isBackAttack && combo == 1 && available};
        case kActionType::AdditionFromBehind: return {hit_.isBackAttack && plain};
        case kActionType::AdditionOnReadyEnemy:
            return {hit_.isBackAttack && open && hit_.target && hit_.target->skills.mUseEnemySkillAction};

        case kActionType::AdditionFromCombo: return {plain && (isCounted || combo >= param_)};
        case kActionType::AdditionAtCombo: return {plain && (isCounted || combo == param_)};
        case kActionType::AdditionUpToCombo: return {plain && (isCounted || combo <= param_)};
        case kActionType::AdditionBetweenCombos:
            return {plain && combo >= param_ && combo <= sub_ && actorHitsEnemy() && marksCombo()};
        case kActionType::AdditionEveryCombo:
            return {plain && param_ != 0 && combo % param_ == 0 && combo < sub_ && actorHitsEnemy() &&
                    marksCombo()};
        case kActionType::AdditionFromComboOnce:
            return {available && combo >= sub_, queued(&Addition::startAndQueue)};
        case kActionType::AdditionFromComboAsActor:
            return {available && combo >= sub_ && isActor(), queued(&Addition::startAndQueue)};
        case kActionType::AdditionFromComboUnqueued:
            return {available && combo >= sub_ && isActor() && !isWaitingInQueue(),
                    queued(&Addition::startAndQueue)};

        case kActionType::AdditionSmash: return {extra, usual};
        case kActionType::AdditionSmashPerFriend:
            return {extra, queued(&Addition::queuePerFriend), count(mGetFriendBattleUnitList(&user_))};
        case kActionType::AdditionSmashPerGadget:
            return {extra, queued(&Addition::queuePerGadget), count(mGetLivingGadgetAll(battle_))};
        case kActionType::AdditionSmashPrompt:
        case kActionType::AdditionSmashPrompt2:
            return {extra && battle_.queue.attackEnd.smashPrompt && meetsTargetCondition(),
                    queued(&Addition::queueAtPromptTarget)};
        default: return {};
        }
    }

    // --- Whether it fires

    /// The hit is such an answer itself.
    bool isAnswered() const { return hit_.skill && isOneOf(hit_.skill->data().actionType, kAnswersToAnyHit); }
    static int count(const Units& units) { return static_cast<int>(units.size()); }
    bool hasArea(kAreaType type) const { return data_.attackArea.areaType == type; }
    bool mayHit(const ZynBattleData& unit) const
    {
        return mCheckAttackArea(&user_, unit, data_.attackArea, data_.battleSkillId);
    }
    Units targets() const { return mGetTargetList(battle_, &user_, skill_, hit_.position); }
    bool findsTarget()
    {
        return hasArea(kAreaType::Self) ? checkSelfAttackArea(user_, data_.attackArea, data_.battleSkillId)
                                        : trigger_.findsTarget(skill_);
    }

    bool isCommandHit() const
    {
        return hit_.skill &&
               isOneOf(hit_.skill->data().movementType,
                       {kMovementType::Command, kMovementType::CallReserve, kMovementType::CommandChoice});
    }
    bool isContactHit() const
    {
        return !hit_.skill || hit_.skill->data().attackArea.areaType == kAreaType::Contact;
    }
    bool isActor() const { return !battle_.actor() || battle_.actor() == &user_; }
    bool actorHitsEnemy() const
    {
        return isActor() && hit_.target && isOrdinary(*hit_.target) &&
               hit_.target->getSide() != user_.getSide();
    }
    bool isWaitingInQueue() const
    {
        return std::ranges::any_of(battle_.queue.records(), [&](const SkillRecord& record) {
            return record.attackBody == &user_ && record.skillInfo &&
                   record.skillData().battleSkillId == data_.battleSkillId;
        });
    }
    /// Of an addition to a plain hit.
    bool hasWhatItNeeds() const
    {
        if (param_ == kNeedsState) return hasState(user_, sub_);
        if (param_ != kNeedsTarget) return true;
        const bool found =
            hasArea(kAreaType::Contact) ? hit_.target && mayHit(*hit_.target) : !targets().empty();
        return found || data_.noTarget;
    }
    /// Whom the player was asked to smash, if the skill is aimed at that one.
    ZynBattleData* promptTarget() const
    {
        ZynBattleData* smashed = battle_.queue.attackEnd.promptTarget;
        const bool aims = smashed && smashed->isOnField() &&
                          (hasArea(kAreaType::Contact) || hasArea(kAreaType::CircleAtSmashed));
        return aims ? smashed : nullptr;
    }
    bool meetsTargetCondition() const
    {
        if (data_.attackArea.targetCondition == kTargetCondition{}) return true;
        if (const ZynBattleData* smashed = promptTarget()) return mayHit(*smashed);
        const Units found = targets();
        return !found.empty() && mayHit(*found.front());
    }

    /// False when the unit has had such an addition at this combo already.
    bool marksCombo()
    {
        const int combo = battle_.comboCount();
        const StateData* mark = user_.states.mGetActiveState(kBattleState::AdditionDone);
        if (mark && mark->mGetTurnMax() == combo) return false;
        user_.states.mSetState(kBattleState::AdditionDone,
                               {.turns = combo, .giver = &user_, .overwrite = true});
        return true;
    }

    /// A combo that has leapt over steps makes up for them, one at each hit.
    bool takesComboStep()
    {
        const int combo = std::min(battle_.comboCount(), kMostCounted), step = sub_;
        int& last = battle_.action.comboStep;
        std::vector<ComboModSKillData>& fired = battle_.action.comboModSkills;
        const ComboModSKillData self{data_.battleSkillId, &user_};
        if (combo == 0 || step == 0 || (last == combo && std::ranges::count(fired, self) > 0)) return false;

        const bool countsDown = countsComboDown(&user_);
        if (countsDown && last == 0 && combo < kMostCounted - step) {
            last = kMostCounted - step;
        } else if (countsDown ? last > combo + step : last < combo - step) {
            last += countsDown ? -step : step;
        } else {
            if (combo % step != 0) return false;
            last = combo;
            fired.clear();
        }
        fired.push_back(self);
        return true;
    }

    void stopBoth()
    {
        stopBySkill(user_);
        if (hit_.target) stopBySkill(*hit_.target);
        battle_.move.tapUsed = true;
    }

    // --- With a turn of its own

    SkillRecord& queue() { return trigger_.queue(skill_, {.showContactEffect = true}); }

    void queueAlone() { queue(); }
    void queueQuietly() { trigger_.queue(skill_); }
    void queueAtTarget()
    {
        if (hit_.target) queue().mAddAttackedInfo(*hit_.target);
    }
    void queueFromTarget()
    {
        SkillRecord& record = queue();
        record.attackPos = hit_.target->body().viewPosition();
        record.originAtTarget = true;
    }

    static void preset(SkillRecord& record, const Units& targets)
    {
        for (ZynBattleData* target : targets)
            record.mAddAttackedInfo(*target);
        record.hasPresetTargets = true;
    }

    void spendUse()
    {
        if (skill_.useCounter > 0) user_.skills.mUseSkillCount(&skill_, 1);
    }

    void startAndQueue()
    {
        if (!findsTarget()) return;
        if (data_.movementType == kMovementType::OnTrigger) {
            user_.skills.mSetSkillMovement_AttackAdditionSkill(data_.actionType);
            spendUse();
        }
        trigger_.queue(skill_);
    }

    void queueAtPromptTarget()
    {
        ZynBattleData* smashed = promptTarget();
        for (int copy = 0; copy < std::clamp(sub_, 1, SkillQueue::kMostCopies); ++copy) {
            SkillRecord& record = queue();
            if (!smashed) continue;
            const Point at = record.attackPos = record.targetPos = smashed->body().viewPosition();
            preset(record, hasArea(kAreaType::Contact)
                               ? Units{smashed}
                               : mGetTargetList(battle_, &user_, data_.attackArea, {.from = at, .to = at}));
        }
    }

    /// A skill whose area is the `band` to that unit takes along whom the band meets.
    SkillRecord& queueTowards(const ZynBattleData& end, kAreaType band)
    {
        SkillRecord& record = queue();
        if (hasArea(band)) {
            record.targetPos = end.body().viewPosition();
            preset(record, mGetTargetList(battle_, &user_, data_.attackArea,
                                          {.from = hit_.position, .to = record.targetPos}));
        }
        return record;
    }

    void queuePerFriend()
    {
        for (const ZynBattleData* ally : mGetFriendBattleUnitList(&user_))
            queueTowards(*ally, kAreaType::BandToFriend);
    }

    void queuePerGadget()
    {
        const bool countsUses = data_.timeType == TimeType::kUses;
        for (const ZynBattleData* gadget : mGetLivingGadgetAll(battle_))
            queueTowards(*gadget, kAreaType::BandToGadget).decrementUseCount = countsUses;
        if (countsUses) spendUse();
    }

    // --- As a part of the hit

    void joinHit(int passes)
    {
        passes = std::clamp(passes, 1, kMostPasses);
        if (data_.movementType == kMovementType::OnTrigger) mMovementSkill(user_, skill_);
        do {
            if (battle_.action.mCountData.commandComboBase >= 0)
                mAddComboCount(battle_, countsComboDown(&user_) ? -1 : 1);
            show();

            Units met = targets();
            const int combo = battle_.comboCount();
            addSkillPointIfPossible(
                data_.effectType, user_, data_,
                {.combo = combo, .children = static_cast<int>(met.size()), .firstTarget = hit_.target});
            if (!strikes(data_)) return;

            if (hasArea(kAreaType::Contact) && hit_.target) met.push_back(hit_.target);
            for (ZynBattleData* target : met)
                strike(*target, combo, target == met.front());
        } while (--passes > 0);
    }

    void show()
    {
        if (hit_.keepsOverlap && data_.notOverlapFinish) return;
        SkillEffectPhaseData& phase = battle_.queue.phase;
        if (hit_.skill && data_.extensionEffectFlag)
            phase.mAddExtensionEffectBlock(user_, hit_.target, skill_, {mCallBack_SetSkillGadget});
        else
            phase.mAddOverlapSkill(user_, hit_.target, skill_, {mCallBack_SetSkillGadget});
    }

    void strike(ZynBattleData& target, int combo, bool isFirst)
    {
        CalcDamageOption option = optionFor(hit_, combo);
        SkillEffectPhaseData::SubDamageData blow{
            .giver = &user_, .skill = &skill_, .damage = user_.damage.calcDamage(&skill_, &target, option)};
        if (hasArea(kAreaType::Self)) return battle_.queue.phase.mSetSubDamage_Attack(blow);
        if (data_.knockBackPower > 0)
            blow.knockBack = mGetKnockBack(skill_, user_, target, viewToPhysics_All(hit_.position));
        blow.countsUse = isFirst; // however many it strikes
        battle_.queue.phase.addSubDamage(target, blow);
    }

    Battle& battle_;
    ZynBattleData& user_;
    CharacterSkillInfo& skill_;
    const BattleSkillData& data_;
    const Hit& hit_;
    const int param_ = data_.actionTypeParam;
    const int sub_ = data_.actionTypeParamSub;
    Trigger trigger_;
};

// --- Who is asked

bool canAdd(const ZynBattleData& unit)
{
    return &unit != unit.battle().field.sMyUnitOnStandBy && !checkHasDoubleStandBySkillUnit(unit) &&
           !unit.isDead();
}

void mSetAttackAddition_Sub(ZynBattleData& attacker, CharacterSkillInfo& skill, const Hit& hit)
{
    if (hit.isBackAttack && !attacker.mBackAttackActionFlagTurn) attacker.mSetBackAttackActionFlag_Turn(true);
    if (Addition(attacker, skill, hit).answerOwnHit() == Then::SkipLinked) return;
    for (const auto& linked : Skills(skill.linked))
        if (linked->active) mSetAttackAddition_Sub(attacker, *linked, hit);
}

void mSetAttackAddition_SameSideSub(ZynBattleData& unit, CharacterSkillInfo& skill, const Hit& hit)
{
    Addition(unit, skill, hit).answerComboStep();
    for (const auto& linked : Skills(skill.linked))
        if (linked->active) mSetAttackAddition_SameSideSub(unit, *linked, hit);
}

void askSideOf(const ZynBattleData& attacker, const Hit& hit)
{
    for (ZynBattleData& unit : attacker.battle().field.ordinary())
        if (unit.getSide() == attacker.getSide())
            for (const auto& skill : Skills(unit.skills.all()))
                mSetAttackAddition_SameSideSub(unit, *skill, hit);
}

Hit smashOf(const ZynBattleData& user, CharacterSkillInfo* smash)
{
    return {.skill = smash, .isExtra = true, .position = user.body().viewPosition()};
}

/// Each clone repeats the plain blow.
void strikeWithClones(ZynBattleData& attacker, const Hit& hit, int combo)
{
    for (int clone = 0; clone < std::min(attacker.mUnitCloneNumber, kMostPasses); ++clone) {
        CalcDamageOption option = optionFor(hit, combo);
        attacker.battle().queue.phase.mSetSubDamage_Target(
            *hit.target,
            {.giver = &attacker, .damage = attacker.damage.calcDamage(nullptr, hit.target, option)});
    }
}

// --- The skills that only show themselves with a hit: what they are worth is the formula's business

struct SubSkillSearch {
    const ZynBattleData& attacker;
    int combo;
    int comboBefore;
    const CharacterSkillInfo* hitSkill;

    bool goesWithHit(const CharacterSkillInfo& skill) const
    {
        const BattleSkillData& data = skill.data();
        if (!data.overlapSkillFlag || !holds(skill) ||
            isOneOf(data.effectType,
                    {kEffectType::DamageCut, kEffectType::DamageBlock, kEffectType::DefenceBoost}))
            return false;
        if (data.damageCalc == kDamageCalc::Gadgets && countGadgets(kCategory{data.damageCalcParam}) == 0)
            return false;
        if (data.rallyThrough != 0 && !skill.mIsRallyThrough(true, false, false, {}, &attacker)) return false;

        const kEffectType effect = definitionOf(hitSkill).effectType;
        if (data.effectType == kEffectType::HealBoost)
            return isOneOf(effect, {kEffectType::Heal, kEffectType::FixedHeal});
        return !hitSkill || gGetBattleEffectData(effect).bringsSubSkills;
    }

    bool holds(const CharacterSkillInfo& skill) const
    {
        const Battle& battle = attacker.battle();
        const SkillEffectPhaseData& phase = battle.queue.phase;
        const int param = skill.data().actionTypeParam;
        const bool isCommand = hitSkill && hitSkill->data().movementType == kMovementType::Command;
        const auto anyTarget = [&](auto test) { return std::ranges::any_of(phase.mGetTargetList(), test); };

        switch (skill.data().actionType) {
        case kActionType::Always: return true;
        case kActionType::HitFromCombo: return combo >= param;
        case kActionType::HitUpToCombo: return combo <= param;
        case kActionType::FirstHit:
            return comboBefore == 0 && isActiveSkillAction_FirstAttack(battle, skill, false, false);
        case kActionType::HitAfterKillsLastTurn: return battle.turn.previousKills > 0;
        case kActionType::HitInRevenge:
            return attacker.damage.mRevengeTarget &&
                   phase.mIsRegisteredTarget(attacker.damage.mRevengeTarget);
        case kActionType::HitColour: return anyTarget([=](auto* unit) { return mCheckColor(*unit, param); });
        case kActionType::FieldHpAtMost: return attacker.hpPercent() <= param;
        case kActionType::CommandHit: return isCommand;
        case kActionType::CommandHitOnCategory:
            return isCommand && anyTarget([=](auto* unit) { return gCheckCharacterCategory(param, unit); });
        case kActionType::PlainHit: return !hitSkill && skill.mCheckSuccess();
        default: return false;
        }
    }

    /// Of one category, or of all.
    int countGadgets(kCategory category) const
    {
        const Units gadgets = mGetGadgetAll(
            attacker.battle(), {kCategory::IronBall, kCategory::LaunchedCopy, kCategory::IronBall2});
        return category == kCategory{} ? static_cast<int>(gadgets.size())
                                       : getMatchCategoryGadgetNum(category, gadgets);
    }
};

} // namespace

void mSetAttackAddition(CharacterSkillInfo* hitSkill, bool extra, ZynBattleData& attacker,
                        ZynBattleData& target, int64_t damage, bool backAttack, int combo, bool keepsOverlap)
{
    if (!canAdd(attacker)) return;
    const Hit hit{hitSkill, extra, &target, damage, backAttack, keepsOverlap, attacker.body().viewPosition()};

    bool isForeign = hitSkill != nullptr;
    for (const auto& skill : Skills(attacker.skills.all())) {
        if (skill.get() == hitSkill) isForeign = false;
        mSetAttackAddition_Sub(attacker, *skill, hit);
    }
    if (isForeign) mSetAttackAddition_Sub(attacker, *hitSkill, hit);
    askSideOf(attacker, hit);

    if (attacker.isActiveState(kBattleState::Recoil))
        attacker.battle().queue.phase.mSetSubDamage_Attack(
            {.damage = toInteger<int64_t>(asDouble(damage) * attacker.states.power(kBattleState::Recoil))});
    if (attacker.isActiveState(kBattleState::StrikingClones) && !hitSkill)
        strikeWithClones(attacker, hit, combo);
}

void mSetAttackAddition_Smash(ZynBattleData& user, CharacterSkillInfo* smash,
                              const BattleSkillData::SmashCondition& situation)
{
    Battle& battle = user.battle();
    const Skills chained = mGetSuccessSmashChainSkills(user, situation);
    if (chained.empty() || (mCheckBlockSkillStateHushfall(&user) && battle.actor() != &user)) return;

    const Hit hit = smashOf(user, smash);
    UnitSkills::mSetSkillActionSuccessFlag(chained);
    for (const auto& skill : chained) {
        if (!skill->mCheckSuccess() || (skill->data().useCount > 0 && skill->useCounter <= 0)) continue;
        for (ZynBattleData* target : mGetTargetList(battle, &user, *skill, hit.position))
            battle.queue.phase.mAddAttacked(*target);
        if (canAdd(user)) mSetAttackAddition_Sub(user, *skill, hit);
    }
    askSideOf(user, hit);
    user.skills.mClearSkillActionSuccessFlag();
}

void mSetAttackAdditionAll_Smash(ZynBattleData& user, CharacterSkillInfo* smash)
{
    if (!user.isOnField() || !canAdd(user)) return;
    const Hit hit = smashOf(user, smash);
    const Rolled rolled(user);
    for (const auto& skill : Skills(user.skills.all())) {
        const kActionType kind = skill->data().actionType;
        if (kind == kActionType::AdditionAlways || isOneOf(kind, kFromComboAdditions))
            mSetAttackAddition_Sub(user, *skill, hit);
    }
    askSideOf(user, hit);
}

Skills mGetAttackerSubSkill(ZynBattleData* attacker, int combo, int comboBefore,
                            const CharacterSkillInfo* hitSkill)
{
    Skills found;
    if (!attacker) return found;
    const SubSkillSearch search{*attacker, combo, comboBefore, hitSkill};
    visit(attacker->skills.all(), [&](CharacterSkillInfo& skill) {
        if (search.goesWithHit(skill)) found.push_back(&skill);
    });
    return found;
}

} // namespace Zyn
