#pragma once

#include "framework/core/io/File.h"

#include <cstdint>
#include <filesystem>
#include <string>

/// One of the sounds beside the tests: "tone" is a quarter of a second of a sine, half as loud on the right;
/// "short" is less than a block; "empty" holds no sample.
inline std::string oggBytes(const std::string& name)
{
    const std::filesystem::path file = "tests/framework/sound/files/" + name + ".ogg";
    return gorvanBase::IO::File::read(std::filesystem::absolute(file)).value();
}

inline std::string littleEndian(uint32_t value, int bytes)
{
    std::string text;
    for (int i = 0; i < bytes; ++i)
        text += static_cast<char>(value >> 8 * i);
    return text;
}

/// A WAV file. `format` is 1 for whole numbers and 3 for floats.
inline std::string wavBytes(const std::string& data, int format = 1, int bits = 16, int channels = 1,
                            int rate = 44100)
{
    const int frame = channels * bits / 8;
    return "RIFF" + littleEndian(uint32_t(36 + data.size()), 4) + "WAVEfmt " + littleEndian(16, 4) +
           littleEndian(uint32_t(format), 2) + littleEndian(uint32_t(channels), 2) +
           littleEndian(uint32_t(rate), 4) + littleEndian(uint32_t(rate * frame), 4) +
           littleEndian(uint32_t(frame), 2) + littleEndian(uint32_t(bits), 2) + "data" +
           littleEndian(uint32_t(data.size()), 4) + data;
}

/// A WAV file of so many equal samples.
inline std::string steadyWav(size_t frames, int16_t level, int rate = 44100)
{
    std::string data;
    for (size_t i = 0; i < frames; ++i)
        data += littleEndian(static_cast<uint16_t>(level), 2);
    return wavBytes(data, 1, 16, 1, rate);
}
