#include "server/data/Tables.h"

#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"

#include <algorithm>
#include <charconv>
#include <iterator>
#include <set>
#include <sstream>

namespace server {

using gorvanBase::Data::yajlJson::Parser;
namespace IO = gorvanBase::IO;

namespace {

constexpr std::string_view kEnding = ".json";
constexpr char kPlayers[] = "players/";
constexpr int64_t kDiceShop = 3; // among the exchange places

/// What some draws cost is written in the game itself; 0 for all others.
int64_t fixedPriceOf(ValueMediator gacha)
{
    const std::string listed = gacha.getValue("listed").asString();
    const int64_t units = gacha.getValue("units").asInteger(1);
    if (listed.starts_with("gasha_free")) return 50 * units;
    if (listed.starts_with("gasha_trial")) return 15;
    return listed == "gasha_tickets" ? units : 0;
}

} // namespace

ValueMediator findById(ValueMediator list, int64_t id, const char* key)
{
    for (const ValueMediator entry : list)
        if (entry.getValue(key).asInteger() == id) return entry;
    return {};
}

std::vector<std::string> wordsOf(std::string_view line)
{
    std::istringstream words((std::string(line)));
    return {std::istream_iterator<std::string>(words), {}};
}

std::optional<int64_t> numberOf(std::string_view word)
{
    int64_t number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || end != word.data() + word.size()) return std::nullopt;
    return number;
}

Tables::Tables(const std::string& folder)
{
    readFiles(folder, "");
    readFiles(folder, kPlayers);
    readItems();
    readSkills();
    readUnits();
    readStages();
    checkStages();
    checkReferences();
}

void Tables::readFiles(const std::string& folder, const std::string& prefix)
{
    for (const IO::DirectoryItem& file :
         IO::Directory::find(folder + "/" + prefix).value_or(std::vector<IO::DirectoryItem>())) {
        if (!file.isFile() || !file.name.ends_with(kEnding)) continue;
        Parser& table = tables_[prefix + file.name.substr(0, file.name.size() - kEnding.size())];
        if (table.parse(IO::File::read(file.path).value_or("")) != Parser::kOk)
            problems_.push_back(prefix + file.name + ": " + table.getError());
    }
}

ValueMediator Tables::get(std::string_view name) const
{
    const auto found = tables_.find(name);
    return found == tables_.end() ? ValueMediator() : found->second.getRoot();
}

const UnitKind* Tables::unit(int64_t number) const
{
    const auto found = units_.find(number);
    return found == units_.end() ? nullptr : &found->second;
}

const ItemKind* Tables::item(std::string_view type, int64_t id) const
{
    const auto found = std::ranges::find_if(
        items_, [&](const ItemKind& item) { return item.type == type && item.id == id; });
    return found == items_.end() ? nullptr : &*found;
}

const Stage* Tables::stage(int64_t id) const
{
    const auto found = std::ranges::find(stages_, id, &Stage::id);
    return found == stages_.end() ? nullptr : &*found;
}

const Quest* Tables::quest(int64_t id) const
{
    for (const Stage& stage : stages_)
        if (const auto found = std::ranges::find(stage.quests, id, &Quest::id); found != stage.quests.end())
            return &*found;
    return nullptr;
}

std::optional<Reward> Tables::reward(std::string_view line) const
{
    const std::vector<std::string> words = wordsOf(line);
    if (words.size() != 2 && words.size() != 3) return std::nullopt;
    const bool namesId = words.size() == 3;
    const int64_t id = namesId ? numberOf(words[1]).value_or(-1) : 0;
    const int64_t quantity = numberOf(words.back()).value_or(0);
    if (quantity < 1) return std::nullopt;
    if ((words[0] == "unit" || words[0] == ContentType::kUnit) && unit(id))
        return Reward{ContentType::kUnit, id, quantity};
    for (const ItemKind& item : items_)
        if ((words[0] == item.word || words[0] == item.type) && (!namesId || id == item.id))
            return Reward{item.type, item.id, quantity};
    return std::nullopt;
}

