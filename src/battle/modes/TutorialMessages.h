#pragma once

#include "battle/flow/Step.h"
#include "battle/kinds/TutorialMessageType.h"

namespace Zyn {

/// How a message of the lessons is shown, and what follows it.
struct TutorialMessageSettings {
    enum class Action {
        ShowNext,
        GoToStep,
        Stay,
        TryMoveAgain, ///< the field goes back to the last launch, and `next` comes at the turn's start
        RestartWave,
    };
    enum class Place { Top, Centre, Bottom };
    enum class Balloon {
        Large,
        Small,
        Middle,
        SquareLarge,
        SquareSmall,
        SquareMiddle,
        Plain,
        Referee,
        RoundSkill
    };

    Action action = Action::ShowNext;
    kStep step{}; ///< for `GoToStep`
    kTutorialMessageType next{};
    bool waitsForTap = true; ///< else the battle goes on under the balloon
    Place place = Place::Bottom;
    Balloon balloon = Balloon::Plain;
};

TutorialMessageSettings tutorialMessageSettings(kTutorialMessageType id);

} // namespace Zyn
