#pragma once

namespace Zyn {

class Battle;

/// Starts a wave's opening: the light comes back, its number is announced, the units make their entrances.
/// Gives the seconds that it takes.
float initScene_StartLayer(Battle& battle);

} // namespace Zyn
