/*
 * Reads a skill from JSON with everything that hangs on it: states, damage boosts, further skills,
 * gadgets, areas and animations. createSkillParameter is the hub: it clears the skill, notes where
 * it came from, lets topic helpers copy the flat keys and list helpers build the nested parts.
 * Those parts can lead back to it, so the calls go as deep as the data nests. The source id
 * travels down unchanged, while type and index are set anew for each list of skills. Two queries
 * at the end work on the finished data.
 */
#include "game/core/json/FieldReader.h"
#include "game/core/master/BattleMaster.h"

#include <algorithm>

using JSON::FieldReader;
using Missing = FieldReader::Missing;

namespace {

// Appends without clearing; both callers reset the owner of the list first, so reading into a used
// struct doesn't double the entries. The index counts within this one list, so the first added
// skill and the first chained one both get 0 and differ by type.
void readSkills(JSON::Value list, std::vector<BattleSkillData>& skills, int32_t sourceId,
                BattleSkillData::kSkillType type)
{
    int32_t index = 0;
    // The reference from emplace_back stays valid during the nested reading, because deeper skills
    // go into the new skill's own lists and not into this one.
    for (JSON::Value json : list)
        GameStruct::createSkillParameter(json, skills.emplace_back(), sourceId, type, index++);
}

// No type is handed on, so a gadget's index doesn't tell whether it came from gadget_data or
// change_gadget_data: both start at 0.
void readGadgets(JSON::Value list, std::vector<BattleSkillGadget>& gadgets, int32_t sourceId)
{
    int32_t index = 0;
    for (JSON::Value json : list)
        GameStruct::createSkillGadgetInfo(json, gadgets.emplace_back(), sourceId, index++);
}

// Takes the JSON instead of the caller's reader, and so works without Missing::Keep. battleSkillId
// must already be filled, as it's copied into each animation: with battle_skill_id 305, they all
// get ownerId 305.
void readAnimations(JSON::Value skillJson, BattleSkillData& skill)
{
    // Pairs each key with a pointer to the member it fills, so that one loop handles all nine
    // lists. A further list of BattleSSData needs only a row here, and its owner is stamped as
    // well.
    constexpr std::pair<const char*, std::vector<BattleSSData> BattleSkillData::*> kLists[] = {
        {"operation_sprite_studios", &BattleSkillData::operationSpriteStudios},
        {"movement_sprite_studios", &BattleSkillData::movementSpriteStudios},
        {"target_select_sprite_studios", &BattleSkillData::targetSelectSpriteStudios},
        {"attack_effects", &BattleSkillData::attackEffects},
        {"move_start_sprite_studios", &BattleSkillData::moveStartSpriteStudios},
        {"move_restart_sprite_studios", &BattleSkillData::moveRestartSpriteStudios},
        {"action_end_sprite_studios", &BattleSkillData::actionEndSpriteStudios},
        {"end_sprite_studios", &BattleSkillData::endSpriteStudios},
        {"piece_sprite_studios", &BattleSkillData::pieceSpriteStudios},
    };
    const FieldReader read(skillJson);
    for (const auto& [key, list] : kLists) {
        read(key, skill.*list, GameStruct::createSpriteStudioInfo);
        for (BattleSSData& animation : skill.*list)
            animation.ownerId = skill.battleSkillId;
    }
    // Can't be a row of the table, because its elements are MoveSSData; the owner goes one level
    // deeper, into ss.
    read("move_sprite_studios", skill.moveSpriteStudios, GameStruct::createMoveSpriteStudioInfo);
    for (BattleSkillData::MoveSSData& animation : skill.moveSpriteStudios)
        animation.ss.ownerId = skill.battleSkillId;
}

// The field repeat isn't read here, so it keeps the 1 it has in a cleared skill.
void readSmashCondition(JSON::Value json, BattleSkillData::SmashCondition& condition)
{
    using Condition = BattleSkillData::SmashCondition;
    const FieldReader read(json);
    read("combo_count", condition.comboCount);
    read("enemy_count", condition.enemyCount);
    read("enemy_category_kind_involve_count", condition.enemyCategoryKindInvolveCount);
    read("ally_count", condition.allyCount);
    read("unit_count", condition.unitCount);
    read("both_wrap", condition.bothWrap);
    read("good_relation", condition.goodRelation);
    read("hp_rates", condition.hpRates, [](JSON::Value json, Condition::RateInfo& rate) {
        const FieldReader read(json);
        read("is_self", rate.isSelf);
        read("is_or_less", rate.isOrLess);
        read("rate", rate.rate);
    });
    read("elements", condition.elements, [](JSON::Value json, Condition::Elements& elements) {
        const FieldReader read(json);
        read("red", elements.red);
        read("blue", elements.blue);
        read("green", elements.green);
        read("white", elements.white);
        read("black", elements.black);
        read("gold", elements.gold);
        read("silver", elements.silver);
    });
    read("attributes", condition.attributes,
         [](JSON::Value json, CharacterGroups& groups) { groups.read(json); });
}

void readTexts(const FieldReader& read, BattleSkillData& skill)
{
    read("battle_skill_id", skill.battleSkillId);
    read("name", skill.name);
    read("exponent", skill.exponent);
    read("ruby", skill.ruby);
    read("icon_name", skill.iconName);
    read("icon_number", skill.iconNumber);
    read("cost", skill.cost);
}

// Some keys mix underscores and capitals, such as incubation_actionCount. They have to match the
// JSON, so evening them out would make them miss their values.
void readTrigger(const FieldReader& read, BattleSkillData& skill)
{
    read("movement_type", skill.movementType);
    read("movement_use_max", skill.movementUseMax);
    read("action_type", skill.actionType);
    read("action_type_param", skill.actionTypeParam);
    read("action_type_param_sub", skill.actionTypeParamSub);
    read("action_rate", skill.actionRate);
    read("not_action_backattack", skill.notActionBackattack);
    read("time_type", skill.timeType);
    read("time_param", skill.timeParam);
    read("use_count", skill.useCount);
    read("incubation_turn", skill.incubationTurn);
    read("incubation_actionCount", skill.incubationActionCount);
    read("incubation_friendActionCount", skill.incubationFriendActionCount);
    read("cancel_standby_skill", skill.cancelStandbySkill);
    read("stack_skill_cancel", skill.stackSkillCancel);
}

// One function reads the single attack_area and the elements of both lists, so an area has the
// same keys wherever it stands in a skill.
void readTargets(const FieldReader& read, BattleSkillData& skill)
{
    read("enemy_tap_type", skill.enemyTapType);
    read("enemy_ai", skill.enemyAi);
    read("attack_area", skill.attackArea, GameStruct::createAttackAreaInfo);
    read("target_select_attack_areas", skill.targetSelectAttackAreas, GameStruct::createAttackAreaInfo);
    read("add_attack_areas", skill.addAttackAreas, GameStruct::createAttackAreaInfo);
    read("view_attack_area", skill.viewAttackArea);
    read("remove_attack_area", skill.removeAttackArea);
    read("target_control", skill.targetControl);
    read("target_add_action", skill.targetAddAction);
    read("no_target", skill.noTarget);
    read("enemy_target_through", skill.enemyTargetThrough);
}

void readDamage(const FieldReader& read, BattleSkillData& skill)
{
    read("effect_type", skill.effectType);
    read("damage_calc", skill.damageCalc);
    read("damage_calc_mode", skill.damageCalcMode);
    read("damage_calc_param", skill.damageCalcParam);
    read("damage_calc_sub_param", skill.damageCalcSubParam);
    read("damage_calc_reflection_kind", skill.damageCalcReflectionKind);
    read("damage_rate", skill.damageRate);
    read("damage_rate_max", skill.damageRateMax);
    read("knock_back_power", skill.knockBackPower);
    read("knock_back_type", skill.knockBackType);
    read("shuffle_action_count", skill.shuffleActionCount);
    read("add_action_count", skill.addActionCount);
    read("add_action_count_type", skill.addActionCountType);
    read("gadget_break", skill.gadgetBreak);
    read("back_attack", skill.backAttack);
    read("counter_invalid", skill.counterInvalid);
    read("no_hit_count", skill.noHitCount);
    read("no_hit_count_wall", skill.noHitCountWall);
}

// The three rates are 1, not 0, when their key is absent, because the reader passed in runs with
// Missing::Keep on a cleared skill.
void readMovement(const FieldReader& read, BattleSkillData& skill)
{
    read("movable_tick_rate", skill.movableTickRate);
    read("density_rate", skill.densityRate);
    read("restitution_rate", skill.restitutionRate);
    read("move_disabled", skill.moveDisabled);
    read("suspension", skill.suspension);
    read("rally_through", skill.rallyThrough);
    read("rally_through_param", skill.rallyThroughParam);
    read("battle_through", skill.battleThrough);
    read("firm", skill.firm);
    read("hide", skill.hide);
    read("self_destruction", skill.selfDestruction);
    read("copy_body", skill.copyBody);
    read("double_action_type", skill.doubleActionType);
    read("double_action", skill.doubleAction);
    read("one_more_delay", skill.oneMoreDelay);
    read("tap_lock_off", skill.tapLockOff);
    read("stop_move", skill.stopMove);
    read("continuity_move", skill.continuityMove);
    read("continuity_move_tap_lock", skill.continuityMoveTapLock);
    read("change_direction", skill.changeDirection);
    read("random_direction", skill.randomDirection);
    read("change_direction_weak_mine", skill.changeDirectionWeakMine);
    read("change_direction_type", skill.changeDirectionType);
}

void readSmash(const FieldReader& read, BattleSkillData& skill)
{
    read("smash_range_add", skill.smashRangeAdd);
    read("smash_range_rate_max", skill.smashRangeRateMax);
    read("smash_condition", skill.smashCondition, readSmashCondition);
    read("smash_effects", skill.smashEffects, GameStruct::createSmashEffect);
    read("smash_chain_skill_id", skill.smashChainSkillId);
}

// An absent overlap_skill_sort_num leaves -1, so a written 0 can be told from none.
void readOverlap(const FieldReader& read, BattleSkillData& skill)
{
    read("overlap_skill_flag", skill.overlapSkillFlag);
    read("not_overlap_finish", skill.notOverlapFinish);
    read("extension_effect_flag", skill.extensionEffectFlag);
    read("overlap_skill_sort_num", skill.overlapSkillSortNum);
    read("set_gadget_preceding", skill.setGadgetPreceding);
    read("recreate_gadet_flag", skill.recreateGadgetFlag); // as the files spell it
}

// bustup_view is the one flag here that starts out true, so a skill has to write false to turn it
// off. The two world action frames are unsigned 16-bit fields and hold 0 to 65535.
void readLook(const FieldReader& read, BattleSkillData& skill)
{
    read("change_background", skill.changeBackground);
    read("bustup_view", skill.bustupView);
    read("popup_view", skill.popupView);
    read("rot_coin_view", skill.rotCoinView);
    read("damage_view", skill.damageView);
    read("damage_view_offset", skill.damageViewOffset);
    read("effect_only_once", skill.effectOnlyOnce);
    read("use_finish_action", skill.useFinishAction);
    read("world_action", skill.worldAction);
    read("world_action_start_frame", skill.worldActionStartFrame);
    read("world_action_end_frame", skill.worldActionEndFrame);
    read("change_piece", skill.changePiece, GameStruct::createSkillPieceInfo);
}

} // namespace

