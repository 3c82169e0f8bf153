// The lower half of the detail: a bar of tabs, and the panel of the chosen one.

#include "units/detail/UnitInfoLayer.h"

#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "units/detail/CommandSkillView.h"
#include "units/sprite/UnitAbilitySpriteCreater.h"
#include "units/sprite/UnitAntiAreaSkillIconCreater.h"
#include "units/sprite/UnitAntiAreaSkillSpriteCreater.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSkillIconCreater.h"

#include <algorithm>

using namespace engine;
using namespace UnitLooks;
using Icons = UnitSkillIconCreater;
using Rows = UnitAbilitySpriteCreater;

namespace {

constexpr const char* kNone = "なし";
constexpr const char* kStoryFont = "TT_TelopMin-B";
constexpr int kPanelZ = 6;

// The ability and the slots
// ----------------------------------------------------------------------------------------------------

void addOwnAbility(Node* area, const UserCardInfo& unit)
{
    constexpr Point kPlace{160, 58};
    // A disabled ability still shows its name and text, with the condition on a line below. Its
    // icon comes from the variant that ignores the status and is placed separately here, while for
    // an enabled one createAbility() makes the whole row.
    const SkillInfo& skill = unit.supportSkill;
    switch (unit.support_skill_status()) {
    case UserCardInfo::kNoSupportSkill:
        put(area, Rows::createAbilityLimitBreakMessageList(kNone, ""), kPlace, Anchor::kFoot);
        break;
    case UserCardInfo::kSupportSkillDisabled:
        put(area,
            Rows::createAbilityLimitBreakMessageList(skill.getName(),
                                                     skill.getExponent() + "\n" + Rows::conditionOf(0)),
            kPlace, Anchor::kFoot);
        put(area, Icons().createSupportSkillIconIgnoreSupportSkillStatus(unit), {24, 72}, Anchor::kLowerLeft);
        break;
    case UserCardInfo::kSupportSkillEnabled:
        put(area, Rows::createAbility(unit), kPlace, Anchor::kFoot);
        break;
    }
}

/// The plates of the slots, from left to right.
class SlotRow {
public:
    // With an extra slot the plates start further left and closer together. For plates 60 wide
    // that means 3, 65 and 127, otherwise 30, 103 and 176.
    SlotRow(Node* area, bool isCrowded)
        : area_(area), place_{isCrowded ? 3.0f : 30.0f, 17}, gap_(isCrowded ? 2 : 13)
    {
    }

    /// A slot without its record has no level. The tag tells its kind.
    void add(const char* picture, const AbilitySlotInfo* slot, const char* tag = nullptr, float tagX = 0)
    {
        Sprite* plate = put(area_, picture, place_, Anchor::kLowerLeft);
        // Red marks a slot at its highest level; a slot without a record can't be full and shows a
        // dash in white.
        const bool isFull = slot && slot->currentLevel == AbilitySlotInfo::kMaxLevel;
        const Node* level =
            put(plate, number(slot ? std::to_string(slot->currentLevel) : "-", 10, isFull ? kRed : kWhite),
                {50, 13});
        const Ref<KemoLabelTTF> limit = number(fill("/%d", {AbilitySlotInfo::kMaxLevel}), 10);
        // The limit follows the level but stays inside the plate. On a plate 70 wide with a limit
        // 15 wide the last place is 52, so a level 8 wide, which asks for 58, gets 52.
        const float lastPlace = plate->contentSize().width - kBorder - limit->contentSize().width;
        put(plate, limit, {std::min(level->contentSize().width + 50, lastPlace), 13}, Anchor::kLeft);
        // The tag hangs on the area and not on the plate, so it needs place_ before the next line
        // moves it on.
        if (tag) put(area_, tag, place_ + Point{tagX, 16}, Anchor::kLowerLeft);
        place_.x += plate->contentSize().width + gap_;
    }

private:
    static constexpr float kBorder = 3;

