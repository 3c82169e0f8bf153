/*
 * Turns JSON objects into the structs for animations, gadgets, area skills and anti-area skills. A
 * reader binds keys to fields and hands nested objects and lists to callbacks, so one create
 * function can serve as the element reader of another. Gadgets can carry skills and skills can
 * carry gadgets, so createGadgetInfo and createSkillParameter lead back to each other as deep as
 * the data nests. The source id goes down that path unchanged. Results are written into the
 * reference that the caller hands in.
 */
#include "game/core/json/FieldReader.h"
#include "game/core/master/BattleMaster.h"

using JSON::FieldReader;
using Missing = FieldReader::Missing;

// Fills every field but ownerId, which isn't read from this object: readAnimations stamps it
// afterwards with the id of the skill. Nothing is cleared here, so that's up to the caller.
void GameStruct::createSpriteStudioInfo(JSON::Value json, BattleSSData& animation)
{
    const FieldReader read(json);
    read("filename", animation.filename);
    read("direction_kind", animation.directionKind);
    read("z_kind", animation.zKind);
    read("position", animation.position);
    read("trace_kind", animation.traceKind);
    read("no_wait_kind", animation.noWaitKind);
    read("finish_popup_kind", animation.finishPopupKind);
    read("delay_kind", animation.delayKind);
    read("add_delay_frame", animation.addDelayFrame);
    read("rot", animation.rot);
    read("offset_x", animation.offsetX);
    read("offset_y", animation.offsetY);
    read("scale", animation.scale);
    // Inside the callback, json and read hide the outer ones and mean a single texture entry.
    read("textures", animation.textures, [](JSON::Value json, BattleSSData::ChangeTextureData& texture) {
        const FieldReader read(json);
        read("name", texture.name);
        read("change_name", texture.changeName);
        read("kind", texture.kind);
    });
    read("create_conditions", animation.createConditions,
         [](JSON::Value json, BattleSSData::IfData& condition) {
             const FieldReader read(json);
             read("operation_type", condition.operationType);
             read("condition_type", condition.conditionType);
             read("condition_type_param", condition.conditionTypeParam);
         });
}

void GameStruct::createMoveSpriteStudioInfo(JSON::Value json, BattleSkillData::MoveSSData& animation)
{
    const FieldReader read(json);
    // The animation sits in an object of its own and takes the common path, so a key added to
    // createSpriteStudioInfo works here too.
    read("ss", animation.ss, createSpriteStudioInfo);
    read("play_distance_frame", animation.playDistanceFrame);
}

