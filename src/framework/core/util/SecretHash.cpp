/*
 * Hashes a name eight bytes at a time, each step multiplying by a secret factor. The secrets are
 * drawn at the first call and stay for the run.
 */
#include "framework/core/util/SecretHash.h"

#include "framework/core/util/Random.h"

#include <cstring>

namespace gorvanBase {

namespace {

struct Secrets {
    uint64_t start = Random::secret64();
    // Odd, so never 0: a factor of 0 would make every hash 0.
    uint64_t factor = Random::secret64() | 1;
};

uint64_t eightLetters(const char* text)
{
    uint64_t letters = 0;
    std::memcpy(&letters, text, sizeof letters);
    return letters;
}

/// Both halves of the product, so that each letter changes also the lowest bits.
uint64_t mix(uint64_t a, uint64_t b)
{
    const unsigned __int128 product = static_cast<unsigned __int128>(a) * b;
    return static_cast<uint64_t>(product) ^ static_cast<uint64_t>(product >> 64);
}

} // namespace

uint64_t secretHash(std::string_view name)
{
    static const Secrets secrets;
    // The length counts too: an empty name and a single zero byte both have `letters` 0 and would
    // otherwise get one hash.
    uint64_t hash = secrets.start + name.size() * secrets.factor;
    if (name.size() < 8) {
        uint64_t letters = 0;
        for (const char letter : name)
            letters = letters << 8 | uint8_t(letter);
        return mix(hash ^ letters, secrets.factor);
    }
    // The last eight bytes may overlap those before: 20 letters are read at 0, 8 and 12, so
    // nothing past the name is touched.
    const char* end = name.data() + name.size() - 8;
    for (const char* next = name.data(); next < end; next += 8)
        hash = mix(hash ^ eightLetters(next), secrets.factor);
    return mix(hash ^ eightLetters(end), secrets.factor);
}

} // namespace gorvanBase
