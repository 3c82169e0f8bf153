#include "units/detail/UnitSkillAbilityPopupLayer.h"

#include "engine/director/view.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/put.h"
#include "units/detail/CommandSkillView.h"
#include "units/sprite/UnitAbilitySpriteCreater.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;
using namespace UnitLooks;
using Icons = UnitSkillIconCreater;
using Rows = UnitAbilitySpriteCreater;
using Popup = UnitSkillAbilityPopupLayer;

namespace {

constexpr int kLastSlot = sMaxAbilitySlotAmount;
constexpr int32_t kRarityOfThreeSlots = 300;
constexpr float kLockedTextWidth = 175;
constexpr const char* kSpecialSlotCondition = "限界突破すると、スペシャルアビリティスロットが解放され、"
                                              "他のユニットのアビリティを装備できるようになります。";

/// Null over an ordinary slot.
const char* headingOf(Icons::SlotType type)
{
    switch (type) {
    case Icons::kVariable: return "unit_status_ttl_variableAbilitySlot.png";
    case Icons::kAssist: return "unit_status_ttl_assistAbilitySlot.png";
    case Icons::kSpecial: return "unit_status_ttl_spabilityslot.png";
    default: return nullptr;
    }
}

void addButton(Node* row, const Ref<Node>& image, Point place, const Callback& tapped)
{
    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(image, tapped);
    button->setPosition(place);
    row->addChild(MenuSpriteButtonKemo::create({button}), 5);
}

} // namespace

Popup* Popup::open(Node* screen, const Contents& contents, const Callback& closed)
{
    const UserCardInfo& unit = contents.member.card;
    if (!unit.commandSkill.isPresent() && !unit.supportSkill.isPresent()) {
        Ref<KemoDialog> dialog = KemoDialog::createDialogOK(commonText("deck_skill_nothing"));
        dialog->mSetTarget(closed);
        dialog->mShowDialog(screen);
        return nullptr;
    }
    Ref<Popup> content = create(contents);
    Ref<CommonPopupLayer> frame = CommonPopupLayer::create();
    frame->setTitle(commonText("deck_skill_info_title"));
    frame->setCloseButtonImage("cmn_btn_ok.png");
    frame->setFrameVisible(false);
    frame->setLayer(content, getPopupLayerHeight(), View::kCentre);
    frame->setCloseButtonCallback(closed);
    frame->showPopup(screen);
    return content;
}

CommonPopupLayer* Popup::popup() const
{
    return as<CommonPopupLayer>(parent());
}

Ref<Popup> Popup::create(const Contents& contents)
{
    return make<Popup>(contents);
}

// The unit and its own skills
// ----------------------------------------------------------------------------------------------------

bool Popup::init()
{
    if (!Layer::init()) return false;
    put(this, "unit_skill_detail_0001.png", {});
    put(this, KemoLabelTTF::create("スキル/アビリティ確認", kBoldFont, 16), {0, 220}, Anchor::kTop)
        ->shortenWidth(9 * 16);
    addUnit();
    addCommandSkill();
    addOwnAbility();
    addSlots();
    if (contents_.owner) contents_.owner->setDeckPosition(contents_.deckPosition);
    return true;
}

void Popup::addUnit()
{
    put(this, UnitSpriteCreater::createLevelThumbnail(unit()), {-124, 208});
    addChild(textAt(unit().name, {.font = kNameFont, .size = 12}, {-83, 180}));

    int32_t cost = unit().supportSkill.getCost();
    for (const UserCardInfo& attached : contents_.member.attachments)
        cost += attached.supportSkill.getCost();
    put(this, number(fill("%d/%d", {cost, unit().charm}), 10), {124, 70}, Anchor::kTop);
}

void Popup::addCommandSkill()
{
    constexpr Point kPlace{-105, 130};
    if (!unit().commandSkill.isPresent())
        return addChild(textAt(commonText("deck_nothing_skill_name"), {.size = 10}, kPlace));
    put(this, CommandSkillView::createTexts(unit()), kPlace);
    put(this, CommandSkillView::createGauge(unit()), {128, 107});
}

void Popup::addOwnAbility()
{
    constexpr Point kPlace{0, 18};
    const SkillInfo& skill = unit().supportSkill;
    if (unit().limitBreakCount >= 1) {
        const ImitateUserCardInfo& imitation = contents_.member.imitateCard;
        put(this, createAbility(unit(), imitation.userCardId >= 0 ? imitation : ImitateUserCardInfo(), 0),
            kPlace);
    } else if (unit().limitBreakMaxCount > 0) {
        const std::string text = isOwn() ? skill.getExponent() + "\n" + Rows::conditionOf(0) : "";
        put(this, Rows::createAbilityLimitBreakMessageList(skill.getName(), text), kPlace);
        put(this, Icons().createSupportSkillIconIgnoreSupportSkillStatus(unit()), {-120, 12});
    }
}

/// The icon of an ability that imitates is the button to choose what.
Popup::Row Popup::createAbility(const UserCardInfo& giver, const ImitateUserCardInfo& imitation, int slot)
{
    if (imitation.skillId < 0) return Rows::createAbility(giver);
    Row row = Rows::createAbilityWithoutIcon(giver, imitation);
    addButton(row, Icons().createAddonSupportSkillIconWithImitate(giver, imitation.imitates()),
              Rows::getIconPosition(), bind(this, [this, slot] { chooseImitation(slot); }));
    return row;
}

