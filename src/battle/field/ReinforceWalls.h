#pragma once

// The kinds of wall from behind which reinforcements come.

namespace Zyn {

class Battle;

enum class kWallType { Red = 0, Purple = 1, Blue = 2, SoulPoker = 3 };

kWallType mGetDefaultWallType(const Battle& battle);
/// How many hits break it; a soul poker wall draws for that.
int mGetWallHitCountByWallType(kWallType type);
/// The names of its pictures.
const char* mAddVerticalWallImage(kWallType type);
const char* mAddHorizontalWallImage(kWallType type);

} // namespace Zyn
