#include "framework/core/codec/Checksum.h"
#include "framework/core/codec/Compression.h"
#include "framework/core/codec/TextCodec.h"
#include "framework/core/codec/Utf8.h"
#include "framework/core/codec/m17n.h"
#include "framework/core/io/BinaryStream.h"

#include <gtest/gtest.h>

#include <random>

namespace gorvanBase {
namespace {

using Data::Compression::GzStreamDeflater;
using Data::Compression::GzStreamInflater;
using IO::BinaryStream;

TEST(Checksums, MatchThePublishedValues)
{
    EXPECT_EQ(GX_crc32(0, "123456789", 9), 0xCBF43926u);
    EXPECT_EQ(GX_crc32(GX_crc32(0, "1234", 4), "56789", 5), 0xCBF43926u);
    EXPECT_EQ(GX_crc16(0, "123456789", 9), 0x2189u);
    EXPECT_EQ(GX_adler32(1, "abc", 3), 0x024D0127u);
    EXPECT_EQ(GX_adler32(0, "abc", 3), 0x024A0126u);

    BinaryStream stream(std::string(20'000, 'x') + "end");
    EXPECT_EQ(GX_crc_from_stream(stream), GX_crc32(0, stream.bytes().data(), stream.bytes().size()));
    EXPECT_EQ(GX_crc_from_file("/nowhere"), 0u);
}

std::string randomBytes(size_t length)
{
    std::mt19937 random(7);
    std::string bytes(length, '\0');
    for (char& byte : bytes)
        byte = static_cast<char>(random());
    return bytes;
}

TEST(Compression, BringsBackWhatItPacked)
{
    const std::string kTexts[] = {"", "a", std::string(300'000, 'a'), randomBytes(100'000)};
    for (const std::string& text : kTexts) {
        BinaryStream plain(text), packed, unpacked;
        const auto result = GzStreamDeflater::deflate(plain, packed);
        ASSERT_TRUE(result);
        EXPECT_EQ(result->inputSize, static_cast<int64_t>(text.size()));
        EXPECT_EQ(result->outputSize, packed.getLength());
        EXPECT_EQ(result->inputChecksum, GX_adler32(0, text.data(), text.size()));
        EXPECT_EQ(result->outputChecksum, GX_adler32(0, packed.bytes().data(), packed.bytes().size()));

        packed.seek(0, IO::kSeekBegin);
        EXPECT_EQ(GzStreamInflater::inflate(packed, unpacked), result->inputSize);
        EXPECT_EQ(unpacked.bytes(), text);
    }
}

TEST(Compression, CutStreamYieldsItsBeginningAndBentOneNothing)
{
    const std::string text = randomBytes(100'000);
    BinaryStream plain(text), packed;
    ASSERT_TRUE(GzStreamDeflater::deflate(plain, packed));
    const std::string bytes = packed.takeBytes();

    BinaryStream cut(bytes.substr(0, 50'000)), beginning;
    const auto length = GzStreamInflater::inflate(cut, beginning);
    ASSERT_TRUE(length && *length > 40'000);
    EXPECT_TRUE(text.starts_with(beginning.bytes()));

    BinaryStream bent("not packed at all"), nothing;
    EXPECT_EQ(GzStreamInflater::inflate(bent, nothing), std::nullopt);
}

TEST(Base64, FitsFileNames)
{
    EXPECT_EQ(GX_rb64_encode("\xfb"), ".w__");
    EXPECT_EQ(GX_rb64_encode("\xff\xff\xff"), ",,,,");
    EXPECT_EQ(GX_rb64_encode("ab"), "YWI_");
    EXPECT_EQ(GX_rb64_encode(""), "");
    for (size_t length = 0; length < 9; ++length) {
        const std::string bytes = randomBytes(length);
        EXPECT_EQ(GX_rb64_decode(GX_rb64_encode(bytes)), bytes);
    }
}

TEST(Base64, ReadsWhatOthersWrote)
{
    struct Case {
        const char *text, *bytes;
    };
    const Case kCases[] = {
        {"+w==", "\xfb"}, {"YWJj\r\nYWI=\n", "abcab"}, {"YWJjYW", "abc"}, {"a_YWJj", "abc"}, {"YW-j", ""},
        {"abc", ""},
    };
    for (const Case& c : kCases)
        EXPECT_EQ(GX_rb64_decode(c.text), c.bytes) << c.text;
}

TEST(UrlEncoding, LeavesFewCharacters)
{
    EXPECT_EQ(Data::GXURLEncode::encode("a b"), "a%20b");
    EXPECT_EQ(Data::GXURLEncode::encode("aZ09~!*()'"), "aZ09~!*()'");
    EXPECT_EQ(Data::GXURLEncode::encode("-_.ゆ"), "%2d%5f%2e%e3%82%86");
}

TEST(Utf8, TheFirstBytesEndBetweenCharacters)
{
    const std::pair<size_t, const char*> kCases[] = {{0, ""},    {1, "a"},   {3, "a"},
                                                     {4, "aゆ"}, {6, "aゆ"}, {99, "aゆう"}};
    for (const auto& [bytes, text] : kCases)
        EXPECT_EQ(m17n::firstBytes("aゆう", bytes), text) << bytes;
}

TEST(CharacterTables, DecideWhatAPlayerMayEnter)
{
    using namespace m17n;
    struct Case {
        const char* text;
        std::initializer_list<int> tables;
        bool allowed;
    };
    const Case kCases[] = {
        {"Abc 12", {kRoman, kHalfWidthKatakana}, true},
        {"ﾕｳｷa", {kRoman, kHalfWidthKatakana}, true},
        {"ゆうき", {kRoman, kHalfWidthKatakana}, false},
        {"ゆうき勇気Ａ", {kKana}, true},
        {"乂", {kKana}, false},
        {"乂", {kKana, kRareKanji}, true},
        {"😁©", {kEmojiTable}, true},
        {"1⃣", {kEmojiTable}, true},
        {"1", {kEmojiTable}, false},
        {"\\", {kRoman}, false},
        {"", {kRoman}, false},
        {"a", {}, false},
        {"a", {kRoman, 99}, false},
        {"a\xff", {kRoman}, false},
        {"\xe3\x82", {kKana}, false},
    };
    for (const Case& c : kCases)
        EXPECT_EQ(isRangeInCharTables(c.text, c.tables), c.allowed) << c.text;

    EXPECT_FALSE(isRangeInCharTables("☃", {kUserTable})) << "not set yet";
    setUserCharaDataTable({U'☃'});
    EXPECT_TRUE(isRangeInCharTables("☃", {kUserTable}));
}

} // namespace
} // namespace gorvanBase