    Node* area_;
    Point place_;
    float gap_;
};

void addSlots(Node* area, const UserCardInfo& unit)
{
    SlotRow row(area, unit.hasExtraSlot());
    // Starts at 1 because the unit's own ability has its row above, and leaves out the last
    // number, which is handled after the loop.
    for (int slot = 1; slot < sMaxAbilitySlotAmount; ++slot) {
        const bool isOpen = slot <= Icons::openSlotsOf(unit);
        // Closed slots are shown only below limitBreakMaxCount: with one slot open and a count of
        // 3, slot 2 appears closed and slot 3 not at all. Open slots are shown whatever the count.
        if (!isOpen && slot >= unit.limitBreakMaxCount) break;
        // A closed slot goes without its record, so add() writes a dash for the level.
        const AbilitySlotInfo* info = isOpen ? unit.abilitySlot(slot) : nullptr;
        const bool isVariable = Icons::slotTypeOf(unit, slot) == Icons::kVariable;
        const char* picture = isOpen ? "unit_slot_1.png" : "unit_slot_2.png";
        // The variable plate needs a record, but the tag does not: an empty or closed variable
        // slot keeps the common picture and still gets its tag.
        if (info && isVariable) picture = "unit_info_vabilityslot.png";
        row.add(picture, info, isVariable ? "unit_tag_variable.png" : nullptr, 23.5f);
    }

    // Assist and special share this last slot, so at most one plate follows, and the assist wins
    // over an open special slot. A locked one is shown without a record.
    const AbilitySlotInfo* last = unit.abilitySlot(sMaxAbilitySlotAmount);
    if (unit.isAssistAbilitySlotChanged)
        row.add("unit_info_asabilityslot.png", last, "unit_tag_assist.png", 24);
    else if (unit.specialAbilitySlotStatus == UserCardInfo::kSpecialSlotOpen)
        row.add("unit_info_spabilityslot.png", last, "unit_tag_specialas.png", 24);
    else if (unit.hasExtraSlot())
        row.add("unit_info_spabilityslot_locked.png", nullptr, "unit_tag_specialas.png", 24);
}

// The story
// ----------------------------------------------------------------------------------------------------

/// A page of the unit's story, with the mark of the chapter in which it appears.
Node* addStoryPage(Node* panel, int32_t chapter)
{
    constexpr int kChapters = 5;
    Node* page = put(panel, Node::create(), {160, 160});
    // Any other chapter, such as 0, leaves the page without a mark and asks for no picture.
    if (chapter >= 1 && chapter <= kChapters)
        put(page, fill("unit_prof_chapter_%d.png", {chapter}), {145, -147}, Anchor::kRight, 1);
    return page;
}

void addHeading(Node* page, const std::string& text, float size)
{
    constexpr FontDefinition::Shadow kLight{.colour = kWhite, .opacity = 0.95f, .blur = 0.5f};
    Ref<KemoLabelTTF> heading = textAt(
        text, {.font = kStoryFont, .size = size, .colour = {55, 30, 9}, .shadow = kLight}, {-146, -38});
    heading->shortenWidth(205);
    page->addChild(heading);
}

void addStory(Node* page, const std::string& text, float width, Point place)
{
    // The width is the caller's, the height of 80 is the same for each story.
    put(page, Label::create(text, kStoryFont, 12, {width, 80}, Align::Left), place, Anchor::kTop);
}

} // namespace

// The bar
// ----------------------------------------------------------------------------------------------------

void UnitInfoLayer::addTabArea()
{
    struct Panel {
        const char* picture;
        void (UnitInfoLayer::*fill)(Node*) const;
    };
    // In the order of kActiveTab.
    constexpr Panel kPanels[] = {
        {"unit_bg_profarea.png", &UnitInfoLayer::fillProfileTab},
        {"unit_bg_standarea.png", &UnitInfoLayer::fillStandTab},
        {"unit_bg_skillarea_base.png", &UnitInfoLayer::fillSkillTab},
        {"unit_bg_statusarea.png", &UnitInfoLayer::fillAbilityTab},
        {"unit_bg_statusarea.png", &UnitInfoLayer::fillAntiAreaSkillTab},
    };
    // Neither the bar nor the panel replaces an older one here, so callers remove both tags first,
    // as changeTab() and zoomIn() do.
    addTabBar();
    // activeTab_ is used directly as the index. A new value in kActiveTab needs its row at the
    // same position, or this reads the wrong panel or past the end.
    const Panel& panel = kPanels[activeTab_];
    (this->*panel.fill)(put(stage_, panel.picture, {0, -70}, Anchor::kTop, kPanelZ, kPanelTag));
}

