/*
 * Loads projects together with their textures and hands them out by key as shared pointers.
 * Removing or replacing a key drops the manager's own reference, so whoever still holds the old
 * set can go on with it. The textures of a set run parallel to the cells of its data, and
 * changeTexture writes into the shared set itself, which is how holders see the new picture.
 */
#include "framework/animation/studio/ss5/ResourceManager.h"

#include "engine/base/immortal.h"
#include "engine/files/files.h"
#include "framework/animation/studio/SSImagePaths.h"
#include "framework/core/log/Log.h"

#include <filesystem>

using engine::Ref;
using engine::Texture;

namespace gorvanThirdParty::SpriteStudio::ss5 {

ResourceManager& ResourceManager::getInstance()
{
    static auto& manager = engine::immortal<ResourceManager>();
    return manager;
}

std::string ResourceManager::addData(const std::string& file, const std::string& imageDirectory)
{
    // "ui/hero.bin" and "fx/hero.bin" both give "hero", so whichever comes second gets the key of
    // the first without being loaded.
    const std::string key = std::filesystem::path(file).stem();
    return sets_.contains(key) ? key : addDataWithKey(key, file, imageDirectory);
}

// Loads even when the key is taken, and replaces that set at the end. A failure returns earlier
// and leaves the old one in place.
std::string ResourceManager::addDataWithKey(const std::string& key, const std::string& file,
                                            const std::string& imageDirectory)
{
    const auto bytes = engine::Files::read(file);
    auto set = std::make_shared<ResourceSet>();
    if (bytes) set->data = readProjectData(*bytes);
    if (!set->data) {
        GX_independence_log(kLogError, "ResourceManager", "Can't load project data > %s", file.c_str());
        return "";
    }

    std::string directory = imageDirectory.empty() ? set->data->imageDirectory : imageDirectory;
    if (directory.empty()) directory = std::filesystem::path(file).parent_path();
    // Cells of one image share one load. A null texture is remembered as well, so a missing
    // picture isn't tried again for its other cells.
    std::map<std::string, Ref<Texture>> textures;
    for (const Cell& cell : set->data->cells) {
        const auto [texture, isNew] = textures.try_emplace(cell.image);
        if (isNew) texture->second = engine::Textures::load(imagePath(directory, cell.image));
        // Added for null too, to keep the indices equal to those of the cells.
        set->textures.push_back(texture->second);
    }
    sets_[key] = std::move(set);
    return key;
}

std::shared_ptr<const ResourceSet> ResourceManager::getData(const std::string& key) const
{
    const auto found = sets_.find(key);
    return found == sets_.end() ? nullptr : found->second;
}

std::vector<std::string> ResourceManager::getAnimationNameList(const std::string& key) const
{
    std::vector<std::string> names;
    const auto set = getData(key);
    if (!set) return names;
    for (const AnimePack& pack : set->data->packs)
        for (const Animation& animation : pack.animations)
            names.push_back(pack.name + "/" + animation.name);
    return names;
}

bool ResourceManager::changeTexture(const std::string& key, const std::string& imageName,
                                    const Ref<Texture>& texture)
{
    const auto found = sets_.find(key);
    if (found == sets_.end()) return false;
    ResourceSet& set = *found->second;
    bool isFound = false;
    for (size_t i = 0; i < set.textures.size(); ++i) {
        if (set.data->cells[i].image != imageName) continue;
        set.textures[i] = texture;
        isFound = true;
    }
    return isFound;
}

// The set must not be null. The first match in the order of the packs wins, so a bare name that
// two packs share finds the earlier one. The result holds the set, which keeps its two plain
// pointers valid.
AnimeRef findAnimation(const std::shared_ptr<const ResourceSet>& set, const std::string& key)
{
    for (const AnimePack& pack : set->data->packs) {
        for (const Animation& animation : pack.animations)
            if (key == animation.name || key == pack.name + "/" + animation.name)
                return {set, &pack, &animation};
    }
    return {};
}

} // namespace gorvanThirdParty::SpriteStudio::ss5
