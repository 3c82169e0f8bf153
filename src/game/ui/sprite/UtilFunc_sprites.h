#pragma once

#include "engine/input/touch.h"
#include "engine/sprite/sprite.h"

#include <map>

namespace UtilFunc {

/// A picture that pops up after `delay`, stays for `wait`, fades and removes itself. Null when there's no
/// such picture.
engine::Ref<engine::Sprite> SetPopupMessage(const std::string& picture, engine::Point place, float delay,
                                            float scaleSeconds, float wait, float fadeSeconds);

/// Copies all sprites below `source` into `target`, but for those with the tag and what is below them.
/// Everything that is no sprite leaves an empty node.
void spriteCopy(engine::Node* source, engine::Node* target, int skippedTag = engine::kNoTag);

/// Whether the finger is on a place where the picture isn't transparent. `file` is the sprite's picture.
bool spriteTouchCheckPNG(const engine::Touch* touch, const engine::Sprite* sprite, const std::string& file);

/// Textures that a screen keeps for as long as it wants, so that its pictures are loaded once. Clearing the
/// map lets them go.
using TextureMap = std::map<std::string, engine::Ref<engine::Texture>>;
engine::Ref<engine::Sprite> createSpriteAndRetainTexture(const std::string& file, TextureMap& textures);

} // namespace UtilFunc
