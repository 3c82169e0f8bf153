/*
 * Turns a written score into a list of notes with times in seconds. Reader first takes in the
 * whole text, with its settings, players and parts, and only then plays the parts in their order,
 * so a tempo or swing holds for the whole piece and the last one written counts. Each bar is
 * divided into cells, and each cell strikes notes, holds them or rests. Places are counted in bars
 * all the way and become seconds only in timeOf. The notes still open, the last key and the last
 * chord pass from cell to cell, so a line has to be played from left to right.
 */
#include "Score.h"

#include "Files.h"
#include "Instruments.h"
#include "Wave.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <map>
#include <optional>
#include <sstream>

namespace sound {

namespace {

using Cells = std::vector<std::string>;

/// Splits at spaces; what stands in brackets is one piece.
Cells cellsOf(const std::string& text)
{
    Cells cells;
    int depth = 0;
    bool inside = false;
    for (const char letter : text) {
        if (std::isspace(static_cast<unsigned char>(letter)) && depth == 0) {
            inside = false;
            continue;
        }
        // Each comparison counts as 0 or 1, so depth goes up at "(" and down at ")". "c4 (d e) -"
        // gives three cells, the middle one with its brackets and its space.
        depth += (letter == '(') - (letter == ')');
        if (!inside) cells.emplace_back();
        inside = true;
        cells.back() += letter;
    }
    return cells;
}

// Empty bars are dropped, so a "|" at the end adds none: "c | d |" has two bars. A silent bar
// needs a ".".
std::vector<std::string> barsOf(const std::string& text)
{
    std::vector<std::string> bars;
    std::istringstream pieces(text);
    for (std::string bar; std::getline(pieces, bar, '|');)
        if (!cellsOf(bar).empty()) bars.push_back(bar);
    return bars;
}

/// 0 for c, up to 11; -1 when it's no note. Takes the letters that it reads away.
int takePitch(std::string& name)
{
    // The place in the string is the number of keys above c, with dots for the black keys: e
    // stands at 4, a at 9.
    const size_t place = std::string("c.d.ef.g.a.b").find(static_cast<char>(std::tolower(name[0])));
    if (name.empty() || name[0] == '.' || place == std::string::npos) return -1;
    int pitch = static_cast<int>(place);
    name.erase(0, 1);
    // The first letter is already gone, so "bb" is read as b and then a flat, which gives 10.
    for (; !name.empty() && (name[0] == '#' || name[0] == 'b'); name.erase(0, 1))
        pitch += name[0] == '#' ? 1 : -1;
    // Brings "cb" from -1 to 11 and "b#" from 12 to 0.
    return (pitch + 12) % 12;
}

struct Chord {
    int root = 0, bass = 0;
    int third = 4, fifth = 7, seventh = 12;
    std::vector<int> tones; ///< above the root

