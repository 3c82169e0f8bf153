#include "framework/core/util/GX_UUID.h"

#include "framework/core/util/Random.h"

#include <cstdio>
#include <cstring>
#include <mutex>
#include <openssl/evp.h>

namespace {

// One of the published parameter sets of TinyMT64.
constexpr uint64_t kMat1 = 0xfa051f40;
constexpr uint64_t kMat2 = 0xffd0fff4;
constexpr uint64_t kTmat = 0x58d02ffeffbfffbc;

constexpr uint64_t kMultiplier = 6364136223846793005;
constexpr uint64_t kStateMask = 0x7fffffffffffffff;

uint64_t whenOdd(uint64_t value, uint64_t then)
{
    return value & 1 ? then : 0;
}

void step(std::array<uint64_t, 2>& status)
{
    uint64_t x = (status[0] & kStateMask) ^ status[1];
    x ^= x << 12;
    x ^= x >> 32;
    x ^= x << 32;
    x ^= x << 11;
    status[0] = status[1] ^ whenOdd(x, kMat1);
    status[1] = x ^ whenOdd(x, kMat2 << 32);
}

uint64_t temper(const std::array<uint64_t, 2>& status)
{
    const uint64_t x = (status[0] + status[1]) ^ (status[0] >> 8);
    return x ^ whenOdd(x, kTmat);
}

} // namespace

void GX_uuid_init(GXUuidState& state, uint64_t seed)
{
    auto& status = state.tinymt;
    status = {seed ^ (kMat1 << 32), kMat2 ^ kTmat};
    for (unsigned i = 1; i < 8; ++i) {
        const uint64_t before = status[(i - 1) & 1];
        status[i & 1] ^= i + kMultiplier * (before ^ (before >> 62));
    }
    if ((status[0] & kStateMask) == 0 && status[1] == 0) status = {71, 88}; // all zero would stay so for ever
    state.xorshift = {123456789, 362436069, 521288629, 88675123};
}

uint32_t GX_uuid_gen_int32(GXUuidState& state)
{
    return static_cast<uint32_t>(GX_uuid_gen_int64(state));
}

uint64_t GX_uuid_gen_int64(GXUuidState& state)
{
    step(state.tinymt);
    return temper(state.tinymt);
}

double GX_uuid_gen_double(GXUuidState& state)
{
    // All 64 bits would round up to 1 near the top.
    return static_cast<double>(GX_uuid_gen_int64(state) >> 11) * 0x1p-53;
}

uint32_t GX_uuid_gen_soviet32(GXUuidState& state)
{
    auto& [x, y, z, w] = state.xorshift;
    const uint32_t t = x ^ (x << 11);
    x = y;
    y = z;
    z = w;
    w = w ^ (w >> 19) ^ t ^ (t >> 8);
    return w;
}

uint32_t GX_uuid_gen_native32()
{
    return gorvanBase::Random::secret32();
}

namespace gorvanBase::Data {

namespace {
std::mutex g_mutex; // the worker draws, too
}

GX_UUID& GX_UUID::self()
{
    static GX_UUID instance;
    return instance;
}

GX_UUID::GX_UUID()
{
    GX_uuid_init(state_, Random::secret64());
}

void GX_UUID::seedInternal()
{
    seedInternal(Random::secret64());
}

void GX_UUID::seedInternal(uint64_t seed)
{
    std::lock_guard lock(g_mutex);
    GX_uuid_init(state_, seed);
}

uint32_t GX_UUID::genSov32()
{
    std::lock_guard lock(g_mutex);
    return GX_uuid_gen_soviet32(state_);
}

tagUUID128 GX_UUID::generate()
{
    std::lock_guard lock(g_mutex);
    const uint64_t first = GX_uuid_gen_int64(state_);
    return {first, GX_uuid_gen_int64(state_)};
}

std::string GX_UUID::uuid128ToString(const tagUUID128& id)
{
    std::array<char, 33> text;
    std::snprintf(text.data(), text.size(), "%016llx%016llx", static_cast<unsigned long long>(id.first),
                  static_cast<unsigned long long>(id.second));
    return text.data();
}

std::string GX_UUID::toGuidString(const tagUUID128& id)
{
    std::string text = uuid128ToString(id);
    for (const size_t place : {20, 16, 12, 8})
        text.insert(place, 1, '-');
    return text;
}

std::string GX_UUID::makeGuid()
{
    return toGuidString({Random::secret64(), Random::secret64()});
}

std::string GX_UUID::makeGuid(std::string_view name)
{
    std::array<unsigned char, EVP_MAX_MD_SIZE> hash = {};
    EVP_Digest(name.data(), name.size(), hash.data(), nullptr, EVP_sha256(), nullptr);
    tagUUID128 id;
    std::memcpy(&id, hash.data(), sizeof(id));
    return toGuidString(id);
}

} // namespace gorvanBase::Data
