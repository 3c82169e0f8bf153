#include "quest/map/BattleConstraintData.h"

#include "game/core/json/FieldReader.h"

namespace {

constexpr const char* kElementKeys[] = {"element_red",   "element_blue", "element_green", "element_white",
                                        "element_black", "element_gold", "element_silver"};
constexpr const char* kTypeKeys[] = {"type_vampire",    "type_ripple",       "type_lumen_user",
                                     "type_harrowgate", "type_bellamont",    "type_obelith_men",
                                     "type_gang",       "type_dunmoor_team", "type_hushwing_team"};

template <size_t count>
void readFlags(JSON::Value json, const char* const (&keys)[count], std::bitset<count>& flags)
{
    for (size_t i = 0; i < count; ++i)
        flags[i] = JSON::getBool(json, keys[i]);
}

} // namespace

void BattleConstraintData::read(JSON::Value json, BattleConstraintData& constraint)
{
    const JSON::FieldReader read(json);
    read("constraint_master_id", constraint.masterId);
    read("constraint_id", constraint.id);
    read("constraint_difficulty", constraint.difficulty);
    read("constraint_effect_type", constraint.type);
    read("constraint_effect_type_param", constraint.typeParam);
    read("constraint_merit", constraint.meritType);
    read("constraint_overlap_type", constraint.overlapType);
    read("constraint_param", constraint.originParam);
    constraint.param = constraint.originParam;
    read("constraint_turn", constraint.turn);
    read("constraint_once_only", constraint.onceOnly);
    read("constraint_instant_apply", constraint.instantApply);
    read("constraint_view_priority", constraint.viewPriority);

    TargetData& target = constraint.target;
    read("constraint_target_side", target.side);
    read("constraint_target_element_check", target.checksElement);
    readFlags(json.getValue("constraint_target_element"), kElementKeys, target.elements);
    read("constraint_target_type_check", target.checksType);
    readFlags(json.getValue("constraint_target_type"), kTypeKeys, target.types);
}
