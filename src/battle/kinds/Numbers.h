#pragma once

#include "framework/core/util/toInteger.h"

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <type_traits>

/// Whole division by a value from data: 0 where the processor would trap.
template <std::signed_integral Dividend, std::signed_integral Divisor>
constexpr std::common_type_t<Dividend, Divisor> quotient(Dividend dividend, Divisor divisor)
{
    if (divisor == 0) return 0;
    return divisor == -1 ? -dividend : dividend / divisor;
}

/// The precision in which a rule reckons is part of the rule.
constexpr float asFloat(auto number)
{
    return static_cast<float>(number);
}
constexpr double asDouble(auto number)
{
    return static_cast<double>(number);
}

/// What a rule's percentage is held against. A share times 100 can miss it: 0.3f * 100 is more than 30.
constexpr double percentOf(int64_t part, int64_t whole)
{
    return whole == 0 ? 0 : 100 * asDouble(part) / asDouble(whole);
}

/// Where the counts of kills, contacts and combos stop.
inline constexpr int kMostCounted = 99;
constexpr void countUp(int& count)
{
    if (count < kMostCounted) ++count;
}

/// The number that data files have for a kind.
template <class Kind>
requires std::is_enum_v<Kind>
constexpr int32_t numberOf(Kind kind)
{
    return static_cast<int32_t>(kind);
}

/// `isOneOf(skill.effectType, {kEffectType::Heal, kEffectType::FixedHeal})`
template <class Kind>
constexpr bool isOneOf(Kind kind, std::initializer_list<std::type_identity_t<Kind>> kinds)
{
    for (Kind other : kinds)
        if (other == kind) return true;
    return false;
}

/// The same for a set that has a name.
template <class Kind, class Set>
constexpr bool isOneOf(Kind kind, const Set& kinds)
{
    for (Kind other : kinds)
        if (other == kind) return true;
    return false;
}
