#pragma once

#include "engine/base/geometry.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace host {

/// A part of a page that is laid out, with the text that belongs to it. Places count in pixels of the page's
/// style sheets, from the upper left.
struct PageMark {
    enum Kind : uint32_t {
        kPage,    ///< how large it is; comes first
        kBox,     ///< of one colour
        kText,    ///< in one line
        kPicture, ///< the text is its link
        kLink,    ///< where a tap follows it; the text tells where it leads
        kFile,    ///< one that hasn't come; the text is its link
    };
    Kind kind = kPage;
    int32_t x = 0, y = 0, width = 0, height = 0;
    engine::Colour colour;
    uint8_t opacity = 255;
    uint16_t fontSize = 0;
    uint16_t isBold = 0;
    uint32_t textLength = 0;

    /// Takes the next mark with its text off the front of a layout; false at its end, and where it's damaged.
    static bool take(std::string_view& layout, PageMark& mark, std::string_view& text);
    /// Puts it behind the others.
    void add(std::string& layout, std::string_view withText) const;
};

} // namespace host
