/*
 * Works out which picture files an animation needs. imagePaths goes through the entries of all
 * frames, swaps in replacements by name, and has imagePath join each name to the directory, by the
 * generator if one is set.
 */
#include "framework/animation/studio/SSImagePaths.h"

#include "engine/base/immortal.h"

namespace gorvanThirdParty::SpriteStudio {

namespace {

using PathGenerator = std::function<std::string(const std::string&, const std::string&)>;

PathGenerator& pathGenerator()
{
    static auto& generator = engine::immortal<PathGenerator>();
    return generator;
}

} // namespace

void setImagePathGenerator(PathGenerator join)
{
    pathGenerator() = std::move(join);
}

std::string imagePath(const std::string& directory, const std::string& name)
{
    if (pathGenerator()) return pathGenerator()(directory, name);
    // "ui" and "a.png" give "ui/a.png"; an empty directory leaves the name alone.
    const bool isJoined = directory.empty() || directory.ends_with('/') || directory.ends_with('\\');
    return directory + (isJoined ? "" : "/") + name;
}

std::vector<std::string> imagePaths(const SSData& data, const SSReplacements& replacements,
                                    const std::string& directory)
{
    std::vector<std::string> paths(data.images.size());
    for (const SSFrame& frame : data.frames) {
        for (const SSPartEntry& entry : frame.parts) {
            // An image of -1 turns into a huge number here, so the one comparison below drops it
            // too. Paths already filled in are skipped, as many entries share a picture.
            const auto image = size_t(data.parts[size_t(entry.part)].image);
            if (image >= paths.size() || !paths[image].empty()) continue;
            const auto other = replacements.find(data.images[image]);
            paths[image] =
                imagePath(directory, other == replacements.end() ? data.images[image] : other->second);
        }
    }
    return paths;
}

} // namespace gorvanThirdParty::SpriteStudio
