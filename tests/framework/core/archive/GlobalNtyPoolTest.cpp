#include "framework/core/archive/GlobalNtyPool.h"

#include "framework/core/archive/NtyCacheManager.h"
#include "framework/core/archive/NtyPacker.h"
#include "framework/core/archive/PatchIndex.h"
#include "framework/core/codec/BigEndian.h"
#include "framework/core/codec/Checksum.h"
#include "framework/core/io/BinaryStream.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/storage/GXStorage.h"
#include "tests/support/MemoryAssets.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <sys/resource.h>
#include <thread>
#include <zlib.h>

using namespace gorvanBase;
using namespace gorvanBase::util;
using Pool = GlobalNtyPool;

namespace {

const Data::GX159::GorvanKey kKey("0123456789abcdefghijklmn");

using Members = std::map<std::string, std::string>;

class Listener : public GNPAsyncOperationEventListener {
public:
    void globalNtyPoolAsyncEvent(GNP_ASYNC_OPERATION_EVENT event, const GNPAsyncResult* result) override
    {
        const std::lock_guard lock(mutex_);
        heard_ += std::to_string(event) +
                  (result ? ":" + result->name.substr(result->name.rfind('/') + 1) : "") + " ";
        Pool::isAttached("GOOD.DAT"); // others must wait for the answer, the listener mustn't
        finished_ = event == kGNPFinished;
        changed_.notify_all();
    }

    std::string waitForEnd()
    {
        std::unique_lock lock(mutex_);
        changed_.wait(lock, [&] { return finished_; });
        return heard_;
    }

private:
    std::mutex mutex_;
    std::condition_variable changed_;
    std::string heard_;
    bool finished_ = false;
};

class ArchivePool : public testing::Test {
protected:
    void SetUp() override
    {
        ASSERT_TRUE(IO::Directory::initialize(folder_ / "files"));
        ASSERT_EQ(Pool::initalize(&kKey), GX_OK);
    }
    void TearDown() override { Pool::terminate(); }

    std::string pack(const std::string& name, const Members& members, uint32_t flags = Data::kPackDefault)
    {
        Data::NtyPacker packer(folder_ / name, kKey);
        for (const auto& [title, bytes] : members)
            packer.add(title, bytes, flags);
        EXPECT_TRUE(packer.finish());
        return folder_ / name;
    }

    static std::string read(const std::string& name)
    {
        return GXStorage::readToBuffer(name).value_or("missing");
    }
    static std::string readFile(const std::string& name)
    {
        const auto path = GXStorage::lookupFilePath(name);
        return path ? IO::File::read(*path).value_or("unreadable") : "missing";
    }

    TemporaryFolder folder_;
};

} // namespace

TEST_F(ArchivePool, FindsAssetsInMountOrder)
{
    ASSERT_EQ(Pool::attach(pack("BOOT.DAT", {{"a", "boot a"}, {"b", "boot b"}})), GX_OK);
    ASSERT_EQ(Pool::attach(pack("DATA.DAT", {{"b", "data b"}, {"c.json", std::string(9000, 'c')}})), GX_OK);

    EXPECT_EQ(read("a"), "boot a");
    EXPECT_EQ(read("b"), "boot b");
    EXPECT_EQ(read("c.json"), std::string(9000, 'c'));
    EXPECT_EQ(read("c.json.old"), std::string(9000, 'c'));
    EXPECT_EQ(read("NTY://DATA.DAT/b"), "data b");
    EXPECT_EQ(read("NTY://DATA.DAT/a"), "missing");
    EXPECT_EQ(read("NTY://OTHER.DAT/b"), "missing");
    EXPECT_EQ(readFile("NTY://DATA.DAT/b"), "data b");
    EXPECT_EQ(readFile("b"), "boot b") << "each has a file of its own";
    EXPECT_TRUE(Pool::isContainsName("NTY://BOOT.DAT/a"));
    EXPECT_FALSE(GXStorage::exists("NTY://DATA.DAT/a"));
    EXPECT_EQ(read("C.json"), "missing");

    EXPECT_TRUE(Pool::isAttached("BOOT"));
    EXPECT_FALSE(Pool::isAttached("OOT.DAT"));
    GNP::NtyAPU place;
    ASSERT_EQ(Pool::lookupReadablePath("c.json", place), GX_OK);
    EXPECT_EQ(place.createApu(), "NTY://DATA.DAT/c.json");
    ASSERT_EQ(Pool::lookupReadablePath("NTY://DATA.DAT/b", place), GX_OK);
    EXPECT_EQ(place.createApu(), "NTY://DATA.DAT/b");
    EXPECT_EQ(Pool::lookupReadablePath("NTY://DATA.DAT/a", place), Pool::kNotInVolume);
    EXPECT_EQ(Pool::lookupReadablePath("NTY://OTHER.DAT/a", place), Pool::kNotMounted);
    std::shared_ptr<const GNP::NtyManager> volume;
    ASSERT_EQ(Pool::getNetyByName("DATA", volume), GX_OK);
    EXPECT_EQ(volume->name(), "DATA.DAT");
}

