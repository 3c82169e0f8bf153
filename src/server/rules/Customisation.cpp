#include "server/rules/Customisation.h"

#include <algorithm>

namespace server {

namespace {

const StoreTables
    tables("customisation",
           {
               "CREATE TABLE custom_parameters (unit INTEGER, parameter INTEGER, steps INTEGER NOT NULL,"
               " limit_breaks INTEGER NOT NULL, PRIMARY KEY (unit, parameter))",
               "CREATE TABLE custom_skills (unit INTEGER PRIMARY KEY, link_skill INTEGER NOT NULL,"
               " break_skill_1 INTEGER NOT NULL, break_skill_2 INTEGER NOT NULL)",
           });

/// A unit gets heavier by one for so many steps; each makes it slower.
constexpr int kStepsPerWeight = 5;

template <class Kinds>
const typename Kinds::mapped_type* find(const Kinds& kinds, int number)
{
    const auto found = kinds.find(number);
    return found == kinds.end() ? nullptr : &found->second;
}

} // namespace

bool isCustom(const Tables& tables, const UnitKind& kind)
{
    return kind.number == tables.get("custom").getValue("unit").asInteger();
}

Customisation loadCustomisation(Account& account, const Unit& unit)
{
    Customisation made;
    Rows steps = account.store.rows("SELECT * FROM custom_parameters WHERE unit = ?", unit.id);
    while (steps.next()) {
        const int64_t parameter = steps.number("parameter");
        if (parameter < Customisation::kAttack || parameter >= Customisation::kEnd) continue;
        made.parameters[static_cast<size_t>(parameter)] = {static_cast<int>(steps.number("steps")),
                                                           static_cast<int>(steps.number("limit_breaks"))};
    }
    Rows skills = account.store.rows("SELECT * FROM custom_skills WHERE unit = ?", unit.id);
    if (skills.next()) {
        made.linkSkill = static_cast<int>(skills.number("link_skill"));
        made.breakSkills = {static_cast<int>(skills.number("break_skill_1")),
                            static_cast<int>(skills.number("break_skill_2"))};
    }
    return made;
}

void saveCustomisation(Account& account, const Unit& unit, const Customisation& made)
{
    for (int parameter = Customisation::kAttack; parameter < Customisation::kEnd; ++parameter) {
        const Customisation::Growth& growth = made.parameters[static_cast<size_t>(parameter)];
        account.store.run("INSERT OR REPLACE INTO custom_parameters VALUES (?, ?, ?, ?)", unit.id, parameter,
                          growth.steps, growth.limitBreaks);
    }
    account.store.run("INSERT OR REPLACE INTO custom_skills VALUES (?, ?, ?, ?)", unit.id, made.linkSkill,
                      made.breakSkills[0], made.breakSkills[1]);
}

ValueMediator parameterLine(const Tables& tables, int64_t parameter)
{
    for (const ValueMediator line : tables.get("custom").getValue("parameters"))
        if (line.getValue("type").asInteger() == parameter) return line;
    return {};
}

int mostSteps(ValueMediator parameterLine, int limitBreaks)
{
    return whole(parameterLine.getValue("steps")) + limitBreaks * whole(parameterLine.getValue("more"));
}

Unit::Extra extraOf(const Tables& tables, const Customisation& made)
{
    const auto gain = [&](Customisation::Parameter parameter) {
        return made.parameters[parameter].steps * whole(parameterLine(tables, parameter).getValue("gain"));
    };
    const int heavier = gain(Customisation::kWeight);
    Unit::Extra extra = {.attack = gain(Customisation::kAttack),
                         .hitPoint = gain(Customisation::kHitPoint),
                         .capacity = gain(Customisation::kCapacity),
                         .reach = gain(Customisation::kReach),
                         .tapActionRange = gain(Customisation::kTapActionRange),
                         .weight = std::max(heavier, 0) / kStepsPerWeight,
                         .velocity = -heavier,
                         .size = gain(Customisation::kSize),
                         .linkSkill = find(tables.skills(), made.linkSkill)};
    const ValueMediator levels = tables.get("custom").getValue("break_skill_levels");
    for (size_t place = 0; place < made.breakSkills.size(); ++place)
        if (const BreakSkillKind* skill = find(tables.breakSkills(), made.breakSkills[place]))
            extra.breakSkillIds[place] =
                skill->number * SkillKind::kIdsPerKind + whole(levels.getValue(place));
    return extra;
}

} // namespace server
