// The gift box.

#include "server/rules/Gifts.h"
#include "server/api/Route.h"
#include "server/rules/Calendar.h"
#include "server/rules/Visits.h"

#include <algorithm>

namespace server {

namespace {

/// What comes of receiving one. Others than these have no text of their own.
constexpr int kReceived = 0, kBoxIsFull = 1, kPointsAreFull = 2, kItemIsFull = 3;

struct Refused {
    int status;
    const char* title;
    const char* message;
};
constexpr Refused kUnits = {
    kBoxIsFull, "ユニットBOXが一杯です",
    "ユニットBOXに あきが ありません。\nBOXを広げるか、強化や売却で\nあきを つくってください。"};
constexpr Refused kPoints = {kPointsAreFull, "フレンドポイントが一杯です",
                             "フレンドポイントを これ以上\nもてません。ガシャで つかってください。"};
constexpr Refused kItems = {
    kItemIsFull, "これ以上 もてません",
    "もてる数の 上限を こえるため、\n受け取れませんでした。\nつかってから 受け取ってください。"};

const Refused& refusalOf(const Gift& gift)
{
    if (gift.reward.type == ContentType::kUnit) return kUnits;
    return gift.reward.type == ContentType::kFriendPoint ? kPoints : kItems;
}

/// "3時間前"
std::string timeSince(int64_t time)
{
    constexpr int64_t kMinute = 60, kHour = 60 * kMinute;
    const int64_t passed = std::max<int64_t>(Calendar::now() - time, 0);
    if (passed < kMinute) return "たったいま";
    if (passed < kHour) return std::to_string(passed / kMinute) + "分前";
    return passed < Calendar::kDay ? std::to_string(passed / kHour) + "時間前"
                                   : std::to_string(passed / Calendar::kDay) + "日前";
}

Object describeGift(Call& call, const Gift& gift)
{
    const bool isLetter = gift.reward.type == ContentType::kNothing;
    Object described = isLetter ? Object() : describe(call.tables, gift.reward);
    const std::string thing = described["text"].getString();
    described["name"] = thing;
    return overlaid(std::move(described), Object{{"gift_id", gift.id},
                                                 {"title", gift.title},
                                                 {"message", gift.message.empty() ? thing
                                                             : isLetter           ? gift.message
                                                                        : gift.message + "\n\n" + thing},
                                                 {"period", ""},
                                                 {"reception_at", timeSince(gift.sentAt)},
                                                 {"quantity", isLetter ? 0 : gift.reward.quantity},
                                                 {"content_type", gift.reward.type},
                                                 {"receivable", !gift.received}});
}

Answer gifts(Call& call)
{
    constexpr int64_t kMostShown = 75; // those that wait are always among them
    const int64_t waiting = countWaitingGifts(call);
    Array described;
    for (const Gift& gift : loadGifts(call, std::max<int64_t>(kMostShown - waiting, 0)))
        described.push_back(describeGift(call, gift));
    return Object{
        {"current_user", currentUser(call)},
        {"gasha_point", call.player.friendPoints},
        {"gift_count", waiting},
        {"gifts", std::move(described)},
    };
}

/// A unit that was received. When it has taken in its double, it comes with the levels of its skills.
Object describeReceived(const Arrival& arrival)
{
    Object described = describe(arrival);
    const bool hasGrown = arrival.unit.rank > arrival.before.rank;
    const auto tell = [&](const char* skillKey, const char* levelsKey, const SkillKind* skill) {
        if (hasGrown && skill)
            described[levelsKey] = Array{std::min(arrival.before.rank, skill->levels),
                                         std::min(arrival.unit.rank, skill->levels)};
        else
            described.erase(skillKey);
    };
    const UnitKind& kind = *arrival.unit.kind;
    tell("support_skill", "change_support_skill_level", arrival.unit.hasAbility() ? kind.ability : nullptr);
    tell("link_skill", "change_link_skill_level", kind.linkSkill);
    return described;
}

Answer receive(Call& call)
{
    const std::optional<Gift> gift = findGift(call, call.numbers[0]);
    if (!gift) return notFound();
    Array cards;
    // When the answer was lost, the game asks for a gift that the player has already.
    if (!gift->received) {
        const std::optional<Given> given = receiveGift(call, gift->id);
        if (!given) {
            const Refused& refused = refusalOf(*gift);
            return Object{{"status", refused.status},
                          {"error_title", refused.title},
                          {"error_message", refused.message}};
        }
        for (const Arrival& arrival : given->units)
            cards.push_back(describeReceived(arrival));
    }
    return Object{{"status", kReceived}, {"user_get_cards", std::move(cards)}};
}

/// All that bring something and fit, the oldest first. Letters are there to be read.
Answer receiveAll(Call& call)
{
    Array units, names, cards;
    bool isAnyLeft = false;
    std::vector<Gift> all = loadGifts(call);
    std::ranges::reverse(all);
    for (const Gift& gift : all) {
        if (gift.reward.type == ContentType::kNothing) continue;
        const std::optional<Given> given = receiveGift(call, gift.id);
        if (!given) {
            isAnyLeft = true;
            continue;
        }
        names.push_back(describe(call.tables, gift.reward)["text"]);
        for (const Arrival& arrival : given->units) {
            units.push_back(describeReceived(arrival));
            cards.push_back(Object{{"card_id", arrival.unit.kind->number},
                                   {"rarity", units.back().object()["rarity"]},
                                   {"user_card_id", arrival.unit.id}});
        }
    }
    return Object{{"received_count", names.size()},
                  {"status", int{isAnyLeft}},
                  {"received_gifts", std::move(names)},
                  {"user_get_cards", std::move(units)},
                  {"received_cards", std::move(cards)}};
}

const Routes routes = {
    {"GET", "/gifts", gifts},
    {"POST", "/gifts/#/receive", receive},
    {"POST", "/gifts/receive", receiveAll},
};

} // namespace

} // namespace server
