#pragma once

#include "game/core/screen/GXSceneBaseScene.h"

#include <functional>
#include <string>
#include <vector>

/// What the help's pages look like.
struct HelpPage {
    /// There from the start.
    static void buildFrame(gorvanBase::GXSceneBaseLayer* screen);
    /// There when the server has answered: the title, a row for each text, and the way back. `advice` names
    /// the line beside that.
    static void show(gorvanBase::GXSceneBaseLayer* screen, const std::string& title,
                     const std::string& advice, const std::vector<std::string>& rows,
                     std::function<void(size_t)> chosen);
};
