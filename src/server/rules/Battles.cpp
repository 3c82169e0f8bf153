#include "server/rules/Battles.h"

#include "server/rules/Rewards.h"

#include <cmath>

namespace server {

namespace {

constexpr int kOwnSide = 1;
constexpr int kWhenBeaten = 1;
/// A level is only shown; this much strength makes one.
constexpr int kStrengthPerLevel = 100;

int64_t scaled(const Enemy& enemy, const char* name, double strength)
{
    return std::llround(enemy.build.getValue(name).asDouble() * strength);
}

Array describeLoot(const Tables& tables, const Challenge& challenge, const Enemy& enemy)
{
    Array drops;
    for (const Challenge::Loot& loot : challenge.loot)
        if (loot.enemy == enemy.id)
            drops.push_back(overlaid(describe(tables, loot.reward),
                                     Object{{"drop_id", drops.size() + 1}, {"timing_kind", kWhenBeaten}}));
    return drops;
}

Object describeEnemy(const Tables& tables, const Challenge& challenge, const Enemy& enemy)
{
    const int strength = challenge.quest->strength;
    Object described = overlaid(describe(*enemy.unit), copyOf(tables.get("waves").getValue("every_enemy")));
    described = overlaid(std::move(described), copyOf(enemy.build.getValue("keys")));
    described["enemy_id"] = enemy.id;
    described["level"] = strength / kStrengthPerLevel;
    described["hit_point"] = scaled(enemy, "hit_point", strength);
    described["attack"] = scaled(enemy, "attack", strength);
    described["defense"] = scaled(enemy, "defense", strength);
    described["drops"] = describeLoot(tables, challenge, enemy);
    if (const SkillKind* skill = enemy.unit->enemySkill; skill && enemy.isBoss) {
        described["command_skills"] = Array{describe(*skill, 1)};
        described["sequence"] = copyOf(enemy.build.getValue("sequence"));
    }
    return described;
}

Object describeWave(const Tables& tables, const Challenge& challenge, const Wave& wave, bool withLesson)
{
    const bool inLesson = withLesson && wave.lesson;
    Array enemies;
    for (const Enemy& enemy : wave.enemies)
        enemies.push_back(describeEnemy(tables, challenge, enemy));
    if (const int zone = whole(wave.line.getValue("zone")); zone && !enemies.empty())
        enemies.front().object()["area_skill_id"] = zone;
    if (const int gadget = whole(wave.line.getValue("leaves")); gadget && !enemies.empty())
        enemies.back().object()["drop_items"] = Array{Object{
            {"item_id", gadget}, {"side_id", kOwnSide}, {"timing_kind", kWhenBeaten}, {"prospect", 100}}};

    const ValueMediator waves = tables.get("waves");
    const int atOnce = whole(wave.line.getValue("at_once"), static_cast<int>(enemies.size()));
    Object described = {
        {"number", wave.number},
        {"background_id", challenge.quest->stage->background},
        {"boss", !wave.enemies.empty() && wave.enemies.front().isBoss},
        {"tutorial_id", inLesson ? wave.lesson : 0},
        {"unit_limit", whole(waves.getValue("friends_at_once"))},
        {"enemy_limit", atOnce},
        {"initial_enemy_limit", atOnce},
        {"battle_positions", copyOf(waves.getValue("friend_cells"))},
        {"enemy_positions", copyOf(waves.getValue("enemy_cells"))},
        {"enemies", std::move(enemies)},
    };
    if (const auto skill = tables.skills().find(wave.line.getValue("round_skill").asInteger());
        skill != tables.skills().end()) {
        described["round_effect"] = true;
        described["round_skill_ids"] = Array{skill->second.idAt(1)};
    }
    return overlaid(std::move(described), copyOf(wave.line.getValue("keys")));
}

} // namespace

Array describeBattles(const Tables& tables, const Challenge& challenge, bool withLessons)
{
    Array battles;
    for (const Wave& wave : challenge.quest->waves)
        battles.push_back(describeWave(tables, challenge, wave, withLessons));
    return battles;
}

} // namespace server