std::optional<Reward> Tables::reward(ValueMediator entry) const
{
    if (entry.isString()) return reward(entry.asString());
    return reward(entry.getValue("content_type").asString() + " " +
                  entry.getValue("content_id").asNumber("0") + " " +
                  entry.getValue("quantity").asNumber("1"));
}

/// Of the tables that the rules read as they are.
void Tables::checkReferences()
{
    checkUnits();
    checkHome();
    checkSales();
    checkGachas();
    checkEvents();
    checkExchangePlaces();
    checkTutorial();
    checkCustomUnit();
    checkSideMaps();
    if (const ValueMediator newcomer = get("service").getValue("newcomer"))
        expect(bool(get(kPlayers + newcomer.asString())), "service.json", "player " + newcomer.asString());
    for (const auto& [name, table] : tables_)
        if (name.starts_with(kPlayers)) checkPlayer(name, table.getRoot());
}

/// How they grow, and who lends them.
void Tables::checkUnits()
{
    // The routes by which units grow name their items themselves.
    if (!units_.empty())
        for (const char* needed : {"amulet 1", "stone 5", "potion 71", "potion 81", "book 11"})
            expect(reward(std::string(needed) + " 1").has_value(), "the growth of units", needed);
    for (const auto& [number, kind] : units_)
        for (int next = 1; next <= kind.limitBreaks; ++next)
            expect(next <= std::ssize(UnitKind::kBreakStones) &&
                       item(ContentType::kStone, UnitKind::kBreakStones.at(next - 1)),
                   "unit " + std::to_string(number), "stone for limit break " + std::to_string(next));
    for (const ValueMediator list : get("supporters").getValues())
        for (const ValueMediator supporter : list) {
            const std::string where = "supporter " + supporter.getValue("id").asNumber();
            expectUnit(supporter.getValue("unit"), where);
            expectUnits(supporter.getValue("other_units"), where);
            expectQuest(supporter.getValue("after"), where);
            expectStage(supporter.getValue("asks_after"), where);
        }
}

/// Banners, missions and whatever else home leads to.
void Tables::checkHome()
{
    for (const ValueMediator honour : get("honours").getValue("honours")) {
        const std::string where = "honour " + honour.getValue("id").asNumber();
        expectStage(honour.getValue("after"), where);
        if (const ValueMediator gift = honour.getValue("gift"))
            expect(item(ContentType::kHonour, gift.asInteger()), where, "item honour " + gift.asNumber());
    }
    const ValueMediator events = get("point_events").getValue("events");
    for (const ValueMediator banner : get("banners").getValue("banners")) {
        const std::string where = "banner " + banner.getValue("file_path").asString();
        expectQuest(banner.getValue("after"), where);
        expectLine(events, "point event ", banner.getValue("with_event"), where);
    }
    for (const ValueMediator campaign : get("login_bonuses").getValue("campaigns"))
        for (const ValueMediator day : campaign.getValue("bonus_items"))
            for (const ValueMediator item : day)
                expectReward(item, "login bonus " + campaign.getValue("id").asNumber());
    for (const ValueMediator gift : get("login_bonuses").getValue("comeback/rewards"))
        expectReward(gift, "the comeback gifts");
    for (const ValueMediator reward : get("friend_rewards").getValue("ranks"))
        expectReward(reward, "friend rewards");
    const ValueMediator missions = get("missions").getValue("missions");
    expectEachOnce(missions, "mission ");
    for (const ValueMediator mission : missions) {
        const std::string where = "mission " + mission.getValue("id").asNumber();
        expectReward(mission.getValue("reward"), where);
        expectLine(missions, "mission ", mission.getValue("parent"), where);
        expectStage(mission.getValue("cleared"), where);
    }
    for (const ValueMediator card : get("fortune_cards").getValue("cards"))
        for (const char* side : {"upright", "reversed"})
            expectReward(card.getValue(side).getValue("reward"),
                         "fortune card " + card.getValue("number").asNumber());
    expectHelp(get("fortune_cards").getValue("help"), "fortune_cards.json");
    for (const ValueMediator candidate : get("vote").getValue("candidates"))
        expectUnit(candidate.getValue("unit"), "the vote");
    expectLine(events, "point event ", get("vote").getValue("with_event"), "the vote");
    expectLine(events, "point event ", get("fountain").getValue("event"), "the fountain");
    for (const ValueMediator line : get("bingo").getValue("rewards"))
        expectReward(line.getValue("reward"), "the bingo");
}

