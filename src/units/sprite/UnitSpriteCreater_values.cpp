// The numbers on and around a unit's coin.

#include "units/sprite/UnitSpriteCreater.h"

#include "engine/action/actions.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"

#include <algorithm>

using namespace engine;
using namespace UnitLooks;
using U = UnitSpriteCreater;

namespace {

// createParamLabel tests a type for these bits: with the first it shows the level instead of
// another value, with the second also the greatest level.
constexpr int kShowsLevelBit = 0x100, kShowsMaxLevelBit = 0x1000;
constexpr FontDefinition kBlockText{.size = 11};
constexpr Point kBlockPlace{40, -26};

// The value above the coin
// ----------------------------------------------------------------------------------------------------

/// Empty for a type that is no value.
std::string valueOf(const UserCardInfo& unit, int32_t type)
{
    // The padding keeps short numbers in line: 95 hit points get two blanks in front. A type
    // without a case gives an empty text, and createParamLabel then draws nothing but the plate.
    switch (type) {
    case U::kHitPoint: return fill("%4lld", {unit.hitPoint});
    case U::kAttack: return fill("%4lld", {unit.attack});
    case U::kCost: return fill("%2d", {unit.cost});
    case U::kSupportCost:
        return unit.supportSkill.isPresent() ? std::to_string(unit.supportSkill.getCost()) : "-";
    case U::kTotalStrength: return fill("%5lld", {unit.hitPoint + unit.attack});
    case U::kCommandSkillLevel: return fill("%2d", {unit.commandSkill.level});
    case U::kTapActionRange: return fill("%3d", {unit.tapActionRange});
    case U::kReach: return fill("%3d", {unit.reach});
    case U::kSupportSkillLevel:
    case U::kAbilityLevel: return fill("%2d", {unit.supportSkill.level});
    case U::kAbilitySlotLevel: return fill("%2d", {unit.totalAbilitySlotLevel()});
    default: return {};
    }
}

/// Whether the level is red: the unit hasn't come as far as it could.
bool isUnfinished(const UserCardInfo& unit, int32_t type)
{
    // The type decides what counts as finished. At level 60 of 60 with 2 of 5 limit breaks, a unit
    // is unfinished under kLevelOfMaxUnlimited alone.
    if (type == U::kLevelOfMaxPlain) return false;
    if (type == U::kLevelOfMaxUnlimited) return unit.limitBreakCount < unit.limitBreakMaxCount;
    return unit.level < unit.maxLevel;
}

/// The level, followed by the greatest level where the list wants to see that, or else by "Max" once it's
/// reached. `overlap` closes the gap between the two numbers.
Ref<KemoLabelTTF> createLevel(const UserCardInfo& unit, int32_t type, bool showsMaxLevel, float overlap)
{
    // The blank at the end counts in the width, so what follows starts a little apart; `overlap`
    // takes some of that back before "/60".
    Ref<KemoLabelTTF> level = number(fill("%d ", {unit.level}), 12);
    const float end = level->contentSize().width;
    if (showsMaxLevel) {
        put(level, number(fill("/%d", {unit.maxLevel}), 12), {end - overlap, 6}, Anchor::kLeft);
        if (isUnfinished(unit, type)) warn(level);
    } else if (unit.level >= unit.maxLevel) {
        put(level, number("Max", 8, kValueBlue), {end, 5}, Anchor::kLeft);
        level->setFontColor(kValueBlue);
    }
    return level;
}

/// Two nodes take turns, the first one begins.
void takeTurns(Node* first, Node* second)
{
    // Both loops last 2 + 0.5 + 2 + 0.5 = 5 seconds, which keeps them in step: the first fades out
    // while the second fades in. With unequal lengths they would drift apart.
    constexpr float kStay = 2, kFade = 0.5f;
    first->run(forever(sequence({delay(kStay), fadeOut(kFade), delay(kStay), fadeIn(kFade)})));
    second->setOpacity(0);
    // The level is an empty sprite that holds a number and an icon, so a fade has to reach its
    // children to be seen.
    second->setDimsChildren(true);
    second->run(forever(sequence({delay(kStay), fadeIn(kFade), delay(kStay), fadeOut(kFade)})));
}

// Blocks
// ----------------------------------------------------------------------------------------------------

KemoLabelTTF* putRight(Node* block, const std::string& text, Point place, FontDefinition looks = kBlockText)
{
    return put(block, KemoLabelTTF::create(text, looks), place, Anchor::kRight);
}

/// Puts a value and what follows it into the middle of the limit break's column.
void centreInColumn(Node* value, const Node* suffix, float y)
{
    // The suffix hangs on the value's right edge, so the value moves left by half the suffix's
    // width to centre the pair. A suffix 20 wide puts the value at 3 + 50 / 2 = 28.
    constexpr float kLeft = 3, kWidth = 70;
    value->setPosition(kLeft + (kWidth - suffix->bounds().width) / 2, y);
}

// Without an earlier value there's no gain, and the number stays at 19. Otherwise 1200 after 1000
// reads "1200(+200)", centred as a pair.
void addGrownValue(Node* block, int64_t now, int64_t before, float y)
{
    KemoLabelTTF* value = put(block, number(std::to_string(now), 12), {19, y});
    if (before <= 0) return;
    KemoLabelTTF* gain = put(value, number(fill("(+%lld)", {now - before}), 10, kValueBlue),
                             {value->contentSize().width, 0}, Anchor::kLowerLeft);
    // This comes before the centring, which measures the gain.
    gain->shortenWidth(40);
    centreInColumn(value, gain, y);
}

// Works from right to left: the gain goes first, 4 further right, and its width pushes the level
// to the left. At x 38 with a gain 30 wide, the gain ends at 42 and the level at 12.
void addGrowingLevel(Node* block, const std::string& level, int32_t more, Point place)
{
    if (more >= 1) {
        place.x += 4;
        place.x -= putRight(block, fill("(+%d)", {more}), place, {.size = 11, .colour = {255, 153, 0}})
                       ->contentSize()
                       .width;
    }
    putRight(block, level, place);
}

/// The fifth limit break has no star of its own: it changes the other four.
constexpr int kLastBreak = 5;

int starsFor(int limitBreaks)
{
    return std::min(limitBreaks, kLastBreak - 1);
}

void addStars(Node* gauge, const std::string& prefix, int filled, int total, float step)
{
    enum Look { kFilled = 1, kEmpty = 2, kPerfect = 3 };
    for (int i = 0; i < starsFor(total); ++i) {
        // At five breaks all four stars take the perfect look. With two of five, the first two are
        // filled and the other two empty.
        const int look = filled == kLastBreak ? kPerfect : i < filled ? kFilled : kEmpty;
        put(gauge, U::createSprite(fill("%s_%04d.png", {prefix, look})), {static_cast<float>(i) * step, 0});
    }
}

Ref<KemoLabelTTF> createDash()
{
    return KemoLabelTTF::create("-", kBoldFont, 13);
}

} // namespace

