// What the home screen shows, and the tips of all loading screens.

#include "server/api/Route.h"
#include "server/rules/Bingo.h"
#include "server/rules/Calendar.h"
#include "server/rules/Diamonds.h"
#include "server/rules/FortuneCards.h"
#include "server/rules/FriendReport.h"
#include "server/rules/Friends.h"
#include "server/rules/Gifts.h"
#include "server/rules/Missions.h"
#include "server/rules/PointEvents.h"
#include "server/rules/Progress.h"
#include "server/rules/Ranking.h"
#include "server/rules/Visits.h"

#include <utility>

namespace server {

namespace {

/// The running banners, but for those whose pages are still closed. Each event lasts a week and comes back in
/// the next, so that one is always on; those that come with the point event of the day end with it.
Array banners(Call& call)
{
    const Progress progress(call);
    Array banners;
    const int64_t today = runningPointEvent(call).id;
    for (const ValueMediator entry : call.tables.get("banners").getValue("banners")) {
        const ValueMediator event = entry.getValue("with_event");
        if (event && event.asInteger() != today) continue;
        if (const ValueMediator quest = entry.getValue("after");
            quest && !progress.isCleared(quest.asInteger()))
            continue;
        const int64_t end = event ? Calendar::endOfDay() : Calendar::endOfWeek();
        Json banner = copyOf(entry);
        banner.object()["start_at"] = Calendar::format(end - (event ? Calendar::kDay : Calendar::kWeek));
        banner.object()["end_at"] = Calendar::format(end);
        banners.push_back(std::move(banner));
    }
    return banners;
}

/// Changed terms are shown on the way here, and only agreement leads on.
void agreeToTerms(Player& player)
{
    if (player.shownTerms != 0) player.termsVersion = std::exchange(player.shownTerms, 0);
}

/// When the year changes, all who are playing are called back to the title. The call stands for a day, so
/// that it also reaches those who come out of a battle.
Object callToNewYear(const Tables& tables)
{
    return {{"reload_time", Calendar::nextNewYear(Calendar::now() - Calendar::kDay)},
            {"reload_message", tables.get("service").getValue("new_year").asString()}};
}

/// The button of the gacha tells of the week's last evening, until midnight.
int64_t lastEveningOfGachas()
{
    constexpr int64_t kAfterMidnight = 4 * 60 * 60;
    return Calendar::endOfWeek() - kAfterMidnight - 1;
}

Answer home(Call& call)
{
    const bool hasRecovered = countVisit(call);
    agreeToTerms(call.player);
    Object help = reportHelp(call); // it pays, so the numbers come after it
    Object answer = {
        {"current_user", currentUser(call)},
        {"gasha_point", call.player.friendPoints},
        {"gasha_last_day", lastEveningOfGachas()},
        {"banners", banners(call)},
        {"bingo", describe(call, loadBingoCards(call).front())},
        {"gift_count", countWaitingGifts(call)},
        {"friend_request_count", std::ssize(loadFriendRequests(call))},
        {"exist_info", true},
        {"mission", describeMissionState(call)},
        {"life_point_daily_recovery", hasRecovered},
        {"diamond_sales", describeDiamondSales(call)},
        {"point_event_banner", describeEventButton(call)},
        {"reload_client", callToNewYear(call.tables)},
    };
    answer.merge(describeFortuneState(call));
    answer.merge(describeComeback(call));
    if (!help.empty()) answer["support_bonus"] = std::move(help);
    if (Array bonuses = bonusesToShow(call); !bonuses.empty())
        answer["limited_login_bonus"] = std::move(bonuses);
    return answer;
}

Answer userInfo(Call& call)
{
    return Object{{"current_user", currentUser(call)},
                  {"current_ranking_event_kind", static_cast<int>(rankingKind(call))}};
}

Answer didSeeLoginBonus(Call& call)
{
    hideBonus(call, call.numbers[0]);
    return Object();
}

Answer tips(Call& call)
{
    return Object{{"tips", copyOf(call.tables.get("tips").getValue("tips"))}};
}

const Routes routes = {
    {"GET", "/users/home", home},
    {"GET", "/users/info", userInfo},
    {"PUT", "/limited_login_bonuses/#/invisible", didSeeLoginBonus},
    {"GET", "/tips", tips},
};

} // namespace

} // namespace server
