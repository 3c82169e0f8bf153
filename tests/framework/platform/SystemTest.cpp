/*
 * Checks what the game asks of the device: its identity, sizes, clipboard, text measuring, links,
 * update check, motor and fonts. The suite sets up the Java side and a directory of its own once,
 * and its tests share both. Requests to the outside are read back from the shell's record, and the
 * answer to the update check arrives through runPosted.
 */
#include "framework/platform/GXAppPlatform.h"
#include "framework/platform/GXFontLoader.h"
#include "framework/platform/SystemDispatchers.h"

#include "engine/director/view.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/java/AndroidContext.h"
#include "framework/core/storage/GXFileSplitter.h"
#include "framework/platform/CXFontUtil.h"
#include "framework/platform/DeviceControl.h"

#include <gtest/gtest.h>

#include "tests/support/JavaShell.h"
#include "tests/support/MemoryAssets.h"

using namespace gorvanBase;

namespace {

/// The shell with an activity whose files are gone after the tests.
class System : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        // The process id keeps the directories of parallel runs apart.
        files = testing::TempDir() + "platform-" + std::to_string(getpid());
        GX_android_init(JavaShell::start().vm(), JavaShell::start().activity(files, nullptr));
        IO::Directory::initialize(files);
    }
    static void TearDownTestSuite() { std::filesystem::remove_all(files); }
    void SetUp() override { shell.takeRecord(); }

    JavaShell& shell = JavaShell::start();
    static inline std::string files;
};

} // namespace

TEST_F(System, KnowsTheDeviceAndTheGame)
{
    const GXAppPlatform& platform = GXAppPlatform::instance();
    EXPECT_EQ(platform.versionName, "1.0.0");
    EXPECT_EQ(platform.countryCode, "JP");
    EXPECT_EQ(platform.currencyCode, "JPY");
    EXPECT_FALSE(platform.osVersion.empty());
    EXPECT_EQ(platform.getDeviceId()->size(), 16u);
    EXPECT_EQ(IO::File::read(files + "/device-id"), platform.getDeviceId())
        << "the next start must find it again";
}

TEST_F(System, SizesComeInTheAskedUnit)
{
    const GXAppPlatform& platform = GXAppPlatform::instance();
    const int64_t bytes = platform.getDiskFreeSpace(kInternalStorage, kBytes);
    EXPECT_GT(bytes, 0);
    // The shift by 20 turns bytes into MiB. The disk may change between the two calls, hence the
    // slack of 100 MiB.
    EXPECT_NEAR(static_cast<double>(platform.getDiskFreeSpace(kInternalStorage, kMiB)),
                static_cast<double>(bytes >> 20), 100);
    EXPECT_EQ(platform.getDiskFreeSpace(DFI_TARGET(0), kBytes), 0);

    const MemoryInfo memory = platform.getMemoryInfo(kKiB);
    EXPECT_GT(memory.javaHeapTotal, memory.javaHeapAllocated);
    EXPECT_GT(memory.totalPss, 0);
    EXPECT_GT(memory.available, 0);
    EXPECT_GT(platform.getBatteryLevel(), 0);
}

TEST_F(System, TheClipboardKeepsATextAndMayBeEmpty)
{
    // Nothing was copied yet, which reads as no text and not as an empty one.
    EXPECT_EQ(getStringFromClipboard(), std::nullopt);
    // The frog needs two chars in Java, so the conversion must keep such pairs whole.
    setStringToClipboard("ゆうき🐸");
    EXPECT_EQ(getStringFromClipboard(), "ゆうき🐸");
}

TEST_F(System, TextsAreMeasuredInTheRegisteredFont)
{
    const std::optional<DrawSize> size = getDrawSize("🐸 ab", "body", 20, 0);
    ASSERT_TRUE(size);
    // Counts characters, not storage: frog, space, a and b make 4, though UTF-8 takes 7 bytes and
    // UTF-16 five units.
    EXPECT_EQ(size->length, 4u);
    EXPECT_GT(size->width, 0);
    EXPECT_GT(getDrawSize("ab ab ab", "body", 20, 30)->height, size->height) << "a limit wraps";
}

