/*
 * Builds the page in a single pass from its own copies of the unit and its needs, so a changed
 * unit calls for a new page. The left side shows the unit as it is. The right side depends on the
 * level: below the last one it offers the way to raise it, otherwise it shows the unit as it would
 * be after the break. Buttons gather in one shared menu. Executing, enhancing and showing a
 * material go out through the actions handed in, while details and messages open on the parent,
 * above the page.
 */
#include "units/limitbreak/UnitLimitMenuLayer.h"

#include "engine/director/view.h"
#include "game/core/text/KeywordToText.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/detail/UnitAbilityDescriptionLayer.h"
#include "units/detail/UnitInfoLayer.h"
#include "units/growth/MaterialButton.h"
#include "units/growth/SkillRowLayer.h"
#include "units/sprite/UnitAbilitySpriteCreater.h"
#include "units/sprite/UnitCoinMenu.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

namespace {

/// Where the parts of the unit stand, before the limit break and after it.
struct Side {
    // The coin is placed by its lower left corner, the other three by their centre, so a coin's
    // point can't be compared directly with the rest.
    Point coin, numbers, stars, slots;
};
constexpr Side kBefore{{5, 318}, {102, 359}, {131, 398}, {106, 282}};
constexpr Side kAfter{{251, 318}, {168, 359}, {220, 398}, {201, 282}};

constexpr int kPartZ = 2, kMenuZ = 3;
constexpr Point kInfoPlace{285, 280}, kExecutePlace{160, 114};

void putStars(Node* page, const UnitSpriteCreater& unit, Point place)
{
    put(page, unit.getLimitBreakCountGauge(), place, Anchor::kCentre, kPartZ)->setScale(0.75f);
}

} // namespace

UnitLimitMenuLayer::UnitLimitMenuLayer(UserCardInfo unit, LimitBreakNeeds needs, Actions actions)
    : unit_(std::move(unit)), needs_(std::move(needs)), actions_(std::move(actions))
{
}

bool UnitLimitMenuLayer::init()
{
    // The menu has to exist before the steps below, since addButton() puts its buttons into it.
    // The plain pointer in menu_ stays valid because the page holds the menu as a child.
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    addChild(menu, kMenuZ);
    menu_ = menu;
    put(this, needsCompButton() ? "unit_limitbreak_bg_off.png" : "unit_limitbreak_bg_on.png", {160, 273},
        Anchor::kCentre, 1);
    showUnitBefore();
    if (needsCompButton())
        showEnhanceButton();
    else
        showUnitAfter();
    put(this, KemoLabelTTF::create(textOfOpening(), "TT_NewCezanne-B", 10), {37, 270}, Anchor::kCentre,
        kPartZ)
        ->shortenWidth(70);
    showMaterials();
    showExecuteButton();
    showInfoButton();
    return Layer::init();
}

// --- The unit

void UnitLimitMenuLayer::showUnitBefore()
{
    const UnitSpriteCreater unit(unit_);
    const Ref<MenuItemSpriteButton> coin =
        MenuItemSpriteButton::create(UnitSpriteCreater::createLevelThumbnail(unit_));
    coin->setAnimKind(MenuItemSpriteButton::AnimKind::WhiteFlash);
    coin->setAnchor(0, 0);
    coin->setPosition(kBefore.coin);
    // The coin gets a menu of its own, apart from menu_, because the long touch that opens the
    // unit's details is set on the menu and not on the coin.
    const Ref<UnitCoinMenu> menu = UnitCoinMenu::create({coin});
    menu->setUnitLongTouchCallback(bind(this, &UnitLimitMenuLayer::createUnitDetailLayer));
    addChild(menu, kMenuZ);
    put(this, unit.getMultiParamForLimitbreak(), kBefore.numbers, Anchor::kCentre, kPartZ);
    put(this, unit.getSupporterSlot(), kBefore.slots, Anchor::kCentre, kPartZ);
    putStars(this, unit, kBefore.stars);
}

void UnitLimitMenuLayer::showUnitAfter()
{
    const UserCardInfo& after = needs_.after;
    const UnitSpriteCreater unit(after);
    // The count before the break tells what the break opens, so the flags below compare with the
    // old unit and not with `after`. A unit broken twice has breaks == 2, which sets slot2 and
    // leaves supportSkill, slot1 and slot3 false; from 4 on, none of the four is set. The special
    // slot doesn't follow the count: it is flagged when its status goes from locked to open.
    const int32_t breaks = unit_.limitBreakCount;
    put(this, UnitSpriteCreater::createLevelThumbnail(after), kAfter.coin, Anchor::kLowerLeft, kPartZ);
    // The old last level, attack and hit points go along with the new unit, so that its numbers
    // can be shown against them.
    put(this, unit.getMultiParamForLimitbreak(unit_.maxLevel, unit_.attack, unit_.hitPoint), kAfter.numbers,
        Anchor::kCentre, kPartZ);
    put(this,
        unit.getSupporterSlot(
            {.supportSkill = breaks == 0,
             .slot1 = breaks == 1,
             .slot2 = breaks == 2,
             .slot3 = breaks == 3,
             .specialSlot = unit_.specialAbilitySlotStatus == UserCardInfo::kSpecialSlotLocked &&
                            after.specialAbilitySlotStatus == UserCardInfo::kSpecialSlotOpen}),
        kAfter.slots, Anchor::kCentre, kPartZ);
    putStars(this, unit, kAfter.stars);
    UIAnimation::keepPointToRight(
        put(this, "unit_arrow_beforeafter_growth.png", {154, 343}, Anchor::kCentre, kPartZ));
}

