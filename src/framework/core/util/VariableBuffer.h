#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace gorvanBase::util {

/// Bytes that arrive in pieces. A zero byte always follows the last one, so that text in it ends.
class VariableBuffer {
public:
    VariableBuffer() = default;
    explicit VariableBuffer(size_t capacity) { bytes_.reserve(capacity); }

    /// Both return the new length.
    size_t append(const void* bytes, size_t length)
    {
        bytes_.append(static_cast<const char*>(bytes), length);
        return bytes_.size();
    }
    size_t append(uint8_t byte)
    {
        bytes_.push_back(static_cast<char>(byte));
        return bytes_.size();
    }

    /// Adds `length` zero bytes and returns the first of them, to be written over.
    uint8_t* expand(size_t length)
    {
        bytes_.resize(bytes_.size() + length);
        return data() + bytes_.size() - length;
    }

    void clear() { bytes_.clear(); }

    uint8_t* data() { return reinterpret_cast<uint8_t*>(bytes_.data()); }
    const uint8_t* data() const { return reinterpret_cast<const uint8_t*>(bytes_.data()); }
    size_t length() const { return bytes_.size(); }

    const char* text() const { return bytes_.c_str(); }
    std::string_view view() const { return bytes_; }

private:
    std::string bytes_;
};

} // namespace gorvanBase::util
