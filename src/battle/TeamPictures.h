#pragma once

namespace Zyn {

/// Lists the pictures of the session's team, its skills, its finishing blows and its enemies for the
/// animation player to load ahead.
void addTextureCacheNameList();

} // namespace Zyn
