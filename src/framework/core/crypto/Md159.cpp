#include "framework/core/crypto/CipherTables.h"
#include "framework/core/crypto/Schedules.h"

#include <cstring>

#ifdef __x86_64__
#include <immintrin.h>
#endif

/// The 16-byte block cipher. A block is four columns of four bytes; a column is held in a little-endian word,
/// so its first row is the lowest byte.
namespace gorvanBase::Data::GX159 {

namespace {

using tables::ByteTable;
using tables::twice;
using WordTable = std::array<uint32_t, 256>;

constexpr ByteTable substitution()
{
    ByteTable result{};
    for (size_t i = 0; i < 256; ++i) {
        result[i] = tables::kSubstitutionSecond[tables::kSubstitutionFirst[i]];
    }
    return result;
}

constexpr ByteTable kSubstitute = substitution();
constexpr ByteTable kRestore = tables::inverse(kSubstitute);

constexpr uint32_t column(uint8_t a, uint8_t b, uint8_t c, uint8_t d)
{
    return uint32_t(a) | uint32_t(b) << 8 | uint32_t(c) << 16 | uint32_t(d) << 24;
}

/// What a byte of the first row adds to its column when columns are mixed; other rows add the same, rotated.
constexpr uint32_t mixed(uint8_t x)
{
    return column(twice(x), x, x, uint8_t(x ^ twice(x)));
}

constexpr uint32_t unmixed(uint8_t x)
{
    const uint8_t x2 = twice(x), x4 = twice(x2), x8 = twice(x4);
    return column(x8 ^ x4 ^ x2, x8 ^ x, x8 ^ x4 ^ x, x8 ^ x2 ^ x);
}

template <uint32_t (*mix)(uint8_t)>
constexpr WordTable mixTable(const ByteTable& bytes)
{
    WordTable result{};
    for (size_t i = 0; i < 256; ++i)
        result[i] = mix(bytes[i]);
    return result;
}

constexpr WordTable kMix = mixTable<mixed>(kSubstitute);
constexpr WordTable kUnmix = mixTable<unmixed>(kRestore);

constexpr uint8_t row(uint32_t word, int r)
{
    return uint8_t(word >> 8 * r);
}

uint32_t substituteColumn(uint32_t word)
{
    return column(kSubstitute[row(word, 0)], kSubstitute[row(word, 1)], kSubstitute[row(word, 2)],
                  kSubstitute[row(word, 3)]);
}

uint32_t unmixColumn(uint32_t word)
{
    return unmixed(row(word, 0)) ^ std::rotl(unmixed(row(word, 1)), 8) ^
           std::rotl(unmixed(row(word, 2)), 16) ^ std::rotl(unmixed(row(word, 3)), 24);
}

/// One block. `step` is how many columns further each lower row is taken from: rows shift one way to encrypt
/// (1) and the other way to decrypt (3).
template <int step>
void cipherBlock(const uint32_t* keys, int rounds, const WordTable& mix, const ByteTable& last,
                 const uint8_t* in, uint8_t* out)
{
    uint32_t s[4], t[4];
    std::memcpy(s, in, 16);
    for (int c = 0; c < 4; ++c)
        s[c] ^= keys[c];
    for (int round = 1; round < rounds; ++round) {
        for (int c = 0; c < 4; ++c) {
            t[c] = mix[row(s[c], 0)] ^ std::rotl(mix[row(s[(c + step) % 4], 1)], 8) ^
                   std::rotl(mix[row(s[(c + 2 * step) % 4], 2)], 16) ^
                   std::rotl(mix[row(s[(c + 3 * step) % 4], 3)], 24) ^ keys[4 * round + c];
        }
        std::memcpy(s, t, 16);
    }
    for (int c = 0; c < 4; ++c) {
        t[c] = column(last[row(s[c], 0)], last[row(s[(c + step) % 4], 1)],
                      last[row(s[(c + 2 * step) % 4], 2)], last[row(s[(c + 3 * step) % 4], 3)]) ^
               keys[4 * rounds + c];
    }
    std::memcpy(out, t, 16);
}

#ifdef __x86_64__
constexpr size_t kLanes = 8;

/// The same cipher in the processor's own instructions, eight blocks at a time to keep its pipeline full.
/// Returns how many blocks it did; the few that are left go the other way.
template <bool encrypt>
[[gnu::target("aes")]] size_t cipherInHardware(const Md159Schedule& schedule, const uint8_t* in, uint8_t* out,
                                               size_t blocks)
{
    const auto* keys =
        reinterpret_cast<const __m128i*>((encrypt ? schedule.encrypt : schedule.decrypt).data());
    size_t done = 0;
    for (; blocks - done >= kLanes; done += kLanes) {
        __m128i s[kLanes];
        for (size_t n = 0; n < kLanes; ++n) {
            s[n] = _mm_xor_si128(_mm_loadu_si128(reinterpret_cast<const __m128i*>(in) + done + n), keys[0]);
        }
        for (int round = 1; round < schedule.rounds; ++round) {
            for (size_t n = 0; n < kLanes; ++n) {
                s[n] = encrypt ? _mm_aesenc_si128(s[n], keys[round]) : _mm_aesdec_si128(s[n], keys[round]);
            }
        }
        const __m128i last = keys[schedule.rounds];
        for (size_t n = 0; n < kLanes; ++n) {
            s[n] = encrypt ? _mm_aesenclast_si128(s[n], last) : _mm_aesdeclast_si128(s[n], last);
            _mm_storeu_si128(reinterpret_cast<__m128i*>(out) + done + n, s[n]);
        }
    }
    return done;
}

const bool kHasHardware = __builtin_cpu_supports("aes");
#endif

template <bool encrypt>
int64_t cipher(const Md159Schedule& schedule, const void* from, void* to, size_t length)
{
    if (length % 16 != 0 || schedule.rounds == 0) return -1;
    const auto* in = static_cast<const uint8_t*>(from);
    auto* out = static_cast<uint8_t*>(to);
    const size_t blocks = length / 16;
    size_t b = 0;
#ifdef __x86_64__
    if (kHasHardware) b = cipherInHardware<encrypt>(schedule, in, out, blocks);
#endif
    for (; b < blocks; ++b) {
        if constexpr (encrypt) {
            cipherBlock<1>(schedule.encrypt.data(), schedule.rounds, kMix, kSubstitute, in + 16 * b,
                           out + 16 * b);
        } else {
            cipherBlock<3>(schedule.decrypt.data(), schedule.rounds, kUnmix, kRestore, in + 16 * b,
                           out + 16 * b);
        }
    }
    return int64_t(blocks);
}

} // namespace

int md159Rounds(size_t keyLength)
{
    switch (keyLength) {
    case 4: return 4;
    case 8: return 8;
    case 16: return 10;
    case 24: return 12;
    case 32: return 14;
    default: return 0;
    }
}

Md159Schedule md159Schedule(std::span<const uint8_t> key, int rounds)
{
    Md159Schedule schedule;
    schedule.rounds = rounds;
    const int keyWords = int(key.size() / 4);
    const int words = 4 * (rounds + 1);

    auto& keys = schedule.encrypt;
    std::memcpy(keys.data(), key.data(), key.size());
    uint8_t roundConstant = 1;
    for (int i = keyWords; i < words; ++i) {
        uint32_t word = keys[i - 1];
        if (i % keyWords == 0) {
            word = substituteColumn(std::rotr(word, 8)) ^ roundConstant;
            roundConstant = twice(roundConstant);
        } else if (keyWords > 6 && i % keyWords == 4) {
            word = substituteColumn(word);
        }
        keys[i] = keys[i - keyWords] ^ word;
    }

    // Decryption takes the rounds backwards. It mixes columns before it adds the key, so the key is unmixed
    // too.
    for (int i = 0; i < words; ++i) {
        const int round = rounds - i / 4;
        const uint32_t word = keys[4 * round + i % 4];
        schedule.decrypt[i] = round == 0 || round == rounds ? word : unmixColumn(word);
    }
    return schedule;
}

int64_t GX_MD159_encrypt_ex(const CipherContext& context, const void* in, void* out, size_t length)
{
    return cipher<true>(context.md159, in, out, length);
}

int64_t GX_MD159_decrypt_ex(const CipherContext& context, const void* in, void* out, size_t length)
{
    return cipher<false>(context.md159, in, out, length);
}

} // namespace gorvanBase::Data::GX159
