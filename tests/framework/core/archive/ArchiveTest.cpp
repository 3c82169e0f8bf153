#include "framework/core/archive/BurstIndex.h"
#include "framework/core/archive/NtyPacker.h"
#include "framework/core/archive/NtyReader.h"
#include "framework/core/io/BinaryStream.h"
#include "framework/core/io/File.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace gorvanBase;
using namespace gorvanBase::Data;

namespace {

const GX159::GorvanKey kKey("0123456789abcdefghijklmn");

/// Bytes that can't be packed, the same for the same length.
std::string noise(size_t length)
{
    std::string bytes(length, '\0');
    uint32_t word = uint32_t(length) + 1;
    for (char& c : bytes)
        c = char((word = word * 1664525 + 1013904223) >> 24);
    return bytes;
}

class Archive : public testing::Test {
protected:
    void SetUp() override
    {
        folder_ = testing::TempDir() + "archive_" + std::to_string(getpid());
        std::filesystem::create_directories(folder_);
        path_ = folder_ + "/A.DAT";
    }
    void TearDown() override { std::filesystem::remove_all(folder_); }

    std::string content(const NtyReader& reader, std::string_view title)
    {
        const auto index = reader.findSegmentByTitle(title);
        IO::StreamPtr stream;
        std::string bytes;
        if (!index || reader.getContentStream(*index, kKey, stream) != GX_OK) return "missing";
        return IO::readToEnd(*stream, bytes) ? bytes : "unreadable";
    }

    std::string folder_, path_;
};

constexpr uint32_t kCiphers[] = {kPackPlain, kPackMd159, kPackMd40, kPackMd144};

} // namespace

TEST_F(Archive, MembersComeBackUnderEveryCipher)
{
    NtyPacker packer(path_, kKey);
    for (uint32_t cipher : kCiphers) {
        for (size_t length : {0, 1, 3, 4, 255, 4096, 70001}) {
            ASSERT_TRUE(
                packer.add(std::to_string(cipher) + "/" + std::to_string(length), noise(length), cipher));
        }
    }
    EXPECT_FALSE(std::filesystem::exists(path_));
    ASSERT_TRUE(packer.finish());

    EXPECT_EQ(NtyReader::checkNtyFileHeader(path_), GX_OK);
    const auto reader = NtyReader::fromFile(path_);
    ASSERT_TRUE(reader);
    EXPECT_EQ(reader->members().size(), 28u);
    EXPECT_EQ(reader->identifier().size(), kNtyIdentifierLength);
    for (uint32_t cipher : kCiphers) {
        for (size_t length : {0, 1, 3, 4, 255, 4096, 70001}) {
            const std::string title = std::to_string(cipher) + "/" + std::to_string(length);
            EXPECT_EQ(content(*reader, title), noise(length)) << title;
        }
    }
}

TEST_F(Archive, MemberStreamsSeekUnderEveryCipher)
{
    const std::string bytes = noise(20011);
    NtyPacker packer(path_, kKey);
    for (uint32_t cipher : kCiphers)
        packer.add(std::to_string(cipher), bytes, cipher);
    ASSERT_TRUE(packer.finish());
    const auto reader = NtyReader::fromFile(path_);

    for (size_t i = 0; i < std::size(kCiphers); ++i) {
        IO::StreamPtr stream;
        ASSERT_EQ(reader->getContentStream(i, kKey, stream), GX_OK);
        EXPECT_EQ(stream->getLength(), 20011);
        for (int64_t at : {31, 32, 255, 256, 19000, 510, 0, 12345}) {
            for (size_t length : {1, 100, 9000}) {
                std::string part(length, '\0');
                EXPECT_EQ(stream->seek(at, IO::kSeekBegin), at);
                part.resize(size_t(stream->read(part.data(), length)));
                EXPECT_EQ(part, bytes.substr(size_t(at), length)) << "cipher " << kCiphers[i] << " at " << at;
            }
        }
        char last[20];
        EXPECT_EQ(stream->seek(10, IO::kSeekEnd), 20001);
        EXPECT_EQ(stream->read(last, 0), 0);
        EXPECT_EQ(stream->read(last, sizeof last), 10);
        EXPECT_EQ(stream->read(last, sizeof last), 0);
    }
}

TEST_F(Archive, CompressesOnlyWhatGetsSmaller)
{
    NtyPacker packer(path_, kKey);
    packer.add("text", std::string(5000, 'a'));
    packer.add("noise", noise(5000));
    ASSERT_TRUE(packer.finish());
    const auto reader = NtyReader::fromFile(path_);
    EXPECT_TRUE(reader->members()[0].isCompressed());
    EXPECT_LT(reader->members()[0].storedSize, 100u);
    EXPECT_FALSE(reader->members()[1].isCompressed());
}

TEST_F(Archive, TitlesAreFoundWholeBeforeTheirBeginnings)
{
    NtyPacker packer(path_, kKey);
    for (const char* title : {"a.json", "a.json.bak", "b", "unit/1.png", "b"})
        packer.add(title, title);
    packer.add(std::string_view("ended", 6), "with the zero at its end");
    ASSERT_TRUE(packer.finish());
    const auto reader = NtyReader::fromFile(path_);
    const struct {
        const char* name;
        std::optional<uint32_t> member;
    } cases[] = {
        {"a.json", 0},     {"a.json.bak", 1}, {"a.json.old", 0}, {"b", 4},
        {"unit/1.pn", {}}, {"", {}},          {"A.JSON", {}},    {"ended", 5},
    };
    for (const auto& c : cases)
        EXPECT_EQ(reader->findSegmentByTitle(c.name), c.member) << c.name;
}

