#include "tests/battle/sweep/RandomSkills.h"

#include "battle/kinds/BattleState.h"
#include "battle/kinds/EffectType.h"
#include "battle/kinds/Numbers.h"
#include "tests/battle/sweep/Kinds.h"

#include <map>
#include <vector>

using Array = gorvanApp::util::CXJsonValue::Array;

int RandomSkills::number(int from, int to)
{
    return from + static_cast<int>(random_() % static_cast<uint32_t>(to - from + 1));
}

bool RandomSkills::chance(int percent)
{
    return number(1, 100) <= percent;
}

template <class T>
T RandomSkills::oneOf(std::initializer_list<T> values)
{
    return values.begin()[number(0, static_cast<int>(values.size()) - 1)];
}

int RandomSkills::kindOf(const std::string& family)
{
    static std::map<std::string, std::vector<NamedKind>> read;
    std::vector<NamedKind>& kinds = read[family];
    if (kinds.empty()) kinds = kindsOf(family);
    return kinds.at(static_cast<size_t>(number(0, static_cast<int>(kinds.size()) - 1))).number;
}

RandomSkills::Object RandomSkills::area()
{
    Object area = {{"area_type", chance(30) ? 0 : kindOf("AreaType")},
                   {"area_type_w", oneOf({40, 80, 150, 400, 3})},
                   {"area_type_h", oneOf({40, 80, 150, 2})},
                   {"target_side", oneOf({2, 4, 4, 6, 7})}};
    if (chance(20)) {
        area["target_condition"] = kindOf("TargetCondition");
        area["target_condition_param"] = oneOf({0, 1, 2, 50, 16, 537});
    }
    if (chance(10)) area["rot"] = number(0, 360);
    if (chance(10)) area["offset_x"] = number(-80, 80);
    if (chance(10)) area["sort_type"] = number(0, 3);
    if (chance(10)) area["target_type"] = number(0, 3);
    return area;
}

RandomSkills::Object RandomSkills::state(int depth)
{
    Object state = {{"add_state_id", kindOf("BattleState")},
                    {"add_state_turn", number(0, 4)},
                    {"add_state_param", oneOf({0.5, 1.0, 2.0, 0.1, 30.0, -1.0, 0.0})},
                    {"add_state_immediately_apply", chance(60)},
                    {"add_state_overwrite_flag", chance(50)},
                    {"add_state_overlap_flag", chance(30)},
                    {"add_state_skill_cancel", oneOf({0, 0, 1, 2, 4, 8, 16})}};
    if (depth < 2 && chance(50)) state["skills"] = Array{make(depth + 1)};
    return state;
}

RandomSkills::Object RandomSkills::gadget(int depth)
{
    Object data = {{"gadget_id", oneOf({25, 26, 77, 20086, 40001})},
                   {"category", kindOf("Category")},
                   {"body_type", oneOf({0, 1, 2})},
                   {"shape_type", number(0, 2)},
                   {"w", oneOf({8, 20, 60})},
                   {"h", oneOf({8, 20})},
                   {"hit_point", oneOf({0, 1, 100})},
                   {"attack", 10},
                   {"use_type", number(0, 2)}};
    for (const char* flag :
         {"battle_flag", "friend_contact_through", "rally_through", "gadget_through", "counter_invalid_flag",
          "trace_parent", "parent_trace", "clash_flag", "auto_clash_flag", "auto_clash_flag_action_end",
          "auto_clash_flag_player_action_end", "not_break_flag", "link_parent_death_break", "throw_flag",
          "move_takeover_flag", "move_wall_passing_flag", "move_stop_delete_flag"})
        if (chance(15)) data[flag] = true;
    if (data.contains("throw_flag")) data["throw_flag"] = 1; // this one is a number
    data["move_mull_speed"] = oneOf({0.5, 1.0, 2.0});
    if (depth < 2 && chance(70)) data["skills"] = Array{make(depth + 1)};
    Object place = {
        {"x", number(-60, 60)}, {"y", number(-60, 60)}, {"pos_type", chance(50) ? 0 : number(0, 9)}};
    if (chance(30)) place["target_pos"] = true;
    if (chance(20)) place["link"] = true;
    return {{"gadget", data},      {"type", number(0, 9)},      {"type_param", number(0, 4)},   {"min", 1},
            {"max", number(1, 4)}, {"gadget_attack_rate", 0.5}, {"position_list", Array{place}}};
}

