// From the tables "skills" and "field". Their "rules" are the keys that the battle reads, as they stand.

#include "makers/World.h"

#include "Files.h"
#include "makers/BattleWords.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace content {

using server::Array;
using server::copyOf;
using server::Object;
using server::overlaid;
using server::SkillKind;
using server::Tables;
using server::ValueMediator;

namespace {

/// "{n}" in a text stands for the power, "{%}" for it in percent.
std::string withPower(std::string text, double power)
{
    for (const auto& [place, value] : {std::pair("{n}", power), std::pair("{%}", power * 100)})
        if (const size_t at = text.find(place); at != std::string::npos)
            text.replace(at, std::string_view(place).size(), (std::ostringstream() << value).str());
    return text;
}

/// Puts the power wherever a "$" stands for it.
void putPower(server::Json& json, double power)
{
    if (json.getString() == "$") json = power;
    if (json.isArray())
        for (server::Json& element : json.array())
            putPower(element, power);
    if (json.isObject())
        for (auto& [name, member] : json.object())
            putPower(member, power);
}

/// A line's "power" is that of level 1, and what each further level adds.
double powerAt(const SkillKind& skill, int level)
{
    constexpr double kPrecision = 1e6; // 0.3 and 0.05 make 0.35, not a little more
    const ValueMediator power = skill.line.getValue("power");
    return std::round((power.getValue(0).asDouble() + power.getValue(1).asDouble() * (level - 1)) *
                      kPrecision) /
           kPrecision;
}

Object describeGadget(const Tables& tables, ValueMediator line)
{
    const ValueMediator field = tables.get("field");
    Object gadget =
        overlaid(copyOf(field.getValue("every_gadget")).getObject(), copyOf(line.getValue("rules")));
    gadget["gadget_id"] = line.getValue("id").asInteger();
    for (const char* side : {"neutral_file_name", "friend_file_name", "enemy_file_name"})
        gadget[side] = line.getValue("picture").asString();
    for (server::Json& skill : gadget["skills"].array())
        skill = overlaid(copyOf(field.getValue("every_gadget_skill")).getObject(), skill);
    return gadget;
}

Object describeSkill(const Tables& tables, const SkillKind& skill, int level, int64_t id)
{
    const ValueMediator table = tables.get("skills");
    const double power = powerAt(skill, level);
    Object described = {{"battle_skill_id", id},
                        {"name", skill.line.getValue("name").asString()},
                        {"exponent", withPower(skill.line.getValue("text").asString(), power)},
                        {"icon_number", skill.line.getValue("icon").asInteger()}};
    const std::string firstDigit = std::to_string(skill.number).substr(0, 1);
    for (const ValueMediator rules :
         {table.getValue("every_skill"), table.getValue("by_first_digit").getMember(firstDigit),
          skill.line.getValue("rules")})
        described = overlaid(std::move(described), copyOf(rules));
    if (const ValueMediator places = skill.line.getValue("places")) {
        const ValueMediator gadget =
            server::findById(tables.get("field").getValue("gadgets"), places.getValue("gadget").asInteger());
        described["gadget_data"] =
            Array{overlaid(copyOf(places).getObject(),
                           Object{{"skill_id", id}, {"gadget", describeGadget(tables, gadget)}})};
    }
    server::Json whole = std::move(described);
    putPower(whole, power);
    return whole.getObject();
}

/// All levels have the keys and codes of the first.
std::vector<std::string> problemsOfRules(const Tables& tables)
{
    constexpr std::string_view kKeys[] = {"number", "name",  "text",   "icon",    "levels",
                                          "power",  "rules", "places", "imitates"};
    std::vector<std::string> problems;
    const auto add = [&](auto check, Object file, const std::string& where) {
        const std::vector<std::string> found = check(server::Json(file).serialize().value_or(""), where);
        problems.insert(problems.end(), found.begin(), found.end());
    };
    for (const ValueMediator gadget : tables.get("field").getValue("gadgets"))
        add(problemsOfGadget, describeGadget(tables, gadget),
            "field.json, gadget " + gadget.getValue("id").asNumber());
    for (const auto& [number, skill] : tables.skills()) {
        const std::string where = "skills.json, skill " + std::to_string(number);
        for (const std::string& key : skill.line.getKeys())
            if (std::ranges::count(kKeys, key) == 0) problems.push_back(where + ": no skill has " + key);
        add(problemsOfSkill, describeSkill(tables, skill, 1, skill.idAt(1)), where);
    }
    return problems;
}

void addSkills(const Tables& tables, std::vector<Product>& products)
{
    const char kName[] = "skill_%07lld.json";
    for (const auto& [number, skill] : tables.skills())
        for (int level = 1; level <= skill.levels; ++level)
            addFile(products, "skill", kName, skill.idAt(level),
                    describeSkill(tables, skill, level, skill.idAt(level)));
    // The lesson that is built into the game knows some skills by ids of its own.
    const ValueMediator copies = tables.get("skills").getValue("copies");
    for (const std::string& key : copies.getKeys()) {
        const int64_t id = server::numberOf(key).value_or(0);
        addFile(products, "skill", kName, id,
                describeSkill(tables, tables.skills().at(copies.getMember(key).asInteger()), 1, id));
    }
}

/// A circle around its enemy. The id also says what it does: 1 slows, 5 burns.
Object describeZone(ValueMediator line)
{
    constexpr int kCircle = 1, kOtherSide = 4;
    constexpr int kAsFactor = 1, kAsAmount = 2, kBurns = 5;
    const int64_t id = line.getValue("id").asInteger();
    return {
        {"area_skill_id", id},
        {"motif_id", id},
        {"icon_number", id},
        {"name", line.getValue("name").asString()},
        {"exponent", line.getValue("text").asString()},
        {"area_create_action_type", 0},
        {"attack_area", Object{{"area_type", kCircle},
                               {"area_type_w", line.getValue("radius").asInteger()},
                               {"target_side", kOtherSide}}},
        {"add_area_state_list",
         Array{Object{{"add_area_state_id", id},
                      {"add_area_state_turn", line.getValue("turns").asInteger(1)},
                      {"add_area_state_param", line.getValue("power").asInteger()},
                      {"add_area_state_calc_type", id == kBurns ? kAsAmount : kAsFactor}}}},
        {"area_active_effects", Array{Object{{"filename", line.getValue("effect").asString()}}}},
        {"area_create_effects", Array{Object{{"filename", line.getValue("picture").asString()}}}},
    };
}

/// What the numbers of a break skill count, by its line's "counts".
struct Measure {
    const char* name;
    int resistType;
    const char* unit;
};
constexpr Measure kMeasures[] = {{"", 1, "%"}, {"turns", 2, "ターン"}, {"uses", 3, "回"}};

const Measure& measureOf(const server::BreakSkillKind& skill)
{
    const std::string name = skill.line.getValue("counts").asString();
    const auto found = std::ranges::find(kMeasures, name, &Measure::name);
    if (found == std::end(kMeasures)) fail("field.json: no break skill counts " + name);
    return *found;
}

/// Level 0 isn't learnt yet and tells what level 1 will do. A hundred percent or turns are proof against the
/// zone.
Object describeBreakSkill(const server::BreakSkillKind& skill, int level, int64_t id)
{
    constexpr int64_t kAnyZone = 8, kAll = 100;
    const int64_t zone = skill.line.getValue("zone").asInteger(kAnyZone);
    const int64_t resists = skill.line.getValue("resists").getValue(std::max(level, 1) - 1).asInteger();
    const Measure& measure = measureOf(skill);
    std::string text = withPower(skill.line.getValue("text").asString(), static_cast<double>(resists));
    if (const size_t endless = text.find("100ターン"); endless != std::string::npos)
        text.replace(endless, 3, "∞"); // as the menus write it
    return {
        {"anti_area_skill_id", id},
        {"level", level},
        {"motif_id", zone},
        {"icon_number", zone},
        {"name", skill.line.getValue("name").asString()},
        {"exponent", text},
        {"invalid_state", level > 0 && resists == kAll},
        {"resist_type", measure.resistType},
        {"resist_state_param", resists},
        {"resist_state_param_exp", measure.unit},
    };
}

void addFinishes(const Tables& tables, std::vector<Product>& products)
{
    const ValueMediator kinds = tables.get("kinds");
    const ValueMediator finishes = kinds.getValue("finishes");
    for (const std::string& element : finishes.getKeys())
        addFile(products, "skill", "direction_%07lld.json",
                kinds.getValue("elements").getMember(element).asInteger(),
                {{"finish_direction", Object{{"directions", copyOf(finishes.getMember(element))}}}});
}

} // namespace

void addBattleFiles(const Tables& tables, std::vector<Product>& products)
{
    failOver(problemsOfRules(tables), "the battle would pass over some rules:");
    addSkills(tables, products);
    addFinishes(tables, products);
    for (const ValueMediator line : tables.get("field").getValue("gadgets"))
        addFile(products, "skill", "zyn_item_%06lld.json", line.getValue("id").asInteger(),
                describeGadget(tables, line));
    for (const ValueMediator line : tables.get("field").getValue("zones"))
        addFile(products, "area_skill", "area_skill_%lld.json", line.getValue("id").asInteger(),
                describeZone(line));
    for (const auto& [number, skill] : tables.breakSkills())
        for (int level = 0; level <= skill.levels; ++level) {
            const int64_t id = number * SkillKind::kIdsPerKind + level;
            addFile(products, "anti_area_skill", "anti_area_skill_%lld.json", id,
                    describeBreakSkill(skill, level, id));
        }
}

} // namespace content
