#include "game/ui/download/OldResources.h"

#include "framework/core/io/Directory.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

TEST(OldResources, OnlyContainersOfTheOlderWayGo)
{
    const PlayerFiles files;
    const std::string cache = gorvanBase::IO::Directory::getCachePath() + "/";
    const char* const old[] = {"ui_0001.dat", "ui_0001.vb", "ui.tree"};
    const char* const kept[] = {"DATA.DAT", "res_list.nty", "ui.tree.txt", "container/ui_0001.dat"};
    std::filesystem::create_directory(cache + "container");
    for (const std::string name : old)
        std::ofstream(cache + name) << name;
    for (const std::string name : kept)
        std::ofstream(cache + name) << name;

    OldResources resources;
    while (!resources.findSome()) {
    }
    EXPECT_FALSE(resources.isEmpty());
    while (!resources.removeSome()) {
    }
    for (const std::string name : old)
        EXPECT_FALSE(std::filesystem::exists(cache + name)) << name;
    for (const std::string name : kept)
        EXPECT_TRUE(std::filesystem::exists(cache + name)) << name;

    OldResources next;
    while (!next.findSome()) {
    }
    EXPECT_TRUE(next.isEmpty());
}
