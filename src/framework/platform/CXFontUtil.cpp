/*
 * Measures a text in device pixels and gives its size back in points.
 */
#include "framework/platform/CXFontUtil.h"

#include "engine/director/view.h"

std::optional<gorvanBase::DrawSize> gorvanApp::util::CXFontUtil::getDrawSize(const std::string& text,
                                                                             const std::string& font,
                                                                             float size, float limit)
{
    if (text.empty() || font.empty() || size <= 0) return std::nullopt;
    // Size and limit are scaled up and the result down by the same factor: at 2 pixels per point,
    // 12 points are measured as 24, and a width of 90 comes back as 45.
    const float scale = engine::View::get().pixelsPerPoint();
    std::optional<gorvanBase::DrawSize> drawn =
        gorvanBase::getDrawSize(text, font, size * scale, limit * scale);
    if (drawn) {
        drawn->width /= scale;
        drawn->height /= scale;
    }
    return drawn;
}
