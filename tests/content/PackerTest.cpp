#include "Files.h"
#include "Json.h"
#include "Missing.h"
#include "Packs.h"
#include "Recipe.h"
#include "Workshop.h"

#include "framework/core/archive/NtyReader.h"
#include "framework/core/codec/Checksum.h"
#include "tests/support/TemporaryFolder.h"

#include <gmock/gmock.h>

using namespace content;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

const char kKey[] = "0123456789abcdefghijklmn";

Product file(const std::string& name, const std::string& pack, const std::string& bytes)
{
    return {name, pack, bytes, [bytes] { return bytes; }};
}

TEST(PackerJson, IsWrittenAsItWasRead)
{
    for (const std::string text : {R"(["a\u0009b\u001f\n\"\\あ"])", R"({"\u0001":[true,null]})",
                                   "[1234567890123456,800000000,-3,0.1,0.30000000000000004]"})
        EXPECT_EQ(Json::parse(text, "test").dump(), text);
}

TEST(PackerJson, ShowsWhereAFileIsBroken)
{
    EXPECT_EXIT(Json::parse(R"({"first": 1, "second": 2 "third": 3})", "units.json"),
                testing::ExitedWithCode(1), "units.json(.|\n)*\"second\": 2 \"third\"");
}

class Packer : public testing::Test {
protected:
    size_t run()
    {
        std::vector<Product> all = products_;
        all.push_back(
            file("deployment.json", kLoose, R"({"keys": {"resource": "0123456789abcdefghijklmn"}})"));
        made_ = makeAll(all, folder_ / "made");
        return packAll(all, folder_ / "made", folder_ / "content", folder_ / "download");
    }

    /// The path of the only container of a type.
    std::string container(const std::string& type)
    {
        const std::vector<std::string> found = filesBelow(folder_ / "download/" + type, ".nty");
        EXPECT_THAT(found, SizeIs(1));
        return found.empty() ? "" : found.front();
    }

    static std::string member(const std::string& archive, const std::string& name)
    {
        const auto reader = gorvanBase::Data::NtyReader::fromFile(archive);
        const auto index = reader ? reader->findSegmentByTitle(name) : std::nullopt;
        gorvanBase::IO::StreamPtr stream;
        std::string bytes;
        if (index &&
            reader->getContentStream(*index, gorvanBase::Data::GX159::GorvanKey(kKey), stream) == GX_OK)
            gorvanBase::IO::readToEnd(*stream, bytes);
        return bytes;
    }

    TemporaryFolder folder_;
    std::vector<Product> products_;
    size_t made_ = 0;
};

TEST_F(Packer, PutsEveryFileWhereTheGameLooksForIt)
{
    products_ = {file("start.png", "BOOT", "picture"), file("fox.png", "unit", "fox"),
                 file("hosts.txt", kLoose, "here")};
    run();
    EXPECT_EQ(member(folder_ / "content/BOOT.DAT", "start.png"), "picture");
    EXPECT_EQ(member(container("unit"), "fox.png"), "fox");
    EXPECT_EQ(readFile(folder_ / "content/hosts.txt"), "here");
}

TEST_F(Packer, ListsContainersOfEveryTypeWithTheirChecksums)
{
    products_ = {file("fox.png", "unit", "fox")};
    run();
    const Json list = Json::load(folder_ / "download/containers.json")["resources"];
    EXPECT_THAT(list.list(), SizeIs(31));
    for (const Json& entry : list.list()) {
        const std::string path = folder_ / "download/" + entry["type"].text() + "/" + entry["name"].text();
        const std::string bytes = readFile(path);
        EXPECT_EQ(entry["size"].number(), bytes.size()) << path;
        EXPECT_EQ(entry["crc32"].number(), GX_crc32(0, bytes.data(), bytes.size())) << path;
    }
}

TEST_F(Packer, MakesOnlyWhatHasChanged)
{
    products_ = {file("a.png", "BOOT", "a"), file("b.png", "DATA", "b")};
    run();
    EXPECT_EQ(run(), 0u);
    EXPECT_EQ(made_, 0u);

    products_[0] = file("a.png", "BOOT", "other");
    EXPECT_EQ(run(), 1u);
    EXPECT_EQ(made_, 1u);
    EXPECT_EQ(member(folder_ / "content/BOOT.DAT", "a.png"), "other");
}

