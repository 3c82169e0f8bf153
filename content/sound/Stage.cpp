/*
 * Renders a score to two channels. perform adds each player's notes into one line, pans it and
 * sends a share of it to a second buffer, which addRoom turns into echo; brighten, master and, for
 * a jingle, trim then work on the sum in place. A looping piece keeps its exact length throughout:
 * notes wrap round the end, and echoes and filters are first fed with the piece's end, so its
 * beginning already carries what still rings.
 */
#include "Stage.h"

#include "Instruments.h"

#include <map>

namespace sound {

namespace {

/// Echoes that come back and back, each duller than the one before.
class Comb {
public:
    explicit Comb(size_t length) : line_(length) {}
    float next(float in)
    {
        constexpr float kAgain = 0.84f, kDull = 0.25f;
        const float out = line_[at_];
        soft_ = out * (1 - kDull) + soft_ * kDull;
        // A lone 1 comes back after a full round as 1, and 0.75 * 0.84 = 0.63 of it goes in again.
        // As less than all returns, the echo dies away.
        line_[at_] = in + soft_ * kAgain;
        at_ = at_ + 1 == line_.size() ? 0 : at_ + 1;
        return out;
    }

private:
    Samples line_;
    size_t at_ = 0;
    float soft_ = 0;
};

/// Smears a sound in time without colouring it.
class Smear {
public:
    explicit Smear(size_t length) : line_(length) {}
    float next(float in)
    {
        const float old = line_[at_];
        // A lone 1 gives -1 at once, 1 a round later, then 0.5, 0.25 and so on.
        line_[at_] = in + old * 0.5f;
        at_ = at_ + 1 == line_.size() ? 0 : at_ + 1;
        return old - in;
    }

private:
    Samples line_;
    size_t at_ = 0;
};

// Eight combs side by side, fed the same input, then four smears one behind another. Their lengths
// differ so that the echoes don't fall together.
class Room {
public:
    /// Two ears hear two rooms that differ by `more` samples.
    explicit Room(size_t more)
    {
        for (const size_t length : {1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617})
            combs_.emplace_back(length + more);
        for (const size_t length : {556, 441, 341, 225})
            smears_.emplace_back(length + more);
    }
    float next(float in)
    {
        float sum = 0;
        for (Comb& comb : combs_)
            sum += comb.next(in);
        for (Smear& smear : smears_)
            sum = smear.next(sum);
        return sum * 0.09f;
    }

private:
    std::vector<Comb> combs_;
    std::vector<Smear> smears_;
};

// Adds a note from `at` on. A loop carries what runs over the end to the beginning, as often as
// needed; otherwise it's dropped. The start has to lie below twice the length, as one step takes
// off one length only.
void add(Samples& out, size_t at, const Samples& note, float level, bool loops)
{
    for (size_t i = 0; i < note.size(); ++i, ++at) {
        if (at >= out.size()) {
            if (!loops) return;
            at -= out.size();
        }
        out[at] += level * note[i];
    }
}

/// Drums repeat themselves; a few different strokes are enough.
class Strokes {
public:
    const Samples& of(const std::string& instrument, const Note& note, uint32_t number)
    {
        // A loudness of 0.7 becomes 0.75: eighths and four seeds keep the known drum strokes few.
        // perform applies the exact loudness when it adds the note.
        Tone tone{note.key, note.seconds, std::round(note.loudness * 8) / 8, 1 + number % 4};
        const bool drum = isDrum(instrument);
        if (!drum) tone.seed = 1 + number;
        // Other instruments get a new seed and sound for each note, written over last_, so what's
        // returned holds only until the next call. Drums that differ in seconds alone share one
        // sound.
        Samples& made = drum ? known_[{instrument, tone.key, tone.loudness, tone.seed}] : last_;
        if (!drum || made.empty()) made = instrumentNamed(instrument)(tone);
        return made;
    }

private:
    std::map<std::tuple<std::string, float, float, uint32_t>, Samples> known_;
    Samples last_;
};

/// The loudness that the ear goes by: that of the louder moments, without what is too deep for it.
float loudnessOf(const Stereo& sound)
{
    constexpr size_t kMoment = kRate / 4;
    Filter deep[2];
    deep[0].set(120, 0.7f);
    deep[1].set(120, 0.7f);
    std::vector<float> moments;
    float sum = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
        const float left = deep[0].high(sound.left[i]), right = deep[1].high(sound.right[i]);
        sum += left * left + right * right;
        if ((i + 1) % kMoment == 0 || i + 1 == sound.size()) {
            moments.push_back(sum / (2 * static_cast<float>(i % kMoment + 1)));
            sum = 0;
        }
    }
    if (moments.empty()) return 0;
    std::ranges::sort(moments, std::greater());
    // Keeps the louder half, rounded up: 3 moments of 5.
    moments.resize((moments.size() + 1) / 2);
    float mean = 0;
    for (const float moment : moments)
        mean += moment / static_cast<float>(moments.size());
    return std::sqrt(mean);
}

} // namespace

