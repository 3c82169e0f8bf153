#include "units/sprite/UnitAntiAreaSkillSpriteCreater.h"

#include "engine/action/actions.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitAntiAreaSkillCommon.h"
#include "units/sprite/UnitAntiAreaSkillIconCreater.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSkillIconCreater.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;
using namespace UnitLooks;
using namespace UnitAntiAreaSkillCommon;
using Rows = UnitAntiAreaSkillSpriteCreater;

namespace {

constexpr float kTextWidth = 236;
constexpr Colour kNotLearnt{136, 136, 136};
constexpr int kPlateZ = 2, kNameZ = 3, kTextZ = 4, kIconZ = 5;

/// Of two skills in one row the first is seen first.
void setFadeAnimation(Node* skill, bool isFirst)
{
    constexpr float kStay = 0.8f, kFade = 0.8f;
    const Ref<Action> in = fadeIn(kFade), out = fadeOut(kFade);
    skill->setDimsChildren(true);
    if (!isFirst) skill->setOpacity(0);
    skill->run(forever(sequence({delay(kStay), isFirst ? out : in, delay(kStay), isFirst ? in : out})));
}

} // namespace

// Parts
// ----------------------------------------------------------------------------------------------------

Rows::Row Rows::createAbilityBg(bool off)
{
    return blendable(off ? "unit_frame_antiareaskill_off.png" : "unit_frame_antiareaskill.png");
}

Rows::Row Rows::createUnitThumbnail(const UserCardInfo& unit, bool withArt)
{
    Row coin = UnitSpriteCreater(unit).getRowThumbnail(withArt);
    coin->setPosition(16, 66);
    return coin;
}

Rows::Text Rows::createAbilityName(const std::string& text, Colour colour)
{
    Text name =
        textAt(text, {.font = kNameFont, .size = 10, .colour = colour, .shadow = kSkillShadow}, {56, 51});
    name->shortenWidth(kTextWidth);
    return name;
}

Rows::Text Rows::createAbilityDescription(const std::string& text, Colour colour, float width)
{
    return textAt(text, {.size = 10, .box = {width, 0}, .colour = colour, .shadow = kSkillShadow}, {56, 29});
}

Rows::Row Rows::createLockIcon()
{
    return blendable("unit_antiareaskill_icon_lock_100.png", {25, 36});
}

void Rows::createSkillHeader(Node* row, const UserCardInfo& unit, const AntiAreaSkillInfo& skill)
{
    row->addChild(blendable("unit_ability_charaname.png", {188, 68}), kPlateZ);
    Row level = blendable(fill("unit_ability_charalevel_%s.png", {unit.mainElement}), {65, 68});
    level->addChild(textAt(fill("%d/%d", {skill.level, getAntiAreaSkillMaxLv(unit.cardId, skill.id)}),
                           {.font = kNumberFont, .size = 12, .shadow = kSkillShadow}, {48, 15}));
    row->addChild(level, kPlateZ);
    Text name = textAt(unit.name, {.font = kNameFont, .size = 10, .shadow = kSkillShadow}, {110, 73});
    name->shortenWidth(190);
    row->addChild(name, kNameZ);
}

void Rows::createSkillDetail(Node* row, const AntiAreaSkillInfo& skill, bool withoutLock)
{
    row->addChild(blendable(UnitAntiAreaSkillIconCreater::iconFileName(skill.iconNumber, !skill.valid),
                            getIconPosition()),
                  kIconZ);
    row->addChild(createAbilityName(skill.name), kTextZ);
    Text description =
        createAbilityDescription(skill.exponent, skill.valid ? kWhite : kNotLearnt, kTextWidth);
    description->setPosition(description->position() + Point{0, 3});
    row->addChild(description, kTextZ);
    if (!withoutLock) row->addChild(createLockIcon(), kIconZ);
}

// Rows
// ----------------------------------------------------------------------------------------------------

Rows::Row Rows::createAntiAreaSkill(int32_t skillId, bool withoutLock)
{
    const AntiAreaSkillInfo skill(skillId);
    Row row = createAbilityBg(!skill.valid);
    createSkillDetail(row, skill, withoutLock);
    return row;
}

Rows::Row Rows::createAntiAreaSkillUnitSelect(const UserCardInfo& unit)
{
    Row row =
        createAbilityBg(std::ranges::none_of(getGrowthAntiAreaSkillList(unit), &AntiAreaSkillInfo::valid));
    row->addChild(createUnitThumbnail(unit, false), kIconZ, kCoinTag);
    return row;
}

void Rows::appendcreateAntiAreaSkillDetailUnitSelect(Node* row, const UserCardInfo& unit,
                                                     const AntiAreaSkillGrowth& growth)
{
    if (Node* coin = row->child(kCoinTag))
        UnitSpriteCreater::appendUnitCharacterImage(coin, unit);
    else
        row->addChild(createUnitThumbnail(unit, true), kIconZ, kCoinTag);

    const std::vector<AntiAreaSkillInfo> skills = getGrowthAntiAreaSkillList(unit);
    for (const AntiAreaSkillInfo& skill : skills) {
        Sprite* page = put(row, Sprite::create(), {});
        createSkillHeader(page, unit, skill);
        createSkillDetail(page, skill, growth.canGrow);
        if (skills.size() > 1) setFadeAnimation(page, &skill == &skills.front());
    }
}

Rows::Row Rows::createAbilityList(const std::string& element, const SkillInfo& skill)
{
    Row row = blendable(fill("unit_list_ability_%s.png", {element}));
    row->addChild(createAbilityName(skill.getName()));
    row->addChild(createAbilityDescription(skill.getExponent(), kWhite, 190));
    return row;
}

Rows::Row Rows::createAbility(const UserCardInfo& unit)
{
    Row row = createAbilityList(unit.mainElement, unit.supportSkill);
    put(row, UnitSkillIconCreater().createSupportSkillIcon(unit), getIconPosition());
    return row;
}

Rows::Row Rows::createAbilityLimitBreakMessageList(const std::string& name, const std::string& explanation,
                                                   float width)
{
    Row row = blendable("unit_list_ability_base.png");
    row->addChild(createAbilityName(name, kGrey));
    row->addChild(createAbilityDescription(explanation, kGrey, width));
    return row;
}

Rows::Row Rows::createAbilitySlotLimitBreakMessageList(const std::string& name,
                                                       const std::string& explanation, float width)
{
    Row row = createAbilityLimitBreakMessageList(name, explanation, width);
    row->addChild(createLockIcon());
    return row;
}
