#include "Drums.h"

#include <iterator>

namespace sound {

namespace {

float tuning(const Tone& tone)
{
    return std::exp2((tone.key - 60) / 12);
}

template <class Wave>
Samples ring(double seconds, Wave wave)
{
    Samples out(samplesIn(seconds));
    for (size_t i = 0; i < out.size(); ++i) {
        const float time = static_cast<float>(i) * kStep;
        const float end = std::min(1.0f, static_cast<float>(out.size() - i) / 300);
        out[i] = wave(time) * end * std::min(1.0f, time * 4000);
    }
    return out;
}

/// A skin: a low tone that drops while it fades, and the stick.
struct Skin {
    float low, high; ///< Hz, where the tone ends and begins
    float drop;      ///< how quickly
    float fade;      ///< seconds
    float stick;     ///< how much of it is heard
    float stickTone; ///< Hz
};

Samples skin(const Tone& tone, const Skin& drum)
{
    Oscillator body, over;
    Noise noise(tone.seed);
    Filter stick;
    stick.set(drum.stickTone, 1.2f);
    const float tuned = tuning(tone), hard = 0.5f + 0.5f * tone.loudness;
    return ring(drum.fade * 5, [&](float time) {
        const float pitch = tuned * (drum.low + (drum.high - drum.low) * std::exp(-time * drum.drop));
        const float hit = stick.band(noise.next()) * std::exp(-time * 90) * drum.stick * hard;
        return std::exp(-time / drum.fade) * (0.9f * body.sine(pitch)) +
               0.25f * std::exp(-time / drum.fade * 3) * over.sine(pitch * 1.59f) + hit;
    });
}

Samples taiko(const Tone& tone)
{
    return skin(tone, {72, 125, 22, 0.24f, 2.2f, 700});
}
Samples shime(const Tone& tone) // the small, high one
{
    return skin(tone, {300, 380, 40, 0.07f, 1.8f, 2400});
}
Samples tom(const Tone& tone)
{
    return skin(tone, {110, 170, 25, 0.16f, 0.9f, 1200});
}
Samples kick(const Tone& tone)
{
    return skin(tone, {48, 190, 45, 0.13f, 0.7f, 2500});
}

/// Noise between two corners that fades.
Samples hiss(const Tone& tone, float corner, float peak, float fade, float level, float attack = 0)
{
    Noise noise(tone.seed);
    Filter filter, top;
    filter.set(corner * tuning(tone), peak);
    top.set(corner * 0.6f, 0.7f);
    return ring(fade * 6 + attack, [&](float time) {
        const float rise = time < attack ? time / attack : 1;
        return level * rise * std::exp(-std::max(0.0f, time - attack) / fade) *
               top.high(filter.band(noise.next()));
    });
}

Samples hat(const Tone& tone)
{
    return hiss(tone, 9500, 0.9f, 0.022f, 3.2f);
}
Samples openhat(const Tone& tone)
{
    return hiss(tone, 9000, 0.9f, 0.12f, 2.2f);
}
Samples shaker(const Tone& tone)
{
    return hiss(tone, 6500, 1.2f, 0.03f, 2.6f, 0.02f);
}
Samples crash(const Tone& tone)
{
    return hiss(tone, 6000, 0.6f, 0.55f, 2.2f);
}

Samples snare(const Tone& tone)
{
    Samples out = skin(tone, {185, 260, 40, 0.07f, 0.6f, 2000});
    const Samples wires = hiss(tone, 3600, 0.6f, 0.08f, 1.5f);
    out.resize(std::max(out.size(), wires.size()));
    for (size_t i = 0; i < wires.size(); ++i)
        out[i] = 0.6f * out[i] + wires[i];
    return out;
}

Samples clap(const Tone& tone)
{
    Noise noise(tone.seed);
    Filter filter;
    filter.set(1500 * tuning(tone), 1.1f);
    return ring(0.35, [&](float time) {
        float hands = 0; // never quite together
        for (const float at : {0.0f, 0.011f, 0.021f})
            if (time >= at) hands = std::exp((at - time) * 160);
        return 2.2f * filter.band(noise.next()) * (hands + 0.35f * std::exp(-time * 18));
    });
}

/// Wood or metal: a few tones that don't belong together.
template <size_t count>
Samples rattle(const Tone& tone, const float (&tones)[count], float fade, float click)
{
    Oscillator waves[count];
    Noise noise(tone.seed);
    return ring(fade * 6, [&](float time) {
        float sum = click * noise.next() * std::exp(-time * 1200);
        for (size_t i = 0; i < count; ++i)
            sum += waves[i].sine(tones[i] * tuning(tone)) *
                   std::exp(-time / fade * (1 + 0.4f * static_cast<float>(i)));
        return sum / (0.6f * static_cast<float>(count));
    });
}

Samples woodblock(const Tone& tone)
{
    return rattle(tone, {980.0f, 1510.0f}, 0.028f, 0.5f);
}
Samples rim(const Tone& tone) // the drum's wooden edge
{
    return rattle(tone, {620.0f, 1730.0f, 2600.0f}, 0.018f, 0.9f);
}
Samples kane(const Tone& tone) // the festival's little gong
{
    return rattle(tone, {2090.0f, 3170.0f, 4420.0f, 5830.0f}, 0.09f, 0.4f);
}
Samples triangle(const Tone& tone)
{
    return rattle(tone, {3100.0f, 5230.0f, 7900.0f}, 0.35f, 0.15f);
}
Samples suzu(const Tone& tone) // a bunch of little bells
{
    Samples out;
    Noise noise(tone.seed);
    for (int i = 0; i < 6; ++i) {
        Tone one = tone;
        one.key += 3 * noise.next();
        one.seed += static_cast<uint32_t>(i);
        const Samples little = rattle(one, {4150.0f, 6230.0f, 8870.0f}, 0.05f, 0.2f);
        const size_t at = samplesIn(0.012 * i * (1 + 0.4 * noise.next()));
        out.resize(std::max(out.size(), at + little.size()));
        for (size_t k = 0; k < little.size(); ++k)
            out[at + k] += 0.4f * little[k];
    }
    return out;
}

struct Named {
    std::string_view name;
    Instrument play;
};

constexpr Named kDrums[] = {
    {"taiko", taiko},   {"shime", shime},       {"tom", tom},   {"kick", kick},
    {"snare", snare},   {"clap", clap},         {"hat", hat},   {"openhat", openhat},
    {"shaker", shaker}, {"crash", crash},       {"rim", rim},   {"woodblock", woodblock},
    {"kane", kane},     {"triangle", triangle}, {"suzu", suzu},
};

} // namespace

Instrument drumNamed(std::string_view name)
{
    const auto found = std::ranges::find(kDrums, name, &Named::name);
    return found != std::end(kDrums) ? found->play : nullptr;
}

} // namespace sound
