#include "battle/store/SkillJsonWriter.h"

#include "framework/core/io/File.h"
#include "framework/core/json/Generator.h"
#include "framework/core/util/toInteger.h"

namespace BattleSkillData_JSON {

namespace {

// Records hold each other.
void writeKeys(Generator&, const BattleSkillData&);
void writeKeys(Generator&, const BattleSkillState&);
void writeKeys(Generator&, const BattleSkillDamageBoost&);
void writeKeys(Generator&, const BattleSkillGadget&);
void writeKeys(Generator&, const BattleGadgetData&);
void writeKeys(Generator&, const BattleAttackAreaData&);
void writeKeys(Generator&, const BattlePieceData&);
void writeKeys(Generator&, const BattleSkillData::MoveSSData&);
void writeKeys(Generator&, const BattleSSData&);
void writeKeys(Generator&, const BattleSkillGadget::PosData&);
void writeKeys(Generator&, const BattleSSData::ChangeTextureData&);
void writeKeys(Generator&, const BattleSSData::IfData&);

template <class Value>
void add(Generator& json, const Value& value)
{
    if constexpr (std::is_enum_v<Value>) {
        json.addValue(static_cast<int64_t>(value));
    } else if constexpr (requires { json.addValue(value); }) {
        json.addValue(value);
    } else if constexpr (std::ranges::range<Value>) {
        json.openArray();
        for (const auto& element : value)
            add(json, element);
        json.closeArray();
    } else {
        json.openObject();
        writeKeys(json, value);
        json.closeObject();
    }
}

template <class Value>
void put(Generator& json, const char* key, const Value& value)
{
    json.addKey(key);
    add(json, value);
}

template <class Record>
Tree create(const Record& record, Generator* into, std::string* text = nullptr)
{
    if (into) {
        writeKeys(*into, record);
        return std::nullopt;
    }
    Generator json;
    add(json, record);
    if (text) *text = json.getBuffer();
    return JSON::parse(json.getBuffer());
}

void writeTrigger(Generator& json, const BattleSkillData& skill)
{
    put(json, "battle_skill_id", skill.battleSkillId);
    put(json, "name", "");
    put(json, "exponent", "　");
    put(json, "movement_type", skill.movementType);
    put(json, "movement_use_max", skill.movementUseMax);
    put(json, "action_type", skill.actionType);
    put(json, "action_type_param", skill.actionTypeParam);
    put(json, "action_type_param_sub", skill.actionTypeParamSub);
    put(json, "action_rate", skill.actionRate);
    put(json, "not_action_backattack", skill.notActionBackattack);
    put(json, "time_type", skill.timeType);
    put(json, "enemy_tap_type", skill.enemyTapType);
    put(json, "enemy_ai", skill.enemyAi);
    put(json, "attack_area", skill.attackArea);
    put(json, "no_hit_count", skill.noHitCount);
    put(json, "view_attack_area", skill.viewAttackArea);
    put(json, "remove_attack_area", skill.removeAttackArea);
    put(json, "time_param", skill.timeParam);
    put(json, "use_count", skill.useCount);
    put(json, "incubation_turn", skill.incubationTurn);
    put(json, "incubation_actionCount", skill.incubationActionCount);
    put(json, "incubation_friendActionCount", skill.incubationFriendActionCount);
    put(json, "add_state_list", skill.addStateList);
}

void writeEffect(Generator& json, const BattleSkillData& skill)
{
    put(json, "effect_type", skill.effectType);
    put(json, "damage_calc", skill.damageCalc);
    put(json, "damage_calc_mode", skill.damageCalcMode);
    put(json, "damage_calc_param", skill.damageCalcParam);
    put(json, "damage_calc_sub_param", skill.damageCalcSubParam);
    put(json, "damage_calc_reflection_kind", skill.damageCalcReflectionKind);
    put(json, "damage_rate", skill.damageRate);
    put(json, "damage_rate_max", skill.damageRateMax);
    put(json, "smash_range_add", skill.smashRangeAdd);
    put(json, "knock_back_power", skill.knockBackPower);
    put(json, "knock_back_type", skill.knockBackType);
    put(json, "shuffle_action_count", skill.shuffleActionCount);
    put(json, "add_action_count_type", skill.addActionCountType);
    put(json, "add_action_count", skill.addActionCount);
    put(json, "gadget_break", skill.gadgetBreak);
    put(json, "back_attack", skill.backAttack);
}

void writeMovement(Generator& json, const BattleSkillData& skill)
{
    put(json, "movable_tick_rate", skill.movableTickRate);
    put(json, "density_rate", skill.densityRate);
    put(json, "restitution_rate", skill.restitutionRate);
    put(json, "move_disabled", skill.moveDisabled);
    put(json, "suspension", skill.suspension);
    put(json, "target_control", skill.targetControl);
    put(json, "rally_through", skill.rallyThrough);
    put(json, "rally_through_param", skill.rallyThroughParam);
    put(json, "battle_through", skill.battleThrough);
    put(json, "firm", skill.firm);
    put(json, "enemy_target_through", skill.enemyTargetThrough);
    put(json, "hide", skill.hide);
    put(json, "self_destruction", skill.selfDestruction);
    put(json, "stack_skill_cancel", skill.stackSkillCancel);
    put(json, "copy_body", skill.copyBody);
    put(json, "double_action_type", skill.doubleActionType);
    put(json, "double_action", skill.doubleAction);
    put(json, "one_more_delay", skill.oneMoreDelay);
    put(json, "counter_invalid", skill.counterInvalid);
    put(json, "target_add_action", skill.targetAddAction);
    put(json, "no_target", skill.noTarget);
    put(json, "tap_lock_off", skill.tapLockOff);
    put(json, "stop_move", skill.stopMove);
    put(json, "continuity_move", skill.continuityMove);
    put(json, "continuity_move_tap_lock", skill.continuityMoveTapLock);
    put(json, "no_hit_count_wall", skill.noHitCountWall);
    put(json, "change_background", skill.changeBackground);
    put(json, "change_direction", skill.changeDirection);
    put(json, "random_direction", skill.randomDirection);
    put(json, "change_direction_weak_mine", skill.changeDirectionWeakMine);
    put(json, "change_direction_type", skill.changeDirectionType);
    put(json, "cancel_standby_skill", skill.cancelStandbySkill);
    put(json, "set_gadget_preceding", skill.setGadgetPreceding);
    put(json, "recreate_gadet_flag", skill.recreateGadgetFlag);
}

void writeLookAndLinks(Generator& json, const BattleSkillData& skill)
{
    put(json, "bustup_view", skill.bustupView);
    put(json, "popup_view", skill.popupView);
    put(json, "rot_coin_view", skill.rotCoinView);
    put(json, "damage_view", skill.damageView);
    put(json, "damage_view_offset", skill.damageViewOffset);
    put(json, "effect_only_once", skill.effectOnlyOnce);
    put(json, "world_action", skill.worldAction);
    put(json, "world_action_start_frame", skill.worldActionStartFrame);
    put(json, "world_action_end_frame", skill.worldActionEndFrame);
    put(json, "add_skills", skill.addSkills);
    put(json, "chain_skills", skill.chainSkills);
    put(json, "overlap_skill_flag", skill.overlapSkillFlag);
    put(json, "not_overlap_finish", skill.notOverlapFinish);
    put(json, "extension_effect_flag", skill.extensionEffectFlag);
    put(json, "overlap_skill_sort_num", skill.overlapSkillSortNum);
    put(json, "use_finish_action", skill.useFinishAction);
    put(json, "cost", skill.cost);
    put(json, "icon_name", skill.iconName);
    put(json, "ruby", skill.ruby);
}

void writeLists(Generator& json, const BattleSkillData& skill)
{
    put(json, "operation_sprite_studios", skill.operationSpriteStudios);
    put(json, "movement_sprite_studios", skill.movementSpriteStudios);
    put(json, "target_select_sprite_studios", skill.targetSelectSpriteStudios);
    put(json, "attack_effects", skill.attackEffects);
    put(json, "move_start_sprite_studios", skill.moveStartSpriteStudios);
    put(json, "move_restart_sprite_studios", skill.moveRestartSpriteStudios);
    put(json, "move_sprite_studios", skill.moveSpriteStudios);
    put(json, "action_end_sprite_studios", skill.actionEndSpriteStudios);
    put(json, "end_sprite_studios", skill.endSpriteStudios);
    put(json, "piece_sprite_studios", skill.pieceSpriteStudios);
    put(json, "gadget_data", skill.gadgetData);
    put(json, "change_gadget_data", skill.changeGadgetData);
    put(json, "damage_boost_conditions", skill.damageBoostConditions);
    put(json, "target_select_attack_areas", skill.targetSelectAttackAreas);
    put(json, "add_attack_areas", skill.addAttackAreas);
    put(json, "change_piece", skill.changePiece);
}

void writeKeys(Generator& json, const BattleSkillData& skill)
{
    writeTrigger(json, skill);
    writeEffect(json, skill);
    writeMovement(json, skill);
    writeLookAndLinks(json, skill);
    writeLists(json, skill);
}

void writeKeys(Generator& json, const BattleSkillState& state)
{
    put(json, "add_state_id", state.addStateId);
    put(json, "add_state_immediately_apply", state.addStateImmediatelyApply);
    put(json, "add_state_action_type", state.addStateActionType);
    put(json, "add_state_overlap_flag", state.addStateOverlapFlag);
    put(json, "add_state_overwrite_flag", state.addStateOverwriteFlag);
    put(json, "add_state_skill_cancel", state.addStateSkillCancel);
    put(json, "add_state_turn", state.addStateTurn);
    put(json, "add_state_param", state.addStateParam);
    put(json, "incubation_turn", state.incubationTurn);
    put(json, "skills", state.skills);
}

void writeKeys(Generator& json, const BattleSkillDamageBoost& boost)
{
    put(json, "effect_type", boost.effectType);
    put(json, "area_type", boost.areaType);
    put(json, "area_type_param", boost.areaTypeParam);
    put(json, "use_type", boost.useType);
    put(json, "power", boost.power);
    put(json, "powermax", boost.powermax);
    put(json, "action_type", boost.actionType);
    put(json, "action_type_param", boost.actionTypeParam);
    put(json, "show_action_area", boost.showActionArea);
    put(json, "damage_calc", boost.damageCalc);
    put(json, "damage_calc_mode", boost.damageCalcMode);
    put(json, "damage_calc_param", boost.damageCalcParam);
    put(json, "damage_calc_sub_param", boost.damageCalcSubParam);
    put(json, "damage_calc_reflection_kind", boost.damageCalcReflectionKind);
    put(json, "generation_target_kind", boost.generationTargetKind);
    put(json, "add_action_count_type", boost.addActionCountType);
    put(json, "add_action_count", boost.addActionCount);
    put(json, "state_list", boost.stateList);
}

void writeKeys(Generator& json, const BattleSkillGadget& placed)
{
    put(json, "skill_id", placed.skillId);
    put(json, "gadget", placed.gadget);
    put(json, "type", placed.type);
    put(json, "type_param", placed.typeParam);
    put(json, "max", placed.max);
    put(json, "min", placed.min);
    put(json, "gadget_attack_rate", placed.gadgetAttackRate);
    put(json, "position_list", placed.positionList);
}

void writeKeys(Generator& json, const BattleGadgetData& gadget)
{
    put(json, "gadget_id", gadget.gadgetId);
    put(json, "neutral_file_name", gadget.neutralFileName);
    put(json, "friend_file_name", gadget.friendFileName);
    put(json, "enemy_file_name", gadget.enemyFileName);
    put(json, "use_ss_data", gadget.useSsData);
    put(json, "body_type", gadget.bodyType);
    put(json, "hit_point", gadget.hitPoint);
    put(json, "attack", gadget.attack);
    put(json, "use_type", gadget.useType);
    put(json, "attack_type", gadget.attackType);
    put(json, "shape_type", gadget.shapeType);
    put(json, "shape_type_param", gadget.shapeTypeParam);
    put(json, "w", gadget.w);
    put(json, "h", gadget.h);
    put(json, "density", gadget.density);
    put(json, "sprite_scale", gadget.spriteScale);
    put(json, "view_base", gadget.viewBase);
    put(json, "battle_flag", gadget.battleFlag);
    put(json, "friend_contact_through", gadget.friendContactThrough);
    put(json, "rally_through", gadget.rallyThrough);
    put(json, "trace_parent", gadget.traceParent);
    put(json, "trace_parent_scale", gadget.traceParentScale);
    put(json, "parent_trace", gadget.parentTrace);
    put(json, "auto_z_order", gadget.autoZOrder);
    put(json, "z_order", gadget.zOrder);
    put(json, "clash_flag", gadget.clashFlag);
    put(json, "auto_clash_flag", gadget.autoClashFlag);
    put(json, "auto_clash_flag_action_end", gadget.autoClashFlagActionEnd);
    put(json, "auto_clash_flag_action_end_continue_battle", gadget.autoClashFlagActionEndContinueBattle);
    put(json, "auto_clash_flag_player_action_end", gadget.autoClashFlagPlayerActionEnd);
    put(json, "not_break_flag", gadget.notBreakFlag);
    put(json, "not_limit_bound_flag", gadget.notLimitBoundFlag);
    put(json, "category", gadget.category);
    put(json, "view_offset_x", gadget.viewOffsetX);
    put(json, "view_offset_y", gadget.viewOffsetY);
    put(json, "add_movable_ratio", gadget.addMovableRatio);
    put(json, "add_density_ratio", gadget.addDensityRatio);
    put(json, "add_friction_ratio", gadget.addFrictionRatio);
    put(json, "throw_flag", gadget.throwFlag);
    put(json, "no_death_skillgauge_up_flag", gadget.noDeathSkillgaugeUpFlag);
    put(json, "use_next_round_kind", gadget.useNextRoundKind);
    put(json, "death_effect_name", gadget.deathEffectName);
    put(json, "move_takeover_flag", gadget.moveTakeoverFlag);
    put(json, "move_mull_speed", gadget.moveMullSpeed);
    put(json, "move_attenuation_rate", gadget.moveAttenuationRate);
    put(json, "counter_invalid_flag", gadget.counterInvalidFlag);
    put(json, "move_link_sprite_rot_flag", gadget.moveLinkSpriteRotFlag);
    put(json, "move_wall_passing_flag", gadget.moveWallPassingFlag);
    put(json, "move_wall_passing_Num", gadget.moveWallPassingNum);
    put(json, "move_stop_delete_flag", gadget.moveStopDeleteFlag);
    put(json, "link_parent_death_break", gadget.linkParentDeathBreak);
    put(json, "normal_move", gadget.normalMove);
    put(json, "normal_move_tick", gadget.normalMoveTick);
    put(json, "normal_move_speed", gadget.normalMoveSpeed);
    put(json, "gadget_through", gadget.gadgetThrough);
    put(json, "no_contact_se", gadget.noContactSe);
    put(json, "continuity_move", gadget.continuityMove);
    put(json, "continue_break", gadget.continueBreak);
    put(json, "skills", gadget.skills);
}

void writeKeys(Generator& json, const BattleAttackAreaData& area)
{
    put(json, "area_type", area.areaType);
    put(json, "area_type_w", area.areaTypeW);
    put(json, "area_type_h", area.areaTypeH);
    put(json, "target_type", area.targetType);
    put(json, "target_side", area.targetSide);
    put(json, "target_base_side_flag", area.targetBaseSideFlag);
    put(json, "sort_type", area.sortType);
    put(json, "attacked_target", area.attackedTarget);
    put(json, "target_condition", area.targetCondition);
    put(json, "target_condition_param", area.targetConditionParam);
    put(json, "offset_x", area.offsetX);
    put(json, "offset_y", area.offsetY);
    put(json, "rot", area.rot);
}

void writeKeys(Generator& json, const BattlePieceData& piece)
{
    put(json, "change_type", piece.changeType);
    put(json, "name", piece.name);
    put(json, "use_ss_data", piece.useSsData);
    put(json, "loop", piece.loop);
    put(json, "target_type", piece.targetType);
    put(json, "target_type_param", piece.targetTypeParam);
    put(json, "x", piece.x);
    put(json, "y", piece.y);
    put(json, "w", piece.w);
    put(json, "h", piece.h);
    put(json, "scale_x", piece.scaleX);
    put(json, "scale_y", piece.scaleY);
    put(json, "offset_x", piece.offsetX);
    put(json, "offset_y", piece.offsetY);
}

void writeKeys(Generator& json, const BattleSkillData::MoveSSData& animation)
{
    put(json, "ss", animation.ss);
    put(json, "play_distance_frame", animation.playDistanceFrame);
}

void writeKeys(Generator& json, const BattleSSData& animation)
{
    put(json, "filename", animation.filename);
    put(json, "direction_kind", animation.directionKind);
    put(json, "z_kind", animation.zKind);
    put(json, "position", animation.position);
    put(json, "trace_kind", animation.traceKind);
    put(json, "no_wait_kind", animation.noWaitKind);
    put(json, "finish_popup_kind", animation.finishPopupKind);
    put(json, "delay_kind", animation.delayKind);
    put(json, "add_delay_frame", animation.addDelayFrame);
    put(json, "rot", animation.rot);
    put(json, "offset_x", toInteger(animation.offsetX));
    put(json, "offset_y", toInteger(animation.offsetY));
    put(json, "scale", animation.scale);
    put(json, "textures", animation.textures);
    put(json, "create_conditions", animation.createConditions);
}

void writeKeys(Generator& json, const BattleSkillGadget::PosData& place)
{
    put(json, "absolute", place.absolute);
    put(json, "target_pos", place.targetPos);
    put(json, "screencenter_pos", place.screencenterPos);
    put(json, "x", place.x);
    put(json, "y", place.y);
    put(json, "link", place.link);
    put(json, "wall_pos", place.wallPos);
    put(json, "random_range", place.randomRange);
    put(json, "move_angle", place.moveAngle);
    put(json, "pos_type", place.posType);
}

void writeKeys(Generator& json, const BattleSSData::ChangeTextureData& texture)
{
    put(json, "name", texture.name);
    put(json, "change_name", texture.changeName);
    put(json, "kind", texture.kind);
}

void writeKeys(Generator& json, const BattleSSData::IfData& condition)
{
    put(json, "operation_type", condition.operationType);
    put(json, "condition_type", condition.conditionType);
    put(json, "condition_type_param", condition.conditionTypeParam);
}

} // namespace

Tree CreateJSON(const BattleSkillData& skill, Generator* into, std::string* text)
{
    return create(skill, into, text);
}

Tree CreateSkillState(const BattleSkillState& state, Generator* into)
{
    return create(state, into);
}

Tree CreateSkillDamageBoost(const BattleSkillDamageBoost& boost, Generator* into)
{
    return create(boost, into);
}

Tree CreateSkillGadget(const BattleSkillGadget& placed, Generator* into)
{
    return create(placed, into);
}

Tree CreateGadget(const BattleGadgetData& gadget, Generator* into, std::string* text)
{
    return create(gadget, into, text);
}

Tree CreateAttackArea(const BattleAttackAreaData& area, Generator* into)
{
    return create(area, into);
}

Tree CreatePieceData(const BattlePieceData& piece, Generator* into)
{
    return create(piece, into);
}

Tree CreateMoveSS(const BattleSkillData::MoveSSData& animation, Generator* into)
{
    return create(animation, into);
}

Tree SSJSON(const BattleSSData& animation, Generator* into)
{
    return create(animation, into);
}

bool SaveJSON(const std::string& path, std::string_view text)
{
    return gorvanBase::IO::File::write(path, text);
}

} // namespace BattleSkillData_JSON
