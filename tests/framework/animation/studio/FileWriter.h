#pragma once

#include "engine/files/files.h"

#include <cstdint>
#include <cstring>
#include <string>

/// Writes files whose tables point to each other: what is pointed to comes first.
class FileWriter {
public:
    using Word = int16_t;
    using Long = uint32_t;

    /// Room for a header that is written last.
    explicit FileWriter(size_t header) : bytes_(header) {}

    /// Both give the place where it begins.
    template <class... Numbers>
    Long put(Numbers... values)
    {
        const Long place = end();
        (append(&values, sizeof values), ...);
        return place;
    }
    Long text(const std::string& text)
    {
        const Long place = end();
        append(text.c_str(), text.size() + 1);
        return place;
    }
    template <class... Numbers>
    engine::Bytes finish(size_t place, Numbers... header)
    {
        ((std::memcpy(&bytes_[place], &header, sizeof header), place += sizeof header), ...);
        return bytes_;
    }
    Long end() const { return Long(bytes_.size()); }

private:
    void append(const void* from, size_t length)
    {
        const auto* start = static_cast<const uint8_t*>(from);
        bytes_.insert(bytes_.end(), start, start + length);
    }

    engine::Bytes bytes_;
};
