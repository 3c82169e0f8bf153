/*
 * Reads the text of a motion into a Motion, line by line. read() cuts off the remark, has fillIn()
 * replace the `$` names, splits the rest into words and hands them to a Reader, which picks the
 * action by the first word; Word takes single words apart. A fault is thrown, as a Mistake or by
 * words.at() on a short line, and read() catches it and adds the line number. Order matters: a
 * part comes before the lines about it and before its children, and a default before its use.
 */
#include "content/motion/Motion.h"

#include <algorithm>
#include <charconv>
#include <sstream>

namespace motion {
namespace {

using Words = std::vector<std::string>;

/// What is wrong with the line being read; `read` adds which one it was.
struct Mistake {
    std::string what;
};

// The value is a plain int, so that one find() serves tracks, easings and flips alike.
struct Named {
    std::string_view name;
    int value;
};

constexpr Named kPropertyNames[] = {
    {"move", kMove}, {"scale", kScale}, {"turn", kTurn}, {"alpha", kAlpha}, {"cell", kCell}};

constexpr Named kEases[] = {{"in", int(Ease::In)},         {"out", int(Ease::Out)},
                            {"both", int(Ease::Both)},     {"back", int(Ease::Back)},
                            {"bounce", int(Ease::Bounce)}, {"spring", int(Ease::Spring)},
                            {"hold", int(Ease::Hold)}};

constexpr Named kFlips[] = {
    {"x", GXSSEntry::kFlipX}, {"y", GXSSEntry::kFlipY}, {"xy", GXSSEntry::kFlipX | GXSSEntry::kFlipY}};

// Gives null for an unknown name; partLine() then goes on to its other verbs, and the other
// callers report a mistake.
template <size_t N>
const Named* find(const Named (&names)[N], std::string_view name)
{
    auto* found = std::find_if(names, names + N, [&](auto& n) { return n.name == name; });
    return found == names + N ? nullptr : found;
}

/// Takes a word apart from the left: numbers and the signs between them.
class Word {
public:
    explicit Word(std::string_view text) : text_(text), rest_(text) {}

    float number()
    {
        // from_chars() refuses a leading '+', so it is dropped first.
        if (!rest_.empty() && rest_[0] == '+') rest_.remove_prefix(1);
        float value = 0;
        // Stops at the first character that can't belong to the number: `60+15` gives 60 and
        // leaves `+15` for the next call. It ignores the locale, so a comma stays a separator.
        auto [end, error] = std::from_chars(rest_.data(), rest_.data() + rest_.size(), value);
        if (error != std::errc()) fail("a number is missing in");
        rest_.remove_prefix(end - rest_.data());
        return value;
    }

    // Leaves the word as it was when another sign is next, so callers can use it to ask for
    // optional pieces.
    bool skip(char sign)
    {
        if (rest_.empty() || rest_[0] != sign) return false;
        rest_.remove_prefix(1);
        return true;
    }

    void expect(char sign)
    {
        if (!skip(sign)) fail(std::string("there is no '") + sign + "' in");
    }

    /// "3" is (3, 3), "3,4" is (3, 4).
    void pair(float (&values)[2])
    {
        values[0] = values[1] = number();
        if (skip(',')) values[1] = number();
    }

    std::string_view rest() const { return rest_; }
    // Without this last check, what follows a good beginning would go unnoticed, such as the `x`
    // in `12x`.
    void end()
    {
        if (!rest_.empty()) fail("'" + std::string(rest_) + "' is too much in");
    }

