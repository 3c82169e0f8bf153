#include "framework/sound/SoundStream_Default.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <string_view>

namespace gorvanBase::Sound {

namespace {

/// How the samples of a file are written.
struct Samples {
    int channels = 0;
    int sampleRate = 0;
    size_t bytes = 0; ///< of one sample
    bool isBigEndian = false;
    bool isFloat = false;
    bool isUnsigned = false;
    std::string_view data;
};

/// Reads numbers from bytes; what lies behind the end is 0.
class Numbers {
public:
    Numbers(std::string_view bytes, bool bigEndian) : bytes_(bytes), bigEndian_(bigEndian) {}

    uint32_t read(size_t at, size_t length) const
    {
        uint32_t value = 0;
        for (size_t i = 0; i < length; ++i) {
            const size_t place = at + (bigEndian_ ? i : length - 1 - i);
            value = value << 8 | (place < bytes_.size() ? static_cast<uint8_t>(bytes_[place]) : 0);
        }
        return value;
    }

private:
    std::string_view bytes_;
    bool bigEndian_;
};

/// Calls `use(name, content)` for each chunk behind the file's head of 12 bytes.
template <class Use>
void eachChunk(std::string_view file, bool bigEndian, Use use)
{
    const Numbers numbers(file, bigEndian);
    for (size_t at = 12; at + 8 <= file.size();) {
        const size_t length = numbers.read(at + 4, 4);
        use(file.substr(at, 4), file.substr(at + 8, length));
        at += 8 + length + length % 2;
    }
}

Samples readWav(std::string_view file)
{
    constexpr uint32_t kFloat = 3;
    constexpr uint32_t kExtensible = 0xFFFE; // the real format follows further behind
    Samples samples;
    eachChunk(file, false, [&](std::string_view name, std::string_view content) {
        const Numbers numbers(content, false);
        if (name == "fmt ") {
            uint32_t format = numbers.read(0, 2);
            if (format == kExtensible) format = numbers.read(24, 2);
            samples.channels = static_cast<int>(numbers.read(2, 2));
            samples.sampleRate = static_cast<int>(numbers.read(4, 4));
            samples.bytes = numbers.read(14, 2) / 8;
            samples.isUnsigned = samples.bytes == 1;
            samples.isFloat = format == kFloat;
            if (format != 1 && !samples.isFloat) samples.bytes = 0;
        } else if (name == "data") {
            samples.data = content;
        }
    });
    return samples;
}

Samples readAiff(std::string_view file)
{
    Samples samples;
    samples.isBigEndian = true;
    eachChunk(file, true, [&](std::string_view name, std::string_view content) {
        const Numbers numbers(content, true);
        if (name == "COMM") {
            samples.channels = static_cast<int>(numbers.read(0, 2));
            samples.bytes = numbers.read(6, 2) / 8;
            // A float of 80 bits, of which 32 bits behind the point do.
            const int exponent = static_cast<int>(numbers.read(8, 2)) - 16383 - 31;
            const double rate = std::ldexp(numbers.read(10, 4), exponent);
            samples.sampleRate = rate < 1e6 ? static_cast<int>(rate) : 0;
            if (file.substr(8, 4) == "AIFC") {
                const std::string_view packing = content.substr(std::min<size_t>(18, content.size()), 4);
                samples.isBigEndian = packing != "sowt";
                if (samples.isBigEndian && packing != "NONE") samples.bytes = 0;
            }
        } else if (name == "SSND") {
            const size_t start = 8 + size_t{numbers.read(0, 4)};
            samples.data = content.substr(std::min(start, content.size()));
        }
    });
    return samples;
}

Samples readHead(std::string_view file)
{
    if (file.substr(0, 4) == "RIFF") return readWav(file);
    if (file.substr(0, 4) == "FORM") return readAiff(file);
    return {};
}

/// The sample at a byte as a whole number of 32 bits.
int32_t sampleAt(const Samples& samples, const Numbers& numbers, size_t at)
{
    const uint32_t value = numbers.read(at, samples.bytes) << (32 - 8 * samples.bytes);
    if (samples.isFloat) {
        const float level = std::bit_cast<float>(value);
        return static_cast<int32_t>(std::clamp(std::isnan(level) ? 0.0f : level, -1.0f, 1.0f) * 0x7FFFFF80);
    }
    return static_cast<int32_t>(samples.isUnsigned ? value ^ 0x80000000 : value);
}

} // namespace

SoundStream::Format SoundStream_Default::open(std::string bytes)
{
    const Samples samples = bytes.size() < 12 ? Samples{} : readHead(bytes);
    if (samples.bytes < 1 || samples.bytes > 4 || (samples.isFloat && samples.bytes != 4)) return {};
    const Numbers numbers(samples.data, samples.isBigEndian);
    all_.resize(samples.data.size() / samples.bytes);
    for (size_t i = 0; i < all_.size(); ++i)
        all_[i] = static_cast<int16_t>(sampleAt(samples, numbers, i * samples.bytes) >> 16);
    channels_ = static_cast<size_t>(samples.channels);
    return {samples.channels, samples.sampleRate};
}

size_t SoundStream_Default::decode(std::span<int16_t> samples)
{
    const size_t count = std::min(samples.size(), all_.size() - position_);
    std::copy_n(all_.begin() + static_cast<ptrdiff_t>(position_), count, samples.begin());
    position_ += count;
    return count;
}

bool SoundStream_Default::goTo(int64_t frame)
{
    position_ = std::min(static_cast<size_t>(std::max<int64_t>(0, frame)) * channels_, all_.size());
    return true;
}

} // namespace gorvanBase::Sound
