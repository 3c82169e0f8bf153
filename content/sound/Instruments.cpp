/*
 * Makes the sound of single notes, one function for each instrument, and finds such a function by
 * its name. Struck instruments add up fading sines, plucked ones send noise round a loop, blown
 * ones mix sines with breath, and the others send saw or pulse waves through an Envelope and,
 * except for the chip, through filters. Oscillators, filters and noise belong to the one note
 * being played, so notes don't influence each other. They move on with each call, however, so
 * samples have to be made in order, once each, as render does. Names that aren't in the table are
 * looked up among the drums.
 */
#include "Instruments.h"

#include "Drums.h"

#include <iterator>

namespace sound {

namespace {

/// Rises within `attack` seconds, stays while the note is held, then fades.
class Envelope {
public:
    // A note is held at least as long as its attack, so that even a short one gets to full level:
    // 0.05 seconds on strings with an attack of 0.14 are held for 0.14.
    Envelope(const Tone& tone, float attack, float release)
        : held_(static_cast<float>(std::max<double>(tone.seconds, attack))), attack_(attack),
          release_(release)
    {
    }
    // After five release times less than one percent is left, which faded then takes to zero.
    size_t length() const { return samplesIn(held_ + 5 * release_); }
    float at(float time) const
    {
        const float rise = time < attack_ ? time / attack_ : 1;
        const float fall = time > held_ ? std::exp((held_ - time) / release_) : 1;
        // This curve is flat at both ends and passes 0.5 halfway, so neither the start nor the
        // arrival has a corner.
        return rise * rise * (3 - 2 * rise) * fall;
    }

private:
    float held_, attack_, release_;
};

/// Whatever still rings at the end goes softly.
Samples faded(Samples out)
{
    // Sounds shorter than 400 samples fade over their whole length. Counting goes from the back,
    // so the very last sample becomes zero.
    const size_t fade = std::min<size_t>(out.size(), 400);
    for (size_t i = 0; i < fade; ++i)
        out[out.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
    return out;
}

/// Fills a note sample by sample; `wave` gets the time in seconds.
template <class Wave>
Samples render(size_t length, Wave wave)
{
    Samples out(length);
    // The callers' lambdas keep state between calls, so skipping or repeating a sample would bend
    // their pitch and filters.
    for (size_t i = 0; i < length; ++i)
        out[i] = wave(static_cast<float>(i) * kStep);
    return faded(std::move(out));
}

/// A player's vibrato, which comes when a note has stood for a while.
float vibrato(float time, float depth, float rate = 5.3f, float delay = 0.25f)
{
    // With the usual delay it sets in after 0.25 seconds and is complete at 0.65, so shorter notes
    // stay straight. The result is a factor around 1: a depth of 0.006 moves the pitch by 0.6
    // percent either way.
    const float in = std::clamp((time - delay) / 0.4f, 0.0f, 1.0f);
    return 1 + in * depth * std::sin(kTurn * rate * time);
}

// The ratio is to the note's frequency, and `fade` holds for 440 Hz; struck lengthens it for lower
// notes.
struct Partial {
    float ratio, level, fade; ///< `fade`: seconds until it has lost most
};

/// Something that is struck and rings: a sum of sines, each with a fading of its own.
template <size_t count>
Samples struck(const Tone& tone, const Partial (&partials)[count], float click, float spread)
{
    const float frequency = frequencyOf(tone.key);
    // Low notes ring longer.
    const float longer = std::pow(440 / frequency, 0.5f);
    Oscillator waves[count];
    float level[count], kept[count]; // of each partial, and how much of it stays from sample to sample
    float longest = 0;
    for (size_t i = 0; i < count; ++i) {
        const float fade = partials[i].fade * longer;
        // The lowest partial keeps its level, the others follow the loudness down to 40 percent,
        // so soft notes are also duller.
        const float bright = i == 0 ? 1 : 0.4f + 0.6f * tone.loudness;
        // Very high partials are silenced, because a sine above half the sample rate would fold
        // back as a wrong, lower tone.
        const bool heard = frequency * partials[i].ratio < 16000;
        level[i] = heard ? partials[i].level * bright : 0;
        // The factor for one sample: multiplied in again and again, it leaves 37 percent after
        // `fade` seconds. That spares an exponential for each partial and sample.
        kept[i] = std::exp(-kStep / fade);
        longest = std::max(longest, fade);
    }
    // Held notes ring freely; short ones are damped a little.
    const float damp = static_cast<float>(tone.seconds) + spread;
    Noise noise(tone.seed);
    // Ends when the longest partial has faded, or 0.7 seconds after the damping begins, when it
    // has left 0.4 percent.
    return render(samplesIn(std::min(longest * 5, damp + 0.7f)), [&](float time) {
        // The click of the mallet is noise within the first 10 ms, and nearly gone by then.
        float sum = time < 0.01f ? click * noise.next() * std::exp(-time * 900) : 0;
        // Each level shrinks in place here.
        for (size_t i = 0; i < count; ++i)
            sum += (level[i] *= kept[i]) * waves[i].sine(frequency * partials[i].ratio);
        const float damped = time > damp ? std::exp((damp - time) * 8) : 1;
        // Begins at zero and is fully open after two thirds of a millisecond.
        return sum * damped * std::min(1.0f, time * 1500);
    });
}

Samples marimba(const Tone& tone)
{
    // The upper partials lie off the whole multiples and die much sooner, which makes it sound of
    // wood: at 440 Hz the third fades in 0.04 seconds, the first in 0.32.
    constexpr Partial kPartials[] = {{1, 0.8f, 0.32f}, {3.93f, 0.22f, 0.10f}, {9.4f, 0.09f, 0.04f}};
    return struck(tone, kPartials, 0.10f, 1);
}

Samples kalimba(const Tone& tone)
{
    constexpr Partial kPartials[] = {{1, 0.75f, 0.7f}, {2.01f, 0.1f, 0.3f}, {5.42f, 0.16f, 0.12f}};
    return struck(tone, kPartials, 0.08f, 0.8f);
}

Samples bell(const Tone& tone)
{
    constexpr Partial kPartials[] = {{1, 0.55f, 0.9f},
                                     {2.004f, 0.12f, 0.7f},
                                     {2.76f, 0.2f, 0.45f},
                                     {5.4f, 0.12f, 0.22f},
                                     {8.9f, 0.05f, 0.09f}};
    return struck(tone, kPartials, 0.03f, 1.5f);
}

Samples piano(const Tone& tone)
{
    // The partials lie slightly above the whole multiples, as on stiff strings.
    constexpr Partial kPartials[] = {{1, 0.55f, 1.1f},       {2.002f, 0.30f, 0.8f}, {3.006f, 0.16f, 0.6f},
                                     {4.014f, 0.10f, 0.45f}, {5.03f, 0.05f, 0.3f},  {6.05f, 0.03f, 0.2f}};
    // The small spread lets the damping begin 0.15 seconds after the key is let go; the bell rings
    // on for 1.5.
    return struck(tone, kPartials, 0.05f, 0.15f);
}

/// A string that is plucked: noise that goes round and loses its edge on the way.
Samples plucked(const Tone& tone, float bright, float ringing, float damping)
{
    const float frequency = frequencyOf(tone.key);
    const float round = kRate / frequency - 0.5f; // averaging two samples delays by half a one
    // The loop's length is seldom whole: 99.7 samples are split into 99 and 0.7, and the rest is
    // made up below by mixing two neighbours. Rounding instead would put high notes out of tune.
    const auto whole = static_cast<size_t>(round);
    const float rest = round - static_cast<float>(whole);
    const auto held = static_cast<float>(tone.seconds);
    // The extra whole + 2 samples make sure that the pluck fits in, however short the note is.
    Samples out(samplesIn(std::min(held + 5 * damping, 5 * ringing)) + whole + 2);

    Noise noise(tone.seed);
    // The share of each new noise value that gets through: the smaller, the duller. With bright at
    // 0.45 and a loudness of 0.5 it's 0.36.
    const float edge = bright * (0.6f + 0.4f * tone.loudness);
    float soft = 0;
    // Long enough for the loop below, which looks back by up to whole + 1 samples.
    Samples pluck(whole + 2);
    for (float& sample : pluck)
        sample = soft += (noise.next() - soft) * edge;
    // Where the string is plucked, some overtones have no room to swing.
    const size_t place = std::max<size_t>(1, whole / 7);
    float mean = 0, energy = 0;
    for (size_t i = 0; i < pluck.size(); ++i) {
        // Taking away a copy that's a seventh of the round older weakens the seventh partial and
        // its multiples. The size is added before the subtraction because the numbers are
        // unsigned.
        out[i] = pluck[i] - 0.9f * pluck[(i + pluck.size() - place) % pluck.size()];
        mean += out[i] / static_cast<float>(pluck.size());
    }
    // The mean has to go, since the loop's averaging lets a constant pass and it would linger as
    // an offset.
    for (size_t i = 0; i < pluck.size(); ++i) {
        out[i] -= mean;
        energy += out[i] * out[i] / static_cast<float>(pluck.size());
    }
    // Brings each pluck to the same strength, whatever its brightness. The tiny addend prevents a
    // division by zero.
    const float level = 0.35f / std::sqrt(energy + 1e-6f);
    for (size_t i = 0; i < pluck.size(); ++i)
        out[i] *= level;

    // Applied once in each round, and there are `frequency` rounds a second, so at 330 Hz the
    // string falls to 37 percent in `ringing` seconds. Lower strings ring longer: at 82.5 Hz 1.74
    // times as long.
    const float ring = std::exp(-1 / (ringing * frequency * std::pow(330 / frequency, 0.4f)));
    const float damped = std::exp(-1 / (damping * frequency));
    float last = 0;
    for (size_t i = pluck.size(); i < out.size(); ++i) {
        const float value = out[i - whole] * (1 - rest) + out[i - whole - 1] * rest;
        // The average with the value before takes a little off the high partials in each round, so
        // the tone gets softer as it rings. Once the note is no longer held, the stronger loss
        // takes over.
        out[i] = 0.5f * (value + last) * (static_cast<float>(i) * kStep > held ? damped : ring);
        // Keeps the value before averaging; keeping out[i] would make another filter, with another
        // delay and so another pitch.
        last = value;
    }
    return faded(std::move(out));
}

Samples koto(const Tone& tone)
{
    return plucked(tone, 0.75f, 1.3f, 0.35f);
}

Samples guitar(const Tone& tone)
{
    return plucked(tone, 0.45f, 1.2f, 0.12f);
}

Samples shamisen(const Tone& tone)
{
    Samples out = plucked(tone, 0.95f, 0.4f, 0.08f);
    Noise noise(tone.seed + 1); // the plectrum hits the skin
    Filter skin;
    skin.set(900, 2);
    // By 2500 samples the hit has fallen below a thousandth, so the rest needs no work.
    for (size_t i = 0; i < std::min<size_t>(out.size(), 2500); ++i)
        out[i] += 0.9f * skin.band(noise.next()) * std::exp(-static_cast<float>(i) / 350);
    return out;
}

Samples pizzicato(const Tone& tone)
{
    // With a ringing of 0.28 it dies away quickly even while it's held.
    return plucked(tone, 0.25f, 0.28f, 0.08f);
}

/// Wood and breath.
Samples blown(const Tone& tone, float second, float third, float breath, float attack)
{
    const float frequency = frequencyOf(tone.key);
    const Envelope envelope(tone, attack, 0.05f);
    Oscillator first, octave, fifth;
    Noise noise(tone.seed);
    Filter air;
    air.set(frequency * 2, 3);
    return render(envelope.length(), [&](float time) {
        // The note starts 2.5 percent flat, not quite half a key, and slides up within a few
        // hundredths of a second.
        const float scoop = 1 - 0.025f * std::exp(-time * 45);
        const float pitch = frequency * scoop * vibrato(time, 0.006f);
        // Breath is five times as strong at the start as later.
        const float puff = breath * (1 + 4 * std::exp(-time * 40));
        // A depth of 1, less the 1 around which it swings, leaves the bare vibrato, so the
        // loudness swells by 8 percent in step with the pitch.
        const float swell = 1 + 0.08f * (vibrato(time, 1) - 1);
        // Only the upper partials follow the loudness, so soft notes are purer.
        return envelope.at(time) * swell *
               (0.7f * first.sine(pitch) + second * tone.loudness * octave.sine(2 * pitch) +
                third * tone.loudness * fifth.sine(3 * pitch) + puff * air.band(noise.next()));
    });
}

Samples flute(const Tone& tone)
{
    return blown(tone, 0.28f, 0.12f, 0.05f, 0.045f);
}

Samples ocarina(const Tone& tone)
{
    return blown(tone, 0.05f, 0.09f, 0.025f, 0.03f);
}

Samples whistle(const Tone& tone)
{
    return blown(tone, 0.02f, 0.01f, 0.05f, 0.05f);
}

/// Several bows, not quite together.
Samples strings(const Tone& tone)
{
    const float frequency = frequencyOf(tone.key);
    const Envelope envelope(tone, 0.14f, 0.18f);
    // Different starting phases keep the bows from beginning as one loud edge.
    Oscillator bows[3] = {Oscillator(0.1f), Oscillator(0.43f), Oscillator(0.77f)};
    constexpr float kDetune[3] = {0.9965f, 1, 1.0038f};
    Filter body;
    // The filter opens with key and loudness: at 440 Hz it's 2220 Hz for a loudness of 1 and 60
    // percent of that for 0.
    body.set(std::min(5200.0f, 900 + frequency * 3) * (0.6f + 0.4f * tone.loudness), 0.7f);
    return render(envelope.length(), [&](float time) {
        float sum = 0;
        // Each bow has its own detuning and a vibrato of its own speed, 4.6, 5.1 and 5.6 times a
        // second, so they drift against each other.
        for (int i = 0; i < 3; ++i)
            sum += bows[i].saw(frequency * kDetune[i] *
                               vibrato(time, 0.003f, 4.6f + 0.5f * static_cast<float>(i)));
        return envelope.at(time) * 0.36f * body.low(sum);
    });
}

Samples violin(const Tone& tone)
{
    const float frequency = frequencyOf(tone.key);
    const Envelope envelope(tone, 0.07f, 0.08f);
    Oscillator bow;
    Filter body, wood;
    body.set(std::min(6000.0f, 1500 + frequency * 3), 0.8f);
    // This resonance stays where it is for all keys, like that of a wooden body.
    wood.set(480, 1.5f);
    return render(envelope.length(), [&](float time) {
        const float raw = bow.saw(frequency * vibrato(time, 0.0065f, 5.6f, 0.15f));
        return envelope.at(time) * (0.55f * body.low(raw) + 0.25f * wood.band(raw));
    });
}

Samples brass(const Tone& tone)
{
    const float frequency = frequencyOf(tone.key);
    const Envelope envelope(tone, 0.035f, 0.07f);
    Oscillator one(0.2f), two(0.6f);
    Filter horn;
    return render(envelope.length(), [&](float time) {
        // Opens within 0.07 seconds to about 1.37 and then sinks back to 1, which gives the blare
        // at the start.
        const float open = std::min(1.0f, time / 0.07f) * (1 + 0.7f * std::exp(-time * 9));
        // Set anew for each sample; at full loudness the filter settles at 5.5 times the note's
        // frequency.
        horn.set(frequency * (1 + 4.5f * open * (0.4f + 0.6f * tone.loudness)), 0.9f);
        const float pitch = frequency * (1 - 0.012f * std::exp(-time * 35)) * vibrato(time, 0.004f);
        return envelope.at(time) * 0.5f * horn.low(one.saw(pitch) + 0.8f * two.saw(pitch * 1.003f));
    });
}

Samples accordion(const Tone& tone)
{
    const float frequency = frequencyOf(tone.key);
    const Envelope envelope(tone, 0.04f, 0.05f);
    Oscillator reeds[2] = {Oscillator(0.3f), Oscillator(0.8f)};
    Filter box;
    box.set(2600 + frequency, 0.7f);
    return render(envelope.length(), [&](float time) {
        // The second reed is 0.55 percent sharp, so at 440 Hz the two beat about 2.4 times a
        // second.
        const float raw = reeds[0].pulse(frequency, 0.35f) + reeds[1].pulse(frequency * 1.0055f, 0.4f);
        return envelope.at(time) * (0.9f + 0.1f * std::sin(kTurn * 5 * time)) * 0.33f * box.low(raw);
    });
}

/// Voices on "ah".
Samples choir(const Tone& tone)
{
    const float frequency = frequencyOf(tone.key);
    const Envelope envelope(tone, 0.2f, 0.25f);
    Oscillator throats[3] = {Oscillator(0.15f), Oscillator(0.5f), Oscillator(0.9f)};
    Filter vowel[3];
    // Three bands at fixed frequencies make the vowel. They mustn't move with the key, or the
    // vowel would change from note to note.
    vowel[0].set(730, 5);
    vowel[1].set(1120, 6);
    vowel[2].set(2600, 7);
    return render(envelope.length(), [&](float time) {
        float raw = 0;
        for (int i = 0; i < 3; ++i)
            raw += throats[i].saw(frequency * (0.996f + 0.004f * static_cast<float>(i)) *
                                  vibrato(time, 0.005f, 4.8f + 0.4f * static_cast<float>(i), 0.1f));
        return envelope.at(time) *
               (0.17f * vowel[0].band(raw) + 0.11f * vowel[1].band(raw) + 0.05f * vowel[2].band(raw));
    });
}

Samples bass(const Tone& tone)
{
    const float frequency = frequencyOf(tone.key);
    const Envelope envelope(tone, 0.006f, 0.05f);
    Oscillator string, deep;
    Filter amplifier;
    return render(envelope.length(), [&](float time) {
        // The filter begins up to 900 Hz higher and closes quickly to twice the frequency: the
        // pluck of the string.
        amplifier.set(frequency * 2 + 900 * tone.loudness * std::exp(-time * 11), 0.9f);
        // Falls to 45 percent and stays there while the note is held.
        const float fading = 0.45f + 0.55f * std::exp(-time * 3.2f);
        return envelope.at(time) * fading *
               (0.55f * deep.sine(frequency) + 0.6f * amplifier.low(string.saw(frequency)));
    });
}

/// An old game console's square voice.
Samples chip(const Tone& tone)
{
    const float frequency = frequencyOf(tone.key);
    const Envelope envelope(tone, 0.003f, 0.03f);
    Oscillator wave;
    return render(envelope.length(), [&](float time) {
        return envelope.at(time) * (0.6f + 0.4f * std::exp(-time * 8)) * 0.5f *
               wave.pulse(frequency * vibrato(time, 0.006f, 6), 0.25f);
    });
}

struct Named {
    std::string_view name;
    Instrument play;
};

// Looked up before the drums, so a drum with one of these names couldn't be reached through
// instrumentNamed.
constexpr Named kInstruments[] = {
    {"marimba", marimba}, {"kalimba", kalimba}, {"bell", bell},           {"piano", piano},
    {"koto", koto},       {"guitar", guitar},   {"shamisen", shamisen},   {"pizzicato", pizzicato},
    {"flute", flute},     {"ocarina", ocarina}, {"whistle", whistle},     {"strings", strings},
    {"violin", violin},   {"brass", brass},     {"accordion", accordion}, {"choir", choir},
    {"bass", bass},       {"chip", chip},
};

} // namespace

Instrument instrumentNamed(std::string_view name)
{
    const auto found = std::ranges::find(kInstruments, name, &Named::name);
    return found != std::end(kInstruments) ? found->play : drumNamed(name);
}

// Asks the drums alone and doesn't look at the table above, so a name in both would count as a
// drum here but play as an instrument.
bool isDrum(std::string_view name)
{
    return drumNamed(name) != nullptr;
}

} // namespace sound
