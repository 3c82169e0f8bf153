#pragma once

#include <algorithm>
#include <cstdint>

/// The budget from which a team is put together, unit by unit.
class UserDeckCost {
public:
    explicit UserDeckCost(int32_t capacity) : capacity_(capacity) {}

    /// Spends that much. Nothing is ever given back.
    void used(int32_t amount) { used_ += std::max(amount, 0); }
    /// What is left; below 0 when too much was spent.
    int32_t reminder() const { return capacity_ - used_; }
    /// What the next unit may cost: half, so that others fit too, until little is left.
    int32_t budgetPerOne() const { return reminder() > kLittle ? reminder() / 2 : reminder(); }

private:
    static constexpr int32_t kLittle = 4;

    int32_t used_ = 0;
    int32_t capacity_;
};
