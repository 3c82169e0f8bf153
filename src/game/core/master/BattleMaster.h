#pragma once

#include "game/core/json/JSON.h"
#include "game/core/master/BattleAreaSkillData.h"
#include "game/core/master/BattleSkillData.h"

/// Reads the battle's rules from its data files and from the answers that begin a quest. A record begins with
/// its defaults, whatever it held.
namespace GameStruct {

/// `sourceId` is the file's own skill, for it and all within it; in a gadget's file, the gadget's id below 0.
void createSkillParameter(JSON::Value json, BattleSkillData& skill, int32_t sourceId,
                          BattleSkillData::kSkillType type = BattleSkillData::File, int32_t index = 0);
void createSkillState(JSON::Value json, BattleSkillState& state, int32_t sourceId);
void createSkillDamageBoost(JSON::Value json, BattleSkillDamageBoost& boost, int32_t sourceId);
void createSmashEffect(JSON::Value json, BattleSkillData::SmashEffect& effect);
void createAttackAreaInfo(JSON::Value json, BattleAttackAreaData& area);
void createSkillPieceInfo(JSON::Value json, BattlePieceData& piece);
void createSpriteStudioInfo(JSON::Value json, BattleSSData& animation);
void createMoveSpriteStudioInfo(JSON::Value json, BattleSkillData::MoveSSData& animation);

/// The last three tell where a gadget comes from; -1 where that doesn't apply.
void createGadgetInfo(JSON::Value json, BattleGadgetData& gadget, int32_t sourceId, int32_t parentId,
                      int32_t index);
void createSkillGadgetInfo(JSON::Value json, BattleSkillGadget& gadget, int32_t sourceId, int32_t index);

void createAreaSkillParameter(JSON::Value json, BattleAreaSkillData& skill);
void createAreaSkillAttackArea(JSON::Value json, BattleAreaSkillAttackAreaData& area);
void createAreaSkillState(JSON::Value json, BattleAreaSkillState& state);
void createAreaCreateEffect(JSON::Value json, BattleSSData& effect);
void createAreaActiveEffect(JSON::Value json, BattleSSData& effect);
void createAntiAreaSkillParameter(JSON::Value json, BattleAntiAreaSkillData& skill);

} // namespace GameStruct
