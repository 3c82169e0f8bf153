/*
 * Draws a member's ability slots on a strip, with the cost and the ATK and HP that result from the
 * choice. The panel works on its own copy of the choice, so whoever changes it through choice()
 * has to call refresh() afterwards. The constructor places what stays the same, while refresh()
 * rebuilds the slot buttons and the values and moves the marker. A tap on an open slot makes it
 * current, refreshes the panel and then tells the listener.
 */
#include "units/teamedit/UnitSupportCollectSelectorLayer.h"

#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;
using Panel = UnitSupportCollectSelectorLayer;

namespace {

constexpr const char* kSlotSelectFrameUnderImage = "collect_ability_bg.png";
constexpr const char* kSlotSelectFrameImage = "collect_ability_select_frame.png";

constexpr float kStripTop = 404, kSlotDistance = 51;
/// On the strip
constexpr Point kCoinPlace{40, 48}, kSlotPlace{64, 45};

// Slots count from 1, so the first lies one distance to the right of kSlotPlace: slot 1 at x = 64
// + 51 = 115, slot 2 at 166.
Point placeOf(int slot)
{
    return kSlotPlace + Point{static_cast<float>(slot) * kSlotDistance, 0};
}

/// "100→120", the new value in another colour.
void putChange(Node* parent, const char* name, int64_t before, int64_t after, Point place)
{
    constexpr Colour kOrange{255, 127, 0};
    const auto text = [](const std::string& words, Colour colour) {
        return KemoLabelTTF::create(words, {.font = UnitLooks::kBoldFont, .size = 10, .colour = colour});
    };
    put(parent, text(name, kWhite), place, Anchor::kLeft);
    // The old value's label is kept because its width decides where the new one starts: if it is
    // 30 wide, the new value begins at 25 + 30 = 55 from the name.
    const Node* old = put(parent, text(fill("%lld→", {before}), kWhite), place + Point{25, 0}, Anchor::kLeft);
    put(parent, text(fill("%lld", {after}), kOrange), place + Point{25 + old->contentSize().width, 0},
        Anchor::kLeft);
}

} // namespace

Panel::UnitSupportCollectSelectorLayer(const AbilitySlotChoice& choice, const Callback& decided)
    : AbilityBar({100, 106}, decided), choice_(choice)
{
    strip_ = put(this, kSlotSelectFrameUnderImage, {View::kCentre.x, kStripTop}, Anchor::kTop);
    UnitSpriteCreater creater(choice_.member());
    creater.pointingType = UnitSpriteCreater::kLevel;
    creater.setSpecialAbilitySlotLabel(choice_.member().specialAbilitySlotStatus);
    put(strip_, creater.getThumbnail(), kCoinPlace, Anchor::kCentre, 4);
    for (int slot = 1; slot <= AbilitySlotChoice::kSlots; ++slot)
        createAbilitySlotLvAndLogo(slot);
    // Depth 5 lies above the slot frames at 3 and below the buttons at 6.
    marker_ = put(strip_, GXSSPlayerKemo::create("selectanimation_normal_anime.ssd", 0), placeOf(1),
                  Anchor::kCentre, 5);
    // Comes last, since it needs both the strip and the marker.
    refresh();
}

void Panel::refresh()
{
    showAbilitySlots();
    showParam();
    showCharmCapacity(choice_.cost(), choice_.member().charm);
    // Slot 0 means that none is current. The marker still gets a position then, but isn't seen.
    marker_->setVisible(choice_.current() != 0);
    marker_->setPosition(placeOf(choice_.current()));
}

void Panel::createAbilitySlotLvAndLogo(int slot)
{
    const UserCardInfo& member = choice_.member();
    const AbilitySlotInfo* info = member.abilitySlot(slot);
    // The member has no such slot. showAbilitySlots() skips the same ones, so no button appears
    // without a frame.
    if (!info) return;
    put(strip_, kSlotSelectFrameImage, placeOf(slot), Anchor::kCentre, 3);
    // A changed last slot takes the picture numbered one higher: if slot 3 were the last, it would
    // show "slot04.png".
    const bool isAssist = slot == AbilitySlotChoice::kSlots && member.isAssistAbilitySlotChanged;
    put(strip_, fill("slot%02d.png", {isAssist ? slot + 1 : slot}), placeOf(slot) + Point{0, 27},
        Anchor::kCentre, 5);
    put(strip_,
        KemoLabelTTF::create(fill("%d/%d", {info->currentLevel, AbilitySlotInfo::kMaxLevel}), {.size = 10}),
        placeOf(slot) - Point{0, 27}, Anchor::kCentre, 5);
}

Ref<Sprite> Panel::createAbilitySlot(int slot) const
{
    const UnitSkillIconCreater icons{.deckEditMode = true};
    // Being open is tested before the content, so a closed slot shows the lock whatever is in it.
    if (!choice_.isOpen(slot)) return UnitSkillIconCreater::createLockedSkillIcon();
    const UserCardInfo* unit = choice_.unitIn(slot);
    return unit ? icons.createSupportSkillIconIgnoreSupportSkillStatus(*unit)
                : icons.createEmptySlotSkillIcon(choice_.member(), slot);
}

void Panel::showAbilitySlots()
{
    // The tag finds the menu of the previous refresh; without this, old buttons would pile up
    // under the new ones.
    strip_->removeChild(kSlotsTag);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    for (int slot = 1; slot <= AbilitySlotChoice::kSlots; ++slot) {
        if (!choice_.member().abilitySlot(slot)) continue;
        const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
            createAbilitySlot(slot), bind(this, [this, slot] { pushedAbilitySlotButtonCallback(slot); }));
        button->setIsRapid(true);
        put(menu, button, placeOf(slot));
    }
    strip_->addChild(menu, 6, kSlotsTag);
}

void Panel::pushedAbilitySlotButtonCallback(int slot)
{
    // Closed slots have a button as well, since it carries the lock picture, but tapping it
    // changes nothing.
    if (!choice_.isOpen(slot)) return;
    choice_.setCurrentSlotNumber(slot);
    refresh();
    // Called after the refresh, so the listener finds the panel already showing the new slot. A
    // tap on the slot that is already current reports again.
    updated_(this);
}

void Panel::showParam()
{
    removeChild(kParamTag);
    const Ref<Node> values = Node::create();
    const UserCardInfo& member = choice_.member();
    // The left value is what the member has inherited so far, the right one what the current
    // choice would give.
    putChange(values, "ATK", member.inheritedAttack, choice_.attack(), {76, 91});
    putChange(values, "HP", member.inheritedHitPoint, choice_.hitPoint(), {76, 76});
    addChild(values, 1, kParamTag);
}
