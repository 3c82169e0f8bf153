/*
 * Counts a team's soul chips, splits a bet among its members and draws the label for chips out of
 * a maximum. The split gives each member a share rounded down and then hands out the chips still
 * missing, one per member.
 */
#include "quest/party/SoulBet.h"

#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using namespace engine;

int SoulBet::chipsOf(const UserDeckInfo& team)
{
    int chips = 0;
    for (const UserDeckInfo::Member& member : team.members)
        chips += member.card.currentLifePoint;
    return chips;
}

SoulBet::Bets SoulBet::computeSoulChipBet(const UserDeckInfo& team, int bet)
{
    Bets bets;
    const auto total = static_cast<float>(chipsOf(team));
    int missing = bet;
    for (size_t i = 0; i < bets.size(); ++i) {
        const UserCardInfo& unit = team.members[i].card;
        bets[i] = {unit.cardId, unit.userCardId, unit.lifePoint, unit.currentLifePoint};
        // A team without chips skips the division by zero.
        if (total > 0)
            bets[i].bet =
                static_cast<int>(static_cast<float>(unit.currentLifePoint) / total * static_cast<float>(bet));
        missing -= bets[i].bet;
    }

    std::array<BetInfo*, UserDeckInfo::kMembers> byRest;
    std::ranges::transform(bets, byRest.begin(), [](BetInfo& each) { return &each; });
    const auto rest = [](const BetInfo* each) { return each->currentLifePoint - each->bet; };
    // With chips 3, 3, 1, 0 and a bet of 5, the shares are 2, 2, 0, 0 and one chip is missing. The
    // first three each keep 1; the stable sort leaves the first in front, so the bets become 3, 2,
    // 0, 0. One pass is enough, as rounding down costs each member less than one chip.
    std::ranges::stable_sort(byRest, std::greater(), rest);
    for (BetInfo* each : byRest)
        if (missing > 0 && rest(each) > 0) {
            ++each->bet;
            --missing;
        }
    return bets;
}

Ref<Node> SoulBet::createSoulChipNumLabel(int chips, int most, Colour colour)
{
    constexpr const char* kFont = "Formal436BT-Regular";
    const Ref<Node> label = Node::create();
    put(label, KemoLabelTTF::create(std::to_string(chips), {.font = kFont, .size = 11, .colour = colour}), {},
        Anchor::kRight);
    put(label, KemoLabelTTF::create(fill("/%d", {most}), {.font = kFont, .size = 11}), {}, Anchor::kLeft);
    return label;
}
