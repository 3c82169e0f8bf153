#pragma once

#include <cstdint>

/// The steps of the tutorial that one screen sets for another, by the screen that teaches them. Each screen
/// reads its own, and puts it back when the lesson has been given.
namespace Lessons {

struct Home {
    enum Step { kPresent = 0, kGasha = 1, kStage = 2, kUnit = 3, kMission = 4, kNone = 5 };
    static inline Step sCurrentTutorialStep = kNone;
    static bool isDue() { return sCurrentTutorialStep != kNone; }
};

/// The gift box leads to the first gift.
struct Present {
    static inline bool sIsTutorial = false;
};

/// The missions explain themselves.
struct Mission {
    static inline bool sbTutorialMode = false;
};

/// The top of the gacha leads to the first draw.
struct GashaIndex {
    enum Step { kFirstDraw = 0, kNone = 1 };
    static inline Step sCurrentTutorialStep = kNone;
};

/// The draw itself.
struct Gasha {
    enum Step { kFirstDraw = 0, kNone = 1, kGoodbye = 4 };
    static inline Step sCurrentTutorialStep = kNone;
};

/// The list of a stage's quests.
struct QuestStageIndex {
    enum Step {
        kCharacterBattle = 0,
        kFirstRank = 1,
        kNextRank = 2,
        kOwnTeam = 3,
        kAllRanks = 4,
        kSoulChip = 5,
        kMission = 6,
        kPointAtCharacterBattle = 7,
        kPointAtSoulChip = 8,
        kNone = 9
    };
    static inline Step sCurrentTutorialStep = kNone;
};

/// The choice of a team for the first quest.
struct QuestDeckSelect {
    static constexpr int kFirstGuest = 2;
    static inline int64_t sTutorialSupporterId = kFirstGuest; ///< the guest who comes along
    /// 0 is nobody, and keeps the guest.
    static void sSetSupporterId(int64_t id)
    {
        if (id != 0) sTutorialSupporterId = id;
    }
};

/// After the first fusion the menu of the units leads to the teams.
struct UnitMenu {
    enum Step { kPointAtTeams = 0, kNone = 1 };
    static inline Step sCurrentTutorialStep = kNone;
};

/// Which lesson `UnitTutorialScene` gives. The one on the menu goes on to the fusion by itself.
struct Unit {
    enum State { kMenuAndFusion = 0, kTeam = 1, kLimitBreak = 2, kAbilitySlot = 4 };
    static inline int sTutorialState = kMenuAndFusion;
};

/// The pages of help on abilities that a list shows when it opens next.
struct AbilityHelp {
    static inline bool abilityHelpAction = false; ///< the lists for limit breaks, assist and variable slots
    static inline bool abilitySlotHelpAction = false; ///< the editing of a team
};

/// The editing of a character battle's team.
struct UnitDeckEdit {
    /// The player comes from the character battle's page.
    static inline bool sRequestQuestEditTutorial = false;
};

/// Puts all of them back: one that was cut short would otherwise catch the player who comes next. On a new
/// day it still waits for its player.
void forget();

} // namespace Lessons