/// All of these share one hash when it's the algorithm's as its authors have published it, and those of one
/// length also at many other starts.
TEST(TitleKey, CanNotBeForeseen)
{
    const std::pair<const char*, const char*> kPairs[] = {{"costarring", "liquid"},
                                                          {"declinate", "macallums"},
                                                          {"tbdxatiq", "nakmvxxv"},
                                                          {"iybmlcor", "yqwhwtyt"}};
    for (const auto& [one, other] : kPairs)
        EXPECT_NE(TitleKey(one).hash, TitleKey(other).hash) << one;
}

TEST_F(Archive, RefusesWhatItCannotKeep)
{
    const GX159::GorvanKey none;
    EXPECT_FALSE(NtyPacker(path_, kKey).add("", "bytes"));
    EXPECT_FALSE(NtyPacker(path_, kKey).add(std::string(512, 't'), "bytes"));
    EXPECT_FALSE(NtyPacker(path_, none).add("title", "bytes"));
    EXPECT_TRUE(NtyPacker(path_, none).add("title", "bytes", kPackPlain));
    EXPECT_FALSE(NtyPacker(path_, kKey).finish());
    EXPECT_FALSE(NtyPacker(folder_ + "/no/such/folder", kKey).add("title", "bytes"));
    std::filesystem::create_directory(path_); // in its place
    NtyPacker packer(path_, kKey);
    EXPECT_TRUE(packer.add("title", "bytes"));
    EXPECT_FALSE(packer.finish());
    std::filesystem::remove(path_);
    EXPECT_TRUE(std::filesystem::is_empty(folder_));
}

TEST_F(Archive, TheBurstIndexGivesTheSameMembers)
{
    NtyPacker packer(path_, kKey);
    for (int i = 0; i < 300; ++i)
        packer.add("member " + std::to_string(i), noise(size_t(i)), kCiphers[i % 4]);
    ASSERT_TRUE(packer.finishWithIndex());

    const std::string index = *IO::File::read(path_ + ".vb");
    const auto walked = NtyReader::fromFile(path_);
    const auto indexed = NtyReader::fromFile(path_, index);
    EXPECT_FALSE(walked->wasOpenedByBurstIndex());
    ASSERT_TRUE(indexed->wasOpenedByBurstIndex());
    ASSERT_EQ(indexed->members().size(), 300u);
    for (size_t i = 0; i < 300; ++i) {
        const SegmentInfo &a = walked->members()[i], &b = indexed->members()[i];
        EXPECT_EQ(a.title, b.title);
        EXPECT_EQ(std::tie(a.memberFlags, a.cipherFlags, a.dataOffset, a.storedSize, a.padding, a.checksums),
                  std::tie(b.memberFlags, b.cipherFlags, b.dataOffset, b.storedSize, b.padding, b.checksums));
    }
    EXPECT_EQ(content(*indexed, "member 299"), noise(299));
}

TEST_F(Archive, AnIndexThatDoesNotFitIsIgnored)
{
    NtyPacker packer(path_, kKey), other(folder_ + "/B.DAT", kKey);
    for (const char* title : {"a", "b", "c"})
        packer.add(title, title);
    for (const char* title : {"x", "y"})
        other.add(title, title);
    ASSERT_TRUE(packer.finishWithIndex());
    ASSERT_TRUE(other.finishWithIndex());

    std::string damaged = *IO::File::read(path_ + ".vb");
    damaged[60] = char(damaged[60] + 1);
    for (const std::string& index :
         {*IO::File::read(folder_ + "/B.DAT.vb"), damaged, damaged.substr(0, 30)}) {
        const auto reader = NtyReader::fromFile(path_, index);
        ASSERT_TRUE(reader);
        EXPECT_FALSE(reader->wasOpenedByBurstIndex());
        EXPECT_EQ(reader->members().size(), 3u);
    }
}

TEST_F(Archive, CutAndBentFilesNeitherCrashNorHang)
{
    NtyPacker packer(path_, kKey);
    for (const char* title : {"first", "second", "third"})
        packer.add(title, noise(40), kPackMd159);
    ASSERT_TRUE(packer.finish());
    const std::string whole = *IO::File::read(path_);

    for (size_t length = 0; length < whole.size() - 16; ++length) {
        EXPECT_FALSE(NtyReader::fromStream(std::make_unique<IO::BinaryStream>(whole.substr(0, length))))
            << length;
    }
    for (size_t at = 0; at < whole.size(); ++at) {
        for (uint8_t change : {0x01, 0x80, 0xff}) {
            std::string bent = whole;
            bent[at] = char(bent[at] ^ change);
            const auto reader = NtyReader::fromStream(std::make_unique<IO::BinaryStream>(bent));
            for (size_t i = 0; reader && i < reader->members().size(); ++i) {
                IO::StreamPtr stream;
                std::string bytes;
                if (reader->getContentStream(i, kKey, stream) != GX_OK) continue;
                EXPECT_LE(size_t(stream->getLength()), whole.size());
                IO::readToEnd(*stream, bytes);
                EXPECT_LE(bytes.size(), whole.size());
            }
        }
    }
}

TEST_F(Archive, AChainThatLeadsBackIsRefused)
{
    NtyPacker packer(path_, kKey);
    packer.add("only", "bytes");
    ASSERT_TRUE(packer.finish());
    std::string bytes = *IO::File::read(path_);

    // The link behind the only directory leads to that directory.
    const size_t directory = size_t(uint8_t(bytes[6]) << 8 | uint8_t(bytes[7]));
    const size_t link = directory + 2 + 12 * size_t(uint8_t(bytes[directory + 1]));
    bytes.replace(link, 4, bytes.substr(4, 4));
    EXPECT_FALSE(NtyReader::fromStream(std::make_unique<IO::BinaryStream>(bytes)));
}
