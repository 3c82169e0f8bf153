#include "units/team/UserDeck.h"

#include "game/core/text/fill.h"

namespace {

constexpr int kPositions[] = {UserDeck::kLeader, UserDeck::kSecondMain, UserDeck::kFirstSub,
                              UserDeck::kSecondSub};

UserDeck::Ids idsOf(const UserDeck::Units& units)
{
    UserDeck::Ids ids;
    for (const UserCardInfo* unit : units)
        ids.insert(unit->userCardId);
    return ids;
}

} // namespace

std::vector<UserDeck> UserDeck::getUserDeck()
{
    const std::vector<UserDeckInfo>& teams = UserDeckData::sharedUserDeckData().getDeckDataAll();
    return std::vector<UserDeck>(teams.begin(), teams.end());
}

UserDeck::Units UserDeck::toPointer(std::span<const UserCardInfo> units)
{
    Units pointers;
    for (const UserCardInfo& unit : units)
        pointers.push_back(&unit);
    return pointers;
}

// --- The members

const UserDeckInfo::Member* UserDeck::memberAt(int position) const
{
    if (position < kLeader || position > kSecondSub) return nullptr;
    return &team_->members[static_cast<size_t>(position - 1)];
}

const UserCardInfo* UserDeck::mGetDeckUnit(int position) const
{
    const UserDeckInfo::Member* member = memberAt(position);
    return member ? &member->card : nullptr;
}

bool UserDeck::mIsDeckUnitEmpty(int position) const
{
    const UserCardInfo* unit = mGetDeckUnit(position);
    return !unit || unit->userCardId == 0;
}

int UserDeck::mGetPositionByUserCardId(int64_t userCardId) const
{
    for (const int position : kPositions)
        if (mGetDeckUnit(position)->userCardId == userCardId) return position;
    return 0;
}

int UserDeck::mGetDeckPosition(int64_t userCardId) const
{
    const int position = mGetPositionByUserCardId(userCardId);
    return position != 0 ? position : -1;
}

UserDeck::Units UserDeck::mGetDeckUnits() const
{
    Units units;
    for (const UserDeckInfo::Member& member : team_->members)
        units.push_back(&member.card);
    return units;
}

UserDeck::Ids UserDeck::mGetDeckUnitIds() const
{
    return idsOf(mGetDeckUnits());
}

UserDeck::Units UserDeck::unitsAt(int first, int last) const
{
    Units units;
    for (int position = first; position <= last; ++position)
        if (!mIsDeckUnitEmpty(position)) units.push_back(mGetDeckUnit(position));
    return units;
}

UserDeck::Units UserDeck::mGetCharacterBattleDeckUnits() const
{
    Units units = mGetDeckUnits();
    std::erase_if(units,
                  [](const UserCardInfo* unit) { return !unit->enableCardFrame || unit->enableChangeCard; });
    return units;
}

std::set<uint32_t> UserDeck::mGetCharacterBattleDeckUnitIds() const
{
    std::set<uint32_t> numbers;
    for (const UserCardInfo* unit : mGetCharacterBattleDeckUnits())
        numbers.insert(normalisedNumber(unit->cardId));
    return numbers;
}

// --- Attached units

UserDeck::Units UserDeck::mGetSupportsrUnitsBy(int position) const
{
    const UserDeckInfo::Member* member = memberAt(position);
    return member ? toPointer(member->attachments) : Units();
}

UserDeck::Units UserDeck::mGetSupporterUnitsAll() const
{
    Units units;
    for (const int position : kPositions)
        std::ranges::copy(mGetSupportsrUnitsBy(position), std::back_inserter(units));
    return units;
}

UserDeck::Ids UserDeck::mGetSupporterUnitIds() const
{
    return idsOf(mGetSupporterUnitsAll());
}

UserDeck::Ids UserDeck::mGetSupporterUnitIdsExcept(int position) const
{
    Ids ids = mGetSupporterUnitIds();
    for (const UserCardInfo* unit : mGetSupportsrUnitsBy(position))
        ids.erase(unit->userCardId);
    return ids;
}

// --- Imitations

const ImitateUserCardInfo* UserDeck::mGetDeckImitateUnit(int position) const
{
    const UserDeckInfo::Member* member = memberAt(position);
    return member ? &member->imitateCard : nullptr;
}

UserDeck::Imitations UserDeck::mGetImitateUnitsBy(int position) const
{
    const UserDeckInfo::Member* member = memberAt(position);
    return member ? member->imitateAttachments : Imitations();
}

UserDeck::Imitations UserDeck::mGetActiveDeckImitateUnitAndAttachmentsBy(int position) const
{
    Imitations imitations = mGetImitateUnitsBy(position);
    if (const ImitateUserCardInfo* own = mGetDeckImitateUnit(position))
        imitations.insert(imitations.begin(), *own);
    std::erase_if(imitations, [](const ImitateUserCardInfo& imitation) { return imitation.skillId <= 0; });
    return imitations;
}

UserDeck::Imitations UserDeck::mGetAcitveImitateUnitsAll() const
{
    Imitations imitations;
    for (const int position : kPositions)
        std::ranges::copy(mGetActiveDeckImitateUnitAndAttachmentsBy(position),
                          std::back_inserter(imitations));
    return imitations;
}

UserDeck::Ids UserDeck::mGetActiveImitateUnitIds() const
{
    Ids ids;
    for (const ImitateUserCardInfo& imitation : mGetAcitveImitateUnitsAll())
        ids.insert(imitation.userCardId);
    return ids;
}

// --- Costs

int32_t UserDeck::mCalucRemainderCostCapacity(int32_t limit, int position) const
{
    const UserCardInfo* leaving = mGetDeckUnit(position);
    return limit - team_->totalCost + (leaving ? leaving->cost : 0);
}

std::string UserDeck::costText(UserDeckData::Kind kind, int32_t limit) const
{
    const bool hasLimit = kind == UserDeckData::Kind::Normal || kind == UserDeckData::Kind::TowerBattle;
    if (!hasLimit || team_->totalCost < 0 || limit <= 0) return {};
    return fill("%d/%d", {team_->totalCost, limit});
}