void UnitInfoLayer::addTabBar()
{
    struct Tab {
        kActiveTab kind;
        const char* picture; ///< with places for on or off, and for the number of tabs
    };
    std::vector<Tab> tabs;
    // The order in the list is the order on the screen. These two pictures have no place for the
    // number of tabs, since this kind of unit has exactly two.
    if (unit_.onlySupport) {
        tabs = {{kActiveTabAbility, "unit_tab_0011_%s.png"}, {kActiveTabProfile, "unit_tab_0012_%s.png"}};
    } else {
        tabs = {{kActiveTabSkill, "unit_tab_skill_%s_%d.png"},
                {kActiveTabAbility, "unit_tab_ability_%s_%d.png"}};
        // The tab is offered only when there is a skill, so its panel is never filled with an
        // empty list.
        if (!breakSkills_.empty())
            tabs.push_back({kActiveTabAntiAreaSkill, "unit_tab_antiareaskill_%s_%d.png"});
        tabs.push_back({kActiveTabProfile, "unit_tab_profile_%s_%d.png"});
        // Decided by the description and not by the name, which fillStandTab() therefore checks
        // for itself.
        if (!profileText("stand_description").empty())
            tabs.push_back({kActiveTabStand, "unit_tab_stand_%s_%d.png"});
    }

    const int count = static_cast<int>(tabs.size());
    // Whole points only, and there are at least two tabs, so no division by zero. Three tabs are
    // 106 wide with right edges at -52, 54 and 160: counting back from 160 makes the last one end
    // at the border and leaves the two spare points at the left.
    const int width = 320 / count;
    int right = 160 - (count - 1) * width;
    Menu* bar = put(stage_, Menu::create(), {}, Anchor::kCentre, 3, kTabBarTag);
    for (const Tab& tab : tabs) {
        const bool isActive = tab.kind == activeTab_;
        // With three tabs the active skill tab reads unit_tab_skill_on_3.png.
        const std::string picture = fill(tab.picture, {isActive ? "on" : "off", count});
        MenuItem* item = put(bar, MenuItem::create(picture, picture), {static_cast<float>(right), -72},
                             Anchor::kLowerRight);
        // Both states use the same picture, so only the lower opacity shows that an inactive tab
        // is pressed; the active one doesn't react.
        if (Node* pressed = item->selectedPicture(); pressed && !isActive) pressed->setOpacity(128);
        // The kind is copied into the callback, because the list of tabs is gone by the time of a
        // tap.
        item->onTap(bind(this, [this, kind = tab.kind] { changeTab(kind); }));
        right += width;
    }
}

void UnitInfoLayer::changeTab(kActiveTab tab)
{
    // The check of isBusy_ also keeps a tab from being built while the picture moves and the panel
    // is away.
    if (tab == activeTab_ || isBusy_) return;
    activeTab_ = tab;
    stage_->removeChild(kPanelTag);
    // The bar goes too, since its pictures tell which tab is active.
    stage_->removeChild(kTabBarTag);
    addTabArea();
}

// The panels
// ----------------------------------------------------------------------------------------------------

