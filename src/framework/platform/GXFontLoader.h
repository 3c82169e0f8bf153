#pragma once

#include "framework/core/Result.h"

#include <optional>
#include <string>

namespace gorvanBase {

/// The fonts of the game: the names under which screens ask for them, and where their files lie. Frame thread
/// only.
class GXFontLoader {
public:
    static void initialize();
    /// Forgets every font.
    static void dispose();

    /// Registers the font file that the storage found at `path`: there, in the cache folder, or in numbered
    /// parts, which are put together first. GX_OK at once for a key that is there already.
    static GXResult load(const std::string& path, const std::string& key);
    /// A second path for a key takes the place of the first.
    static GXResult registerFontKey(const std::string& path, const std::string& key);
    /// The path of the file; nothing for an unknown key.
    static std::optional<std::string> getTypeface(const std::string& key);

private:
    static GXResult lookupLocalFont(const std::string& path, const std::string& key);
};

} // namespace gorvanBase
