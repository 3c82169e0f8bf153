// What comes of a draw: the price is taken, the units are the player's, and the game is told how to show
// them.

#include "server/api/Route.h"
#include "server/routes/Gachas.h"
#include "server/rules/Deeds.h"
#include "server/rules/DrawnUnits.h"
#include "server/rules/GachaBox.h"
#include "server/rules/GachaShow.h"
#include "server/rules/GachaTrials.h"
#include "server/rules/Gifts.h"
#include "server/rules/Rewards.h"
#include "server/rules/Visits.h"

#include <algorithm>
#include <utility>

namespace server {

namespace {

/// By the chances that the details show. From the box each is taken out before the next one.
std::vector<const UnitKind*> drawUnits(Call& call, const Gacha& gacha)
{
    std::vector<const UnitKind*> drawn;
    for (int place = 0; place < gacha.units; ++place) {
        const UnitKind* unit = chancesOf(call, gacha, place).draw();
        if (!unit) return {};
        if (gacha.isFromBox) takeFromBox(call, *unit);
        drawn.push_back(unit);
    }
    return drawn;
}

/// The game shows packs one by one. Only friend points buy many units that come together.
ShowOrder orderOf(const Gacha& gacha)
{
    const bool isPack = gacha.listed == "gasha_tickets" ? gacha.units > 1
                                                        : gacha.listed.find("_pack") != std::string::npos &&
                                                              gacha.listed != "gasha_free_pack";
    return isPack ? ShowOrder::OneByOne : ShowOrder::Together;
}

/// Some packs bring more units, SRs or better, when all seems over.
void addMore(Call& call, const Gacha& gacha, DrawnUnits& received, Object& answer)
{
    std::vector<const UnitKind*> more;
    for (int64_t i = 0; i < gacha.line.getValue("more").asInteger(); ++i)
        if (const UnitKind* unit = chancesOf(call, gacha, gacha.units - 1).draw()) more.push_back(unit);
    if (more.empty()) return;
    DrawnUnits extra = giveDrawn(call, more);
    received.rings += extra.rings;
    answer["bonuses"] = Array{overlaid(describeShow(call.tables, more, orderOf(gacha)),
                                       Object{{"user_get_cards", std::move(extra.cards)}})};
}

void countDeedsOf(Call& call, const Gacha& gacha)
{
    noteDeed(call, Deed::DrawGacha, gacha.units);
    if (gacha.units >= 10 && gacha.price.type != ContentType::kFriendPoint) noteDeed(call, Deed::DrawTen);
}

/// What comes on top of the units. The top of the gacha tells of it in dialogs: "received". Where there is
/// the news of a box that was filled again, it says in a line that the bonus is in the message box.
void addBonuses(Call& call, const Gacha& gacha, int64_t rings, Object& answer)
{
    enum Announcement { kPopup = 1, kBoxToast = 4 };
    const bool isSent = answer.contains("gasha_box_reset");
    Array bonuses;
    const auto tell = [&](const Reward& reward) {
        const Object told = describe(call.tables, reward);
        bonuses.push_back(Object{{"content_type", reward.type},
                                 {"content_id", reward.id},
                                 {"quantity", reward.quantity},
                                 {"text", told.at("text")}});
    };
    if (const auto bonus = call.tables.reward(gacha.line.getValue("bonus"))) {
        if (isSent)
            sendGift(call, *bonus, gacha.name);
        else
            give(call, *bonus);
        tell(*bonus);
    }
    if (rings > 0 && !isSent) tell({ContentType::kRing, 0, rings});
    if (bonuses.empty()) return;
    answer["gasha_bonus_type"] = int{isSent ? kBoxToast : kPopup};
    answer["gasha_bonuses"] = std::move(bonuses);
}

/// Some draws raise one of their units by a few ranks at once: the rarest that the player has, as what didn't fit
/// waits among the gifts, and that isn't at its highest rank yet.
void raiseRarest(Call& call, const Gacha& gacha, const std::vector<const UnitKind*>& drawn, Object& answer)
{
    const int ranks = whole(gacha.line.getValue("rank_ups"));
    if (ranks == 0) return;
    std::optional<Unit> unit;
    for (const UnitKind* kind : drawn) {
        if (kind->isFood || (unit && kind->rarity <= unit->kind->rarity)) continue;
        const std::optional<Unit> own = findUnit(call, kind->number);
        if (own && own->rank < UnitRules::kHighestRank) unit = own;
    }
    if (!unit) return;
    const Unit before = *unit;
    unit->rank = std::min(before.rank + ranks, UnitRules::kHighestRank);
    saveUnit(call, *unit);
    answer["rankup_bonus"] = Object{{"user_get_card", describe(Arrival{before, *unit})},
                                    {"bonus_base_rank", before.rank},
                                    {"effects", describeRise(call.tables, unit->rank - before.rank)}};
}

Answer draw(Call& call)
{
    const std::optional<Gacha> gacha = findGacha(call.tables, call.numbers[0]);
    if (!gacha || gacha->listed == "cee_lo") return refuseDraw();
    if (isTrial(*gacha)) return buyTrial(call, *gacha);
    if (const std::string whyNot = whyNotDrawn(call, *gacha); !whyNot.empty()) return refuseDraw(whyNot);

    const std::vector<const UnitKind*> units = drawUnits(call, *gacha);
    if (units.empty()) return refuseDraw();
    if (!payDraw(call, *gacha, call.body.getValue("transaction_id").asInteger())) return refuseOffer();

    DrawnUnits received = giveDrawn(call, units);
    countDeedsOf(call, *gacha);
    Object answer = describeShow(call.tables, units, orderOf(*gacha));
    answer["user_get_cards"] = std::move(received.cards);
    addMore(call, *gacha, received, answer);
    raiseRarest(call, *gacha, units, answer);
    if (gacha->isFromBox && loadBox(call).left() == 0) {
        refillBox(call);
        answer["gasha_box_reset"] = true;
    }
    addBonuses(call, *gacha, received.rings, answer);
    answer["current_user"] = currentUser(call);
    return answer;
}

/// Three units to look at. They aren't the player's yet.
Answer look(Call& call)
{
    const std::optional<Gacha> gacha = findGacha(call.tables, call.numbers[0]);
    if (!gacha || !isTrial(*gacha)) return refuseDraw();
    if (loadTrial(call, *gacha).isTaken) return *refuseTrial(call, *gacha);
    const std::vector<const UnitKind*> units = drawTrial(call, *gacha).units;
    Object answer = describeShow(call.tables, units, ShowOrder::OneByOne);
    Array cards;
    for (const UnitKind* unit : units)
        cards.push_back(describe(Unit{.kind = unit}));
    answer["user_get_cards"] = std::move(cards);
    return answer;
}

const Routes routes = {
    {"POST", "/gashas/#/execution", draw},
    {"POST", "/gashas/#/stock", look},
};

} // namespace

} // namespace server
