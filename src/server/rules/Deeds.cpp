#include "server/rules/Deeds.h"

#include "server/rules/Calendar.h"

#include <algorithm>
#include <limits>

namespace server {

namespace {

const StoreTables tables("deeds", {
                                      "CREATE TABLE deeds (player INTEGER, deed TEXT, day INTEGER,"
                                      " times INTEGER NOT NULL, PRIMARY KEY (player, deed, day))",
                                  });

struct Word {
    Deed deed;
    std::string_view word; ///< also what the store knows the deed by
};
constexpr Word kWords[] = {
    {Deed::WinQuest, "win_quest"},
    {Deed::WinSpecialQuest, "win_special_quest"},
    {Deed::WinSideQuest, "win_side_quest"},
    {Deed::WakeEnemy, "wake_enemy"},
    {Deed::WakeSleeper, "wake_sleeper"},
    {Deed::EditTeam, "edit_team"},
    {Deed::SetAbility, "set_ability"},
    {Deed::Fuse, "fuse"},
    {Deed::FeedUnit, "feed_unit"},
    {Deed::SellUnit, "sell_unit"},
    {Deed::BreakLimit, "break_limit"},
    {Deed::RaiseSlot, "raise_slot"},
    {Deed::RaiseBreakSkill, "raise_break_skill"},
    {Deed::MakeSlotsVariable, "make_slots_variable"},
    {Deed::OpenAssistSlot, "open_assist_slot"},
    {Deed::DrawGacha, "draw_gacha"},
    {Deed::DrawTen, "draw_ten"},
    {Deed::Exchange, "exchange"},
    {Deed::ReceiveGift, "receive_gift"},
};

std::string wordOf(Deed deed)
{
    const auto found = std::ranges::find(kWords, deed, &Word::deed);
    return std::string(found == std::end(kWords) ? "" : found->word);
}

} // namespace

void noteDeed(Account& account, Deed deed, int64_t times)
{
    if (times < 1) return;
    account.store.run(
        "INSERT INTO deeds VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE SET times = times + excluded.times",
        account.player.id, wordOf(deed), Calendar::today(), times);
}

int64_t countDeeds(Account& account, Deed deed, int64_t sinceDay)
{
    // A clock that was ahead has noted some for days to come, on which they count.
    const int64_t lastDay = sinceDay > 0 ? Calendar::today() : std::numeric_limits<int64_t>::max();
    return account.store.number(
        "SELECT SUM(times) FROM deeds WHERE player = ? AND deed = ? AND day BETWEEN ? AND ?",
        account.player.id, wordOf(deed), sinceDay, lastDay);
}

std::optional<Deed> deedNamed(std::string_view word)
{
    const auto found = std::ranges::find(kWords, word, &Word::word);
    return found == std::end(kWords) ? std::nullopt : std::optional(found->deed);
}

} // namespace server
