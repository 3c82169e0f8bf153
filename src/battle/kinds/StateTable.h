#pragma once

#include "battle/kinds/BattleState.h"

/// How a state behaves, whoever gives it.
struct BattleStateData {
    /// What counts its turns down.
    enum class kCountType : int32_t {};
    /// The moment at which it acts by itself.
    enum class kActionKind : int32_t {};
    /// How the powers of several sources make one.
    enum class kCombine : int32_t { Sum = 0, Product = 1, Maximum = 2, Minimum = 3 };
    /// A group of states that can be removed together.
    enum class kBattleStateType : int32_t {};

    kBattleState id{};
    kCountType countType{};
    kActionKind actionKind{};
    kCombine combine = kCombine::Sum;
    bool appliesAtOnce = false; ///< coming with a hit, it doesn't wait until the damage is settled
    bool secondFlag = false;
    kBattleStateType type{};
};

using kCountType = BattleStateData::kCountType;
using kActionKind = BattleStateData::kActionKind;
using kBattleStateType = BattleStateData::kBattleStateType;

/// Above every state's number.
constexpr int kStateLimit = 699;

/// The row of a state; for a number without one, the first row.
const BattleStateData& gGetBattleStateData(kBattleState state);
