#pragma once

#include "Maker.h"

namespace content {

/// Pictures from the recipes in art/pictures.
std::vector<Product> makePictures(const std::string& contentFolder);
/// Fonts whose letters are pictures: art/letters.json.
std::vector<Product> makePictureLetters(const std::string& contentFolder);
/// The fonts behind the game's font names: art/fonts.json.
std::vector<Product> makeFonts(const std::string& contentFolder);
/// Animations from the scripts in motion/.
std::vector<Product> makeMotions(const std::string& contentFolder);
/// Music, jingles and effects from sound/.
std::vector<Product> makeSounds(const std::string& contentFolder);
/// The scripts of the story from story/.
std::vector<Product> makeStories(const std::string& contentFolder);
/// Texts, tables and settings from data/.
std::vector<Product> makeTexts(const std::string& contentFolder);
/// What the game reads about units, skills and quests, from the master tables in data/.
std::vector<Product> makeWorld(const std::string& contentFolder);

} // namespace content
