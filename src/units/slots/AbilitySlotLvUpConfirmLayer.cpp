/*
 * Lets the player pick levels for the slots of a unit and shows the price as it changes. `init`
 * draws once what stays: the coin, the material and a column for each slot. All that depends on
 * the choice hangs on the node `values_`, which `refreshView` throws away and builds anew. A
 * picker writes its number into `data_` and then calls `refreshView`, so `data_` must be changed
 * before the redraw. The enhance button opens a dialog, and a yes there hands `data_` to
 * `actions_.execute`.
 */
#include "units/slots/AbilitySlotLvUpConfirmLayer.h"

#include "game/core/config/LiteralReader.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/button/QuantityPicker.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "units/detail/UnitInfoLayer.h"
#include "units/items/UnitMaterialDialog.h"
#include "units/sprite/UnitCoinMenu.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSkillIconCreater.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

namespace {

// `values_` as a whole stands at `kValueZ`, so the numbers and buttons in it lie above the pickers
// and the coin.
constexpr int kPartZ = 2, kMenuZ = 3, kValueZ = 4;

// The cost labels and the reset button are placed from `kUnitMedalPosition`, and both material
// labels from `kMaterialPosition`, so they move along with these.
constexpr Point kBackGroundPosition{160, 246}, kUnitMedalPosition{38, 370}, kMaterialPosition{125, 170};
constexpr Point kExecuteButtonPosition{155, 94}, kGoldPosition{315, 93}, kErrorMessagePosition{160, 135};
/// The heights at which the parts of a slot stand.
constexpr float kIconY = 378, kLevelY = 345, kRateY = 326, kPickerY = 272;
constexpr FontDefinition kText{.size = 11, .align = Align::Left};

/// The middle of a slot's column, by its place.
float columnOf(int place)
{
    constexpr float kFirst = 107, kStep = 60;
    // Place 0 is at 107 and place 2 at 107 + 2 * 60 = 227.
    return kFirst + kStep * static_cast<float>(place);
}

} // namespace

// The layer keeps its own copy of the data. What the player picks stays in it until `execute` is
// called.
AbilitySlotLvUpConfirmLayer::AbilitySlotLvUpConfirmLayer(AbilitySlotLvUpData data, Actions actions)
    : data_(std::move(data)), actions_(std::move(actions))
{
}

bool AbilitySlotLvUpConfirmLayer::init()
{
    put(this, "ability_bunch_bg.png", kBackGroundPosition);
    createUnitThumbnail();
    showMaterials();
    showAbilitySlots();
    // Draws the first values. Later calls come from the pickers and from `resetLevels`.
    refreshView();
    return Layer::init();
}

// --- What stays

void AbilitySlotLvUpConfirmLayer::createUnitThumbnail()
{
    const Ref<MenuItemSpriteButton> coin =
        MenuItemSpriteButton::create(UnitSpriteCreater::createLevelThumbnail(data_.unit));
    coin->setAnimKind(MenuItemSpriteButton::AnimKind::WhiteFlash);
    coin->setPosition(kUnitMedalPosition);
    const Ref<UnitCoinMenu> menu = UnitCoinMenu::create({coin});
    // `parent()` is asked when the touch comes, not while the page is built, so the info opens on
    // the node that holds the page at that time.
    menu->setUnitLongTouchCallback(bind(this, [this] { UnitInfoLayer::open(parent(), data_.unit); }));
    addChild(menu, kMenuZ);
    put(this, KemoLabelTTF::create("コスト", {.font = UnitLooks::kNameFont, .size = 10}),
        kUnitMedalPosition - Point{13, 57}, Anchor::kCentre, kValueZ);
}

void AbilitySlotLvUpConfirmLayer::showMaterials()
{
    const Ref<MenuItemSpriteButton> material =
        MenuItemSpriteButton::create(ColorBlendSpriteKemo::create(data_.material.picture), bind(this, [this] {
                                         // Either action may be left empty, and calling an empty
                                         // `std::function` would throw.
                                         if (actions_.showMaterial) actions_.showMaterial(data_.material);
                                     }));
    material->setAnimKind(MenuItemSpriteButton::AnimKind::WhiteFlash);
    material->setPosition(kMaterialPosition);
    addChild(MenuSpriteButtonKemo::create({material}), kMenuZ);
    // What the player owns doesn't depend on the choice, so it is drawn only once. The needed
    // amount stands 20 above it, at y 180 against 160, and is drawn by `updateTotalMaterials`.
    put(this, KemoLabelTTF::create(fill("所持:%d", {data_.material.quantity}), kText),
        kMaterialPosition + Point{30, -10}, Anchor::kLeft, kValueZ);
}

