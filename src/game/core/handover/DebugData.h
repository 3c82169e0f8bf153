#pragma once

#include <string>
#include <vector>

/// What the developers' screens have switched on. It lasts until the process ends.
struct DebugData {
    bool isStoryPreview = false; ///< the next story scene belongs to no quest; its end clears this
    /// It is one of many that are played one after another: it leads back to `DebugAdvMultiScene`.
    bool isAging = false;
    std::vector<std::string> missingStories; ///< files that weren't there while it was
    bool showsTimes = false;                 ///< `AutoTimeInspection` writes over the screen
    bool retries = false;
    bool endsLesson = false; ///< the next lesson leads back to `DebugScene`, not on to another
};

inline DebugData& gGetDebugData()
{
    static DebugData data;
    return data;
}
