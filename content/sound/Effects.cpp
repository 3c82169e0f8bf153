/*
 * Reads descriptions of effects from text and turns one of them into finished stereo sound. Reader
 * goes through the text line by line and gathers Effects, each a list of layers with settings for
 * the whole. Effect::fits tells whether a sound's name belongs to an effect, and perform then
 * mixes the layers: travelling makes the tones and noises whose pitch moves, an instrument plays
 * the rest as single notes. The name goes into perform as well, since its ending shifts the pitch
 * and picks the noise seeds within a family.
 */
#include "Effects.h"

#include "Files.h"
#include "Instruments.h"

#include <cctype>
#include <sstream>

namespace sound {

namespace {

// At a star it calls itself with each remaining tail of the name, down to the empty one, so
// "std_claw*" fits both "std_claw" and "std_claw03". A name that ends too early fails at its
// closing zero, which differs from the pattern's character, so nothing past the end is read.
bool fitsPattern(const char* pattern, const char* name)
{
    for (; *pattern; ++pattern, ++name) {
        if (*pattern == '*') {
            for (const char* rest = name;; ++rest) {
                if (fitsPattern(pattern + 1, rest)) return true;
                if (!*rest) return false;
            }
        }
        if (*pattern != *name) return false;
    }
    // The name must be used up too, or "claw" would fit "claw03".
    return *name == 0;
}

/// "3" in "std_claw03", "2" in "menu_bonus2" and "decieds_b"; 1 without.
int variantOf(const std::string& name)
{
    // A single letter after an underscore counts from a: "decieds_b" gives 2.
    if (name.size() > 2 && name[name.size() - 2] == '_') return name.back() - 'a' + 1;
    size_t start = name.size();
    while (start > 0 && std::isdigit(static_cast<unsigned char>(name[start - 1])))
        --start;
    // "menu_00" gives 1 like a name without digits, so the first variant is the unshifted one.
    return start < name.size() ? std::max(1, std::atoi(name.c_str() + start)) : 1;
}

/// The value on the way through all of them.
float between(const std::vector<float>& values, float part)
{
    // With 200, 400, 800 and a part of 0.75, place is 1.5, so the result lies halfway from 400 to
    // 800. It's 566, not 600, because the ratio is raised to a power: equal times give equal
    // musical steps. The list mustn't be empty.
    const float place = std::clamp(part, 0.0f, 1.0f) * static_cast<float>(values.size() - 1);
    const size_t at = std::min(static_cast<size_t>(place), values.size() - 1);
    const size_t next = std::min(at + 1, values.size() - 1);
    const float rest = place - static_cast<float>(at);
    return values[at] * std::pow(values[next] / values[at], rest);
}

// The last pitch is reached after layer.seconds and then stays, while the sound runs on for
// another 30 percent to fade. For noise the pitch moves the filter's band, since noise has none of
// its own.
Samples travelling(const Layer& layer, float shift, uint32_t seed)
{
    const auto seconds = static_cast<float>(layer.seconds);
    Samples out(samplesIn(layer.seconds * 1.3));
    Oscillator wave;
    Noise noise(seed);
    Filter filter, soft;
    soft.set(5000, 0.7f);
    for (size_t i = 0; i < out.size(); ++i) {
        const float time = static_cast<float>(i) * kStep;
        float pitch = between(layer.pitches, time / seconds) * shift;
        // Six percent up and down is about one key.
        if (layer.wobble > 0) pitch *= 1 + 0.06f * std::sin(kTurn * layer.wobble * time);
        float value = 0;
        if (layer.source == "noise") {
            filter.set(pitch, layer.sharp);
            value = 1.6f * filter.band(noise.next());
        } else if (layer.source == "sine") {
            value = wave.sine(pitch);
        } else if (layer.source == "triangle") {
            value = wave.triangle(pitch);
        } else if (layer.source == "saw") {
            value = 0.7f * soft.low(wave.saw(pitch));
        } else {
            value = 0.5f * soft.low(wave.pulse(pitch, 0.3f));
        }
        // The rise takes 10 ms, or a quarter of the layer if that's shorter: 5 ms for 0.02
        // seconds.
        const float rise = std::min(1.0f, time / std::min(0.01f, seconds / 4));
        const float fall = std::exp(-3.2f * time / seconds);
        // The exponential fall never reaches zero, so the last 300 samples go down in a straight
        // line to avoid a click.
        const float end = std::min(1.0f, static_cast<float>(out.size() - i) / 300);
        out[i] = value * rise * fall * end;
    }
    return out;
}

// Has to agree with the branches in travelling, where "pulse" is what's left over: a name added
// only here would sound as a pulse.
bool travels(const std::string& source)
{
    return source == "noise" || source == "sine" || source == "triangle" || source == "saw" ||
           source == "pulse";
}

// Good for one text only, because read moves the effects out and the line count isn't set back.
class Reader {
public:
    explicit Reader(const std::string& fileName) : fileName_(fileName) {}

