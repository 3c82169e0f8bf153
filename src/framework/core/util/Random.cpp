/*
 * Two sources stand side by side: a Mersenne Twister behind a mutex for `next` and `between`, and
 * getrandom for the secrets. The twister is made on first use and takes its first seed from
 * `secret64`; `setSeed` replaces that state.
 */
#include "framework/core/util/Random.h"

#include <algorithm>
#include <cerrno>
#include <mutex>
#include <random>
#include <sys/random.h>

#include "framework/core/log/Log.h"

namespace gorvanBase::Random {

namespace {

std::mutex g_mutex;

std::mt19937_64& generator()
{
    static std::mt19937_64 generator(secret64());
    return generator;
}

uint64_t next64()
{
    std::lock_guard lock(g_mutex);
    return generator()();
}

} // namespace

void setSeed(uint64_t seed)
{
    std::lock_guard lock(g_mutex);
    generator().seed(seed);
}

uint32_t next()
{
    return static_cast<uint32_t>(next64() >> 32);
}

int between(int low, int high)
{
    const auto [first, last] = std::minmax(low, high);
    // Counted in 64 bits, as the range can hold 2^32 values. between(3, -2) gives first -2, last 3
    // and count 6, so a remainder of 0 to 5 lands on -2 to 3.
    const uint64_t count = static_cast<uint64_t>(int64_t{last} - first) + 1;
    // 64 bits over at most 2^32 values: no value is noticeably likelier.
    return static_cast<int>(first + static_cast<int64_t>(next64() % count));
}

void fillSecret(void* buffer, size_t length)
{
    auto* next = static_cast<char*>(buffer);
    while (length > 0) {
        // getrandom may give fewer bytes than asked for, or fail with EINTR when a signal breaks
        // in; the loop then asks for what is left.
        const ssize_t count = getrandom(next, length, 0);
        if (count < 0 && errno != EINTR)
            GX_independence_abort(__FILE__, __LINE__, "the system has no random numbers");
        if (count > 0) {
            next += count;
            length -= static_cast<size_t>(count);
        }
    }
}

uint32_t secret32()
{
    return static_cast<uint32_t>(secret64());
}

uint64_t secret64()
{
    uint64_t value = 0;
    fillSecret(&value, sizeof value);
    return value;
}

} // namespace gorvanBase::Random
