// What the detail shows around the unit's picture.

#include "units/detail/UnitInfoLayer.h"

#include "game/core/config/VariableSystemFlag.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitAntiAreaSkillIconCreater.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSkillIconCreater.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;
using namespace UnitLooks;
using Icons = UnitSkillIconCreater;

namespace {

constexpr float kNumberSize = 16;
constexpr const char* kNothing = "----";
constexpr size_t kMostGroupsShown = 3;

// Equal bounds mark the top level: there is no range left to measure, so the gauge is simply full.
// Below it the width follows the experience between the start of the level and what the next one
// needs.
void addExperience(Node* area, const UserCardInfo& unit)
{
    constexpr float kFull = 80;
    const bool isAtTop = unit.currentLevelStartExp == unit.levelUpNeedExp;
    const float width =
        isAtTop ? kFull
                : Icons::calcGaugeScale(unit.exp, unit.currentLevelStartExp, unit.levelUpNeedExp, kFull);
    put(area, "unit_gauge_enhance.png", {60, 205}, Anchor::kLowerLeft)->setScaleX(width / 3);
}

/// The unit's ability and its slots. What it lacks keeps its place, as null.
std::vector<Ref<Sprite>> slotIconsOf(const UserCardInfo& unit)
{
    const Icons icons{.deckEditMode = true};
    std::vector<Ref<Sprite>> all{icons.createSupportSkillIcon(unit)};
    // Slot numbers start at 1, and the last number is left out here because it belongs to the
    // special or assist slot, which is added below.
    for (int slot = 1; slot < sMaxAbilitySlotAmount; ++slot)
        all.push_back(icons.createAddonSupportSkillIcon(unit, {}, slot));
    // A unit without a special slot passes both checks and gets no icon for it.
    if (unit.specialAbilitySlotStatus == UserCardInfo::kSpecialSlotLocked)
        all.push_back(Icons::createLockedSpecialSkillIcon());
    if (unit.specialAbilitySlotStatus == UserCardInfo::kSpecialSlotOpen)
        all.push_back(icons.createEmptySlotSkillIcon(Icons::kSpecial));
    if (unit.isAssistAbilitySlotChanged) all.push_back(icons.createEmptySlotSkillIcon(Icons::kAssist));
    return all;
}

/// They lie like the cells of a honeycomb.
void addSlotIcons(Node* area, const UserCardInfo& unit)
{
    // The index in slotIconsOf() picks the cell: the unit's own ability comes first, at the left,
    // and the slots follow towards the right. With an extra slot the cells are dealt out anew, so
    // the two tables share no order beyond that.
    constexpr Point kOfFour[] = {{58, 57}, {75, 67}, {75, 47}, {92, 57}};
    constexpr Point kOfMore[] = {{58, 67}, {58, 47}, {75, 57}, {92, 67}, {92, 47}, {109, 57}};
    const std::vector<Ref<Sprite>> icons = slotIconsOf(unit);
    // Z falls with the index, so each icon lies over those after it: four icons get 4, 3, 2 and 1.
    // A null icon uses up its index but isn't scaled.
    for (size_t i = 0; i < icons.size(); ++i)
        if (put(area, icons[i], unit.hasExtraSlot() ? kOfMore[i] : kOfFour[i], Anchor::kCentre,
                static_cast<int>(icons.size() - i)))
            icons[i]->setScale(0.65f);
}

} // namespace

void UnitInfoLayer::addOverview()
{
    // Everything here except the tabs hangs on this one node, so zoomIn() removes it all with a
    // single tag.
    Node* overview = put(stage_, Node::create(), {}, Anchor::kCentre, 0, kOverviewTag);
    put(overview, "unit_btn_zoom.png", {-155, -35}, Anchor::kLowerLeft);
    addFeatureIcons(overview);

    Sprite* area = put(overview, "unit_statusarea.png", {160, -35}, Anchor::kLowerRight);
    addNumbers(area);
    addExperience(area, unit_);
    put(area,
        UnitSpriteCreater::getLimitBreakCountGauge("unit_star_s", unit_.limitBreakCount,
                                                   unit_.limitBreakMaxCount, true),
        {118, 110}, Anchor::kRight);
    addSlotIcons(area, unit_);
    addBreakSkillIcons(area);

    Point place{-125, 200};
    // The overview's pictures are numbered from 1000: group 3 is unit_tag_1003.png here, but
    // unit_tag_0003.png in the profile tab. Tags stand 75 apart, at -125, -50 and 25.
    for (int group : shownGroups()) {
        put(overview, fill("unit_tag_%04d.png", {1000 + group}), place, Anchor::kLowerLeft);
        place.x += 75;
    }
    // The tabs go onto the stage under their own tags, so changeTab() can replace them without
    // touching the overview.
    addTabArea();
}

