#include "game/core/json/JSON.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/util/UtilFunc.h"

#include <algorithm>

namespace {

struct Element {
    int number;
    std::string_view word;
    const char* name;
    int index;
};
constexpr Element kElements[] = {
    {5, "red", "赤", 4},   {4, "blue", "青", 3},        {3, "green", "緑", 2}, {1, "white", "白", 0},
    {2, "black", "黒", 1}, {6, "material", "素材", -1}, {7, "gold", "金", 5},  {8, "silver", "銀", 6},
};
constexpr Element kNoElement = {0, "", "", -1};

const Element& elementOf(int number)
{
    const auto* found = std::ranges::find(kElements, number, &Element::number);
    return found != std::end(kElements) ? *found : kNoElement;
}

const Element& elementOf(std::string_view word)
{
    const auto* found = std::ranges::find(kElements, word, &Element::word);
    return found != std::end(kElements) ? *found : kNoElement;
}

/// "n" to "ssr"; empty for another rarity.
std::string_view rarityWord(int rarity)
{
    constexpr std::string_view kWords[] = {"", "n", "r", "sr", "ssr"};
    return rarity >= 0 && rarity < 500 ? kWords[rarity / 100] : "";
}

} // namespace

std::string UtilFunc::getConvertStringColor(int element)
{
    return std::string(elementOf(element).word);
}

std::string UtilFunc::getConvertStringColorName(int element)
{
    return elementOf(element).name;
}

std::string UtilFunc::getConvertStringColorName(std::string_view word)
{
    return elementOf(word).name;
}

int UtilFunc::getConvertStringElement(std::string_view word)
{
    return elementOf(word).number;
}

int UtilFunc::getElementIndex(int element)
{
    return elementOf(element).index;
}

std::vector<int> UtilFunc::getVariableSupportType(int type)
{
    if (type == 7) return {3, 4, 5, 7};
    if (type == 8) return {1, 2, 8};
    return {};
}

bool UtilFunc::canSupportVariableType(int type, int element)
{
    const std::vector<int> elements = getVariableSupportType(type);
    return std::ranges::find(elements, element) != elements.end();
}

std::string UtilFunc::createRarityString(int rarity)
{
    switch (rarity / 100) {
    case 2: return "R";
    case 3: return "SR";
    case 4: return "SSR";
    default: return "N";
    }
}

bool UtilFunc::isContainUnitInCache(int64_t userCardId)
{
    return UnitCacheController::getUnitCacheController().find(userCardId);
}

std::string UtilFunc::getSerif(const UserCardInfo& card)
{
    const auto file = JSON::parseFile(fill("character_serif_%06d.json", {card.character.characterId}));
    const JSON::Value lines = file ? file->getRoot().getValue("common_serifs") : JSON::Value();
    const int count = static_cast<int>(lines.getLength());
    return count > 0 ? JSON::getString(lines.getValue(getRandamInt(0, count - 1))) : "";
}

std::string UtilFunc::getUnitRarityFilename(int rarity, bool ability)
{
    const std::string_view word = rarityWord(rarity);
    return word.empty() ? "" : fill(ability ? "ability_coin_l_%s.png" : "coin_l_%s.png", {word});
}

std::string UtilFunc::getUnitFrameFilename(int rarity, std::string_view kind)
{
    const std::string_view word = rarityWord(rarity);
    return word.empty() ? "" : fill("frame_non_%s_%s.png", {word, kind});
}

engine::Size UtilFunc::getResizedRatio(engine::Size from, engine::Size to)
{
    return {from.width != 0 ? to.width / from.width : 0, from.height != 0 ? to.height / from.height : 0};
}
