#pragma once

// The kinds of wall from behind which reinforcements come.

#include <string>

namespace Zyn {

class Battle;

enum class kWallType { Red = 0, Purple = 1, Blue = 2, SoulPoker = 3 };

kWallType mGetDefaultWallType(const Battle& battle);
/// How many enemies a hit on it calls; a soul poker wall draws for that.
int mGetWallHitCountByWallType(const Battle& battle, kWallType type);
/// The names of its pictures.
std::string mAddVerticalWallImage(kWallType type);
std::string mAddHorizontalWallImage(kWallType type);

} // namespace Zyn
