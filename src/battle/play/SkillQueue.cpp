#include "battle/play/SkillQueue.h"

#include "battle/Battle.h"
#include "battle/BattleLog.h"
#include "battle/field/Field.h"
#include "battle/field/FieldEvents.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/flow/Units.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/triggers/ActionEnd.h"
#include "battle/triggers/Death.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>

namespace Zyn {
namespace {

/// The states whose skills follow every activation, in their order.
constexpr struct {
    kBattleState state;
    bool holderActs, livingOnly, sparesHolder, atFront;
} kActionStates[] = {
    {kBattleState::AfterActionSkill, false, true, false, false},
    {kBattleState::AfterActionOwnSkill, true, true, false, false},
    {kBattleState::AfterActionSkill2, false, false, false, false},
    {kBattleState::AfterActionSkill3, false, false, true, false},
    {kBattleState::AfterActionSkillFirst, false, true, false, true},
    {kBattleState::AfterActionSkillFirst2, false, false, true, true},
    {kBattleState::AfterActionOwnSkillFirst, true, true, false, true},
};

/// These areas are chosen by one target, and only that one's records make way for the push.
constexpr kAreaType kAreasOfOneTarget[] = {kAreaType::Nearest,          kAreaType::NearestInCircle,
                                           kAreaType::FarthestInCircle, kAreaType::AroundNearest,
                                           kAreaType::AroundFarthest,   kAreaType::AroundNearestWithoutIt};

/// False once it has run out.
bool countDown(float& timer, float seconds)
{
    timer = std::max(0.0f, timer - seconds);
    return timer > 0;
}

} // namespace

const BattleSkillData& definitionOf(const CharacterSkillInfo* skill)
{
    static const BattleSkillData kPlainHit;
    return skill ? skill->data() : kPlainHit;
}

SkillQueue::SkillQueue(Battle& battle)
    : phase_(std::make_unique<SkillEffectPhaseData>(battle)),
      areaPhase_(std::make_unique<AreaSkillEffectPhaseData>()), phase(*phase_), areaPhase(*areaPhase_),
      battle_(battle)
{
}

SkillQueue::~SkillQueue() = default;

// --- Waiting records

/// Skills that set each other off, or that nothing but their own effect could end, would play for ever,
/// and so would the blows of one who lies wedged between gadgets. The actor's own end with its move.
bool SkillQueue::isEndless(const SkillRecord& record) const
{
    constexpr int kMost = 100;
    const bool isActorsBlow = !record.skillInfo && record.attackData == battle_.actor();
    if (isActorsBlow || record.isSkillEnd) return false;
    const SkillUses& uses = usesOf(record);
    return (uses.lastOccasion == occasion_ ? uses.total : uses.occasions) >= kMost;
}

SkillRecord& SkillQueue::insert(Place place, const SkillRecord& record, int copies)
{
    if (records_.empty() && !phase.mIsActive()) ++occasion_;
    if (isEndless(record)) return refused_ = record;
    // No unit counts the uses of a leader skill, or ends it with the last.
    if (battle_.shared.gCheckLeaderSkill(record.skillInfo)) {
        if (record.skillData().useCount > 0 && record.skillInfo->mCheckEnd()) return refused_ = record;
        record.skillInfo->mDecLeaderSkillUseCount();
    }
    for (int i = 0; i < std::clamp(copies, 1, kMostCopies); ++i) {
        records_.insert(place, record);
        battle_.log.note("queue", record.attackData, record.skillData().battleSkillId);
        ++added_;
    }
    return *std::prev(place);
}

SkillRecord& SkillQueue::add(const SkillRecord& record, int copies)
{
    return insert(records_.end(), record, copies);
}

SkillRecord& SkillQueue::addFront(const SkillRecord& record, int copies)
{
    return insert(records_.begin(), record, copies);
}

SkillRecord& SkillQueue::addSkillEffectPhaseStack(ZynBattleData* user, ZynBattleData* body,
                                                  CharacterSkillInfo* skill, engine::Point at,
                                                  bool showContactEffect, int copies)
{
    return add({.attackData = user,
                .attackBody = body,
                .skillInfo = skill,
                .attackPos = at,
                .showContactEffect = showContactEffect},
               copies);
}

std::optional<SkillRecord> SkillQueue::take()
{
    while (!records_.empty()) {
        SkillRecord first = std::move(records_.front());
        records_.pop_front();
        if (isEndless(first)) continue;
        SkillUses& uses = usesOf(first);
        ++uses.total;
        if (std::exchange(uses.lastOccasion, occasion_) != occasion_) ++uses.occasions;
        return first;
    }
    return std::nullopt;
}

int SkillQueue::mGetAttackStackNum(const CharacterSkillInfo& skill) const
{
    return static_cast<int>(std::ranges::count_if(
        records_, [&](const SkillRecord& record) { return record.skillInfo == &skill; }));
}

bool SkillQueue::isActionTypeInSkillEffectPhaseStack(kActionType actionType) const
{
    return std::ranges::any_of(records_, [=](const SkillRecord& record) {
        return record.skillInfo && record.skillData().actionType == actionType;
    });
}

std::list<SkillRecord> SkillQueue::takeAll(const std::function<bool(const SkillRecord&)>& goes)
{
    std::list<SkillRecord> taken;
    std::ranges::copy_if(records_, std::back_inserter(taken), goes);
    records_.remove_if(goes);
    return taken;
}

void SkillQueue::mRemoveAttackStack(const ZynBattleData& unit)
{
    records_.remove_if([&](const SkillRecord& record) {
        return record.attackData == &unit || record.anyTarget([&](auto& target) { return &target == &unit; });
    });
}

void SkillQueue::mRemoveAttackStack(const CharacterSkillInfo& skill)
{
    records_.remove_if([&](const SkillRecord& record) { return record.skillInfo == &skill; });
    for (const auto& linked : skill.linked)
        mRemoveAttackStack(*linked);
}

void SkillQueue::mRemoveChaseDataAll(const ZynBattleData& unit)
{
    for (ZynBattleData& other : battle_.field.all())
        if (&other != &unit) other.links.mRemoveChaseAttack(&unit);
    mRemoveAttackStack(unit);
}

// --- Playing

bool SkillQueue::mUpdateSkillEffect(float seconds)
{
    return playActivation(seconds) || areaPhase.mIsRunning() || waitForAttackEnd(seconds) ||
           battle_.events.stepFieldEvent(seconds) || waitOut(seconds);
}

bool SkillQueue::playActivation(float seconds)
{
    if (!phase.mIsActive()) return false;
    phase.mUpdate(seconds);
    battle_.field.stepSkillWorld();
    if (phase.mIsRunning()) return true;
    endActivation();
    gadgetDeadProcess(battle_);
    return PopContactEvent(battle_);
}

void SkillQueue::endActivation()
{
    if (const int steps = phase.mGetSkillGauge())
        battle_.points.mAddSkillPoint(steps * SkillPoints::kStep, phase.mGetAttackData());
    mClearSkillActionSuccessFlag(battle_);

    const Units livedBefore = livingParties();
    phase.mFinal();
    for (const auto& row : kActionStates)
        mSetActionStateSkill(battle_, row.state, row.holderActs, row.livingOnly, row.sparesHolder,
                             row.atFront);
    mSetDeathOfGadgetSkill_Immediately(battle_, livedBefore);
    // While time stands still, nobody takes notice of a death.
    battle_.action.mDeathCheckPending = mCheckBlockSkillStateHushfallActiveBody(battle_);
    if (!battle_.action.mDeathCheckPending) mSetDeathOfOhtersSkill_Immediately(battle_, livedBefore);

    battle_.field.destroySkillWorld();
    mUpdateStateIcon(battle_);
}

Units SkillQueue::livingParties() const
{
    Units parties;
    const auto add = [&](ZynBattleData* unit) {
        if (unit->isOnField() && !unit->isDead() && !isAmong(unit, parties)) parties.push_back(unit);
    };
    if (ZynBattleData* attacker = phase.mGetAttackBody()) {
        ZynBattleData* victim = phase.victim();
        add(victim && victim->isOnField() && isStandIn(*victim) ? victim : attacker);
    }
    std::ranges::for_each(phase.mGetTargetListWithCover(), add);
    return parties;
}

bool SkillQueue::waitForAttackEnd(float seconds)
{
    if (attackEnd.seconds <= 0) return false;
    if (countDown(attackEnd.seconds, seconds)) return true;
    attackEnd = {};
    mAttackEndFade(battle_);
    return false;
}

bool SkillQueue::waitOut(float seconds)
{
    if (countDown(waitSeconds, seconds)) return true;
    if (waitFrames < 1) return false;
    --waitFrames;
    return true;
}

void SkillQueue::mSetSkillWorldAction(int frames)
{
    const WorldAction action = phase.worldAction();
    if (action == WorldAction::None) return;
    const Units targets = phase.mGetTargetList();
    const bool needsTarget =
        action == WorldAction::Dash || isOneOf(phase.skillData().attackArea.areaType, kAreasOfOneTarget);
    if (needsTarget && targets.empty()) return;

    battle_.field.makeB2SkillWorld(action == WorldAction::Dash ? targets.front() : phase.mGetAttackData());
    phase.mSetWorldAction(frames);
    // Those who are moved lose what they had waiting.
    if (action == WorldAction::Dash) {
        if (const ZynBattleData* attacker = phase.mGetAttackData()) mRemoveAttackStack(*attacker);
    } else if (needsTarget) {
        mRemoveAttackStack(*targets.front());
    } else {
        for (const ZynBattleData* target : targets)
            mRemoveAttackStack(*target);
    }
}

// --- What this action has seen

SkillUses& SkillQueue::usesOf(const SkillRecord& record) const
{
    // Who goes to the reserve comes back as another unit, but still as the same user.
    const void* user = record.attackData;
    if (record.attackData && record.attackData->mUnitData) user = record.attackData->mUnitData;
    return battle_.action.skillUses[{user, record.skillData().battleSkillId}];
}

int SkillQueue::usesInAction(const SkillRecord& record) const
{
    return usesOf(record).total;
}

void SkillQueue::mSetSkillEffectList(const CharacterSkillInfo* skill, const ZynBattleData* unit)
{
    if (skill) battle_.action.usedSkills.push_back({skill->data().battleSkillId, unit});
}

int SkillQueue::mGetSkillEffectCount(const ZynBattleData* unit, int32_t skillId) const
{
    return static_cast<int>(std::ranges::count(battle_.action.usedSkills, UseSkillData{skillId, unit}));
}

bool SkillQueue::mFindSkillNameMessage(const ZynBattleData* unit, int32_t skillId) const
{
    return std::ranges::count(battle_.action.shownSkillNames, UseSkillData{skillId, unit}) > 0;
}

void SkillQueue::removeUseSkillFromList(const ZynBattleData* unit, int32_t skillId)
{
    if (!unit) return;
    std::erase(battle_.action.shownSkillNames, UseSkillData{skillId, unit});
    std::erase(battle_.action.shownCutins, UseSkillData{skillId, unit});
}

} // namespace Zyn
