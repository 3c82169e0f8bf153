#pragma once

#include "framework/platform/SystemDispatchers.h"

namespace gorvanApp::util {

struct CXFontUtil {
    /// A text as the device would draw it, in points: for text that the device and not the game writes.
    /// `size` and `limit` are in points, too; a limit above 0 wraps the text at that width.
    static std::optional<gorvanBase::DrawSize> getDrawSize(const std::string& text, const std::string& font,
                                                           float size, float limit);
};

} // namespace gorvanApp::util
