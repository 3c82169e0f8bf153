#include "quest/start/SoulChipLesson.h"

#include "framework/core/json/CXJsonValue.h"

using gorvanApp::util::CXJsonValue;
using Object = CXJsonValue::Object;
using Array = CXJsonValue::Array;

namespace {

struct Who {
    int cardId, number;
    int chapter, characterType;
    const char* label;
    const char* name;
    const char* element;
};

struct Enemy {
    Who who;
    int enemyId, level, hitPoint, attack, defense, size, pedestal, firstActionAfter;
};

struct Member {
    Who who;
    int userCardId, elementNumber, hitPoint, attack;
    int commandSkill, ability, abilityCost, abilityIcon;
    int availableDay;
    const char* uuid;
};

// clang-format off
constexpr Enemy kBoss = {{10063, 63, 2, 17, "02yami", "ねむれぬ竜ヤミ", "black"}, 120145, 20, 31000, 2580, 400, 35, 20, 1};
constexpr Enemy kSleepers[] = {
    {{10930, 930, 10, 0, "10dummy", "ねぼけネコ", "black"}, 101031, 15, 19500, 1380, 300, 22, 10, 2},
    {{10931, 931, 10, 0, "10dummy", "ねぼけペンギン", "blue"},  101041, 15, 19500, 1380, 300, 22, 10, 3},
};

constexpr Member kLeader = {{10077, 77, 3, 3, "03halvorth", "灯守ハルヴォース", "red"},
    1, 5, 3580, 3370, 1018001, 5022001, 2, 10, 1408625473, "4dea7a45-5839-48eb-8f6b-0b19251b52c0"};
constexpr Member kSecond = {{10003, 3, 1, 1, "01tsurara", "氷狼ツララ", "blue"},
    2, 4, 4060, 3090, 1128001, 2070001, 1, 10, 1408625477, "a8465948-d010-4f6f-85a7-c6eb7d93f3c6"};
constexpr Member kThird = {{10036, 36, 2, 2, "02kaede", "風きりカエデ", "green"},
    3, 3, 3750, 3270, 1084001, 2078001, 2, 10, 1408625480, "aabc24c5-25b4-4972-ba81-eb06fc29a0b5"};
constexpr Member kGuest = {{10014, 14, 1, 30, "01hikari", "光の巫女ヒカリ", "white"},
    4, 1, 3110, 2850, 1073001, 5025001, 2, 1, 1408625987, "7cf87f31-cf10-4783-8097-8d663f182980"};
// clang-format on

constexpr const char* kQuest = R"({
    "quest_id": 900011, "stage_id": 90001, "chapter_id": 100, "number": 1, "title": "魂チップを使用するッ！",
    "tutorial_id": 901, "player_id": 77, "background_id": 1009, "description_bg_id": 0, "cost": 0,
    "step_count": 1, "recommendation_base_level": 1, "difficulty_icon_id": 0, "difficulty_level": 0,
    "back_attack_enabled": true, "skill_enabled": true, "smash_enabled": true, "continue_limit_enabled": false,
    "scenario_category": 0, "scenario_id": 0, "walking_event": false, "opening_event": false,
    "boss_before_event": false, "boss_after_event": false, "cleared": false,
    "complete_target_content_id": 0, "complete_target_content_type": "Card",
    "limit_battle_best_score": 0, "limit_battle_boss_place": 0, "limit_battle_enemy_count": 0,
    "event_character_battle": false, "event_soul_poker": false, "event_tower_battle": false,
    "event_extra_quest": false, "character_battle_rank": "", "tower_battle_floor": ""})";

constexpr const char* kWave = R"({
    "number": 1, "tutorial_id": 901, "background_id": 6, "background_music": 0, "unit_limit": 4, "enemy_limit": 3,
    "battle_positions": [[10, 11], [10, 2], [13, 6], [9, 6], [6, 6]],
    "enemy_positions": [[13, 17], [10, 13], [10, 17], [10, 21], [6, 17]],
    "boss": false, "boss_effect": false, "round_effect": false, "round_skill_ids": [],
    "back_attack_enabled": true, "smash_enabled": true})";

constexpr const char* kEveryEnemy = R"({
    "rarity": 100, "boss": false, "nickname_number": 0, "ai_type": 0, "action_interval": 3, "breakdown_limit": 3,
    "combo_limit": 1, "initial_velocity": 36, "propagation_energy": 1, "reach": 41, "real_reach": 41, "weight": 1,
    "technique": 0, "through_shot": false, "weak_point": false, "drops": [], "drop_items": [], "support_skills": []})";

constexpr const char* kOnlyTheBoss = R"({
    "drop_items": [{"item_id": 25, "prospect": 100, "side_id": 1, "timing_kind": 1}],
    "support_skills": [{"skill_id": 6006001, "name": "ねおきの一撃", "cost": 1, "icon_number": 0,
                        "description": "登場時、自分の行動カウントを0にして先制攻撃を行う"}]})";

