// What an activation collects and shows. Its end is in SkillEffectPhaseData_final.cpp, and how it pushes
// units about in SkillEffectPhaseData_world.cpp.

#include "battle/play/SkillEffectPhaseData.h"

#include "battle/Battle.h"
#include "battle/field/Geometry.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"

#include <algorithm>

using engine::Node;
using engine::Ref;

namespace Zyn {
namespace {

/// Each target before its children.
template <class Targets, class Visit>
void forEach(Targets& targets, const Visit& visit)
{
    for (auto& target : targets) {
        visit(target);
        forEach(target.children, visit);
    }
}

template <class Targets>
auto* find(Targets& targets, const ZynBattleData* unit)
{
    decltype(&targets.front()) found = nullptr;
    forEach(targets, [&](auto& target) {
        if (!found && target.unit == unit) found = &target;
    });
    return found;
}

bool matches(SkillEffectPhaseData::FindOption option, bool killed)
{
    using enum SkillEffectPhaseData::FindOption;
    return option == All || killed == (option == Killed);
}

} // namespace

SkillEffectPhaseData::SkillEffectPhaseData(Battle& battle) : battle_(battle) {}

SkillEffectPhaseData::~SkillEffectPhaseData() = default;

// --- Its life

void SkillEffectPhaseData::mInit(const Start& start)
{
    skill_ = start.skill;
    attacker_ = start.attacker;
    attackBody_ = start.attackBody;
    victim_ = start.victim;
    chosenPoint_ = start.chosenPoint;
    decrementUseCount_ = start.decrementUseCount;
    attackerDamages_.clear();
    arrived_.clear();
    marks = {};
    countedAdditions.clear();
    active_ = true;
    worldAction_ = false;
    waitTime_ = worldTime_ = 0;
    skillGauge_ = 0;
}

void SkillEffectPhaseData::ensureActive(ZynBattleData* attacker)
{
    if (!active_) mInit({.attacker = attacker, .attackBody = attacker});
}

void SkillEffectPhaseData::mUpdate(float seconds)
{
    countDown(waitTime_, seconds);
    countDown(overlapWaitTime_, seconds);
    countDown(velocityWaitTime_, seconds);
    if (velocityWaitTime_ == 0) worldTime_ += seconds;
    mUpdateUnitVelocity();

    if (overlapWaitTime_ > 0 || std::ranges::any_of(overlapEffects_, isAwaited)) return;
    removeAll(overlapEffects_);
    if (!overlapBlocks_.empty()) playNextOverlap();
}

bool SkillEffectPhaseData::mIsRunning()
{
    if (!active_) return false;
    if (isShowing() || worldAction_) return true;
    if (extensionBlocks_.empty()) return !overlapEffects_.empty() || !overlapBlocks_.empty();
    playNextExtension();
    return true;
}

void SkillEffectPhaseData::forgetAll()
{
    removeAll(worldEndEffects_);
    removeAll(overlapEffects_);
    overlapBlocks_.clear();
    extensionBlocks_.clear();
    targets_.clear();
    bystanders_.clear();
    attackerStates_.clear();
    costs_.clear();
    endCallBacks_.clear();

    mInit({});
    overlapWaitTime_ = velocityWaitTime_ = 0;
    finishShow();
}

void SkillEffectPhaseData::callEndCallBacks()
{
    // By index: one may register another.
    for (size_t i = 0; i < endCallBacks_.size(); ++i)
        endCallBacks_[i](battle_, *this);
}

engine::Point SkillEffectPhaseData::effectPoint() const
{
    return kFieldCenter - engine::Point{0, kFieldBottom};
}

bool SkillEffectPhaseData::isBattleEndCharacterSkill() const
{
    return skillData().actionType == kActionType::WaveWon;
}

// --- Targets

SkillEffectPhaseData::TargetData* SkillEffectPhaseData::mFindTarget(const ZynBattleData* unit)
{
    return find(targets_, unit);
}

const SkillEffectPhaseData::TargetData* SkillEffectPhaseData::mFindTargetC(const ZynBattleData* unit) const
{
    return find(targets_, unit);
}

int64_t SkillEffectPhaseData::TargetData::coveredPartOf(int64_t amount) const
{
    if (!cover) return 0;
    return toInteger(static_cast<double>(amount) * std::clamp(coverSkill->data().damageRate, 0.0f, 1.0f));
}

void SkillEffectPhaseData::mAddAttacked(ZynBattleData& target, ZynBattleData* hitter)
{
    if (!mFindTarget(&target)) targets_.push_back({.unit = &target, .hitter = hitter});
}

void SkillEffectPhaseData::mAddChildAttacked(ZynBattleData& child, const ZynBattleData& parent)
{
    TargetData* above = mFindTarget(&parent);
    if (above && !mFindTarget(&child)) above->children.push_back({.unit = &child});
}

bool SkillEffectPhaseData::mIsRegisteredTarget(const ZynBattleData* unit) const
{
    return mFindTargetC(unit) != nullptr;
}

Units SkillEffectPhaseData::mGetTargetList(FindOption option) const
{
    Units units;
    forEach(targets_, [&](const TargetData& target) {
        if (matches(option, target.killed)) units.push_back(target.unit);
    });
    return units;
}

Units SkillEffectPhaseData::mGetParentTargetList(FindOption option) const
{
    Units units;
    for (const TargetData& target : targets_)
        if (matches(option, target.killed)) units.push_back(target.unit);
    return units;
}

std::vector<SSEffectTargetInfo> SkillEffectPhaseData::effectTargets() const
{
    std::vector<SSEffectTargetInfo> infos;
    for (const TargetData& target : targets_)
        infos.push_back({target.unit, target.hitter});
    return infos;
}

Units SkillEffectPhaseData::mGetChildTargetList(const ZynBattleData& parent) const
{
    Units units;
    if (const TargetData* target = mFindTargetC(&parent))
        forEach(target->children, [&](const TargetData& child) { units.push_back(child.unit); });
    return units;
}

Units SkillEffectPhaseData::mGetTargetListWithCover() const
{
    Units units;
    forEach(targets_, [&](const TargetData& target) {
        units.push_back(target.unit);
        if (target.cover) units.push_back(target.cover);
    });
    for (const TargetData& bystander : bystanders_)
        if (!isAmong(bystander.unit, units)) units.push_back(bystander.unit);
    return units;
}

ZynBattleData* SkillEffectPhaseData::firstTarget() const
{
    return targets_.empty() ? nullptr : targets_.front().unit;
}

void SkillEffectPhaseData::mSetDamage(const ZynBattleData& unit, int64_t damage, kBattleSPHitType hitType)
{
    TargetData* target = mFindTarget(&unit);
    if (!target) return;
    target->damage += damage;
    if (target->damage >= unit.mGetCurrentHp()) target->killed = true;
    if (target->hitType == kBattleSPHitType::Normal) target->hitType = hitType;
}

void SkillEffectPhaseData::mSetDamageViewFlag(const ZynBattleData& unit, bool show)
{
    if (TargetData* target = mFindTarget(&unit)) target->showDamage = show;
}

bool SkillEffectPhaseData::mIsDeath(const ZynBattleData& unit) const
{
    const TargetData* target = mFindTargetC(&unit);
    return target && target->killed;
}

bool SkillEffectPhaseData::mIsKillTarget(const ZynBattleData& unit) const
{
    const TargetData* target = mFindTargetC(&unit);
    return target && target->damage - target->coveredPartOf(target->damage) >= unit.mGetCurrentHp();
}

void SkillEffectPhaseData::mSetCoverCharacter(const ZynBattleData& unit, ZynBattleData& cover,
                                              CharacterSkillInfo& skill)
{
    TargetData* target = mFindTarget(&unit);
    if (!target) return;
    target->cover = &cover;
    target->coverSkill = &skill;
}

ZynBattleData* SkillEffectPhaseData::mGetCoverCharacter(const ZynBattleData& unit) const
{
    const TargetData* target = mFindTargetC(&unit);
    return target ? target->cover : nullptr;
}

float SkillEffectPhaseData::mGetCoverRate(const ZynBattleData& unit) const
{
    const TargetData* target = mFindTargetC(&unit);
    return target && target->cover ? target->coverSkill->data().damageRate : 0;
}

void SkillEffectPhaseData::mSetCounter(const ZynBattleData& unit, CharacterSkillInfo& skill)
{
    if (TargetData* target = mFindTarget(&unit)) target->counterSkill = &skill;
}

void SkillEffectPhaseData::mSetKnockBack(const ZynBattleData& unit, b2Vec2 velocity)
{
    if (TargetData* target = mFindTarget(&unit)) target->knockBack = velocity;
}

void SkillEffectPhaseData::mSetState(const ZynBattleData& unit, const StateData& state)
{
    if (TargetData* target = mFindTarget(&unit))
        target->states.push_back(state);
    else if (&unit == attacker_)
        mSetAttackState(state);
}

void SkillEffectPhaseData::mSetAttackState(const StateData& state)
{
    attackerStates_.push_back(state);
}

void SkillEffectPhaseData::mSetSubDamage_Attack(const SubDamageData& damage)
{
    attackerDamages_.push_back(damage);
}

void SkillEffectPhaseData::mSetSubDamage_Target(const ZynBattleData& unit, const SubDamageData& damage)
{
    if (TargetData* target = mFindTarget(&unit)) target->subDamages.push_back(damage);
}

void SkillEffectPhaseData::addSubDamage(ZynBattleData& unit, const SubDamageData& damage)
{
    if (mFindTarget(&unit)) return mSetSubDamage_Target(unit, damage);
    bystanders_.push_back({.unit = &unit, .subDamages = {damage}});
}

SkillEffectPhaseData::Recovery SkillEffectPhaseData::mGetHPRecover() const
{
    Recovery recovery;
    const auto add = [&](const ZynBattleData* unit, int64_t damage) {
        if (!unit || damage >= 0) return;
        if (unit->mSide == kBattleSideId::Own) recovery.own -= damage;
        if (unit->mSide == kBattleSideId::Enemy) recovery.enemy -= damage;
    };
    forEach(targets_, [&](const TargetData& target) {
        add(target.unit, target.damage);
        for (const SubDamageData& extra : target.subDamages)
            add(target.unit, extra.damage);
    });
    for (const SubDamageData& extra : attackerDamages_)
        add(attacker_, extra.damage);
    return recovery;
}

bool SkillEffectPhaseData::mIsRunningAction(const ZynBattleData& target) const
{
    return target.node().isRunning() || std::ranges::any_of(mGetChildTargetList(target), [](auto* child) {
               return child->node().isRunning();
           });
}

void SkillEffectPhaseData::mAddCostData(ZynBattleData& payer, CharacterSkillInfo* skill, bool usedUp,
                                        bool movesBack)
{
    if (!std::ranges::count(costs_, &payer, &CostData::payer))
        costs_.push_back({&payer, skill, usedUp, movesBack});
}

Units SkillEffectPhaseData::mGetCostList(const CharacterSkillInfo* skill) const
{
    Units payers;
    for (const CostData& cost : costs_)
        if (!skill || cost.skill == skill) payers.push_back(cost.payer);
    return payers;
}

bool SkillEffectPhaseData::isCheckSetActionCountType(kAddActionCountType type)
{
    using enum kAddActionCountType;
    return isOneOf(type, {SetAttacker, SetTarget, SetParent});
}

void SkillEffectPhaseData::mSetAddActionCount(ZynBattleData& unit, int amount, bool force,
                                              ZynBattleData* giver)
{
    if (amount < 0) unit.skills.mChangeActionCount(kActionCountChangeMode::Decrease, -amount, giver);
    if (amount > 0)
        unit.skills.mChangeActionCount(kActionCountChangeMode::Increase, amount,
                                       giver == &unit ? nullptr : giver, force);
}

// --- What is shown

void SkillEffectPhaseData::mAddWorldActionEndEffect(const Player& effect)
{
    effect->stopUpdate(); // so its delay, too, counts from the end of the pushing
    if (effect->isVisible()) effect->setDelayPlay(seconds(1)); // it's hidden for the delay
    worldEndEffects_.push_back(effect);
}

void SkillEffectPhaseData::mAddOverlapEffect(const Player& effect)
{
    overlapEffects_.push_back(effect);
}

bool SkillEffectPhaseData::mIsRegisteredCallBack(EndCallBack callBack) const
{
    return std::ranges::count(endCallBacks_, callBack) > 0;
}

// --- Blocks

void SkillEffectPhaseData::addBlock(Blocks& blocks, OverlapSkillBlock block)
{
    const auto same = std::ranges::find_if(blocks, [&](const OverlapSkillBlock& other) {
        return block.user && other.user == block.user && other.skill == block.skill;
    });
    if (same != blocks.end()) {
        same->targets.insert(same->targets.end(), block.targets.begin(), block.targets.end());
        return;
    }
    const auto later = std::ranges::upper_bound(blocks, block.sortNumber, {}, &OverlapSkillBlock::sortNumber);
    blocks.insert(later, std::move(block));
}

SkillEffectPhaseData::OverlapSkillBlock
SkillEffectPhaseData::blockOf(ZynBattleData& user, ZynBattleData* hit, CharacterSkillInfo& skill,
                              const std::vector<BlockCallBack>& callBacks)
{
    OverlapSkillBlock block{.sortNumber = skill.data().overlapSkillSortNum,
                            .user = &user,
                            .skill = &skill,
                            .callBacks = callBacks};
    if (hit) block.targets.push_back({hit});
    return block;
}

void SkillEffectPhaseData::mAddOverlapSkill(ZynBattleData& user, ZynBattleData* hit,
                                            CharacterSkillInfo& skill,
                                            const std::vector<BlockCallBack>& callBacks)
{
    addBlock(overlapBlocks_, blockOf(user, hit, skill, callBacks));
}

void SkillEffectPhaseData::mAddExtensionEffectBlock(ZynBattleData& user, ZynBattleData* hit,
                                                    CharacterSkillInfo& skill,
                                                    const std::vector<BlockCallBack>& callBacks)
{
    addBlock(extensionBlocks_, blockOf(user, hit, skill, callBacks));
}

void SkillEffectPhaseData::mAddExtensionEffectBlock(const std::vector<Ref<Node>>& sprites)
{
    for (const Ref<Node>& sprite : sprites) {
        sprite->pauseActions();
        if (auto* player = engine::as<GXSSPlayerKemo>(sprite)) player->pause();
    }
    addBlock(extensionBlocks_, {.sprites = sprites});
}

void SkillEffectPhaseData::playNextOverlap()
{
    const OverlapSkillBlock block = std::move(overlapBlocks_.front());
    overlapBlocks_.pop_front();
    for (BlockCallBack callBack : block.callBacks)
        callBack(*block.user, *block.skill);
    gSetSkillAttackEffect(battle_, 0,
                          {.skill = block.skill,
                           .attackBody = block.user,
                           .targets = block.targets,
                           .contactPos = effectPoint(),
                           .overlaps = true},
                          *this, battle_.stage.mainLayer());
}

void SkillEffectPhaseData::playNextExtension()
{
    const OverlapSkillBlock block = std::move(extensionBlocks_.front());
    extensionBlocks_.pop_front();
    for (BlockCallBack callBack : block.callBacks)
        callBack(*block.user, *block.skill);
    if (block.user)
        gSetSkillAttackEffect(battle_, 0,
                              {.skill = block.skill,
                               .attackBody = block.user,
                               .targets = block.targets,
                               .contactPos = block.user->position()},
                              *this, battle_.stage.mainLayer());
    for (const Ref<Node>& sprite : block.sprites) {
        sprite->resumeActions();
        if (auto* player = engine::as<GXSSPlayerKemo>(sprite)) {
            player->play();
            mAddEffect(player);
        } else {
            mAddSprite(sprite);
        }
    }
}

} // namespace Zyn