    [[noreturn]] void fail(const std::string& what) { throw Mistake{what + " '" + std::string(text_) + "'"}; }

private:
    // `text_` stays whole for the messages while `rest_` shrinks. Both look into the caller's
    // string, which has to outlive the Word.
    std::string_view text_, rest_;
};

float number(const std::string& word)
{
    Word w(word);
    float value = w.number();
    w.end();
    return value;
}

/// "12:1.5,2/back" is a key at frame 12; "1.5" alone holds from the start; "~0.1/60+15" is a wave.
void readTrackWord(Track& track, const std::string& text)
{
    Word word(text);
    if (word.skip('~')) {
        // A wave belongs to the track and not to a key, so a track can have both.
        track.waveSize = word.number();
        word.expect('/');
        track.wavePeriod = word.number();
        // valueAt() divides by the period, so 0 must not get through.
        if (track.wavePeriod <= 0) word.fail("the wave has no length in");
        if (word.skip('+')) track.wavePhase = word.number();
        return word.end();
    }
    Key key;
    // Looks ahead for the colon, because the first number is a frame with it and a value without
    // it.
    if (text.find(':') != std::string::npos) {
        key.frame = word.number();
        word.expect(':');
    }
    word.pair(key.value);
    if (word.skip('/')) {
        // The name has to match the whole rest, so this branch needs no end().
        auto* ease = find(kEases, word.rest());
        if (!ease) word.fail("nobody knows the easing of");
        key.ease = Ease(ease->value);
    } else {
        word.end();
    }
    // valueAt() looks for the first key later than its frame, which needs them in order. Equal
    // frames are allowed and make a jump: after `10:0 10:5` the value is 5 from frame 10 on.
    if (!track.keys.empty() && key.frame < track.keys.back().frame) word.fail("the frames run back at");
    track.keys.push_back(key);
}

void readCopies(Copies& copies, const Words& words)
{
    copies.count = std::clamp(int(number(words.at(1))), 1, 500);
    // Spreads the copies evenly over a circle unless the line gives a turn: 8 copies go 45 degrees
    // apart, and `turn 0` sends them all the same way.
    copies.turn = 360.f / copies.count;
    for (size_t i = 2; i + 1 < words.size(); i += 2) {
        auto& name = words[i];
        if (name == "turn")
            copies.turn = number(words[i + 1]);
        else if (name == "delay")
            copies.delay = number(words[i + 1]);
        else if (name == "vary")
            copies.vary = number(words[i + 1]);
        else if (name == "step")
            Word(words[i + 1]).pair(copies.step);
        else if (name == "scatter")
            Word(words[i + 1]).pair(copies.scatter);
        else
            throw Mistake{"copies have no '" + name + "'"};
    }
}

/// Reads line by line into the motion; a line about a part belongs to the part named last.
class Reader {
public:
    Motion motion;

    void line(const Words& words, const std::string& whole)
    {
        auto& verb = words[0];
        if (verb == "frames") {
            // At least 1, so a 0 at the end of read() means that there was no such line.
            motion.frames = std::clamp(int(number(words.at(1))), 1, 32767);
            motion.loops = words.size() > 2 && words[2] == "loop";
        } else if (verb == "fps") {
            motion.framesPerSecond = std::clamp(int(number(words.at(1))), 1, 120);
        } else if (verb == "send") {
            // The text is cut from the whole line, because the words have lost the spaces between
            // them. The search starts behind the frame number, or `send 5 5 coins` would begin its
            // text at the first 5.
            auto start = whole.find(words.at(2), whole.find(words[1]) + words[1].size());
            motion.messages.push_back({int(number(words[1])), whole.substr(start)});
        } else if (verb == "part" || verb == "group") {
            addPart(words);
        } else if (motion.parts.empty()) {
            throw Mistake{"'" + verb + "' needs a part before it"};
        } else {
            partLine(motion.parts.back(), words);
        }
    }

private:
    /// "part NAME PICTURE WIDTHxHEIGHT[+LEFT+TOP] [in GROUP]" or "group NAME [in GROUP]"
    void addPart(const Words& words)
    {
        Part part;
        part.name = words.at(1);
        // Where the optional `in` stands: the third word of a group, the fifth of a part.
        size_t next = 2;
        if (words[0] == "part") {
            part.picture = words.at(2);
            // `32x48+10+20` is a cell of 32 by 48 with its corner at 10 and 20. The corner is
            // given in full or not at all.
            Word cell(words.at(3));
            part.size[0] = cell.number();
            cell.expect('x');
            part.size[1] = cell.number();
            if (cell.skip('+')) {
                part.corner[0] = cell.number();
                cell.expect('+');
                part.corner[1] = cell.number();
            }
            cell.end();
            next = 4;
        }
        if (words.size() > next) {
            if (words[next] != "in") throw Mistake{"'" + words[next] + "' isn't 'in'"};
            // The new part isn't in the list yet, so a parent has a smaller index than its
            // children. instancesOf() depends on that.
            part.parent = partNamed(words.at(next + 1));
        }
        motion.parts.push_back(std::move(part));
    }

