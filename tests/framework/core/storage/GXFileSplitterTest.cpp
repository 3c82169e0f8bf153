#include "framework/core/storage/GXFileSplitter.h"

#include "framework/core/codec/Checksum.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace gorvanBase;
using namespace gorvanBase::util;

namespace {

std::string bigEndian(uint64_t value, int bytes)
{
    std::string out;
    for (int shift = 8 * (bytes - 1); shift >= 0; shift -= 8)
        out.push_back(char(value >> shift));
    return out;
}

class FileSplitter : public testing::Test {
protected:
    void SetUp() override
    {
        IO::Directory::initialize(folder_ / "files");
        std::string index, sums, all;
        for (size_t i = 0; i < 12; ++i) {
            const std::string part(i * 1000, char('a' + i));
            IO::File::write(base_ + (i < 10 ? ".0" : ".") + std::to_string(i), part);
            all += part;
            sums += bigEndian(part.size(), 4) + bigEndian(GX_adler32(0, all.data(), all.size()), 4);
        }
        index = bigEndian(0, 4) + bigEndian(77, 8) + bigEndian(12, 4) + bigEndian(all.size(), 4) +
                bigEndian(GX_adler32(0, all.data(), all.size()), 4);
        IO::File::write(base_ + ".idx", index + sums);
        whole_ = all;
    }

    TemporaryFolder folder_;
    std::string base_ = folder_ / "FONT.DAT";
    std::string out_ = folder_ / "out";
    std::string whole_;
};

} // namespace

TEST_F(FileSplitter, PutsThePartsTogether)
{
    ASSERT_EQ(GXFileSplitter::combine(base_, out_, true), GX_OK);
    EXPECT_EQ(IO::File::read(out_), whole_);
    uint64_t serial = 0;
    EXPECT_EQ(GXFileSplitter::getStoredSerial(base_, serial), GX_OK);
    EXPECT_EQ(serial, 77u);
}

TEST_F(FileSplitter, AFailureLeavesNoFile)
{
    const auto expect = [&](GXResult result, bool check = true) {
        EXPECT_EQ(GXFileSplitter::combine(base_, out_, check), result);
        EXPECT_EQ(std::filesystem::exists(out_), result == GX_OK);
        EXPECT_FALSE(std::filesystem::exists(out_ + ".tmp"));
    };
    const std::string stamp = IO::Directory::getCachePath() + "/FONT.DAT.idx.erb";
    std::filesystem::create_directory(stamp); // so that the edition can't be told later
    expect(GXFileSplitter::kCannotCreate);
    std::filesystem::remove(stamp);
    IO::File::write(base_ + ".03", std::string(3000, 'x'));
    expect(GXFileSplitter::kPartWrong);
    std::filesystem::remove(base_ + ".11");
    expect(GXFileSplitter::kPartWrong, false);
    const std::string index = *IO::File::read(base_ + ".idx");
    IO::File::write(base_ + ".idx", index.substr(0, 50));
    expect(GX_FAILED);
    std::filesystem::remove(base_ + ".idx");
    expect(GXFileSplitter::kNoIndex);
}

TEST_F(FileSplitter, WithoutACheckOnlySizesCount)
{
    IO::File::write(base_ + ".03", std::string(3000, 'x'));
    EXPECT_EQ(GXFileSplitter::combine(base_, out_, false), GX_OK);
}
