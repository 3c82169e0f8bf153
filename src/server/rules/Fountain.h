#pragma once

#include "server/rules/Account.h"

#include <cstdint>
#include <vector>

namespace server {

/// Frogs gather at the fountain of the first side map, one after another, as long as there is room. Coins let
/// them grow, and the larger a frog, the better what it brings.
struct Fountain {
    static constexpr size_t kRoom = 5;
    static constexpr int64_t kInterval = 3 * 60 * 60; ///< seconds from one frog to the next
    static constexpr int kFullyGrown = 4;

    /// When the first of the frogs set out; the others follow one interval after another.
    int64_t since = 0;
    std::vector<int> sizes; ///< from 1

    bool isFull() const { return sizes.size() == kRoom; }
    /// Lets those come that are due.
    void welcome(int64_t now);
    /// The oldest ones.
    void remove(size_t frogs);
    size_t countGrowing() const;
};

/// As it is now. A new player finds some frogs there.
Fountain loadFountain(Account& account);
void saveFountain(Account& account, const Fountain& fountain);

/// What the frogs bring, one entry for each of them.
std::vector<Reward> rewardsOf(const Tables& tables, const Fountain& fountain);
/// The event of the map, as its list and the fountain's screen read it.
Object describe(const Account& account, const Fountain& fountain);

} // namespace server
