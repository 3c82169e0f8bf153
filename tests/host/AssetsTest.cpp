#include "host/Assets.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

TEST(FolderAssets, OpensItsFilesAndNoOthers)
{
    namespace fs = std::filesystem;
    const fs::path folder = testing::TempDir() + "assets-" + std::to_string(getpid());
    fs::create_directories(folder / "inside" / "sound");
    std::ofstream(folder / "secret") << "secret";
    std::ofstream(folder / "inside" / "BOOT.DAT") << "boot";
    std::ofstream(folder / "inside" / "sound" / "a.ogg") << "a";

    host::FolderAssets assets(folder / "inside", {{"deployment.json", "{}"}});
    const gorvanBase::IO::StreamPtr boot = assets.open("BOOT.DAT");
    ASSERT_TRUE(boot);
    EXPECT_EQ(boot->getLength(), 4);
    EXPECT_TRUE(assets.exists("sound/a.ogg"));
    ASSERT_TRUE(assets.open("deployment.json"));
    EXPECT_EQ(assets.open("deployment.json")->getLength(), 2);
    EXPECT_EQ(assets.list(""), (std::vector<std::string>{"BOOT.DAT", "sound"}));
    EXPECT_EQ(assets.list("missing"), std::vector<std::string>());
    for (const std::string& name :
         {std::string("../secret"), (folder / "secret").string(), std::string("sound"), std::string(""),
          std::string("sound/../../secret")}) {
        EXPECT_FALSE(assets.exists(name)) << name;
        EXPECT_FALSE(assets.open(name)) << name;
    }
    fs::remove_all(folder);
}
