#pragma once

#include "game/core/records/MapInfo.h"

#include <optional>
#include <string>
#include <vector>

/// What is said on the first side map. One speaker is drawn for the visit; a notice comes up as often as its
/// weight says.
class MapTalk {
public:
    explicit MapTalk(const std::vector<MapInfo::Notice>& notices = {});

    /// What stands on the board.
    const std::optional<std::string>& information() const { return information_; }
    /// Null when nobody speaks.
    const std::string* line() const { return current_ ? &current_->body : nullptr; }
    /// Goes on to another line of the same speaker, if there is one.
    void speakAgain();

private:
    std::optional<std::string> information_;
    std::optional<MapInfo::Notice> current_;
    std::vector<MapInfo::Notice> lines_; // of the speaker
};
