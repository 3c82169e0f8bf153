#pragma once

#include "framework/animation/studio/SSData.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace gorvanThirdParty::SpriteStudio {

/// Other pictures for an animation, by the names of its own.
using SSReplacements = std::map<std::string, std::string>;

/// The pictures that parts of the animation show, by image index; an unused one is empty.
std::vector<std::string> imagePaths(const SSData& data, const SSReplacements& replacements,
                                    const std::string& directory);

/// Directory and name with one "/" between them, unless a generator says otherwise.
std::string imagePath(const std::string& directory, const std::string& name);
/// How they are joined from now on; null for the usual way.
void setImagePathGenerator(
    std::function<std::string(const std::string& directory, const std::string& name)> join);

} // namespace gorvanThirdParty::SpriteStudio
