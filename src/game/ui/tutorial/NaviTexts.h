#pragma once

#include "game/ui/tutorial/TutorialPopup.h"

#include <array>

/// What the balloon of the tutorial says.
struct NaviText {
    enum class Balloon { Large, Middle, Small } size;
    const char* text;
};

extern const std::array<NaviText, TutorialPopup::kNaviCount> kNaviTexts;
