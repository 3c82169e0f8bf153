#pragma once

#include "Score.h"
#include "Wave.h"

namespace sound {

/// A sound for two ears.
struct Stereo {
    Samples left, right;

    explicit Stereo(size_t length = 0) : left(length), right(length) {}
    size_t size() const { return left.size(); }
};

/// Plays a score: every player at their place in the room, then all as loud as other pieces are. A piece that
/// loops holds the last notes' ringing in its first seconds, so that nobody hears where it begins anew.
Stereo perform(const Score& score);

/// Adds the echo of a room to `dry`. `loops`: the end rings on at the beginning.
void addRoom(Stereo& dry, const Stereo& sent, bool loops);

/// Makes a sound brighter, as if the listener sat nearer.
void brighten(Stereo& sound, float amount, bool loops);

/// Cuts silence off the end, with a soft last moment.
void trim(Stereo& sound);

/// Brings the sound to a loudness and keeps it below the top.
void master(Stereo& sound, float loudness);

} // namespace sound