    /// The keys above the root for a figure's number, counted like the steps of a scale.
    int step(int number) const
    {
        // Step 3 of a major chord is 4 keys up, and step 10 is the same an octave higher, 16.
        // Without a seventh, step 7 gives the octave. The number has to be at least 1.
        const int steps[7] = {0, 2, third, 5, fifth, 9, seventh};
        return steps[(number - 1) % 7] + (number - 1) / 7 * 12;
    }
};

struct ChordKind {
    const char* name;
    int third, fifth, seventh; ///< a seventh of 12 is none
    int more;                  ///< another tone, 0 for none
};
// The names are what remains when the root is read away, so plain major is empty. "5" has its
// fifth in the third's place, too, so that step 3 stays within the chord.
constexpr ChordKind kChordKinds[] = {
    {"", 4, 7, 12, 0},    {"m", 3, 7, 12, 0},    {"7", 4, 7, 10, 0},     {"m7", 3, 7, 10, 0},
    {"M7", 4, 7, 11, 0},  {"sus4", 5, 7, 12, 0}, {"7sus4", 5, 7, 10, 0}, {"sus2", 2, 7, 12, 0},
    {"dim", 3, 6, 12, 0}, {"dim7", 3, 6, 9, 0},  {"m7b5", 3, 6, 10, 0},  {"aug", 4, 8, 12, 0},
    {"6", 4, 7, 12, 9},   {"m6", 3, 7, 12, 9},   {"add9", 4, 7, 12, 2},  {"madd9", 3, 7, 12, 2},
    {"M9", 4, 7, 11, 2},  {"m9", 3, 7, 10, 2},   {"9", 4, 7, 10, 2},     {"5", 7, 7, 12, 0},
};

// "Am7/g" gives the root 9, the bass 7 and the kind "m7". The capital at the start is required,
// but not for the bass. Without a slash the bass is the root.
std::optional<Chord> chordNamed(std::string name)
{
    Chord chord;
    if (name.empty() || !std::isupper(static_cast<unsigned char>(name[0]))) return std::nullopt;
    const size_t slash = name.find('/');
    std::string bass = slash == std::string::npos ? "" : name.substr(slash + 1);
    name.resize(std::min(slash, name.size()));
    chord.root = chord.bass = takePitch(name);
    if (!bass.empty()) chord.bass = takePitch(bass);
    // takePitch has eaten the root with its sharps and flats, so "Bb7" leaves "7".
    const auto kind = std::ranges::find(kChordKinds, name, &ChordKind::name);
    if (chord.root < 0 || chord.bass < 0 || kind == std::end(kChordKinds)) return std::nullopt;
    chord.third = kind->third;
    chord.fifth = kind->fifth;
    chord.seventh = kind->seventh;
    chord.tones = {kind->third, kind->fifth};
    if (kind->seventh != 11) chord.tones.push_back(0); // which would rub against the major seventh
    if (kind->seventh != 12) chord.tones.push_back(kind->seventh);
    if (kind->more) chord.tones.push_back(kind->more);
    return chord;
}

/// The first key of a pitch that isn't below `low`.
int keyFrom(int low, int pitch)
{
    // The remainder of a negative number is negative in C++, hence the second round: low 50 and
    // pitch 0 give -2, then 10, so 60. The result lies between low and low + 11.
    return low + ((pitch - low) % 12 + 12) % 12;
}

/// What a player has in one part.
struct Line {
    std::vector<std::string> bars;
    bool isFigure = false; ///< repeats, and follows the chords
    bool isOld = false;    ///< comes from the part that this one is like; new bars take its place
};

// The chords decide how many bars a part has, and the lines are kept by player.
struct Part {
    Line chords;
    std::map<std::string, Line> lines;
};

// Holds only a reference to the arrangement, which has to outlive it, and is good for a single
// text.
class Reader {
public:
    Reader(const std::string& fileName, const Arrangement& arrangement)
        : fileName_(fileName), arrangement_(arrangement)
    {
    }

    Score read(const std::string& text)
    {
        std::istringstream lines(text);
        for (std::string line; std::getline(lines, line);) {
            ++lineNumber_;
            const Cells words = cellsOf(line);
            if (!words.empty() && words[0][0] != '#') readLine(line, words);
        }
        // Parts named by the arrangement replace the order in the score. A name may come more than
        // once; its bars are then played again at a later time.
        for (const std::string& name : arrangement_.parts.empty() ? order_ : arrangement_.parts) {
            const auto part = parts_.find(name);
            if (part == parts_.end()) stop("no part " + name);
            play(part->second, name);
        }
        // Counts whole bars, not what still rings after the last one.
        score_.seconds = bar_ * barSeconds();
        return std::move(score_);
    }

private:
    [[noreturn]] void stop(const std::string& problem) const
    {
        content::fail(fileName_ + ", line " + std::to_string(lineNumber_) + ": " + problem);
    }

    double number(const std::string& text) const
    {
        char* end = nullptr;
        const double value = std::strtod(text.c_str(), &end);
        if (text.empty() || *end) stop(text + " is no number");
        return value;
    }

