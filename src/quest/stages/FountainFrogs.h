#pragma once

#include "engine/base/geometry.h"
#include "game/core/records/MapInfo.h"

#include <array>
#include <string>

/// The frogs of the fountain, as its event tells of them.
namespace FountainFrogs {

/// Where they sit, in the order in which they came.
inline constexpr std::array<engine::Point, 5> kPlaces{
    {{190, 340}, {274, 237}, {164, 273}, {109, 363}, {270, 362}}};

constexpr int64_t kSecondsPerFrog = 3 * 60 * 60;
constexpr int64_t kNoTime = -1; ///< nobody is on the way

/// Null for a size that frogs don't have.
const char* animationOf(int size);
/// Until the next one comes.
int64_t secondsLeft(const MapInfo::Event& event);
/// "あと 00:40:00"
std::string timeText(const MapInfo::Event& event);

int countGrowing(const MapInfo::Event& event);
int sumOfSizes(const MapInfo::Event& event);

} // namespace FountainFrogs
