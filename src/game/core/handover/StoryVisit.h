#pragma once

#include <string>

/// What is left for `AdvScene` by whoever opens it.
struct StoryVisit {
    static inline std::string mAdvName; ///< the script to play: "quest_1_op"
};
