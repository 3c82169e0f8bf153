#pragma once

#include <string>
#include <vector>

namespace sound {

/// Who plays, and where they sit.
struct Player {
    std::string name;
    std::string instrument;
    float level = 1;
    float pan = 0;      ///< -1 left, 1 right
    float room = 0.25f; ///< how much echo
    float wide = 0;     ///< 1: all over the stage
    int octave = 0;
    int low = 48;   ///< the lowest key for chords and figures
    float hold = 1; ///< how much of its length a note is held
};

struct Note {
    size_t player = 0;
    double start = 0; ///< seconds
    double seconds = 0;
    float key = 60;
    float loudness = 0.7f;
};

/// A piece of music, ready to be played.
struct Score {
    std::vector<Player> players;
    std::vector<Note> notes;
    double seconds = 0;
    bool loops = true;
    float loudness = 1; ///< of the whole, beside other pieces
};

/// What a piece is played differently from how it's written.
struct Arrangement {
    double tempo = 1;
    int keys = 0;                   ///< higher or lower
    std::vector<std::string> parts; ///< in place of its own order
};

/// Reads a score; README.md explains how it's written. Ends the program with the place of a fault.
Score readScore(const std::string& text, const std::string& fileName, const Arrangement& arrangement = {});

/// "c4" is 60. Nothing behind the octave's number may follow. -1 when it's no note.
int keyNamed(const std::string& name);

} // namespace sound
