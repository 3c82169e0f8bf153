/*
 * Builds the rows that show a unit's ability or link skill in lists, together with the labels and
 * plates they consist of. The functions for parts settle font, size and place; those for rows lay
 * the parts on a ground picture. Tags mark the unit's coin, the hidden highlight and the hidden
 * red cost, so that these can be found in a finished row and changed without building it anew.
 * What a row says follows from the unit's limit breaks and the status of its ability, and for
 * equipment also from the tower that may hold the unit.
 */
#include "units/sprite/UnitAbilitySpriteCreater.h"

#include "game/core/records/UserDeckData.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/core/util/UserCardIdMap.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSkillIconCreater.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;
using namespace UnitLooks;
using Rows = UnitAbilitySpriteCreater;

namespace {

constexpr const char* kPlainGround = "unit_list_ability_base.png";
constexpr const char* kLockIcon = "unit_ability_icon_lock.png";
constexpr float kNameWidth = 190;
// A highlight covers the ground but not the texts, and icons and locks lie above both.
constexpr int kHighlightZ = 1, kTextZ = 4, kIconZ = 5;

std::string groundOf(const std::string& element)
{
    return fill("unit_list_ability_%s.png", {element});
}

void putIcon(Node* row, const Ref<Sprite>& icon)
{
    put(row, icon, Rows::getIconPosition(), Anchor::kCentre, kIconZ);
}

// The cost is passed as text because a slot that is still locked shows "-" instead of a number.
void addTexts(Node* row, const std::string& name, const std::string& explanation, const std::string& cost,
              Colour colour = kWhite)
{
    row->addChild(Rows::createAbilityName(name, colour), kTextZ);
    row->addChild(Rows::createAbilityDescription(explanation, colour), kTextZ);
    row->addChild(Rows::createAbilityCost(cost), kTextZ);
}

void addTexts(Node* row, const SkillInfo& skill, Colour colour = kWhite)
{
    addTexts(row, skill.getName(), skill.getExponent(), std::to_string(skill.getCost()), colour);
}

// Starts out hidden; the tag is the handle by which it is found and switched on.
void addHighlight(Node* row, const std::string& picture, int tag)
{
    put(row, blendable(picture), {}, Anchor::kLowerLeft, kHighlightZ, tag)->setVisible(false);
}

// The id is converted and not used as the tag itself, so code that wants the unit back from a row
// has to go through the same map.
void tagAsUnit(Node* row, const UserCardInfo& unit)
{
    row->setTag(UserCardIdMap::getInstance()->convertUserCardIdToTag(unit.userCardId));
}

/// How a kind of row shows that a tower holds its unit.
struct TowerMarks {
    const char* lock;
    const char* inUse;
    Point place;
};

// Does nothing unless the stored decks belong to a tower battle. The requiem tower knows only
// locked units and names no floor. In other towers a unit that stands in a team gets either the
// lock or the plate that says it's in use, each with its floor, but not both.
void addTowerMarks(Node* row, const UserCardInfo& unit, const TowerMarks& marks)
{
    const UserDeckData& decks = UserDeckData::sharedUserDeckData();
    if (decks.storedKind() != UserDeckData::Kind::TowerBattle) return;
    const auto lock = [&](const std::string& text) {
        put(row, marks.lock, {}, Anchor::kLowerLeft, kIconZ);
        put(row, KemoLabelTTF::create(text, kBoldFont, 8), marks.place, Anchor::kCentre, kIconZ);
    };
    if (decks.isRequiemTower) {
        if (decks.isRequiemLocked(unit.number)) lock("ロック中");
        return;
    }
    // Teams count from 0 and floors from 1, so team 2 is floor 3. A result of -1, for a unit in no
    // team, becomes 0 and leaves the row unmarked.
    const int floor = decks.getTeamNoInUserDeck(unit.userCardId) + 1;
    if (floor == 0) return;
    if (decks.isLockUnit(unit.userCardId)) return lock(fill("フロア%dで\nロック中", {floor}));

    constexpr FontDefinition kInUse{.font = kBoldFont, .size = 8, .shadow = {{kBlack, {1, -2}, 0.9f, 0.9f}}};
    Sprite* plate = put(row, marks.inUse, marks.place, Anchor::kCentre, kIconZ);
    // The text is a child of the plate and centred in it, so it follows wherever marks.place puts
    // the plate.
    put(plate, KemoLabelTTF::create(fill("フロア%dで\n使用中", {floor}), kInUse), middleOf(plate));
}

} // namespace