// A type with the level bit shows the level and stays still, another value takes turns with the
// level, and a type without a value leaves the plate bare.
Ref<Sprite> UnitSpriteCreater::createParamLabel(int32_t type) const
{
    constexpr Point kMainPlace{29, 11}, kIconPlace{11, 9};
    const auto picture = [&](const std::string& file) {
        return has(kBlendableParam) ? blendable(file) : createSprite(file);
    };
    Ref<Sprite> plate = picture(
        fill(cardInfo.rank <= 1 ? "unit_listicon_sort_box_only_%s.png" : "unit_listicon_sort_box_%s.png",
             {cardInfo.mainElement}));
    // The numbers need a parent even when the plate can't be made.
    if (!plate) plate = Sprite::create();

    if (type & kShowsLevelBit) {
        put(plate, createLevel(cardInfo, type, (type & kShowsMaxLevelBit) || has(kMaxLevel), 3), kMainPlace);
        put(plate, picture("unit_listicon_lv.png"), kIconPlace);
    } else if (const std::string value = valueOf(cardInfo, type); !value.empty()) {
        Sprite* level = put(plate, Sprite::create(), {});
        put(level, createLevel(cardInfo, type, has(kMaxLevel) || has(kVariableMark), 2), {27, 11});
        put(level, picture("unit_listicon_lv.png"), kIconPlace);
        takeTurns(put(plate, number(value, 12, type == kSupportCost ? kWhite : kValueBlue), kMainPlace),
                  level);
    }
    return plate;
}

Ref<Sprite> UnitSpriteCreater::getMultiParam() const
{
    Ref<Sprite> block = Sprite::create();
    block->setPosition(kBlockPlace);
    block->setTag(kParamsTag);
    put(block, createSprite("unit_base_status.png"), {});
    // Right edges stay in line at x 30, so longer numbers grow to the left; the rows are 15 apart.
    putRight(block, std::to_string(cardInfo.level), {30, 23});
    putRight(block, std::to_string(cardInfo.cost), {30, 8});
    putRight(block, std::to_string(cardInfo.attack), {30, -7});
    putRight(block, std::to_string(cardInfo.hitPoint), {30, -22});
    return block;
}

