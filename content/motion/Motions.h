#pragma once

#include <string>
#include <vector>

namespace content {

/// An animation file that the game asks for by name.
struct MotionFile {
    std::string name;
    std::string pack; // the archive that it belongs in
};

/// Bakes every animation of `motion/names.txt` into a folder. Ends the program with the place of a mistake.
std::vector<MotionFile> bakeMotions(const std::string& contentFolder, const std::string& folder);

} // namespace content