RandomSkills::Object RandomSkills::smashEffect()
{
    Object effect = {{"attack", Object{{"use_card_value", true}, {"card_value_mul", 0.5}}}};
    for (const char* flag : {"comboup", "selfhprate", "itemcount", "enemycount", "comboreset"})
        if (chance(20)) effect[flag] = true;
    for (const char* change : {"range", "knockback", "heal_self", "heal_other", "drain", "skillgauge"})
        if (chance(20)) effect[change] = Object{{"add", number(0, 40)}, {"mul", 1.5}};
    if (chance(30))
        effect["set_state_enemy"] =
            Array{Object{{"index", kindOf("BattleState")}, {"turn", 2}, {"param", 1}}};
    return effect;
}

RandomSkills::Object RandomSkills::make(int depth)
{
    Object skill = {{"battle_skill_id", number(7000000, 7999999)},
                    {"movement_type", chance(70) ? 3 : number(0, 15)},
                    {"action_type", kindOf("ActionType")},
                    {"action_type_param", oneOf({0, 0, 1, 2, 3, -1, 50, 16, 537})},
                    {"action_type_param_sub", oneOf({0, 0, 1, 2, 3, 5, 537})},
                    {"action_rate", chance(80) ? 100 : 50},
                    {"effect_type", chance(30) ? 1 : kindOf("EffectType")},
                    {"damage_calc", chance(30) ? 0 : kindOf("DamageCalc")},
                    {"damage_calc_mode", number(0, 2)},
                    {"damage_calc_param", oneOf({0, 1, 2, 16, 77, 537})},
                    {"damage_rate", oneOf({0.2, 0.5, 1.0, 2.0, 30.0, -0.5})},
                    {"damage_rate_max", oneOf({0.0, 1.0, 5.0})},
                    {"time_type", oneOf({0, 0, 1, 2, 3, 3, number(0, 17)})},
                    {"time_param", number(0, 3)},
                    {"use_count", number(0, 4)},
                    {"attack_area", area()}};
    for (const char* flag : {"no_target",
                             "gadget_break",
                             "back_attack",
                             "counter_invalid",
                             "no_hit_count",
                             "move_disabled",
                             "suspension",
                             "firm",
                             "hide",
                             "self_destruction",
                             "copy_body",
                             "double_action",
                             "one_more_delay",
                             "tap_lock_off",
                             "change_direction",
                             "random_direction",
                             "overlap_skill_flag",
                             "not_overlap_finish",
                             "extension_effect_flag",
                             "set_gadget_preceding",
                             "cancel_standby_skill",
                             "stack_skill_cancel",
                             "shuffle_action_count",
                             "target_add_action",
                             "change_background",
                             "popup_view"})
        if (chance(8)) skill[flag] = true;
    for (const char* type :
         {"rally_through", "battle_through", "stop_move", "continuity_move", "double_action_type",
          "add_action_count_type", "add_action_count", "knock_back_type", "target_control", "world_action",
          "incubation_turn", "movement_use_max", "enemy_tap_type", "enemy_ai"})
        if (chance(10)) skill[type] = number(0, 10);
    if (chance(15)) skill["knock_back_power"] = oneOf({5, 30, 200});
    if (chance(10)) skill["movable_tick_rate"] = oneOf({0.0, 0.5, 3.0});

    if (chance(45)) skill["add_state_list"] = Array{state(depth)};
    if (chance(15)) skill["gadget_data"] = Array{gadget(depth)};
    if (chance(5)) skill["change_gadget_data"] = Array{gadget(depth)};
    if (chance(10)) skill["smash_effects"] = Array{smashEffect()};
    if (chance(10)) skill["target_select_attack_areas"] = Array{area()};
    if (depth < 2 && chance(25)) skill["chain_skills"] = Array{make(depth + 1), make(depth + 1)};
    if (depth < 2 && chance(8)) skill["add_skills"] = Array{make(depth + 1)};
    if (chance(8))
        skill["damage_boost_conditions"] = Array{Object{{"effect_type", number(0, 9)},
                                                        {"area_type", number(0, 9)},
                                                        {"use_type", number(0, 3)},
                                                        {"action_type", number(0, 9)},
                                                        {"power", 1.5},
                                                        {"damage_calc", kindOf("DamageCalc")}}};
    return skill;
}

RandomSkills::Object RandomSkills::asCommand(Object skill)
{
    skill["movement_type"] = oneOf({0, 0, 0, 5, 8});
    skill["cost"] = number(0, 50);
    if (chance(60)) skill["action_type"] = oneOf({11, 12, 13, 14, 31, 32, 68, 97, 186, 201, 328, 367, 464});
    return skill;
}