TEST_F(Packer, NamesAChangedContainerAnew)
{
    products_ = {file("fox.png", "unit", "fox")};
    run();
    const std::string before = container("unit");
    products_ = {file("fox.png", "unit", "red fox")};
    run();
    EXPECT_NE(container("unit"), before);
}

TEST_F(Packer, ForgetsWhatNobodyMakesAnyMore)
{
    products_ = {file("a.png", "BOOT", "a"), file("b.png", "BOOT", "b")};
    run();
    products_.pop_back();
    run();
    EXPECT_FALSE(exists(folder_ / "made/b.png"));
    EXPECT_EQ(member(folder_ / "content/BOOT.DAT", "b.png"), "");

    for (const char* table : {"data/vote.json", "data/players/ready.json"})
        writeFile(folder_ / table, "{}");
    copyTables(folder_.path(), folder_ / "tables");
    removeFile(folder_ / "data/vote.json");
    copyTables(folder_.path(), folder_ / "tables");
    EXPECT_THAT(filesBelow(folder_ / "tables", ".json"), ElementsAre(folder_ / "tables/players/ready.json"));
}

TEST_F(Packer, TellsWhatTheCodeNamesAndNobodyMakes)
{
    writeFile(folder_ / "code/Home.cpp", R"(show("a.png"); show("b.png"); // "c.png"
        format("unit_%03d.png", n); format("coin_%s.png", size); open("/home.json"); say("no such.png is there");
        show(name + "_off.png");)");
    EXPECT_THAT(missingNames({file("a.png", "", ""), file("unit_007.png", "", "")}, folder_ / "code"),
                ElementsAre(testing::StartsWith("b.png "), testing::StartsWith("coin_%s.png ")));
}

TEST_F(Packer, TellsWhatTablesAndStoriesNameAndNobodyMakes)
{
    writeFile(folder_ / "data/banners.json",
              R"([{"file_path": "a.png"},{"file_path":"b.png","ways":["c_%d.png","d.ssd"]}])");
    writeFile(folder_ / "story/quest_1_op.story", "scene a.png \"title\" e.ogg\n");
    EXPECT_THAT(missingInContent({file("a.png", "", "")}, folder_.path()),
                ElementsAre(testing::StartsWith("b.png "), testing::StartsWith("d.ssd "),
                            testing::StartsWith("e.ogg ")));
}

TEST_F(Packer, TellsWhichKeysNoCodeReads)
{
    writeFile(folder_ / "src/Quest.cpp", R"(line.getValue("quests"); quest.getValue("skill/stamina");)");
    writeFile(folder_ / "data/stages.json", R"({"quests": [{"stamina": 5}, {"stamnia": 5}]})");
    EXPECT_THAT(unreadKeys(folder_.path(), folder_ / "src"), ElementsAre(testing::StartsWith("stamnia ")));
}

TEST(PackerRecipe, IsNamedWhenItHoldsASlip)
{
    Recipe recipe{.name = "myp_bg.png", .group = "home: ground", .family = "background"};
    recipe.values.set("scene", std::string("festivl"));
    art::Pen pen(10, 10);
    EXPECT_EXIT(draw(pen, recipe), testing::ExitedWithCode(1),
                "home.json, myp_bg.png: there is no scene \"festivl\"");
}

TEST(PackerRecipe, IsRefusedWhenNobodyCouldReadItsCaption)
{
    Recipe recipe{.name = "ok.png", .group = "home: buttons", .family = "button", .caption = "ユニット"};
    art::Pen pen(60, 30);
    draw(pen, recipe);
    recipe.caption += recipe.caption + recipe.caption;
    EXPECT_EXIT(draw(pen, recipe), testing::ExitedWithCode(1),
                "home.json, ok.png: .* is too long to be read");
}

struct Fit {
    const char* pattern;
    const char* name;
    bool fits;
};
const Fit kFits[] = {
    {"a.png", "a.png", true},
    {"a.png", "a.pngs", false},
    {"unit_%d.png", "unit_42.png", true},
    {"unit_%d.png", "unit_.png", false},
    {"unit_%d.png", "unit_x.png", false},
    {"unit_%06lld.png", "unit_000042.png", true},
    {"coin_%s_%s.png", "coin_s_ssr.png", true},
    {"%s.png", "", false},
};

TEST(Pattern, FitsWhatItCanPrint)
{
    for (const Fit& fit : kFits)
        EXPECT_EQ(fits(fit.pattern, fit.name), fit.fits) << fit.pattern << " " << fit.name;
}

} // namespace