// Parts
// ----------------------------------------------------------------------------------------------------

std::string Rows::conditionOf(int slot)
{
    // Slots count from 0 but the keys from 1: slot 0 reads "deck_ability_1_condition".
    return commonText(fill("deck_ability_%d_condition", {slot + 1}));
}

std::string Rows::lockedSlotName()
{
    return commonText("deck_locked_addon_ability_name");
}

// A null label is passed over, so the caller needn't check.
void Rows::setShadowTo(Label* label)
{
    if (label)
        label->setShadow(kSkillShadow.colour, kSkillShadow.offset, kSkillShadow.opacity, kSkillShadow.blur);
}

Rows::Text Rows::createAbilityName(const std::string& text, Colour colour, Point place)
{
    Text name =
        textAt(text, {.font = kNameFont, .size = 10, .colour = colour, .shadow = kSkillShadow}, place);
    // Limits long names to 190, whichever place the caller has chosen for them.
    name->shortenWidth(kNameWidth);
    return name;
}

Rows::Text Rows::createAbilityDescription(const std::string& text, Colour colour, float width)
{
    return textAt(text,
                  {.font = kBoldFont, .size = 9, .box = {width, 0}, .colour = colour, .shadow = kSkillShadow},
                  {72, 44});
}

Rows::Text Rows::createAbilityCost(const std::string& text)
{
    Text cost = textAt(text, {.font = kBoldFont, .size = 9}, {294, 59});
    // Anchored on the right, so costs of one and of two digits end at the same x, 294.
    cost->setAnchor(Anchor::kUpperRight);
    return cost;
}

Rows::Row Rows::createAbilityCondition()
{
    Row ground = Sprite::createOrEmpty("unit_list_ability_caution_shadow.png");
    ground->setAnchor(Anchor::kUpperLeft);
    ground->setPosition(120, 9);
    // Index 0 stands for the unit's own ability here, and the further ones for slots.
    put(ground, KemoLabelTTF::create(conditionOf(0), {.font = kBoldFont, .size = 9, .colour = {255, 30, 30}}),
        {10, 4}, Anchor::kLowerLeft);
    return ground;
}

Rows::Row Rows::createCharacterNameWithBg(const UserCardInfo& unit, Point textPlace)
{
    Row plate = blendable("unit_ability_charaname.png", {135, 76});
    plate->addChild(textAt(unit.name, {.font = kNameFont, .size = 10, .shadow = kSkillShadow}, textPlace));
    return plate;
}

Rows::Row Rows::createCharacterLevel(const UserCardInfo& unit)
{
    const FontDefinition looks{.font = kNumberFont, .size = 11, .shadow = kSkillShadow};
    Row plate = blendable(fill("unit_ability_charalevel_%s.png", {unit.mainElement}), {62, 76});
    Text level = textAt(std::to_string(unit.level), looks, {35.5f, 15});
    // A level below the maximum is set apart by warn().
    if (unit.level != unit.maxLevel) warn(level);
    const float end = level->position().x + level->contentSize().width;
    plate->addChild(level);
    // The maximum starts at 48, or further right if the level reaches beyond that. A level 8 wide
    // ends at 43.5 and leaves it at 48; one 20 wide ends at 55.5 and pushes it there.
    plate->addChild(textAt(fill("/%d", {unit.maxLevel}), looks, {std::max(48.0f, end), 15}));
    return plate;
}

Rows::Text Rows::createLinkSkillName(const std::string& text)
{
    Text name = textAt(text, {.font = "TT_TelopMin-B", .size = 10}, {64, 49});
    name->shortenWidth(kNameWidth);
    return name;
}

Rows::Text Rows::createLinkSkillDescription(const std::string& text)
{
    return textAt(text, {.size = 10, .box = {226, 30}}, {64, 37});
}

Rows::Row Rows::createAbilityBg(const UserCardInfo& unit, bool coloured)
{
    // Without colour the word "base" takes the place of the element in the file name, so that
    // picture must exist beside those of the elements.
    return blendable(fill("unit_list_ability_%s_0002.png", {coloured ? unit.mainElement : "base"}));
}