void UnitInfoLayer::addFeatureIcons(Node* overview) const
{
    // The place moves on by the width of each icon, so a missing feature leaves no gap: after an
    // icon 30 wide the next one starts at -75.
    Point place{-105, -35};
    const auto add = [&](const char* picture) {
        Sprite* icon = put(overview, picture, place, Anchor::kLowerLeft);
        place.x += icon->contentSize().width;
        return icon;
    };
    if (const int status = unit_.specialAbilitySlotStatus; status != UserCardInfo::kNoSpecialSlot)
        add(status == UserCardInfo::kSpecialSlotOpen ? "unit_icon_specialas_on.png"
                                                     : "unit_icon_specialas_off.png");
    // Asked of getLeaderSkill(), so a customised skill decides about the link too. A unit with
    // both link and assist gets one joint icon, not two.
    if (getLeaderSkill().isLinkSkill)
        add(unit_.isAssistAbilitySlotChanged ? "unit_icon_assist_link.png" : "unit_icon_link_unit.png");
    else if (unit_.isAssistAbilitySlotChanged)
        add("unit_icon_assist.png");
    // Scaled after add() has moved the place on, which does no harm because this is the last icon.
    if (unit_.isVariableChanged && VariableSystemFlag::getEnableFlag(kVariableFlagShowIcon))
        add("unit_icon_variable.png")->setScale(0.94f);
}

void UnitInfoLayer::addNumbers(Node* area) const
{
    constexpr float kRoom = 58; // between the row's name and its end
    const auto add = [area](float y, const std::string& text, Colour colour = kWhite) {
        put(area, number(text, kNumberSize, colour), {100, y}, Anchor::kLowerRight)->shortenWidth(kRoom);
    };
    // The sum is shown, not the bonus: attack 1200 with a bonus of 50 reads 1250 in yellow.
    // Without a bonus above zero the number stays white.
    const auto addWithBonus = [&](float y, int64_t value, int32_t bonus) {
        add(y, std::to_string(value + bonus), bonus > 0 ? kYellow : kWhite);
    };
    const UnitInfoLayerCustomizeParameter& custom = options_.custom;
    add(215, fill("%d/%d", {unit_.level, unit_.maxLevel}));
    addWithBonus(184, unit_.attack, custom.attackBonus);
    addWithBonus(167, unit_.hitPoint, custom.hitPointBonus);
    addWithBonus(149, unit_.reach, custom.reachBonus);
    addWithBonus(131, unit_.tapActionRange, custom.tapActionRangeBonus);
    add(115, std::to_string(unit_.cost));
    addWithBonus(81, unit_.charm, custom.charmBonus);
    // Units that are only for support show dashes in place of life points.
    add(0, unit_.onlySupport ? kNothing : fill("%d/%d", {unit_.currentLifePoint, unit_.lifePoint}));
}

void UnitInfoLayer::addBreakSkillIcons(Node* area) const
{
    if (breakSkills_.empty()) put(area, number(kNothing, kNumberSize), {90, 26});
    // The last skill is told by its address, so the loop has to go by reference; with copies none
    // would match. One skill stands at 94, two at 74 and 94.
    for (const BreakSkill& skill : breakSkills_)
        put(area, UnitAntiAreaSkillIconCreater::createIcon(skill.info),
            {&skill == &breakSkills_.back() ? 94.0f : 74.0f, 26})
            ->setScale(0.6f);
}

std::vector<int> UnitInfoLayer::shownGroups() const
{
    // A character without an entry counts as being in no group, and the result is empty.
    const auto groups = CharacterGroups::ofCharacter(unit_.character.characterId).value_or(CharacterGroups());
    std::vector<int> shown;
    // Stops at the third hit, lower numbers first: members at indexes 0, 2, 5 and 7 give 1, 3 and
    // 6.
    for (size_t group = 0; group < groups.size() && shown.size() < kMostGroupsShown; ++group)
        if (groups[group]) shown.push_back(static_cast<int>(group) + 1);
    return shown;
}

// The one place that decides between customised and own skill; the overview and the skill tab both
// ask here, so they agree. The reference points into this object's own members.
const SkillInfo& UnitInfoLayer::getLeaderSkill() const
{
    return options_.custom.customSkill.isPresent() ? options_.custom.customSkill : unit_.leaderSkill;
}