void addRoom(Stereo& dry, const Stereo& sent, bool loops)
{
    constexpr size_t kBefore = kRate * 3; // what still rings when the piece begins anew
    Room left(0), right(23);
    // Rounds before `warm` only fill the echoes with the end of the piece; from `i == warm` on,
    // `at` runs from 0 to the end and the echo is added.
    const size_t size = dry.size(), warm = loops ? std::min(kBefore, size) : 0;
    for (size_t i = 0; i < size + warm; ++i) {
        const size_t at = (size - warm + i) % size;
        // A little of each side reaches the other ear.
        const float l = left.next(sent.left[at] + 0.3f * sent.right[at]);
        const float r = right.next(sent.right[at] + 0.3f * sent.left[at]);
        if (i < warm) continue;
        dry.left[at] += l;
        dry.right[at] += r;
    }
}

void brighten(Stereo& sound, float amount, bool loops)
{
    constexpr float kBright = 3800;
    constexpr size_t kBefore = kRate / 10;
    const size_t size = sound.size(), warm = loops ? std::min(kBefore, size) : 0;
    for (Samples* side : {&sound.left, &sound.right}) {
        Filter high;
        high.set(kBright, 0.7f);
        // The results are dropped: this only brings the filter to the state it has at the piece's
        // end.
        for (size_t i = size - warm; i < size; ++i)
            high.high((*side)[i]);
        for (float& sample : *side)
            sample += amount * high.high(sample);
    }
}

void trim(Stereo& sound, float silence, double fadeSeconds)
{
    const size_t fade = samplesIn(fadeSeconds);
    size_t end = sound.size();
    while (end > 0 && std::abs(sound.left[end - 1]) + std::abs(sound.right[end - 1]) < silence)
        --end;
    end = std::min(sound.size(), end + fade);
    sound.left.resize(end);
    sound.right.resize(end);
    for (size_t i = 0; i < std::min(fade, end); ++i) {
        const float level = static_cast<float>(i) / static_cast<float>(fade);
        sound.left[end - 1 - i] *= level;
        sound.right[end - 1 - i] *= level;
    }
}

void master(Stereo& sound, float loudness)
{
    // The device adds up all that plays and cuts off what exceeds 1, so no sound may take much of the range.
    constexpr float kTop = 0.32f;
    constexpr size_t kAhead = kRate / 200; // the level sinks before a peak comes
    const size_t size = sound.size();
    const float now = loudnessOf(sound);
    // Silence would divide by zero, and a sound under 441 samples is shorter than the window
    // below; both stay as they are.
    if (size <= kAhead * 2 || now <= 0) return;
    const float level = loudness / now;

    Samples sinking(size);
    // How far the level has to sink at the moments around, then smoothed over as long: never too little.
    for (size_t i = 0; i < size; ++i) {
        const float peak = level * std::max(std::abs(sound.left[i]), std::abs(sound.right[i]));
        if (peak <= kTop) continue;
        for (size_t k = 0; k <= 2 * kAhead; ++k) {
            // A peak of 0.64 has to sink by 1 - 0.32 / 0.64 = 0.5. It marks all 441 places around
            // it, so the mean taken at the peak holds nothing below 0.5.
            float& place = sinking[(i + k + size - kAhead) % size];
            place = std::max(place, 1 - kTop / peak);
        }
    }
    float sum = 0;
    for (size_t i = 0; i < 2 * kAhead + 1; ++i)
        sum += sinking[(i + size - kAhead) % size];
    for (size_t i = 0; i < size; ++i) {
        const float gain = level * (1 - sum / (2 * kAhead + 1));
        sound.left[i] *= gain;
        sound.right[i] *= gain;
        sum += sinking[(i + kAhead + 1) % size] - sinking[(i + size - kAhead) % size];
    }
}

Stereo perform(const Score& score)
{
    constexpr double kRinging = 5;
    const size_t length = samplesIn(score.seconds + (score.loops ? 0 : kRinging));
    Stereo out(length), sent(length);
    Strokes strokes;
    for (size_t number = 0; number < score.players.size(); ++number) {
        const Player& player = score.players[number];
        Samples line(length);
        uint32_t count = 0;
        for (const Note& note : score.notes)
            if (note.player == number)
                add(line, samplesIn(note.start), strokes.of(player.instrument, note, ++count), note.loudness,
                    score.loops);
        // Pan -1, 0 and 1 give cosines of 1, 0.71 and 0 and sines of 0, 0.71 and 1: the power of
        // both sides together stays the same.
        const float angle = (player.pan + 1) * std::numbers::pi_v<float> / 4;
        const float left = player.level * std::cos(angle), right = player.level * std::sin(angle);
        // A wide sound reaches one ear a little later.
        constexpr size_t kLater = kRate / 70;
        for (size_t i = 0; i < length; ++i) {
            const float later = line[(i + length - kLater) % length];
            const float l = left * line[i];
            const float r = right * (line[i] * (1 - player.wide) + later * player.wide);
            out.left[i] += l;
            out.right[i] += r;
            sent.left[i] += player.room * l;
            sent.right[i] += player.room * r;
        }
    }
    addRoom(out, sent, score.loops);
    brighten(out, 0.9f, score.loops);
    constexpr float kUsual = 0.07f;
    // Comes after the echo, which thus counts towards loudness and peaks, and before trim, whose
    // 0.02 is measured against the levelled sound.
    master(out, kUsual * score.loudness);
    if (!score.loops) trim(out, 0.02f, 0.2); // the music waits for a jingle's end
    return out;
}

} // namespace sound