void Tables::checkSales()
{
    expectEachOnce(get("diamonds").getValue("goods"), "diamond goods ");
    expectEachOnce(get("diamonds").getValue("goods"), "product ", "product"); // a receipt names nothing else
    for (const ValueMediator goods : get("diamonds").getValue("goods")) {
        const std::string product = goods.getValue("product").asString();
        if (!product.ends_with("_" + goods.getValue("price").asNumber()))
            problems_.push_back("product " + product + ": the store takes another price");
        expectLine(get("diamonds").getValue("sales"), "sale ", goods.getValue("sale"), "product " + product);
    }
    expectEachOnce(get("item_exchange").getValue("offers"), "exchange of items ");
    for (const ValueMediator offer : get("item_exchange").getValue("offers"))
        for (const char* side : {"get", "for"}) {
            const std::optional<Reward> found = reward(offer.getValue(side));
            expect(found && item(found->type, found->id), "the exchange of items",
                   "item " + offer.getValue(side).asString());
        }
}

void Tables::checkGachas()
{
    const ValueMediator campaigns = get("campaigns").getValue("calendar");
    if (campaigns)
        for (const char* needed : {"great_fusion", "cheap_exchange"}) // the routes ask for these by name
            expect(bool(campaigns.getMember(needed)), "campaigns.json", needed);
    const ValueMediator gachas = get("gachas").getValue("gachas");
    expectEachOnce(gachas, "gacha ");
    for (const char* list : {"food", "never"})
        expectUnits(get("gachas").getValue(list), std::string("gachas.json, ") + list);
    for (const ValueMediator day : get("gachas").getValue("days")) {
        const std::string element = day.asString().substr(0, day.asString().find(' '));
        expect(bool(get("kinds").getValue("elements").getMember(element)), "gachas.json, days",
               "element " + element);
    }
    for (const ValueMediator gacha : gachas) {
        const std::string where = "gacha " + gacha.getValue("id").asNumber();
        if (const ValueMediator rates = gacha.getValue("rates"))
            expect(bool(get("gachas").getValue("rates").getMember(rates.asString())), where,
                   "list of rates " + rates.asString());
        if (const ValueMediator campaign = gacha.getValue("campaign"))
            expect(bool(campaigns.getMember(campaign.asString())), where, "campaign " + campaign.asString());
        const std::optional<Reward> price = expectReward(gacha.getValue("price"), where);
        const int64_t fixed = fixedPriceOf(gacha);
        if (price && fixed != 0 && price->quantity != fixed)
            problems_.push_back(where + ": the game says that it costs " + std::to_string(fixed));
        expectReward(gacha.getValue("bonus"), where);
        if (const ValueMediator first = gacha.getValue("first")) expectUnit(first, where);
        expectUnits(gacha.getValue("favourites"), where);
    }
}

void Tables::checkEvents()
{
    const ValueMediator events = get("point_events").getValue("events");
    expectEachOnce(events, "point event ");
    for (const ValueMediator event : events) {
        const std::string id = event.getValue("id").asNumber(), where = "point event " + id;
        for (const char* counted : {"event_points ", "event_total "})
            expect(reward(counted + id + " 1").has_value(), where, "item " + (counted + id));
        for (const char* list : {"start", "together", "own", "exchange"})
            for (const ValueMediator line : event.getValue(list))
                expectReward(line.getValue("reward"), where);
        for (const ValueMediator helper : event.getValue("helpers"))
            expectUnit(helper.getValue("unit"), where);
    }
    for (const ValueMediator event : get("count_events").getValues())
        for (const char* list : {"together", "own"})
            for (const ValueMediator line : event.getValue(list))
                expectReward(line.getValue("reward"), event.getValue("name").asString());
    for (const ValueMediator line : get("count_events").getValue("clears/own"))
        expect(!line.getValue("again_every"), "count_events.json, clears",
               "reward of the player's own that comes again");
    for (const ValueMediator festival : get("festivals").getValue("festivals")) {
        const std::string where = "festival " + festival.getValue("id").asNumber();
        const int64_t battle = festival.getValue("quest").asInteger();
        expect(quest(battle), where, "quest " + std::to_string(battle));
        for (const char* reward : {"first", "again"})
            expectReward(festival.getValue(reward), where);
    }
    const ValueMediator rankings = get("rankings");
    for (const ValueMediator border : rankings.getValue("whole"))
        expectReward(border.getValue("reward"), "the rankings");
    for (const ValueMediator group : rankings.getValue("groups"))
        for (const ValueMediator border : group.getValue("rewards"))
            expectReward(border.getValue("reward"), "the rankings");
}

