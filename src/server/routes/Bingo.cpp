// The bingo: a card for each week, on which every won quest opens a cell.

#include "server/rules/Bingo.h"

#include "server/api/Route.h"
#include "server/routes/QuestFeatures.h"
#include "server/rules/Calendar.h"
#include "server/rules/Visits.h"

#include <algorithm>

namespace server {

namespace {

constexpr int kAllOpen = 20000;
constexpr int kTooLateForBreaks = 20001, kNoBreaks = 20004;
constexpr int kReceived = 20001, kTooLateForRewards = 20002, kNotAchieved = 20004;

void countWin(Call& call, const Challenge&, Answer&)
{
    giveBreaks(call, 1, Calendar::now());
}

Answer cards(Call& call)
{
    Array described;
    for (const BingoCard& card : loadBingoCards(call))
        described.push_back(describe(call, card));
    return {200, std::move(described)};
}

/// Only what the player has seen is smashed: the game sends the card as it has shown it.
Answer smash(Call& call)
{
    std::vector<BingoCard> cards = loadBingoCards(call);
    const auto card = std::ranges::find(cards, call.numbers[0], &BingoCard::id);
    if (card == cards.end() || !card->isCurrent()) return fail(kTooLateForBreaks, "ビンゴは おわりました。");
    if (card->count(BingoCard::kClosed) + card->count(BingoCard::kDue) == 0)
        return fail(kAllOpen, "もう ぜんぶ あいています。");

    const ValueMediator seen = call.body.getValue("status");
    bool hasSmashed = false;
    for (size_t i = 0; i < card->cells.size(); ++i) {
        const int64_t cell = seen.getValue(static_cast<int>(i / BingoCard::kSide))
                                 .getValue(static_cast<int>(i % BingoCard::kSide))
                                 .asInteger();
        if (card->cells[i] != BingoCard::kDue || BingoCard::kClosed + cell != BingoCard::kDue) continue;
        card->cells[i] = BingoCard::kOpen;
        hasSmashed = true;
    }
    if (!hasSmashed) return fail(kNoBreaks, "回数が たりません。");
    saveBingoCard(call, *card);
    return describe(call, *card);
}

Answer receiveOne(Call& call)
{
    for (const BingoCard& card : loadBingoCards(call)) {
        const std::vector<BingoReward> rewards = rewardsOf(call, card);
        const auto reward = std::ranges::find(rewards, call.numbers[0], &BingoReward::id);
        if (reward == rewards.end()) continue;
        if (reward->status == BingoReward::kReceived) return fail(kReceived, "もう うけとりました。");
        if (reward->status == BingoReward::kUnderWay) return fail(kNotAchieved, "ビンゴ数が たりません。");
        receive(call, *reward);
        return Object{{"current_user", currentUser(call)}};
    }
    return fail(kTooLateForRewards, "うけとれる 期間が すぎています。");
}

/// All but units, which the player takes one by one.
Answer receiveAll(Call& call)
{
    bool hasReceived = false;
    for (const BingoCard& card : loadBingoCards(call))
        for (const BingoReward& reward : rewardsOf(call, card))
            if (reward.status == BingoReward::kAchieved && reward.reward.type != ContentType::kUnit) {
                receive(call, reward);
                hasReceived = true;
            }
    if (!hasReceived) return fail(kReceived, "うけとる ものが ありません。");
    return Object{{"current_user", currentUser(call)}};
}

const RegisteredQuestFeature feature({.finish = countWin});

const Routes routes = {
    {"GET", "/bingos", cards},
    {"POST", "/bingos/#", smash},
    {"POST", "/bingo_rewards/#", receiveOne},
    {"POST", "/bingo_rewards", receiveAll},
};

} // namespace

} // namespace server
