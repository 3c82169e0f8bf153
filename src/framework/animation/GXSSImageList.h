#pragma once

#include "engine/render/texture.h"

#include <vector>

/// The textures of an animation, by the image indices of its parts. A missing picture leaves its place empty,
/// so only the parts that are cut from it stay invisible.
class GXSSImageList : public engine::Object {
public:
    /// `directory` is put before each name. An asynchronous list fills up over the next frames.
    static engine::Ref<GXSSImageList> create(const std::vector<std::string>& names,
                                             const std::string& directory = "", bool asynchronous = false);

    /// Null for a missing picture, one still loading, and an index outside the list.
    engine::Texture* getTexture(int index) const;

    /// How many pictures were looked for, found or not.
    int getLoadCount() const { return loadCount_; }
    int getLoadMaxCount() const { return static_cast<int>(textures_.size()); }
    bool isImageLoaded() const { return !textures_.empty() && loadCount_ == getLoadMaxCount(); }
    double getLoadingProgress() const; ///< percent

    /// Lets go of the textures and takes those that nobody else shows from the engine's cache.
    void clear();

private:
    std::vector<engine::Ref<engine::Texture>> textures_;
    int loadCount_ = 0;
};
