#pragma once

#include "battle/unit/CharacterSkillInfo.h"
#include "engine/base/callback.h"

class GXSSTextureChangeDataKemo;

/// What the battle says in words: skill names, cut-ins and the lines of its units. Delays are frames.
namespace Zyn {

/// The texts of the battle's dialogs, by their place in the file; empty where there is none.
std::string battleMessage(int index);

/// Lines that an animation calls up: give one to `setCallbackForUserdata`.
engine::Callback mShowBossMessageCallBack(Battle& battle);
engine::Callback mShowBossQuietusMessageCallBack(Battle& battle, const std::string& line);
engine::Callback mShowQuietusMessageCallBack(ZynBattleData& unit);
engine::Callback mShowRetireMessageCallBack(ZynBattleData& unit);

/// These two give the frame after the cut-in.
int mSetSkillCommonCutin(const CharacterSkillInfo* skill, ZynBattleData& unit, int frame);
int mSetAreaSkillCommonCutin(const BattleAreaSkillData* skill, ZynBattleData& unit, int frame);
void mSetSkillNameMessage(Battle& battle, ZynBattleData* unit, const CharacterSkillInfo& skill, int frame,
                          bool forced);
/// The names of its support skills, while it is held.
void mSetAbilityName(const ZynBattleData& unit);
void mClearAbilityName(Battle& battle);
/// Big words over the foot of the field. They take the place of those before.
void showTelop(Battle& battle, const std::string& file, const GXSSTextureChangeDataKemo* change = nullptr);
void mShowTaptelop(Battle& battle, const std::string& image);

} // namespace Zyn
