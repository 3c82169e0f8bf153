#pragma once

#include "engine/base/geometry.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace host {

/// What a page is laid out from. The game packs it for the process that does so; what is unpacked points into
/// the packed text.
struct PageSource {
    /// One that the page names and that has come: a picture or a style sheet.
    struct File {
        engine::Size size; ///< of a picture
        std::string_view sheet;
    };

    engine::Size view;
    std::string_view html;
    std::map<std::string_view, File> files; ///< by the link that the page gives them

    std::string pack() const;
    static PageSource unpack(std::string_view packed);
};

/// The files of the fonts that its texts are measured with, the usual one first.
std::string packFonts(const std::vector<std::string_view>& fonts);
std::vector<std::string_view> unpackFonts(std::string_view packed);

} // namespace host
