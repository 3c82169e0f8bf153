#pragma once

namespace Zyn {

/// Lists the pictures of the session's team, its skills and its finishing blows for the animation player to
/// load ahead.
void addTextureCacheNameList();

} // namespace Zyn
