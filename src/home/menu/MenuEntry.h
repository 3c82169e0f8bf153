#pragma once

#include "game/core/json/JSON.h"

#include <cstdint>
#include <string>
#include <vector>

/// A row of the menu.
struct MenuEntry {
    // Those that aren't a screen.
    enum Number {
        kTopic = 1,
        kMission = 8,
        kCodeInput = 10,
        kInvalidAction = 13,
        kHomepage = 14,
        kTwitter = 15,
        kLine = 16,
        kBrowserTopic = 17,
        kRecommend = 18,
        kAchievement = 19,
        kTitle = 20,
    };

    int number;
    const char* key;    ///< its name in "disable_menu.json"; null when it can't be disabled
    const char* screen; ///< where it leads; null when `MenuScene` does something else

    static const std::vector<MenuEntry>& all();
    std::string picture() const;

    /// What decides about the rows.
    struct Circumstances {
        bool hasTopics = false;
        bool hasMissions = true;
        bool isInReview = false; ///< by a store
        int64_t now = 0;
        JSON::Value disabledUntil; ///< "disable_menu.json": keys and the times from which they are open
    };
    /// Whether this player has the row at all; it may still be closed until a time.
    bool isOffered(const Circumstances& now) const;
    bool isShown(const Circumstances& now) const;
    /// Its turn, from 1, when the rows slide in. A row that is closed until a time keeps its turn.
    int slideOrder(const Circumstances& now) const;
};