void Tables::checkExchangePlaces()
{
    const ValueMediator gachas = get("gachas").getValue("gachas");
    const ValueMediator places = get("exchange_places").getValue("places");
    const ValueMediator ways = get("gachas").getValue("exchanges");
    expectLine(places, "exchange place ", ways.getValue("platinum/exchange_place"), "gachas.json, platinum");
    for (const ValueMediator tab : ways.getValue("own_tabs")) {
        expectLine(places, "exchange place ", tab.getValue("exchange_place"), "gachas.json, own_tabs");
        expect(item(ContentType::kExchangeItem, tab.getValue("item").asInteger()), "gachas.json, own_tabs",
               "item exchange " + tab.getValue("item").asNumber());
    }
    for (const ValueMediator place : places) {
        expectEachOnce(place.getValue("offers"), "exchange offer ");
        const std::string shop = "exchange place " + place.getValue("id").asNumber();
        expectHelp(place.getValue("shop/help_id"), shop);
        const int64_t taken = place.getValue("shop/quest_exchange_item_id").asInteger();
        const auto isTaken = [&](const ItemKind& item) {
            return item.line.getValue("keys/quest_exchange_item_id").asInteger() == taken;
        };
        expect(taken == 0 || std::ranges::any_of(items_, isTaken), shop, "item that it takes");
        for (const ValueMediator offer : place.getValue("offers")) {
            const std::string where = "exchange offer " + offer.getValue("id").asNumber();
            expectLine(gachas, "gacha ", offer.getValue("gacha"), where);
            expect(bool(offer.getValue("get")), where, "thing that it gives");
            expect(bool(offer.getValue("for")), where, "price");
            const std::optional<Reward> thing = expectReward(offer.getValue("get"), where);
            if (place.getValue("id").asInteger() == kDiceShop && thing &&
                thing->type == ContentType::kExchangeItem)
                problems_.push_back(where + ": the dice's shop can't count tickets that it gives");
            const std::optional<Reward> price = expectReward(offer.getValue("for"), where);
            if (price) expect(item(price->type, price->id), where, "price that is an item");
            const UnitKind* fighter = thing && thing->type == ContentType::kUnit ? unit(thing->id) : nullptr;
            if (place.getValue("shop/header_image") && fighter && !fighter->isFood) // a shop for rings
                expect(bool(offer.getValue("row/item_image")), where, "picture for its row");
        }
    }
}

void Tables::checkTutorial()
{
    const ValueMediator tutorial = get("tutorial");
    for (const ValueMediator starter : tutorial.getValue("starters"))
        expectUnit(starter.getValue("unit"), "the tutorial");
    expectUnits(tutorial.getValue("company"), "the tutorial");
    if (tutorial) {
        expectUnit(tutorial.getValue("fed"), "the tutorial");
        expect(quest(tutorial.getValue("first_battle").asInteger()), "the tutorial", "quest for its battle");
    }
    for (const char* battle : {"tutorial_quest", "tutorial_quest_skill"})
        expectQuest(tutorial.getValue(battle), "the tutorial");
    expectReward(tutorial.getValue("first_win"), "the tutorial");
    for (const ValueMediator reward : tutorial.getValue("end"))
        expectReward(reward, "the tutorial");
}