// The slots
// ----------------------------------------------------------------------------------------------------

void Popup::addSlots()
{
    Ref<GXListView> list = GXListView::create({-160, -35}, {320, View::kCentre.y - 100});
    slots_ = list;
    list->setMargin(0, 0, -20, 0);
    list->setAllowVariableSizeItem(true);
    for (int slot = 1; slot < kLastSlot; ++slot)
        if (slot == 1 || unit().rarity >= kRarityOfThreeSlots || Icons::isSlotOpen(unit(), slot))
            addSlot(slot);
    if (unit().hasExtraSlot()) addSlot(kLastSlot);
    Ref<Node> end = Node::create();
    end->setContentSize({320, 20});
    list->addItem(end);
    list->registerEventHandler(this);
    list->buildListView();
    addChild(list, 2);
}

void Popup::addSlot(int slot)
{
    const bool isOpen = Icons::isSlotOpen(unit(), slot);
    if (!isOpen && slot < kLastSlot && slot >= unit().limitBreakMaxCount) return;

    if (const char* heading = headingOf(Icons::slotTypeOf(unit(), slot)))
        slots_->addItem(Sprite::createOrEmpty(heading));
    Row row = isOpen ? createOpenSlot(slot) : createLockedSlot(slot);
    row->setAnchor(Anchor::kLowerLeft);
    if (isOpen) row->setTag(kSlotTag + slot);
    addSlotBadge(row, slot, !isOpen);
    slots_->addItem(row);
}

const UserCardInfo* Popup::unitInSlot(int slot) const
{
    const std::span attached = contents_.member.attachments;
    return unit().unitInSlot(slot, slot == kLastSlot && !attached.empty() ? attached.last(1) : attached);
}

Popup::Row Popup::createOpenSlot(int slot)
{
    if (const UserCardInfo* giver = unitInSlot(slot)) {
        const std::vector<ImitateUserCardInfo>& imitations = contents_.member.imitateAttachments;
        return createAbility(
            *giver, slot <= std::ssize(imitations) ? imitations[slot - 1] : ImitateUserCardInfo(), slot);
    }
    Row row = Rows::createNoEquipmentList(unit(), slot, isOwn());
    if (mayChoose()) {
        Ref<Sprite> image = Sprite::createOrEmpty("cmn_btn_black.png");
        put(image, KemoLabelTTF::create("アビリティ装備する", kNameFont, 10), middleOf(image));
        addButton(row, image, {170, 25}, bind(this, [this, slot] { chooseSlot(slot); }));
    }
    return row;
}

Popup::Row Popup::createLockedSlot(int slot) const
{
    const std::string condition = slot == kLastSlot ? kSpecialSlotCondition : Rows::conditionOf(slot);
    return Rows::createAbilitySlotLimitBreakMessageList(Rows::lockedSlotName(), isOwn() ? condition : "",
                                                        kLockedTextWidth);
}

/// The slot's level, and how much of its unit's strength it hands on.
void Popup::addSlotBadge(Node* row, int slot, bool isLocked) const
{
    Sprite* badge =
        put(row, isLocked ? "ability_slot_info_2.png" : "ability_slot_info_1.png", {320, 25}, Anchor::kRight);
    const AbilitySlotInfo* info = unit().abilitySlot(slot);
    if (!info) return;
    const Colour colour = isLocked ? kLightGrey : kWhite;
    const std::string level = isLocked ? "-" : std::to_string(info->currentLevel);
    put(badge, number(fill("%s/%d", {level, AbilitySlotInfo::kMaxLevel}), 12, colour),
        middleOf(badge) + Point{15, 6});
    put(badge, number(isLocked ? "-" : fill("%d%%", {info->inheritanceRate}), 12, colour),
        middleOf(badge) + Point{15, -8});
}

void Popup::mShowLockIcon()
{
    isLocked_ = true;
    for (int slot = 1; slot <= kLastSlot; ++slot) {
        Node* row = slots_->getItemByTag(kSlotTag + slot);
        if (!row || (slot < kLastSlot && !unit().abilitySlot(slot))) continue;
        put(row, unitInSlot(slot) ? "unit_list_ability_lock_0000.png" : "unit_list_ability_base_0003.png", {},
            Anchor::kLowerLeft, 6);
    }
}

// Choosing
// ----------------------------------------------------------------------------------------------------

void Popup::chooseSlot(int slot)
{
    if (!mayChoose()) return;
    sSelectedSlot = slot;
    for (int each = 1; each <= kLastSlot; ++each) {
        const AbilitySlotInfo* info = unit().abilitySlot(each);
        sEquipedCardNo[each - 1] = info && info->userCardId > 0 ? info->userCardId : -1;
    }
    contents_.owner->abilitySelectButtonCallBack();
}

void Popup::chooseImitation(int slot)
{
    if (!mayChoose()) return;
    sSelectedImitateSlot = slot;
    contents_.owner->abilityImitateButtonCallBack();
}

int Popup::slotOf(const Node* row) const
{
    const int slot = row ? row->tag() - kSlotTag : 0;
    return mayChoose() && slot >= 1 && slot <= kLastSlot ? slot : 0;
}

void Popup::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    if (const int slot = slotOf(args->item)) chooseSlot(slot);
}