void AbilitySlotLvUpConfirmLayer::showAbilitySlots()
{
    // Marks the places that a slot takes. Slots are numbered without gaps, but `placeOf` may send
    // the last one to the last column and leave places free before it.
    std::vector<bool> isOpen(sMaxAbilitySlotAmount);
    for (size_t slot = 0; slot < data_.slots.size(); ++slot) {
        showAbilitySlot(slot);
        isOpen[static_cast<size_t>(data_.placeOf(slot))] = true;
    }
    for (int place = 0; place < sMaxAbilitySlotAmount; ++place) {
        if (isOpen[static_cast<size_t>(place)]) continue;
        const Sprite* frame = put(this, "cpn_frame_quantity_square_off.png", {columnOf(place), kPickerY},
                                  Anchor::kCentre, kPartZ);
        // A free place gets dull pictures in place of a picker: plus one frame height above the
        // box, minus one below.
        const Point away{0, frame->contentSize().height};
        put(this, "cpn_btn_plus_off.png", frame->position() + away, Anchor::kCentre, kMenuZ);
        put(this, "cpn_btn_minus_off.png", frame->position() - away, Anchor::kCentre, kMenuZ);
    }
}

void AbilitySlotLvUpConfirmLayer::showAbilitySlot(size_t slot)
{
    const int place = data_.placeOf(slot);
    const float x = columnOf(place);
    // Decides only the icon; the slot gets its picker either way. With a `limitBreakCount` of 2,
    // slots 0 and 1 show the empty slot and slot 2 the lock.
    const bool isOpen = data_.unit.limitBreakCount > static_cast<int32_t>(slot);
    put(this,
        isOpen ? UnitSkillIconCreater{.deckEditMode = true}.createEmptySlotSkillIcon(data_.unit, place + 1)
               : UnitSkillIconCreater::createLockedSkillIcon(),
        {x, kIconY}, Anchor::kCentre, kPartZ)
        ->setScale(1.4f);

    put(this, "lv_label.png", {x - 17, kLevelY}, Anchor::kCentre, kPartZ);
    // This is the fixed highest level. The picker ends at `lastLevel()`, which is lower if fewer
    // levels are listed.
    put(this, UnitLooks::number(fill("/%d", {AbilitySlotLvUpData::kHighestLevel}), 11), {x + 15, kLevelY},
        Anchor::kCentre, kValueZ);
    // The gap in the text is where `updateSlotParam` puts the number. Another font, size or number
    // of spaces would shift the gap away from it.
    put(this, KemoLabelTTF::create("継承率         ％", {.font = UnitLooks::kNameFont, .size = 8.5f}),
        {x, kRateY}, Anchor::kCentre, kPartZ);

    // From level 3 with a last level of 10, 7 more can be picked. A slot at or beyond the last
    // level gets 0, not a negative limit.
    const int32_t more = std::max(data_.lastLevel() - data_.slots[slot].level, 0);
    // The slots are drawn in order, so the index in `pickers_` is that of the slot.
    pickers_.push_back(put(this,
                           QuantityPicker::create({.limit = more,
                                                   .hasList = false,
                                                   .isUpright = true,
                                                   .boxImage = "ability_frame_quantity_square.png",
                                                   .fontSize = 15},
                                                  [this, slot](int levels) {
                                                      // The picker reports its whole number, not the step
                                                      // just made, so it replaces `added`.
                                                      data_.slots[slot].added = levels;
                                                      refreshView();
                                                  }),
                           {x, kPickerY}, Anchor::kCentre, kMenuZ));
}

// --- What follows the player's choice

void AbilitySlotLvUpConfirmLayer::refreshView()
{
    // Null at the first call, from `init`. Removing this one node takes all old labels and buttons
    // along; a label added to the layer itself would pile up with each refresh.
    if (values_) values_->remove();
    const Ref<Node> values = Node::create();
    addChild(values, kValueZ);
    // Must be set before the calls below, which all put their parts into `values_`.
    values_ = values;
    for (size_t slot = 0; slot < data_.slots.size(); ++slot)
        updateSlotParam(slot);
    updateTotalCost();
    updateTotalMaterials();
    updateTotalGold();
    setErrorMessage();
    showButtons();
}

// Returns the label so that the caller can still mark it as a warning.
KemoLabelTTF* AbilitySlotLvUpConfirmLayer::showValue(int64_t value, float size, Colour colour, Point place,
                                                     Point anchor)
{
    return put(values_, UnitLooks::number(std::to_string(value), size, colour), place, anchor);
}

