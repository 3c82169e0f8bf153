#pragma once

#include <concepts>
#include <cstdint>
#include <limits>

/// The whole part of a number. What is too large stops at the ends of the type; what is no number is 0.
template <std::integral Integer = int64_t>
constexpr Integer toInteger(double number)
{
    using Limits = std::numeric_limits<Integer>;
    if (number != number) return 0;
    if (number <= static_cast<double>(Limits::min())) return Limits::min();
    if (number >= static_cast<double>(Limits::max())) return Limits::max();
    return static_cast<Integer>(number);
}
