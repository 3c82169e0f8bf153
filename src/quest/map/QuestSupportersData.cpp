#include "quest/map/QuestSupportersData.h"

#include "engine/base/immortal.h"
#include "framework/core/time/Clock.h"
#include "framework/core/util/Random.h"
#include "game/core/app/AppStep.h"
#include "game/core/net/Prefetch.h"
#include "game/core/records/GameStruct.h"
#include "game/core/util/UtilFunc.h"
#include "quest/map/AnyPurposeQuestDatabase.h"
#include "quest/map/StageMapData.h"

#include <algorithm>
#include <numeric>

namespace {

constexpr size_t kOffers = 20;
constexpr size_t kGuests = 3; // for a list of friends alone, and in the lessons

const Prefetch kept(QuestSupportersData::HOST_SUPPORTERS, [](JSON::Value answer) {
    QuestSupportersData::sharedData().setHttpResponse(answer);
    QuestSupportersData::sharedData().setStatus(QuestSupportersData::kLoaded);
});
const AppStep doubtful(AppMoment::Unheard,
                       [] { QuestSupportersData::sharedData().setStatus(QuestSupportersData::kOutdated); });

/// For each SortCondition; the greatest comes first.
using SortKey = int64_t (*)(const SupporterInfo&);
constexpr SortKey kSortKeys[] = {
    [](const SupporterInfo& one) -> int64_t { return -int64_t{one.card.mainElementNumber}; },
    [](const SupporterInfo& one) -> int64_t { return one.card.attack; },
    [](const SupporterInfo& one) -> int64_t { return one.card.hitPoint; },
    [](const SupporterInfo& one) -> int64_t { return one.totalPower(); },
    [](const SupporterInfo& one) -> int64_t { return one.card.rarity; },
    [](const SupporterInfo& one) -> int64_t { return one.addPoint; },
    [](const SupporterInfo& one) -> int64_t { return int64_t{one.fromFellowRank} + one.toFellowRank; },
};

SupporterIndexInfo readList(JSON::Value list, bool areFavorites = false)
{
    SupporterIndexInfo supporters;
    for (JSON::Value json : list)
        GameStruct::createSupporterInfo(json, supporters.emplace_back(), areFavorites);
    return supporters;
}

/// The first of the list that has all these fields in common with `other`.
template <class List, class... Fields>
auto findLike(List& list, const SupporterInfo& other, Fields... fields)
{
    return std::ranges::find_if(
        list, [&](const SupporterInfo& one) { return ((one.*fields == other.*fields) && ...); });
}

template <class... Fields>
bool hasLike(const SupporterIndexInfo& list, const SupporterInfo& other, Fields... fields)
{
    return findLike(list, other, fields...) != list.end();
}

bool isSomebody(const SupporterInfo& supporter)
{
    return supporter.supporterId != 0 && supporter.userId != 0;
}

/// `count` different ones, or all there are, in the order of the list.
SupporterIndexInfo drawFrom(const SupporterIndexInfo& list, size_t count)
{
    count = std::min(count, list.size());
    std::vector<size_t> places(list.size());
    std::iota(places.begin(), places.end(), 0);
    for (size_t i = 0; i < count; ++i) {
        const int other = gorvanBase::Random::between(static_cast<int>(i), static_cast<int>(list.size()) - 1);
        std::swap(places[i], places[static_cast<size_t>(other)]);
    }
    places.resize(count);
    std::ranges::sort(places);

    SupporterIndexInfo drawn;
    for (const size_t place : places)
        drawn.push_back(list[place]);
    return drawn;
}

SupporterIndexInfo firstGuests(const SupporterIndexInfo& list)
{
    SupporterIndexInfo guests;
    for (const SupporterInfo& supporter : list)
        if (!supporter.friendly && guests.size() < kGuests) guests.push_back(supporter);
    return guests;
}

SupporterInfo soulChipGuest()
{
    SupporterInfo guest;
    guest.nickname = "ゲスト";
    guest.level = 1;
    guest.addPoint = 5;
    guest.supporterId = 446;
    guest.userId = 446;
    guest.friendly = false;

    UserCardInfo& card = guest.card;
    card.userCardId = 77501;
    card.cardId = card.number = 14;
    card.name = "ハルヴォース";
    card.fullName = "まつりの案内人 ハルヴォース";
    card.level = 1;
    card.maxLevel = 15;
    card.rank = 1;
    card.levelUpNeedExp = 1;
    card.hitPoint = 2000;
    card.attack = 2450;
    card.reach = 42;
    card.tapActionRange = 62;
    card.cost = 4;
    card.rarity = 330;
    card.lifePoint = 3;
    card.mainElement = "white";
    card.mainElementNumber = 1;
    return guest;
}

} // namespace

