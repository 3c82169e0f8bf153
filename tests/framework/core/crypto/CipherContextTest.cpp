#include "framework/core/crypto/CipherContext.h"

#include "framework/core/crypto/GorvanKey.h"

#include <gtest/gtest.h>

#include <numeric>
#include <string>
#include <vector>

using namespace gorvanBase::Data::GX159;

namespace {

using Bytes = std::vector<uint8_t>;

Bytes fromHex(std::string_view hex)
{
    Bytes bytes;
    for (size_t i = 0; i < hex.size(); i += 2)
        bytes.push_back(uint8_t(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16)));
    return bytes;
}

Bytes counting(size_t length, uint8_t first = 0)
{
    Bytes bytes(length);
    std::iota(bytes.begin(), bytes.end(), first);
    return bytes;
}

GorvanKey keyOf(const Bytes& bytes)
{
    return GorvanKey(bytes.data(), bytes.size());
}

} // namespace

TEST(CipherContext, TakesFiveKeyLengths)
{
    for (size_t length = 0; length <= 40; ++length) {
        std::unique_ptr<CipherContext> context;
        const bool taken = length == 4 || length == 8 || length == 16 || length == 24 || length == 32;
        EXPECT_EQ(GX_MD159_new(context, counting(length).data(), length, kWithAllCiphers),
                  taken ? GX_OK : kInvalidKeyLength);
        EXPECT_EQ(context != nullptr, taken) << length;
    }
}

TEST(CipherContext, BlockCipherGivesThePublishedValues)
{
    const struct {
        size_t keyLength;
        const char* cipherText;
    } cases[] = {
        {16, "69c4e0d86a7b0430d8cdb78070b4c55a"},
        {24, "dda97ca4864cdfe06eaf70a0ec0d7191"},
        {32, "8ea2b7ca516745bfeafc49904b496089"},
    };
    const Bytes plain = fromHex("00112233445566778899aabbccddeeff");
    for (const auto& c : cases) {
        const GorvanKey key = keyOf(counting(c.keyLength));
        Bytes out(16);
        EXPECT_EQ(GX_MD159_encrypt_ex(*key.context(), plain.data(), out.data(), 16), 1);
        EXPECT_EQ(out, fromHex(c.cipherText));
    }
}

TEST(CipherContext, BlockCiphersUndoThemselvesInPlace)
{
    for (size_t keyLength : {4, 8, 16, 24, 32}) {
        const GorvanKey key = keyOf(counting(keyLength, 7));
        const Bytes plain = counting(16 * 21);
        Bytes bytes = plain;
        EXPECT_EQ(GX_MD159_encrypt_ex(*key.context(), bytes.data(), bytes.data(), bytes.size()), 21);
        EXPECT_NE(bytes, plain);
        EXPECT_EQ(GX_MD159_decrypt_ex(*key.context(), bytes.data(), bytes.data(), bytes.size()), 21);
        EXPECT_EQ(bytes, plain);

        EXPECT_EQ(GX_MD144_encrypt_ex(*key.context(), bytes.data(), bytes.data(), bytes.size()), 42);
        EXPECT_NE(bytes, plain);
        EXPECT_EQ(GX_MD144_decrypt_ex(*key.context(), bytes.data(), bytes.data(), bytes.size()), 42);
        EXPECT_EQ(bytes, plain);
    }
}

TEST(CipherContext, BlocksAreIndependentOfHowManyAreCipheredAtOnce)
{
    for (size_t keyLength : {4, 16, 32}) {
        const GorvanKey key = keyOf(counting(keyLength, 3));
        const Bytes plain = counting(16 * 11);
        Bytes together(plain.size()), apart(plain.size()), back(plain.size());
        GX_MD159_encrypt_ex(*key.context(), plain.data(), together.data(), plain.size());
        for (size_t at = 0; at < plain.size(); at += 16) {
            GX_MD159_encrypt_ex(*key.context(), &plain[at], &apart[at], 16);
            GX_MD159_decrypt_ex(*key.context(), &together[at], &back[at], 16);
        }
        EXPECT_EQ(together, apart);
        EXPECT_EQ(back, plain);
    }
}

TEST(CipherContext, RefusesBrokenBlocksAndMissingCiphers)
{
    const GorvanKey key = keyOf(counting(16));
    Bytes bytes(32);
    EXPECT_EQ(GX_MD159_encrypt_ex(*key.context(), bytes.data(), bytes.data(), 17), -1);
    EXPECT_EQ(GX_MD144_decrypt_ex(*key.context(), bytes.data(), bytes.data(), 12), -1);

    std::unique_ptr<CipherContext> streamOnly;
    ASSERT_EQ(GX_MD159_new(streamOnly, bytes.data(), 16, kWithMd40), GX_OK);
    EXPECT_EQ(GX_MD144_encrypt_ex(*streamOnly, bytes.data(), bytes.data(), 16), -1);
    EXPECT_EQ(GX_MD40_round_bytes(*streamOnly, bytes.data(), bytes.data(), 5), 5);
}

TEST(CipherContext, StreamCipherRestartsAfter255Bytes)
{
    GorvanKey key = keyOf(counting(16, 1));
    const Bytes zeros(4 * 255);
    Bytes stream(zeros.size());
    GX_MD40_round_bytes(*key.context(), zeros.data(), stream.data(), stream.size());

    // Only the last entry of the permutation differs between blocks, so they begin alike as a rule.
    EXPECT_EQ(Bytes(stream.begin() + 255, stream.begin() + 259),
              Bytes(stream.begin() + 510, stream.begin() + 514));
    EXPECT_NE(Bytes(stream.begin(), stream.begin() + 4), Bytes(stream.begin() + 4, stream.begin() + 8));
}

TEST(CipherContext, StreamCipherGoesToAnyPlace)
{
    for (uint8_t first = 0; first < 8; ++first) {
        GorvanKey key = keyOf(counting(24, first));
        const Bytes zeros(255 * 700 + 9);
        Bytes stream(zeros.size());
        GX_MD40_round_bytes(*key.context(), zeros.data(), stream.data(), stream.size());

        for (size_t at : {0, 1, 254, 255, 256, 510, 511, 5000, 255 * 256, 255 * 699 + 30}) {
            Bytes part(9);
            GX_MD40_seek(*key.context(), at);
            GX_MD40_round_bytes(*key.context(), zeros.data(), part.data(), part.size());
            EXPECT_EQ(part, Bytes(stream.begin() + at, stream.begin() + at + 9)) << at;
        }
    }
}

TEST(GorvanKey, CopiesHaveAStreamOfTheirOwn)
{
    GorvanKey key = keyOf(counting(8));
    GorvanKey copy = key;
    Bytes a(10), b(10);
    GX_MD40_round_bytes(*key.context(), a.data(), a.data(), a.size());
    GX_MD40_round_bytes(*copy.context(), b.data(), b.data(), b.size());
    EXPECT_EQ(a, b);
    EXPECT_FALSE(GorvanKey("a key of 20 letters").isUsable());
}
