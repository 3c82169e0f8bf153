#include "framework/core/crypto/CipherTables.h"
#include "framework/core/crypto/Schedules.h"

/// The 8-byte block cipher. A block is two big-endian halves that take turns in changing one another.
namespace gorvanBase::Data::GX159 {

namespace {

constexpr int kRounds = 16;

struct Block {
    uint32_t left = 0, right = 0;
};

uint32_t load(const uint8_t* p)
{
    return uint32_t(p[0]) << 24 | uint32_t(p[1]) << 16 | uint32_t(p[2]) << 8 | p[3];
}

void store(uint8_t* p, uint32_t word)
{
    for (int i = 0; i < 4; ++i)
        p[i] = uint8_t(word >> (24 - 8 * i));
}

uint32_t scramble(const Md144Schedule& schedule, uint32_t half)
{
    const auto& s = schedule.boxes;
    return ((s[0][half >> 24] + s[1][half >> 16 & 255]) ^ s[2][half >> 8 & 255]) + s[3][half & 255];
}

/// Decryption is the same with the subkeys taken from the end.
template <bool encrypt>
Block cipherBlock(const Md144Schedule& schedule, Block b)
{
    const auto subkey = [&](int i) { return schedule.subkeys[encrypt ? i : kRounds + 1 - i]; };
    for (int round = 0; round < kRounds; round += 2) {
        b.left ^= subkey(round);
        b.right ^= scramble(schedule, b.left) ^ subkey(round + 1);
        b.left ^= scramble(schedule, b.right);
    }
    return {b.right ^ subkey(kRounds + 1), b.left ^ subkey(kRounds)};
}

template <bool encrypt>
int64_t cipher(const CipherContext& context, const void* from, void* to, size_t length)
{
    if (length % 8 != 0 || !context.md144) return -1;
    const auto* in = static_cast<const uint8_t*>(from);
    auto* out = static_cast<uint8_t*>(to);
    for (size_t at = 0; at < length; at += 8) {
        const Block b = cipherBlock<encrypt>(*context.md144, {load(in + at), load(in + at + 4)});
        store(out + at, b.left);
        store(out + at + 4, b.right);
    }
    return int64_t(length / 8);
}

} // namespace

Md144Schedule md144Schedule(std::span<const uint8_t> key)
{
    Md144Schedule schedule{tables::kMd144Tables.subkeys, tables::kMd144Tables.boxes};
    size_t at = 0;
    for (auto& subkey : schedule.subkeys) {
        uint32_t word = 0;
        for (int i = 0; i < 4; ++i)
            word = word << 8 | key[at++ % key.size()];
        subkey ^= word;
    }

    // Each pair of words becomes the next cipher text of a chain that starts from zero.
    Block block;
    const auto fill = [&](auto& words) {
        for (size_t i = 0; i < words.size(); i += 2) {
            block = cipherBlock<true>(schedule, block);
            words[i] = block.left;
            words[i + 1] = block.right;
        }
    };
    fill(schedule.subkeys);
    for (auto& box : schedule.boxes)
        fill(box);
    return schedule;
}

int64_t GX_MD144_encrypt_ex(const CipherContext& context, const void* in, void* out, size_t length)
{
    return cipher<true>(context, in, out, length);
}

int64_t GX_MD144_decrypt_ex(const CipherContext& context, const void* in, void* out, size_t length)
{
    return cipher<false>(context, in, out, length);
}

} // namespace gorvanBase::Data::GX159