TEST_F(ArchivePool, TheWrongVolumeIsNeverTakenForOneWithALongerName)
{
    Pool::attach(pack("A.DAT.old", {{"a", "old"}}));
    Pool::attach(pack("A.DAT", {{"b", "new"}}));
    EXPECT_EQ(Pool::remove("A.DAT"), GX_OK);
    EXPECT_TRUE(std::filesystem::exists(folder_ / "A.DAT.old"));
    EXPECT_FALSE(std::filesystem::exists(folder_ / "A.DAT"));
    EXPECT_EQ(read("a"), "old");
    EXPECT_EQ(read("b"), "missing");
}

TEST_F(ArchivePool, AMountedFileIsMountedOnce)
{
    const std::string path = pack("A.DAT", {{"a", "a"}});
    EXPECT_EQ(Pool::attach(path), GX_OK);
    EXPECT_EQ(Pool::attach(path), GX_OK);
    EXPECT_EQ(Pool::detach("A.DAT"), GX_OK);
    EXPECT_EQ(Pool::detach("A.DAT"), Pool::kNotMounted);
}

TEST_F(ArchivePool, QueuedVolumesAreMountedInTurnAndFailuresReported)
{
    IO::File::write(folder_ / "BROKEN.DAT", "no archive at all, but long enough to be looked at");
    for (const char* name : {"BROKEN.DAT", "NONE.DAT"})
        Pool::attach(folder_ / name, nullptr, Pool::kAttachQueued);
    const std::string good = pack("GOOD.DAT", {{"a", "good"}});
    Pool::attach(good, nullptr, Pool::kAttachQueued);
    Pool::addPatchNTY("GOOD.DAT", pack("PATCH", {{"a", "patched"}}), 5, Pool::kAttachQueued);
    EXPECT_EQ(Pool::getAttachQueueCount(), 4u);
    EXPECT_FALSE(Pool::isAttached("GOOD.DAT"));

    Listener listener;
    ASSERT_EQ(Pool::attachAll(&listener), GX_OK);
    EXPECT_TRUE(Pool::isAttached("GOOD.DAT")); // waits
    EXPECT_EQ(listener.waitForEnd(), "1 4:BROKEN.DAT 4:NONE.DAT 3:GOOD.DAT 3:PATCH 2 ");
    EXPECT_FALSE(Pool::isAttached("BROKEN.DAT"));
    EXPECT_EQ(read("a"), "patched");

    Listener silent;
    EXPECT_EQ(Pool::attachAll(&silent), GX_OK);
    EXPECT_EQ(Pool::getAttachQueueCount(), 0u);
}