namespace {

// The gadget helpers split one flat JSON object by topic, and their order doesn't matter, as no
// field depends on another. They share the caller's reader instead of building their own, so its
// Missing::Keep mode holds for all five.
void readLook(const FieldReader& read, BattleGadgetData& gadget)
{
    read("gadget_id", gadget.gadgetId);
    read("category", gadget.category);
    read("neutral_file_name", gadget.neutralFileName);
    read("friend_file_name", gadget.friendFileName);
    read("enemy_file_name", gadget.enemyFileName);
    read("death_effect_name", gadget.deathEffectName);
    read("use_ss_data", gadget.useSsData);
    read("sprite_scale", gadget.spriteScale);
    read("view_offset_x", gadget.viewOffsetX);
    read("view_offset_y", gadget.viewOffsetY);
    read("view_base", gadget.viewBase);
    read("auto_z_order", gadget.autoZOrder);
    read("z_order", gadget.zOrder);
}

void readBody(const FieldReader& read, BattleGadgetData& gadget)
{
    read("body_type", gadget.bodyType);
    read("shape_type", gadget.shapeType);
    read("shape_type_param", gadget.shapeTypeParam);
    read("w", gadget.w);
    read("h", gadget.h);
    read("density", gadget.density);
    read("add_movable_ratio", gadget.addMovableRatio);
    read("add_density_ratio", gadget.addDensityRatio);
    read("add_friction_ratio", gadget.addFrictionRatio);
}

void readFight(const FieldReader& read, BattleGadgetData& gadget)
{
    read("hit_point", gadget.hitPoint);
    read("attack", gadget.attack);
    read("use_type", gadget.useType);
    read("attack_type", gadget.attackType);
    read("battle_flag", gadget.battleFlag);
    read("friend_contact_through", gadget.friendContactThrough);
    read("rally_through", gadget.rallyThrough);
    read("gadget_through", gadget.gadgetThrough);
    read("counter_invalid_flag", gadget.counterInvalidFlag);
    read("no_contact_se", gadget.noContactSe);
}

void readStay(const FieldReader& read, BattleGadgetData& gadget)
{
    read("clash_flag", gadget.clashFlag);
    read("auto_clash_flag", gadget.autoClashFlag);
    read("auto_clash_flag_action_end", gadget.autoClashFlagActionEnd);
    read("auto_clash_flag_action_end_continue_battle", gadget.autoClashFlagActionEndContinueBattle);
    read("auto_clash_flag_player_action_end", gadget.autoClashFlagPlayerActionEnd);
    read("not_break_flag", gadget.notBreakFlag);
    read("not_limit_bound_flag", gadget.notLimitBoundFlag);
    read("link_parent_death_break", gadget.linkParentDeathBreak);
    read("continue_break", gadget.continueBreak);
    read("no_death_skillgauge_up_flag", gadget.noDeathSkillgaugeUpFlag);
    read("use_next_round_kind", gadget.useNextRoundKind);
}

void readMovement(const FieldReader& read, BattleGadgetData& gadget)
{
    read("trace_parent", gadget.traceParent);
    read("trace_parent_scale", gadget.traceParentScale);
    read("parent_trace", gadget.parentTrace);
    read("throw_flag", gadget.throwFlag);
    read("move_takeover_flag", gadget.moveTakeoverFlag);
    read("move_mull_speed", gadget.moveMullSpeed);
    read("move_attenuation_rate", gadget.moveAttenuationRate);
    read("move_link_sprite_rot_flag", gadget.moveLinkSpriteRotFlag);
    read("move_wall_passing_flag", gadget.moveWallPassingFlag);
    // The capital N belongs to the key; written like its neighbours it would be a different key.
    read("move_wall_passing_Num", gadget.moveWallPassingNum);
    read("move_stop_delete_flag", gadget.moveStopDeleteFlag);
    read("normal_move", gadget.normalMove);
    read("normal_move_tick", gadget.normalMoveTick);
    read("normal_move_speed", gadget.normalMoveSpeed);
    read("continuity_move", gadget.continuityMove);
}

} // namespace

// The three numbers come from the caller, not from the JSON. sourceId is also handed on to the
// gadget's skills, while parentId and index stay with the gadget.
void GameStruct::createGadgetInfo(JSON::Value json, BattleGadgetData& gadget, int32_t sourceId,
                                  int32_t parentId, int32_t index)
{
    // Clearing has to come first, or it would wipe the three numbers set below. It also restores
    // the defaults, which Missing::Keep then leaves standing where a key is absent.
    gadget = {};
    gadget.sourceId = sourceId;
    gadget.parentId = parentId;
    gadget.index = index;

    const FieldReader read(json, Missing::Keep);
    readLook(read, gadget);
    readBody(read, gadget);
    readFight(read, gadget);
    readStay(read, gadget);
    readMovement(read, gadget);
    // Lives outside the callback and is captured by reference, so it counts on from call to call:
    // the first skill gets sourceIndex 0, the second 1. It starts at 0 again for the next gadget.
    int32_t place = 0;
    read("skills", gadget.skills, [&](JSON::Value json, BattleSkillData& skill) {
        createSkillParameter(json, skill, sourceId, BattleSkillData::GadgetSkill, place++);
    });
}

// The index is only passed through to the gadget inside; BattleSkillGadget has no field for it.
void GameStruct::createSkillGadgetInfo(JSON::Value json, BattleSkillGadget& gadget, int32_t sourceId,
                                       int32_t index)
{
    constexpr int32_t kNoParent = -1;
    const FieldReader read(json);
    read("skill_id", gadget.skillId);
    read("gadget", gadget.gadget, [&](JSON::Value json, BattleGadgetData& data) {
        createGadgetInfo(json, data, sourceId, kNoParent, index);
    });
    read("type", gadget.type);
    read("type_param", gadget.typeParam);
    read("min", gadget.min);
    read("max", gadget.max);
    read("gadget_attack_rate", gadget.gadgetAttackRate);
    read("position_list", gadget.positionList, [](JSON::Value json, BattleSkillGadget::PosData& place) {
        const FieldReader read(json);
        read("absolute", place.absolute);
        read("target_pos", place.targetPos);
        read("screencenter_pos", place.screencenterPos);
        read("x", place.x);
        read("y", place.y);
        read("link", place.link);
        read("wall_pos", place.wallPos);
        read("random_range", place.randomRange);
        read("move_angle", place.moveAngle);
        read("pos_type", place.posType);
    });
}