// The attack stands above the hit points, and each has its inherited part in brackets below it: 45
// and 35, then 22 and 11.
Ref<Sprite> UnitSpriteCreater::getParamHpAtk() const
{
    constexpr FontDefinition kOwn{.font = kNumberFont, .size = 10};
    constexpr FontDefinition kInherited{.font = kNumberFont, .size = 10, .colour = kValueBlue};
    Ref<Sprite> box = createSprite(fill("unit_box_%s.png", {cardInfo.mainElement}));
    if (!box) box = Sprite::create();
    box->setTag(kParamsTag);
    putRight(box, std::to_string(cardInfo.hitPoint), {62, 22}, kOwn);
    putRight(box, fill("(%lld)", {cardInfo.inheritedHitPoint}), {62, 11}, kInherited);
    putRight(box, std::to_string(cardInfo.attack), {62, 45}, kOwn);
    putRight(box, fill("(%lld)", {cardInfo.inheritedAttack}), {62, 35}, kInherited);
    return box;
}

// Each earlier value may be 0, and its line then shows the present number alone. The earlier
// greatest level serves just as a switch: from 1 on, the new limit turns blue and the pair is
// centred.
Ref<Sprite> UnitSpriteCreater::getMultiParamForLimitbreak(int32_t maxLevelBefore, int64_t attackBefore,
                                                          int64_t hitPointBefore) const
{
    Ref<Sprite> block = Sprite::create();
    const bool grows = maxLevelBefore >= 1;
    KemoLabelTTF* level = put(block, number(fill("%d/", {cardInfo.level}), 14), {14, 8});
    // The limit is a child of the level, so centring the level carries it along.
    KemoLabelTTF* limit =
        put(level, number(std::to_string(cardInfo.maxLevel), 14, grows ? kValueBlue : kWhite),
            {level->contentSize().width, 0}, Anchor::kLowerLeft);
    if (grows) centreInColumn(level, limit, 8);
    addGrownValue(block, cardInfo.attack, attackBefore, -15);
    addGrownValue(block, cardInfo.hitPoint, hitPointBefore, -39);
    return block;
}

Ref<Sprite> UnitSpriteCreater::getMultiParamsLabelForCompConfirm(int32_t moreLevels,
                                                                 int32_t moreSkillLevels) const
{
    constexpr Point kFirstLine{38, 27}, kLine{0, -18};
    Ref<Sprite> block = Sprite::create();
    block->setPosition(kBlockPlace);
    Node* lines = put(block, Node::create(), {}, Anchor::kLowerLeft);
    lines->setContentSize({64, 60});
    const SkillInfo& skill = cardInfo.commandSkill;
    addGrowingLevel(lines, std::to_string(cardInfo.level), moreLevels, kFirstLine);
    addGrowingLevel(lines, skill.isPresent() ? std::to_string(skill.level) : "-", moreSkillLevels,
                    kFirstLine + kLine);
    putRight(lines, std::to_string(cardInfo.attack), kFirstLine + kLine * 2);
    putRight(lines, std::to_string(cardInfo.hitPoint), kFirstLine + kLine * 3);
    return block;
}

// The width has room for one step more than there are stars: five breaks give four stars and (4 +
// 1) * 20 = 100. A unit that can't break its limit gets a dash, and no size is set.
Ref<Sprite> UnitSpriteCreater::getLimitBreakCountGauge() const
{
    constexpr float kStep = 20;
    Ref<Sprite> gauge = Sprite::create();
    if (cardInfo.limitBreakMaxCount < 1) {
        gauge->addChild(createDash());
        return gauge;
    }
    addStars(gauge, "unit_star", cardInfo.limitBreakCount, cardInfo.limitBreakMaxCount, kStep);
    gauge->setContentSize({static_cast<float>(starsFor(cardInfo.limitBreakMaxCount) + 1) * kStep, kStep});
    return gauge;
}

// A total of 1 counts as none here and gives a dash or an empty sprite. The result is null when
// the first star's picture can't be made, so callers have to check.
Ref<Sprite> UnitSpriteCreater::getLimitBreakCountGauge(const std::string& prefix, int filled, int total,
                                                       bool dashForNone)
{
    constexpr float kStep = 11;
    Ref<Sprite> gauge = Sprite::create();
    if (total <= 1) {
        if (dashForNone) put(gauge, createDash(), {-7, -2});
        return gauge;
    }
    // Made for its size alone and not added to the gauge.
    const Ref<Sprite> measure = createSprite(prefix + "_0001.png");
    if (!measure) return nullptr;
    addStars(gauge, prefix, filled, total, kStep);
    const Size star = measure->contentSize();
    gauge->setContentSize({static_cast<float>(starsFor(total)) * kStep + star.width, star.height});
    return gauge;
}
