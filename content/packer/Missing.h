#pragma once

#include "Maker.h"

#include <string>
#include <vector>

namespace content {

/// The names of files that texts in the code ask for and no product has, each with the source file that names
/// it. A pattern like "unit_%03d.png" is there when at least one file fits it.
std::vector<std::string> missingNames(const std::vector<Product>& products, const std::string& codeFolder);

/// The pictures, animations and sounds that tables and stories name and no product is, each with the file
/// that names it.
std::vector<std::string> missingInContent(const std::vector<Product>& products,
                                          const std::string& contentFolder);

/// The keys of master tables, prepared players and recipes that no code reads, each with its file. A misspelt
/// one would simply do nothing.
std::vector<std::string> unreadKeys(const std::string& contentFolder, const std::string& codeFolder);

/// Whether a name can come out of a printf pattern.
bool fits(const char* pattern, const char* name);

} // namespace content
