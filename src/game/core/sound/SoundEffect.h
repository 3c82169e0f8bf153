#pragma once

/// The sounds of the game's own hands and buttons, by their numbers. What plays them is set at the game's
/// start; until then all is silent.
struct SoundEffect {
    static constexpr int kDecide = 2; ///< "se049_decieds_b.ogg": a button was pressed

    static void play(int number)
    {
        if (player) player(number);
    }
    static inline void (*player)(int number) = nullptr;
};
