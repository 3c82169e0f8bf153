#include "framework/core/archive/TitleIndex.h"

#include "framework/core/util/Random.h"

#include <algorithm>
#include <array>
#include <bit>

namespace gorvanBase::Data {

namespace {

/// Another number for each byte, and others in each run: whoever makes an archive can't give its titles one
/// hash, and so one row of slots.
const std::array<uint32_t, 256>& secrets()
{
    static const std::array<uint32_t, 256> numbers = [] {
        std::array<uint32_t, 256> drawn{};
        Random::fillSecret(drawn.data(), sizeof drawn);
        return drawn;
    }();
    return numbers;
}

/// Goes byte by byte, so that the hashes of all beginnings of a name come along the way.
uint32_t addToHash(uint32_t hash, char c)
{
    return (hash ^ secrets()[uint8_t(c)]) * 16777619u;
}

/// Spreads the hash's upper bits into those that choose the slot.
constexpr size_t place(uint32_t hash)
{
    return hash ^ hash >> 15;
}

} // namespace

TitleKey::TitleKey(std::string_view text) : name(text)
{
    for (char c : name)
        hash = addToHash(hash, c);
}

TitleIndex::TitleIndex(std::span<const SegmentInfo> members)
    : members_(members), slots_(std::bit_ceil(2 * members.size() + 1))
{
    for (uint32_t i = 0; i < members.size(); ++i) {
        const std::string& title = members[i].title;
        if (title.empty()) continue;
        const TitleKey key(title);
        slotOf(key) = {key.hash, i + 1};
        lengths_.set(std::min(title.size(), lengths_.size() - 1));
    }
}

TitleIndex::Slot& TitleIndex::slotOf(const TitleKey& key)
{
    const size_t mask = slots_.size() - 1;
    size_t at = place(key.hash) & mask;
    while (slots_[at].member &&
           (slots_[at].hash != key.hash || members_[slots_[at].member - 1].title != key.name)) {
        at = (at + 1) & mask;
    }
    return slots_[at];
}

std::optional<uint32_t> TitleIndex::find(const TitleKey& key) const
{
    if (slots_.empty()) return std::nullopt;
    const uint32_t member = slotOf(key).member;
    return member ? std::optional(member - 1) : std::nullopt;
}

std::optional<uint32_t> TitleIndex::findBeginning(std::string_view name) const
{
    std::optional<uint32_t> longest;
    TitleKey beginning("");
    const size_t longestTitle = std::min(name.size(), kNtyMaxTitleLength + 1);
    for (size_t length = 1; length <= longestTitle; ++length) {
        beginning.hash = addToHash(beginning.hash, name[length - 1]);
        if (!lengths_[length]) continue;
        beginning.name = name.substr(0, length);
        if (const auto member = find(beginning)) longest = member;
    }
    return longest;
}

} // namespace gorvanBase::Data
