#pragma once

#include "battle/store/BattleDeckData.h"

#include <map>
#include <utility>
#include <vector>

// Who comes onto the field next. All choices give null when nobody fits.

/// The deck entries of the units that are on the field already.
using UnitsOnField = std::vector<BattleUnitData*>;

// The player's party.

int32_t gGetPartyMemberMax();
/// Those that are alive.
int32_t gGetPartyMemberNum();
/// The last place in the reserve's queue; -1 without a party.
int32_t gGetStandbyNumberMax();
/// Closes the queue up, so that it begins with 1.
void gResetStandbyNumber();

/// Who may come. A skill can hold its unit back until it is the last one, or keep it in a second reserve.
/// Once a wave runs, an empty field takes one of these, too, when there is nobody else.
enum class Reserve {
    Everybody, ///< also those who are held back
    Ready,     ///< only those who aren't
    LineUp,    ///< the same at a wave's start, where the second reserve is filled
};
/// The next own unit.
BattleUnitData* gGetFreePartyMemberData(const UnitsOnField& onField, Reserve who);

/// A unit counts up to three times: for its abilities, its own ability, and those that it imitates.
int32_t countHasDoubleStandBySkillUnit(const UnitsOnField& onField, bool mark);
int32_t countAliveUnitWithoutDoubleStandbyUnit();
/// The skill keeps its unit in the second reserve, and has a use left.
bool isCheckUsedDoubleStandBySkill_Single(const BattleSkillData& skill, const DungeonData::UnitData& unit);
// These two ask a skill and all that are linked to it.
bool isDoubleStanby_Single(const BattleSkillData& skill, const DungeonData::UnitData& unit);
bool isLastUnitStanbyPop_Single(const BattleSkillData& skill);

// The enemies.

/// The first that has yet to appear.
BattleUnitData* gGetFreePartyMemberData_Enemy(const UnitsOnField& onField);
/// One of the beaten, by lot. Bosses stay beaten; all others are healed.
BattleUnitData* gGetDeadPartyMemberData_Enemy(const UnitsOnField& onField);

/// What a limit battle asks for. Its deck ends with the medium boss, the boss and the fixed enemies.
struct LimitBattleDraw {
    bool fixed = false; ///< one of the fixed enemies, by their weights
    std::map<int32_t, int32_t> fixedEnemyWeights;
    bool mediumBossDue = false;
    int32_t mediumBossPlace = 0; ///< 0: there is none
    bool bossDue = false;
    bool bossAppeared = false;
};
/// Heals all enemies of the deck: each can come again and again.
BattleUnitData* gGetFreePartyMemberData_EnemyLimitBattle(const UnitsOnField& onField,
                                                         const LimitBattleDraw& draw);

/// By the weights of the poker's present rank. `round` counts the enemies that have come, this one included.
BattleUnitData* gGetFreePartyMemberData_EnemySoulPoker(const UnitsOnField& onField, int32_t round);

/// Enemy ids with their weights.
using RepopWeights = std::vector<std::pair<int64_t, int32_t>>;
/// One of them by lot; 0 of none.
int64_t getRepopEnemyId(const RepopWeights& weights);
BattleUnitData* getRepopEnemyInfo(int64_t enemyId);