    int partNamed(const std::string& name) const
    {
        for (size_t i = 0; i < motion.parts.size(); ++i)
            if (motion.parts[i].name == name) return int(i);
        throw Mistake{"there is no part '" + name + "' yet"};
    }

    static void partLine(Part& part, const Words& words)
    {
        if (auto* property = find(kPropertyNames, words[0])) {
            // Each word adds to the track, so the keys of one property can be spread over several
            // lines.
            for (size_t i = 1; i < words.size(); ++i)
                readTrackWord(part.tracks[property->value], words[i]);
        } else if (words[0] == "sheet") {
            // entryOf() divides by both numbers, so neither may be 0.
            part.columns = std::max(1, int(number(words.at(1))));
            part.cells = std::max(1, int(number(words.at(2))));
        } else if (words[0] == "anchor") {
            Word(words.at(1)).pair(part.anchor);
        } else if (words[0] == "flip") {
            auto* flip = find(kFlips, words.at(1));
            if (!flip) throw Mistake{"a part can't flip '" + words[1] + "'"};
            part.flip = flip->value;
        } else if (words[0] == "upright") {
            part.isUpright = true;
        } else if (words[0] == "copies") {
            readCopies(part.copies, words);
        } else {
            throw Mistake{"nobody knows '" + words[0] + "'"};
        }
    }
};

/// Puts values in the place of their `$name` or `${name}`.
std::string fillIn(const std::string& line, const Values& values, const Values& defaults)
{
    std::string filled;
    for (size_t i = 0; i < line.size();) {
        if (line[i] != '$') {
            filled += line[i++];
            continue;
        }
        // After a `$` at the very end, this reads the zero character that a std::string has at its
        // size, and the name is empty.
        const bool braces = line[++i] == '{';
        i += braces;
        size_t end = i;
        // Only letters and digits belong to a name: `$size_2` asks for `size`, and `${n}x` needs
        // its braces to keep the x out.
        while (end < line.size() && std::isalnum(static_cast<unsigned char>(line[end])))
            ++end;
        auto name = line.substr(i, end - i);
        auto given = values.find(name);
        // A given value beats a default of the text. What is put in isn't searched for `$` again.
        if (given == values.end() && (given = defaults.find(name)) == defaults.end())
            throw Mistake{"nothing is given for '$" + name + "'"};
        filled += given->second;
        i = end + braces;
    }
    return filled;
}

Words split(const std::string& line)
{
    // Any white space parts words, so the carriage return of a Windows line doesn't end up in the
    // last one.
    std::istringstream in(line);
    Words words;
    for (std::string word; in >> word;)
        words.push_back(word);
    return words;
}

} // namespace

std::optional<Motion> read(std::string_view text, const Values& values, std::string& error)
{
    Reader reader;
    Values defaults;
    std::istringstream lines{std::string(text)};
    int number = 0;
    try {
        for (std::string line; std::getline(lines, line);) {
            ++number;
            // The remark goes first, so a `$` in it needs no value, and a `#` that comes in with a
            // value stays. A `default` line is filled in too, and can build on the defaults above
            // it.
            line = fillIn(line.substr(0, line.find('#')), values, defaults);
            auto words = split(line);
            if (words.empty()) continue;
            if (words[0] == "default")
                defaults[words.at(1)] = words.at(2);
            else
                reader.line(words, line);
        }
    } catch (const Mistake& mistake) {
        error = "line " + std::to_string(number) + ": " + mistake.what;
        return std::nullopt;
    } catch (const std::out_of_range&) {
        error = "line " + std::to_string(number) + " is too short";
        return std::nullopt;
    }
    if (reader.motion.frames == 0) {
        error = "the motion doesn't say how many frames it has";
        return std::nullopt;
    }
    // A member isn't moved by itself as a local variable would be; without std::move the whole
    // motion would be copied.
    return std::move(reader.motion);
}

} // namespace motion
