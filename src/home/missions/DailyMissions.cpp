#include "home/missions/DailyMissions.h"

#include "game/core/records/GameStruct.h"

#include <algorithm>
#include <utility>

DailyMissions DailyMissions::read(JSON::Value answer)
{
    DailyMissions day;
    day.helpId = JSON::getInteger32(answer, "help_id");
    std::vector<DailyMissionInfo> missions;
    std::vector<Reward> rewards;
    GameStruct::createDailyMissionInfomations(answer, missions);
    GameStruct::createDailyMissionRewardInfomations(answer, rewards);
    size_t slot = 0;
    for (size_t i = 0; i < std::min(missions.size(), rewards.size()); ++i) {
        day.entries.push_back({missions[i], rewards[i]});
        if (missions[i].mode == kUpright && slot < day.cards.size())
            day.cards[slot++] = {missions[i].tarotCardNumber, kUpright};
    }
    return day;
}

const DailyMissions::Entry* DailyMissions::find(const DailyMissionCard& card) const
{
    const auto found = std::ranges::find_if(entries, [&](const Entry& entry) {
        return entry.mission.tarotCardNumber == card.number && entry.mission.mode == card.difficult;
    });
    return found == entries.end() ? nullptr : &*found;
}

DailyMissions::Entry* DailyMissions::find(const DailyMissionCard& card)
{
    return const_cast<Entry*>(std::as_const(*this).find(card));
}

const DailyMissions::Entry* DailyMissions::find(int64_t missionId) const
{
    const auto found =
        std::ranges::find(entries, missionId, [](const Entry& entry) { return entry.mission.id; });
    return found == entries.end() ? nullptr : &*found;
}

void DailyMissions::restore(const DailyMissionSelectCardDifficult& before)
{
    DailyMissionSelectCardDifficult restored = cards;
    for (DailyMissionCard& card : restored) {
        const auto same = std::ranges::find(before, card.number, &DailyMissionCard::number);
        if (same == before.end()) return; // the cards have changed
        card = *same;
    }
    cards = restored;
}

void DailyMissions::turnRewardsUp()
{
    const auto is = [this](const DailyMissionCard& card, Status status) {
        const Entry* entry = find(card);
        return entry && entry->mission.status == status;
    };
    for (DailyMissionCard& card : cards) {
        const DailyMissionCard reversed{card.number, kReversed};
        if (is(card, kUnderWay) && is(reversed, kAchieved)) card = reversed;
    }
}

const DailyMissions::Entry* DailyMissions::turn(int32_t cardNumber)
{
    const auto card = std::ranges::find(cards, cardNumber, &DailyMissionCard::number);
    if (card == cards.end()) return nullptr;
    const DailyMissionCard turned{cardNumber, card->difficult == kUpright ? kReversed : kUpright};
    const Entry* entry = find(turned);
    if (entry) *card = turned; // one with an empty back stays as it lies
    return entry;
}
