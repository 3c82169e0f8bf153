#pragma once

#include "Recipe.h"

#include <string>
#include <vector>

namespace content {

/// Draws one page for each group of pictures, with their names: to judge them side by side.
void drawSheets(const std::vector<Recipe>& recipes, const std::string& pictures, const std::string& folder);

} // namespace content