QuestSupportersData& QuestSupportersData::sharedData()
{
    static QuestSupportersData& instance = engine::immortal<QuestSupportersData>();
    return instance;
}

QuestSupportersData::QuestSupportersData() : sortCondition_(AnyPurposeQuestDatabase::loadSupporterSort()) {}

// --- The server's answers

void QuestSupportersData::setHttpResponse(JSON::Value answer)
{
    if (!answer) return resetByRawData();
    const JSON::Value lists = answer.getValue("supporters");
    isFriendBonusOpen_ = JSON::getBool(lists, "is_friend_bonus");

    players_.clear();
    for (const std::string_view kind : {"favorable_fellows", "fellows", "adventurers"})
        for (const SupporterInfo& player : readList(lists.getValue(kind), kind == "favorable_fellows"))
            if (!hasLike(players_, player, &SupporterInfo::userId, &SupporterInfo::supporterDeckId))
                players_.push_back(player);

    npcs_.clear();
    for (const SupporterInfo& npc : readList(lists.getValue("npc")))
        if (!hasLike(players_, npc, &SupporterInfo::userId, &SupporterInfo::supporterId) &&
            !hasLike(npcs_, npc, &SupporterInfo::userId))
            npcs_.push_back(npc);
    guestIds_.clear();
    for (const SupporterInfo& npc : npcs_)
        guestIds_.push_back(npc.supporterId);

    fixed_ = readList(lists.getValue("fixed_supporters"));
    readPointEvent(answer);
    offered_.clear();
    resetByRawData();
}

void QuestSupportersData::setHttpResponseBattle(JSON::Value answer)
{
    if (!answer) return;
    offered_ = readList(answer.getValue("supporters/npc"));
    if (offered_.empty()) resetByRawData();
    readPointEvent(answer);
}

void QuestSupportersData::readPointEvent(JSON::Value answer)
{
    const JSON::Value event = answer.getValue("point_event");
    if (!event) return;
    eventEndAt_ = JSON::getString(event, "event_end_at");
}

// --- The draw

void QuestSupportersData::resetByRawData()
{
    drawOffers();
    if (firstGuests(offered_).empty()) mReplaceFromAFriendToAGuest();
    drawTutorialGuests();
}

/// All favourites; other players by chance; the game's own guests where there are too few of those.
void QuestSupportersData::drawOffers()
{
    const auto offer = [&](const SupporterIndexInfo& drawn) {
        for (const SupporterInfo& supporter : drawn)
            if (!hasLike(offered_, supporter, &SupporterInfo::userId)) offered_.push_back(supporter);
    };
    offered_.clear();
    std::ranges::copy_if(players_, std::back_inserter(offered_), &SupporterInfo::favorite);
    const size_t players = std::min(players_.size(), kOffers);
    offer(drawFrom(players_, players - std::min(offered_.size(), players)));
    offer(drawFrom(npcs_, kOffers - players));
}

