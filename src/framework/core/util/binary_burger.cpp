/*
 * Writes entries one behind another and reads them back in the same order. Each entry is four
 * msgpack objects: key, type, length and value. Both sides compute the length with
 * `value_t::length`, so `next` can compare it with the number written and take a mismatch for
 * broken data. Nested objects are such rows too, carried as the bytes of one value.
 */
#include "framework/core/util/binary_burger.h"

#define MSGPACK_NO_BOOST
#include <msgpack.hpp>

namespace zpl::binary_burger {

namespace {

bool isWide(uint32_t type)
{
    return type & 0x80000000;
}

void pack(msgpack::packer<msgpack::sbuffer>& packer, const value_t& value)
{
    const auto length = uint32_t(value.bytes.size());
    // Text is asked for before `holdsBytes`, which is true for it too and would have it packed as
    // binary.
    if (value.type == value_t::kFloat)
        packer.pack_float(float(value.real));
    else if (value.type == value_t::kDouble)
        packer.pack_double(value.real);
    else if (value.type == value_t::kText)
        packer.pack_str(length).pack_str_body(value.bytes.data(), length);
    else if (value.holdsBytes())
        packer.pack_bin(length).pack_bin_body(value.bytes.data(), length);
    else if (isWide(value.type))
        packer.pack_int64(value.integer);
    else
        packer.pack_uint32(uint32_t(value.integer));
}

value_t unpack(const msgpack::object& object, uint32_t type)
{
    value_t value;
    value.type = type;
    if (type == value_t::kFloat || type == value_t::kDouble)
        value.real = type == value_t::kFloat ? double(object.as<float>()) : object.as<double>();
    else if (value.holdsBytes())
        value.bytes = object.as<std::string>();
    else
        value.integer = isWide(type) ? object.as<int64_t>() : int64_t(object.as<uint32_t>());
    return value;
}

/// Takes the next msgpack object, which lies in `bytes`. No value is a list, so none of bent data makes room
/// for one.
msgpack::object_handle take(std::string_view bytes, size_t& position)
{
    const msgpack::unpack_limit limit(0, 0, bytes.size(), bytes.size(), 0, 1);
    return msgpack::unpack(bytes.data(), bytes.size(), position, nullptr, nullptr, limit);
}

} // namespace

size_t value_t::length() const
{
    if (holdsBytes()) return bytes.size();
    // The top bit alone doesn't tell: kDouble lacks it and still counts 8, while kFloat counts 4.
    return type == kDouble || isWide(type) ? 8 : 4;
}

void serializer::put(uint32_t key, const value_t& value)
{
    msgpack::sbuffer entry;
    msgpack::packer packer(entry);
    // The three numbers take 5 bytes each, however small they are: the text "abc" makes 15 bytes
    // of head and 4 of value, 19 in all.
    packer.pack_fix_uint32(key).pack_fix_uint32(value.type).pack_fix_uint32(uint32_t(value.length()));
    pack(packer, value);
    bytes_.append(entry.data(), entry.size());
}

void serializer::put_object(uint32_t key, const serializable& object)
{
    serializer inner;
    object.write(inner);
    put(key, value_t(inner.bytes(), value_t::kObject));
}

std::optional<key_value_burger> deserializer::next()
{
    if (isBroken_ || position_ == bytes_.size()) return std::nullopt;
    try {
        uint32_t head[3] = {};
        // Each `take` moves `position_` past what it read, so the order here must stay that of
        // `put`.
        for (uint32_t& number : head)
            number = take(bytes_, position_)->as<uint32_t>();
        const auto object = take(bytes_, position_);
        const auto [key, type, length] = head;
        key_value_burger entry{key, unpack(*object, type)};
        if (entry.value.length() == length) return entry;
    } catch (const msgpack::unpack_error&) {
        // cut short, or no msgpack at all
    }
    // A length that doesn't match ends here as well. The state stays broken, since after a bad
    // entry the start of the next is unknown.
    isBroken_ = true;
    return std::nullopt;
}

bool object_array_unburger::get_object(serializable& object)
{
    const auto entry = objects_.next();
    if (!entry) return false;
    // `inner` only views the bytes, so `entry` must live until `read` returns.
    deserializer inner(entry->value.bytes);
    object.read(inner);
    return true;
}

} // namespace zpl::binary_burger