TEST_F(ArchivePool, WhoQueuesWhileAnotherMountsHearsOfTheirOwn)
{
    struct Interrupted : Listener {
        void globalNtyPoolAsyncEvent(GNP_ASYNC_OPERATION_EVENT event, const GNPAsyncResult* result) override
        {
            if (event == kGNPStarted) Pool::attach(others, nullptr, Pool::kAttachQueued);
            Listener::globalNtyPoolAsyncEvent(event, result);
        }
        std::string others;
    } first;
    first.others = pack("B.DAT", {{"b", "b"}});
    Pool::attach(pack("A.DAT", {{"a", "a"}}), nullptr, Pool::kAttachQueued);
    ASSERT_EQ(Pool::attachAll(&first), GX_OK);
    ASSERT_EQ(first.waitForEnd(), "1 3:A.DAT 2 ");

    Listener second;
    ASSERT_EQ(Pool::attachAll(&second), GX_OK);
    EXPECT_EQ(second.waitForEnd(), "1 3:B.DAT 2 ");
}

TEST_F(ArchivePool, AVolumeInPartsIsPutTogetherOnceForEachEdition)
{
    MemoryAssets assets({});
    const auto install = [&](uint64_t edition) {
        const std::string bytes = *IO::File::read(pack("WHOLE", {{"edition", std::to_string(edition)}}));
        std::string index;
        for (const auto& [value, length] : {std::pair<uint64_t, int>{0, 4}, {edition, 8}, {1, 4}})
            Data::appendBigEndian(index, value, length);
        for (int i = 0; i < 2; ++i) { // the whole and its only part
            Data::appendBigEndian(index, bytes.size(), 4);
            Data::appendBigEndian(index, GX_adler32(0, bytes.data(), bytes.size()), 4);
        }
        assets.add("SPLIT.DAT.idx", index);
        assets.add("SPLIT.DAT.00", bytes);
    };
    const auto mounted = [] {
        EXPECT_EQ(Pool::attach("SPLIT.DAT"), GX_OK);
        const std::string edition = read("edition");
        Pool::detach("SPLIT.DAT");
        return edition;
    };
    install(1);
    EXPECT_EQ(mounted(), "1");
    assets.add("SPLIT.DAT.00", "nobody reads it again");
    EXPECT_EQ(mounted(), "1");
    install(2);
    EXPECT_EQ(mounted(), "2");
}

TEST_F(ArchivePool, PatchesReplaceMembersAlsoAfterARestart)
{
    const std::string base = pack("BASE.DAT", {{"a", "old a"}, {"b", "old b"}});
    ASSERT_EQ(Pool::attach(base), GX_OK);
    EXPECT_EQ(readFile("a"), "old a");
    const std::string old = GXStorage::lookupFilePath("a").value();

    ASSERT_EQ(Pool::addPatchNTY("BASE.DAT", pack("P1", {{"a", "first"}, {"b", "first"}}), 1), GX_OK);
    EXPECT_FALSE(std::filesystem::exists(old));
    ASSERT_EQ(Pool::addPatchNTY("BASE.DAT", pack("P2", {{"a", "second"}}), 2), GX_OK);
    ASSERT_EQ(Pool::addPatchNTY("BASE.DAT", folder_ / "P1", 1), GX_OK);
    EXPECT_EQ(Pool::addPatchNTY("NONE.DAT", folder_ / "P1", 1), Pool::kNotMounted);

    for (int start = 0; start < 2; ++start) {
        EXPECT_EQ(readFile("a"), "second");
        EXPECT_EQ(read("a"), "second");
        EXPECT_EQ(read("b"), "first");
        uint64_t last = 0;
        EXPECT_EQ(Pool::getLastPatchId("BASE.DAT", last), GX_OK);
        EXPECT_EQ(last, 2u);
        Pool::terminate();
        Pool::initalize(&kKey);
        Pool::attach(base);
    }
    EXPECT_TRUE(std::filesystem::exists(base + ".Gemfile/72057594037927936.assets"));
    Pool::remove("BASE.DAT");
    EXPECT_FALSE(std::filesystem::exists(base + ".Gemfile"));
    EXPECT_FALSE(std::filesystem::exists(base + ".yml"));
}

