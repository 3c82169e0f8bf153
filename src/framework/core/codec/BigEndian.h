#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// Numbers as archives and what lies beside them hold them: the highest byte comes first.
namespace gorvanBase::Data {

/// Appends the lowest `bytes` bytes of the value.
inline void appendBigEndian(std::string& out, uint64_t value, int bytes)
{
    while (--bytes >= 0)
        out.push_back(char(value >> 8 * bytes));
}

/// The number that all of the bytes are.
inline uint64_t readBigEndian(std::string_view bytes)
{
    uint64_t value = 0;
    for (char c : bytes)
        value = value << 8 | uint8_t(c);
    return value;
}

} // namespace gorvanBase::Data
