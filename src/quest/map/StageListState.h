#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// What the stage list remembers between visits, and what other screens leave for it. Where the player is
/// stands in `MapPlace`.
class StageListState {
public:
    /// The chapter, 1 to 5, that stands behind the parts 1 to 5. 0 keeps the old one.
    static void sSetSenarioPartId(int part)
    {
        if (part != 0) sSenarioPartId = part;
    }
    static int sGetSenarioPartId() { return sSenarioPartId; }

    static inline float sListViewScrollPerY = 1;             ///< 1 at the top
    static inline bool sReplacedSceneFromOtherScene = false; ///< the list comes out of the dark
    static inline bool sExtraAnimationOffFlag = false;       ///< one part is giving way to another

    // --- What a quest's result leaves for it

    /// Such as "open_next_stage": the map shows each once.
    static inline std::vector<std::string> sHookCommands;
    static bool hasHookCommand(std::string_view name);
    /// The guide says it once. Before the first quest it comes from the tutorial.
    static inline std::string sZNFAdvice;
    /// The player has just reached the rank from which the help on abilities is worth reading.
    static inline bool sShowsAbilityHelp = false;

    // --- The first side map: a glitter hides in each stage, and frogs grow at its fountain

    static inline int sGlitterCount = 0; ///< still to be found
    static inline int64_t sGlitterEventId = 0;
    /// Stages whose glitter was found.
    static void sSetArchivedStages(std::vector<int32_t> stageIds) { sArchivedStages = std::move(stageIds); }
    static void sAddArchivedStages(int32_t stageId);
    static bool sIsArchivedStage(int32_t stageId);

    /// What that screen has left at the fountain; the map's badge takes it when it is seen again.
    static inline std::optional<int> sFrogCount;

private:
    static inline int sSenarioPartId = 0;
    static inline std::vector<int32_t> sArchivedStages;
};
