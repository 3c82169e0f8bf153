// Items, skills and units.

#include "server/data/Tables.h"

#include <algorithm>

namespace server {

namespace {

/// An animal's share of what its rarity gives, in percent.
int share(ValueMediator rarity, ValueMediator animal, const char* name)
{
    return whole(rarity.getValue(name)) * whole(animal.getValue(name), 100) / 100;
}

/// A unit's own line goes before what its animal or rarity says.
ValueMediator ownOr(const UnitKind& kind, ValueMediator others, const char* name)
{
    const ValueMediator own = kind.line.getValue(name);
    return own ? own : others.getValue(name);
}

void takeNumbers(UnitKind& kind, ValueMediator animal, ValueMediator rarity, ValueMediator body)
{
    kind.hitPoint = share(rarity, animal, "hit_point");
    kind.attack = share(rarity, animal, "attack");
    kind.reach = whole(animal.getValue("reach"));
    kind.tapActionRange = whole(animal.getValue("tap_action_range"));
    kind.size = whole(body.getValue("size"));
    kind.weight = whole(body.getValue("weight"));
    kind.velocity = whole(body.getValue("velocity"));
    kind.cost = whole(rarity.getValue("cost"));
    kind.maxLevel = kind.isFood ? 1 : whole(rarity.getValue("max_level"));
    kind.limitBreaks = kind.isFood || kind.onlySupport ? 0 : whole(ownOr(kind, rarity, "limit_breaks"));
    kind.capacity = whole(ownOr(kind, rarity, "capacity"));
    kind.price = whole(ownOr(kind, rarity, "price"));
    kind.saleRings = kind.isFood ? 0 : whole(rarity.getValue("sale_rings"));
    kind.foodExp = whole(ownOr(kind, rarity, "exp"));
    kind.foodCommandExp = whole(rarity.getValue("command_exp"));
    kind.foodRanks = whole(kind.line.getValue("ranks"));
}

} // namespace

int SkillKind::idAt(int level) const
{
    return number * kIdsPerKind + std::clamp(level, 1, std::max(levels, 1));
}

void Tables::readItems()
{
    const ValueMediator table = get("items");
    for (const ValueMediator line : table.getValue("items")) {
        const std::string word = line.getValue("type").asString();
        const ValueMediator type = table.getValue("types").getMember(word);
        if (!expect(bool(type), "items", "type " + word)) continue;
        items_.push_back({.word = word,
                          .type = type.getValue("content_type").asString(),
                          .id = line.getValue("id").asInteger(),
                          .name = line.getValue("name").asString(),
                          .most = type.getValue("most").asInteger(),
                          .line = line});
    }
}

void Tables::readSkills()
{
    for (const ValueMediator line : get("skills").getValue("skills")) {
        const int number = whole(line.getValue("number"));
        if (!skills_.insert({number, {number, whole(line.getValue("levels"), 1), line}}).second)
            problems_.push_back("two skills have the number " + std::to_string(number));
        expectOnField("gadgets", line.getValue("places/gadget"), "skill " + std::to_string(number));
    }
    for (const ValueMediator copied : get("skills").getValue("copies").getValues())
        expectSkill(copied, "the copies of skills");
    for (const ValueMediator line : get("field").getValue("break_skills")) {
        const int number = whole(line.getValue("number"));
        breakSkills_[number] = {number, static_cast<int>(line.getValue("resists").getLength()), line};
        // One without a zone is good against any.
        expectOnField("zones", line.getValue("zone"), "break skill " + std::to_string(number));
    }
}

void Tables::readUnits()
{
    const ValueMediator kinds = get("kinds");
    for (const ValueMediator line : get("units").getValue("units")) {
        UnitKind kind = {.number = whole(line.getValue("number")),
                         .name = line.getValue("name").asString(),
                         .element = line.getValue("element").asString(),
                         .rarity = whole(line.getValue("rarity")),
                         .isFood = line.getValue("role").asString() == "food",
                         .onlySupport = line.getValue("only_support").asBoolean(),
                         .hasSpecialSlot = line.getValue("special_slot").asBoolean(),
                         .line = line};
        const std::string where = "unit " + std::to_string(kind.number);
        const ValueMediator animal = kinds.getValue("animals").getMember(line.getValue("animal").asString());
        const ValueMediator rarity = kinds.getValue("rarities").getValue(kind.rarity - 1);
        const ValueMediator body = kinds.getValue("bodies").getMember(animal.getValue("body").asString());
        kind.elementNumber = whole(kinds.getValue("elements").getMember(kind.element));
        kind.group = animal.getValue("group").asString();
        kind.chapter = whole(line.getValue("chapter"), whole(animal.getValue("chapter"), 1));
        if (!expect(animal && rarity && body && kind.elementNumber, where,
                    "such animal, body, rarity or element"))
            continue;
        takeNumbers(kind, animal, rarity, body);
        if (!kind.isFood) giveSkills(kind, animal, rarity);
        if (!units_.insert({kind.number, kind}).second) problems_.push_back(where + " is there twice");
    }
}

void Tables::giveSkills(UnitKind& kind, ValueMediator animal, ValueMediator rarity)
{
    const std::string where = "unit " + std::to_string(kind.number);
    const auto ofElement = [&](const char* list) {
        return expectSkill(get("kinds").getValue(list).getMember(kind.element), where);
    };
    kind.ability = expectSkill(ownOr(kind, animal, "ability"), where);
    if (kind.onlySupport) return;
    kind.command = expectSkill(ownOr(kind, animal, "command"), where);
    kind.enemySkill = expectSkill(kind.line.getValue("enemy_skill"), where);
    kind.leaderSkill = ofElement("leader_skills");
    if (rarity.getValue("links").asBoolean()) kind.linkSkill = ofElement("link_skills");
    if (rarity.getValue("finishes").asBoolean()) kind.finish = kind.elementNumber;
    for (const ValueMediator number : ownOr(kind, rarity, "break_skills")) {
        const auto found = breakSkills_.find(number.asInteger());
        if (expect(found != breakSkills_.end(), where, "break skill " + number.asNumber()))
            kind.breakSkills.push_back(&found->second);
    }
}

} // namespace server
