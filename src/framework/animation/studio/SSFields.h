#pragma once

#include "framework/animation/studio/SSData.h"
#include "framework/animation/studio/SSReader.h"

/// What both kinds of animation files write alike.
namespace gorvanThirdParty::SpriteStudio {

/// Pictures have two pixels to a point.
inline constexpr float kPixelsPerPoint = 2;

/// Alpha, red, green and blue from the highest byte down.
engine::CornerColour readColour(SSReader& in);

/// Any number but the four makes the source bad.
SSBlendType readBlendType(int type, SSSource& source);

/// Where the text of user data stands: after the other values, or where they point to.
enum class TextPlace { Next, Elsewhere };
SSUserData readUserData(SSReader& in, SSSource& source, size_t partCount, TextPlace textPlace);

} // namespace gorvanThirdParty::SpriteStudio