void UnitInfoLayer::fillSkillTab(Node* panel) const
{
    const SkillInfo& skill = getLeaderSkill();
    // Yellow marks a customised skill, in step with getLeaderSkill(), which returns it under the
    // same condition.
    const Colour colour = options_.custom.customSkill.isPresent() ? kYellow : kWhite;
    Sprite* leader = put(panel, skill.isLinkSkill ? "unit_skill_bg_link.png" : "unit_skill_bg_leader.png",
                         {160, 70}, Anchor::kFoot);
    put(leader,
        KemoLabelTTF::create(skill.isPresent() ? skill.getName() : kNone,
                             {.font = kNameFont, .size = 11, .colour = colour}),
        {98, 43}, Anchor::kLeft)
        ->shortenWidth(200);
    // On the link background the text starts 12 further right than on the leader's.
    put(leader,
        KemoLabelTTF::create(skill.getExponent(), {.size = 11, .align = Align::Left, .colour = colour}),
        {skill.isLinkSkill ? 35.0f : 23.0f, 23}, Anchor::kLeft)
        ->shortenWidth(245);

    constexpr Point kCommand{57, 54};
    // Leaves the method, so the texts and the gauge below are only made for a unit with a command
    // skill.
    if (!unit_.commandSkill.isPresent())
        return panel->addChild(textAt(kNone, {.font = kStoryFont, .size = 12}, kCommand + Point{10, 5}));
    put(panel, CommandSkillView::createTexts(unit_), kCommand);
    put(panel, CommandSkillView::createGauge(unit_), kCommand + Point{205, 0}, Anchor::kUpperLeft);
}

void UnitInfoLayer::fillAbilityTab(Node* panel) const
{
    Sprite* area = put(panel, "unit_bg_abilityarea.png", {}, Anchor::kLowerLeft);
    addOwnAbility(area, unit_);
    put(area, "unit_status_ttl_abilityslot.png", {0, 45}, Anchor::kLowerLeft);
    addSlots(area, unit_);
    // The notice is for units that can do more than support and have an ability of their own; an
    // empty one gets none.
    if (!unit_.onlySupport && unit_.supportSkill.isPresent())
        put(area, "unit_notice.png", {1, 2}, Anchor::kLowerLeft);
}

void UnitInfoLayer::fillAntiAreaSkillTab(Node* panel) const
{
    Sprite* area = put(panel, "unit_bg_abilityarea.png", {}, Anchor::kLowerLeft);
    // The start rises with the number of rows, which then go down by 60: one row stands at 70, two
    // at 95 and 35.
    Point place{160, 25 * static_cast<float>(breakSkills_.size()) + 45};
    for (const auto& [skill, isCustom] : breakSkills_) {
        const Colour colour = isCustom ? kYellow : kWhite;
        // The background is told when the skill is not valid, hence the negation; the name and the
        // text are shown either way.
        Sprite* row = put(area, UnitAntiAreaSkillSpriteCreater::createAbilityBg(!skill.valid), place);
        put(row, UnitAntiAreaSkillIconCreater::createIcon(skill), {25, 35});
        row->addChild(textAt(skill.name, {.font = kNameFont, .size = 11, .colour = colour}, {53, 52}));
        row->addChild(textAt(skill.exponent, {.size = 10, .box = {250, 0}, .colour = colour}, {53, 32}));
        place.y -= 60;
    }
}

void UnitInfoLayer::fillProfileTab(Node* panel) const
{
    Node* page = addStoryPage(panel, unit_.character.chapter);
    addHeading(page, unit_.name, 12);
    Point place{-100, -70};
    // The same groups as in the overview, but with plain numbers in the file names and 85 apart:
    // -100, -15 and 70.
    for (int group : shownGroups()) {
        put(page, fill("unit_tag_%04d.png", {group}), place);
        place.x += 85;
    }
    addStory(page, profileText("profile"), 240, {0, -95});
}

void UnitInfoLayer::fillStandTab(Node* panel) const
{
    Node* page = addStoryPage(panel, unit_.character.chapter);
    const std::string name = profileText("stand");
    // Without a name the page stays empty but for the mark of the chapter, which is already on it.
    if (name.empty()) return;
    addHeading(page, name, 14);
    // Narrower than in the profile and moved to the right, which leaves room for the picture at
    // the left.
    addStory(page, profileText("stand_description"), 180, {30, -94});
    put(page, fill("stand_%d.png", {unit_.character.characterId}), {-110, -102});
}

std::string UnitInfoLayer::profileText(const char* key) const
{
    // The file is read again at each call, so a tab that needs two texts parses it twice. If it
    // can't be read the text is empty, which leaves the story blank and, in addTabBar(), takes
    // away the stand tab.
    const auto file = JSON::parseFile(fill("character_profile_%d.json", {unit_.character.characterId}));
    return file ? JSON::getString(file->getRoot(), key) : "";
}
