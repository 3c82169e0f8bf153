/*
 * Makes a keystream from a keyed permutation and XORs it over the bytes, so the same call
 * enciphers and deciphers. Each block of 255 bytes starts from the keyed permutation again, with
 * only the last entry carried over from the block before. A seek therefore needs just that entry,
 * from a table filled on demand, and a run through less than one block. The position stays in the
 * context, so successive calls continue the stream.
 */
#include "framework/core/crypto/CipherTables.h"
#include "framework/core/crypto/Schedules.h"

#include <algorithm>

/// The byte stream cipher.
namespace gorvanBase::Data::GX159 {

namespace {

// The index steps before it's used, so a block takes it from 1 to 255 without wrapping.
constexpr uint8_t kBlockLength = 255;

void restart(Md40State& state, uint8_t lastEntry)
{
    state.permutation = state.keyed;
    state.permutation[255] = lastEntry;
    state.i = state.j = 0;
}

/// Ciphers within one block; without `in` and `out` the bytes are only passed over.
void advance(Md40State& state, const uint8_t* in, uint8_t* out, size_t length)
{
    auto& s = state.permutation;
    uint8_t i = state.i, j = state.j;
    for (size_t n = 0; n < length; ++n) {
        const uint8_t a = s[++i];
        const uint8_t b = s[j = uint8_t(j + a)];
        s[i] = b;
        s[j] = a;
        if (out) out[n] = in[n] ^ s[uint8_t(a + b)];
    }
    state.i = i;
    state.j = j;
}

/// What the last entry of the permutation is when a block starts. It depends on nothing but its value one
/// block before, so the values run into a circle after at most 256 blocks.
uint8_t lastEntryOf(Md40State& state, uint64_t block)
{
    auto& known = state.lastEntries;
    if (state.knownBlocks == 0) known[state.knownBlocks++] = state.keyed[255];
    while (state.repeatsFrom < 0 && uint64_t(state.knownBlocks) <= block) {
        // Works on a copy, so the stream's own permutation and position stay as they are.
        Md40State scratch = state;
        restart(scratch, known[state.knownBlocks - 1]);
        advance(scratch, nullptr, nullptr, kBlockLength);
        const uint8_t next = scratch.permutation[255];
        const auto end = known.begin() + state.knownBlocks;
        const auto seen = std::find(known.begin(), end, next);
        if (seen != end) {
            state.repeatsFrom = int(seen - known.begin());
        } else {
            known[state.knownBlocks++] = next;
        }
    }
    if (block < uint64_t(state.knownBlocks)) return known[block];
    const uint64_t start = uint64_t(state.repeatsFrom);
    // With 7, 3, 9 known and 3 next, the circle starts at 1 and has 2 entries: block 5 gives 1 + 4
    // % 2 = 1, so 3.
    return known[start + (block - start) % (state.knownBlocks - start)];
}

} // namespace

Md40State md40State(std::span<const uint8_t> key)
{
    Md40State state;
    auto& s = state.permutation = tables::kMd40Permutation;
    uint8_t j = 0;
    for (size_t i = 0; i < s.size(); ++i) {
        // A short key repeats; an empty one would divide by zero.
        j = uint8_t(j + s[i] + key[i % key.size()] + tables::kMd40KeyingConstant);
        std::swap(s[i], s[j]);
    }
    state.keyed = s;
    return state;
}

int64_t GX_MD40_round_bytes(CipherContext& context, const void* from, void* to, size_t length)
{
    if (!context.md40) return -1;
    Md40State& state = *context.md40;
    const auto* in = static_cast<const uint8_t*>(from);
    auto* out = static_cast<uint8_t*>(to);
    for (size_t done = 0; done < length;) {
        // A full block restarts only when another byte comes. The entry is passed by value, before
        // the permutation is overwritten.
        if (state.i == kBlockLength) restart(state, state.permutation[255]);
        const size_t part = std::min<size_t>(length - done, kBlockLength - state.i);
        advance(state, in + done, out + done, part);
        done += part;
    }
    return int64_t(length);
}

void GX_MD40_reset(CipherContext& context)
{
    GX_MD40_seek(context, 0);
}

void GX_MD40_seek(CipherContext& context, uint64_t position)
{
    if (!context.md40) return;
    Md40State& state = *context.md40;
    restart(state, lastEntryOf(state, position / kBlockLength));
    advance(state, nullptr, nullptr, position % kBlockLength);
}

} // namespace gorvanBase::Data::GX159
