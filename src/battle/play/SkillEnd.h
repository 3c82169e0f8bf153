#pragma once

class ZynBattleData;

namespace Zyn {

class Battle;
class CharacterSkillInfo;

/// Everybody loses the states that the skill has given for as long as it lasts.
void takeStatesBack(Battle& battle, const CharacterSkillInfo& skill);
/// The same, and cancels the skill.
void mRemoveSkill(ZynBattleData& unit, CharacterSkillInfo& skill);
/// Drops the waiting records of a skill that ends, and queues its end animation; then those of its linked
/// skills.
void mSetSkillEndStack(CharacterSkillInfo& skill, ZynBattleData& unit, const CharacterSkillInfo* parent,
                       bool removePieceEffect);
/// The same for those of the unit's active skills that change the background, or for those that don't.
void mSetSkillEndStack(ZynBattleData& unit, bool backgroundSkills);

} // namespace Zyn
