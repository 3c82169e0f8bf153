#pragma once

// How units are seen to enter a running wave. The flow waits for all of it.

#include "engine/base/geometry.h"

class GXSSTextureChangeDataKemo;
class ZynBattleData;

namespace Zyn {

/// What an entrance shows of the unit, in place of its dummies.
GXSSTextureChangeDataKemo entrancePictures(const ZynBattleData& unit);
GXSSTextureChangeDataKemo bossPictures(const ZynBattleData& boss, const ZynBattleData* second = nullptr);

struct Entrance {
    bool afterBoss = false; ///< a boss comes too, and first
    bool instant = false;   ///< a skill has called it: only its coin falls
    bool fixed = false;     ///< a blue wall has called it
};
void mRepopEffect(ZynBattleData& unit, const Entrance& entrance);
/// A boss drops in, after its cut-in unless `fallOnly`.
void showBossEntrance(ZynBattleData& boss, bool fallOnly);

} // namespace Zyn
