#include "framework/core/util/GX_UUID.h"
#include "framework/core/util/Random.h"
#include "game/core/util/UtilFunc.h"

namespace {

/// Japanese counts in steps of ten thousand.
constexpr int64_t kStep = 10'000;

struct Unit {
    int64_t size;
    const char* name;
};
constexpr Unit kUnits[] = {{kStep * kStep * kStep * kStep, "京"},
                           {kStep * kStep * kStep, "兆"},
                           {kStep * kStep, "億"},
                           {kStep, "万"},
                           {1, ""}};
constexpr const Unit *kOku = &kUnits[2], *kEnd = std::end(kUnits);

/// How many of a unit stand in a number of points. 億 is their highest, and counts on beyond 9999.
int64_t countOf(const Unit* unit, int64_t number)
{
    const int64_t count = number / unit->size;
    return unit == kOku ? count : count % kStep;
}

} // namespace

std::string UtilFunc::getPointString(int64_t number, bool plain, bool fillZero)
{
    if (plain) return std::to_string(number);
    if (fillZero) return getFillZeroPointString(number);
    std::string text;
    for (const Unit* unit = kOku; unit != kEnd; ++unit) {
        const int64_t part = countOf(unit, number);
        if (part > 0) text += std::to_string(part) + unit->name;
    }
    return text.empty() ? "0" : text;
}

std::string UtilFunc::getFillZeroPointString(int64_t number)
{
    std::string text;
    for (const Unit* unit = kOku; unit != kEnd; ++unit) {
        const int64_t part = countOf(unit, number);
        if (!text.empty())
            text += fill("%04d", {part}) + unit->name;
        else if (part > 0)
            text += std::to_string(part) + unit->name;
    }
    return text.empty() ? "0" : text;
}

std::string UtilFunc::getLongHPString(int64_t number, bool plain)
{
    constexpr int64_t kShortened = 100'000'000'000;
    if (plain || number < kShortened) return std::to_string(number);
    const Unit* unit = kUnits;
    while (unit->size > number)
        ++unit;
    return std::to_string(number / unit->size) + unit->name;
}

int UtilFunc::getRandamInt(int low, int high)
{
    return gorvanBase::Random::between(low, high);
}

std::string UtilFunc::getGuid()
{
    return gorvanBase::Data::GX_UUID::makeGuid();
}
