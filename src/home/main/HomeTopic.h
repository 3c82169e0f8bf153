#pragma once

#include "engine/base/geometry.h"
#include "game/core/json/JSON.h"

#include <cstdint>
#include <string>
#include <vector>

/// Something that the home screen points to for a while, from "home_topic_ui.json".
struct HomeTopic {
    enum class Type {
        Button, ///< slides in from the left, and out again
        Popup   ///< lies over the screen until it's closed
    };
    enum ActionType { kOpen = 0, kClose = 1 };

    std::string id;
    Type type = Type::Button;
    engine::Point place; ///< of a button
    engine::Point titlePlace;
    float fontSize = 0;
    std::string title;
    std::string picture;
    int32_t viewRepeat = 0; ///< how often it's shown while the app runs; 0 for always
    bool hidesWhenTapped = false;
    bool stays = false;            ///< it doesn't slide out
    bool shownUntilTapped = false; ///< never again once the player has tapped it
    int32_t actionType = kOpen;
    std::string gotoScene;

    /// What there is to show now. One whose conditions aren't met, or that has none, isn't.
    static std::vector<HomeTopic> read(JSON::Value file, int64_t now, int64_t frogRetentionTime);
};
