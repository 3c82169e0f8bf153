#include "engine/files/files.h"

#include <filesystem>
#include <fstream>

namespace engine {

namespace fs = std::filesystem;

namespace {

struct Places {
    std::shared_ptr<FileSource> source;
    fs::path folder;
};

Places& places()
{
    static Places places;
    return places;
}

bool staysInside(const std::string& name)
{
    if (name.empty() || name.find('\0') != std::string::npos) return false;
    for (const fs::path& part : fs::path(name)) {
        if (part == "..") return false;
    }
    return true;
}

/// The name's place in the asset folder. An absolute name stands for itself: the game saves pictures too.
fs::path inFolder(const std::string& name)
{
    return places().folder / name;
}

bool isFile(const fs::path& path)
{
    std::error_code ignored;
    return fs::is_regular_file(path, ignored);
}

std::optional<Bytes> readWhole(const fs::path& path)
{
    if (!isFile(path)) return std::nullopt;
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;
    Bytes bytes(static_cast<size_t>(file.tellg()));
    file.seekg(0);
    file.read(reinterpret_cast<char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    if (!file) return std::nullopt;
    return bytes;
}

} // namespace

void Files::setSource(std::shared_ptr<FileSource> source)
{
    places().source = std::move(source);
}

void Files::setFolder(std::string folder)
{
    places().folder = std::move(folder);
}

std::optional<Bytes> Files::read(const std::string& name)
{
    if (!staysInside(name)) return std::nullopt;
    if (auto source = places().source) {
        if (auto bytes = source->read(name)) return bytes;
    }
    return readWhole(inFolder(name));
}

} // namespace engine
