#pragma once

#include <string>

// The sounds that the game plays by number. A number is the place in the list of files, which other data
// counts on: new sounds go to the end.

/// Music, which loops.
enum class SOUND_BGM {
    kOpening = 0,
    kTopPage = 1,
    kCommon = 2, ///< home and most menus
    kQuestSelectMain = 3,
    kQuestSelectScenario = 4,
    kQuestSelectSpecial = 5,
    kScenarioSerious = 6,
    kScenarioBattle = 7,
    kScenarioTension = 8,
    kScenarioComedy = 9,
    kQuestIndoor = 10,
    kQuestCity = 11,
    kQuestNature = 12,
    kQuestStrongEnemy = 13,
    kQuestBrevan = 14,
    kQuestAnsel = 15,
    kQuestMirek = 16,
    kQuestVorn = 17,
    kQuestVornMansion = 18,
    kQuestResult = 19,
    kMission = 20,
    kBattle = 21,
    kBattleBoss = 22,
    kBattleBossVorn = 23,
    kBattleBossTaldo = 24,
    kBattleBossVorn2 = 25,
    kBattleRaid = 26,
    kGashaTopPage = 27,
    kGashaDirection = 28, ///< a draw, a unit that changes
    kZnfPage = 29,
    kUnitComposition = 30,
    kUnitLimit = 31,
    kQuestFrog = 32,
    kSpecialBattle3 = 33,
    kSpecialBattle4 = 34,
    kZnfPage2 = 35,
    kScenario101 = 36,
    kSpecialBattle2 = 37,
};
inline constexpr int kSoundBgmCount = 38;

/// Short pieces that are played once, over lowered music.
enum class SOUND_JIN {
    kLoginBonus = 0,
    kMissionClear = 1,
    kBattleRush = 2,
    kBossRush = 3,
    kVictory = 4,
    kDefeat = 5,
    kRaidEncounter = 6,
    kUserLevelUp = 7,
    kUnitLevelUp = 8,
    kUnitRankUp = 9,
    kUnitArousal = 10,
    kNormalUnitGet = 11,
    kRareUnitGet = 12,
    kSuperRareUnitGet = 13,
    kLimitRingGet = 14,
    kStageClearGet = 15,
    kDropCompleteGet = 16,
};
inline constexpr int kSoundJinCount = 17;

/// Effects. Only those that the code plays by number have a name here; SOUND_SE(n) is any other.
enum class SOUND_SE {
    kGameStart = 0,
    kDecideSmall = 1,
    kDecide = 2,      ///< every button
    kDecideLarge = 3, ///< the bars at the top and foot
    kCancel = 4,
    kCancelSmall = 5,
    kSlide = 6,
    kQuestStart = 7,
    kUnitHit = 19,
    kSmash = 20,
    kTeamChanged = 49,
    kEquipmentChanged = 50,
    kParameterUp = 51,
    kKnockout = 55,
    kSkillLevelUp = 64,
    kItemOpen = 67,
    kNewUnit = 68,
    kBackAttack = 72,
    kDialClick = 233,
    kAreaBreak = 265,
    kBonus = 310,
    kExperienceGauge = 342,
};
inline constexpr int kSoundSeCount = 385;

/// The sound's file; empty for a number that the list doesn't have.
std::string soundFile(SOUND_BGM number);
std::string soundFile(SOUND_JIN number);
std::string soundFile(SOUND_SE number);
