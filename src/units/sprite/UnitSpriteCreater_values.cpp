// The numbers on and around a unit's coin.

#include "units/sprite/UnitSpriteCreater.h"

#include "engine/action/actions.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr const char* kNumberFont = "Formal436BT-Regular";
constexpr Colour kValueBlue{40, 161, 209};
constexpr Colour kRed{255, 0, 0};
constexpr int kShowsLevelBit = 0x100, kShowsMaxLevelBit = 0x1000;

Ref<KemoLabelTTF> label(const std::string& text, float size, Colour colour = kWhite,
                        const char* font = kNumberFont)
{
    return KemoLabelTTF::create(text, {.font = font, .size = size, .colour = colour});
}

/// Right-aligned lines, each with its height.
struct Line {
    std::string text;
    Point place;
    Colour colour = kWhite;
};
void addLines(Node* block, std::initializer_list<Line> lines, float size, const char* font)
{
    for (const Line& line : lines) {
        Ref<KemoLabelTTF> text = label(line.text, size, line.colour, font);
        text->setAnchor(1, 0.5f);
        text->setPosition(line.place);
        block->addChild(text);
    }
}

std::string valueOf(const UserCardInfo& unit, int32_t type)
{
    using U = UnitSpriteCreater;
    switch (type) {
    case U::kHitPoint: return fill("%4lld", {unit.hitPoint});
    case U::kAttack: return fill("%4lld", {unit.attack});
    case U::kCost: return fill("%2d", {unit.cost});
    case U::kSupportCost: return unit.supportSkill.isPresent() ? std::to_string(unit.supportSkill.cost) : "-";
    case U::kTotalStrength: return fill("%5lld", {unit.hitPoint + unit.attack});
    case U::kCommandSkillLevel: return fill("%2d", {unit.commandSkill.level});
    case U::kTapActionRange: return fill("%3d", {unit.tapActionRange});
    case U::kReach: return fill("%3d", {unit.reach});
    case U::kSupportSkillLevel:
    case U::kAbilityLevel: return fill("%2d", {unit.supportSkill.level});
    case U::kAbilitySlotLevel: {
        int32_t total = 0;
        for (const auto& [place, slot] : unit.abilitySlots)
            total += slot.currentLevel;
        return fill("%2d", {total});
    }
    default: return {};
    }
}

/// Whether the level is red: the unit hasn't come as far as it could.
bool isUnfinished(const UserCardInfo& unit, int32_t type, bool showsMaxLevel)
{
    switch (type) {
    case UnitSpriteCreater::kLevelOfMaxPlain: return false;
    case UnitSpriteCreater::kLevelOfMaxUnlimited: return unit.limitBreakCount < unit.limitBreakMaxCount;
    case UnitSpriteCreater::kLevelOfMax: return unit.level < unit.maxLevel;
    default: return showsMaxLevel && unit.level < unit.maxLevel;
    }
}

/// The level with its icon, and with the greatest level where the list wants to see it.
Ref<Sprite> levelOf(const UserCardInfo& unit, int32_t type, bool showsMaxLevel)
{
    Ref<Sprite> group = Sprite::create();
    Ref<Sprite> icon = Sprite::createOrEmpty("unit_listicon_lv.png");
    icon->setPosition(11, 9);
    group->addChild(icon);

    const bool isFull = unit.level >= unit.maxLevel;
    const Colour colour = isUnfinished(unit, type, showsMaxLevel) ? kRed
                          : isFull && !showsMaxLevel              ? kValueBlue
                                                                  : kWhite;
    Ref<KemoLabelTTF> level = label(fill("%d ", {unit.level}), 12, colour);
    level->setPosition(28, 11);
    if (showsMaxLevel || isFull) {
        Ref<KemoLabelTTF> limit =
            showsMaxLevel ? label(fill("/%d", {unit.maxLevel}), 12) : label("Max", 8, kValueBlue);
        limit->setAnchor(0, 0.5f);
        limit->setPosition(level->contentSize().width - (showsMaxLevel ? 3.0f : 0.0f), showsMaxLevel ? 6 : 5);
        level->addChild(limit);
    }
    group->addChild(level);
    return group;
}

