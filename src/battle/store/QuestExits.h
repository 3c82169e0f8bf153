#pragma once

#include <functional>

/// The ways on from a quest's result. The battle gives them, or a screen that only shows a result.
struct QuestExits {
    std::function<void()> story; ///< the scene after the boss
    std::function<void()> stageList;
    std::function<void()> questSelect;
    std::function<void()> friendSuggestion;

    // The player stays on the result meanwhile. Without these it has no such button.
    std::function<void()> shareOnLine;
    std::function<void()> shareOnTwitter;
};
