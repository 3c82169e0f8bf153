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

TEST(Content, EveryCaptionHasItsPicture)
{
    const Json captions = Json::load(std::string(kContent) + "/art/captions.json");
    for (const auto& [name, caption] : captions.members())
        EXPECT_TRUE(names().contains(name + ".png") || names().contains(name + "_off.png")) << name;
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

/// What stands in quotes in the code, alone or as a step of a path like "link_skill/item".
std::set<std::string> wordsInQuotes()
{
    const std::regex pattern(R"(["/]([\w ]+)(?=["/\\.?]))");
    std::set<std::string> words;
    for (const char* folder : {"src", "content"})
        for (const std::string& path : filesBelow(folder)) {
            if (!path.ends_with(".cpp") && !path.ends_with(".h")) continue;
            const std::string code = readFile(path);
            for (std::sregex_iterator word(code.begin(), code.end(), pattern), end; word != end; ++word)
                words.insert(word->str(1));
        }
    return words;
}

// Nobody would miss "stamina" in a quest with a "stamnia".
TEST(Content, EveryKeyOfATableOrPictureIsReadByTheCode)
{
    const std::set<std::string> read = wordsInQuotes();
    // The keys below these are names of their own, or rewards.
    const std::set<std::string> lists = {"lines", "packs",   "types",        "bodies",   "copies",  "drops",
                                         "waves", "enemies", "payback_text", "pictures", "calendar"};
    const std::function<void(const Json&, const std::string&, const std::string&)> check =
        [&](const Json& json, const std::string& name, const std::string& path) {
            for (const auto& [key, value] : json.members()) {
                EXPECT_TRUE(lists.contains(name) || read.contains(key)) << key << " in " << path;
                check(value, key, path);
            }
            for (const Json& item : json.list())
                check(item, "", path);
        };
    for (const std::filesystem::path path : filesBelow(kContent, ".json")) {
        const std::string folder = path.parent_path().filename();
        if (folder == "data" || folder == "players") check(Json::load(path), path.stem(), path);
        if (folder == "pictures") check(Json::load(path), folder, path);
    }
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