/// Two nodes take turns, the first one begins.
void takeTurns(Node* first, Node* second)
{
    constexpr float kStay = 2, kFade = 0.5f;
    const auto eachPart = [](Node* node, const Ref<Action>& action) {
        visit(node, [&](Node* part) { part->run(action->copy()); });
    };
    eachPart(first, forever(sequence({delay(kStay), fadeOut(kFade), delay(kStay), fadeIn(kFade)})));
    visit(second, [](Node* part) { part->setOpacity(0); });
    eachPart(second, forever(sequence({delay(kStay), fadeIn(kFade), delay(kStay), fadeOut(kFade)})));
}

} // namespace

Ref<Sprite> UnitSpriteCreater::createParamLabel(int32_t type) const
{
    const std::string ground =
        fill(cardInfo.rank <= 1 ? "unit_listicon_sort_box_only_%s.png" : "unit_listicon_sort_box_%s.png",
             {cardInfo.mainElement});
    Ref<Sprite> plate = ColorBlendSpriteKemo::create(ground);
    const bool showsMaxLevel = (type & kShowsMaxLevelBit) || has(kMaxLevel);
    Ref<Sprite> level = levelOf(cardInfo, type, showsMaxLevel);
    plate->addChild(level);
    if (type & kShowsLevelBit) return plate;

    const bool isPlain = type == kSupportCost;
    Ref<KemoLabelTTF> value = label(valueOf(cardInfo, type), 12, isPlain ? kWhite : kValueBlue);
    value->setPosition(29, 11);
    plate->addChild(value);
    takeTurns(value, level);
    return plate;
}

Ref<Sprite> UnitSpriteCreater::getMultiParam() const
{
    Ref<Sprite> block = Sprite::createOrEmpty("unit_base_status.png");
    addLines(block,
             {{std::to_string(cardInfo.level), {30, 23}},
              {std::to_string(cardInfo.cost), {30, 8}},
              {std::to_string(cardInfo.attack), {30, -7}},
              {std::to_string(cardInfo.hitPoint), {30, -22}}},
             11, "TT_NewCezanne-M");
    return block;
}

Ref<Sprite> UnitSpriteCreater::getParamHpAtk() const
{
    Ref<Sprite> box = Sprite::createOrEmpty(fill("unit_box_%s.png", {cardInfo.mainElement}));
    addLines(box,
             {{std::to_string(cardInfo.hitPoint), {62, 22}},
              {fill("(%lld)", {cardInfo.inheritedHitPoint}), {62, 11}, kValueBlue},
              {std::to_string(cardInfo.attack), {62, 45}},
              {fill("(%lld)", {cardInfo.inheritedAttack}), {62, 35}, kValueBlue}},
             10, kNumberFont);
    return box;
}

Ref<Sprite> UnitSpriteCreater::getLimitBreakCountGauge() const
{
    constexpr int kAllFilled = 5, kMostStars = 4;
    constexpr float kStep = 20;
    Ref<Sprite> gauge = Sprite::create();
    if (cardInfo.limitBreakMaxCount < 1) {
        gauge->addChild(KemoLabelTTF::create("-", "TT_NewCezanne-B", 13));
        return gauge;
    }
    const int stars = std::min(cardInfo.limitBreakMaxCount, kMostStars);
    for (int i = 0; i < stars; ++i) {
        const int look = cardInfo.limitBreakCount == kAllFilled ? 3 : i < cardInfo.limitBreakCount ? 1 : 2;
        Ref<Sprite> star = Sprite::createOrEmpty(fill("unit_star_%04d.png", {look}));
        star->setPosition(static_cast<float>(i) * kStep, 0);
        gauge->addChild(star);
    }
    gauge->setContentSize({static_cast<float>(stars + 1) * kStep, kStep});
    return gauge;
}

int32_t UnitSpriteCreater::changeAttributeToSort(int sortType)
{
    struct Pair {
        int sort;
        int32_t value;
    };
    constexpr Pair kValues[] = {
        {2, kHitPoint},        {3, kAttack},         {4, kCost},
        {5, kSupportCost},     {12, kTotalStrength}, {15, kCommandSkillLevel},
        {16, kTapActionRange}, {17, kReach},         {18, kSupportSkillLevel},
        {24, kUpdatedLevel},   {25, kAbilityLevel},  {26, kAbilitySlotLevel},
    };
    const auto* found = std::ranges::find(kValues, sortType, &Pair::sort);
    return found == std::end(kValues) ? kLevel : found->value;
}
