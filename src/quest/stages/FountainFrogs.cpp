#include "quest/stages/FountainFrogs.h"

#include "game/core/text/fill.h"

#include <algorithm>
#include <numeric>

namespace {

constexpr int kFullyGrown = 4;

} // namespace

const char* FountainFrogs::animationOf(int size)
{
    switch (size) {
    case 1: return "fountain_event_particle_blue_anime.ssd";
    case 2: return "fountain_event_particle_yellow_anime.ssd";
    case 3: return "fountain_event_particle_rainbow_anime.ssd";
    case kFullyGrown: return "fountain_event_particle_rainbow_sp_anime.ssd";
    default: return nullptr;
    }
}

int64_t FountainFrogs::secondsLeft(const MapInfo::Event& event)
{
    return (static_cast<int64_t>(event.effectNumbers.size()) + 1) * kSecondsPerFrog - event.elapsedTime;
}

std::string FountainFrogs::timeText(const MapInfo::Event& event)
{
    if (event.elapsedTime < 0) return "ー";
    const int64_t left = std::max<int64_t>(secondsLeft(event), 0);
    return fill("あと %02d:%02d:%02d", {left / 3600, left % 3600 / 60, left % 60});
}

int FountainFrogs::countGrowing(const MapInfo::Event& event)
{
    return static_cast<int>(
        std::ranges::count_if(event.effectNumbers, [](int size) { return size != kFullyGrown; }));
}

int FountainFrogs::sumOfSizes(const MapInfo::Event& event)
{
    return std::accumulate(event.effectNumbers.begin(), event.effectNumbers.end(), 0);
}
