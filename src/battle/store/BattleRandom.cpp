#include "battle/store/BattleRandom.h"

#include "engine/base/immortal.h"
#include "framework/core/util/Random.h"
#include "framework/core/util/toInteger.h"

#include <random>

namespace Zyn {
namespace {

struct Source {
    std::deque<int32_t> list;
    int32_t seed = -1; // none yet
    std::mt19937 generator;
    int64_t draws = 0;

    int32_t generate() { return static_cast<int32_t>(generator() >> 1); }

    int32_t take()
    {
        ++draws;
        if (list.empty()) return generate();
        const int32_t first = list.front();
        list.pop_front();
        return first;
    }
};

Source& source()
{
    static Source& one = engine::immortal<Source>();
    return one;
}

} // namespace

int32_t getRandom(int32_t from, int32_t to)
{
    if (source().seed < 0) setRandomSeed(makeRandomSeed());

    // Ranges come from data files: one that is too wide wraps around.
    const auto span = static_cast<int32_t>(int64_t{to} - from);
    const double offset = source().take() * (span + 1.0) * 0x1p-31;
    return static_cast<int32_t>(int64_t{from} + toInteger<int32_t>(offset));
}

std::deque<int32_t>& getRandomList()
{
    return source().list;
}

void setupRandomList()
{
    while (source().list.size() < kRandomListSize)
        source().list.push_back(source().generate());
}

void clearRandomList()
{
    source().list.clear();
}

int32_t makeRandomSeed()
{
    return gorvanBase::Random::between(0, 999'999);
}

void setRandomSeed(int32_t seed)
{
    source().seed = seed;
    source().generator.seed(static_cast<uint32_t>(seed));
}

int64_t randomDrawCount()
{
    return source().draws;
}

void forgetRandom()
{
    source() = {};
}

} // namespace Zyn
