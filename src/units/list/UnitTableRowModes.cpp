#include "units/list/UnitTableRowModes.h"

#include "game/core/records/UserDeckData.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/list/UnitCoinMarks.h"
#include "units/list/UnitTableLayer.h"
#include "units/sprite/UnitAbilitySpriteCreater.h"
#include "units/sprite/UnitSkillIconCreater.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;

namespace {

enum Tag { kHighlightTag = 1000000, kSlotTextTag = 1000001, kSlotPictureTag = 1000002, kCostTag = 1000003 };

void showPart(Node& row, int tag, bool isShown)
{
    if (Node* part = row.child(tag)) part->setVisible(isShown);
}

} // namespace

// Growth
// ----------------------------------------------------------------------------------------------------

void UnitTableGrowthRowMode::showMarks(Node& row, const UserCardInfo& unit) const
{
    using UnitCoinMarks::Label;
    const UnitTableLayer::Marks& marks = table().marks();
    const bool isNew = marks.fresh.contains(unit.userCardId);
    const bool isMember = marks.deck.contains(unit.userCardId);
    UnitCoinMarks::showRowLabel(row, isNew ? Label::New : isMember ? Label::Deck : Label::None);
}

UnitTableMode::Layout UnitTableLimitBreakAbilityListMode::layout() const
{
    // With the name, which stands above the row.
    return {.columns = 1, .cell = {320, 90}, .gaps = {}, .margins = {.top = 82, .left = 3}, .hanging = 5};
}

Ref<Node> UnitTableLimitBreakAbilityListMode::createUnitSprite(const UserCardInfo& unit)
{
    Ref<Sprite> row = UnitAbilitySpriteCreater::createAbilityForLimitBreakUnitSelect(unit);
    UnitAbilitySpriteCreater::appendAbilityDetailForLimitBreakUnitSelect(row, unit);
    return row;
}

UnitTableMode::Layout UnitTableAntiAreaSkillListMode::layout() const
{
    return {.columns = 1, .cell = {310, 90}, .gaps = {}, .margins = {.top = 70, .left = 7}, .hanging = 0};
}

Ref<Node> UnitTableAntiAreaSkillListMode::createUnitSprite(const UserCardInfo& unit)
{
    Ref<Sprite> row = UnitAntiAreaSkillSpriteCreater::createAntiAreaSkillUnitSelect(unit);
    const auto growth = std::ranges::find(growth_, unit.userCardId, &AntiAreaSkillGrowth::userCardId);
    UnitAntiAreaSkillSpriteCreater::appendcreateAntiAreaSkillDetailUnitSelect(
        row, unit, growth == growth_.end() ? AntiAreaSkillGrowth{unit.userCardId} : *growth);
    return row;
}

// Equipment
// ----------------------------------------------------------------------------------------------------

std::vector<int64_t> UnitTableEquipmentMode::getActiveAbilityUserCardIds() const
{
    std::vector<int64_t> ids;
    table().forEachCoin([&](const Node& row, size_t index) {
        const Node* highlight = row.child(kHighlightTag);
        if (highlight && highlight->isVisible()) ids.push_back(table().units()[index].userCardId);
    });
    return ids;
}

bool UnitTableEquipmentMode::isDull(const UserCardInfo& unit) const
{
    return isCharacterBattleDeckUnit && isCharacterBattleDeckUnit(unit);
}

bool UnitTableEquipmentMode::isLockedInTower(const UserCardInfo& unit)
{
    const UserDeckData& teams = UserDeckData::sharedUserDeckData();
    return teams.storedKind() == UserDeckData::Kind::TowerBattle && teams.isLockUnit(unit.userCardId);
}

bool UnitTableEquipmentMode::canChoose(const UserCardInfo& unit) const
{
    return UnitTableMode::canChoose(unit) && !isLockedInTower(unit);
}

void UnitTableEquipmentMode::showMarks(Node& row, const UserCardInfo& unit) const
{
    showPart(row, kHighlightTag, isChosen(unit));
}

UnitTableMode::Layout UnitTableLinkUnitSelectMode::layout() const
{
    return {.columns = 1, .cell = {320, 70}, .gaps = {0, 6}, .margins = {.top = 78, .left = 3}, .hanging = 5};
}

