#include "game/core/records/UserDeckData.h"

#include "engine/base/immortal.h"
#include "game/core/app/AppStep.h"
#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UserInfo.h"

#include <algorithm>

namespace {

void renew()
{
    UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
}
const AppStep onNewDay(AppMoment::StartOver, &renew);
const AppStep afterUnheard(AppMoment::Unheard, &renew);

bool isMember(const UserDeckInfo& deck, int64_t userCardId)
{
    if (userCardId <= 0) return false; // an empty place
    return std::ranges::any_of(deck.members, [&](const UserDeckInfo::Member& member) {
        return member.card.userCardId == userCardId;
    });
}

/// As a member, attached to one, or as the link unit.
bool isInUse(const UserDeckInfo& deck, int64_t userCardId)
{
    if (userCardId <= 0) return false;
    return isMember(deck, userCardId) || deck.linkSkillCard.userCardId == userCardId ||
           std::ranges::any_of(deck.members, [&](const UserDeckInfo::Member& member) {
               return std::ranges::count(member.attachments, userCardId, &UserCardInfo::userCardId) > 0;
           });
}

} // namespace

UserDeckData& UserDeckData::sharedUserDeckData()
{
    static UserDeckData& instance = engine::immortal<UserDeckData>();
    return instance;
}

void UserDeckData::updateDeck(const UserCardInfo& card)
{
    updateNeeded_ |= getTeamNoInUserDeck(card.userCardId) != -1;
}

void UserDeckData::setDecksData(JSON::Value answer)
{
    const JSON::Value decks = answer.getValue("decks");
    if (decks.getLength() == 0) return;
    storedKind_ = kind;
    decks_.clear();
    JSON::FieldReader::append(decks, decks_, GameStruct::createUserDeckInfo);
}

const UserDeckInfo* UserDeckData::getDecksDataByIndex(size_t index) const
{
    return index < decks_.size() ? &decks_[index] : nullptr;
}

int UserDeckData::currentIndex(Kind kind)
{
    PersonalDatabase& personal = *PersonalDatabase::getInstance();
    switch (kind) {
    case Kind::Normal: return personal.userAction().currentDeckIndex;
    case Kind::CharacterBattle: return personal.getCurrentCharacterBattleDeckIndex();
    case Kind::TowerBattle: return personal.getCurrentTowerBattleDeckIndex();
    case Kind::OtherPlayer: break;
    }
    return 0;
}

void UserDeckData::setCurrentIndex(Kind kind, int index)
{
    PersonalDatabase& personal = *PersonalDatabase::getInstance();
    switch (kind) {
    case Kind::Normal: personal.update(&UserAction::currentDeckIndex, index); break;
    case Kind::CharacterBattle: personal.updateCurrentCharacterBattleDeckIndex(index); break;
    case Kind::TowerBattle: personal.updateCurrentTowerBattleDeckIndex(index); break;
    case Kind::OtherPlayer: break;
    }
}

const UserDeckInfo* UserDeckData::getDecksDataCurrent() const
{
    const int index = currentIndex(Kind::Normal);
    return index >= 0 ? getDecksDataByIndex(static_cast<size_t>(index)) : nullptr;
}

const UserDeckInfo* UserDeckData::resetDecksDataCurrent()
{
    if (decks_.empty()) return nullptr;
    resetRequiemLockedUnitNumber();
    setCurrentIndex(Kind::Normal, 0);
    return &decks_.front();
}

void UserDeckData::updateCardInfo(UserCardInfo& member, const UserCardInfo& unit, bool takesLifePoints)
{
    const int32_t lifePoints = (takesLifePoints ? unit : member).currentLifePoint;
    member = unit;
    member.currentLifePoint = lifePoints;
}

int32_t UserDeckData::getMaxCost()
{
    return GameStruct::sCurrentUserReservdword.maxCost;
}

bool UserDeckData::isCardUsing(int64_t userCardId) const
{
    return std::ranges::any_of(decks_, [&](const UserDeckInfo& deck) { return isMember(deck, userCardId); });
}

int UserDeckData::getTeamNoInUserDeck(int64_t userCardId) const
{
    const auto deck =
        std::ranges::find_if(decks_, [&](const UserDeckInfo& deck) { return isInUse(deck, userCardId); });
    return deck != decks_.end() ? static_cast<int>(deck - decks_.begin()) : -1;
}

int UserDeckData::getUseTeamInLockUnit(int64_t userCardId) const
{
    const auto deck = std::ranges::find_if(
        decks_, [&](const UserDeckInfo& deck) { return deck.locked && isInUse(deck, userCardId); });
    return deck != decks_.end() ? static_cast<int>(deck - decks_.begin()) + 1 : -1;
}

void UserDeckData::setLifePoint(size_t index, int64_t userCardId, int32_t points)
{
    if (index >= decks_.size()) return;
    for (UserDeckInfo::Member& member : decks_[index].members)
        if (member.card.userCardId == userCardId) member.card.currentLifePoint = points;
}
