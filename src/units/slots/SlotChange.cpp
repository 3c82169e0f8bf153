/*
 * Describes the two kinds of slot change as tables of paths, texts, pictures and functions, and
 * reads what the change of one unit needs. The screens and the effect are given a SlotChange and
 * work through its members, so a difference between the kinds belongs in these tables. Units are
 * picked for the list by suits(), from their records alone. SlotChangeNeeds comes from the
 * server's answer for one unit, and obstacles() turns it into lines for the player, where an empty
 * result means that the change can go ahead.
 */
#include "units/slots/SlotChange.h"

#include "game/core/util/UtilFunc.h"
#include "game/ui/help/HelpImageLayer.h"

#include <algorithm>

namespace {

// The division drops the last two digits: 300 to 399 count as 3 and 400 to 499 as 4, and units
// outside these two ranges are refused.
bool isRareFighter(const UserCardInfo& unit)
{
    const int32_t rarity = unit.rarity / 100;
    return !unit.character.isFrog && !unit.onlySupport && (rarity == 3 || rarity == 4);
}

// All limit breaks must be done, and the status must be exactly kNoSpecialSlot, so a unit with a
// special slot is left out whether that is open or not.
bool canOpenAssistSlot(const UserCardInfo& unit)
{
    return isRareFighter(unit) && !unit.isAssistAbilitySlotChanged &&
           unit.limitBreakCount == unit.limitBreakMaxCount &&
           unit.specialAbilitySlotStatus == UserCardInfo::kNoSpecialSlot;
}

/// Only slots of gold and silver units can take in further elements.
bool canBecomeVariable(const UserCardInfo& unit)
{
    // Limit breaks aren't looked at, unlike for the assist slot. A unit that still lacks some is
    // therefore listed, and obstacles() names the reason in its balloon.
    return isRareFighter(unit) && !unit.isVariableChanged &&
           !UtilFunc::getVariableSupportType(unit.mainElementNumber).empty();
}

// Each instance is a plain function that fits the pointer readMaterial. The needed quantity is
// taken from the concrete type and handed on beside the item.
template <class Material>
GrowthMaterial readAs(JSON::Value json)
{
    const Material material = Material::create(json);
    return {material, material.needQuantity};
}

// The unit isn't used, but the parameter has to stay for the function to fit `outcome`.
std::string tellOfAssistSlot(const UserCardInfo&)
{
    return "4つ目のアビリティスロットが解放ッ！\nアビリティを装備できるようになったッ！";
}

std::string tellOfVariableSlot(const UserCardInfo& unit)
{
    std::string elements;
    // The separator goes before each name except the first: A and B become "A・B", and a single A
    // stays without one.
    for (const int element : UtilFunc::getVariableSupportType(unit.mainElementNumber))
        elements += (elements.empty() ? "" : "・") + UtilFunc::getConvertStringColorName(element);
    return "3つ目のアビリティスロットが変化ッ！\n" + elements + "の\nアビリティを装備できるようになったッ！";
}

} // namespace

// The designated initializers must keep the order in which the members are declared. In the
// animations, `items` takes the number of items and `item` the place of one, counted from 1 and
// padded to four digits: 2 becomes 0002.
const SlotChange SlotChange::kAssist{
    .path = "/assist_ability_slots",
    .scene = "UnitAASScene",
    .resultScene = "UnitAASResultScene",
    .list = UnitTableFilter::kAssistSlot,
    .suits = canOpenAssistSlot,
    .readMaterial = readAs<AASMaterialInfo>,
    .texts = {.title = "assist_base_select_title",
              .nobody = "assist_base_nothing",
              .confirmTitle = "assist_confirm_title",
              .amounts = "assist_item",
              .advice = "assist_base_select",
              .nobodyTitle = "スロット解放できるユニットがいません",
              .question = "以下のアイテムを消費します。\nスロットを解放しますか？",
              .ready = "アビリティスロットが解放できます"},
    .pictures = {"cmn_btn_assist.png", "cmn_btn_assist_off.png", HelpImageLayer::kAssistAbilitySlot},
    .animations = {.unit = "unit_assist_anime_01base_0001_anime.ssd",
                   .items = "unit_assist_anime_02item_%04d_anime.ssd",
                   .words = "unit_assist_anime_03text_0001_anime.ssd",
                   .item = "unit_assist_anime_item_%04d.png"},
    .outcome = tellOfAssistSlot,
};

const SlotChange SlotChange::kVariable{
    .path = "/variable_ability_slots",
    .scene = "UnitVariableScene",
    .resultScene = "UnitVariableResultScene",
    .list = UnitTableFilter::kVariableSlot,
    .suits = canBecomeVariable,
    .readMaterial = readAs<VariableMaterialInfo>,
    .texts = {.title = "variable_base_select_title",
              .nobody = "variable_base_nothing",
              .confirmTitle = "variable_confirm_title",
              .amounts = "limit_item",
              .advice = "variable_base_select",
              .nobodyTitle = "ヴァリアブル変化できるユニットがいません",
              .question = "以下のアイテムを消費します。\nヴァリアブル変化を行いますか？",
              .ready = "ヴァリアブル変化できます"},
    .pictures = {"cmn_btn_variable.png", "cmn_btn_variable_off.png", HelpImageLayer::kVariable},
    .animations = {.unit = "unit_variable_anime_01base_0001_anime.ssd",
                   .items = "unit_variable_anime_02item_%04d_anime.ssd",
                   .words = "unit_variable_anime_03text_0001_anime.ssd",
                   .item = "unit_variable_anime_item_%04d.png"},
    .outcome = tellOfVariableSlot,
};

SlotChangeNeeds SlotChangeNeeds::read(const SlotChange& change, JSON::Value json)
{
    SlotChangeNeeds needs;
    for (JSON::Value material : json.getValue("materials"))
        needs.materials.push_back(change.readMaterial(material));
    needs.needCost = JSON::getInteger32(json, "need_cost");
    // Price and gold come from the same answer, so they belong to the same moment. Owning exactly
    // the price is enough.
    needs.hasEnoughMoney = JSON::getInteger32(json, "current_user/current_money") >= needs.needCost;
    return needs;
}

// The checks don't depend on each other, so up to three lines come back, in this order. An empty
// list of materials counts as complete, since all_of is true for it.
std::vector<std::string> SlotChangeNeeds::obstacles(const UserCardInfo& unit) const
{
    std::vector<std::string> obstacles;
    if (unit.limitBreakCount != unit.limitBreakMaxCount) obstacles.push_back("最終限界突破をしていません");
    if (!std::ranges::all_of(materials, &GrowthMaterial::isEnough))
        obstacles.push_back("必須アイテムが不足しています");
    if (!hasEnoughMoney) obstacles.push_back("所持金が不足しています");
    return obstacles;
}
