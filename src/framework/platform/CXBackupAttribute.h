#pragma once

#include <string>

/// Marks the player's files that the device's backup shall leave out. This platform has no such mark, so both
/// setters answer false; they still refuse what isn't the game's.
namespace gorvanApp::platform::CXBackupAttribute {

/// Whether the path begins with the directory.
bool isInDirectoryPath(const std::string& directory, const std::string& path);
/// Whether it lies in the game's documents.
bool isInTargetDirectoryPath(const std::string& path);
bool direcotryExistsAtPath(const std::string& path);

bool setSkipBackupAttributeAtPath(const std::string& path, bool skips);
bool setSkipBackupAttributeOnDirectoryPath(const std::string& path, bool skips);

} // namespace gorvanApp::platform::CXBackupAttribute
