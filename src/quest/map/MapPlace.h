#pragma once

/// Where the player is on the map. The list of stages, the lists of quests, a quest's result and a battle
/// that goes on after a restart all ask here, so that a step to another stage counts for each of them.
class MapPlace {
public:
    /// The stage while none has been chosen.
    static constexpr int kDefaultContentId = 10001;

    /// The `StagePart`; survives a restart. The first one where none is known.
    static void sSetLastPartId(int part);
    static int sGetLastPartId();
    /// For who is led to a part, by a banner or a tab: its list begins at the top.
    static void goToPart(int part);
    /// The one before the stages for tickets.
    static void sSetPrevPartId(int part);
    static int sGetPrevPartId();

    // --- Setting one of these to 0 keeps the old one.

    /// The stage.
    static void sSetLastContentId(int stageId) { keep(sLastContentId, stageId); }
    static int sGetLastContentId() { return sLastContentId; }
    static void sSetLastStageMapId(int id) { keep(sLastStageMapId, id); }
    static int sGetLastStageMapId() { return sLastStageMapId; }
    /// The part of the side map that was shown last; forgotten when a list of quests opens.
    static void sSetLastAnimeQuestId(int part) { keep(sLastAnimeQuestId, part); }
    static int sGetLastAnimeQuestId() { return sLastAnimeQuestId; }
    static void forgetLastAnimeQuestId() { sLastAnimeQuestId = 0; }

private:
    static void keep(int& last, int id)
    {
        if (id != 0) last = id;
    }

    static inline int sLastContentId = kDefaultContentId;
    static inline int sLastStageMapId = 0;
    static inline int sLastAnimeQuestId = 0;
};
