#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// What the stage list remembers between visits, and what other screens leave for it.
class StageListState {
public:
    /// Stands for "no stage chosen yet".
    static constexpr int kDefaultContentId = 10001;

    // --- Where the player was. Setting an id to 0 keeps the old one.

    /// The `StagePart` with which the list opens; survives a restart.
    static void sSetLastPartId(int part);
    static int sGetLastPartId();
    /// Takes the stored part again, which a quest's screens may have changed.
    static void forgetLastPart() { sLastPartId = -1; }
    static void sSetPrevPartId(int part);
    static int sGetPrevPartId();
    /// The chapter, 1 to 5, that stands behind the parts 1 to 5.
    static void sSetSenarioPartId(int part) { keep(sSenarioPartId, part); }
    static int sGetSenarioPartId() { return sSenarioPartId; }
    /// The stage.
    static void sSetLastContentId(int stageId) { keep(sLastContentId, stageId); }
    static int sGetLastContentId() { return sLastContentId; }
    static void sSetLastStageMapId(int id) { keep(sLastStageMapId, id); }
    static int sGetLastStageMapId() { return sLastStageMapId; }

    static inline float sListViewScrollPerY = 1;             ///< 1 at the top
    static inline bool sReplacedSceneFromOtherScene = false; ///< the list comes out of the dark
    static inline bool sExtraAnimationOffFlag = false;       ///< one part is giving way to another

    // --- What a quest's result leaves for it

    /// Such as "open_next_stage": the map shows each once.
    static inline std::vector<std::string> sHookCommands;
    static bool hasHookCommand(std::string_view name);
    /// The guide says it once.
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
    static void keep(int& last, int id)
    {
        if (id != 0) last = id;
    }

    static inline int sLastPartId = 0;
    static inline int sSenarioPartId = 0;
    static inline int sLastContentId = 0;
    static inline int sLastStageMapId = 0;
    static inline std::vector<int32_t> sArchivedStages;
};
