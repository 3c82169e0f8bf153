#include "server/rules/Bingo.h"

#include "framework/core/util/Random.h"
#include "server/rules/Calendar.h"
#include "server/rules/Gifts.h"
#include "server/rules/Rewards.h"

#include <algorithm>
#include <array>

namespace server {

namespace {

const StoreTables
    tables("bingo", {"CREATE TABLE bingo_cards (player INTEGER, id INTEGER, cells TEXT NOT NULL,"
                     " PRIMARY KEY (player, id))",
                     "CREATE TABLE bingo_rewards (player INTEGER, id INTEGER, PRIMARY KEY (player, id))"});

using Calendar::kWeek;
constexpr size_t kSide = BingoCard::kSide;
/// A reward's id is its card's and so many digits for its lines.
constexpr int64_t kRewardsOfCard = 100;

ValueMediator rules(const Account& account)
{
    return account.tables.get("bingo");
}

int64_t lastMoment(const Account& account, const BingoCard& card)
{
    return card.id + rules(account).getValue("weeks_for_rewards").asInteger() * kWeek;
}

BingoCard newCard(const Account& account, int64_t endOfWeek)
{
    BingoCard card{.id = endOfWeek};
    for (const ValueMediator column : rules(account).getValue("card"))
        card.cells += column.asString();
    card.cells.resize(kSide * kSide, BingoCard::kClosed);
    return card;
}

/// Somewhere on the card, but the first line is whole as soon as it can be.
size_t chooseCell(const BingoCard& card)
{
    std::vector<size_t> closed, completing;
    for (size_t cell = 0; cell < card.cells.size(); ++cell) {
        if (card.cells[cell] != BingoCard::kClosed) continue;
        closed.push_back(cell);
        BingoCard after = card;
        after.cells[cell] = BingoCard::kDue;
        after.openDue();
        if (after.countLines() == 1) completing.push_back(cell);
    }
    const std::vector<size_t>& choice = completing.empty() ? closed : completing;
    return choice[static_cast<size_t>(gorvanBase::Random::between(0, static_cast<int>(choice.size()) - 1))];
}

} // namespace

bool BingoCard::isCurrent() const
{
    return Calendar::now() < id;
}

int64_t BingoCard::count(Cell cell) const
{
    return std::ranges::count(cells, cell);
}

int64_t BingoCard::countLines() const
{
    std::array<size_t, 2 * kSide + 2> open{}; // columns, rows, diagonals
    for (size_t cell = 0; cell < cells.size(); ++cell) {
        if (cells[cell] != kOpen && cells[cell] != kFree) continue;
        const size_t column = cell / kSide, row = cell % kSide;
        ++open[column];
        ++open[kSide + row];
        if (column == row) ++open[2 * kSide];
        if (column + row == kSide - 1) ++open[2 * kSide + 1];
    }
    return std::ranges::count(open, kSide);
}

void BingoCard::openDue()
{
    std::ranges::replace(cells, static_cast<char>(kDue), static_cast<char>(kOpen));
}

std::vector<BingoCard> loadBingoCards(Account& account)
{
    std::vector<BingoCard> cards;
    // The card of a later week was drawn while the clock was ahead.
    Rows rows =
        account.store.rows("SELECT id, cells FROM bingo_cards WHERE player = ? AND id <= ? ORDER BY id DESC",
                           account.player.id, Calendar::endOfWeek());
    while (rows.next()) {
        BingoCard card{.id = rows.number("id"), .cells = rows.text("cells")};
        if (Calendar::now() >= lastMoment(account, card)) break;
        if (!card.isCurrent()) card.openDue(); // no break is lost
        cards.push_back(std::move(card));
    }
    if (cards.empty()) {
        cards.push_back(newCard(account, Calendar::endOfWeek()));
        saveBingoCard(account, cards.front());
    }
    return cards;
}

void saveBingoCard(Account& account, const BingoCard& card)
{
    account.store.run("INSERT OR REPLACE INTO bingo_cards VALUES (?, ?, ?)", account.player.id, card.id,
                      card.cells);
}

void giveBreaks(Account& account, int64_t times, int64_t time)
{
    BingoCard card = newCard(account, Calendar::endOfWeek(time));
    Rows rows = account.store.rows("SELECT cells FROM bingo_cards WHERE player = ? AND id = ?",
                                   account.player.id, card.id);
    if (rows.next()) card.cells = rows.text("cells");
    for (; times > 0 && card.count(BingoCard::kClosed) > 0; --times)
        card.cells[chooseCell(card)] = BingoCard::kDue;
    saveBingoCard(account, card);
}

std::vector<BingoReward> rewardsOf(Account& account, const BingoCard& card)
{
    std::vector<BingoReward> rewards;
    for (const ValueMediator entry : rules(account).getValue("rewards")) {
        const std::optional<Reward> reward = account.tables.reward(entry.getValue("reward"));
        if (!reward) continue;
        const int64_t lines = entry.getValue("lines").asInteger(), id = card.id * kRewardsOfCard + lines;
        const bool isReceived = account.store.number(
            "SELECT 1 FROM bingo_rewards WHERE player = ? AND id = ?", account.player.id, id);
        rewards.push_back({.id = id,
                           .lines = lines,
                           .reward = *reward,
                           .status = isReceived                   ? BingoReward::kReceived
                                     : card.countLines() >= lines ? BingoReward::kAchieved
                                                                  : BingoReward::kUnderWay});
    }
    return rewards;
}

void receive(Account& account, const BingoReward& reward)
{
    account.store.run("INSERT INTO bingo_rewards VALUES (?, ?)", account.player.id, reward.id);
    if (reward.reward.type == ContentType::kUnit)
        sendGift(account, reward.reward, "まつりビンゴの ごほうび");
    else
        give(account, reward.reward);
}

Object describe(Account& account, const BingoCard& card)
{
    Array status, rewards;
    for (size_t column = 0; column < kSide; ++column) {
        Array cells;
        for (const char cell : card.cells.substr(column * kSide, kSide))
            cells.push_back(cell - BingoCard::kClosed);
        status.push_back(std::move(cells));
    }
    for (const BingoReward& reward : rewardsOf(account, card))
        rewards.push_back(Object{{"id", reward.id},
                                 {"number", reward.lines},
                                 {"receive_status", static_cast<int>(reward.status)},
                                 {"content", describe(account.tables, reward.reward)}});
    return {{"id", card.id},
            {"start_at", card.id - kWeek},
            {"end_at", card.id},
            {"reward_receivable_time", lastMoment(account, card)},
            {"break_count", card.isCurrent() ? card.count(BingoCard::kDue) : 0},
            {"current", card.isCurrent()},
            {"status", std::move(status)},
            {"rewards", std::move(rewards)}};
}

} // namespace server
