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

/// Cuts off the end what stays below `silence`, but for a last moment that fades.
void trim(Stereo& sound, float silence = 0.0015f, double fadeSeconds = 0.02);

/// Brings the sound to a loudness and keeps it below the top.
void master(Stereo& sound, float loudness);

} // namespace sound