TEST_F(ArchivePool, MembersThatShareACacheFileNameStayApart)
{
    Members members;
    for (int i = 100; i < 200; ++i)
        members["unit/" + std::to_string(i) + "/icon.png"] = "icon " + std::to_string(i);
    Pool::attach(pack("UNITS.DAT", members));
    for (const auto& [name, bytes] : members)
        EXPECT_EQ(readFile(name), bytes);
    for (const auto& [name, bytes] : members)
        EXPECT_EQ(readFile(name), bytes);
}

TEST_F(ArchivePool, CacheFileNamesKeepTheirForm)
{
    const auto name = [](const char* member) {
        return GNP::NtyCacheManager::createDiskCacheFileName("R", member);
    };
    EXPECT_EQ(name("unit/100/icon.png"), "R/08/u1i@icon.png");
    EXPECT_EQ(name("unit/105/icon.png"), "R/08/u1i@icon.png");
    EXPECT_EQ(name("a/bc/d.png").substr(4), "/abd@d.png");
    EXPECT_EQ(name("x"), "R/00/x");
}

TEST_F(ArchivePool, NoNameLeadsACacheFileOutOfItsFolder)
{
    // The file's name is made of the parts' initials, and an empty part begins with the next "/".
    for (const std::string title : {"././/././/././/././/x", "//x", "//", "..", "."}) {
        const std::string volume = pack("A.DAT", {{title, "mischief"}});
        ASSERT_EQ(Pool::attach(volume), GX_OK);
        std::string path;
        if (!GX_isFailure(Pool::createLocalCache(title, &path))) {
            const std::string real = std::filesystem::canonical(path);
            EXPECT_TRUE(real.starts_with(IO::Directory::getCachePath() + "/GNPCACHE/0"))
                << title << ": " << real;
            EXPECT_EQ(IO::File::read(path), "mischief") << title;
        }
        Pool::remove("A.DAT");
    }
}

TEST_F(ArchivePool, AFewBytesDontFillTheDisk)
{
    // A megabyte of zeros, packed so that it can follow itself.
    std::string zeros(1 << 20, '\0'), packed(5000, '\0');
    z_stream zlib = {};
    deflateInit(&zlib, Z_BEST_SPEED);
    const auto pack = [&] {
        zlib.next_in = reinterpret_cast<Bytef*>(zeros.data());
        zlib.avail_in = zeros.size();
        zlib.next_out = reinterpret_cast<Bytef*>(packed.data());
        zlib.avail_out = packed.size();
        deflate(&zlib, Z_FULL_FLUSH);
        return packed.substr(0, packed.size() - zlib.avail_out);
    };
    Data::PackedMember bomb = Data::packMember("bomb", pack(), kKey, Data::kPackPlain);
    bomb.info.memberFlags |= Data::kMemberIsCompressed;
    const std::string more = pack();
    deflateEnd(&zlib);
    for (int megabytes = 1; megabytes < 300; ++megabytes)
        bomb.bytes += more;

    IO::BinaryStream archive;
    Data::NtyWriter writer(archive);
    ASSERT_TRUE(Data::writeMember(writer, bomb));
    ASSERT_TRUE(IO::File::write(folder_ / "BOMB.DAT", archive.bytes()));
    ASSERT_EQ(Pool::attach(folder_ / "BOMB.DAT"), GX_OK);

    EXPECT_FALSE(GXStorage::lookupFilePath("bomb"));
}

