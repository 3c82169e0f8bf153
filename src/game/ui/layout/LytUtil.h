#pragma once

#include "game/ui/layout/LytCustomLayer.h"

/// Loads layout files in which the game's own elements may stand: "LytCustomLayer", "KemoLabelTTF",
/// "KemoMenuItemImage" and "GXSSPlayerKemo".
struct LytUtil {
    /// Null when there's no such file.
    static engine::Ref<engine::Node> loadNodeFromLyt(const std::string& file);
    /// Null also when the file's root is something else.
    static engine::Ref<LytCustomLayer> loadCustomLayerFromLyt(const std::string& file);
};
