#include "quest/result/UnitLevelUpPopup.h"

#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "quest/result/ResultMotions.h"
#include "units/sprite/UnitInAnimation.h"

#include <algorithm>

using namespace engine;
using namespace ResultMotions;
using GrowthUnits::Unit;

namespace {

constexpr int kPlaces = 5;

std::string createRarityImageFileName(int rarity, int limitBreaks)
{
    return fill("zyn_rare_%s_%d.png", {QuestCardInfo::rarityLabel(std::max(rarity, 100)), limitBreaks});
}

/// One line of the popup. Its animation is chosen by the length of the rise.
Film parameterLine(int number, const std::string& name, int64_t before, int64_t after)
{
    using Zero = UnitInAnimation::Zero;
    const int64_t rise = std::max<int64_t>(after - before, 0);
    UnitInAnimation digits;
    const auto add = [&](const std::string& kind, int64_t value, Zero zero) {
        digits.number("rst_unit_lvup_parameter_no_" + kind + "_" + name + "_0%d.png", kPlaces,
                      "rst_lvup_parameter_no_" + kind + "_000%s.png", value, zero);
    };
    add("before", before, Zero::Digit);
    add("after", after, Zero::Blank);
    add("rise", rise, Zero::Blank);
    const int length = std::min(static_cast<int>(std::to_string(rise).size()), kPlaces);
    return {fill("rst_unit_lvup_0%d_parameter_%s_0%d_stop.ssd", {number, name, length}), View::kCentre, 32,
            digits};
}

} // namespace

UnitLevelUpPopup::UnitLevelUpPopup(const Unit& unit)
    : shade_(darken(this, 145, 0)), card_(put(this, Node::create(), {330, 0}, Anchor::kLowerLeft, 1))
{
    const bool isLarge = showNextRelease(unit);
    playOnce(card_,
             {isLarge ? "rst_unit_lvup_01_bg_l.ssd" : "rst_unit_lvup_01_bg_m.ssd", View::kCentre, 32,
              replacing({
                  {"unit_type_txt_dummy.png", "unit_type_txt_" + unit.mainElement + ".png"},
                  {"rst_unit_lvup_popup.png", fill("zyn_popup_%d_l.png", {unit.number})},
                  {"cmn_charaname_dummy.png", fill("cmn_charaname_%06d.png", {unit.characterId})},
                  {"rst_unit_lvup_rarity.png", createRarityImageFileName(unit.rarity, unit.limitBreakCount)},
              })});
    put(card_, createSerif(GrowthUnits::anyOf(unit.serifs), 230), {170, 235}, Anchor::kCentre, 32);
    showNumbers(unit);
    card_->run(sequence({delay(0.2f), glideTo(0.3f, {0, 0})}));
}

void UnitLevelUpPopup::close()
{
    UIAnimation::fadeOutAll(card_);
    fadeAway(shade_, 0.5f);
    run(sequence({delay(0.5f), removeSelf()}));
}

void UnitLevelUpPopup::showNumbers(const Unit& unit)
{
    playOnce(card_, parameterLine(2, "lv", unit.level.before, unit.level.after));
    playOnce(card_, parameterLine(3, "hp", unit.hitPointWithBonus.before, unit.hitPointWithBonus.after));
    playOnce(card_, parameterLine(4, "atk", unit.attackWithBonus.before, unit.attackWithBonus.after));
}

bool UnitLevelUpPopup::showNextRelease(const Unit& unit)
{
    if (!unit.supportSkill.isPresent() || unit.rarity <= 100) return false;
    // Both come with the next limit break, which takes the last level.
    const int missingLevels = unit.maxLevel - unit.level.after;
    if (unit.limitBreakBonus == "open_slot")
        showNextOpenSlot(missingLevels);
    else if (unit.limitBreakBonus == "enabled_support_skill" && !unit.supportSkill.enabled)
        showNextSupportSkill(unit, missingLevels);
    else
        return false;
    return true;
}

void UnitLevelUpPopup::showNextOpenSlot(int missingLevels)
{
    if (missingLevels > 0) write(fill("あと%dLvで", {missingLevels}), 14, {36, 100});
    write("追加アビリティスロット解放可能ッ！", 15, {40, 76});
}

void UnitLevelUpPopup::showNextSupportSkill(const Unit& unit, int missingLevels)
{
    if (missingLevels > 0) write(fill("あとLv%dでアビリティ", {missingLevels}), 14, {26, 100});
    write(unit.supportSkill.getName(), 14, {70, 78}, 14 * 14);
    write("を習得可能ッ！", 14, {200, 58});

    const int icon = unit.supportSkill.iconNumber;
    Sprite* base =
        put(card_, fill("cmn_skillicon_base_%s.png", {unit.mainElement}), {30, 73}, Anchor::kLowerLeft, 33);
    put(base, icon == 0 ? "unit_skillicon_0001.png" : fill("cmn_skillicon_%04d.png", {icon}), middleOf(base));
}

void UnitLevelUpPopup::write(const std::string& text, float size, Point place, float room)
{
    const FontDefinition looks{.font = "TT_TelopMin-H", .size = size, .shadow = kStandardShadow};
    put(card_, KemoLabelTTF::create(text, looks), place, Anchor::kLowerLeft, 33)->shortenWidth(room);
}
