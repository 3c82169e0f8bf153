#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Zyn::Resume {

/// A record of a fixed size, saved as two hexadecimal digits a byte. One function says where its fields lie,
/// and serves for writing as for reading:
///
///     void layOut(Fields& at, Mark& mark)
///     {
///         at.size(12);
///         at(0, mark.place.x);                // as wide as its type
///         at.as<int16_t>(8, mark.count);
///     }
///
/// Bytes that no field covers are 0.
class Fields {
public:
    void size(size_t bytes) { bytes_.resize(bytes); }

    template <class Field>
    requires std::is_arithmetic_v<Field> || std::is_enum_v<Field>
    void operator()(size_t offset, Field& field)
    {
        as<std::conditional_t<std::is_same_v<Field, bool>, uint8_t, Field>>(offset, field);
    }

    template <class Stored, class Field>
    void as(size_t offset, Field& field)
    {
        static_assert(std::endian::native == std::endian::little);
        auto stored = static_cast<Stored>(field);
        if (reads_) {
            std::memcpy(&stored, &bytes_[offset], sizeof stored);
            field = static_cast<Field>(stored);
        } else {
            std::memcpy(&bytes_[offset], &stored, sizeof stored);
        }
    }

    /// The elements of an array, one behind the other.
    template <class Array>
    void each(size_t offset, Array& fields)
    {
        for (auto& field : fields) {
            (*this)(offset, field);
            offset += sizeof field;
        }
    }

    std::string text() const;
    /// Lays the text over the bytes, as far as both reach. From now on the fields are read.
    void read(std::string_view text);

private:
    std::vector<uint8_t> bytes_;
    bool reads_ = false;
};

template <class Record>
std::string serialize(Record record)
{
    Fields fields;
    layOut(fields, record);
    return fields.text();
}

/// What a short text doesn't cover keeps its value.
template <class Record>
void deserialize(std::string_view text, Record& record)
{
    Fields fields;
    layOut(fields, record);
    fields.read(text);
    layOut(fields, record);
}

} // namespace Zyn::Resume
