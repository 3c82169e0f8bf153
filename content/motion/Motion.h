#pragma once

#include "framework/animation/SSFile.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A sprite animation as it is written by hand; README.md beside this file explains the text.
/// Lengths are points with y up, angles are clockwise degrees, times are frames: as on the game's screens.
namespace motion {

/// How a value travels to a key. Out* arrives softly, Back* shoots past its end and returns.
enum class Ease { Linear, In, Out, Both, Back, Bounce, Spring, Hold };

struct Key {
    float frame = 0;
    float value[2] = {0, 0};
    Ease ease = Ease::Linear;
};

/// One property over time: keys, plus a sine wave that never ends.
struct Track {
    std::vector<Key> keys;
    float waveSize = 0, wavePeriod = 0, wavePhase = 0;

    bool empty() const { return keys.empty() && waveSize == 0; }
};

enum Property { kMove, kScale, kTurn, kAlpha, kCell, kProperties };

/// Several pictures of one part: spread around it, one after the other, each a little different.
struct Copies {
    int count = 1;
    float turn = 0;            // degrees from one to the next, around the part's parent
    float delay = 0;           // frames from one to the next
    float vary = 0;            // 0.3: way and size differ by up to 30 %
    float step[2] = {0, 0};    // from one to the next
    float scatter[2] = {0, 0}; // at random, up to this far
};

struct Part {
    std::string name;
    std::string picture; // empty: a group, which only carries other parts; "a_{01}.png" counts the copies
    int parent = -1;
    float size[2] = {0, 0};
    float corner[2] = {0, 0}; // of the cell in its picture, from the upper left
    int columns = 1;          // a sheet has this many cells in a row ...
    int cells = 1;            // ... and this many in all; `kCell` counts through them again and again
    float anchor[2] = {0.5f, 0.5f};
    int flip = 0;           // GXSSEntry::Flags
    bool isUpright = false; // doesn't turn with its group
    Copies copies;
    Track tracks[kProperties];
};

struct Message {
    int frame = 0;
    std::string text;
};

struct Motion {
    int frames = 0;
    int framesPerSecond = 60;
    bool loops = false; // delayed copies begin where the others end
    std::vector<Part> parts;
    std::vector<Message> messages;
};

/// Values for the `$names` of a motion that serves several animations.
using Values = std::map<std::string, std::string, std::less<>>;

/// Nothing when the text has an error; `error` then says where and what.
std::optional<Motion> read(std::string_view text, const Values& values, std::string& error);

/// Works out every frame.
SSFile bake(const Motion& motion);

} // namespace motion

/// A motion's text as the bytes of a ".ssd" file, or nothing and what is wrong with it.
std::optional<std::vector<uint8_t>> compileMotion(std::string_view text, std::string& error,
                                                  const motion::Values& values = {});
