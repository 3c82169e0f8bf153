#pragma once

/// What is left for `QuestEventScene` by whoever opens it.
struct QuestEventVisit {
    static constexpr int kFountain = 2; ///< where the frogs gather

    /// The event that the screen shows.
    static inline int sQuestEventID = 0;

    static void sSetsQuestEventID(int event) { sQuestEventID = event; }
};