/// Strangers take the last places; the game's own guests come on top.
void QuestSupportersData::mReplaceFromAFriendToAGuest()
{
    SupporterIndexInfo guests = firstGuests(players_);
    offered_.resize(offered_.size() - std::min(guests.size(), offered_.size()));
    if (guests.empty()) guests = firstGuests(npcs_);
    offered_.insert(offered_.end(), guests.begin(), guests.end());
}

void QuestSupportersData::drawTutorialGuests()
{
    if (npcs_.empty() || npcs_.size() >= kGuests)
        tutorialGuests_ = drawFrom(npcs_, kGuests);
    else
        tutorialGuests_.assign(kGuests, npcs_.front());
}

void QuestSupportersData::addFixingFriendForSuppoters()
{
    offered_.insert(offered_.end(), fixed_.begin(), fixed_.end());
}

const SupporterIndexInfo& QuestSupportersData::getData()
{
    sortBy(sortCondition_);
    return offered_;
}

bool QuestSupportersData::sortBy(int condition)
{
    sortCondition_ = condition;
    AnyPurposeQuestDatabase::saveSupporterSort(condition);
    if (condition < 0 || condition >= std::ssize(kSortKeys)) return false;
    std::ranges::stable_sort(offered_, std::greater(), kSortKeys[condition]);
    return true;
}

// --- The lessons

void QuestSupportersData::resetTutorialData(const SupporterInfo& supporter)
{
    SupporterInfo guest;
    guest.nickname = supporter.nickname;
    guest.level = supporter.level;
    guest.addPoint = supporter.addPoint;
    guest.supporterId = supporter.supporterId;
    guest.friendly = supporter.friendly;
    guest.userId = supporter.userId;
    guest.iconNumber = supporter.iconNumber;
    guest.card = supporter.card;
    guest.imageFileS1 = supporter.imageFileS1;
    guest.imageFileL1 = supporter.imageFileL1;
    tutorialGuests_ = {guest};
}

const SupporterIndexInfo& QuestSupportersData::getSoulChipTutorialData()
{
    return soulChipGuests_ = {soulChipGuest()};
}

// --- Questions

bool QuestSupportersData::isSupporterNPC(const SupporterInfo& supporter, bool checksTutorial) const
{
    if (supporter.supporterId == 0) return true;
    // On the first stage the player learns to ask. Later on, a guest that never answers is nobody to ask.
    if (checksTutorial && !StageMapData::isFirstStageCompleted() &&
        hasLike(tutorialGuests_, supporter, &SupporterInfo::supporterId))
        return false;
    return isFixingFriendFromSupporterID(supporter.supporterId) ||
           std::ranges::count(guestIds_, supporter.supporterId) > 0 ||
           !hasLike(offered_, supporter, &SupporterInfo::supporterId);
}

bool QuestSupportersData::isFixingFriendFromSupporterID(int64_t supporterId) const
{
    return std::ranges::count(fixed_, supporterId, &SupporterInfo::supporterId) > 0;
}

bool QuestSupportersData::isEventEnd() const
{
    const std::optional<int64_t> end = UtilFunc::parseTime(eventEndAt_, "%Y-%m-%d %H:%M:%S");
    return !end || *end < gorvanBase::Clock::seconds();
}

// --- The chosen one

void QuestSupportersData::updateSelectedSupporter(const SupporterInfo& supporter)
{
    if (!isSomebody(supporter)) return;
    for (SupporterIndexInfo* list : {&players_, &npcs_, &offered_}) {
        const auto found = findLike(*list, supporter, &SupporterInfo::supporterId, &SupporterInfo::userId,
                                    &SupporterInfo::supporterDeckId);
        if (found != list->end()) *found = supporter;
    }
}

void QuestSupportersData::removeSelectedSupporter()
{
    if (!isSomebody(selected_)) return;
    for (SupporterIndexInfo* list : {&players_, &npcs_}) {
        const auto found = findLike(*list, selected_, &SupporterInfo::supporterId, &SupporterInfo::userId);
        if (found != list->end()) list->erase(found);
    }
}
