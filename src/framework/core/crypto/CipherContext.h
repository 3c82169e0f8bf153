#pragma once

#include "framework/core/Result.h"

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>

namespace gorvanBase::Data::GX159 {

/// Round keys of the 16-byte block cipher, 16 bytes a round, for both directions.
struct Md159Schedule {
    static constexpr int kMaxRounds = 14;
    using RoundKeys = std::array<uint32_t, 4 * (kMaxRounds + 1)>;

    int rounds = 0;
    alignas(16) RoundKeys encrypt{};
    alignas(16) RoundKeys decrypt{};
};

/// Subkeys and substitution boxes of the 8-byte block cipher.
struct Md144Schedule {
    std::array<uint32_t, 18> subkeys{};
    std::array<std::array<uint32_t, 256>, 4> boxes{};
};

/// The byte stream cipher. It restarts after every 255 bytes from all but the last entry of its permutation;
/// the last one keeps what the block before left there.
struct Md40State {
    std::array<uint8_t, 256> permutation{};
    std::array<uint8_t, 256> keyed{};
    uint8_t i = 0;
    uint8_t j = 0;
    /// The last entry at the start of each block, as far as it is known. It repeats sooner or later.
    std::array<uint8_t, 256> lastEntries{};
    int knownBlocks = 0;
    int repeatsFrom = -1;
};

/// All cipher schedules of one key. A copy is a context of its own: users of the stream cipher, which changes
/// with every byte, each take one. The block ciphers only read, so they can share a context between threads.
struct CipherContext {
    CipherContext() = default;
    CipherContext(const CipherContext&) = default;
    CipherContext& operator=(const CipherContext&) = default;
    ~CipherContext(); // leaves no key in memory

    Md159Schedule md159;
    std::optional<Md144Schedule> md144;
    std::optional<Md40State> md40;
};

enum CipherMode : uint32_t {
    kWithMd40 = 0x40000000,
    kWithMd144 = 0x20000000,
    kWithAllCiphers = 0xe0000000,
};

inline constexpr GXResult kInvalidKeyLength = GX_failure(0x80000004);

/// Makes the context of a key of 4, 8, 16, 24 or 32 bytes; any other length gives kInvalidKeyLength.
GXResult GX_MD159_new(std::unique_ptr<CipherContext>& out, const void* key, size_t length, uint32_t mode);
std::unique_ptr<CipherContext> GX_MD159_duplicate_context(const CipherContext& context);

/// Each of these ciphers a whole buffer, block by block, and returns the number of blocks, or -1 when the
/// length isn't a number of whole blocks or the context lacks the cipher. `in` and `out` may be the same
/// buffer.
int64_t GX_MD159_encrypt_ex(const CipherContext& context, const void* in, void* out, size_t length);
int64_t GX_MD159_decrypt_ex(const CipherContext& context, const void* in, void* out, size_t length);
int64_t GX_MD144_encrypt_ex(const CipherContext& context, const void* in, void* out, size_t length);
int64_t GX_MD144_decrypt_ex(const CipherContext& context, const void* in, void* out, size_t length);

/// The stream cipher, the same in both directions, goes on where the last call ended. Returns the number of
/// bytes, or -1 when the context lacks the cipher.
int64_t GX_MD40_round_bytes(CipherContext& context, const void* in, void* out, size_t length);
void GX_MD40_reset(CipherContext& context);
/// Goes to any place of the stream.
void GX_MD40_seek(CipherContext& context, uint64_t position);

} // namespace gorvanBase::Data::GX159
