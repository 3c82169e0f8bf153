#pragma once

#include "Maker.h"

#include "server/data/Tables.h"

// The files that the game reads about units, skills and quests. They follow from the master tables, which the
// packer reads with the server's own code, so that files and answers can't disagree.

namespace content {

/// Adds a JSON file, whose name is a pattern with the place of one number: "skill_%07lld.json".
void addFile(std::vector<Product>& products, const char* pack, const char* pattern, long long number,
             const server::Object& json);

/// Every level of every skill, gadgets, zones and break skills.
void addBattleFiles(const server::Tables& tables, std::vector<Product>& products);
void addFirstBattles(const server::Tables& tables, std::vector<Product>& products);

} // namespace content
