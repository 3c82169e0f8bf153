#include "framework/core/io/Path.h"

#include <gtest/gtest.h>

namespace gorvanBase::IO::Path {
namespace {

using Text = std::optional<std::string>;

TEST(Path, SplitsIntoFolderAndName)
{
    struct Case {
        std::string path;
        Text folder, name;
    };
    const Case kCases[] = {
        {"a/b/c.png", "a/b", "c.png"},
        {"/c.png", "/", "c.png"},
        {"c.png", "c.png", "c.png"},
        {"a/b/", "a/b/", {}},
        {"", {}, {}},
        {std::string(kMaxLength + 1, 'a'), {}, {}},
    };
    for (const Case& c : kCases) {
        EXPECT_EQ(getPathName(c.path), c.folder) << c.path;
        EXPECT_EQ(getFileName(c.path), c.name) << c.path;
    }
}

TEST(Path, CombinesWithOneSlash)
{
    struct Case {
        std::string folder, name;
        Text whole;
    };
    const Case kCases[] = {
        {"dir", "/x", "dir/x"}, {"dir/", "x", "dir/x"}, {"dir", "x", "dir/x"},
        {"", "x", "x"},         {"dir", "", "dir"},     {std::string(1000, 'a'), std::string(30, 'b'), {}},
    };
    for (const Case& c : kCases)
        EXPECT_EQ(combinePathName(c.folder, c.name), c.whole) << c.folder << " + " << c.name;
}

TEST(Path, WebViewsOpenFilesAndAssets)
{
    EXPECT_EQ(lookupPathNameForGN("/data/x"), "file:///data/x");
    EXPECT_EQ(lookupPathNameForGN("img/a.png"), "file:///android_asset/img/a.png");
}

} // namespace
} // namespace gorvanBase::IO::Path