// Reads one skill and, through its lists, those nested in it. sourceId is the same for them all;
// type and index tell by which list a skill was reached. The three together aren't unique: two
// nested skills can each have a first chain skill, marked ChainSkill and 0.
void GameStruct::createSkillParameter(JSON::Value json, BattleSkillData& skill, int32_t sourceId,
                                      BattleSkillData::kSkillType type, int32_t index)
{
    // Comes first because it would wipe the source fields below, and because readSkills and
    // readGadgets only append to their lists.
    skill = {};
    skill.sourceId = sourceId;
    skill.sourceType = type;
    skill.sourceIndex = index;

    // Keep lets defaults other than 0 survive an absent key, for instance movementType 3 and
    // damageRate 1.
    const FieldReader read(json, Missing::Keep);
    // Has to run before readAnimations, which needs the battleSkillId filled here.
    readTexts(read, skill);
    readTrigger(read, skill);
    readTargets(read, skill);
    readDamage(read, skill);
    readMovement(read, skill);
    readSmash(read, skill);
    readOverlap(read, skill);
    readLook(read, skill);
    readAnimations(json, skill);
    // The lambda is there to pass sourceId along, which the skills inside a state need.
    read("add_state_list", skill.addStateList,
         [&](JSON::Value json, BattleSkillState& state) { createSkillState(json, state, sourceId); });
    read("damage_boost_conditions", skill.damageBoostConditions,
         [&](JSON::Value json, BattleSkillDamageBoost& boost) {
             createSkillDamageBoost(json, boost, sourceId);
         });
    // Nested skills get the sourceId handed in, not this skill's own id. With sourceId 7 and
    // battle_skill_id 20, the first chain skill gets sourceId 7, ChainSkill and index 0.
    readSkills(json.getValue("add_skills"), skill.addSkills, sourceId, BattleSkillData::AddSkill);
    readSkills(json.getValue("chain_skills"), skill.chainSkills, sourceId, BattleSkillData::ChainSkill);
    readGadgets(json.getValue("gadget_data"), skill.gadgetData, sourceId);
    readGadgets(json.getValue("change_gadget_data"), skill.changeGadgetData, sourceId);
}