std::string RandomSkills::skill(bool isCommand)
{
    const Object made = make(0);
    return *Value(isCommand ? asCommand(made) : made).serialize();
}

std::string RandomSkills::swappingSkill(bool isCommand)
{
    Object made = isCommand ? asCommand(make(0)) : make(0);
    using enum kEffectType;
    made["effect_type"] =
        numberOf(oneOf({SwapWithReserve, SwapWithChosenReserve, SecondReserve, ComesLast, Summon, Damage}));
    made["movement_use_max"] = number(0, 2);
    if (chance(30)) {
        made["add_state_list"] = Array{Object{{"add_state_id", numberOf(kBattleState::ChangedSides)},
                                              {"add_state_turn", number(1, 2)},
                                              {"add_state_immediately_apply", true}}};
        made["target_add_action"] = chance(80);
    }
    return *Value(made).serialize();
}

std::string RandomSkills::skillWith(const Object& keys)
{
    Object made = make(0);
    for (const auto& [key, value] : keys)
        made[key] = value;
    return *Value(made).serialize();
}

RandomSkills::Value RandomSkills::bent(const Value& value)
{
    if (value.isObject()) {
        Object object;
        for (const auto& [key, part] : value.getObject())
            object[key] = bent(part);
        return object;
    }
    if (value.isArray()) {
        Array array;
        for (const Value& part : value.getArray())
            array.push_back(bent(part));
        return array;
    }
    if (!chance(7)) return value;
    switch (number(0, 7)) {
    case 0: return std::numeric_limits<int32_t>::max();
    case 1: return std::numeric_limits<int32_t>::min();
    case 2: return std::numeric_limits<int64_t>::max();
    case 3: return 1e300;
    case 4: return -1;
    case 5: return std::string("%s%n");
    case 6: return Array{};
    default: return number(-2000, 2000);
    }
}

std::string RandomSkills::brokenSkill()
{
    std::string text = *bent(make(0)).serialize();
    if (chance(10)) text.resize(static_cast<size_t>(number(0, static_cast<int>(text.size()))));
    return text;
}

RandomSkills::Object RandomSkills::animation()
{
    Object animation = {{"filename", oneOf({"1.ssd", "10.ssd", "40.ssd"})},
                        {"direction_kind", number(0, 11)},
                        {"position", number(0, 12)},
                        {"z_kind", number(0, 13)},
                        {"trace_kind", number(0, 7)},
                        {"no_wait_kind", oneOf({0, 0, 1, 2})},
                        {"delay_kind", oneOf({0, 0, 10, -1})},
                        {"add_delay_frame", oneOf({0, 5, -1})},
                        {"rot", oneOf({0, 45, number(1000, 1009)})},
                        {"scale", number(0, 3)}};
    if (chance(20))
        animation["textures"] = Array{Object{{"name", "dummy_0002.png"}, {"kind", number(0, 22)}}};
    if (chance(20))
        animation["create_conditions"] = Array{Object{{"operation_type", number(0, 1)},
                                                      {"condition_type", number(0, 15)},
                                                      {"condition_type_param", number(0, 100)}}};
    return animation;
}

RandomSkills::Value RandomSkills::animated(const Value& value)
{
    const auto drawn = [&] { return chance(10) ? bent(animation()) : animation(); };
    if (value.isArray()) {
        Array array;
        for (const Value& part : value.getArray())
            array.push_back(animated(part));
        return array;
    }
    if (!value.isObject()) return value;

    Object object;
    for (const auto& [key, part] : value.getObject())
        object[key] = animated(part);
    if (!object.contains("battle_skill_id")) return object;
    for (const char* moment :
         {"operation_sprite_studios", "movement_sprite_studios", "target_select_sprite_studios",
          "attack_effects", "move_start_sprite_studios", "move_restart_sprite_studios",
          "action_end_sprite_studios", "end_sprite_studios", "piece_sprite_studios"})
        if (chance(30)) object[moment] = Array{drawn(), drawn()};
    if (chance(10))
        object["move_sprite_studios"] =
            Array{Object{{"ss", drawn()}, {"play_distance_frame", number(0, 30)}}};
    return object;
}

std::string RandomSkills::animated(const std::string& file)
{
    const std::optional<Value> skill = gorvanApp::util::CXJsonUtil::jsonToCXJsonValue(file);
    return skill ? *animated(*skill).serialize() : file;
}
