#pragma once

#include "engine/render/texture.h"
#include "framework/animation/studio/ss5/ProjectData.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace gorvanThirdParty::SpriteStudio::ss5 {

/// A loaded project and the textures of its cells, by index; a missing picture's is null.
struct ResourceSet {
    std::shared_ptr<const ProjectData> data;
    std::vector<engine::Ref<engine::Texture>> textures;
};

/// An animation of a loaded project, which lives as long as this does.
struct AnimeRef {
    std::shared_ptr<const ResourceSet> resources;
    const AnimePack* pack = nullptr;
    const Animation* animation = nullptr;

    explicit operator bool() const { return animation != nullptr; }
};

/// Keeps loaded projects by keys. Players keep what they play.
class ResourceManager {
public:
    static ResourceManager& getInstance();

    /// The key is the file's name without directory and extension; a project that has it already stays.
    /// Pictures come from the given directory, else from the project's own, else from that of the file. An
    /// empty key, and a line in the log, when the file is missing or broken.
    std::string addData(const std::string& file, const std::string& imageDirectory = "");
    std::string addDataWithKey(const std::string& key, const std::string& file,
                               const std::string& imageDirectory = "");
    /// Null when there is none.
    std::shared_ptr<const ResourceSet> getData(const std::string& key) const;
    void removeData(const std::string& key) { sets_.erase(key); }
    void removeAllData() { sets_.clear(); }

    /// "pack/animation" of each.
    std::vector<std::string> getAnimationNameList(const std::string& key) const;
    /// Shows another texture in all cells of that image, also in animations that play. False when none has
    /// it.
    bool changeTexture(const std::string& key, const std::string& imageName,
                       const engine::Ref<engine::Texture>& texture);

private:
    std::map<std::string, std::shared_ptr<ResourceSet>> sets_;
};

/// By "pack/animation", or by the animation's name alone.
AnimeRef findAnimation(const std::shared_ptr<const ResourceSet>& set, const std::string& key);

} // namespace gorvanThirdParty::SpriteStudio::ss5
