// Which constraints come next: first a strength is drawn, then one of the constraints that are so strong.

#include "battle/kinds/Numbers.h"
#include "battle/modes/Constraints.h"
#include "battle/store/BattleRandom.h"
#include "quest/map/StageMapSoulPokerInfo.h"

#include <numeric>
#include <span>

namespace Zyn {
namespace {

constexpr int kStandbyCount = 5;

using Table = std::vector<BattleConstraintData>;
using Candidates = std::vector<const BattleConstraintData*>;
using Weighted = std::pair<int32_t, int32_t>; // a constraint's id and its weight

struct Levels {
    int32_t low = 1, high = 0;
};

/// Empty for a rank that the table doesn't have.
template <class T>
std::span<const T> rowOf(const StageMapSoulPokerInfo::ByRank<T>& table, int32_t rank)
{
    if (rank < 0 || std::cmp_greater_equal(rank, table.size())) return {};
    return table[static_cast<size_t>(rank)];
}

/// The index of a weight; -1 when none is above 0. The shares are summed as floats and can stay below 1: then
/// the highest draw is beyond them all, and brings the last one.
int getConstraintStrengthIndex(std::span<const int32_t> weights)
{
    const int32_t total = std::accumulate(weights.begin(), weights.end(), 0);
    const int32_t drawn = getRandom(1, total);
    float share = 0;
    int index = -1;
    for (size_t i = 0; i < weights.size(); ++i) {
        if (weights[i] <= 0) continue;
        index = static_cast<int>(i);
        share += asFloat(weights[i]) / asFloat(std::max(total, 1));
        if (asFloat(drawn) <= asFloat(total) * share) break;
    }
    return index;
}

/// No level at all for a strength without a threshold.
Levels getConstraintLvRange(const StageMapSoulPokerInfo& poker, int strength)
{
    const std::span<const int32_t> thresholds = rowOf(poker.constraintStrengthThresholds, poker.rank);
    if (strength < 0 || std::cmp_greater_equal(strength, thresholds.size())) return {};
    const auto index = static_cast<size_t>(strength);
    return {index == 0 ? 1 : thresholds[index - 1] + 1, thresholds[index]};
}

bool mayBeDealt(const BattleConstraintData& constraint, const Constraints& constraints)
{
    const bool standsBy = isOneOf(constraint.id, constraints.mStandbyConstraintIds);
    bool wasDealt = false, stillRuns = false;
    for (const BattleConstraintData& dealt : constraints.mActiveConstraints) {
        if (dealt.masterId != constraint.masterId) continue;
        wasDealt = true;
        stillRuns |= dealt.turn > 0;
    }
    if (constraint.onceOnly && (wasDealt || standsBy)) return false;
    return constraint.turn <= 0 || !(standsBy || (constraint.active && stillRuns));
}

Candidates getCanExecuteConstraintList(Levels levels, const Table& table, const Constraints& constraints)
{
    Candidates candidates;
    for (const BattleConstraintData& constraint : table)
        if (constraint.difficulty >= levels.low && constraint.difficulty <= levels.high &&
            mayBeDealt(constraint, constraints))
            candidates.push_back(&constraint);
    return candidates;
}

std::vector<Weighted> getCanExecuteConstraintWeightList(const Candidates& candidates,
                                                        std::span<const Weighted> weights)
{
    std::vector<Weighted> weighted;
    for (const BattleConstraintData* candidate : candidates)
        if (const auto found = std::ranges::find(weights, candidate->id, &Weighted::first);
            found != weights.end())
            weighted.push_back(*found);
    return weighted;
}

/// The last one when none has a weight; 0 when there is none.
int32_t getExecuteConstraintId(const std::vector<Weighted>& weighted)
{
    std::vector<int32_t> weights;
    for (const auto& [id, weight] : weighted)
        weights.push_back(weight);
    const int index = getConstraintStrengthIndex(weights);
    const int32_t id = index < 0 ? 0 : weighted[static_cast<size_t>(index)].first;
    if (id > 0) return id;
    return weighted.empty() ? 0 : weighted.back().first;
}

} // namespace

void Constraints::mSelectStundbyConstraintId()
{
    if (const StageMapSoulPokerInfo* poker = soulPoker()) mSelectStundbyRankConstraintId(*poker, poker->rank);
}

void Constraints::mSelectStundbyRankConstraintId(const StageMapSoulPokerInfo& poker, int32_t rank)
{
    mStandbyConstraintIds.clear();
    for (int i = 0; i < kStandbyCount; ++i) {
        const int strength = getConstraintStrengthIndex(rowOf(poker.constraintRankWeights, rank));
        const Candidates candidates =
            getCanExecuteConstraintList(getConstraintLvRange(poker, strength), poker.constraints, *this);
        mStandbyConstraintIds.push_back(getExecuteConstraintId(
            getCanExecuteConstraintWeightList(candidates, rowOf(poker.constraintWeights, rank))));
    }
}

BattleConstraintData Constraints::peekNext()
{
    if (static_cast<size_t>(mStandbyConstraintIndex) >= mStandbyConstraintIds.size())
        mStandbyConstraintIndex = 0;
    if (!soulPoker() || mStandbyConstraintIds.empty()) return {};

    const Table& table = soulPoker()->constraints;
    const int32_t id = mStandbyConstraintIds[static_cast<size_t>(mStandbyConstraintIndex)];
    const auto found = std::ranges::find(table, id, &BattleConstraintData::id);
    return found == table.end() ? BattleConstraintData() : *found;
}

BattleConstraintData Constraints::gGetExecuteConstraintData()
{
    BattleConstraintData next = peekNext();
    if (std::cmp_greater_equal(++mStandbyConstraintIndex, mStandbyConstraintIds.size())) {
        mSelectStundbyConstraintId();
        mStandbyConstraintIndex = 0;
    }
    return next;
}

} // namespace Zyn