// Order matters at both ends: the reset must come before any read, and area_skill_id must be in
// the struct before the last loop copies it into the effects.
void GameStruct::createAreaSkillParameter(JSON::Value json, BattleAreaSkillData& skill)
{
    skill = {};
    const FieldReader read(json, Missing::Keep);
    read("area_skill_id", skill.areaSkillId);
    read("name", skill.name);
    read("exponent", skill.exponent);
    read("ruby", skill.ruby);
    read("icon_number", skill.iconNumber);
    read("motif_id", skill.motifId);
    read("area_create_action_type", skill.areaCreateActionType);
    read("area_active_action_type", skill.areaActiveActionType);
    read("area_time_type", skill.areaTimeType);
    read("area_time_param", skill.areaTimeParam);
    read("attack_area", skill.attackArea, createAreaSkillAttackArea);
    read("add_area_state_list", skill.addAreaStateList, createAreaSkillState);
    read("area_auto_z_order", skill.areaAutoZOrder);
    // The test is on the JSON value, not on the field just read. Where it fails, a written
    // area_z_order is ignored and areaZOrder keeps its value from the reset.
    if (json.getValue("area_auto_z_order")) read("area_z_order", skill.areaZOrder);
    read("area_create_effects", skill.areaCreateEffects, createAreaCreateEffect);
    read("area_active_effects", skill.areaActiveEffects, createAreaActiveEffect);
    // The owner is stamped after reading, because readAreaEffect overwrites the whole effect and
    // would set ownerId back to 0. The loop goes over pointers, so the lists are changed in place:
    // with area_skill_id 12, the effects in both end up with ownerId 12.
    for (auto* effects : {&skill.areaCreateEffects, &skill.areaActiveEffects}) {
        for (BattleSSData& effect : *effects)
            effect.ownerId = skill.areaSkillId;
    }
}

void GameStruct::createAreaSkillAttackArea(JSON::Value json, BattleAreaSkillAttackAreaData& area)
{
    // The common fields and the two below lie in the same JSON object. Missing::Keep applies only
    // to those two, since createAttackAreaInfo builds a reader of its own.
    createAttackAreaInfo(json, area);
    const FieldReader read(json, Missing::Keep);
    read("trace_parent", area.traceParent);
    read("wall_indexes", area.wallIndexes);
}

void GameStruct::createAreaSkillState(JSON::Value json, BattleAreaSkillState& state)
{
    const FieldReader read(json);
    read("add_area_state_id", state.addAreaStateId);
    read("add_area_state_overlap", state.addAreaStateOverlap);
    read("add_area_state_overwrite", state.addAreaStateOverwrite);
    read("add_area_state_cancel", state.addAreaStateCancel);
    read("add_area_state_turn", state.addAreaStateTurn);
    read("add_area_state_param", state.addAreaStateParam);
    read("add_area_state_calc_type", state.addAreaStateCalcType);
}

namespace {

/// Area effects tell only their file and their layer.
void readAreaEffect(JSON::Value json, BattleSSData& effect, int32_t kind)
{
    // One number fills both fields: 0 for create effects, 1 for active ones. The other fields go
    // back to their defaults, and a direction_kind or position in the JSON has no influence, as
    // neither key is read.
    effect = {.directionKind = kind, .position = kind};
    const JSON::FieldReader read(json);
    read("filename", effect.filename);
    read("z_kind", effect.zKind);
}

} // namespace

void GameStruct::createAreaCreateEffect(JSON::Value json, BattleSSData& effect)
{
    readAreaEffect(json, effect, 0);
}

void GameStruct::createAreaActiveEffect(JSON::Value json, BattleSSData& effect)
{
    readAreaEffect(json, effect, 1);
}

void GameStruct::createAntiAreaSkillParameter(JSON::Value json, BattleAntiAreaSkillData& skill)
{
    skill = {};
    const FieldReader read(json, Missing::Keep);
    read("anti_area_skill_id", skill.antiAreaSkillId);
    read("name", skill.name);
    read("exponent", skill.exponent);
    read("ruby", skill.ruby);
    read("icon_number", skill.iconNumber);
    read("motif_id", skill.motifId);
    read("invalid_state", skill.invalidState);
    read("disable_state_icon", skill.disableStateIcon);
    read("resist_type", skill.resistType);
    read("resist_state_param", skill.resistStateParam);
    // Fetched without the reader so that it can be checked first: an empty name leaves what the
    // reset put into effectFilename.
    const std::string file = JSON::getString(json, "effect_filename");
    if (!file.empty()) skill.effectFilename = file;
}