Rows::Row Rows::createUnitThumbnail(const UserCardInfo& unit, bool withArt, bool showsElement, bool showsLink)
{
    UnitSpriteCreater creater(unit);
    creater.set(UnitSpriteCreater::kElement, showsElement);
    creater.set(UnitSpriteCreater::kLinkMark, showsLink);
    Row coin = creater.getRowThumbnail(withArt);
    // The usual place in a row; createLinkSkillForEquipment() puts the coin elsewhere afterwards.
    coin->setPosition(16, 70);
    return coin;
}

// An ability by itself
// ----------------------------------------------------------------------------------------------------

Rows::Row Rows::createAbilityList(const std::string& element, const SkillInfo& skill,
                                  const ImitateUserCardInfo& imitation)
{
    Row row = blendable(groundOf(element));
    // Only the explanation comes from the imitation; name and cost remain those of the skill.
    addTexts(row, skill.getName(), imitation.imitates() ? imitation.getDescription() : skill.getExponent(),
             std::to_string(skill.getCost()));
    return row;
}

Rows::Row Rows::createAbility(const UserCardInfo& unit)
{
    Row row = createAbilityList(unit.mainElement, unit.supportSkill);
    putIcon(row, UnitSkillIconCreater().createSupportSkillIcon(unit));
    return row;
}

Rows::Row Rows::createAbilityWithoutIcon(const UserCardInfo& unit, const ImitateUserCardInfo& imitation)
{
    return createAbilityList(unit.mainElement, unit.supportSkill, imitation);
}

Rows::Row Rows::createNoEquipmentList(const UserCardInfo& unit, int slot, bool isOwn)
{
    Row row = Sprite::createOrEmpty(kPlainGround);
    row->addChild(createAbilityName(commonText("deck_empty_ability_name")));
    // An empty slot has neither explanation nor cost, and its icon depends on which slot it is and
    // whether the unit is the player's own.
    putIcon(row, UnitSkillIconCreater{.isOwn = isOwn}.createEmptySlotSkillIcon(unit, slot));
    return row;
}

Rows::Row Rows::createAbilityLimitBreakMessageList(const std::string& name, const std::string& explanation,
                                                   float width)
{
    Row row = Sprite::createOrEmpty(kPlainGround);
    row->addChild(createAbilityName(name, kGrey));
    row->addChild(createAbilityDescription(explanation, kGrey, width));
    return row;
}

Rows::Row Rows::createAbilitySlotLimitBreakMessageList(const std::string& name,
                                                       const std::string& explanation, float width)
{
    // The same grey message row, to which only the lock is added.
    Row row = createAbilityLimitBreakMessageList(name, explanation, width);
    row->addChild(blendable(kLockIcon, {40, 30}));
    return row;
}

// Rows of lists
// ----------------------------------------------------------------------------------------------------

Rows::Row Rows::createAbilityForLimitBreakUnitSelect(const UserCardInfo& unit)
{
    // Coloured while the ability is disabled, the reverse of createAbilityForEquipment(): here
    // that is the ability which the next limit break opens.
    Row row = createAbilityBg(unit, unit.support_skill_status() == UserCardInfo::kSupportSkillDisabled);
    // The coin comes without the character's art. appendAbilityDetailForLimitBreakUnitSelect()
    // finds it by this tag and adds the art.
    row->addChild(createUnitThumbnail(unit, false, true, true), kIconZ, kCoinTag);
    return row;
}

// Completes a row from createAbilityForLimitBreakUnitSelect() with art, level, name and ability.
// To be called once for each row, since a second call would add the plates and texts again.
void Rows::appendAbilityDetailForLimitBreakUnitSelect(Node* row, const UserCardInfo& unit)
{
    // A coin that is already there needs only its art, while a row without one gets a complete
    // coin. Either way it ends up under kCoinTag.
    if (Node* coin = row->child(kCoinTag))
        UnitSpriteCreater::appendUnitCharacterImage(coin, unit);
    else
        row->addChild(createUnitThumbnail(unit, true, true, true), kIconZ, kCoinTag);
    row->addChild(createCharacterLevel(unit), 3);
    Row name = createCharacterNameWithBg(unit, {43, 14});
    // Moved from x 135 to 185, as the plate of the level stands to its left in this row; the
    // height is kept.
    name->setPosition(185, name->position().y);
    row->addChild(name, 2);

    // The first limit break opens the unit's ability, each further one a slot.
    if (unit.support_skill_status() == UserCardInfo::kSupportSkillDisabled) {
        addTexts(row, unit.supportSkill);
        row->addChild(createAbilityCondition(), kTextZ);
        putIcon(row, UnitSkillIconCreater().createSupportSkillIconIgnoreSupportSkillStatus(unit));
    } else {
        // The number of limit breaks done serves as the index of the slot: after 1, the condition
        // is read from key number 2. From sMaxAbilitySlotAmount on there is no further condition
        // to tell, and the explanation stays empty.
        const int slot = unit.limitBreakCount;
        addTexts(row, lockedSlotName(), slot >= 1 && slot < sMaxAbilitySlotAmount ? conditionOf(slot) : "",
                 "-");
        putIcon(row, blendable(kLockIcon));
    }
}

