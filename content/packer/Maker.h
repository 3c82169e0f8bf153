#pragma once

#include <functional>
#include <string>
#include <vector>

namespace content {

/// One file of the game in the making.
struct Product {
    /// By which the game asks for it.
    std::string name;
    /// An installed archive ("BOOT", "DATA", "LOADING", "FONTS", "MOVIE", "FILLINSPACE"), the type of a
    /// downloaded container ("unit", "bgm", ...), or kLoose.
    std::string pack;
    /// Differs whenever the file would, so it holds all that the file is made of, and codeStamp().
    std::string key;
    /// Makes the file's bytes, on any thread. Only called when the key is new.
    std::function<std::string()> make;
};

/// Lies beside the installed archives, for what is read before them.
inline constexpr char kLoose[] = "loose";

/// Lists what can be made from one kind of source below the content folder. To add a kind, write such a
/// function and put it into the table in Makers.cpp.
using Maker = std::vector<Product> (*)(const std::string& contentFolder);
const std::vector<Maker>& makers();

/// Everything that the makers can make. A finished file in files/PACK/ takes the place of the one of its
/// name.
std::vector<Product> allProducts(const std::string& contentFolder);

/// Differs when any code below the folder does.
std::string codeStamp(const std::string& folder);

} // namespace content
