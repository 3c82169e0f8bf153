/*
 * Checks that a path begins with the documents path and exists before it goes to `markOnDevice`,
 * whose answer is false for every path.
 */
#include "framework/platform/CXBackupAttribute.h"

#include "framework/core/io/Directory.h"

namespace gorvanApp::platform::CXBackupAttribute {

namespace Directory = gorvanBase::IO::Directory;

namespace {

bool markOnDevice(const std::string&, bool)
{
    return false;
}

} // namespace

bool isInDirectoryPath(const std::string& directory, const std::string& path)
{
    // Every text starts with the empty one, so without the first test an empty documents path
    // would let all paths through.
    return !directory.empty() && path.starts_with(directory);
}

bool isInTargetDirectoryPath(const std::string& path)
{
    return isInDirectoryPath(Directory::getDocumentsPath(), path);
}

bool direcotryExistsAtPath(const std::string& path)
{
    return Directory::getType(path) == gorvanBase::IO::PathType::Directory;
}

bool setSkipBackupAttributeAtPath(const std::string& path, bool skips)
{
    return isInTargetDirectoryPath(path) && Directory::exists(path) && markOnDevice(path, skips);
}

bool setSkipBackupAttributeOnDirectoryPath(const std::string& path, bool skips)
{
    // Unlike the setter above, this one refuses a plain file.
    return isInTargetDirectoryPath(path) && direcotryExistsAtPath(path) && markOnDevice(path, skips);
}

} // namespace gorvanApp::platform::CXBackupAttribute
