#pragma once

#include "framework/platform/CXScheduler.h"

#include <string>

namespace gorvanApp::sound {

/// Fades background music and plays pieces in a row. A new fade ends the one that runs, and so does a new
/// row.
///
/// Each gives the scheduler that runs it, or null when there is nothing to hear.
class CXSoundMediator {
public:
    static CXSoundMediator& instance();

    engine::Ref<util::CXScheduler> fadeOutBGM(float targetGain, float seconds, bool unbindsAtEnd);
    engine::Ref<util::CXScheduler> fadeInBGM(const std::string& name, float targetGain, float seconds,
                                             bool unbindsAtEnd);
    /// The first piece once, then the second endlessly.
    engine::Ref<util::CXScheduler> sequentialPlayBGM(const std::string& first, float firstGain,
                                                     const std::string& second, float secondGain);

private:
    engine::Weak<util::CXScheduler> fade_;
    engine::Weak<util::CXScheduler> sequence_;
};

} // namespace gorvanApp::sound
