#include "framework/core/io/File.h"

#include "framework/core/io/AssetManager.h"

#include <atomic>
#include <cstdio>

namespace gorvanBase::IO::File {

StreamPtr open(const std::string& path, uint32_t mode)
{
    AssetManager* assets = AssetManager::instance();
    if (assets && !path.starts_with('/')) return mode & kModeRead ? assets->open(path) : nullptr;
    auto file = std::make_unique<FileStream>();
    return file->open(path, mode) ? std::move(file) : nullptr;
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
    const std::string unfinished = unfinishedName(path);
    FileStream file;
    if (!file.open(unfinished, kModeNewFile)) return false;
    const bool written = file.write(bytes.data(), bytes.size()) >= 0 && file.flush();
    file.close();
    if (written && std::rename(unfinished.c_str(), path.c_str()) == 0) return true;
    std::remove(unfinished.c_str());
    return false;
}

std::string unfinishedName(const std::string& path)
{
    static std::atomic<unsigned> g_count = 0;
    return path + "." + std::to_string(++g_count) + ".tmp";
}

} // namespace gorvanBase::IO::File
