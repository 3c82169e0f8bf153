#pragma once

#include "game/core/screen/GXSceneBaseScene.h"
#include "game/ui/bar/BottomNavibarLayer.h"

#include <functional>

/// What the help's pages look like.
struct HelpPage {
    /// There from the start.
    static void buildFrame(gorvanBase::GXSceneBaseLayer* screen);
    /// There when the server has answered: the title, a row for each text, and the way back.
    static void show(gorvanBase::GXSceneBaseLayer* screen, const std::string& title,
                     const std::vector<std::string>& rows, std::function<void(size_t)> chosen);
    static BottomNavibarLayer* foot(gorvanBase::GXSceneBaseLayer* screen);
};