TEST_F(System, TextsThatTheDeviceWritesAreMeasuredInPoints)
{
    using gorvanApp::util::CXFontUtil;
    engine::View& view = engine::View::get();
    const engine::Size window = view.window();
    const DrawSize size = *getDrawSize("ab ab ab", "body", 20, 30);
    // The window is four times the design, so the text is measured larger and brought back to
    // points. Rounding on the way explains the tolerances below.
    view.setWindow({4 * engine::View::kDesign.width, 4 * engine::View::kDesign.height});
    const std::optional<DrawSize> points = CXFontUtil::getDrawSize("ab ab ab", "body", 20, 30);
    // Restored before the ASSERT, which could otherwise leave the test with the window still
    // enlarged.
    view.setWindow(window);
    ASSERT_TRUE(points);
    EXPECT_NEAR(points->width, size.width, 2);
    EXPECT_NEAR(points->height, size.height, 4);
    EXPECT_FALSE(CXFontUtil::getDrawSize("ab", "body", 0, 0));
}

TEST_F(System, AddressesAndTheStoreOpenOutsideTheGame)
{
    execUrlScheme("https://example.com/");
    execUpdate("not this", "market://details");
    EXPECT_EQ(shell.takeRecord(), "open: https://example.com/\nopen: market://details\n");
}

TEST_F(System, TheUpdateCheckAnswersOnce)
{
    std::vector<int> answers;
    setCallbackForCheckUpdate([&](int answer) { answers.push_back(answer); });
    shell.setAnswer("update", "2");
    checkUpdate(true, 3, "text");
    EXPECT_TRUE(answers.empty());
    shell.runPosted();
    // The second round must bring no further answer.
    shell.runPosted();
    EXPECT_EQ(answers, std::vector<int>{2});

    // The callback clears itself and then reads kept, which it owns. A length of 100 shows that it
    // wasn't destroyed while running.
    setCallbackForCheckUpdate([&answers, kept = std::string(100, 'x')](int) {
        setCallbackForCheckUpdate(nullptr); // it lives until it returns
        answers.push_back(int(kept.size()));
    });
    checkUpdate(true, 3, "text");
    shell.runPosted();
    EXPECT_EQ(answers, (std::vector<int>{2, 100}));
}

TEST_F(System, TheMotorRunsOnceItIsFound)
{
    namespace DeviceControl = Device::DeviceControl;
    // Earlier use may have left the motor initialized, and the first vibrate must fail without it.
    DeviceControl::dispose();
    EXPECT_EQ(DeviceControl::vibrate(1, 2), GX_FAILED);
    EXPECT_EQ(DeviceControl::initialize(), GX_OK);
    EXPECT_EQ(DeviceControl::initialize(), GX_OK);
    EXPECT_EQ(DeviceControl::vibrate(30, 2), GX_OK);
    EXPECT_EQ(shell.takeRecord(), "vibrate: 30 2\n");
}

TEST_F(System, FontsAreFoundWhereTheyLieOrInTheCache)
{
    GXFontLoader::initialize();
    IO::File::write(files + "/a.ttf", "font");
    IO::File::write(IO::Directory::getCachePath() + "/b.ttf", "font");

    EXPECT_EQ(GXFontLoader::load(files + "/a.ttf", "body"), GX_OK);
    EXPECT_EQ(GXFontLoader::load("b.ttf", "title"), GX_OK);
    EXPECT_EQ(GXFontLoader::load("missing.ttf", "other"), GX_FAILED);
    // A known key is answered without looking for the file, so body keeps the path of a.ttf.
    EXPECT_EQ(GXFontLoader::load("missing.ttf", "body"), GX_OK) << "the key is there already";

    EXPECT_EQ(GXFontLoader::getTypeface("body"), files + "/a.ttf");
    EXPECT_EQ(GXFontLoader::getTypeface("title"), IO::Directory::getCachePath() + "/b.ttf");
    // A failed load leaves no entry behind.
    EXPECT_EQ(GXFontLoader::getTypeface("other"), std::nullopt);
}

TEST_F(System, AFontInPartsIsPutTogetherAgainForANewEdition)
{
    const std::string file = IO::Directory::getCachePath() + "/c.ttf";
    IO::File::write(file, "first edition");
    // The cache holds an older edition under serial 1, so load must not be content with the file
    // that is there.
    util::GXFileSplitter::storeSerial("c.ttf", 1);
    MemoryAssets assets({{"c.ttf.idx", std::string(11, '\0') + '\2' + std::string(12, '\0')}}); // no parts
    GXFontLoader::initialize();
    EXPECT_EQ(GXFontLoader::load("c.ttf", "body"), GX_OK);
    // Put together from no parts, the file is empty, which proves that the first edition was
    // replaced.
    EXPECT_EQ(IO::File::read(file), "");
}
