#include "battle/unit/CharacterSkillInfo.h"

#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>

using engine::Ref;

namespace Zyn {

using namespace TimeType;

namespace {

/// Skills of these types run from the moment that their unit has them.
bool startsAtOnce(kMovementType type)
{
    return isOneOf(type, {kMovementType::Always, kMovementType::FromStart, kMovementType::AlwaysAsCommand,
                          kMovementType::EachMove, kMovementType::EachTurn, kMovementType::ThroughQuest});
}

bool countsTurns(int timeType)
{
    return isOneOf(timeType,
                   {kTurns, kTurnsWithUses, kUsesThisTurn, kUsesWithinTurns, kUsesThisTurnUnlessBound});
}

int largest(const CharacterSkillInfo& skill, int SkillProgress::*counter)
{
    int most = skill.*counter;
    for (const auto& linked : skill.linked)
        most = std::max(most, (*linked).*counter);
    return most;
}

} // namespace

const BattleSkillData CharacterSkillInfo::kUnbound;

Ref<CharacterSkillInfo> CharacterSkillInfo::create(const BattleSkillData* data, kSkillSlot slot, int index,
                                                   int64_t ownerKey)
{
    Ref<CharacterSkillInfo> skill = create();
    skill->mSetSkill(data, slot, index, ownerKey);
    return skill;
}

Ref<CharacterSkillInfo> CharacterSkillInfo::copy() const
{
    Ref<CharacterSkillInfo> twin = engine::make<CharacterSkillInfo>(*this);
    for (Ref<CharacterSkillInfo>& skill : twin->linked)
        skill = skill->copy();
    return twin;
}

// --- Binding, starting, ending

bool CharacterSkillInfo::mSetSkill(const BattleSkillData* data, kSkillSlot slot, int index, int64_t ownerKey)
{
    if (!data) return false;
    data_ = data;
    slot_ = slot;
    index_ = index;
    ownerKey_ = ownerKey;
    usesLeft = data->movementUseMax;
    remain = 0;
    active = false;
    if (startsAtOnce(data->movementType)) mSetMovement();
    return true;
}

bool CharacterSkillInfo::mSetSkill(const BattleSkillData* data, kSkillSlot slot, int index,
                                   const ZynBattleData* owner)
{
    return mSetSkill(data, slot, index, owner ? owner->mUserCardId : 0);
}

bool CharacterSkillInfo::mSetSkill_Debug(int skillId)
{
    const BattleSkillData* data = gGetBattleSkillData(skillId);
    if (!data) return false;
    data_ = data;
    ownerKey_ = 0;
    usesLeft = data->movementUseMax;
    remain = 0;
    active = false;
    if (startsAtOnce(data->movementType) && data->movementType != kMovementType::EachTurn) mSetMovement();
    return true;
}

void CharacterSkillInfo::mSetMovement(int choice)
{
    const BattleSkillData& data = *data_;
    active = true;
    startCounters();
    incubation = {data.incubationTurn, data.incubationActionCount, data.incubationFriendActionCount};
    seal = {};

    // A revival is rolled now: nobody rolls for a unit that has fallen.
    if (data.actionType == kActionType::Death && data.effectType == kEffectType::SetHp)
        if (getRandom(0, 99) < data.actionRate) success = true;

    startChainedSkills(choice);

    if (data.movementType == kMovementType::ThroughQuest)
        useCounter = BattleResumeDatabase::getInstance()
                         ->getBattleSkillCountQuestContinuation(data.battleSkillId, ownerKey_)
                         .value_or(useCounter);
}

void CharacterSkillInfo::startCounters()
{
    const int timeType = data_->timeType;
    const int uses = data_->useCount;
    if (timeType < TimeType::kEndless || timeType > kAnyActions) return;

    remain = countsTurns(timeType) ? data_->timeParam : 1;
    switch (timeType) {
    case TimeType::kEndless:
    case kTurns: break;
    case kPlayerActions: playerActions = uses; break;
    case kOwnActions: ownActions = uses; break;
    case kLiveCounts: liveCount = uses; break;
    case kEnemyContacts: contactedCount = uses; break;
    case kTurnEnds: turnEndCount = data_->timeParam; break;
    case kAnyActions: anyActions = uses; break;
    case kUsesThisAction:
        ownActions = 1;
        useCounter = uses;
        break;
    case kOnceWithinPlayerActions:
        useCounter = 1;
        playerActions = uses;
        break;
    default: useCounter = uses; break;
    }
}

void CharacterSkillInfo::startChainedSkills(int choice)
{
    const std::vector<BattleSkillData>& chained = data_->chainSkills;
    if (chained.empty()) return;
    // A skill that is started while it runs has them already. They begin anew, or each start would add more.
    const auto start = [&](const BattleSkillData& data) {
        const auto known = std::ranges::find(linked, &data, [](const auto& skill) { return &skill->data(); });
        if (known != linked.end())
            (*known)->mSetMovement();
        else
            link(data, slot_);
    };

    if (data_->actionType == kActionType::CommandAfterWait) return; // they start when its wait is over
    if (data_->movementType == kMovementType::CommandChoice)
        return start(chained[static_cast<size_t>(choice) % chained.size()]);
    std::ranges::for_each(chained, start);
}

CharacterSkillInfo& CharacterSkillInfo::link(const BattleSkillData& data, kSkillSlot slot)
{
    Ref<CharacterSkillInfo> skill = create(&data, slot, 0, ownerKey_);
    linked.push_back(skill);
    skill->mSetMovement();
    return *skill;
}

void CharacterSkillInfo::mMovementEnd(bool keepUses)
{
    if (!keepUses) mDecMovementCount();
    remain = recastTurns = incubation.turns = damageTaken = 0;
    seal = {};
    useCounter = -1;
    active = firstActionEnded = success = turnEndSkillDone = false;
    linked.clear();
    linkedGadgets.clear();
}

// --- Where it stands

bool CharacterSkillInfo::mIsActive() const
{
    return data_ != &kUnbound;
}

bool CharacterSkillInfo::isInForce() const
{
    using enum kMovementType;
    return active ||
           (mCheckMaxMovementUse() &&
            !isOneOf(data_->movementType, {Command, CallReserve, CommandChoice, FromStart, ThroughQuest}));
}

bool CharacterSkillInfo::mCheckEnd() const
{
    const kMovementType movement = data_->movementType;
    if (!active || isOneOf(movement, {kMovementType::Always, kMovementType::AlwaysAsCommand})) return false;
    if (BattleSkillData::isMovementTypeFieldConditionGroup(movement, false)) return false;
    if (data_->actionType == kActionType::CommandAfterWait && !turnEndSkillDone) return false;
    if (incubation != Wait() || !hasRunOut()) return false;
    if (anyLinked([](const CharacterSkillInfo& skill) { return !skill.mCheckEnd(); })) return false;
    return linkedGadgets.empty() || data_->timeType == kUsesDespiteGadgets;
}

bool CharacterSkillInfo::hasRunOut() const
{
    switch (data_->timeType) {
    case TimeType::kEndless: return false;
    case kTurns: return remain < 1 && (data_->timeParam != 0 || firstActionEnded);
    case kTurnsWithUses:
    case kUsesThisTurn:
    case kUsesThisTurnUnlessBound: return remain < 1;
    case kUsesThisAction: return ownActions < 1;
    case kUsesWithinTurns: return remain < 1 || useCounter < 1;
    case kUses:
    case kUsesDespiteGadgets:
    case kOnceWithinPlayerActions:
    case kPlayerActions:
    case kOwnActions:
    case kLiveCounts:
    case kEnemyContacts:
    case kTurnEnds:
    case kAnyActions: return !checkSkillTimeCount();
    default: return true;
    }
}

bool CharacterSkillInfo::checkSkillTimeCount() const
{
    switch (data_->timeType) {
    case kTurnsWithUses:
    case kUses:
    case kUsesThisTurn:
    case kUsesDespiteGadgets:
    case kUsesWithinTurns:
    case kUsesThisTurnUnlessBound: return useCounter > 0;
    case kPlayerActions: return playerActions > 0;
    case kOwnActions: return ownActions > 0;
    case kLiveCounts: return liveCount > 0;
    case kEnemyContacts: return contactedCount > 0;
    case kUsesThisAction: return ownActions > 0 && useCounter > 0;
    case kOnceWithinPlayerActions: return playerActions > 0 && useCounter > 0;
    case kTurnEnds: return turnEndCount > 0;
    case kAnyActions: return anyActions > 0;
    default: return true;
    }
}

bool CharacterSkillInfo::checkUseSkill() const
{
    switch (data_->timeType) {
    case kTurnsWithUses:
    case kUses:
    case kUsesThisTurn:
    case kUsesThisAction:
    case kUsesDespiteGadgets:
    case kUsesWithinTurns:
    case kUsesThisTurnUnlessBound: return useCounter < data_->useCount;
    case kOnceWithinPlayerActions: return useCounter < 1;
    default: return false;
    }
}

bool CharacterSkillInfo::isUntouched() const
{
    const Wait atStart{data_->incubationTurn, data_->incubationActionCount,
                       data_->incubationFriendActionCount};
    return active && incubation == atStart && areCountersUntouched() &&
           std::ranges::all_of(linked, [](const auto& skill) { return skill->isUntouched(); });
}

bool CharacterSkillInfo::areCountersUntouched() const
{
    const int uses = data_->useCount;
    switch (data_->timeType) {
    case kTurns: return remain == data_->timeParam;
    case kUses:
    case kWhileLinked:
    case kUsesThisAction:
    case kUsesDespiteGadgets: return useCounter == uses;
    case kTurnsWithUses:
    case kUsesThisTurn:
    case kUsesWithinTurns:
    case kUsesThisTurnUnlessBound: return useCounter == uses && remain == data_->timeParam;
    case kPlayerActions: return playerActions == uses;
    case kOwnActions: return ownActions == uses;
    case kLiveCounts: return liveCount == uses;
    case kEnemyContacts: return contactedCount == uses;
    case kOnceWithinPlayerActions: return playerActions == uses && useCounter == 1;
    case kTurnEnds: return turnEndCount == data_->timeParam;
    case kAnyActions: return anyActions == uses;
    default: return true;
    }
}

int CharacterSkillInfo::getTargetLimit() const
{
    switch (data_->attackArea.areaType) {
    case kAreaType::RevivableFriends:
    case kAreaType::RevivableFriendsAndSelf: return useCounter;
    case kAreaType::FrailFriends: return data_->useCount;
    default: return -1;
    }
}

int CharacterSkillInfo::mGetRemainTurnMax() const
{
    return largest(*this, &SkillProgress::remain);
}

int CharacterSkillInfo::mGetUseCountMax() const
{
    return largest(*this, &SkillProgress::useCounter);
}

// --- Counting

void CharacterSkillInfo::mDecRemainTurn()
{
    for (Wait* wait : {&incubation, &seal}) {
        if (!wait->any()) continue;
        countDownToZero(wait->turns);
        return;
    }
    if (countsTurns(data_->timeType)) remain = std::max(remain - 1, 0);
    for (const auto& skill : linked)
        skill->mDecRemainTurn();
}

void CharacterSkillInfo::mDecRecastTurn()
{
    if (!active) countDownToZero(recastTurns);
    for (const auto& skill : linked)
        skill->mDecRecastTurn();
}

bool CharacterSkillInfo::countDown(int& counter)
{
    if (!isCountDownCheck()) return false;
    countDownToZero(counter);
    return true;
}

void CharacterSkillInfo::mDecLeaderSkillUseCount()
{
    countDownToZero(useCounter);
}

void CharacterSkillInfo::mAddMovementCount(int more)
{
    if (data_->movementUseMax != 0) usesLeft = std::max(0, std::min(usesLeft + more, data_->movementUseMax));
}

void CharacterSkillInfo::mSetSeal(int turns, int actions, int sideActions)
{
    seal = {turns, actions, sideActions};
    for (const auto& skill : linked)
        skill->mSetSeal(turns, actions, sideActions);
}

void CharacterSkillInfo::mSetFirstActionEndFlag()
{
    if (!active) return;
    firstActionEnded = true;
    for (const auto& skill : linked)
        skill->mSetFirstActionEndFlag();
}

void CharacterSkillInfo::mSetTurnEndSkillFlag()
{
    if (data_->actionType != kActionType::CommandAfterWait || remain != 0) return;
    turnEndSkillDone = true;
    for (const auto& skill : linked)
        skill->mSetTurnEndSkillFlag();
}

// --- Its gadgets

bool CharacterSkillInfo::mCheckLinkGadget(const ZynBattleData& gadget) const
{
    return std::ranges::count(linkedGadgets, &gadget) > 0;
}

void CharacterSkillInfo::mAddLinkGadget(const CharacterSkillInfo& placer, ZynBattleData& gadget)
{
    if (&placer == this) linkedGadgets.push_back(&gadget);
    for (const auto& skill : linked)
        skill->mAddLinkGadget(placer, gadget);
}

void CharacterSkillInfo::mDeleteLinkGadget(const ZynBattleData& gadget)
{
    if (const auto own = std::ranges::find(linkedGadgets, &gadget); own != linkedGadgets.end()) {
        linkedGadgets.erase(own);
        return;
    }
    for (const auto& skill : linked)
        skill->mDeleteLinkGadget(gadget);
}

// --- Area skills

bool CharacterAreaSystemSkillInfo::mSetSkill(const BattleAreaSkillData* skill, kSkillSlot asSlot, int atIndex)
{
    if (asSlot != kSkillSlot::Area) return false;
    *this = {.areaSkill = skill, .slot = asSlot, .index = atIndex, .active = true};
    return true;
}

bool CharacterAreaSystemSkillInfo::mSetSkill(const BattleAntiAreaSkillData* skill, kSkillSlot asSlot,
                                             int atIndex)
{
    if (asSlot != kSkillSlot::AntiArea) return false;
    *this = {.antiAreaSkill = skill, .slot = asSlot, .index = atIndex, .active = true};
    return true;
}

} // namespace Zyn
