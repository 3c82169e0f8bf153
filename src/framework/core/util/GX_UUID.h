#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

/// Two generators side by side: TinyMT64, seeded, and xorshift128, which always begins in the same state.
struct GXUuidState {
    std::array<uint64_t, 2> tinymt = {};
    std::array<uint32_t, 4> xorshift = {};
};

void GX_uuid_init(GXUuidState& state, uint64_t seed);
uint32_t GX_uuid_gen_int32(GXUuidState& state);
uint64_t GX_uuid_gen_int64(GXUuidState& state);
/// From 0 up to, but never, 1.
double GX_uuid_gen_double(GXUuidState& state);
uint32_t GX_uuid_gen_soviet32(GXUuidState& state);

/// From the operating system: no two alike, none to be guessed.
uint32_t GX_uuid_gen_native32();

namespace gorvanBase::Data {

struct tagUUID128 {
    uint64_t first = 0;
    uint64_t second = 0;
};

/// The process's generator of identifiers.
class GX_UUID {
public:
    static GX_UUID& self();

    GX_UUID();

    /// A seed that nobody can guess: the identifier of a device, which logs its player in, is drawn after it.
    void seedInternal();
    void seedInternal(uint64_t seed);

    /// The next of the fixed row of numbers that begins anew with each seeding.
    uint32_t genSov32();
    /// A new identifier from the seeded generator.
    tagUUID128 generate();

    /// 32 hexadecimal digits.
    static std::string uuid128ToString(const tagUUID128& id);
    /// The same digits in groups of 8, 4, 4, 4 and 12.
    static std::string toGuidString(const tagUUID128& id);
    /// A new identifier from the operating system, in the grouped form.
    static std::string makeGuid();
    /// The same form, and always the same identifier for the same name.
    static std::string makeGuid(std::string_view name);

private:
    GXUuidState state_;
};

} // namespace gorvanBase::Data