    void readLine(const std::string& line, const Cells& words)
    {
        const std::string& first = words[0];
        const std::string second = words.size() > 1 ? words[1] : "";
        if (first == "tempo") {
            // The arrangement's tempo is a factor on the written one.
            tempo_ = number(second) * arrangement_.tempo;
        } else if (first == "beats") {
            beats_ = number(second);
        } else if (first == "swing") {
            // The percentage of a beat that its first half takes; 50 is even.
            swing_ = number(second) / 100;
        } else if (first == "loudness") {
            score_.loudness = static_cast<float>(number(second));
        } else if (first == "once") {
            score_.loops = false;
        } else if (first == "player") {
            addPlayer(words);
        } else if (first == "play") {
            order_.assign(words.begin() + 1, words.end());
        } else if (first == "part") {
            // Makes the part at its first mention and goes on with it at a later one. A map leaves
            // its entries where they are, so the pointer stays good while parts are added.
            part_ = &parts_[second];
            if (words.size() > 3) *part_ = copyOf(words[3]); // part B like A
        } else if (!part_) {
            stop("what is " + first + "?");
        } else {
            readMusic(line, first, second);
        }
    }

    void readMusic(const std::string& line, const std::string& name, const std::string& sign)
    {
        if (name != "chords" &&
            std::ranges::find(score_.players, name, &Player::name) == score_.players.end())
            stop("no player " + name);
        // Useful in a part that's like another, where the player would otherwise keep the copied
        // line.
        if (sign == "rests") {
            part_->lines.erase(name);
            return;
        }
        // The search begins behind the name. The first of the two signs decides: "|" begins
        // written bars, "*" a figure that repeats.
        const size_t start = line.find_first_of("|*", line.find(name) + name.size());
        if (start == std::string::npos) stop("no music for " + name);
        const bool isFigure = line[start] == '*';
        Line& music = name == "chords" ? part_->chords : part_->lines[name];
        // A figure, or a line copied from another part, gives way to what's new. Otherwise the
        // bars are added at the end, so a long line can be written in several pieces. Clearing
        // takes isOld away as well, so only the first new piece replaces the copy.
        if (isFigure || music.isFigure || music.isOld) music = {};
        music.isFigure = isFigure;
        std::ranges::move(barsOf(line.substr(start + 1)), std::back_inserter(music.bars));
    }

    // Lines are only marked as old: those that the new part doesn't write again stay as they were.
    Part copyOf(const std::string& name) const
    {
        const auto found = parts_.find(name);
        if (found == parts_.end()) stop("no part " + name);
        Part part = found->second;
        part.chords.isOld = true;
        for (auto& [player, line] : part.lines)
            line.isOld = true;
        return part;
    }

    void addPlayer(const Cells& words)
    {
        if (words.size() < 3 || !instrumentNamed(words[2])) stop("no such instrument");
        Player player;
        player.name = words[1];
        player.instrument = words[2];
        for (size_t i = 3; i + 1 < words.size(); i += 2) {
            const std::string &what = words[i], &value = words[i + 1];
            if (what == "low") {
                // This one is a note's name, so it's dealt with before number could refuse it.
                player.low = keyNamed(value);
                continue;
            }
            const auto amount = static_cast<float>(number(value));
            if (what == "level") {
                player.level = amount;
            } else if (what == "pan") {
                player.pan = amount;
            } else if (what == "room") {
                player.room = amount;
            } else if (what == "wide") {
                player.wide = amount;
            } else if (what == "hold") {
                player.hold = amount;
            } else if (what == "octave") {
                player.octave = static_cast<int>(amount);
            } else {
                stop("a player has no " + what);
            }
        }
        score_.players.push_back(player);
    }

    double barSeconds() const { return beats_ * 60 / tempo_; }

    /// When a place in the piece, counted in bars, is played.
    double timeOf(double place) const
    {
        // The tiny addend keeps a place that rounding has put just before a beat from falling into
        // the beat before.
        const double beat = place * beats_, whole = std::floor(beat + 1e-9), rest = beat - whole;
        // Each half of a beat is stretched or squeezed by itself, so whole beats stay in place.
        // With a swing of 0.66, beat 0.5 is played at 0.66, which is 0.33 seconds at tempo 120.
        const double swung = rest < 0.5 ? rest * 2 * swing_ : swing_ + (rest - 0.5) * 2 * (1 - swing_);
        return (whole + swung) * 60 / tempo_;
    }

