#include "server/rules/Gachas.h"

#include "framework/core/util/Random.h"
#include "server/rules/Calendar.h"
#include "server/rules/Campaigns.h"
#include "server/rules/GachaBox.h"
#include "server/rules/Rewards.h"

#include <algorithm>
#include <array>
#include <utility>

namespace server {

namespace {

const StoreTables tables("gachas",
                         {
                             "CREATE TABLE gacha_draws (player INTEGER, gacha INTEGER, week INTEGER,"
                             " times INTEGER NOT NULL, PRIMARY KEY (player, gacha, week))",
                             "CREATE TABLE gacha_offers (id INTEGER PRIMARY KEY AUTOINCREMENT,"
                             " player INTEGER NOT NULL, gacha INTEGER NOT NULL, price INTEGER NOT NULL)",
                             "ALTER TABLE gacha_offers ADD COLUMN until INTEGER NOT NULL DEFAULT 0",
                         });

/// One percent of all draws. Up to sixteen units share it without a remainder.
constexpr int64_t kPercent = 720720;
/// The last unit of a ten-draw has it at least.
constexpr int kSureRarity = UnitKind::kSR;

int64_t thisWeek()
{
    return Calendar::endOfWeek() / Calendar::kWeek;
}

/// "red 赤": the element whose lanterns hang today, and its name.
std::vector<std::string> elementOfToday(const Tables& tables)
{
    const ValueMediator days = tables.get("gachas").getValue("days");
    if (days.getLength() == 0) return {"", ""};
    const int64_t day = Calendar::today() % static_cast<int64_t>(days.getLength());
    std::vector<std::string> words = wordsOf(days.getValue(static_cast<int>(day)).asString());
    words.resize(2);
    return words;
}

bool isOpen(const Tables& tables, ValueMediator line, int64_t day = Calendar::today())
{
    const ValueMediator campaign = line.getValue("campaign");
    return !campaign || runsCampaign(tables, campaign.asString(), day);
}

/// The units of a day go with it, those that are picked up with the week, and everything with the last day of a
/// campaign. Where tickets can still be exchanged a draw may end a day before the week.
int64_t endOf(const Tables& tables, ValueMediator line)
{
    int64_t end = Calendar::endOfDay();
    if (line.getValue("of_today").asBoolean()) return end;
    if (!line.getValue("picks_up").asBoolean() && !line.getValue("weekly").asBoolean() &&
        !line.getValue("campaign"))
        return Gacha::kNever;
    while (end < Calendar::endOfWeek() && isOpen(tables, line, Calendar::dayOf(end)))
        end += Calendar::kDay;
    return end - (line.getValue("ends_early").asBoolean() ? Calendar::kDay : 0);
}

Gacha readGacha(const Tables& tables, ValueMediator line)
{
    Gacha gacha = {.id = line.getValue("id").asInteger(),
                   .listed = line.getValue("listed").asString(),
                   .name = line.getValue("name").asString(),
                   .price = tables.reward(line.getValue("price")).value_or(Reward()),
                   .units = whole(line.getValue("units"), 1),
                   .most = line.getValue("most").asInteger(),
                   .isWeekly = line.getValue("weekly").asBoolean(),
                   .isFromBox = line.getValue("from_box").asBoolean(),
                   .end = endOf(tables, line),
                   .line = line};
    constexpr std::string_view kElement = "{element}";
    if (const size_t place = gacha.name.find(kElement); place != std::string::npos)
        gacha.name.replace(place, kElement.size(), elementOfToday(tables)[1]);
    return gacha;
}

bool holds(ValueMediator numbers, int number)
{
    for (const ValueMediator entry : numbers)
        if (entry.asInteger() == number) return true;
    return false;
}

std::vector<const UnitKind*> unitsIn(const Tables& tables, ValueMediator numbers)
{
    std::vector<const UnitKind*> found;
    for (const ValueMediator number : numbers)
        if (const UnitKind* kind = tables.unit(number.asInteger())) found.push_back(kind);
    return found;
}

/// Whether the player's next draw is one of these of its round.
bool isNextAmong(Account& account, const Gacha& gacha, const char* places)
{
    const int64_t next = countDraws(account, gacha) % kGachaRound + 1;
    return holds(gacha.line.getValue(places), static_cast<int>(next));
}

std::vector<const UnitKind*> promisedUnits(Account& account, const Gacha& gacha)
{
    switch (promiseOf(account, gacha)) {
    case Promise::PickUp: return {pickedUpUnits(account.tables).front()};
    case Promise::SSR: return gachaUnits(account.tables, UnitKind::kSSR);
    case Promise::Favourite: return favouritesOf(account.tables, gacha);
    case Promise::None: break;
    }
    return {};
}

Chances chancesOfBox(Account& account)
{
    Chances chances;
    for (const GachaBox::Entry& entry : loadBox(account).entries)
        chances.share(entry.left(), {entry.unit});
    return chances;
}

/// How long an offer made now stands. What the guide has chosen stays the same.
int64_t endOfOffer(Account& account, const Gacha& gacha)
{
    return guidesChoice(account, gacha) ? Gacha::kNever : gacha.end;
}

} // namespace

bool Gacha::isOver() const
{
    return end != kNever && Calendar::now() >= end;
}

std::optional<Gacha> findGacha(const Tables& tables, int64_t id)
{
    const ValueMediator line = findById(tables.get("gachas").getValue("gachas"), id);
    if (!line || !isOpen(tables, line)) return std::nullopt;
    return readGacha(tables, line);
}

std::vector<Gacha> gachasListedAs(const Tables& tables, std::string_view key)
{
    std::vector<Gacha> found;
    for (const ValueMediator line : tables.get("gachas").getValue("gachas"))
        if (line.getValue("listed").asString() == key && isOpen(tables, line))
            found.push_back(readGacha(tables, line));
    return found;
}

std::vector<const UnitKind*> gachaUnits(const Tables& tables, int rarity, const std::string& element)
{
    std::vector<const UnitKind*> found;
    for (const auto& [number, kind] : tables.units())
        if (kind.rarity == rarity && kind.line.getValue("role").asString().empty() &&
            (element.empty() || kind.element == element) &&
            !holds(tables.get("gachas").getValue("never"), number))
            found.push_back(&kind);
    return found;
}

void Chances::share(int64_t weight, const std::vector<const UnitKind*>& units)
{
    if (units.empty() || weight <= 0) return;
    const int64_t each = weight / std::ssize(units);
    for (const UnitKind* unit : units)
        all_.push_back({unit, each});
    total_ += each * std::ssize(units);
}

double Chances::percentOf(const Chance& chance) const
{
    return total_ == 0 ? 0 : 100.0 * static_cast<double>(chance.weight) / static_cast<double>(total_);
}

const UnitKind* Chances::draw() const
{
    if (total_ == 0) return nullptr;
    int64_t lot = gorvanBase::Random::between(1, static_cast<int>(total_));
    for (const Chance& chance : all_) {
        if (lot <= chance.weight) return chance.unit;
        lot -= chance.weight;
    }
    return nullptr;
}

std::vector<const UnitKind*> pickedUpUnits(const Tables& tables)
{
    constexpr int64_t kSRs = 4;
    const int64_t week = thisWeek();
    std::vector<const UnitKind*> found;
    const auto add = [&](int rarity, int64_t amount) {
        const std::vector<const UnitKind*> units = gachaUnits(tables, rarity);
        for (int64_t i = 0; i < std::min<int64_t>(amount, std::ssize(units)); ++i)
            found.push_back(units[static_cast<size_t>((week * amount + i) % std::ssize(units))]);
    };
    add(UnitKind::kSSR, 1);
    add(UnitKind::kSR, kSRs);
    return found;
}

std::vector<const UnitKind*> favouritesOf(const Tables& tables, const Gacha& gacha)
{
    return unitsIn(tables, gacha.line.getValue("favourites"));
}

Promise promiseOf(Account& account, const Gacha& gacha)
{
    const int64_t every = gacha.line.getValue("pick_up_every").asInteger();
    if (every > 0 && (countDraws(account, gacha) + 1) % every == 0) return Promise::PickUp;
    if (isNextAmong(account, gacha, "ssr_at")) return Promise::SSR;
    return isNextAmong(account, gacha, "favourite_at") ? Promise::Favourite : Promise::None;
}

const UnitKind* guidesChoice(Account& account, const Gacha& gacha)
{
    const UnitKind* first = account.tables.unit(gacha.line.getValue("first").asInteger());
    return first && countDraws(account, gacha) == 0 && !hasMet(account, first->number) ? first : nullptr;
}

Chances chancesOf(Account& account, const Gacha& gacha, int place)
{
    if (gacha.isFromBox) return chancesOfBox(account);

    const Tables& tables = account.tables;
    Chances chances;
    if (const UnitKind* first = guidesChoice(account, gacha)) {
        chances.share(kPercent, {first});
        return chances;
    }
    std::vector<const UnitKind*> pickedUp;
    if (gacha.line.getValue("picks_up").asBoolean()) pickedUp = pickedUpUnits(tables);
    const bool isLastOfTen = gacha.units >= 10 && place == gacha.units - 1;
    if (const std::vector<const UnitKind*> promised = promisedUnits(account, gacha);
        isLastOfTen && !promised.empty()) {
        chances.share(kPercent, promised);
        return chances;
    }

    const ValueMediator rates =
        tables.get("gachas").getValue("rates").getMember(gacha.line.getValue("rates").asString("stars"));
    std::array<int64_t, UnitKind::kRarities.size()> percents = {};
    for (size_t rarity = UnitKind::kN; rarity < percents.size(); ++rarity)
        percents.at(rarity) = rates.getMember(UnitKind::kRarities.at(rarity)).asInteger();
    if (isLastOfTen && percents.at(kSureRarity) > 0)
        for (size_t rarity = UnitKind::kN; rarity < kSureRarity; ++rarity)
            percents.at(kSureRarity) += std::exchange(percents.at(rarity), 0);

    std::string element;
    if (gacha.line.getValue("of_today").asBoolean()) element = elementOfToday(tables)[0];
    for (int rarity = UnitKind::kSSR; rarity >= UnitKind::kN; --rarity) {
        int64_t weight = percents.at(static_cast<size_t>(rarity)) * kPercent;
        std::vector<const UnitKind*> favoured, others;
        for (const UnitKind* unit : gachaUnits(tables, rarity, element))
            (std::ranges::find(pickedUp, unit) == pickedUp.end() ? others : favoured).push_back(unit);
        if (!favoured.empty() && !others.empty()) weight /= 2;
        chances.share(weight, favoured);
        chances.share(weight, others);
    }
    chances.share(rates.getValue("food").asInteger() * kPercent,
                  unitsIn(tables, tables.get("gachas").getValue("food")));
    return chances;
}

int64_t countDraws(Account& account, const Gacha& gacha)
{
    return account.store.number("SELECT times FROM gacha_draws WHERE player = ? AND gacha = ? AND week = ?",
                                account.player.id, gacha.id, gacha.isWeekly ? thisWeek() : 0);
}

void setDraws(Account& account, const Gacha& gacha, int64_t times)
{
    account.store.run("INSERT OR REPLACE INTO gacha_draws VALUES (?, ?, ?, ?)", account.player.id, gacha.id,
                      gacha.isWeekly ? thisWeek() : 0, times);
}

bool isDiscounted(Account& account, const Gacha& gacha)
{
    return gacha.line.getValue("first_price") && countDraws(account, gacha) % kGachaRound == 0;
}

Reward priceOf(Account& account, const Gacha& gacha)
{
    Reward price = gacha.price;
    const int64_t every = gacha.line.getValue("free_every").asInteger();
    const int64_t draws = countDraws(account, gacha);
    if (isDiscounted(account, gacha)) price.quantity = gacha.line.getValue("first_price").asInteger();
    if (every > 0 && draws % every == every - 1) price.quantity = 0;
    return price;
}

std::string whyNotDrawn(Account& account, const Gacha& gacha)
{
    if (gacha.isOver()) return "今週の ガシャは おわりました。";
    if (gacha.most > 0 && countDraws(account, gacha) >= gacha.most) return "もう引けません。";
    // The game knows this sentence, and shows the ways to more room.
    if (countUnits(account) >= account.player.unitCapacity) return "ユニットBOXが一杯です";
    if (gacha.isFromBox && loadBox(account).left() < gacha.units) return "BOXの残りが足りません。";
    const Reward price = priceOf(account, gacha);
    if (owned(account, price) >= price.quantity) return "";
    if (price.type == ContentType::kFriendPoint) return "フレンドptが足りません。";
    return price.type == ContentType::kGachaTicket ? "チケットが足りません。" : "ダイヤが足りません。";
}

int64_t offerDraw(Account& account, const Gacha& gacha)
{
    account.store.run("INSERT INTO gacha_offers (player, gacha, price, until) VALUES (?, ?, ?, ?)",
                      account.player.id, gacha.id, priceOf(account, gacha).quantity,
                      endOfOffer(account, gacha));
    return account.store.newId();
}

bool payDraw(Account& account, const Gacha& gacha, int64_t offer)
{
    Reward price = gacha.price;
    if (offer != 0 || price.type != ContentType::kFriendPoint) {
        Rows offered = account.store.rows(
            "SELECT price FROM gacha_offers WHERE id = ? AND player = ? AND gacha = ? AND until = ?", offer,
            account.player.id, gacha.id, endOfOffer(account, gacha));
        if (!offered.next()) return false;
        price.quantity = offered.number("price");
    }
    if (!take(account, price)) return false;
    account.store.run("DELETE FROM gacha_offers WHERE player = ? AND gacha = ?", account.player.id, gacha.id);
    setDraws(account, gacha, countDraws(account, gacha) + 1);
    return true;
}

} // namespace server
