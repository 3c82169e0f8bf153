#pragma once

#include "Maker.h"

#include <string>
#include <vector>

namespace content {

/// Puts finished products into the archives that the game mounts.
///
/// `installed` gets the archives and loose files that come with the game. `download` is what the content host
/// serves: a folder for each type of container, and containers.json, which lists them with their checksums. A
/// container is named after its content, because the game never replaces one that it has. Returns how many
/// archives were written.
size_t packAll(const std::vector<Product>& products, const std::string& made, const std::string& installed,
               const std::string& download);

/// The game server reads the master tables, which lie in data/ itself, and the prepared players as they are.
void copyTables(const std::string& contentFolder, const std::string& tables);

} // namespace content
