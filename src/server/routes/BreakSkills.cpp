// Amulets teach a unit its break skills, and raise them.

#include "server/api/Route.h"
#include "server/rules/Deeds.h"
#include "server/rules/Materials.h"
#include "server/rules/Rewards.h"
#include "server/rules/Visits.h"

#include <algorithm>

namespace server {

namespace {

enum Refused { kNoSuchSkill = 16201, kTooHigh, kTooFewAmulets };

constexpr int kAmuletsPerLevel = 2;

Reward priceOf(int64_t levels)
{
    return {ContentType::kAmulet, 1, kAmuletsPerLevel * levels};
}

/// One of the skills that a unit can learn.
struct Skill {
    const BreakSkillKind& kind;
    int& level;

    int idAt(int atLevel) const { return kind.number * SkillKind::kIdsPerKind + atLevel; }
};

std::vector<Skill> skillsOf(Unit& unit)
{
    std::vector<Skill> skills;
    for (size_t i = 0; i < std::min(unit.kind->breakSkills.size(), unit.breakSkillLevels.size()); ++i)
        skills.push_back({*unit.kind->breakSkills[i], unit.breakSkillLevels[i]});
    return skills;
}

/// By the id of any of its levels.
std::optional<Skill> findSkill(std::optional<Unit>& unit, int64_t id)
{
    if (!unit) return std::nullopt;
    for (const Skill& skill : skillsOf(*unit))
        if (skill.kind.number == id / SkillKind::kIdsPerKind) return skill;
    return std::nullopt;
}

/// Which of the units can learn or raise a skill now.
Answer whoCanGrow(Call& call)
{
    const ValueMediator ids = call.body.getValue("user_card_ids");
    if (static_cast<int64_t>(ids.getLength()) > std::max(countUnits(call), call.player.unitCapacity))
        return badRequest();
    const Reward price = priceOf(1);
    const bool hasAmulets = owned(call, price) >= price.quantity;
    Array units;
    for (const ValueMediator id : ids) {
        std::optional<Unit> unit = loadUnit(call, id.asInteger());
        if (!unit) continue;
        const bool hasLevels = std::ranges::any_of(
            skillsOf(*unit), [](const Skill& skill) { return skill.level < skill.kind.levels; });
        units.push_back(
            Object{{"user_card_id", unit->id}, {"can_grow_anti_area_skill", hasLevels && hasAmulets}});
    }
    return {200, std::move(units)};
}

/// The next levels, each with its price.
Array describeSteps(Call& call, const Skill& skill, int levels)
{
    const Reward price = priceOf(1);
    const ItemKind& amulet = *call.tables.item(price.type, price.id);
    const Object material = {{"anti_area_skill_grow_item_id", amulet.id},
                             {"material_name", amulet.name},
                             {"quantity", price.quantity},
                             {"user_quantity", owned(call, price)},
                             {"exchangeable", isExchangeable(call, amulet)}};
    Array steps;
    for (int level = skill.level + 1; level <= skill.level + levels; ++level)
        steps.push_back(Object{{"anti_area_skill_id", skill.idAt(level)}, {"materials", Array{material}}});
    return steps;
}

Answer steps(Call& call)
{
    std::optional<Unit> unit = loadUnit(call, call.option("user_card_id"));
    const std::optional<Skill> skill = findSkill(unit, call.option("anti_area_skill_id"));
    if (!skill) return fail(kNoSuchSkill, "ブレイクスキルが 見つかりません。");
    return Object{{"anti_area_skills", describeSteps(call, *skill, skill->kind.levels - skill->level)},
                  {"current_user", currentUser(call)}};
}

Answer grow(Call& call)
{
    std::optional<Unit> unit = loadUnit(call, call.body.getValue("user_card_id").asInteger());
    const std::optional<Skill> skill = findSkill(unit, call.body.getValue("anti_area_skill_id").asInteger());
    if (!skill) return fail(kNoSuchSkill, "ブレイクスキルが 見つかりません。");
    const int64_t levels = call.body.getValue("grow_up_level_num").asInteger();
    if (levels < 1) return badRequest();
    if (levels > skill->kind.levels - skill->level) return fail(kTooHigh, "もう そだちません。");
    if (!take(call, priceOf(levels))) return fail(kTooFewAmulets, "素材が たりません。");

    const Array grown = describeSteps(call, *skill, static_cast<int>(levels));
    const int before = skill->level;
    skill->level += static_cast<int>(levels);
    saveUnit(call, *unit);
    noteDeed(call, Deed::RaiseBreakSkill);
    return Object{{"before_anti_area_skill_id", skill->idAt(before)},
                  {"after_anti_area_skill_id", skill->idAt(skill->level)},
                  {"got_ring_quantity", 0},
                  {"anti_area_skills", grown}};
}

const Routes routes = {
    {"POST", "/composition_anti_area_skills", whoCanGrow},
    {"GET", "/composition_anti_area_skills/confirm", steps},
    {"POST", "/composition_anti_area_skills/execute", grow},
};

} // namespace

} // namespace server