// The slots on the right are those of the unit as it is now, since no outcome is shown until it
// has reached its last level.
void UnitLimitMenuLayer::showEnhanceButton()
{
    put(this, UnitSpriteCreater(unit_).getSupporterSlot(), kAfter.slots, Anchor::kCentre, kPartZ);
    addButton("cmn_btn_enhance_232x70.png", {246, 342}, actions_.enhance);
}

// Compares the unit before and after the break. A newly enabled support skill goes before a raised
// support limit, so when both happen the skill alone is named; when neither does, the text is
// empty.
std::string UnitLimitMenuLayer::textOfOpening() const
{
    const UserCardInfo& after = needs_.after;
    const char* key = nullptr;
    if (unit_.support_skill_status() == UserCardInfo::kSupportSkillDisabled &&
        after.support_skill_status() == UserCardInfo::kSupportSkillEnabled)
        key = "limit_ability_open";
    else if (unit_.supportLimit < after.supportLimit)
        key = "limit_ability_slot_open";
    return key ? commonText(key) : "";
}

// --- The materials and the button

void UnitLimitMenuLayer::showMaterials()
{
    if (needs_.materials.empty()) {
        put(this, KemoLabelTTF::create("最大まで限界突破済みです", {}), {160, 192}, Anchor::kCentre, kPartZ);
        return;
    }
    // Spreads the materials evenly, with one gap more than there are materials. At a width of 320,
    // three materials give a step of 80 and stand at 80, 160 and 240. The division is in whole
    // numbers, so a remainder is left over at the right edge.
    const int step = static_cast<int>(View::kDesign.width) / (static_cast<int>(needs_.materials.size()) + 1);
    int x = 0;
    for (const GrowthMaterial& material : needs_.materials)
        put(this,
            MaterialButton::create(material, {},
                                   bind(this,
                                        [this, item = material.item] {
                                            // An empty std::function throws when called, so a page
                                            // made without this action has to be caught here.
                                            if (actions_.showMaterial) actions_.showMaterial(item);
                                        })),
            {static_cast<float>(x += step), 203}, Anchor::kCentre, kMenuZ);
}

// Chooses among three cases. If the break can be done, the button executes it. If the unit is
// below its last level but has materials listed, the button looks the same, yet a tap explains
// that the level must come first: level 40 of 50 leads there. Otherwise, as at the last level with
// canLimitBreak false, a mere picture stands in its place and takes no tap.
void UnitLimitMenuLayer::showExecuteButton()
{
    if (needs_.canLimitBreak)
        addButton("unit_btn_limitbreak_on.png", kExecutePlace, actions_.execute);
    else if (needsCompButton() && !needs_.materials.empty())
        addButton("unit_btn_limitbreak_on.png", kExecutePlace,
                  bind(this, &UnitLimitMenuLayer::menuResultPopup));
    else
        put(this, "unit_btn_limitbreak_off.png", kExecutePlace, Anchor::kCentre, kMenuZ);
}

// Before the first break the button explains the ability this unit is about to get; from then on
// it explains ability slots in general.
void UnitLimitMenuLayer::showInfoButton()
{
    if (unit_.limitBreakCount == 0)
        addButton("unit_btn_info_detail_small.png", kInfoPlace,
                  bind(this, &UnitLimitMenuLayer::showAbilityInfo));
    else
        addButton("unit_btn_info_abilityslot_small.png", kInfoPlace,
                  bind(this, [this] { UnitAbilityDescriptionLayer::open(parent()); }));
}

void UnitLimitMenuLayer::addButton(const char* picture, Point place, const Callback& tapped)
{
    put(menu_, MenuItemSpriteButton::create(picture, tapped), place);
}

// --- What lies over the page

void UnitLimitMenuLayer::createUnitDetailLayer()
{
    UnitInfoLayer::open(parent(), unit_);
}

void UnitLimitMenuLayer::showAbilityInfo()
{
    // The ability is read from the unit after the break, because the button leading here is shown
    // while the count is still 0. The closing picture goes to the same point as that button.
    SkillRowLayer* info =
        SkillRowLayer::open(parent(), UnitAbilitySpriteCreater::createAbility(needs_.after));
    put(info, "unit_close_btn.png", kInfoPlace);
}

void UnitLimitMenuLayer::menuResultPopup()
{
    KemoDialog::createDialogOK("限界突破を行うには\nLevelを最大にする必要があります")->mShowDialog(parent());
}
