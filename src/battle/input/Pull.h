#pragma once

#include "engine/base/geometry.h"

#include <array>
#include <box2d/b2_math.h>

namespace Zyn {

/// A finger that pulls a coin back like the stone of a sling.
///
/// Places are points of the screen. All is measured from where the coin lay, also when the field has moved
/// aside under the finger. But a finger that comes nearer to where the coin is seen then takes that place
/// along, so that both are equally far from there, and on the coin only that place counts: who goes back
/// arrives without a pull, and pulls it anew. Where the finger lacks room beside an edge of the screen, it
/// counts as if it had gone on.
class Pull {
public:
    /// The coin follows the finger this far.
    static constexpr float kReach = 50;

    /// Nobody pulls.
    Pull() = default;
    /// A finger has come down on the coin, or near it.
    Pull(engine::Point coin, engine::Point finger)
        : coin_(coin), seen_(coin), landing_(finger), finger_(finger)
    {
    }

    /// The field moves, and the coin's place with it.
    void seeCoinAt(engine::Point place) { seen_ = place; }
    void follow(engine::Point finger);
    /// In every frame.
    void step();

    /// Where the finger has come down.
    engine::Point landing() const { return landing_; }
    /// How far the finger is from the coin's place.
    float length() const { return drag().length(); }
    /// 0 to 1, which only an endless pull would have.
    float strength() const;
    /// Where the coin is held, seen from its place: on the line of the flight, and at most `kReach` away.
    engine::Point offset() const;

    /// It is long enough for a flight, and the finger hasn't only rested where it has landed.
    bool showsArrow() const;
    /// Where the arrow points, and with which the coin flies; zero while no arrow shows.
    b2Vec2 velocity() const;
    /// Whether the coin flies if the finger lets go now, or else whether that was a tap.
    bool launches() const;
    bool isTap() const;

private:
    /// From the coin's place to the finger.
    engine::Point drag() const;
    bool isPull() const;

    engine::Point coin_, seen_, landing_, finger_;
    std::array<engine::Point, 3> lastDrags_; // two frames ago, one frame ago and now
    int frames_ = 0;
    bool hasMoved_ = false;
    bool showedArrow_ = false; // in the last frame
    bool wasPull_ = false;
};

} // namespace Zyn
