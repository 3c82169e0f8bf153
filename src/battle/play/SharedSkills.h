#pragma once

#include "battle/unit/CharacterSkillInfo.h"

namespace Zyn {

class Battle;

/// The skills that belong to no unit: the team's leader skills, the wave's round skills, and those that a
/// skill has left behind. Their chances are rolled with `Rolled`.
class SharedSkills {
public:
    explicit SharedSkills(Battle& battle) : battle_(battle) {}

    Skills leaderSkills;
    Skills roundSkillArray;
    Skills sNoParentSkillArray;

    /// From the player's deck.
    void gInitLeaderSkill();
    /// Those with a number of uses get them back, after a continue.
    void gRecoveryLeaderSkill();
    /// Whether it is a leader skill, or linked to one at any depth.
    bool gCheckLeaderSkill(const CharacterSkillInfo* skill) const;
    static bool gIsMovementCheckCountLeaderSkill(const CharacterSkillInfo* skill);

    /// From the quest's present wave.
    void initRoundSkill();

    void addNoParentSkill(const BattleSkillData& data);
    bool isNoParentSkill(const CharacterSkillInfo* skill) const;
    /// Spends one use; the skill ends with its last.
    void useNoParentSkillUseCount(CharacterSkillInfo& skill);

private:
    Battle& battle_;
};

/// Whether each activation takes one from its use counter.
bool countsItsUses(const BattleSkillData& data);

/// Each skill draws for its chance, before its linked skills do.
void setSuccessFlags(const Skills& skills);
void clearSuccessFlags(const Skills& skills);
/// The same for everybody on the field, and then for the leader skills.
void mSetSkillActionSuccessFlag(Battle& battle);
void mClearSkillActionSuccessFlag(Battle& battle);

} // namespace Zyn
