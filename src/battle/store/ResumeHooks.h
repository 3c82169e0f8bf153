#pragma once

#include <string>

class DungeonData;

namespace Zyn {

/// What the store asks of the saved battle, which lies above it and fills these in. They stay null in a
/// program without a battle.
struct ResumeHooks {
    void (*saveStart)(const std::string& answer, const DungeonData& session,
                      const std::string& mtime) = nullptr;
    void (*forgetCache)() = nullptr;
};

inline ResumeHooks& resumeHooks()
{
    static ResumeHooks hooks;
    return hooks;
}

} // namespace Zyn