void Tables::checkCustomUnit()
{
    const ValueMediator custom = get("custom");
    if (custom) expectUnit(custom.getValue("unit"), "the unit to build");
    if (custom) expectSkill(custom.getValue("link_skill/number"), "the unit to build");
    for (const char* item : {"energy", "feather", "link_skill/item"})
        expectReward(custom.getValue(item), "the unit to build");
    constexpr int64_t kMostParameters = 7; // the game knows no others
    for (const ValueMediator parameter : custom.getValue("parameters")) {
        const ValueMediator type = parameter.getValue("type");
        expect(type.asInteger() >= 1 && type.asInteger() <= kMostParameters, "the unit to build",
               "parameter " + type.asNumber());
    }
    for (const ValueMediator skill : custom.getValue("break_skills")) {
        expect(breakSkills_.contains(skill.getValue("number").asInteger()), "the unit to build",
               "break skill " + skill.getValue("number").asNumber());
        expectReward(skill.getValue("item"), "the unit to build");
    }
}

void Tables::checkSideMaps()
{
    for (const ValueMediator map : get("side_maps").getValue("maps")) {
        for (const ValueMediator shortcut : map.getValue("shortcuts"))
            expectStage(shortcut, "the side maps");
        expectReward(map.getValue("glitter/reward"), "the side maps");
    }
    for (const ValueMediator sheet : get("side_maps").getValue("sheets")) {
        for (const ValueMediator stage : sheet.getValue("stages"))
            expectStage(stage, "the sheets of the side maps");
        expectReward(sheet.getValue("reward"), "the sheets of the side maps");
    }
}

void Tables::checkPlayer(const std::string& name, ValueMediator player)
{
    if (const ValueMediator like = player.getValue("like"))
        expect(bool(get(kPlayers + like.asString())), name, "player " + like.asString());
    for (const ValueMediator unit : player.getValue("units"))
        expectUnit(unit.getValue("number"), name);
    for (const ValueMediator reward : player.getValue("give"))
        expectReward(reward, name);
}

bool Tables::expect(bool found, const std::string& where, const std::string& what)
{
    if (!found) problems_.push_back(where + ": there is no " + what);
    return found;
}

void Tables::expectEachOnce(ValueMediator list, const std::string& what, const char* key)
{
    for (const ValueMediator line : list) {
        const ValueMediator name = line.getValue(key);
        const std::string found = what + name.asString(name.asNumber());
        if (!named_.insert(found).second) problems_.push_back(found + " is there twice");
    }
}

const UnitKind* Tables::expectUnit(ValueMediator number, const std::string& where)
{
    const UnitKind* found = unit(number.asInteger());
    expect(found, where, "unit " + number.asNumber());
    return found;
}

void Tables::expectUnits(ValueMediator numbers, const std::string& where)
{
    for (const ValueMediator number : numbers)
        expectUnit(number, where);
}

void Tables::expectStage(ValueMediator id, const std::string& where)
{
    if (id) expect(stage(id.asInteger()), where, "stage " + id.asNumber());
}

void Tables::expectQuest(ValueMediator id, const std::string& where)
{
    if (id) expect(quest(id.asInteger()), where, "quest " + id.asNumber());
}

void Tables::expectLine(ValueMediator list, const char* what, ValueMediator id, const std::string& where,
                        const char* key)
{
    if (id) expect(bool(findById(list, id.asInteger(), key)), where, what + id.asNumber());
}

void Tables::expectHelp(ValueMediator id, const std::string& where)
{
    bool isThere = !id;
    for (const ValueMediator category : get("help").getValue("help_categories"))
        isThere = isThere || findById(category.getValue("helps"), id.asInteger());
    expect(isThere, where, "help " + id.asNumber());
}

const SkillKind* Tables::expectSkill(ValueMediator number, const std::string& where)
{
    if (!number) return nullptr;
    const auto found = skills_.find(number.asInteger());
    return expect(found != skills_.end(), where, "skill " + number.asNumber()) ? &found->second : nullptr;
}

std::optional<Reward> Tables::expectReward(ValueMediator entry, const std::string& where)
{
    if (!entry) return std::nullopt;
    std::optional<Reward> found = reward(entry);
    expect(found.has_value(), where, "reward " + entry.asString(copyOf(entry).serialize().value_or("")));
    return found;
}

void Tables::expectOnField(const char* list, ValueMediator id, const std::string& where)
{
    if (id)
        expect(bool(findById(get("field").getValue(list), id.asInteger())), where,
               id.asNumber() + " among the " + list);
}

} // namespace server