void AbilitySlotLvUpConfirmLayer::updateSlotParam(size_t slot)
{
    const AbilitySlotLvUpData::Slot& shown = data_.slots[slot];
    const float x = columnOf(data_.placeOf(slot));
    // Level and rate turn blue together once the slot is to rise.
    const Colour colour = shown.added > 0 ? UnitLooks::kValueBlue : kWhite;
    showValue(shown.target(), 11, colour, {x + 5, kLevelY}, Anchor::kRight);
    showValue(data_.at(shown.target()).inheritanceRate, 13, colour, {x + 15.5f, kRateY + 2}, Anchor::kRight);
}

void AbilitySlotLvUpConfirmLayer::updateTotalCost()
{
    const Colour colour = data_.addedCost() > 0 ? UnitLooks::kValueBlue : kWhite;
    KemoLabelTTF* cost =
        showValue(data_.unitCost(), 13, colour, kUnitMedalPosition + Point{25, -55}, Anchor::kRight);
    // Comes after the blue has been set, so the warning has the last word.
    if (data_.isTeamTooCostly()) UnitLooks::warn(cost);
}

void AbilitySlotLvUpConfirmLayer::updateTotalMaterials()
{
    KemoLabelTTF* needed = put(values_, KemoLabelTTF::create(fill("必要:%d", {data_.totalMaterial()}), kText),
                               kMaterialPosition + Point{30, 10}, Anchor::kLeft);
    if (data_.isMaterialShort()) UnitLooks::warn(needed);
}

void AbilitySlotLvUpConfirmLayer::updateTotalGold()
{
    KemoLabelTTF* gold = put(values_, KemoLabelTTF::create(std::to_string(data_.totalGold()), {.size = 11}),
                             kGoldPosition, Anchor::kRight);
    // The player's money is read anew at each refresh and isn't kept in `data_`.
    if (data_.isGoldShort(HeaderData::getData().getMoney())) UnitLooks::warn(gold);
}

// Gives the first reason that applies, with the team's cost before material and Gold. An empty
// text means that nothing stands in the way; `showButtons` relies on that.
std::string AbilitySlotLvUpConfirmLayer::obstacle() const
{
    if (data_.isTeamTooCostly()) return "編成中のチームコストを超えるため強化できません";
    if (data_.isMaterialShort()) return "必要アイテムが不足しています";
    if (data_.isGoldShort(HeaderData::getData().getMoney())) return "必要Goldが不足しています";
    return {};
}

void AbilitySlotLvUpConfirmLayer::setErrorMessage()
{
    constexpr FontDefinition::Shadow kHard{.offset = {1.5f, -1}, .opacity = 1, .blur = 2};
    const Ref<KemoLabelTTF> message =
        KemoLabelTTF::create(obstacle(), {.font = UnitLooks::kBoldFont, .size = 11, .shadow = kHard});
    UnitLooks::warn(message);
    put(values_, message, kErrorMessagePosition);
}

void AbilitySlotLvUpConfirmLayer::showButtons()
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    // Picture and state go together: a button that shows its off picture is also disabled.
    const auto add = [&](bool isOn, const char* on, const char* off, Point place, const Callback& tapped) {
        put(menu, MenuItemSpriteButton::create(isOn ? on : off, tapped), place)->setEnabled(isOn);
    };
    // Both checks are needed, since a page without any choice has no obstacle but nothing to carry
    // out either.
    add(data_.isChanged() && obstacle().empty(), "unit_btn_enhance_on.png", "unit_btn_enhance_off.png",
        kExecuteButtonPosition, bind(this, &AbilitySlotLvUpConfirmLayer::showDialog));
    // Needs only a change, so that the player can also go back from a choice that can't be paid.
    add(data_.isChanged(), "cmn_btn_reset.png", "cmn_btn_reset_off.png", kUnitMedalPosition - Point{0, 110},
        bind(this, &AbilitySlotLvUpConfirmLayer::resetLevels));
    values_->addChild(menu);
}

void AbilitySlotLvUpConfirmLayer::resetLevels()
{
    data_.reset();
    // The pickers hold a number of their own and would go on showing the old levels if only
    // `data_` were reset.
    for (QuantityPicker* picker : pickers_)
        picker->setValue(0);
    refreshView();
}

void AbilitySlotLvUpConfirmLayer::showDialog()
{
    const LiteralReader texts = LiteralReader::create("ability_slot_strengthen");
    const Ref<KemoDialog> dialog = UnitMaterialDialog::create(
        texts.getString("ability_slot_lv_up_confirmation_dialog_title"),
        texts.getString("ability_slot_lv_up_confirmation_dialog_message"),
        {GrowthMaterial{data_.material, data_.totalMaterial()}}, data_.totalGold());
    dialog->mSetTarget(this, [this](KemoDialog* answered) {
        // Any answer but yes leaves the choice on the page as it is.
        if (answered->result() == KemoDialog::kYes && actions_.execute) actions_.execute(data_);
    });
    dialog->mShowDialog(parent());
}
