#include "framework/core/storage/GXStorage.h"

#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/core/archive/NtyPacker.h"
#include "framework/core/io/AssetManager.h"
#include "framework/core/io/BinaryStream.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace gorvanBase;

namespace {

/// Assets that hold their own names.
class Assets : public IO::AssetManager {
public:
    Assets() { setInstance(this); }
    ~Assets() override { setInstance(nullptr); }

    IO::StreamPtr open(const std::string& name) override
    {
        return exists(name) ? std::make_unique<IO::BinaryStream>(name) : nullptr;
    }
    bool exists(const std::string& name) override { return name.starts_with("asset"); }
    std::vector<std::string> list(const std::string&) override { return {}; }
};

class Storage : public testing::Test {
protected:
    void SetUp() override
    {
        IO::Directory::initialize(folder_ / "files");
        cache_ = IO::Directory::getCachePath() + "/";
        GXStorage::forgetAll();
    }

    TemporaryFolder folder_;
    std::string cache_;
    Assets assets_;
};

} // namespace

TEST_F(Storage, LooksOnlyWhereItIsTold)
{
    IO::File::write(cache_ + "cached", "c");
    IO::File::write(IO::Directory::getDocumentsPath() + "/document", "d");
    const struct {
        const char* name;
        uint32_t flags;
        bool found;
    } cases[] = {
        {"cached", GXStorage::kCache, true},
        {"cached", GXStorage::kAssets | GXStorage::kDocuments, false},
        {"document", GXStorage::kDocuments, true},
        {"document", GXStorage::kAnywhere, false},
        {"asset", GXStorage::kAssets, true},
        {"asset", GXStorage::kCache, false},
        {"asset", 0, false},
        {"", GXStorage::kAnywhere, false},
        {"/no/such/cached", GXStorage::kCache, true},
        {"/no/such/file", GXStorage::kCache, false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(GXStorage::exists(c.name, c.flags), c.found) << c.name;
        EXPECT_EQ(GXStorage::readToBuffer(c.name, c.flags).has_value(), c.found) << c.name;
    }
}

TEST_F(Storage, NoNameLeadsOutOfTheGamesFolders)
{
    IO::File::write(folder_ / "secret", "s");
    IO::File::write(cache_ + "cached", "c");
    EXPECT_EQ(GXStorage::readToBuffer(cache_ + "cached"), "c");
    for (const std::string& name :
         {folder_ / "secret", cache_ + "../../secret", std::string("../../secret"), std::string("/dev/zero")})
        EXPECT_FALSE(GXStorage::exists(name)) << name;

    // As the player may have named the folder.
    IO::Directory::initialize(cache_ + "../../files/");
    const std::string deep = IO::Directory::getCachePath() + "/deep/";
    std::filesystem::create_directory(deep);
    IO::File::write(deep + "file", "d");
    EXPECT_EQ(GXStorage::readToBuffer(deep + "file"), "d");
}

TEST_F(Storage, RemembersOnlyWhatItIsAskedToAndExactNames)
{
    IO::File::write(cache_ + "a", "a");
    IO::File::write(cache_ + "ab", "ab");
    EXPECT_TRUE(GXStorage::lookupFilePath("a", GXStorage::kCache | GXStorage::kRemember));
    EXPECT_TRUE(GXStorage::lookupFilePath("ab", GXStorage::kCache));
    std::filesystem::remove(cache_ + "a");
    std::filesystem::remove(cache_ + "ab");
    EXPECT_EQ(GXStorage::lookupFilePath("a", GXStorage::kDocuments), cache_ + "a");
    EXPECT_FALSE(GXStorage::lookupFilePath("ab", GXStorage::kCache));
    GXStorage::forget("a");
    EXPECT_FALSE(GXStorage::lookupFilePath("a", GXStorage::kCache));
}

TEST_F(Storage, AMountedArchiveReplacesWhatWasInstalled)
{
    EXPECT_EQ(GXStorage::lookupFilePath("asset.json"), "asset.json");
    EXPECT_EQ(GXStorage::readToBuffer("asset.json"), "asset.json");

    const Data::GX159::GorvanKey key("0123456789abcdefghijklmn");
    Data::NtyPacker packer(folder_ / "NEW.DAT", key);
    packer.add("asset.json", "newer");
    ASSERT_TRUE(packer.finish());
    util::GlobalNtyPool::initalize(&key);
    ASSERT_EQ(util::GlobalNtyPool::attach(folder_ / "NEW.DAT"), GX_OK);
    EXPECT_EQ(GXStorage::readToBuffer("asset.json"), "newer");
    EXPECT_EQ(IO::File::read(GXStorage::lookupFilePath("asset.json").value_or("")), "newer");
    EXPECT_EQ(GXStorage::readToBuffer("/no/such/asset.json"), "newer");

    util::GlobalNtyPool::detach("NEW.DAT");
    EXPECT_EQ(GXStorage::readToBuffer("asset.json"), "asset.json");
    util::GlobalNtyPool::terminate();
}
