#pragma once

#include <string>

/// What is left for `AdvScene` by whoever opens it.
struct StoryVisit {
    static inline std::string mAdvName;    ///< the script to play: "quest_1_op"
    static inline bool sIsPreview = false; ///< the debug menu shows it, for no quest
};
