#pragma once

namespace Zyn {

/// Lets the commands in animations' user data act on the battle that runs: they change its background, hide
/// and scatter the units of the skill that plays, and show its gadgets.
void obeyAnimations();

} // namespace Zyn
