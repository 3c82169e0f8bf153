#include "battle/unit/StateData.h"

#include "battle/unit/UnitArea.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>

namespace Zyn {
namespace {

using Source = StateData::Source;
using kCombine = BattleStateData::kCombine;

/// Makes one power of several, in the precision of `Number`.
template <class Number>
class Combined {
public:
    explicit Combined(kCombine kind) : kind_(kind), value_(kind == kCombine::Product ? 1 : 0) {}

    void add(Number power)
    {
        switch (kind_) {
        case kCombine::Sum: value_ += power; break;
        case kCombine::Product: value_ *= power; break;
        case kCombine::Maximum: value_ = empty_ ? power : std::max(value_, power); break;
        case kCombine::Minimum: value_ = empty_ ? power : std::min(value_, power); break;
        }
        empty_ = false;
    }
    bool empty() const { return empty_; }
    Number value() const { return value_; }

private:
    kCombine kind_;
    Number value_;
    bool empty_ = true;
};

/// One factor is given as the share that it adds. Two states are worth a percent for every so much of the
/// giver's attack or hit points.
double worthOf(kBattleState state, const Source& source)
{
    if (state == kBattleState::SmashRangeTimes) return source.power + 1.0;
    if (!isOneOf(state, {kBattleState::SmashRangeByAttack, kBattleState::SmashRangeByMaxHp}))
        return source.power;
    if (!source.giver || source.power == 0) return 0;
    const int64_t value =
        state == kBattleState::SmashRangeByAttack ? source.giver->mGetAttack() : source.giver->mGetMaxHp();
    return static_cast<float>(toInteger(static_cast<float>(value) / source.power)) * 0.01f;
}

float powerOrDefault(const StateData& state, const Combined<float>& power, bool zeroIfNone)
{
    if (!power.empty()) return power.value();
    if (state.mIsStateFix()) return -1;
    return zeroIfNone ? 0 : power.value();
}

} // namespace

Source Source::of(const BattleSkillState& entry, ZynBattleData* giver)
{
    return {.turns = entry.addStateTurn,
            .giver = giver,
            .power = static_cast<float>(entry.addStateParam),
            .skillData = entry.skills.empty() ? nullptr : &entry.skills.front(),
            .cancelMask = entry.addStateSkillCancel,
            .overlap = entry.addStateOverlapFlag,
            .overwrite = entry.addStateOverwriteFlag};
}

void StateData::mAddSource(const Source& source)
{
    const auto isTwin = [&](const Source& old) {
        return (source.giver && old.giver == source.giver) || (source.skill && old.skill == source.skill);
    };
    if (source.overlap || std::ranges::none_of(sources, isTwin)) sources.push_back(source);
}

void StateData::mUpdateSource(Source& source, const Source& values)
{
    const uint32_t serial = source.serial;
    source = values;
    source.serial = serial;
}

void StateData::mCopySource(const StateData& other)
{
    // Two units that hand a state to and fro would double it each time.
    constexpr size_t kMostSources = 1000;
    for (const Source& source : other.sources) {
        if (sources.size() >= kMostSources) return;
        const auto isTwin = [&](const Source& old) {
            return (source.skill && old.skill == source.skill) ||
                   (source.skillData && old.skillData == source.skillData) ||
                   // Without a giver only the skills tell two leaders apart.
                   (old.giver == source.giver && (!source.skill || (source.giver && !source.skillData)));
        };
        if (source.overlap || std::ranges::none_of(sources, isTwin)) sources.push_back(source);
    }
}

void StateData::mSetTurn(int turns)
{
    for (Source& source : sources)
        source.turns = turns;
}

void StateData::mDecTurn()
{
    for (Source& source : sources) {
        if (source.turns <= 0) continue;
        --source.turns;
        if (definition_->countType == kCountType::UseOneByOne) return;
    }
}

int StateData::mGetTurnMax() const
{
    int most = kForEver;
    for (const Source& source : sources) {
        if (source.turns == kForEver) break;
        most = std::max(most, source.turns);
    }
    return most;
}

int StateData::mGetTurnMin() const
{
    int least = kForEver;
    for (const Source& source : sources)
        if (least == kForEver || source.turns < least) least = source.turns;
    return least;
}

double StateData::mGetTotalPower() const
{
    Combined<double> total(definition_->combine);
    for (const Source& source : sources) {
        if (!mActiveStateFromSource(source.giver)) continue;
        total.add(worthOf(id(), source));
    }
    return total.value();
}

float StateData::mGetStatePowerFromSingleUnit(const ZynBattleData* giver, bool zeroIfNone) const
{
    Combined<float> power(definition_->combine);
    for (const Source& source : sources)
        if (giver && source.giver == giver) power.add(static_cast<float>(worthOf(id(), source)));
    return powerOrDefault(*this, power, zeroIfNone);
}

float StateData::mGetStatePowerFromBattleUnit(const ZynBattleData* owner, const ZynBattleData* giver,
                                              bool zeroIfNone) const
{
    Combined<float> power(definition_->combine);
    for (const Source& source : sources)
        if (source.giver && (source.giver == owner || source.giver == giver)) power.add(source.power);
    return powerOrDefault(*this, power, zeroIfNone);
}

double StateData::mGetSinglePower(const ZynBattleData* giver) const
{
    const auto last = std::ranges::find(sources.rbegin(), sources.rend(), giver, &Source::giver);
    return last != sources.rend() ? last->power : 0;
}

double StateData::getTotalPowerFromDisableHushfallUnit() const
{
    if (!isOneOf(definition_->combine, {kCombine::Sum, kCombine::Product})) return 0;
    Combined<double> total(definition_->combine);
    for (const Source& source : sources)
        if (source.giver && source.giver->isActiveState(kBattleState::ResistsTimeStop))
            total.add(source.power);
    return total.empty() ? 0 : total.value();
}

bool StateData::mIsStateFix() const
{
    return isOneOf(id(), kFixedAttackStates) || isOneOf(id(), kFixedDefenceStates) ||
           id() == kBattleState::DefenceSet;
}

bool StateData::mIsContainSourse(const ZynBattleData* giver) const
{
    return std::ranges::find(sources, giver, &Source::giver) != sources.end();
}

bool StateData::mGetStateFromWorldVorn() const
{
    return std::ranges::any_of(sources, [](const Source& source) {
        return source.giver && source.giver->isActiveState(kBattleState::TimeStop);
    });
}

bool StateData::mActiveStateFromSource(const ZynBattleData* giver) const
{
    return !giver || !isOneOf(id(), kDelayStates) ||
           !giver->area.mGetActiveAreaState(kAreaState::CannotDelay);
}

bool StateData::mShowStateIcon() const
{
    return std::ranges::any_of(sources,
                               [&](const Source& source) { return mActiveStateFromSource(source.giver); });
}

kRelation StateData::mCalcRelationStrong(kRelation relation, const ZynBattleData* attacker) const
{
    if (!attacker || !isOneOf(id(), kOpenToElementsStates)) return relation;
    return !attacker->isActiveState(kBattleState::TimeStop) || mGetStateFromWorldVorn() ? kRelation::Strong
                                                                                        : relation;
}

// --- Area states

bool AreaStateData::mAddSource(const Source& grant)
{
    const auto old = std::ranges::find(sources, grant.giver, &Source::giver);
    if (!grant.giver || old == sources.end()) {
        mUpdateSource(sources.emplace_back(Source{.power = calcType == Multiply ? 1.0f : 0.0f}), grant);
        return true;
    }
    if (grant.refreshOnly ? old->locked : !grant.overwrite) return false;
    mUpdateSource(*old, grant);
    return true;
}

void AreaStateData::mUpdateSource(Source& source, const Source& grant) const
{
    const Source old = source;
    source = grant;
    source.turns += old.turns;
    source.locked = true;
    if (calcType == Subtract) source.power = old.power + grant.power / 100;
    if (calcType == Multiply) source.power = old.power * ((100 - grant.power) / 100);
}

void AreaStateData::mDecAllTurn()
{
    for (Source& source : sources)
        if (source.turns > 0) --source.turns;
}

float AreaStateData::mGetTotalPower() const
{
    if (calcType != Subtract && calcType != Multiply) return -1;
    Combined<float> total(calcType == Subtract ? kCombine::Sum : kCombine::Product);
    for (const Source& source : sources)
        if (source.power >= 0) total.add(source.power);
    return calcType == Subtract ? 1 - total.value() : total.value();
}

int AreaStateData::mGetMaxTurn() const
{
    return sources.empty() ? 0 : std::ranges::max(sources, {}, &Source::turns).turns;
}

bool AreaStateData::mExistSourse(const ZynBattleData* giver) const
{
    return std::ranges::find(sources, giver, &Source::giver) != sources.end();
}

bool AreaStateData::mCheckSourceLock(const ZynBattleData* giver) const
{
    const auto source = std::ranges::find(sources, giver, &Source::giver);
    return giver && source != sources.end() && source->locked;
}

bool AreaStateData::mUnlockSource(const ZynBattleData* giver)
{
    const auto source = std::ranges::find(sources, giver, &Source::giver);
    if (source == sources.end()) return false;
    source->locked = false;
    return true;
}

} // namespace Zyn
