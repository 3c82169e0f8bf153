#include "Files.h"
#include "Json.h"
#include "Maker.h"
#include "Missing.h"
#include "Recipe.h"
#include "Workshop.h"
#include "drawing/Text.h"

#include "framework/animation/SSFile.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <functional>
#include <map>
#include <regex>
#include <set>

// The sample game's own files: every reference leads somewhere, every picture shows something.

using namespace content;

namespace {

const char kContent[] = "content";

const std::vector<Product>& products()
{
    static const std::vector<Product> all = allProducts(kContent);
    return all;
}

const std::set<std::string>& names()
{
    static const std::set<std::string> all = [] {
        std::set<std::string> names;
        for (const Product& product : products())
            names.insert(product.name);
        return names;
    }();
    return all;
}

bool isEmpty(cairo_surface_t* surface)
{
    cairo_surface_flush(surface);
    const unsigned char* pixels = cairo_image_surface_get_data(surface);
    const int length = cairo_image_surface_get_stride(surface) * cairo_image_surface_get_height(surface);
    for (int i = 0; i < length; ++i)
        if (pixels[i]) return false;
    return true;
}

/// Calls `found` with every text in a JSON value.
void forTexts(const Json& json, const std::function<void(const std::string&)>& found)
{
    if (json.kind() == Json::Kind::Text) found(json.text());
    for (const Json& item : json.list())
        forTexts(item, found);
    for (const auto& [key, value] : json.members())
        forTexts(value, found);
}

TEST(Content, NoNameIsMadeTwice)
{
    EXPECT_EQ(names().size(), products().size());
}

TEST(Content, OnePictureOfEachGroupShowsSomething)
{
    std::map<std::string, const Recipe*> groups;
    const std::vector<Recipe> recipes = readRecipes(kContent);
    for (const Recipe& recipe : recipes)
        groups[recipe.group + recipe.family] = &recipe;
    for (const auto& [group, recipe] : groups) {
        art::Pen pen(recipe->width, recipe->height);
        draw(pen, *recipe);
        EXPECT_FALSE(isEmpty(pen.surface())) << recipe->name;
    }
}

/// All packs have this mark, also those from the box, where there is no SR in one of some 140.
TEST(Content, TheMarkOfAPackPromisesNoRarity)
{
    const Json captions = Json::load(std::string(kContent) + "/art/captions.json");
    for (const char* mark : {"gasha_icon_7plus2", "gasha_icon_7plus2_off"})
        EXPECT_EQ(captions[mark].text().find("SR"), std::string::npos) << mark;
}

TEST(Content, EveryCaptionHasItsPicture)
{
    const Json captions = Json::load(std::string(kContent) + "/art/captions.json");
    for (const auto& [name, caption] : captions.members())
        EXPECT_TRUE(names().contains(name + ".png") || names().contains(name + "_off.png")) << name;
}

/// Both take the same tickets. Whom one of them doesn't sell, the other does.
TEST(Content, TheShopsForAnSSRShowWhomTheySell)
{
    const std::map<std::string, std::string> gachas = {{"gasha_ssrexchange_hedder.png", "141"},
                                                       {"ring_head_limitedtime.png", "142"}};
    const Json shops = Json::load(std::string(kContent) + "/data/exchange_places.json");
    std::set<std::string> sold;
    for (const Json& shop : shops["places"].list())
        for (const Json& offer : shop["offers"].list()) {
            sold.insert(offer["gacha"].dump() + " " + offer["get"].text());
            if (offer["gacha"]) EXPECT_EQ(offer["for"].text(), "exchange 2 1") << "as their title says";
        }
    const auto sells = [&](const std::string& gacha, const Json& unit) {
        return sold.contains(gacha + " unit " + unit["number"].dump() + " 1");
    };
    size_t shown = 0;
    for (const Recipe& recipe : readRecipes(kContent)) {
        const auto gacha = gachas.find(recipe.name);
        if (gacha == gachas.end()) continue;
        for (const Json& hero : recipe.values["heroes"].list()) {
            EXPECT_TRUE(sells(gacha->second, hero)) << recipe.name << ": " << hero["name"].text();
            ++shown;
        }
    }
    EXPECT_GT(shown, 0u);
    const Json units = Json::load(std::string(kContent) + "/data/units.json");
    for (const Json& unit : units["units"].list())
        if (unit["rarity"].number() == 4 && !unit["role"])
            EXPECT_TRUE(sells("141", unit) || sells("142", unit)) << unit["name"].text();
}

TEST(Content, TheFontsHaveEveryLetterOfTheTexts)
{
    const auto check = [](const std::string& text) { EXPECT_EQ(art::missingLetters(text), "") << text; };
    forTexts(Json::load(std::string(kContent) + "/art/captions.json"), check);
    for (const std::string& path : filesBelow(std::string(kContent) + "/data", ".json"))
        forTexts(Json::load(path), check);
}

TEST(Content, EveryFileThatATableOrStoryNamesIsThere)
{
    EXPECT_THAT(missingInContent(products(), kContent), testing::IsEmpty());
}

TEST(Content, TheFrogsAtTheFountainAreThoseThatAreCaught)
{
    std::map<std::string, std::string> shown; // the units' numbers
    for (const Recipe& recipe : readRecipes(kContent))
        shown[recipe.name] = recipe.values["number"].dump();
    const Json fountain = Json::load(std::string(kContent) + "/data/fountain.json");
    int size = 0;
    for (const Json& caught : fountain["brings"].list()) {
        const std::string picture = "part_fountain_frog_" + std::to_string(++size) + ".png";
        EXPECT_THAT(caught.text(), testing::StartsWith("unit " + shown[picture] + " ")) << picture;
    }
}

TEST(Content, EveryKeyOfATableOrRecipeIsReadByTheCode)
{
    EXPECT_THAT(unreadKeys(kContent, "src"), testing::IsEmpty());
}

/// The pictures that player scripts look for, each with one of the scripts.
std::map<std::string, std::string> picturesInScripts()
{
    const std::regex pattern(R"(\n[a-z-]+ "([^"]+\.png)(?:@\d+)?")");
    std::map<std::string, std::string> pictures;
    for (const std::string& path : filesBelow("tests/play", ".play")) {
        const std::string script = readFile(path);
        for (std::sregex_iterator name(script.begin(), script.end(), pattern), end; name != end; ++name)
            pictures[name->str(1)] = path;
    }
    return pictures;
}

// expect-not would hold for ever with a misspelt one.
TEST(Content, EveryPictureThatAPlayerScriptLooksForIsThere)
{
    for (const auto& [name, script] : picturesInScripts())
        EXPECT_TRUE(names().contains(name)) << name << " in " << script;
}

// A cell that reaches beyond its picture would show the picture's neighbours in their sheet.
TEST(Content, EveryPictureOfAnAnimationIsThereAndHoldsItsCells)
{
    constexpr double kPixelsPerPoint = 2;
    std::map<std::string, Recipe> pictures;
    for (const Recipe& recipe : readRecipes(kContent)) {
        const bool isPlaceholder =
            recipe.text("shape") == "dot" || recipe.name.find("dummy") != std::string::npos;
        if (!isPlaceholder) pictures[recipe.name] = recipe;
    }

    for (const Product& product : products()) {
        if (!product.name.ends_with(".ssd")) continue;
        const std::string bytes = product.make();
        const auto file = readSSFile({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
        ASSERT_TRUE(file) << product.name;
        for (const std::string& image : file->images)
            EXPECT_TRUE(names().contains(image)) << image << " in " << product.name;

        std::set<std::string> tooSmall;
        for (const GXSSFrame& frame : file->data.frames) {
            for (const GXSSEntry& cell : frame) {
                const auto image =
                    static_cast<size_t>(file->data.parts[static_cast<size_t>(cell.part)].image);
                const auto picture =
                    image < file->images.size() ? pictures.find(file->images[image]) : pictures.end();
                if (picture == pictures.end()) continue;
                if (cell.sourceX + cell.sourceWidth > picture->second.width * kPixelsPerPoint + 1 ||
                    cell.sourceY + cell.sourceHeight > picture->second.height * kPixelsPerPoint + 1)
                    tooSmall.insert(picture->first);
            }
        }
        EXPECT_EQ(tooSmall, std::set<std::string>()) << product.name;
    }
}

} // namespace
