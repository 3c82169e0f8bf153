#pragma once

#include "framework/core/archive/NtyFormat.h"
#include "framework/core/util/SecretHash.h"

#include <bitset>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

namespace gorvanBase::Data {

/// A name to look up with its hash, which is worked out once however many archives are asked.
struct TitleKey {
    explicit TitleKey(std::string_view name) : name(name), hash(uint32_t(secretHash(name))) {}

    std::string_view name;
    uint32_t hash = 0;
};

/// Finds members by title. Points to the members that it was made of.
class TitleIndex {
public:
    TitleIndex() = default;
    /// Of several members with one title the last one counts.
    explicit TitleIndex(std::span<const SegmentInfo> members);

    std::optional<uint32_t> find(const TitleKey& key) const;
    /// The longest title that the name begins with: "a.json" for "a.json.bak".
    std::optional<uint32_t> findBeginning(std::string_view name) const;

private:
    struct Slot {
        uint32_t hash = 0;
        uint32_t member = 0; // counted from 1; 0 is an empty slot
    };

    Slot& slotOf(const TitleKey& key);
    const Slot& slotOf(const TitleKey& key) const { return const_cast<TitleIndex*>(this)->slotOf(key); }

    std::span<const SegmentInfo> members_;
    std::vector<Slot> slots_; // a power of two, at most half full
    std::bitset<kNtyMaxTitleLength + 2> lengths_;
};

} // namespace gorvanBase::Data
