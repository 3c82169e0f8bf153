#pragma once

#include <cstdint>

/// The lessons that a wave can be: the values of `globals().sTutorialMode` and of a wave's `tutorialId`.
enum kTutorialMode : int32_t {
    kNoTutorial = 0,
    // The three waves of the very first quest, which the server knows nothing of.
    kTutorialFling = 101,
    kTutorialSmash = 102,
    kTutorialBoss = 103,
    kLastOfflineTutorial = 200,
    // The first real quest.
    kTutorialUnitDrop = 501,
    kTutorialItemDrop = 502,
    kTutorialSkill = 503,

    kTutorialBackAttack = 603,
    kTutorialLimitBattle = 800,
    kTutorialSoulChip = 901,
    kTutorialSoulChipDone = 910,
    kTutorialRoundSkill = 1001,
    kTutorialLimitBattleWalls = 1101,
};

constexpr bool isOfflineTutorial(int32_t mode)
{
    return mode > kNoTutorial && mode <= kLastOfflineTutorial;
}
