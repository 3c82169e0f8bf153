#include "framework/core/io/File.h"

#include "framework/core/io/AssetManager.h"

#include <cstdio>

namespace gorvanBase::IO::File {

StreamPtr open(const std::string& path, uint32_t mode)
{
    auto file = std::make_unique<FileStream>();
    if (file->open(path, mode)) return file;
    AssetManager* assets = AssetManager::instance();
    return assets && (mode & kModeRead) ? assets->open(path) : nullptr;
}

std::optional<std::string> read(const std::string& path)
{
    const StreamPtr stream = open(path);
    std::string bytes;
    if (!stream || !readToEnd(*stream, bytes)) return std::nullopt;
    return bytes;
}

bool write(const std::string& path, std::string_view bytes)
{
    const std::string unfinished = path + ".tmp";
    FileStream file;
    if (!file.open(unfinished, kModeNewFile)) return false;
    const bool written = file.write(bytes.data(), bytes.size()) >= 0 && file.flush();
    file.close();
    if (written && std::rename(unfinished.c_str(), path.c_str()) == 0) return true;
    std::remove(unfinished.c_str());
    return false;
}

} // namespace gorvanBase::IO::File
