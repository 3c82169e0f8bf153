#pragma once

#include "engine/text/face.h"

#include <string>
#include <vector>

namespace engine {

/// The fonts that serve a text, the wanted one first: each character comes from the first that has it. Empty
/// when no font was ever added.
std::vector<std::shared_ptr<const Face>> facesFor(const std::string& font);

} // namespace engine
