#pragma once

// What some skills show as they begin. No rule depends on any of it.

#include "battle/play/SkillRecord.h"

class GXSSPlayerKemo;
class GXSSTextureChangeDataKemo;

namespace Zyn {

/// The reach of a skill, for a moment.
void showRangeRing(Battle& battle, const SkillRecord& record);
/// A short scene in words, over the whole screen.
void showCharacterOverlay(Battle& battle, const SkillRecord& record);

/// A ring on the field. The radius is in points.
struct RangeRing {
    static constexpr float kPictureRadius = 64;

    engine::Point at;
    float radius = 0;
    float seconds = 1;
    int z = 5;
    bool isWhite = false; ///< to be tinted
    const GXSSTextureChangeDataKemo* change = nullptr;
};
GXSSPlayerKemo& showRing(Battle& battle, const RangeRing& ring);

} // namespace Zyn
