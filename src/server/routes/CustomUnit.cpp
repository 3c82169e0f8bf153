// The unit that the point event lends: its player spends energy on what it can do.

#include "server/api/Route.h"
#include "server/rules/Customisation.h"
#include "server/rules/Gifts.h"
#include "server/rules/Rewards.h"
#include "server/rules/Teams.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <vector>

namespace server {

namespace {

/// The game shows the message of this code, and leaves the screen.
constexpr int kRefused = 15002;

/// What the game is told of a skill.
enum SkillStatus { kNotOwned, kOwned, kEquipped, kEquippedSecond };

/// The player's unit with all that has been made of it.
struct Lent {
    Unit unit;
    Customisation made;
};

std::optional<Lent> findLent(Call& call)
{
    const std::optional<Unit> unit = findUnit(call, call.tables.get("custom").getValue("unit").asInteger());
    if (!unit) return std::nullopt;
    return Lent{*unit, loadCustomisation(call, *unit)};
}

/// Its event has sent it to the gift box, unless that was over before.
Answer noSuchUnit(Call& call)
{
    const int64_t unit = call.tables.get("custom").getValue("unit").asInteger();
    const bool isWaiting = std::ranges::any_of(loadGifts(call), [&](const Gift& gift) {
        return gift.reward.type == ContentType::kUnit && gift.reward.id == unit;
    });
    return fail(kRefused,
                isWaiting ? "くみ立てる ユニットは\nメッセージBOXで まっています。\n先に うけとってください。"
                          : "カスタムできる ユニットが いません。");
}

ValueMediator table(Call& call, const char* key)
{
    return call.tables.get("custom").getValue(key);
}

/// So many of an item that the table names.
Reward some(Call& call, const char* key, int64_t quantity)
{
    Reward item = call.tables.reward(table(call, key)).value_or(Reward());
    item.quantity = quantity;
    return item;
}

bool owns(Call& call, ValueMediator skillLine)
{
    const std::optional<Reward> item = call.tables.reward(skillLine.getValue("item"));
    return item && owned(call, *item) > 0;
}

bool isWeightOrSize(int64_t parameter)
{
    return parameter == Customisation::kWeight || parameter == Customisation::kSize;
}

/// What the unit's highest value is compared with.
int64_t valueOf(const Unit& unit, int64_t parameter)
{
    switch (parameter) {
    case Customisation::kAttack: return unit.attack();
    case Customisation::kHitPoint: return unit.hitPoint();
    case Customisation::kCapacity: return unit.capacity();
    case Customisation::kReach: return unit.kind->reach + unit.extra.reach;
    case Customisation::kTapActionRange: return unit.kind->tapActionRange + unit.extra.tapActionRange;
    default: return 0;
    }
}

/// Also those that quests have for themselves.
std::vector<Team> allTeams(Call& call)
{
    std::vector<Team> teams = loadTeams(call);
    for (const Stage& stage : call.tables.stages())
        std::ranges::move(loadTeams(call, stage), std::back_inserter(teams));
    return teams;
}

/// A cleared floor of a tower keeps its team as it was.
bool isHeldByTower(Call& call, const Unit& unit)
{
    return std::ranges::any_of(allTeams(call), [&](const Team& team) {
        return team.isLocked && std::ranges::find(team.members, unit.id, &Member::unit) != team.members.end();
    });
}

// --- What the game reads

Object describeParameter(Call& call, const Lent& lent, ValueMediator line)
{
    const int64_t type = line.getValue("type").asInteger();
    const Customisation::Growth& growth = lent.made.parameters[static_cast<size_t>(type)];
    const bool goesBothWays = isWeightOrSize(type);
    const int most = mostSteps(line, growth.limitBreaks);
    // Of what goes both ways the first cost counts for every step.
    const int described = goesBothWays ? 1 : mostSteps(line, whole(line.getValue("limit_breaks")));
    const bool canBreak = growth.limitBreaks < whole(line.getValue("limit_breaks"));
    return {
        {"type", type},
        {"growth_values", Array(static_cast<size_t>(described), whole(line.getValue("gain")))},
        {"costs", Array(static_cast<size_t>(described), table(call, "cost").asInteger())},
        // The game counts the weight's steps from the lightest.
        {"growth_count", growth.steps + (type == Customisation::kWeight ? Customisation::kWidestStep : 0)},
        {"growth_count_max", goesBothWays ? Customisation::kWidestStep : most},
        {"next_limit_break_amounts", canBreak ? whole(line.getValue("more")) : 0},
        {"limit_break_count", growth.limitBreaks},
        {"status_limit", line.getValue("highest").asInteger()}};
}

Array describeBreakSkills(Call& call, const Customisation& made)
{
    Array skills;
    for (const ValueMediator line : table(call, "break_skills")) {
        const int number = whole(line.getValue("number"));
        const int status = number == made.breakSkills[0]   ? kEquipped
                           : number == made.breakSkills[1] ? kEquippedSecond
                           : owns(call, line)              ? kOwned
                                                           : kNotOwned;
        skills.push_back(Object{{"id", number * SkillKind::kIdsPerKind + 1}, {"status", status}});
    }
    return skills;
}

Answer describeAll(Call& call)
{
    const std::optional<Lent> lent = findLent(call);
    if (!lent) return noSuchUnit(call);
    const auto& [unit, made] = *lent;

    Array parameters, leaderSkills, linkSkills;
    for (const ValueMediator line : table(call, "parameters"))
        parameters.push_back(describeParameter(call, *lent, line));
    if (unit.kind->leaderSkill)
        leaderSkills.push_back(Object{{"info", describe(*unit.kind->leaderSkill, 1)},
                                      {"status", int{made.linkSkill ? kOwned : kEquipped}},
                                      {"cost", 0}});
    const ValueMediator link = table(call, "link_skill");
    const auto linkKind = call.tables.skills().find(link.getValue("number").asInteger());
    if (linkKind != call.tables.skills().end())
        linkSkills.push_back(Object{{"info", describe(linkKind->second, unit.rank)},
                                    {"status", int{made.linkSkill     ? kEquipped
                                                   : owns(call, link) ? kOwned
                                                                      : kNotOwned}},
                                    {"cost", link.getValue("cost").asInteger()}});

    return Object{{"disable_initialize_status", int{isHeldByTower(call, unit)}},
                  {"limit_break_item_count", owned(call, some(call, "feather", 1))},
                  {"customize_card_info", describe(unit)},
                  {"energy", owned(call, some(call, "energy", 1))},
                  {"parameters", std::move(parameters)},
                  {"leader_skill", std::move(leaderSkills)},
                  {"link_skill", std::move(linkSkills)},
                  {"anti_area_skill", describeBreakSkills(call, made)},
                  {"anti_area_skill_cost", table(call, "break_skill_cost").asInteger()},
                  {"anti_area_skill_slot_levels", copyOf(table(call, "break_skill_levels"))}};
}

// --- Building

/// What the changes of a request cost together.
struct Price {
    int64_t energy = 0;
    int64_t feathers = 0;
};

/// False for what the game doesn't offer.
bool growParameter(Call& call, Lent& lent, ValueMediator wanted, Price& price)
{
    const int64_t type = wanted.getValue("type").asInteger();
    const ValueMediator line = parameterLine(call.tables, type);
    if (!line) return false;
    Customisation::Growth& growth = lent.made.parameters[static_cast<size_t>(type)];
    const int64_t steps = wanted.getValue("growth_count").asInteger();
    const int64_t breaks = wanted.getValue("limit_break_count").asInteger();
    constexpr int64_t kMostAtOnce = 1000;
    if (steps < -kMostAtOnce || steps > kMostAtOnce || breaks < 0 || breaks > 1) return false;

    const int64_t after = growth.steps + steps;
    if (isWeightOrSize(type)) {
        if (std::abs(after) > Customisation::kWidestStep || breaks > 0) return false;
    } else {
        const int most = mostSteps(line, growth.limitBreaks);
        const int64_t gained = (steps - 1) * line.getValue("gain").asInteger();
        const int64_t highest = line.getValue("highest").asInteger();
        if (steps < 0 || after > most) return false;
        // The last step may reach the highest value, but none may begin there.
        if (steps > 0 && valueOf(lent.unit, type) + gained >= highest) return false;
        if (breaks > 0 && (growth.steps < most || growth.limitBreaks >= whole(line.getValue("limit_breaks"))))
            return false;
    }
    growth.steps = static_cast<int>(after);
    growth.limitBreaks += static_cast<int>(breaks);
    price.energy += std::abs(steps) * table(call, "cost").asInteger();
    price.feathers += breaks;
    lent.unit.extra = extraOf(call.tables, lent.made); // the request may name the parameter again
    return true;
}

bool takeLinkSkill(Call& call, Lent& lent, int64_t id, Price& price)
{
    const ValueMediator line = table(call, "link_skill");
    const int number = whole(line.getValue("number"));
    if (id / SkillKind::kIdsPerKind != number || lent.made.linkSkill || !owns(call, line)) return false;
    lent.made.linkSkill = number;
    price.energy += line.getValue("cost").asInteger();
    return true;
}

bool takeBreakSkill(Call& call, Lent& lent, size_t place, int64_t id, Price& price)
{
    for (const ValueMediator line : table(call, "break_skills")) {
        const int number = whole(line.getValue("number"));
        if (number != id / SkillKind::kIdsPerKind) continue;
        if (!owns(call, line)) return false;
        if (lent.made.breakSkills[place] != number)
            price.energy += table(call, "break_skill_cost").asInteger();
        lent.made.breakSkills[place] = number;
        return true;
    }
    return false;
}

bool change(Call& call, Lent& lent, ValueMediator wanted, Price& price)
{
    for (const ValueMediator parameter : wanted.getValue("growth_parameters"))
        if (!growParameter(call, lent, parameter, price)) return false;
    const int64_t link = wanted.getValue("link_skill_id").asInteger();
    if (link > 0 && !takeLinkSkill(call, lent, link, price)) return false;
    std::array<int, UnitRules::kBreakSkills>& skills = lent.made.breakSkills;
    for (size_t place = 0; place < skills.size(); ++place) {
        const std::string key = "anti_area_skill_id_" + std::to_string(place + 1);
        const int64_t id = wanted.getValue(key).asInteger();
        if (id > 0 && !takeBreakSkill(call, lent, place, id, price)) return false;
    }
    return skills[0] == 0 || skills[0] != skills[1];
}

Answer customise(Call& call)
{
    std::optional<Lent> lent = findLent(call);
    if (!lent) return noSuchUnit(call);
    Price price;
    if (!change(call, *lent, call.body.getValue("custom_info"), price)) return badRequest();
    if (!take(call, some(call, "energy", price.energy)) || !take(call, some(call, "feather", price.feathers)))
        return fail(kRefused, "エネルギーか 聖なる羽根が たりません。");
    saveCustomisation(call, lent->unit, lent->made);
    saveUnit(call, lent->unit); // the game asks for units that have changed
    return describeAll(call);
}

/// What it has learnt to carry may be too much for it now.
void takeAbilitiesOff(Call& call, const Unit& unit)
{
    for (Team& team : allTeams(call))
        for (Member& member : team.members)
            if (member.unit == unit.id) {
                member = {.unit = unit.id};
                saveTeam(call, team);
            }
}

/// Gives back what the five numbers have cost; weight, size and skills stay.
Answer reset(Call& call)
{
    std::optional<Lent> lent = findLent(call);
    if (!lent) return noSuchUnit(call);
    if (isHeldByTower(call, lent->unit))
        return fail(kRefused, "タワーの チームに いる あいだは くみなおせません。");
    Price spent;
    for (int64_t type = Customisation::kAttack; type <= Customisation::kTapActionRange; ++type) {
        Customisation::Growth& growth = lent->made.parameters[static_cast<size_t>(type)];
        spent.energy += growth.steps * table(call, "cost").asInteger();
        spent.feathers += growth.limitBreaks;
        growth = {};
    }
    give(call, some(call, "energy", spent.energy));
    give(call, some(call, "feather", spent.feathers));
    takeAbilitiesOff(call, lent->unit);
    saveCustomisation(call, lent->unit, lent->made);
    saveUnit(call, lent->unit);
    return describeAll(call);
}

const Routes routes = {
    {"GET", "/user_custom_card", describeAll},
    {"PUT", "/user_custom_card", customise},
    {"PUT", "/user_custom_card/reset", reset},
};

} // namespace

} // namespace server