// Serves both the skill's add_state_list and the state_list of a damage boost. Counting restarts
// for each state, so the first skills of two states under one source carry the same sourceId, type
// and index.
void GameStruct::createSkillState(JSON::Value json, BattleSkillState& state, int32_t sourceId)
{
    state = {};
    const FieldReader read(json);
    read("add_state_id", state.addStateId);
    read("add_state_immediately_apply", state.addStateImmediatelyApply);
    read("add_state_action_type", state.addStateActionType);
    read("add_state_overlap_flag", state.addStateOverlapFlag);
    read("add_state_overwrite_flag", state.addStateOverwriteFlag);
    read("add_state_skill_cancel", state.addStateSkillCancel);
    read("add_state_turn", state.addStateTurn);
    read("add_state_param", state.addStateParam);
    read("incubation_turn", state.incubationTurn);
    readSkills(json.getValue("skills"), state.skills, sourceId, BattleSkillData::StateSkill);
}

// The boost stores no source id; it takes one only for the skills inside its states.
void GameStruct::createSkillDamageBoost(JSON::Value json, BattleSkillDamageBoost& boost, int32_t sourceId)
{
    boost = {};
    const FieldReader read(json);
    read("effect_type", boost.effectType);
    read("area_type", boost.areaType);
    read("area_type_param", boost.areaTypeParam);
    read("use_type", boost.useType);
    read("power", boost.power);
    read("powermax", boost.powermax);
    read("action_type", boost.actionType);
    read("action_type_param", boost.actionTypeParam);
    read("show_action_area", boost.showActionArea);
    read("damage_calc", boost.damageCalc);
    read("damage_calc_mode", boost.damageCalcMode);
    read("damage_calc_param", boost.damageCalcParam);
    read("damage_calc_sub_param", boost.damageCalcSubParam);
    read("damage_calc_reflection_kind", boost.damageCalcReflectionKind);
    read("generation_target_kind", boost.generationTargetKind);
    read("add_action_count_type", boost.addActionCountType);
    read("add_action_count", boost.addActionCount);
    read("state_list", boost.stateList,
         [&](JSON::Value json, BattleSkillState& state) { createSkillState(json, state, sourceId); });
}

