#pragma once

#include "engine/base/geometry.h"
#include "engine/files/files.h"

#include <string>
#include <string_view>

namespace engine {

/// The fonts that the game's texts ask for by key.
///
/// An unknown key is tried as the name that a font gives itself, and then the default font serves, the first
/// that was added. So do its characters where another font has none.
class Fonts {
public:
    /// Reads a font file through Files. False, and one line in the log, when it's none. A key that is there
    /// already gets the new font.
    static bool add(const std::string& key, const std::string& file);
    static bool add(const std::string& key, Bytes file);
    /// Asked for characters that neither the wanted font nor the default one has, in order of adding.
    static void addFallback(const std::string& key);
    static void removeAll();

    /// The size of a label with this text, in points. `box` as in Label: (0, 0) is as wide as the longest
    /// line, (w, 0) wraps at w.
    static Size measure(std::string_view text, const std::string& key, float size, Size box = {});
    static float lineHeight(const std::string& key, float size);
};

} // namespace engine
