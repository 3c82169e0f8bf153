#pragma once

#include "tests/battle/BattleTest.h"

/// A battle whose course nobody knows beforehand: the player answers whatever the game waits for. A unit
/// flies when one may, taps fall while it does, a choice is made, a window is closed.
class AnyBattle : public BattleTest {
protected:
    enum class Outcome {
        Played, ///< as long as was asked for
        Won,
        Lost,
        Stuck,    ///< nobody could be launched for eleven minutes of the game
        Idle,     ///< ten turns passed without a launch, though somebody was free to go
        Deserted, ///< none of the team stands on the field, though some of it live
    };

    /// Plays until so many units have been launched. `before` is called ahead of each launch, with its number
    /// from 0, and may name whom the unit flies at.
    Outcome playOn(
        int launches, const std::function<void(int)>& before = [](int) {});

    /// Who flies next, and where to. Without a name the first that may, at the nearest enemy.
    std::string flier, goal;
    /// Whether units fly with their command skill.
    bool switchesCommandsOn = false;
    /// The frames of a move at which the player taps.
    std::vector<int> taps{12, 24, 40};

    /// Asked in every frame.
    virtual bool goesOn() { return true; }

private:
    bool isDeserted() const;
    bool couldGo() const;
    bool launchNext();
    void answer(int frame);

    int tries_ = 0;
};
