// A unit as the game reads it. Every answer that carries one takes it from here.

#include "server/rules/Units.h"

#include "server/data/Descriptions.h"

#include <algorithm>

namespace server {

using namespace UnitRules;

namespace {

enum SpecialSlotStatus { kNone, kLocked, kOpen };

/// What a defeated friend comes back with, in percent of its hit points.
constexpr int kRevivalPercent = 100;

const char* openedByNextBreak(const Unit& unit)
{
    if (unit.limitBreaks >= std::min(unit.kind->limitBreaks, kLastSlot)) return "";
    return unit.limitBreaks == 0 ? "enabled_support_skill" : "open_slot";
}

Object growthOf(const Unit& unit)
{
    const int level = unit.level();
    return {
        {"level", level},
        {"max_level", unit.lastLevel()},
        {"exp", unit.exp},
        {"current_level_start_exp", expOfLevel(level)},
        // The game knows the last level by the two being equal.
        {"level_up_need_exp", expOfLevel(std::min(level + 1, unit.lastLevel()))},
        {"rank", unit.rank},
        {"limit_break_count", unit.limitBreaks},
        {"limit_break_max_count", unit.kind->limitBreaks},
        {"limit_break_bonus", openedByNextBreak(unit)},
        {"increase_exp", unit.foodExp()},
        {"has_rank_up_effect", unit.kind->foodRanks > 0},
        {"disposal_money", unit.price()},
        {"disposal_ring", unit.kind->saleRings},
    };
}

Object bodyOf(const Unit& unit)
{
    const UnitKind& kind = *unit.kind;
    return {
        {"hit_point", unit.hitPoint()},
        {"attack", unit.attack()},
        {"inherited_hit_point", unit.hitPoint()},
        {"inherited_attack", unit.attack()},
        {"defense", 0},
        {"reach", kind.reach + unit.extra.reach},
        {"real_reach", kind.reach + unit.extra.reach},
        {"tap_action_range", kind.tapActionRange + unit.extra.tapActionRange},
        {"size", kind.size + unit.extra.size},
        {"weight", kind.weight + unit.extra.weight},
        {"initial_velocity", kind.velocity + unit.extra.velocity},
        {"cost", unit.cost()},
        {"finish_direction_id", kind.finish},

        {"life_point", unit.allLifePoints()},
        {"current_life_point", unit.lifePoints()},
        {"recover_hit_point_amount", kRevivalPercent},
        {"recover_life_point_money", kMoneyPerLifePoint},
        {"full_recover_life_point_money", unit.spentLifePoints * kMoneyPerLifePoint},
    };
}

Object skillLevelsOf(const Unit& unit)
{
    const int level = unit.commandLevel();
    return {
        {"command_skill_level", level},
        {"command_skill_exp", unit.commandExp},
        {"current_command_skill_level_start_exp", commandExpOfLevel(level)},
        {"command_skill_level_up_need_exp", commandExpOfLevel(std::min(level + 1, unit.lastCommandLevel()))},
        {"support_skill_level", unit.kind->ability ? std::min(unit.rank, unit.kind->ability->levels) : 0},
    };
}

Object skillsOf(const Unit& unit)
{
    const UnitKind& kind = *unit.kind;
    Object skills = {{"skill_info", skillLevelsOf(unit)}};
    if (kind.command) skills["command_skill"] = describe(*kind.command, unit.commandLevel());
    if (unit.leaderSkill()) skills["leader_skill"] = describe(*unit.leaderSkill(), 1);
    if (unit.linkSkill()) skills["link_skill"] = describe(*unit.linkSkill(), unit.rank);
    if (kind.ability)
        skills["support_skill"] =
            overlaid(describe(*kind.ability, unit.rank), Object{{"enabled", unit.hasAbility()}});
    // The battle takes abilities from this list alone.
    if (unit.hasAbility()) skills["support_skills"] = Array{skills["support_skill"]};
    for (size_t i = 0; i < std::min(kind.breakSkills.size(), unit.breakSkillLevels.size()); ++i)
        skills["anti_area_skill_id_" + std::to_string(i + 1)] =
            kind.breakSkills[i]->number * SkillKind::kIdsPerKind + unit.breakSkillLevels[i];
    for (size_t i = 0; i < unit.extra.breakSkillIds.size(); ++i)
        if (const int id = unit.extra.breakSkillIds[i]; id > 0)
            skills["anti_area_skill_id_" + std::to_string(i + 1)] = id;
    return skills;
}

/// The ordinary ones: the first limit break opens the ability, and the last slot isn't one of them.
int slotsAfter(int limitBreaks)
{
    return std::clamp(limitBreaks - 1, 0, kLastSlot - 1);
}

Object slotsOf(const Unit& unit)
{
    const UnitKind& kind = *unit.kind;
    Object slots = {
        {"charm", unit.capacity()},
        {"remaining_charm", unit.capacity() - unit.abilityCost()},
        {"support_limit", slotsAfter(unit.limitBreaks) + unit.isSpecialSlotOpen()},
        {"max_support_limit", slotsAfter(kind.limitBreaks) + kind.hasSpecialSlot},
        {"special_ability_slot_status", int{unit.isSpecialSlotOpen() ? kOpen
                                            : kind.hasSpecialSlot    ? kLocked
                                                                     : kNone}},
        {"is_variable_changed", unit.hasVariableSlots},
        {"is_assist_ability_slot_changed", unit.hasAssistSlot},
    };
    int allLevels = 0;
    for (int slot = 1; slot <= kLastSlot; ++slot) {
        if (!unit.hasSlot(slot)) continue;
        const int level = unit.slotLevels[slot];
        allLevels += level;
        slots["ability_slot_" + std::to_string(slot)] =
            Object{{"current_level", level},
                   {"inheritance_rate", inheritanceRate(level)},
                   {"user_card_id", 0},
                   {"special", slot == kLastSlot && kind.hasSpecialSlot}};
    }
    slots["ability_slot_total_level"] = allLevels;
    return slots;
}

/// All that a result compares.
Object measuresOf(const Unit& unit)
{
    Object measures = {
        {"hit_point_with_bonus", unit.hitPoint()},
        {"attack_with_bonus", unit.attack()},
        {"charm", unit.capacity()},
        {"life_point", unit.allLifePoints()},
        {"reach", unit.kind->reach + unit.extra.reach},
        {"tap_action_range", unit.kind->tapActionRange + unit.extra.tapActionRange},
        {"link_skill_level", unit.linkSkill() ? std::min(unit.rank, unit.linkSkill()->levels) : 0},
    };
    measures.merge(skillLevelsOf(unit));
    Object growth = growthOf(unit);
    for (const char* name : {"level", "rank", "exp", "level_up_need_exp", "current_level_start_exp"})
        measures[name] = growth[name];
    return measures;
}

} // namespace

Object describe(const SkillKind& skill, int level)
{
    // Without a "description" the game takes the one from the level's file.
    const ValueMediator rules = skill.line.getValue("rules");
    const int id = skill.idAt(level);
    return {
        {"skill_id", id},
        {"level", id % SkillKind::kIdsPerKind},
        {"enabled", true},
        {"name", skill.line.getValue("name").asString()},
        {"icon_number", whole(skill.line.getValue("icon"))},
        {"cost", whole(rules.getValue("cost"))},
        {"movement_kind", whole(rules.getValue("movement_type"))},
        {"action_kind", whole(rules.getValue("action_type"))},
        {"effect_kind", whole(rules.getValue("effect_type"))},
    };
}

Object describe(const Unit& unit)
{
    Object described = describe(*unit.kind);
    for (const auto part : {growthOf, bodyOf, skillsOf, slotsOf})
        described.merge(part(unit));
    described["user_card_id"] = unit.id;
    described["updated_day"] = unit.updatedAt;
    described["event_point_card_type"] = unit.eventMark;
    // The lists sort by it; ids grow in the order in which units came.
    described["available_day"] = unit.id;
    return described;
}

Object asLeader(Object described)
{
    described.erase("link_skill");
    return described;
}

Object describeChanges(const Unit& before, const Unit& after)
{
    Object changes = measuresOf(before), now = measuresOf(after);
    for (auto& [name, value] : changes)
        value = Array{value, now[name]};
    return changes;
}

} // namespace server
