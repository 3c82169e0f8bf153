#pragma once

#include "framework/animation/GXSSImageList.h"

#include <span>
#include <string>

/// An archive that isn't mounted, and the text that its members' key is made of.
struct GXSSArchiveFileData {
    std::string path;
    std::string key;
};

/// The textures of an animation whose pictures lie in archives. The first archive that has a picture gives
/// it; one that none has is loaded as by GXSSImageList::create.
engine::Ref<GXSSImageList> createImageListFromArchives(std::span<const GXSSArchiveFileData> archives,
                                                       const std::vector<std::string>& names,
                                                       const std::string& directory = "");