TEST_F(ArchivePool, NorDoManyMembersTogether)
{
    constexpr int64_t kRoom = 5 << 19; // for two and a half
    const std::string large(1 << 20, 'x');
    const auto archive =
        GNP::MountedArchive::open(pack("A.DAT", {{"1", large}, {"2", large}, {"3", large}, {"4", "small"}}),
                                  std::make_shared<Data::GX159::GorvanKey>(kKey));
    ASSERT_TRUE(archive);
    GNP::NtyCacheManager cache(kRoom);
    ASSERT_TRUE(cache.create(folder_.path()));
    std::string made;
    for (uint32_t i = 0; i < archive->reader->members().size(); ++i) {
        const std::string& name = archive->reader->members()[i].title;
        std::string path;
        if (cache.createCache(name, {archive, i}, path) == GX_OK) made += name;
        EXPECT_EQ(std::filesystem::exists(path), name != "3");
    }
    EXPECT_EQ(made, "124");
}

TEST_F(ArchivePool, AFullDiskLeavesNoHalfFile)
{
    const std::string movie(3 << 20, 'm');
    Pool::attach(pack("MOVIE.DAT", {{"movie.mp4", movie}}, Data::kPackMd159));

    rlimit before = {};
    getrlimit(RLIMIT_FSIZE, &before);
    signal(SIGXFSZ, SIG_IGN);
    const rlimit small = {1 << 20, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    EXPECT_EQ(readFile("movie.mp4"), "missing");
    EXPECT_EQ(read("movie.mp4"), movie); // bytes need no file
    setrlimit(RLIMIT_FSIZE, &before);

    EXPECT_EQ(readFile("movie.mp4"), movie);
}

TEST_F(ArchivePool, ADamagedMemberBecomesNoFile)
{
    const std::string path = pack("A.DAT", {{"a", std::string(5000, 'a')}}, Data::kPackPlain);
    std::string bytes = IO::File::read(path).value();
    bytes[bytes.find("aaa") + 100] = 'b';
    IO::File::write(path, bytes);
    ASSERT_EQ(Pool::attach(path), GX_OK);
    EXPECT_EQ(readFile("a"), "missing");
}

TEST_F(ArchivePool, ADamagedCacheFileIsMadeAnew)
{
    const std::string path = pack("A.DAT", {{"a.txt", "right"}, {"b.txt", std::string(500, 'b')}});
    Pool::attach(path);
    IO::File::write(GXStorage::lookupFilePath("a.txt").value(), "wrong");
    IO::File::write(GXStorage::lookupFilePath("b.txt").value(), "b");
    Pool::terminate();
    Pool::initalize(&kKey);
    Pool::attach(path);
    EXPECT_EQ(readFile("a.txt"), "right");
    EXPECT_EQ(readFile("b.txt"), std::string(500, 'b'));
}

TEST_F(ArchivePool, ANewEditionTakesThePlaceOfCachedFilesAlsoWithoutChecksums)
{
    for (const uint32_t flags : {Data::kPackDefault, Data::kPackPlain}) {
        for (const char edition : {'1', '2'}) {
            Data::PackedMember music = Data::packMember("a.ogg", std::string(500, edition), kKey, flags);
            music.info.checksums = music.info.inflatedChecksums = {};
            Data::NtyPacker packer(folder_ / "A.DAT", kKey);
            packer.add(music);
            ASSERT_TRUE(packer.finish());
            Pool::attach(folder_ / "A.DAT");
            EXPECT_EQ(readFile("a.ogg"), std::string(500, edition));
            Pool::terminate();
            Pool::initalize(&kKey);
        }
    }
}

TEST_F(ArchivePool, PurgingDeletesCachedFiles)
{
    Pool::attach(pack("A.DAT", {{"a", "a"}}));
    Pool::attach(pack("B.DAT", {{"b", "b"}}));
    const std::string a = GXStorage::lookupFilePath("a").value(), b = GXStorage::lookupFilePath("b").value();
    EXPECT_EQ(Pool::purgeLocalCache("A.DAT", Pool::kForgetNames), GX_OK);
    EXPECT_TRUE(std::filesystem::exists(a));
    EXPECT_EQ(Pool::purgeLocalCache("A.DAT"), GX_OK);
    EXPECT_EQ(Pool::purgeLocalCache("C.DAT"), Pool::kNotAttached);
    EXPECT_FALSE(std::filesystem::exists(a));
    EXPECT_TRUE(std::filesystem::exists(b));
    EXPECT_EQ(readFile("a"), "a");
    std::filesystem::remove(b);
    IO::StreamPtr stream;
    EXPECT_EQ(Pool::getStreamByName("b", stream, Pool::kThroughCache), GX_OK);
    EXPECT_TRUE(std::filesystem::exists(b));
    Pool::purgeLocalCacheAll();
    EXPECT_FALSE(std::filesystem::exists(b));
    EXPECT_EQ(readFile("b"), "b");
}

TEST_F(ArchivePool, NoNameLeadsToAVolumeThatIsGone)
{
    Pool::attach(pack("A.DAT", {{"a.json", "a"}}));
    const char* const kNames[] = {"a.json", "a.json.old", "/no/such/a.json"};
    for (const char* name : kNames)
        EXPECT_EQ(readFile(name), "a") << name;
    Pool::detach("A.DAT");
    for (const char* name : kNames)
        EXPECT_EQ(readFile(name), "missing") << name;
}

TEST_F(ArchivePool, WhatAKilledGameHadBegunToExtractIsDeleted)
{
    GNP::NtyCacheManager cache;
    ASSERT_TRUE(cache.create(folder_.path()));
    const std::string whole = folder_ / "GNPCACHE/0A/movie.mp4", begun = whole + ".1.tmp";
    IO::File::write(whole, "whole");
    IO::File::write(begun, "who");
    ASSERT_TRUE(cache.create(folder_.path()));
    EXPECT_TRUE(std::filesystem::exists(whole));
    EXPECT_FALSE(std::filesystem::exists(begun));
}

TEST_F(ArchivePool, CanBeAskedWhileVolumesComeAndGo)
{
    Pool::attach(pack("BASE.DAT", {{"a", "a"}}));
    const std::string other = pack("OTHER.DAT", {{"a", "a"}, {"b", std::string(20000, 'b')}});
    std::atomic<bool> end = false;
    std::vector<std::thread> readers;
    for (int i = 0; i < 3; ++i) {
        readers.emplace_back([&] {
            while (!end) {
                EXPECT_EQ(read("a"), "a");
                EXPECT_EQ(readFile("a"), "a");
                const std::string b = read("b");
                EXPECT_TRUE(b == "missing" || b.size() == 20000);
            }
        });
    }
    for (int i = 0; i < 100; ++i) {
        Pool::attach(other);
        Pool::detach("OTHER.DAT");
    }
    end = true;
    for (std::thread& reader : readers)
        reader.join();
}

TEST(PatchIndex, DamagedListsSayWhatIsWrong)
{
    const TemporaryFolder folder;
    const std::string path = folder / "A.yml";
    std::vector<GNP::PatchIndex::Record> records{{7, std::string(36, 'i')}};
    ASSERT_TRUE(GNP::PatchIndex::save(path, records));
    const std::string whole = *IO::File::read(path);
    EXPECT_EQ(whole.substr(0, 16), std::string("\0\0\0\0\0\0\0\1\0\0\0\0\0\0\0\7", 16));

    const struct {
        std::string bytes;
        uint32_t result;
    } cases[] = {{whole, 0},
                 {"\1" + whole.substr(1), 0xc000000e},
                 {whole.substr(0, 6), 0xc000000f},
                 {whole.substr(0, 12), 0xc000000f},
                 {whole.substr(0, 40), 0xc000000d}};
    for (const auto& c : cases) {
        IO::File::write(path, c.bytes);
        EXPECT_EQ(uint32_t(GNP::PatchIndex::load(path, records)), c.result);
        EXPECT_EQ(records.size(), c.result == 0 ? 1u : 0u);
    }
    EXPECT_EQ(uint32_t(GNP::PatchIndex::load(folder / "none", records)), 0xc000000c);
}