    void play(const Part& part, const std::string& partName)
    {
        for (const auto& [name, line] : part.lines) {
            // Always found, because readMusic refuses music for unknown players.
            const auto player = std::ranges::find(score_.players, name, &Player::name);
            // A figure is repeated to fill the part, but written bars must match the chords one to
            // one.
            if (!line.isFigure && line.bars.size() != part.chords.bars.size())
                stop("part " + partName + ": " + name + " has " + std::to_string(line.bars.size()) +
                     " bars, the chords " + std::to_string(part.chords.bars.size()));
            player_ = static_cast<size_t>(player - score_.players.begin());
            // Each line starts afresh in each part, so how a part sounds doesn't hang on the one
            // before. Within the part both go on over the bar lines, so a "-" can hold a note into
            // the next bar.
            lastKey_ = 72;
            open_.clear();
            // Drums have no chord to follow, so their figures are simply held.
            followsChords_ = line.isFigure && !isDrum(player->instrument);
            for (size_t i = 0; i < part.chords.bars.size(); ++i) {
                barChords_ = cellsOf(part.chords.bars[i]);
                barStart_ = static_cast<double>(bar_ + i);
                playCells(cellsOf(line.bars[i % line.bars.size()]), barStart_, 1);
            }
        }
        // Only after all lines, since the players of a part start together.
        bar_ += part.chords.bars.size();
    }

    void playCells(const Cells& cells, double start, double length)
    {
        // All cells get the same share: in "c (d e) f g" c lasts a quarter of the bar, d and e an
        // eighth each.
        const double each = length / static_cast<double>(cells.size());
        for (size_t i = 0; i < cells.size(); ++i) {
            const std::string& cell = cells[i];
            const double place = start + each * static_cast<double>(i);
            if (cell[0] == '(') {
                playCells(cellsOf(cell.substr(1, cell.size() - 2)), place, each);
            } else if (cell != "-") {
                // Anything but "-" ends what was held. After a "." nothing is open, so a "-"
                // behind it stays silent.
                open_.clear();
                struck_ = cell;
                if (cell != ".") strike(cell, place, each);
            } else if (followsChords_ && !open_.empty() && chordNameAt(place) != struckChord_) {
                open_.clear(); // what is held moves on with the chord
                strike(struck_, place, each);
            } else {
                // The length is worked out anew from the start of the note, so several "-" in a
                // row move its end instead of adding up.
                for (const size_t note : open_)
                    lengthen(score_.notes[note], place + each);
            }
        }
    }

    void lengthen(Note& note, double end) const
    {
        // The end is given in bars, the start is already in seconds. A hold of 0.5 lets the note
        // sound for half of its time.
        note.seconds = (timeOf(end) - note.start) * score_.players[note.player].hold;
    }

    const std::string& chordNameAt(double place) const
    {
        const auto count = static_cast<double>(barChords_.size());
        // The chords share the bar equally too: of two, the second begins at half. The small
        // addend is against rounding, and the limit below keeps the end of the bar inside the
        // list.
        const auto at = static_cast<size_t>((place - barStart_ + 1e-6) * count);
        size_t from = std::min(at, barChords_.size() - 1);
        // A "-" among the chords means the one before it, but only back to the start of this bar.
        while (from > 0 && barChords_[from] == "-")
            --from;
        return barChords_[from];
    }

    // Chord names are read only here, so a wrong one is noticed when a cell needs it.
    Chord chordAt(double place) const
    {
        const std::string& name = chordNameAt(place);
        const std::optional<Chord> chord = chordNamed(name);
        if (!chord) stop(name + " is no chord");
        return *chord;
    }

