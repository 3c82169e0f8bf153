/*
 * Writes settings to a file in a temporary folder and reads them back with a second object, as a
 * later start of the program would. Changes reach the file only through flush, and damaged lines
 * are skipped one by one.
 */
#include "engine/base/settings.h"

#include "tests/support/TemporaryFolder.h"

#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>

namespace engine {
namespace {

class SettingsTest : public testing::Test {
protected:
    const TemporaryFolder folder;
    const std::string path = folder / "settings";
};

TEST_F(SettingsTest, OutliveTheProgramOnceFlushed)
{
    Settings before(path);
    before.setInt("lowest", std::numeric_limits<int>::min());
    before.setFloat("volume", 0.1f);
    before.setInt("sound = off\t?", 1);
    EXPECT_FALSE(std::filesystem::exists(path));
    EXPECT_TRUE(before.flush());

    const Settings after(path);
    EXPECT_EQ(after.getInt("lowest"), std::numeric_limits<int>::min());
    EXPECT_EQ(after.getFloat("volume"), 0.1f);
    EXPECT_TRUE(after.getBool("sound = off\t?"));
    EXPECT_EQ(after.getInt("never set", 5), 5);
}

TEST_F(SettingsTest, KeepTheOldFileWhenTheNewOneCannotBeWritten)
{
    Settings settings(path);
    settings.setInt("stage", 1);
    ASSERT_TRUE(settings.flush());
    // A folder of this name keeps the new file from being written, so the flush fails before it
    // touches the old one.
    std::filesystem::create_directory(path + ".new"); // in the way
    settings.setInt("stage", 2);
    EXPECT_FALSE(settings.flush());
    EXPECT_EQ(Settings(path).getInt("stage"), 1);
    std::filesystem::remove(path + ".new");
    EXPECT_TRUE(settings.flush()) << "the change is still due";
    EXPECT_EQ(Settings(path).getInt("stage"), 2);
}

TEST_F(SettingsTest, SkipWhatIsDamaged)
{
    // Number, one space, name. A missing part, nan or a leading space spoils a line; 1e99 is cut
    // to the largest int, and the last line needs no line break.
    std::ofstream(path) << "3 three\n\nx y\n4\n1e99 huge\nnan none\n 5 five\n7 seven";
    const Settings settings(path);
    EXPECT_EQ(settings.getInt("three"), 3);
    EXPECT_EQ(settings.getInt("huge"), std::numeric_limits<int>::max());
    EXPECT_EQ(settings.getInt("seven"), 7);
    EXPECT_EQ(settings.getInt("none", -1), -1);
    EXPECT_EQ(settings.getInt("five", -1), -1);
}

} // namespace
} // namespace engine
