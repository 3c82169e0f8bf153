#include "framework/core/io/AssetManager.h"
#include "framework/core/io/BinaryStream.h"
#include "framework/core/io/BufferedReader.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <csignal>
#include <filesystem>
#include <sys/resource.h>
#include <sys/stat.h>
#include <thread>

namespace gorvanBase::IO {
namespace {

std::string readText(Stream& stream, size_t length)
{
    std::string text(length, '\0');
    const int64_t count = stream.read(text.data(), length);
    text.resize(count < 0 ? 0 : static_cast<size_t>(count));
    return text;
}

/// What every stream that can be read and written does alike.
void expectStreamOfTenDigits(Stream& stream)
{
    ASSERT_EQ(stream.write("0123456789", 10), 10);
    EXPECT_EQ(stream.getLength(), 10);

    struct Case {
        int64_t offset;
        tagSEEK_ORIGIN origin;
        int64_t position;
        const char* next;
    };
    const Case kCases[] = {
        {3, kSeekBegin, 3, "34"}, {1, kSeekCurrent, 6, "67"}, {-8, kSeekCurrent, 0, "01"},
        {4, kSeekEnd, 6, "67"},   {1, kSeekEnd, 9, "9"},      {0, kSeekEnd, 10, ""},
        {-5, kSeekBegin, -1, ""},
    };
    for (const Case& c : kCases) {
        EXPECT_EQ(stream.seek(c.offset, c.origin), c.position);
        EXPECT_EQ(readText(stream, 2), c.next) << c.offset << " from " << c.origin;
    }

    stream.seek(8, kSeekBegin);
    EXPECT_EQ(stream.write("abcd", 4), 4);
    EXPECT_EQ(stream.getLength(), 12);
    stream.seek(0, kSeekBegin);
    EXPECT_EQ(readText(stream, 100), "01234567abcd");
}

TEST(Streams, MemoryAndFileSeekReadAndGrowAlike)
{
    BinaryStream memory;
    expectStreamOfTenDigits(memory);

    TemporaryFolder folder;
    FileStream file;
    ASSERT_TRUE(file.open(folder / "digits", kModeReadWrite | kModeCreate));
    expectStreamOfTenDigits(file);
}

TEST(Streams, ReadOnlyFileRefusesWriting)
{
    TemporaryFolder folder;
    ASSERT_TRUE(File::write(folder / "a", "text"));
    FileStream file;
    ASSERT_TRUE(file.open(folder / "a"));
    EXPECT_TRUE(file.canRead());
    EXPECT_FALSE(file.canWrite());
    EXPECT_EQ(file.write("x", 1), -1);
    file.close();
    char byte;
    EXPECT_EQ(file.read(&byte, 1), -1);
}

TEST(BufferedReaderTest, ReadsLinesAndCutsLongOnes)
{
    const std::string longLine(20'000, 'x');
    BinaryStream stream("one\n\nabcdef\n" + longLine + "\nend");
    BufferedReader reader(stream);
    struct Case {
        size_t limit;
        std::string text;
        bool complete;
    };
    const Case kCases[] = {
        {100, "one\n", true},
        {100, "\n", true},
        {4, "abcd", false},
        {3, "ef\n", true},
        {5000, longLine.substr(0, 5000), false},
        {100'000, longLine.substr(5000) + "\n", true},
        {3, "end", true},
        {100, "", true},
    };
    for (const Case& c : kCases) {
        const auto line = reader.readLine(c.limit);
        EXPECT_EQ(line.text, c.text);
        EXPECT_EQ(line.complete, c.complete) << line.text;
    }
    stream.seek(0, kSeekBegin);
    EXPECT_EQ(reader.read(6), "one\n\na");
    EXPECT_EQ(reader.readLine().text, "bcdef\n");
}

class OneAsset : public AssetManager {
public:
    OneAsset() { setInstance(this); }
    ~OneAsset() override { setInstance(nullptr); }
    StreamPtr open(const std::string& name) override
    {
        return exists(name) ? std::make_unique<BinaryStream>("installed") : nullptr;
    }
    bool exists(const std::string& name) override { return name == "a.txt"; }
    std::vector<std::string> list(const std::string&) override { return {"a.txt"}; }
};

TEST(Files, ABareNameIsThatOfAnAssetWhereverTheGameWasStarted)
{
    const TemporaryFolder folder;
    for (const char* name : {"a.txt", "b.txt"})
        ASSERT_TRUE(File::write(folder / name, "somebody else's"));
    const auto before = std::filesystem::current_path();
    std::filesystem::current_path(folder.path());
    OneAsset assets;
    EXPECT_EQ(File::read("a.txt"), "installed");
    EXPECT_EQ(File::read("b.txt"), std::nullopt);
    EXPECT_EQ(File::open("a.txt", kModeWrite), nullptr);
    EXPECT_EQ(Directory::getType("a.txt"), PathType::File);
    EXPECT_FALSE(Directory::exists("b.txt"));
    std::filesystem::current_path(before);
}

TEST(Files, WhatHasNoEndIsntOpened)
{
    const TemporaryFolder folder;
    ASSERT_EQ(mkfifo((folder / "pipe").c_str(), 0600), 0);
    for (const std::string& path : {folder.path(), folder / "pipe", std::string("/dev/zero")})
        EXPECT_FALSE(FileStream().open(path)) << path;
}

TEST(Files, FailedWriteKeepsTheOldContent)
{
    TemporaryFolder folder;
    const std::string path = folder / "save";
    ASSERT_TRUE(File::write(path, "old"));

    // The storage is full: no file may grow past 1000 bytes.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit before = {};
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit full = {1000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    const bool written = File::write(path, std::string(5000, 'n'));
    setrlimit(RLIMIT_FSIZE, &before);

    EXPECT_FALSE(written);
    EXPECT_EQ(File::read(path), "old");
    EXPECT_EQ(Directory::find(folder.path())->size(), 1u) << "nothing unfinished stays behind";
}

TEST(Files, TwoWritersOfOnePathDontMix)
{
    TemporaryFolder folder;
    const std::string path = folder / "save";
    const std::string texts[] = {std::string(300'000, 'a'), std::string(200'000, 'b')};
    for (int round = 0; round < 20; ++round) {
        std::thread other([&] { EXPECT_TRUE(File::write(path, texts[0])); });
        EXPECT_TRUE(File::write(path, texts[1]));
        other.join();
        EXPECT_EQ(std::ranges::count(texts, File::read(path)), 1);
    }
}

TEST(Directories, GameFoldersAreMadeAndListed)
{
    TemporaryFolder folder;
    const std::string files = folder / "files";
    ASSERT_TRUE(Directory::initialize(files));
    ASSERT_TRUE(Directory::initialize(files)) << "the next start finds them";
    EXPECT_EQ(Directory::getCachePath(), files + "/Cache");
    ASSERT_TRUE(File::write(files + "/b", "1"));

    const auto items = Directory::find(files);
    ASSERT_TRUE(items && items->size() == 3);
    EXPECT_TRUE((*items)[0].isDirectory());
    EXPECT_EQ((*items)[1].path, Directory::getDocumentsPath());
    EXPECT_TRUE((*items)[2].isFile());

    EXPECT_FALSE(Directory::createDirectory(files + "/Cache")) << "it exists";
    EXPECT_FALSE(Directory::remove(files)) << "it isn't empty";
    EXPECT_TRUE(Directory::remove(files + "/b"));
    EXPECT_FALSE(Directory::exists(files + "/b"));
    EXPECT_EQ(Directory::find(files + "/b"), std::nullopt);
    EXPECT_FALSE(Directory::initialize("/dev/null/files"));
}

} // namespace
} // namespace gorvanBase::IO
