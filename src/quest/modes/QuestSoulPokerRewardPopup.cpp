#include "quest/modes/QuestSoulPokerRewardPopup.h"

#include "battle/store/BattleOverlays.h"
#include "game/core/config/LiteralReader.h"
#include "quest/modes/BorderRewardPopup.h"

#include <algorithm>

using namespace engine;

namespace {

using Popup = BorderRewardPopup;

Popup::Stamp stampOf(Popup::Tab tab, const SoulPokerRewardInfo& border, const StageMapSoulPokerInfo& poker)
{
    if (tab == Popup::kBest && border.chips <= poker.bestScore) return Popup::Stamp::Received;
    return poker.score >= border.chips ? Popup::Stamp::Reached : Popup::Stamp::None;
}

std::vector<BorderRewardList::Word> wordsOf(const SoulPokerRewardInfo& border, const LiteralReader& texts)
{
    if (border.loop)
        return {{"以降", 11},
                {std::to_string(border.loopInterval), 14},
                {texts.getString("reward_list_loop", "チップ毎に獲得"), 11}};
    return {{std::to_string(border.chips), 14}, {texts.getString("soul_poker_point", "チップ"), 11}};
}

Ref<Popup> createPopup(const StageMapSoulPokerInfo& poker, const Callback& closed = {})
{
    const LiteralReader texts = LiteralReader::create("soul_poker");
    Popup::Rows rows;
    const auto list = [&](Popup::Tab tab, const std::vector<SoulPokerRewardInfo>& borders) {
        for (const SoulPokerRewardInfo& border : borders)
            rows[tab].push_back({wordsOf(border, texts), stampOf(tab, border, poker), border.rewards});
    };
    list(Popup::kBest, poker.totalChipRewards);
    list(Popup::kRun, poker.chipRewards);
    return make<Popup>("soul_poker", rows, closed);
}

Ref<Node> createForBattle(const StageMapSoulPokerInfo& poker, std::function<void()> closed)
{
    const Ref<Popup> popup = createPopup(poker, closed);
    popup->showWithoutInput();
    return popup;
}

const bool isInBattle = (BattleOverlays::get().pokerRewards = createForBattle, true);

} // namespace

void QuestSoulPokerRewardPopup::show(Node* screen, const StageMapSoulPokerInfo& poker)
{
    createPopup(poker)->show(screen);
}

std::vector<RewardInfo> QuestSoulPokerRewardPopup::rewardsToShow(const StageMapSoulPokerInfo& poker)
{
    const std::vector<SoulPokerRewardInfo>& borders = poker.totalChipRewards;
    const auto next = std::ranges::find_if(
        borders, [&](const SoulPokerRewardInfo& border) { return border.chips > poker.bestScore; });
    if (next != borders.end()) return next->rewards;
    return !borders.empty() && borders.back().chips < poker.bestScore ? borders.back().rewards
                                                                      : std::vector<RewardInfo>();
}
