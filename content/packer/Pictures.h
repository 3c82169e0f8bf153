#pragma once

#include "Recipe.h"

#include <string>
#include <vector>

namespace content {

/// Runs `work(i)` for every i below `count` on all cores.
void onAllCores(size_t count, const std::function<void(size_t)>& work);

/// Draws the recipes' pictures into a folder. A picture whose recipe and drawing code haven't changed since
/// the last time stays as it is. Returns how many were drawn.
size_t drawPictures(const std::vector<Recipe>& recipes, const std::string& folder);

/// Draws one page for each group of pictures, with their names.
void drawSheets(const std::vector<Recipe>& recipes, const std::string& pictures, const std::string& folder);

} // namespace content
