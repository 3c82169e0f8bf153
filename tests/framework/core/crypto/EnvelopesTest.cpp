#include "framework/core/crypto/BefEnvelope.h"
#include "framework/core/crypto/JsonEnvelope.h"
#include "framework/core/crypto/RB159.h"

#include <gtest/gtest.h>

using namespace gorvanBase::Data;

namespace {
const GX159::GorvanKey kKey("0123456789abcdefghijklmn");
}

TEST(RB159, TextsComeBack)
{
    const RB159 codec(kKey);
    for (const std::string text : {"", "a", "sixteen letters.", "ゆうき と なかまたち"}) {
        const auto code = codec.encode(text);
        ASSERT_TRUE(code);
        EXPECT_EQ(code->find_first_of("+/="), std::string::npos);
        EXPECT_EQ(codec.decodeText(*code), text);
    }
}

TEST(RB159, AZeroFollowsEveryText)
{
    const RB159 codec(kKey);
    EXPECT_EQ(codec.encode("sixteen letters.")->size(), 44u);
    EXPECT_EQ(codec.decode(*codec.encode("")), std::string(16, '\0'));
}

TEST(RB159, GivesNothingWithoutAKeyOrACode)
{
    const GX159::GorvanKey none("a key of 20 letters!");
    EXPECT_FALSE(RB159(none).encode("text"));
    EXPECT_FALSE(RB159(none).decode(*RB159(kKey).encode("text")));
    EXPECT_FALSE(RB159(kKey).decode(""));
}

TEST(JsonEnvelope, IsOpenedWhereItSaysThatATextIsInside)
{
    const std::string start = R"({"data": ")" + *RB159(kKey).encode("text") + '"';
    for (const char* encoded : {"true", "1", "1.0", R"("1")", R"("true")"})
        EXPECT_EQ(JsonEnvelope::open(start + R"(, "encoded": )" + encoded + "}", kKey), "text") << encoded;
    for (const char* encoded : {"false", "0", R"("0")", R"("false")", "null"})
        EXPECT_EQ(JsonEnvelope::open(start + R"(, "encoded": )" + encoded + "}", kKey), std::nullopt)
            << encoded;
    EXPECT_EQ(JsonEnvelope::open(start + "}", kKey), std::nullopt);
}

TEST(BefEnvelope, ContentsComeBack)
{
    for (size_t length : {0, 1, 15, 16, 17, 5000}) {
        const std::string content(length, 'x');
        std::string envelope, back;
        ASSERT_EQ(BEF::BEF_int_encode(kKey, content, envelope), GX_OK);
        EXPECT_EQ(envelope.size(), 26 + (length + 15) / 16 * 16);
        EXPECT_EQ(envelope.substr(0, 4), std::string("\x1f\x8b\x08\x00", 4));
        ASSERT_EQ(BEF::BEF_int_decode(kKey, envelope, back), GX_OK);
        EXPECT_EQ(back, content);
    }
}

TEST(BefEnvelope, TellsWhatIsWrong)
{
    std::string good, out;
    BEF::BEF_int_encode(kKey, "ten bytes.", good);

    // An envelope whose inner header says something else.
    const auto withHeader = [&](size_t offset, char value) {
        std::string bent = good;
        GX_MD144_decrypt_ex(*kKey.context(), &bent[10], &bent[10], bent.size() - 10);
        bent[10 + offset] = value;
        GX_MD144_encrypt_ex(*kKey.context(), &bent[10], &bent[10], bent.size() - 10);
        return bent;
    };
    const struct {
        std::string envelope;
        GXResult result;
        const char* name;
    } cases[] = {
        {good, GX_OK, "BEF_RESULT_OK"},
        {"", BEF::kInvalidDataLength, "BEF_ERROR_INVALID_DATA_LENGTH"},
        {good.substr(0, 41), BEF::kInvalidDataLength, "BEF_ERROR_INVALID_DATA_LENGTH"},
        {withHeader(0, 2), BEF::kVersionInvalid, "BEF_ERROR_VERSION_INVALID"},
        {withHeader(3, 0), BEF::kInvalidHeader, "BEF_ERROR_INVALID_HEADER"},
        {withHeader(7, 0), BEF::kInvalidHeader, "BEF_ERROR_INVALID_HEADER"},
        {withHeader(8, 0), BEF::kChecksumIncorrect, "BEF_ERROR_CHECKSUM_INCORRECT"},
        {withHeader(12, 17), BEF::kContentTooLong, "UNKNOWN"},
        {withHeader(12, 0), BEF::kContentTooShort, "UNKNOWN"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(BEF::BEF_int_decode(kKey, c.envelope, out), c.result) << c.name;
        EXPECT_STREQ(BEF::BEF_result_to_string(c.result), c.name);
    }
    EXPECT_EQ(out, "ten bytes.");
}
