// The top of the gacha: all draws that are open, and the offer of one.

#include "server/routes/Gachas.h"

#include "server/api/Route.h"
#include "server/rules/Calendar.h"
#include "server/rules/GachaBox.h"
#include "server/rules/GachaTrials.h"
#include "server/rules/Rewards.h"

#include <algorithm>
#include <cstdio>
#include <utility>

namespace server {

namespace {

using namespace ContentType;

constexpr int64_t kSSRTicket = 2, kTimePoint = 6;
constexpr int64_t kDiceTickets[] = {3, 4, 5};
constexpr char kExchangesStay[] = "交換は いつでも できます";

/// What all draws have.
Object describe(Call& call, const Gacha& gacha)
{
    const std::string whyNot = whyNotDrawn(call, gacha);
    return {
        {"id", gacha.id},
        {"name", gacha.name},
        {"workable", whyNot.empty()},
        {"non_workable_message", whyNot},
        {"quantity", gacha.units},
        {"price", priceOf(call, gacha).quantity},
        {"end_at", gacha.end == Gacha::kNever ? "" : Calendar::formatShort(gacha.end)},
        {"end_at_timestamp", gacha.end},
    };
}

/// What every tenth draw, or so, has in store: it may be free.
Object describeFreeDraws(Call& call, const Gacha& gacha)
{
    const int64_t every = gacha.line.getValue("free_every").asInteger();
    if (every == 0) return {};
    return {{"enable_draw_count_bonus", true},
            {"times", countDraws(call, gacha) % every},
            {"can_draw_free", priceOf(call, gacha).quantity == 0},
            {"can_invoke_first_time_rarity_bonus", guidesChoice(call, gacha) != nullptr}};
}

Object describeShownOff(const std::vector<const UnitKind*>& units)
{
    Array cards;
    for (const UnitKind* unit : units)
        cards.push_back(Object{{"number", unit->number}, {"label", unit->name}});
    return {{"cards", std::move(cards)}, {"has_reached_limit", false}};
}

/// The units of the week, one of which comes for certain after so many draws.
Object describePickUp(Call& call, const Gacha& gacha)
{
    const int64_t every = gacha.line.getValue("pick_up_every").asInteger();
    if (every == 0) return {};
    const std::string interval = std::to_string(every) + "セットごと";
    return {{"pick_up_unit", describeShownOff(pickedUpUnits(call.tables))},
            {"pick_up_bonus_contents_count", Array{1}},
            {"required_pick_up_bonus_counts", Array{interval}},
            {"number_count_bonus_description", interval + " ピックアップSSR"},
            {"number_count_bonus_description_detail", "10体めは かならず SR以上！"}};
}

/// A pack in which each draw of a round has something else in store.
Object describeRound(Call& call, const Gacha& gacha)
{
    const ValueMediator sure = gacha.line.getValue("ssr_at"), favourite = gacha.line.getValue("favourite_at");
    if (!sure || !favourite) return {};
    const auto nameOf = [](ValueMediator places) { return places.getValue(0).asNumber() + "セットめ"; };
    return {{"enable_draw_number_count_bonus", true},
            {"can_draw_number_count_bonus", promiseOf(call, gacha) != Promise::None},
            {"invoked_discount", isDiscounted(call, gacha)},
            {"free_bonus_counts", gacha.line.getValue("free_every").asNumber()},
            {"rarity_bonus_contents_count", Array{1}},
            {"required_fix_rarity_bonus_counts", Array{nameOf(sure)}},
            {"eye_catch_unit", describeShownOff(favouritesOf(call.tables, gacha))},
            {"eye_catch_bonus_contents_count", 1},
            {"required_eye_catch_bonus_counts", nameOf(favourite)},
            {"polaroid_effect", gacha.line.getValue("light").asInteger()},
            {"number_count_bonus_description", gacha.line.getValue("promise").asString()},
            {"number_count_bonus_description_detail", gacha.line.getValue("promises").asString()}};
}

/// What comes on top of the units.
Object describeBonus(Call& call, const Gacha& gacha)
{
    const std::optional<Reward> bonus = call.tables.reward(gacha.line.getValue("bonus"));
    if (!bonus) return {};
    Array numbers;
    for (int64_t number = 1; number <= kGachaRound; ++number)
        numbers.push_back(number);
    return {{"item_bonus_numbers", std::move(numbers)},
            {"gasha_bonuses", Array{server::describe(call.tables, *bonus)}}};
}

/// Whether the pack raises one of its units: not for a player who has them all at their highest rank.
bool canRankUp(Call& call, const Gacha& gacha)
{
    if (!gacha.line.getValue("rank_ups")) return false;
    return std::ranges::any_of(chancesOf(call, gacha).all(), [&](const Chances::Chance& chance) {
        const std::optional<Unit> own = findUnit(call, chance.unit->number);
        return !own || own->rank < UnitRules::kHighestRank;
    });
}

Object describePaid(Call& call, const Gacha& gacha)
{
    Object description = describe(call, gacha);
    description["priority"] = gacha.line.getValue("priority").asInteger();
    description["magnifying_glass_view_flag"] =
        gacha.end != Gacha::kNever && Calendar::endOfDay() >= gacha.end;
    const int64_t draws = countDraws(call, gacha);
    description["draw_number_count_bonus"] = gacha.most > 0 ? draws : draws % kGachaRound;
    if (gacha.most > 0) description["max_drawable_time"] = gacha.most;
    description["enable_draw_rankup_bonus"] = canRankUp(call, gacha);
    description.merge(gacha.units > 1 ? describeRound(call, gacha) : describeFreeDraws(call, gacha));
    description.merge(describePickUp(call, gacha));
    description.merge(describeBonus(call, gacha));
    return description;
}

Object describeBoxDraw(Call& call, const Gacha& gacha)
{
    Object description = describePaid(call, gacha);
    description["box_enough"] = loadBox(call).left() >= gacha.units;
    if (gacha.end == Gacha::kNever) description["end_at"] = "いつでも";
    return description;
}

/// When a week's draw ends; or when it comes again, for who can't draw any more.
std::string describePeriod(Call& call, const Gacha& gacha)
{
    const bool isGone = gacha.isOver() || (gacha.most > 0 && countDraws(call, gacha) >= gacha.most);
    return isGone ? "つぎは " + Calendar::formatShort(Calendar::endOfWeek()) + " から"
                  : Calendar::formatShort(gacha.end) + " まで";
}

/// Beginners get a ticket for an SSR of their choice with it.
Object describeForBeginners(Call& call, const Gacha& gacha)
{
    Object description = describePaid(call, gacha);
    description.erase("gasha_bonuses");
    description["quest_exchange_item_num"] = owned(call, {kExchangeItem, kSSRTicket});
    if (gacha.isWeekly) {
        description["has_gasha_term_finished"] = gacha.isOver();
        description["end_at_gasha_message"] = describePeriod(call, gacha);
        description["end_at_exchange_place_message"] = kExchangesStay;
    }
    return description;
}

Object describeDice(Call& call, const Gacha& gacha)
{
    Array tickets;
    for (const int64_t type : kDiceTickets)
        tickets.push_back(Object{{"ticket_type", type}, {"quantity", owned(call, {kExchangeItem, type})}});
    return overlaid(describePaid(call, gacha), Object{{"times", countDraws(call, gacha)},
                                                      {"has_term_finished", gacha.isOver()},
                                                      {"end_at", describePeriod(call, gacha)},
                                                      {"end_at_exchange_place", kExchangesStay},
                                                      {"quest_exchange_items", std::move(tickets)}});
}

Object describeTrialDraw(Call& call, const Gacha& gacha)
{
    return overlaid(describe(call, gacha), describeTrial(call, gacha));
}

Object describeTicketDraw(Call& call, const Gacha& gacha)
{
    return overlaid(describe(call, gacha), Object{{"series", gacha.line.getValue("series").asInteger()},
                                                  {"ticket_count", owned(call, gacha.price)},
                                                  {"plural", gacha.units > 1}});
}

/// How the game finds the draws: one below its key, several in an object or a list.
enum class Form { One, Members, List };
struct Listing {
    const char* key;
    Object (*describe)(Call& call, const Gacha& gacha);
    Form form = Form::One;
};
constexpr Listing kListings[] = {
    {"gasha_payment", describePaid, Form::Members},
    {"gasha_payment_pack", describePaid, Form::Members},
    {"gasha_narrow_payment", describePaid},
    {"gasha_narrow_payment_pack", describePaid},
    {"gasha_box", describeBoxDraw},
    {"gasha_box_pack", describeBoxDraw},
    {"cee_lo", describeDice},
    {"gasha_payment_pack_with_bonus", describeForBeginners},
    {"gasha_payment_pack_with_bonus_limited_times", describeForBeginners, Form::List},
    {"gasha_trial", describeTrialDraw},
    {"gasha_trial_payment", describeTrialDraw},
    {"gasha_free", describe},
    {"gasha_free_pack", describe},
    {"gasha_tickets", describeTicketDraw, Form::List},
};

void addDraws(Call& call, const Listing& listing, Object& answer)
{
    Object members;
    Array list;
    for (const Gacha& gacha : gachasListedAs(call.tables, listing.key)) {
        Object draw = listing.describe(call, gacha);
        switch (listing.form) {
        case Form::One: answer[listing.key] = std::move(draw); return;
        case Form::Members: members[std::to_string(gacha.id)] = std::move(draw); break;
        case Form::List: list.push_back(std::move(draw)); break;
        }
    }
    if (listing.form == Form::Members) answer[listing.key] = std::move(members);
    if (listing.form == Form::List) answer[listing.key] = std::move(list);
}

/// The rarest that a draw may bring are shown above its buttons, each by a file of its own.
Object describeRecommended(Call& call)
{
    constexpr size_t kMost = 6;
    Object recommended;
    for (const char* key : {"gasha_payment", "gasha_narrow_payment", "gasha_box"})
        for (const Gacha& gacha : gachasListedAs(call.tables, key)) {
            Array files;
            for (const Chances::Chance& chance : chancesOf(call, gacha).all()) {
                char file[32];
                std::snprintf(file, sizeof file, "gasha_recommend_%06d.json", chance.unit->number);
                if (chance.unit->rarity >= UnitKind::kSR && files.size() < kMost) files.emplace_back(file);
            }
            recommended[std::to_string(gacha.id)] = std::move(files);
        }
    return recommended;
}

/// The shops that the gacha leads to, with what the player could pay there.
Object describeExchanges(Call& call)
{
    const ValueMediator exchanges = call.tables.get("gachas").getValue("exchanges");
    Array places;
    for (const ValueMediator line : exchanges.getValue("own_tabs")) {
        Object place = std::move(copyOf(line).object());
        place["exchange_item_num"] = owned(call, {kExchangeItem, line.getValue("item").asInteger()});
        places.push_back(std::move(place));
    }
    Object platinum = {{"quantity", owned(call, {kPlatinumRing})},
                       {"button_image", exchanges.getValue("platinum/button_image").asString()},
                       {"multipurpose_exchange_place_term", true},
                       {"multipurpose_exchange_place", Array{copyOf(exchanges.getValue("platinum"))}}};
    return {{"multipurpose_exchange_places", std::move(places)},
            {"platinum_ring", std::move(platinum)},
            {"glim_rock_ring", Object{{"quantity", owned(call, {kRing})}}},
            {"time_attack_point", Object{{"quantity", owned(call, {kExchangeItem, kTimePoint})}}},
            {"friend_point_exchange_reward", Object{{"next_reset", Calendar::endOfWeek()}}}};
}

Answer index(Call& call)
{
    const GachaBox box = loadBox(call);
    Object answer = {
        {"current_timestamp", Calendar::now()},
        {"gasha_point", call.player.friendPoints},
        {"free_dpoint", call.player.freeDiamonds},
        {"paid_dpoint", call.player.paidDiamonds},
        {"gasha_box_count", box.left()},
        {"gasha_box_max_count", box.size()},
        {"gasha_help_enabled", true},
        {"recommend_cards", describeRecommended(call)},
    };
    for (const Listing& listing : kListings)
        addDraws(call, listing, answer);
    answer.merge(describeExchanges(call));
    return answer;
}

Answer offer(Call& call)
{
    const std::optional<Gacha> gacha = findGacha(call.tables, call.numbers[0]);
    if (!gacha) return refuseDraw();
    if (isTrial(*gacha)) {
        if (std::optional<Answer> refused = refuseTrial(call, *gacha)) return *refused;
    } else if (const std::string whyNot = whyNotDrawn(call, *gacha); !whyNot.empty()) {
        return refuseDraw(whyNot);
    }
    return Object{{"transaction_id", offerDraw(call, *gacha)}};
}

const Routes routes = {
    {"GET", "/gashas", index},
    {"GET", "/gashas/#/confirm", offer},
    {"GET", "/ceelos/#/confirm", offer},
};

} // namespace

} // namespace server
