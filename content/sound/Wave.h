#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <numbers>
#include <vector>

/// What sounds are made of.
namespace sound {

inline constexpr int kRate = 44100;
inline constexpr float kStep = 1.0f / kRate; // seconds in a sample
inline constexpr float kTurn = 2 * std::numbers::pi_v<float>;

using Samples = std::vector<float>;

inline size_t samplesIn(double seconds)
{
    return static_cast<size_t>(std::max(0.0, seconds) * kRate);
}

/// Of a key as on a piano: 60 is the middle c, 69 the a of 440 Hz. Keys may lie between two.
inline float frequencyOf(float key)
{
    return 440 * std::exp2((key - 69) / 12);
}

/// The same noise for the same seed, on every machine.
class Noise {
public:
    explicit Noise(uint32_t seed) : state_(seed * 2654435761u + 12345) {}
    /// From -1 to 1.
    float next()
    {
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        state_ ^= state_ << 5;
        return static_cast<float>(static_cast<int32_t>(state_)) * (1.0f / 2147483648.0f);
    }

private:
    uint32_t state_;
};

/// A wave that goes on from sample to sample, whatever its frequency does.
class Oscillator {
public:
    explicit Oscillator(float phase = 0) : phase_(phase) {}

    float sine(float frequency) { return table()[static_cast<size_t>(advance(frequency) * kTable)]; }
    float triangle(float frequency)
    {
        const float phase = advance(frequency);
        return 4 * std::abs(phase - 0.5f) - 1;
    }
    /// Without the overtones that would come back as false tones.
    float saw(float frequency)
    {
        const float step = frequency * kStep, phase = advance(frequency);
        return 2 * phase - 1 - rounded(phase, step);
    }
    float pulse(float frequency, float width)
    {
        const float step = frequency * kStep, phase = advance(frequency);
        const float other = phase + 1 - width;
        return (phase < width ? 1.0f : -1.0f) + rounded(phase, step) -
               rounded(other >= 1 ? other - 1 : other, step);
    }

private:
    static constexpr size_t kTable = 8192;

    static const std::array<float, kTable + 1>& table()
    {
        static const auto sines = [] {
            std::array<float, kTable + 1> made;
            for (size_t i = 0; i <= kTable; ++i)
                made[i] = std::sin(kTurn * static_cast<float>(i) / kTable);
            return made;
        }();
        return sines;
    }

    float advance(float frequency)
    {
        const float phase = phase_;
        phase_ += frequency * kStep;
        phase_ -= std::floor(phase_);
        return phase;
    }
    /// Rounds the corner where a wave jumps.
    static float rounded(float phase, float step)
    {
        if (phase < step) {
            const float t = phase / step;
            return t + t - t * t - 1;
        }
        if (phase > 1 - step) {
            const float t = (phase - 1) / step;
            return t * t + t + t + 1;
        }
        return 0;
    }

    float phase_;
};

/// Lets one part of the spectrum pass. Its corner may move with every sample.
class Filter {
public:
    /// A higher `peak` whistles more at the corner; 0.7 is flat.
    void set(float corner, float peak)
    {
        const float g =
            std::tan(std::numbers::pi_v<float> * std::clamp(corner, 20.0f, 0.45f * kRate) * kStep);
        k_ = 1 / peak;
        a1_ = 1 / (1 + g * (g + k_));
        a2_ = g * a1_;
        a3_ = g * a2_;
    }
    float low(float in)
    {
        run(in);
        return low_;
    }
    float band(float in)
    {
        run(in);
        return band_;
    }
    float high(float in)
    {
        run(in);
        return in - k_ * band_ - low_;
    }

private:
    void run(float in)
    {
        const float v3 = in - s2_;
        band_ = a1_ * s1_ + a2_ * v3;
        low_ = s2_ + a2_ * s1_ + a3_ * v3;
        s1_ = 2 * band_ - s1_;
        s2_ = 2 * low_ - s2_;
    }

    float k_ = 1, a1_ = 1, a2_ = 0, a3_ = 0;
    float s1_ = 0, s2_ = 0, low_ = 0, band_ = 0;
};

} // namespace sound
