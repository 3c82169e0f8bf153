#pragma once

#include "engine/base/geometry.h"
#include "engine/render/texture.h"
#include "framework/core/threading/SeparateProcess.h"

#include <chrono>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace host {

/// A picture or style sheet that a page names.
struct PageFile {
    std::string bytes;
    engine::Ref<engine::Texture> picture; // null for a style sheet
};
/// Those that have come, by the link that the page gives them.
using PageFiles = std::map<std::string, PageFile>;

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

/// Lays out pages of HTML, in a process of its own. They come from outside, some take hours or all memory,
/// and nobody can tell which: so each is tried, and given up after two seconds.
class PageLayouter {
public:
    /// The process knows the fonts that are there now. Starting it takes longer than most pages: do it while
    /// the page is fetched.
    PageLayouter();

    /// The marks of a page in the order of painting; nothing for one that asks for too much.
    std::optional<std::string> layOut(const std::string& html, engine::Size view, const PageFiles& files);

    /// What its process has computed in its life. It may be another one after a page that was given up.
    std::chrono::nanoseconds computed() { return process_.computed(); }

private:
    gorvanBase::Threading::SeparateProcess process_;
};

} // namespace host
