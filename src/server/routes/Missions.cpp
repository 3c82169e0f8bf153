// Missions, and those of the day's fortune cards.

#include "server/rules/Missions.h"
#include "server/api/Route.h"
#include "server/rules/Calendar.h"
#include "server/rules/FortuneCards.h"
#include "server/rules/Gifts.h"

namespace server {

namespace {

constexpr int kTooLate = 27000;

Answer missions(Call& call)
{
    Array described;
    for (const Mission& mission : loadMissions(call))
        described.push_back(describe(call, mission));
    return Object{{"missions", std::move(described)}};
}

Answer receive(Call& call)
{
    // One that was received already is no fault of the player's: the answer may have been lost.
    receiveMission(call, call.numbers[0]);
    return Object{{"gift_count", countWaitingGifts(call)}, {"mission", describeMissionState(call)}};
}

Answer fortune(Call& call)
{
    noteFortuneSeen(call);
    Array described;
    for (const FortuneMission& mission : loadFortune(call))
        described.push_back(describe(call, mission));
    return Object{{"help_id", call.tables.get("fortune_cards").getValue("help").asInteger()},
                  {"expire_at", Calendar::formatShort(Calendar::endOfDay()) + " まで"},
                  {"user_tarot_card_missions", std::move(described)}};
}

Answer receiveCard(Call& call)
{
    if (!receiveFortune(call, call.numbers[0])) return fail(kTooLate, "受け取り期間が過ぎています。");
    return Object{{"gift_count", countWaitingGifts(call)}};
}

Answer didTellOfFortune(Call& call)
{
    noteFortuneTold(call);
    return Object();
}

const Routes routes = {
    {"GET", "/missions", missions},
    {"PUT", "/user_missions/#/received", receive},
    {"GET", "/user_tarot_card_missions", fortune},
    {"PUT", "/user_tarot_card_missions/#/received", receiveCard},
    {"PUT", "/user_tarot_card_missions/popup_displayed", didTellOfFortune},
};

} // namespace

} // namespace server
