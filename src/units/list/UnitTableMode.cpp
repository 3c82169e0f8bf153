#include "units/list/UnitTableMode.h"

#include "units/list/UnitCoinMarks.h"
#include "units/list/UnitTableLayer.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;

UnitTableLayer& UnitTableMode::table() const
{
    return static_cast<UnitTableLayer&>(*table_);
}

void UnitTableMode::marksChanged() const
{
    if (table_) table().refreshMarks();
}

bool UnitTableMode::isChosen(const UserCardInfo& unit) const
{
    return table().marks().selected.contains(unit.userCardId);
}

bool UnitTableMode::canChoose(const UserCardInfo& unit) const
{
    return isChosen(unit) ||
           (!table().isGrayOutCard(unit) && !UnitTableLayer::isGrayOutCardWithNumber(unit.number));
}

void UnitTableMode::showMarks(Node& coin, const UserCardInfo& unit) const
{
    using UnitCoinMarks::Label;
    const UnitTableLayer::Marks& marks = table().marks();
    const bool isSupport = marks.support.contains(unit.userCardId);
    const bool isMember = marks.deck.contains(unit.userCardId);
    UnitCoinMarks::showLabel(coin, isSupport ? Label::Support : isMember ? Label::Deck : Label::None);
    UnitCoinMarks::showFavorite(coin, marks.favorite.contains(unit.userCardId));
}

Ref<Node> UnitTableMode::createUnitSprite(const UserCardInfo& unit)
{
    return createListUnitSprite(unit, usualFlags(unit));
}

uint32_t UnitTableMode::usualFlags(const UserCardInfo& unit) const
{
    return UnitSpriteCreater::kAntiAreaSkills |
           (table().isCostOver(unit) ? UnitSpriteCreater::kCostOver : 0u);
}

Ref<Node> UnitTableMode::createListUnitSprite(const UserCardInfo& unit, uint32_t flags) const
{
    UnitSpriteCreater creater(unit);
    creater.pointingType = UnitSpriteCreater::changeAttributeToSort(table().currentSortType());
    creater.displayFlags |= flags;
    creater.setSpecialAbilitySlotLabel(unit.specialAbilitySlotStatus);
    return creater.getThumbnail();
}

// All units
// ----------------------------------------------------------------------------------------------------

void UnitTableNormalMode::showMarks(Node& coin, const UserCardInfo& unit) const
{
    const UnitTableLayer::Marks& marks = table().marks();
    UnitTableMode::showMarks(coin, unit);
    if (marks.fresh.contains(unit.userCardId)) UnitCoinMarks::showLabel(coin, UnitCoinMarks::Label::New);
    UnitCoinMarks::showCheckMark(coin, isChosen(unit));
    UnitCoinMarks::addSpecialAtkIconIfNeeded(coin, unit, marks.favorite.contains(unit.userCardId));
}

// A whole team
// ----------------------------------------------------------------------------------------------------

UnitTableDeckUnitBulkEditMode::UnitTableDeckUnitBulkEditMode(const UserDeckInfo& team)
{
    for (size_t place = 0; place < members_.size(); ++place) {
        members_[place] = team.members[place].card.userCardId;
        totalCost_ += team.members[place].card.cost;
    }
}

int UnitTableDeckUnitBulkEditMode::placeOf(int64_t userCardId) const
{
    const auto place = std::ranges::find(members_, userCardId);
    return place == members_.end() ? -1 : static_cast<int>(place - members_.begin());
}

void UnitTableDeckUnitBulkEditMode::updateSelectedMark(const UserCardInfo& unit)
{
    if (const int place = placeOf(unit.userCardId); place >= 0) {
        members_[place] = 0;
        totalCost_ -= unit.cost;
    } else if (const int empty = getDeckEmptyIndex(); empty >= 0) {
        members_[empty] = unit.userCardId;
        totalCost_ += unit.cost;
    }
    table().refreshMarks({unit.userCardId});
}

void UnitTableDeckUnitBulkEditMode::showMarks(Node& coin, const UserCardInfo& unit) const
{
    UnitTableMode::showMarks(coin, unit);
    UnitCoinMarks::addSpecialAtkIconIfNeeded(coin, unit, table().marks().favorite.contains(unit.userCardId));
    UnitCoinMarks::showDeckUnitMask(coin, placeOf(unit.userCardId));
}

// Units that are to grow
// ----------------------------------------------------------------------------------------------------

Ref<Node> UnitTableVariableGridMode::createUnitSprite(const UserCardInfo& unit)
{
    return createListUnitSprite(unit, 0);
}

Ref<Node> UnitTableLimitBreakGridMode::createUnitSprite(const UserCardInfo& unit)
{
    return createListUnitSprite(unit,
                                usualFlags(unit) | (showsMaxLevel_ ? UnitSpriteCreater::kMaxLevel : 0u));
}