// A greyed row and one whose ability is disabled both get grey texts and a faint icon, and the
// disabled one also tells its condition. Neither has a highlight or a red cost, so a search for
// highlightTag or costTag must be ready to find nothing.
Rows::Row Rows::createAbilityForEquipment(const UserCardInfo& unit, int highlightTag, int costTag,
                                          bool greyed, bool ignoresTeamLock)
{
    const UserCardInfo::SupportSkillStatus status = unit.support_skill_status();
    Row row = createAbilityBg(unit, !greyed && status == UserCardInfo::kSupportSkillEnabled);
    tagAsUnit(row, unit);
    row->addChild(createUnitThumbnail(unit, true, true, true), kIconZ, kCoinTag);
    row->addChild(createCharacterNameWithBg(unit), kTextZ);

    if (greyed || status == UserCardInfo::kSupportSkillDisabled) {
        addTexts(row, unit.supportSkill, kGrey);
        if (status == UserCardInfo::kSupportSkillDisabled) row->addChild(createAbilityCondition(), kTextZ);
        putIcon(row,
                UnitSkillIconCreater{.opacity = 127}.createSupportSkillIconIgnoreSupportSkillStatus(unit));
    } else {
        addHighlight(row, groundOf(unit.mainElement), highlightTag);
        addTexts(row, unit.supportSkill);
        // A second label with the same number, exactly where addTexts() has put the normal one. It
        // stays hidden until it is found by costTag and shown.
        Text tooDear = createAbilityCost(std::to_string(unit.supportSkill.getCost()));
        tooDear->setFontColor(kLightGrey);
        tooDear->setColour(kRed);
        tooDear->setVisible(false);
        row->addChild(tooDear, kTextZ, costTag);
        putIcon(row, UnitSkillIconCreater().createSupportSkillIcon(unit));
    }
    // Leaves out the plate for a unit in use as well as the lock, since addTowerMarks() draws
    // both.
    if (!ignoresTeamLock)
        addTowerMarks(
            row, unit,
            {"unit_list_ability_lock_0001.png", "unit_bg_floor_equipment.png", {40, middleOf(row).y}});
    return row;
}

// The ground is the same for each element; only the highlight has the element's colour. A locked
// row has none, so highlightTag finds nothing in it.
Rows::Row Rows::createLinkSkillForEquipment(const UserCardInfo& unit, int highlightTag, bool locked)
{
    Row row = blendable("link_skill_team_set.png");
    tagAsUnit(row, unit);
    // The new place and anchor replace those from createUnitThumbnail(), and the coin is scaled to
    // 0.7 for this row.
    put(row, createUnitThumbnail(unit, true, false, false), {9, 59}, Anchor::kUpperLeft, kIconZ, kCoinTag)
        ->setScale(0.7f);
    put(row, KemoLabelTTF::create(unit.name, {.font = kNameFont, .size = 10, .shadow = kSkillShadow}),
        {64, 54}, Anchor::kLowerLeft, kTextZ);
    row->addChild(createLinkSkillName(unit.leaderSkill.getName()), kTextZ);
    Text description = createLinkSkillDescription(unit.leaderSkill.getExponent());
    row->addChild(description, kTextZ);
    if (locked) {
        // createLinkSkillDescription() gives its text no shadow, so a locked row adds it here.
        setShadowTo(description);
        put(row, "unit_list_link_skill_lock_0002.png", {}, Anchor::kLowerLeft, kIconZ);
    } else {
        addHighlight(row, fill("link_skill_team_set_%s.png", {unit.mainElement}), highlightTag);
    }
    // Doesn't depend on `locked`: the caller's lock and that of a tower are separate conditions,
    // and a row can show both.
    addTowerMarks(row, unit,
                  {"unit_list_link_skill_lock_0001.png", "unit_list_link_skill_use_mask.png", {31, 14}});
    return row;
}
