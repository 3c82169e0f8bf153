#include "engine/director/director.h"
#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/core/archive/NtyReader.h"
#include "framework/core/codec/Compression.h"
#include "framework/core/io/AssetManager.h"
#include "framework/core/io/BinaryStream.h"
#include "framework/core/io/Directory.h"
#include "framework/core/java/AndroidContext.h"
#include "framework/core/storage/GXStorage.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/resources/ResourceAttachController.h"
#include "game/core/resources/ResourceDownloadAdapter.h"
#include "game/core/resources/ResourceListDownloadDriver.h"
#include "game/core/resources/ResourceListDownloader.h"
#include "game/core/resources/ResourceManager.h"
#include "game/core/resources/ResourcePathUtility.h"
#include "tests/game/core/ContentHost.h"
#include "tests/support/JavaShell.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <optional>
#include <random>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

using gorvanBase::GXStorage;
using gorvanBase::util::GlobalNtyPool;
using namespace Resource;
namespace Directory = gorvanBase::IO::Directory;

namespace {

using Adapter = ResourceDownloadAdapter;

/// Runs frames until the condition holds.
template <class Condition>
bool until(Condition condition)
{
    engine::Director::get().setDraws(false);
    for (int frame = 0; frame < 20'000; ++frame) {
        engine::Director::get().step();
        if (condition()) return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}

/// Every type that the game looks for, so that a whole update succeeds.
void addAllTypes(ContentHost& host)
{
    for (int type = kAdventure; type < kEveryType; ++type) {
        const std::string name(type2TypeName(type));
        host.add(name, name + "_1.nty");
    }
}

struct StartedGame {
    explicit StartedGame(const std::string& files)
    {
        GX_android_init(JavaShell::start().vm(),
                        JavaShell::start().activity(files, gorvanBase::IO::AssetManager::instance()));
        Directory::initialize(files);
        GlobalNtyPool::initalize(GorvanKeyKemo::getResourceKey().get());
        ResourceListDownloader::getInstance()->clearResList();
    }
    ~StartedGame() { GlobalNtyPool::terminate(); }
};

/// Runs the update to its end, agreeing to every download.
Adapter::ADAPTER_STATUS finish()
{
    Adapter& adapter = *Adapter::getInstance();
    until([&] {
        adapter.update();
        adapter.nextDownloadResource();
        return adapter.getStatus() != Adapter::kRunning && adapter.getStatus() != Adapter::kAttaching;
    });
    return adapter.getStatus();
}

Adapter::ADAPTER_STATUS update(Adapter::DOWNLOAD_TYPE fetch, Adapter::ATTACH_TYPE attach)
{
    Adapter& adapter = *Adapter::getInstance();
    adapter.downloadType = fetch;
    adapter.attachType = attach;
    EXPECT_TRUE(adapter.start());
    return finish();
}

std::string read(const std::string& name)
{
    return GXStorage::readToBuffer(name).value_or("missing");
}

class ResourceUpdate : public testing::Test {
protected:
    TemporaryFolder folder_;
    StartedGame game_{folder_ / "files"};
    ContentHost host_;
};

} // namespace

TEST_F(ResourceUpdate, FetchesAndMountsEverythingOnce)
{
    addAllTypes(host_);
    host_.publish();
    EXPECT_EQ(update(Adapter::kFetchEverything, Adapter::kAttachEverything), Adapter::kFinished);
    EXPECT_EQ(read("bgm_1.nty.txt"), "bgm_1.nty");
    const auto* attached = ResourceAttachController::getInstance();
    EXPECT_TRUE(attached->isAttachedBaseResource() && attached->isAttachedBattleResource() &&
                attached->isAttachedGashaResource() && attached->isAttachedAdvResource());

    host_.content.paths.clear();
    EXPECT_EQ(update(Adapter::kFetchEverything, Adapter::kAttachEverything), Adapter::kFinished);
    EXPECT_EQ(host_.content.paths, std::vector<std::string>()) << "nothing has changed";
}

TEST_F(ResourceUpdate, KeepsTheSessionForTheGameServer)
{
    PersonalDatabase::getInstance()->setSession("secret");
    host_.add("before_start", "a.nty");
    host_.publish();
    EXPECT_EQ(update(Adapter::kFetchBeforeStart, Adapter::kAttachBeforeStart), Adapter::kFinished);
    EXPECT_EQ(host_.game.sessions, std::vector<std::string>({"secret"}));
    EXPECT_EQ(host_.content.sessions, std::vector<std::string>({"", ""}));
}

TEST_F(ResourceUpdate, ReplacesWhatTheNewListNamesOtherwise)
{
    host_.add("before_start", "old.nty");
    host_.publish();
    EXPECT_EQ(update(Adapter::kFetchBeforeStart, Adapter::kAttachBeforeStart), Adapter::kFinished);
    const std::string folder = ResourcePathUtility::buildResourceDirectoryPath("before_start");
    std::ofstream(folder + "/half.nty.tmp") << "left by a kill";

    host_.containers.clear();
    host_.add("before_start", "new.nty");
    host_.publish();
    EXPECT_EQ(update(Adapter::kFetchBeforeStart, Adapter::kAttachBeforeStart), Adapter::kFinished);
    EXPECT_EQ(read("new.nty.txt"), "new.nty");
    EXPECT_EQ(read("old.nty.txt"), "missing");
    EXPECT_EQ(ResourcePathUtility::findFiles(folder, ""), std::vector<std::string>({folder + "/new.nty"}));
}

/// Each type has a folder of its own, so a host may count its containers anew in each.
TEST_F(ResourceUpdate, ReplacesNoneOfTheSameNameInAnotherType)
{
    const auto add = [&](const std::string& type, const std::string& name, const std::string& member) {
        ContentHost::Container& one = host_.add(type, name);
        one.bytes = ContentHost::archive(member, member);
        one.size = one.bytes.size();
        one.url = "/" + type;
        host_.content.instead[one.url + "/" + name] = {.body = one.bytes};
    };
    add("se", "1.nty", "sound");
    add("ui", "1.nty", "button");
    host_.publish();
    EXPECT_EQ(update(Adapter::kFetchNormal, Adapter::kAttachFetched), Adapter::kFinished);

    for (const char* name : {"2.nty", "3.nty"}) {
        std::erase_if(host_.containers, [](const auto& one) { return one.type == "se"; });
        add("se", name, name);
        host_.publish();
        EXPECT_EQ(update(Adapter::kFetchNormal, Adapter::kAttachFetched), Adapter::kFinished);
        EXPECT_EQ(read(name), name);
        EXPECT_EQ(read("sound"), "missing");
        EXPECT_EQ(read("button"), "button");
        // The next time it goes without being mounted, as the containers of an unseen story.
        std::ofstream(ResourcePathUtility::buildResourcePath("se", "1.nty")) << "old";
    }
}

TEST_F(ResourceUpdate, WritesNowhereButIntoItsFolder)
{
    const std::string bad[] = {"../../escaped.nty", "..", "a/b.nty", std::string("a\0.nty", 6)};
    for (const std::string& name : bad)
        host_.add("before_start", "x.nty").name = name;
    host_.add("../..", "typed.nty");
    host_.add("before_start", "good.nty");
    host_.publish();
    EXPECT_EQ(update(Adapter::kFetchEverything, Adapter::kAttachBeforeStart), Adapter::kFinished);
    EXPECT_EQ(ResourceListDownloader::getInstance()->getEntries().size(), 1u);
    EXPECT_EQ(host_.content.paths.size(), 2u) << "the list and one container";
}

TEST_F(ResourceUpdate, AsksBeforeALargeDownloadWhateverItIsFor)
{
    constexpr int64_t kMegabyte = 1 << 20;
    const struct {
        const char* name;
        std::vector<int64_t> sizes;
        std::optional<int64_t> asksFor; ///< megabytes
    } cases[] = {
        {"as usual", {60, 4}, {}},
        {"large", {60, 5}, 65},
        {"unknown sizes don't count", {10, 0, -1}, 10},
    };
    Adapter& adapter = *Adapter::getInstance();
    for (const auto& [name, sizes, asksFor] : cases) {
        SCOPED_TRACE(name);
        ResourceDownloader::removeAllResource();
        host_.containers.clear();
        for (const int64_t size : sizes)
            host_.add("before_start", std::to_string(size) + ".nty").size = size * kMegabyte;
        host_.publish();
        adapter.downloadType = Adapter::kFetchBeforeStart;
        adapter.attachType = Adapter::kAttachBeforeStart;
        EXPECT_TRUE(adapter.start());
        EXPECT_TRUE(until([&] {
            adapter.update();
            return adapter.getStatus() != Adapter::kRunning && adapter.getStatus() != Adapter::kAttaching;
        }));
        EXPECT_EQ(adapter.getStatus(), asksFor ? Adapter::kWaiting : Adapter::kFinished);
        if (asksFor) {
            EXPECT_EQ(adapter.getDownloadTotalSize(), *asksFor * kMegabyte);
        }
        EXPECT_EQ(finish(), Adapter::kFinished);
    }
}

TEST(ResourceList, TakesWhatItCanReadOfAnyList)
{
    const struct {
        const char* list;
        size_t entries;
    } cases[] = {
        {"", 0},
        {"[]", 0},
        {R"({"resources")", 0},
        {R"({"resources": "bgm"})", 0},
        {R"({"resources": [null, 7, "bgm", [], {}, {"type": 7}, {"name": "a.nty"}]})", 0},
        {R"({"resources": [{"type": "bgm"}, {"type": "bgm", "name": "a.nty", "url": 5, "size": -1e300}]})",
         2},
        {R"({"resources": [{"type": "bgm", "size": 9223372036854775807}, {"type": "?", "size": 1e300}]})", 2},
    };
    for (const auto& [list, count] : cases) {
        const ResourceEntries entries = parseResList(list);
        EXPECT_EQ(entries.size(), count) << list;
        int64_t total = 0;
        for (const ResourceEntryPtr& entry : entries)
            total += entry->size; // the sanitizers watch for overflows
        EXPECT_GE(total, 0) << list;
        for (const ResourceEntryPtr& entry : entries)
            EXPECT_EQ(entry->download(), ResourceEntry::kNoAddress) << list;
    }
}

namespace {

struct Failure {
    const char* name;
    void (*breakHost)(ContentHost& host);
    Adapter::ADAPTER_STATUS status;
    int code;
};
std::string packedZeros(int64_t length)
{
    struct Zeros : gorvanBase::IO::Stream {
        explicit Zeros(int64_t length) : Stream(kCanRead), left(length) {}
        int64_t read(void* buffer, size_t length) override
        {
            const int64_t count = std::min(left, static_cast<int64_t>(length));
            std::memset(buffer, 0, static_cast<size_t>(count));
            left -= count;
            return count;
        }
        int64_t left;
    } zeros(length);
    gorvanBase::IO::BinaryStream packed;
    gorvanBase::Data::Compression::GzStreamDeflater::deflate(zeros, packed);
    return packed.takeBytes();
}
void answerInstead(ContentHost::Line& line, const std::string& path, int status, const std::string& body = "")
{
    line.instead[path] = {.status = status, .body = body};
}
const Failure kFailures[] = {
    {"maintenance", [](ContentHost& host) { answerInstead(host.game, "/resource_list/item", 503); },
     Adapter::kListFailed, 11'023},
    {"no address", [](ContentHost& host) { answerInstead(host.game, "/resource_list/item", 200, "{}"); },
     Adapter::kListFailed, 11'000},
    {"no connection", [](ContentHost& host) { host.game.instead["/resource_list/item"].line.refuse = true; },
     Adapter::kListFailed, 11'000},
    {"list of another kind", [](ContentHost& host) { answerInstead(host.content, "/lists", 200, "{}"); },
     Adapter::kListFailed, 11'000},
    {"wrong bytes",
     [](ContentHost& host) { answerInstead(host.content, "/containers/a.nty", 200, "others"); },
     Adapter::kDownloadFailed, 12'007},
    {"missing container", [](ContentHost& host) { answerInstead(host.content, "/containers/a.nty", 404); },
     Adapter::kDownloadFailed, 12'008},
    {"cut container",
     [](ContentHost& host) {
         host.content.instead["/containers/a.nty"] = {.body = "0123456789", .line = {.cutAfter = 5}};
     },
     Adapter::kDownloadFailed, 12'008},
    {"no folder",
     [](ContentHost&) {
         std::filesystem::remove_all(ResourcePathUtility::getResourceDirectoryBasePath());
         std::ofstream(ResourcePathUtility::getResourceDirectoryBasePath()) << "file";
     },
     Adapter::kDownloadFailed, 12'005},
    {"container that goes on beyond the size in its list",
     [](ContentHost& host) {
         host.content.instead["/containers/a.nty"] = {.body = std::string(1 << 20, 'x'),
                                                      .line = {.pause = std::chrono::milliseconds(100)}};
     },
     Adapter::kDownloadFailed, 12'008},
    {"container that unpacks into more than any has, as its list says",
     [](ContentHost& host) {
         host.containers[0].size = 1 << 30;
         host.publish();
         host.content.instead["/containers/a.nty"] = {.body = packedZeros(257 << 20),
                                                      .headers = {{"Content-Encoding", "deflate"}}};
     },
     Adapter::kDownloadFailed, 12'008},
};

} // namespace

TEST_F(ResourceUpdate, TellsSupportWhatFailedAndGoesOnFromThere)
{
    host_.add("before_start", "a.nty");
    for (const Failure& failure : kFailures) {
        SCOPED_TRACE(failure.name);
        ResourceDownloader::removeAllResource();
        ResourceListDownloader::getInstance()->clearResList();
        host_.publish();
        host_.content.instead.clear();
        host_.game.instead.clear();
        failure.breakHost(host_);
        EXPECT_EQ(update(Adapter::kFetchBeforeStart, Adapter::kAttachBeforeStart), failure.status);
        EXPECT_EQ(Adapter::getInstance()->getProcessedErrorCode(), failure.code);

        host_.content.instead.clear();
        host_.game.instead.clear();
        if (!std::filesystem::is_directory(ResourcePathUtility::getResourceDirectoryBasePath()))
            std::filesystem::remove(ResourcePathUtility::getResourceDirectoryBasePath());
        EXPECT_TRUE(Adapter::getInstance()->retry());
        EXPECT_EQ(finish(), Adapter::kFinished);
        EXPECT_EQ(read("a.nty.txt"), "a.nty");
    }
}

TEST_F(ResourceUpdate, MountsWhatCameBeforeTheFailure)
{
    host_.add("bgm", "a.nty");
    host_.add("se", "b.nty");
    host_.publish();
    answerInstead(host_.content, "/containers/b.nty", 404);
    EXPECT_EQ(update(Adapter::kFetchNormal, Adapter::kAttachFetched), Adapter::kDownloadFailed);
    host_.content.instead.clear();
    EXPECT_TRUE(Adapter::getInstance()->retry());
    EXPECT_EQ(finish(), Adapter::kFinished);
    EXPECT_EQ(read("b.nty.txt"), "b.nty");
    EXPECT_EQ(read("a.nty.txt"), "a.nty");
}

TEST_F(ResourceUpdate, FetchesADamagedContainerAnewNextTime)
{
    host_.add("before_start", "a.nty");
    host_.publish();
    EXPECT_EQ(update(Adapter::kFetchBeforeStart, Adapter::kAttachBeforeStart), Adapter::kFinished);
    GlobalNtyPool::detach("a.nty");
    std::ofstream(ResourcePathUtility::buildResourcePath("before_start", "a.nty")) << "damaged";

    EXPECT_EQ(update(Adapter::kFetchBeforeStart, Adapter::kAttachBeforeStart), Adapter::kAttachFailed);
    EXPECT_FALSE(ResourceAttachController::getInstance()->isAttachedBeforeStartResource());
    EXPECT_EQ(update(Adapter::kFetchBeforeStart, Adapter::kAttachBeforeStart), Adapter::kFinished);
    EXPECT_EQ(read("a.nty.txt"), "a.nty");
}

TEST_F(ResourceUpdate, FetchesOneScenarioWithItsChapter)
{
    host_.add("before_start", "start.nty");
    host_.add("adventure_common", "common.nty");
    host_.add("adventure_chapter_common", "chapter1.nty", 1);
    host_.add("adventure_chapter_common", "chapter2.nty", 2);
    host_.add("adventure", "2500.nty", 2500);
    host_.add("adventure", "2501.nty", 2501);
    host_.publish();
    Adapter::getInstance()->scenarioId = 2500;
    EXPECT_EQ(update(Adapter::kFetchStory, Adapter::kAttachFetchedAndStory), Adapter::kFinished);

    const auto* attached = ResourceAttachController::getInstance();
    EXPECT_TRUE(attached->isAttachedAdvResource(2500));
    EXPECT_FALSE(attached->isAttachedAdvResource(2501));
    EXPECT_EQ(read("chapter1.nty.txt"), "missing");
}

namespace {

struct Listener : ResourceListDownloadListener {
    explicit Listener(std::string& heard) : heard(heard) {}
    void resourceListDownloadProcessFinish(bool isChanged) override { heard += isChanged ? "new " : "same "; }
    void resourceListDownloadProcessError() override { heard += "error "; }
    std::string& heard;
};

} // namespace

TEST_F(ResourceUpdate, TellsWhetherThereIsAnotherListUnlessTheScreenHasGone)
{
    host_.add("before_start", "a.nty");
    host_.publish();
    auto* driver = ResourceListDownloadDriver::getInstance();
    std::string heard;
    Listener screen(heard);
    EXPECT_TRUE(driver->start(&screen));
    EXPECT_FALSE(driver->start(&screen)) << "one is on its way";
    EXPECT_TRUE(until([&] { return heard == "new "; }));

    EXPECT_TRUE(driver->start(&screen));
    EXPECT_TRUE(until([&] { return heard == "new same "; }));

    host_.game.instead["/resource_list/item"].status = 500;
    EXPECT_TRUE(driver->start(&screen));
    EXPECT_TRUE(until([&] { return heard == "new same error "; }));

    EXPECT_TRUE(driver->start(std::make_unique<Listener>(heard).get()));
    EXPECT_TRUE(until([] {
        return ResourceListDownloader::getInstance()->getState() != ResourceListDownloader::kRunning;
    }));
    EXPECT_EQ(heard, "new same error ");

    EXPECT_TRUE(driver->start(std::make_unique<Listener>(heard).get()));
    EXPECT_TRUE(driver->start(&screen)) << "the next screen waits in the place of the one that has gone";
    EXPECT_TRUE(until([&] { return heard == "new same error error "; }));
}

namespace {

constexpr const char* kFiles = "GORVAN_KILLED_FILES";
constexpr const char* kVersion = "GORVAN_KILLED_VERSION";

/// A game in a process of its own, which finds other containers than the one before.
pid_t startGame(const std::string& files, int version)
{
    setenv(kFiles, files.c_str(), 1);
    setenv(kVersion, std::to_string(version).c_str(), 1);
    std::string program = "/proc/self/exe", filter = "--gtest_filter=KilledGame.Updates",
                silent = "--gtest_brief=1";
    char* arguments[] = {program.data(), filter.data(), silent.data(), nullptr};
    pid_t game = 0;
    posix_spawn(&game, program.c_str(), nullptr, nullptr, arguments, environ);
    unsetenv(kFiles);
    return game;
}

} // namespace

/// The game that the next test kills. Its host is slow, so that a kill may fall into any part of the update.
TEST(KilledGame, Updates)
{
    const char* files = std::getenv(kFiles);
    if (!files) GTEST_SKIP() << "runs inside the next test";
    const StartedGame game(files);
    ContentHost host;
    std::string noise(20'000, ' ');
    std::ranges::generate(noise, std::minstd_rand());
    for (int type = kAdventure; type < kEveryType; ++type) {
        const std::string name(type2TypeName(type));
        host.containers.push_back(
            {name, name + std::getenv(kVersion) + ".nty", ContentHost::archive(name, noise)});
    }
    host.publish();
    host.content.bad.pause = std::chrono::milliseconds(1);
    ASSERT_EQ(update(Adapter::kFetchEverything, Adapter::kAttachEverything), Adapter::kFinished);
    for (const ContentHost::Container& one : host.containers)
        EXPECT_EQ(read(one.type), noise);
}

TEST(KilledGame, EndsInAWholeSetOfContainers)
{
    const TemporaryFolder folder;
    std::minstd_rand chance(std::random_device{}());
    int status = 0, version = 0;
    while (version < 10) {
        const pid_t game = startGame(folder / "files", ++version);
        std::this_thread::sleep_for(std::chrono::milliseconds(200 + chance() % 800));
        kill(game, SIGKILL);
        waitpid(game, &status, 0);
        for (const std::string& path : ResourcePathUtility::findFiles(folder / "files", ".nty"))
            EXPECT_TRUE(gorvanBase::Data::NtyReader::fromFile(path)) << path;
    }
    waitpid(startGame(folder / "files", version), &status, 0);
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0);
}

TEST(ResourceManager, KeepsPlainFilesAndFindsTheirPatches)
{
    const TemporaryFolder folder;
    Directory::initialize(folder / "files");
    const std::string name = "ABC_20260110120000_p20260201120000.dat";
    constexpr int64_t kCrc = 0xcbf43926; // of the digits; with the highest bit set
    EXPECT_TRUE(ResourceManager::save(name, "123456789", kCrc));
    EXPECT_EQ(ResourceManager::read(name), "123456789");
    EXPECT_EQ(ResourceManager::crc32(name), kCrc);
    EXPECT_FALSE(ResourceManager::save(name, "12345678", kCrc));
    EXPECT_FALSE(ResourceManager::check(name));

    constexpr uint64_t kPatch = 0x0700000000000000; // 7 with its bytes in reverse
    EXPECT_FALSE(ResourceManager::patchCheck(name, kPatch));
    const std::string store = folder / "files/Cache/ABC_20260201120000.dat.Gemfile";
    std::filesystem::create_directory(store);
    std::ofstream(store + "/00000007") << "123456789";
    EXPECT_TRUE(ResourceManager::patchCheck(name, kPatch));
    EXPECT_EQ(ResourceManager::crc32(name, kPatch), kCrc);
    EXPECT_FALSE(ResourceManager::patchCheck(name + "xx", kPatch));
}
