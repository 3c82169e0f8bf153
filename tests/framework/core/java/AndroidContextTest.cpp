#include "framework/core/java/AndroidContext.h"

#include "framework/core/io/AssetManager.h"
#include "framework/core/io/Directory.h"

#include <gtest/gtest.h>

#include "tests/support/JavaShell.h"

namespace {

class NoAssets : public gorvanBase::IO::AssetManager {
public:
    gorvanBase::IO::StreamPtr open(const std::string&) override { return nullptr; }
    bool exists(const std::string&) override { return false; }
    std::vector<std::string> list(const std::string&) override { return {}; }
};

} // namespace

TEST(AndroidInit, KeepsWhatTheShellGivesAndMakesTheGamesDirectories)
{
    auto& shell = JavaShell::start();
    std::string files = testing::TempDir() + "android-init-" + std::to_string(getpid());
    NoAssets assets;
    JNIEnv* env = GX_android_get_current_JNIEnv();

    GX_android_init(GX_android_get_VM(), shell.activity(files, &assets));
    GXAndroidContext& context = *GX_android_get_context();
    EXPECT_EQ(context.filesDirectory, files);
    EXPECT_EQ(context.assetManager, &assets);
    EXPECT_EQ(env->GetObjectRefType(context.javaAssetManager), JNIGlobalRefType);
    EXPECT_EQ(std::filesystem::file_size(files + "/Cache/corvex.sign"), 0u);
    EXPECT_TRUE(std::filesystem::is_directory(files + "/Documents"));

    const jobject first = context.javaAssetManager;
    GX_android_init(GX_android_get_VM(), shell.activity(files, &assets));
    EXPECT_EQ(env->GetObjectRefType(context.javaAssetManager), JNIGlobalRefType);
    EXPECT_EQ(env->GetObjectRefType(first), JNIInvalidRefType) << "another activity has taken its place";

    GX_android_terminate();
    EXPECT_EQ(context.assetManager, nullptr);
    EXPECT_EQ(context.filesDirectory, "");
    std::filesystem::remove_all(files);
}

TEST(AndroidInit, WithoutAnActivityTheContextStaysEmpty)
{
    JavaShell::start();
    GX_android_init(GX_android_get_VM(), nullptr);
    EXPECT_EQ(GX_android_get_context()->filesDirectory, "");
    EXPECT_NE(GX_android_get_VM(), nullptr);
}

TEST(AndroidDeathTest, TheGameCanEndItselfThroughTheShell)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // the machine's threads don't survive a fork
    JavaShell::start();
    EXPECT_DEATH(GX_android_throw("no %s left", "way"), "no way left");
}
