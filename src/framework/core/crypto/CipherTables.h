#pragma once

#include <array>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <utility>

/// Every table that the game's ciphers and archives are free to choose, chosen once.
///
/// The game library, the packer of the content and the game server all read this file. Changing a value makes
/// every archive, database and server of the game unreadable to older builds.
namespace gorvanBase::Data::GX159::tables {

using ByteTable = std::array<uint8_t, 256>;

constexpr ByteTable inverse(const ByteTable& table)
{
    ByteTable result{};
    for (size_t i = 0; i < table.size(); ++i)
        result[table[i]] = uint8_t(i);
    return result;
}

/// A well mixed sequence of 64-bit words for tables that only have to look random.
class Words {
public:
    constexpr explicit Words(uint64_t seed) : state_(seed) {}

    constexpr uint64_t next()
    {
        uint64_t word = state_ += 0x9e3779b97f4a7c15;
        word = (word ^ word >> 30) * 0xbf58476d1ce4e5b9;
        word = (word ^ word >> 27) * 0x94d049bb133111eb;
        return word ^ word >> 31;
    }

private:
    uint64_t state_;
};

/// Doubling in the field of 256 elements in which the 16-byte block cipher mixes its columns.
constexpr uint8_t twice(uint8_t x)
{
    return uint8_t(x << 1 ^ (x & 0x80 ? 0x1b : 0));
}

/// The substitution pair of the 16-byte block cipher, applied one after the other: the inverse in the field
/// of 256 elements, then an affine map. Together they are the substitution that processors have in hardware.
constexpr ByteTable fieldInverse()
{
    ByteTable powers{};
    uint8_t power = 1;
    for (size_t i = 0; i < 255; ++i) {
        powers[i] = power;
        power = uint8_t(power ^ twice(power)); // times 3, which reaches every element but 0
    }
    ByteTable result{};
    for (size_t i = 0; i < 255; ++i)
        result[powers[i]] = powers[(255 - i) % 255];
    return result;
}

constexpr ByteTable affineMap()
{
    ByteTable result{};
    for (size_t i = 0; i < 256; ++i) {
        const auto x = uint8_t(i);
        result[i] = uint8_t(x ^ std::rotl(x, 1) ^ std::rotl(x, 2) ^ std::rotl(x, 3) ^ std::rotl(x, 4) ^ 0x63);
    }
    return result;
}

inline constexpr ByteTable kSubstitutionFirst = fieldInverse();
inline constexpr ByteTable kSubstitutionSecond = affineMap();

/// Where the key schedule of the 8-byte block cipher starts.
struct Md144Tables {
    std::array<uint32_t, 18> subkeys{};
    std::array<std::array<uint32_t, 256>, 4> boxes{};
};

constexpr Md144Tables md144Tables()
{
    Md144Tables tables;
    Words words(0x676f7276616e3134);
    for (auto& subkey : tables.subkeys)
        subkey = uint32_t(words.next() >> 32);
    for (auto& box : tables.boxes) {
        for (auto& word : box)
            word = uint32_t(words.next() >> 32);
    }
    return tables;
}

inline constexpr Md144Tables kMd144Tables = md144Tables();

/// The permutation that the byte stream cipher's keying starts from, and what it adds at each step.
constexpr ByteTable identity()
{
    ByteTable result{};
    for (size_t i = 0; i < 256; ++i)
        result[i] = uint8_t(i);
    return result;
}

inline constexpr ByteTable kMd40Permutation = identity();
inline constexpr uint8_t kMd40KeyingConstant = 0;

/// Where the random generator of each envelope starts.
inline constexpr std::array<uint32_t, 4> kEnvelopeSeed = {0x5bd1e995, 0x1b873593, 0xcc9e2d51, 0x38b34ae5};

/// The permutation under which archives keep the titles of their members. 0 stays 0, so that a stored title
/// still ends where a text ends.
constexpr ByteTable titlePermutation()
{
    ByteTable result = identity();
    Words words(0x676f7276616e4e54);
    for (size_t i = 255; i > 1; --i)
        std::swap(result[i], result[1 + words.next() % i]);
    return result;
}

} // namespace gorvanBase::Data::GX159::tables

namespace gorvanBase::Data {

inline constexpr GX159::tables::ByteTable NTY_A2E_TABLE = GX159::tables::titlePermutation();
inline constexpr GX159::tables::ByteTable NTY_E2A_TABLE = GX159::tables::inverse(NTY_A2E_TABLE);

} // namespace gorvanBase::Data
