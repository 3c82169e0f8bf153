#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// Objects as a flat row of entries: a key, a type and a value, each packed with msgpack.
///
///     struct Unit : serializable {
///         void write(serializer& out) const override { out.put(kName, value_t(name)); }
///         void read(deserializer& in) override
///         {
///             while (const auto entry = in.next())
///                 if (entry->key == kName) name = entry->value.bytes;
///         }
///     };
namespace zpl::binary_burger {

struct value_t {
    /// Any other type is a whole number: of 64 bits with the top bit set, without it of 32 and not below 0.
    enum type_t : uint32_t {
        kNumber32 = 0x20000004,
        kNumber64 = 0xa0000005,
        kFloat = 0x20000006,
        kDouble = 0x20000007,
        kText = 0x60000010,
        kBytes = 0x60000011,
        kObject = 0x68000012,
        kArray = 0x78000014,
    };

    value_t() = default;
    value_t(uint32_t number) : integer(number) {}
    value_t(int64_t number) : type(kNumber64), integer(number) {}
    value_t(float number) : type(kFloat), real(number) {}
    value_t(double number) : type(kDouble), real(number) {}
    explicit value_t(std::string_view text, type_t type = kText) : type(type), bytes(text) {}

    bool holdsBytes() const { return type == kText || type == kBytes || type == kObject || type == kArray; }
    /// What an entry tells of its value beforehand.
    size_t length() const;

    uint32_t type = kNumber32;
    int64_t integer = 0;
    double real = 0;
    std::string bytes; // also the entries of an object or an array
};

struct key_value_burger {
    uint32_t key = 0;
    value_t value;
};

class serializer;
class deserializer;

class serializable {
public:
    virtual ~serializable() = default;
    virtual void write(serializer& out) const = 0;
    virtual void read(deserializer& in) = 0;
};

class serializer {
public:
    void put(uint32_t key, const value_t& value);
    void put_object(uint32_t key, const serializable& object);

    const std::string& bytes() const { return bytes_; }

private:
    std::string bytes_;
};

/// Reads entries from bytes that outlive it.
class deserializer {
public:
    explicit deserializer(std::string_view bytes) : bytes_(bytes) {}

    /// Nothing at the end and from the first broken entry on. A value of another kind than its type says
    /// throws std::bad_cast.
    std::optional<key_value_burger> next();
    bool isBroken() const { return isBroken_; }

private:
    std::string_view bytes_;
    size_t position_ = 0;
    bool isBroken_ = false;
};

/// A row of objects; their keys count from 0. As a value: value_t(array.bytes(), value_t::kArray).
class object_array_burger {
public:
    void add(const serializable& object) { objects_.put_object(count_++, object); }
    const std::string& bytes() const { return objects_.bytes(); }

private:
    serializer objects_;
    uint32_t count_ = 0;
};

/// Gives the objects back one after another.
class object_array_unburger {
public:
    explicit object_array_unburger(std::string_view bytes) : objects_(bytes) {}
    /// False, and an untouched object, when none is left.
    bool get_object(serializable& object);

private:
    deserializer objects_;
};

} // namespace zpl::binary_burger