    void strike(std::string cell, double place, double length)
    {
        // On the beat a little stronger, and no two notes quite the same.
        const double beat = (place - barStart_) * beats_;
        // The first beat of the bar gets 0.8, the others 0.74, and what falls between 0.66.
        float loudness = std::abs(beat - std::round(beat)) < 1e-6 ? 0.74f : 0.66f;
        if (std::abs(beat) < 1e-6) loudness = 0.8f;
        // Marks add up, so "x!!" is 1.69 times as loud. Only this copy loses them: struck_ keeps
        // its marks for when the chord changes.
        for (; cell.size() > 1 && (cell.back() == '!' || cell.back() == '?'); cell.pop_back())
            loudness *= cell.back() == '!' ? 1.3f : 0.6f;
        // The chance starts from a fixed seed, so the same score gives the same notes each time.
        // It's drawn twice for each strike, so a new cell changes those after it.
        loudness *= 1 + 0.06f * chance_.next();

        struckChord_ = chordNameAt(place);
        const Player& player = score_.players[player_];
        const std::vector<int> keys = keysOf(cell, player, place);
        const double late = 0.003 * (1 + chance_.next());
        // The notes of a chord follow each other by 8 ms from the lowest up, as if strummed.
        for (size_t i = 0; i < keys.size(); ++i) {
            Note note{player_, timeOf(place) + late + 0.008 * static_cast<double>(i), 0,
                      static_cast<float>(keys[i]), loudness};
            // Sets the length left at 0 above, which needs the note's start.
            lengthen(note, place + length);
            // Numbers rather than pointers, because the list moves in memory as it grows.
            open_.push_back(score_.notes.size());
            score_.notes.push_back(note);
        }
    }

    /// Which keys a cell means: a note, a step of the chord, or all of the chord.
    std::vector<int> keysOf(const std::string& cell, const Player& player, double place)
    {
        const int shift = arrangement_.keys + 12 * player.octave;
        // Drums are left out of the shift by arrangement and octave. "x" is 60, and "3" tunes the
        // drum up to 63.
        if (isDrum(player.instrument)) return {60 + (cell == "x" ? 0 : static_cast<int>(number(cell)))};
        if (cell != "x" && !std::isdigit(static_cast<unsigned char>(cell[0])))
            return {melodyKey(cell) + shift};

        const Chord chord = chordAt(place);
        std::vector<int> keys;
        if (cell == "x") {
            // Each tone is put into the octave that begins at the player's low key, so chords
            // change by small steps instead of jumping with the root. C major from 55 becomes 55,
            // 60, 64.
            for (const int tone : chord.tones)
                keys.push_back(keyFrom(player.low, chord.root + tone) + shift);
            std::ranges::sort(keys);
        } else if (const int step = static_cast<int>(number(cell)); step > 0) {
            // The root lies in the low octave, and the step is counted up from there, so it may go
            // beyond.
            keys = {keyFrom(player.low, chord.root) + chord.step(step) + shift};
        } else {
            // A 0 plays the bass: g in "Am/g".
            keys = {keyFrom(player.low, chord.bass) + shift};
        }
        return keys;
    }

    /// A note without a number lies as near as possible to the one before.
    int melodyKey(std::string name)
    {
        // The last key is kept as written, without the player's shift, so the melody doesn't
        // drift.
        if (const int key = keyNamed(name); key >= 0) return lastKey_ = key;
        const int pitch = takePitch(name);
        if (pitch < 0 || !name.empty()) stop("a note can't be written like that");
        // The range goes from 5 keys below to 6 above: after c5, 72, a "g" goes down to 67 and an
        // "f#" up to 78.
        return lastKey_ = keyFrom(lastKey_ - 5, pitch);
    }

    std::string fileName_;
    const Arrangement& arrangement_;
    int lineNumber_ = 0;
    Score score_;
    double tempo_ = 120, beats_ = 4, swing_ = 0.5;
    std::map<std::string, Part> parts_;
    Part* part_ = nullptr;
    std::vector<std::string> order_;

    // While it's played.
    size_t bar_ = 0;
    size_t player_ = 0;
    double barStart_ = 0;
    Cells barChords_;
    std::vector<size_t> open_; ///< notes that a "-" holds
    std::string struck_, struckChord_;
    bool followsChords_ = false;
    int lastKey_ = 72;
    Noise chance_{7};
};

} // namespace

// "c4" is 12 * 5 + 0 = 60. Exactly one digit has to follow the note, and anything else gives -1,
// so callers also use it to ask whether a word is a key at all.
int keyNamed(const std::string& name)
{
    std::string rest = name;
    const int pitch = rest.empty() ? -1 : takePitch(rest);
    if (pitch < 0 || rest.size() != 1 || !std::isdigit(static_cast<unsigned char>(rest[0]))) return -1;
    return 12 * (rest[0] - '0' + 1) + pitch;
}

Score readScore(const std::string& text, const std::string& fileName, const Arrangement& arrangement)
{
    return Reader(fileName, arrangement).read(text);
}

} // namespace sound
