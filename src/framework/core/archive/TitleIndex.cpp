/*
 * Looks titles up in a hash table with open addressing, whose slots refer to the members by
 * number. The members must therefore outlive the index and keep their order.
 */
#include "framework/core/archive/TitleIndex.h"

#include <algorithm>
#include <bit>

namespace gorvanBase::Data {

// The table stays less than half full, so a search always meets an empty slot and ends: 3 members
// get 8 slots, 4 get 16.
TitleIndex::TitleIndex(std::span<const SegmentInfo> members)
    : members_(members), slots_(std::bit_ceil(2 * members.size() + 1))
{
    for (uint32_t i = 0; i < members.size(); ++i) {
        const std::string& title = members[i].title;
        if (title.empty()) continue;
        const TitleKey key(title);
        // For a repeated title slotOf() returns the slot in use, which is overwritten.
        slotOf(key) = {key.hash, i + 1};
        lengths_.set(std::min(title.size(), lengths_.size() - 1));
    }
}

TitleIndex::Slot& TitleIndex::slotOf(const TitleKey& key)
{
    const size_t mask = slots_.size() - 1;
    size_t at = key.hash & mask;
    while (slots_[at].member &&
           (slots_[at].hash != key.hash || members_[slots_[at].member - 1].title != key.name)) {
        at = (at + 1) & mask;
    }
    return slots_[at];
}

std::optional<uint32_t> TitleIndex::find(const TitleKey& key) const
{
    // An index made by default has no slots, and the mask in slotOf() would wrap.
    if (slots_.empty()) return std::nullopt;
    const uint32_t member = slotOf(key).member;
    return member ? std::optional(member - 1) : std::nullopt;
}

std::optional<uint32_t> TitleIndex::findBeginning(std::string_view name) const
{
    std::optional<uint32_t> longest;
    const size_t longestTitle = std::min(name.size(), kNtyMaxTitleLength + 1);
    for (size_t length = 1; length <= longestTitle; ++length) {
        // Spares hashing a beginning whose length no title has.
        if (!lengths_[length]) continue;
        if (const auto member = find(TitleKey(name.substr(0, length)))) longest = member;
    }
    return longest;
}

} // namespace gorvanBase::Data