// Area skills use this too: createAreaSkillAttackArea calls it for the common fields. The area
// isn't cleared, so only the fields named here are touched.
void GameStruct::createAttackAreaInfo(JSON::Value json, BattleAttackAreaData& area)
{
    const FieldReader read(json);
    read("area_type", area.areaType);
    read("area_type_w", area.areaTypeW);
    read("area_type_h", area.areaTypeH);
    read("target_type", area.targetType);
    read("target_side", area.targetSide);
    read("target_base_side_flag", area.targetBaseSideFlag);
    read("sort_type", area.sortType);
    read("attacked_target", area.attackedTarget);
    read("target_condition", area.targetCondition);
    read("target_condition_param", area.targetConditionParam);
    read("offset_x", area.offsetX);
    read("offset_y", area.offsetY);
    read("rot", area.rot);
}

void GameStruct::createSkillPieceInfo(JSON::Value json, BattlePieceData& piece)
{
    const FieldReader read(json);
    read("change_type", piece.changeType);
    read("name", piece.name);
    read("use_ss_data", piece.useSsData);
    read("loop", piece.loop);
    read("target_type", piece.targetType);
    read("target_type_param", piece.targetTypeParam);
    read("x", piece.x);
    read("y", piece.y);
    read("w", piece.w);
    read("h", piece.h);
    read("scale_x", piece.scaleX);
    read("scale_y", piece.scaleY);
    read("offset_x", piece.offsetX);
    read("offset_y", piece.offsetY);
}

// Goes one link deep. If A chains B, B chains C and only C gives the state, B answers true and A
// false. Added skills, skills inside states and the states of damage boosts aren't searched.
bool BattleSkillData::hasAddState(kBattleState state) const
{
    const auto gives = [&](const BattleSkillData& skill) {
        return std::ranges::count(skill.addStateList, state, &BattleSkillState::addStateId) > 0;
    };
    return gives(*this) || std::ranges::any_of(chainSkills, gives);
}

// Limits with isSelf false are passed over. With own limits of at most 0.5 and at least 0.2, a
// rate of 0.3 fits, 0.5 fits too because the bounds are included, and 0.1 doesn't.
bool BattleSkillData::SmashCondition::isMeetState(float hpRate) const
{
    const auto isOwn = [](const RateInfo& limit) { return limit.isSelf; };
    // all_of alone would be true for an empty list or one without own limits, so any_of first
    // demands at least one.
    return std::ranges::any_of(hpRates, isOwn) && std::ranges::all_of(hpRates, [&](const RateInfo& limit) {
               return !limit.isSelf || (limit.isOrLess ? hpRate <= limit.rate : hpRate >= limit.rate);
           });
}