constexpr const char* kEveryOwnUnit = R"({
    "rarity": 300, "rank": 1, "cost": 14, "level": 1, "max_level": 15, "exp": 0, "current_level_start_exp": 0,
    "level_up_need_exp": 335, "limit_break_count": 0, "limit_break_max_count": 3, "life_point": 5, "charm": 3,
    "defense": 0, "technique": 0, "reach": 62, "real_reach": 62, "tap_action_range": 62, "support_limit": 0,
    "supporter_count": 0})";

constexpr const char* kInTheTeam = R"({
    "enabled": true, "current_life_point": 5, "recover_hit_point_amount": 100, "size": 28, "weight": 1,
    "initial_velocity": 36, "through_shot": false, "limit_break_bonus": "enabled_support_skill", "support_skills": []})";

constexpr const char* kInTheListOfSupporters = R"({
    "id": 4, "updated_day": 1408625987, "max_support_limit": 2, "only_support": false, "recover_life_point_money": 30000,
    "command_skill": {"skill_id": 1073001, "name": "", "description": "", "cost": 0, "icon_number": 1},
    "leader_skill": {"skill_id": 10014, "name": "緑と白の恵み", "description": "緑と白属性のHPを20アップ!", "cost": 0},
    "skill_info": {"command_skill_level": 1, "command_skill_exp": 0, "command_skill_level_up_need_exp": 20,
                   "current_command_skill_level_start_exp": 0, "support_skill_level": 1, "support_skill_exp": 0,
                   "support_skill_level_up_need_exp": 0, "current_support_skill_level_start_exp": 0}})";

Object parsed(const char* json)
{
    return gorvanApp::util::CXJsonUtil::jsonToCXJsonValue(json)->getObject();
}

/// The members of both; those of the first hold.
Object operator|(Object first, Object second)
{
    first.merge(second);
    return first;
}

Object describe(const Who& who)
{
    return {{"card_id", who.cardId},
            {"number", who.number},
            {"name", who.name},
            {"main_element", who.element},
            {"character", Object{{"chapter", who.chapter},
                                 {"character_id", who.number},
                                 {"character_type", who.characterType},
                                 {"label", who.label}}}};
}

Object describe(const Enemy& enemy)
{
    return describe(enemy.who) | parsed(kEveryEnemy) |
           Object{{"enemy_id", enemy.enemyId},        {"level", enemy.level},
                  {"hit_point", enemy.hitPoint},      {"attack", enemy.attack},
                  {"defense", enemy.defense},         {"size", enemy.size},
                  {"predestal_kind", enemy.pedestal}, {"initial_action_interval", enemy.firstActionAfter}};
}

Object describe(const Member& member)
{
    const Object ability{{"skill_id", member.ability},
                         {"cost", member.abilityCost},
                         {"icon_number", member.abilityIcon},
                         {"level", 1},
                         {"enabled", false},
                         {"name", ""},
                         {"description", ""}};
    return describe(member.who) | parsed(kEveryOwnUnit) |
           Object{{"user_card_id", member.userCardId},
                  {"full_name", member.who.name},
                  {"character_type", member.who.characterType},
                  {"main_element_number", member.elementNumber},
                  {"hit_point", member.hitPoint},
                  {"attack", member.attack},
                  {"available_day", member.availableDay},
                  {"support_skill", ability}};
}

Object inTheTeam(const Member& member)
{
    return describe(member) | parsed(kInTheTeam) |
           Object{{"label", member.who.label},
                  {"uuid", member.uuid},
                  {"command_skill", Object{{"skill_id", member.commandSkill}, {"level", 1}}}};
}

Object player(JSON::Value user)
{
    Object copy;
    for (const char* key :
         {"dpoint", "exp", "level", "max_exp", "max_fellow", "max_stamina", "min_exp", "stamina", "user_id"})
        copy[key] = JSON::getInteger64(user, key);
    return copy;
}

} // namespace

JSON::Parser soulChipLesson(JSON::Value serversAnswer)
{
    const Array enemies{parsed(kOnlyTheBoss) | describe(kBoss), describe(kSleepers[0]),
                        describe(kSleepers[1])};
    const Object team{{"deck_id", 1001},
                      {"total_cost", 42},
                      {"leader_skill_ids", Array{8001101}},
                      {"main_1", inTheTeam(kLeader)},
                      {"main_2", inTheTeam(kSecond)},
                      {"sub_1", inTheTeam(kThird)},
                      {"sub_2", Object()},
                      {"supporter", inTheTeam(kGuest)}};
    const Object supporter{{"supporter_id", 517},
                           {"friendly", false},
                           {"supporter", describe(kGuest) | parsed(kInTheListOfSupporters)}};
    const Object answer{{"challenge_id", JSON::getInteger64(serversAnswer, "challenge_id")},
                        {"user", player(serversAnswer.getValue("user"))},
                        {"quest", parsed(kQuest)},
                        {"battles", Array{parsed(kWave) | Object{{"enemies", enemies}}}},
                        {"decks", Array{team}},
                        {"supporter", supporter}};
    JSON::Parser parser;
    gorvanApp::util::CXJsonUtil::CXJsonValueToyajl(parser, answer);
    return parser;
}
