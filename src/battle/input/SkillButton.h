#pragma once

// A tap on a unit switches its command skill on, so that it stands by for the launch, or off again.

class ZynBattleData;
struct CalcDamageOption;
enum class kActionType : int;

namespace Zyn {

class Battle;
class CharacterSkillInfo;
struct SkillEffectPhaseStackData;

/// True when the tap switched something.
bool mToggleStandbySkill(ZynBattleData& unit, bool changesStep);
/// Whether the unit has a command skill that it can pay for and use now.
bool mIsMovementButtonSkill(ZynBattleData& unit);
/// Whether it is an enemy that will use its skill in this turn.
bool mCheckSkillReservation(ZynBattleData& unit);
/// Makes the skill ready, or plays it if it acts at once. True when that has cost the unit its move.
bool mMovementSkill(ZynBattleData& unit, CharacterSkillInfo& skill);
/// Undoes that; true when the skill had suspended the unit.
bool mRemoveStandbySkill(ZynBattleData& unit, CharacterSkillInfo* skill);

/// Whether skills of this kind work from the reserve now.
bool checkActionTypeStandBySkill(kActionType kind);
/// Whether they ever do.
bool isActionTypeStandBySkill(kActionType kind);
bool checkHasDoubleStandBySkillUnit(const ZynBattleData& unit);
/// Whether the record may play while the player aims.
bool mCheckOperateSkill(Battle& battle, const SkillEffectPhaseStackData& record);
/// The unit leaves the field for the reserve.
void standbyProcess(Battle& battle, const ZynBattleData& leaver);

/// For a skill that hits without going through the queue; draws for the critical hit and the miss.
CalcDamageOption optionForHit(const ZynBattleData& user, const CharacterSkillInfo* skill,
                              const ZynBattleData& target);

} // namespace Zyn