    std::vector<Effect> read(const std::string& text)
    {
        std::istringstream lines(text);
        for (std::string line; std::getline(lines, line);) {
            ++lineNumber_;
            std::istringstream pieces(line);
            std::vector<std::string> words;
            for (std::string word; pieces >> word;)
                words.push_back(word);
            if (words.empty() || words[0][0] == '#') continue;
            if (words[0] == "effect") {
                effects_.emplace_back().names.assign(words.begin() + 1, words.end());
            } else if (effects_.empty()) {
                stop("an effect begins with its name");
            } else {
                readLayer(words);
                // Reached only for lines that readLayer accepts; comments and the "effect" line
                // itself stay out of the text.
                effects_.back().text += line + '\n';
            }
        }
        return std::move(effects_);
    }

private:
    [[noreturn]] void stop(const std::string& problem) const
    {
        content::fail(fileName_ + ", line " + std::to_string(lineNumber_) + ": " + problem);
    }

    /// A note's name or a number.
    float pitch(const std::string& text) const
    {
        // Names are tried first: "c4" becomes 60, while "0.4" is no note and goes on to strtof.
        if (const int key = keyNamed(text); key >= 0) return static_cast<float>(key);
        char* end = nullptr;
        const float value = std::strtof(text.c_str(), &end);
        if (text.empty() || *end) stop(text + " is no number");
        return value;
    }

    // The three settings of the whole effect are known by having exactly two words. Anything else
    // is a layer: its source, then its pitches, then pairs of a word and a number.
    void readLayer(const std::vector<std::string>& words)
    {
        Effect& effect = effects_.back();
        if (words.size() == 2 && words[0] == "room") {
            effect.room = pitch(words[1]);
            return;
        }
        if (words.size() == 2 && words[0] == "loudness") {
            effect.loudness = pitch(words[1]);
            return;
        }
        if (words.size() == 2 && words[0] == "vary") {
            effect.vary = pitch(words[1]);
            return;
        }
        Layer layer;
        layer.source = words[0];
        // Checked here because perform calls the instrument without asking whether it's null.
        if (!travels(layer.source) && !instrumentNamed(layer.source)) stop("nothing sounds like " + words[0]);
        // Pitches end at the first word that begins with a letter: "sine 400 800 for 0.3" travels
        // from 400 to 800 in 0.3 seconds.
        size_t i = 1;
        for (; i < words.size() && !std::isalpha(static_cast<unsigned char>(words[i][0])); ++i)
            layer.pitches.push_back(pitch(words[i]));
        // A note's name begins with a letter too and has stopped the loop at once, so it's taken
        // here, and only one: "marimba c5 at 0.1".
        if (i == 1 && i < words.size() && keyNamed(words[i]) >= 0) layer.pitches = {pitch(words[i++])};
        // Both perform and between rely on at least one pitch.
        if (layer.pitches.empty()) layer.pitches = {60};
        for (; i + 1 < words.size(); i += 2)
            set(layer, words[i], pitch(words[i + 1]));
        if (i != words.size()) stop(words[i] + " needs a number");
        effect.layers.push_back(layer);
    }

    void set(Layer& layer, const std::string& what, float value) const
    {
        if (what == "at") {
            layer.start = value;
        } else if (what == "for") {
            layer.seconds = value;
        } else if (what == "level") {
            layer.level = value;
        } else if (what == "wobble") {
            layer.wobble = value;
        } else if (what == "sharp") {
            layer.sharp = value;
        } else if (what == "pan") {
            layer.pan = value;
        } else {
            stop("no effect has " + what);
        }
    }

    std::string fileName_;
    int lineNumber_ = 0;
    std::vector<Effect> effects_;
};

} // namespace

bool Effect::fits(const std::string& name) const
{
    return std::ranges::any_of(
        names, [&](const std::string& pattern) { return fitsPattern(pattern.c_str(), name.c_str()); });
}

std::vector<Effect> readEffects(const std::string& text, const std::string& fileName)
{
    return Reader(fileName).read(text);
}

Stereo perform(const Effect& effect, const std::string& name)
{
    // Instruments take the shift in keys, waves as a factor. With vary at 1.5, variant 3 lies 3
    // keys up, a factor of 1.19.
    const float keys = effect.vary * static_cast<float>(variantOf(name) - 1);
    const float shift = std::exp2(keys / 12);
    constexpr double kLongest = 6;
    Stereo out(samplesIn(kLongest)), sent(out.size());
    // Variants lie 100 seeds apart and each layer takes the next, so the third layer of variant 2
    // gets 203.
    uint32_t seed = static_cast<uint32_t>(variantOf(name)) * 100;
    for (const Layer& layer : effect.layers) {
        ++seed;
        const Samples samples =
            travels(layer.source)
                ? travelling(layer, shift, seed)
                : instrumentNamed(layer.source)({layer.pitches[0] + keys, layer.seconds, layer.level, seed});
        // Pan from -1 to 1 becomes an angle from 0 to a quarter turn. The squares of both sides
        // add up to the same everywhere; in the middle each side gets 0.71.
        const float angle = (layer.pan + 1) * std::numbers::pi_v<float> / 4;
        const float left = layer.level * std::cos(angle), right = layer.level * std::sin(angle);
        const size_t start = samplesIn(layer.start);
        // What goes beyond the six seconds is cut off.
        for (size_t i = 0; i < samples.size() && start + i < out.size(); ++i) {
            out.left[start + i] += left * samples[i];
            out.right[start + i] += right * samples[i];
        }
    }
    for (size_t i = 0; i < out.size(); ++i) {
        sent.left[i] = effect.room * out.left[i];
        sent.right[i] = effect.room * out.right[i];
    }
    addRoom(out, sent, false);
    trim(out);
    constexpr float kUsual = 0.085f;
    master(out, kUsual * effect.loudness);
    return out;
}

} // namespace sound