Ref<Node> UnitTableLinkUnitSelectMode::createUnitSprite(const UserCardInfo& unit)
{
    Ref<Sprite> row =
        UnitAbilitySpriteCreater::createLinkSkillForEquipment(unit, kHighlightTag, isDull(unit));
    // A lock over the whole row says why it can't be chosen.
    if (Node* coin = row->child(UnitAbilitySpriteCreater::kCoinTag))
        coin->removeChild(UnitSpriteCreater::kGrayTag);
    return row;
}

// Abilities
// ----------------------------------------------------------------------------------------------------

void UnitTableAbilityMode::setGrayOutMoreAbilityCost(int32_t remainingCost)
{
    remainingCost_ = remainingCost;
    marksChanged();
}

bool UnitTableAbilityMode::isAbilityClosed(const UserCardInfo& unit)
{
    return unit.support_skill_status() == UserCardInfo::kSupportSkillDisabled;
}

bool UnitTableAbilityMode::canChoose(const UserCardInfo& unit) const
{
    return UnitTableEquipmentMode::canChoose(unit) && !isAbilityClosed(unit);
}

void UnitTableAbilityMode::showMarks(Node& row, const UserCardInfo& unit) const
{
    constexpr int32_t kFromRarity = 200; // abilities of lower ones fit everywhere
    UnitTableEquipmentMode::showMarks(row, unit);
    const bool isTooDear = unit.rarity >= kFromRarity && unit.supportSkill.getCost() > remainingCost_;
    showPart(row, kCostTag, isTooDear && !isChosen(unit));
}

UnitTableMode::Layout UnitTableAbilityImitateMode::layout() const
{
    return {.columns = 1, .cell = {320, 90}, .gaps = {}, .margins = {.top = 82, .left = 3}, .hanging = 25};
}

Ref<Node> UnitTableAbilityImitateMode::createUnitSprite(const UserCardInfo& unit)
{
    return UnitAbilitySpriteCreater::createAbilityForImitate(unit, kHighlightTag, kCostTag, isDull(unit));
}

bool UnitTableAbilityImitateMode::canChoose(const UserCardInfo& unit) const
{
    return !table().isGrayOutCard(unit) && !isAbilityClosed(unit);
}

void UnitTableAbilityCollectSelectMode::setSlots(std::vector<int64_t> userCardIds, bool lastIsAssistSlot)
{
    slots_ = std::move(userCardIds);
    lastIsAssistSlot_ = lastIsAssistSlot;
    marksChanged();
}

UnitTableMode::Layout UnitTableAbilityCollectSelectMode::layout() const
{
    return {.columns = 1,
            .cell = {320, 105},
            .gaps = {0, -15},
            .margins = {.top = 0, .left = 3},
            .hanging = 25,
            .shorterBy = 170};
}

Ref<Node> UnitTableAbilityCollectSelectMode::createUnitSprite(const UserCardInfo& unit)
{
    return UnitAbilitySpriteCreater::createAbilityForEquipment(unit, kHighlightTag, kCostTag, isDull(unit));
}

int UnitTableAbilityCollectSelectMode::slotOf(const UserCardInfo& unit) const
{
    const auto slot = std::ranges::find(slots_, unit.userCardId);
    return slot == slots_.end() ? 0 : static_cast<int>(slot - slots_.begin()) + 1;
}

std::string UnitTableAbilityCollectSelectMode::slotText(int slot) const
{
    if (slot < sMaxAbilitySlotAmount) return fill("スロット%d\n装備中", {slot});
    return lastIsAssistSlot_ ? "Aスロット\n装備中" : "SPスロット\n装備中";
}

void UnitTableAbilityCollectSelectMode::showMarks(Node& row, const UserCardInfo& unit) const
{
    UnitTableAbilityMode::showMarks(row, unit);
    row.removeChild(kSlotPictureTag);
    row.removeChild(kSlotTextTag);
    const Node* highlight = row.child(kHighlightTag);
    if (!highlight || !isChosen(unit)) return;
    const Point place{40, highlight->contentSize().height / 2 - 6};
    put(&row, "collect_ability_choice.png", place, Anchor::kCentre, 5, kSlotPictureTag);
    put(&row, KemoLabelTTF::create(slotText(slotOf(unit)), "TT_NewCezanne-B", 8), place, Anchor::kCentre, 6,
        kSlotTextTag);
}
