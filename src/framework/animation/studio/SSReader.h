#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <span>
#include <string>

namespace gorvanThirdParty::SpriteStudio {

static_assert(std::endian::native == std::endian::little, "numbers are copied as they lie in the file");

/// The bytes of a file whose tables lie anywhere in it and point to each other.
///
/// Once something lies outside, the source is bad, and everything read from it is 0 or empty. So a reader
/// checks `isGood` in its loops and at its end. Tables may share bytes, but who reads them over and over is
/// led in circles: that makes the source bad, too.
class SSSource {
public:
    explicit SSSource(std::span<const uint8_t> bytes) : bytes_(bytes), left_((1 << 20) + 16 * bytes.size()) {}

    bool isGood() const { return isGood_; }
    void fail() { isGood_ = false; }

private:
    friend class SSReader;

    std::span<const uint8_t> take(size_t place, size_t length)
    {
        if (place > bytes_.size() || length > bytes_.size() - place || length > left_) fail();
        if (!isGood_) return {};
        left_ -= length;
        return bytes_.subspan(place, length);
    }

    std::span<const uint8_t> bytes_;
    size_t left_;
    bool isGood_ = true;
};

/// Reads one value after another from a place on.
class SSReader {
public:
    SSReader(SSSource& source, size_t place) : source_(source), place_(place) {}

    template <class Number>
    Number next()
    {
        Number value = 0;
        const auto bytes = source_.take(place_, sizeof value);
        if (!bytes.empty()) std::memcpy(&value, bytes.data(), sizeof value);
        place_ += sizeof value;
        return value;
    }
    /// The next value if the file has it, which a flag says.
    template <class Number>
    Number nextIf(bool isThere, Number otherwise)
    {
        return isThere ? next<Number>() : otherwise;
    }
    void skip(size_t length) { place_ += length; }

    std::string text(size_t length)
    {
        const auto bytes = source_.take(place_, length);
        place_ += length;
        return std::string(bytes.begin(), bytes.end());
    }
    /// The text that the next number points to; it ends with a zero byte.
    std::string pointedText() { return textAt(source_, next<uint32_t>()); }
    static std::string textAt(SSSource& source, size_t place)
    {
        std::string text;
        SSReader reader(source, place);
        while (const char letter = reader.next<char>())
            text += letter;
        return text;
    }

private:
    SSSource& source_;
    size_t place_;
};

} // namespace gorvanThirdParty::SpriteStudio
