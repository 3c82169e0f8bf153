#pragma once

#include "server/rules/Account.h"

#include <cstdint>
#include <vector>

namespace server {

/// A player's own box of units, which gets emptier with each draw. When it's filled again, other units are in
/// it.
struct GachaBox {
    struct Entry {
        const UnitKind* unit = nullptr;
        int64_t all = 0;
        int64_t taken = 0;
        int64_t left() const { return all - taken; }
    };
    std::vector<Entry> entries; ///< the rarest first
    int64_t refills = 0;

    int64_t size() const;
    int64_t left() const;
};

GachaBox loadBox(Account& account);
/// Takes one of these units out.
void takeFromBox(Account& account, const UnitKind& unit);
void refillBox(Account& account);

} // namespace server
