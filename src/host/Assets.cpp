#include "host/Assets.h"

#include "framework/core/io/BinaryStream.h"
#include "framework/core/io/FileStream.h"

#include <algorithm>
#include <filesystem>

namespace host {

namespace fs = std::filesystem;

std::string FolderAssets::path(const std::string& name) const
{
    const fs::path wanted(name);
    const bool leadsOut = wanted.is_absolute() || std::ranges::count(wanted, fs::path("..")) > 0;
    return leadsOut ? std::string() : (fs::path(folder_) / wanted).string();
}

gorvanBase::IO::StreamPtr FolderAssets::open(const std::string& name)
{
    if (const auto found = replaced_.find(name); found != replaced_.end()) {
        return std::make_unique<gorvanBase::IO::BinaryStream>(found->second);
    }
    if (!exists(name)) return nullptr;
    auto stream = std::make_unique<gorvanBase::IO::FileStream>();
    return stream->open(path(name)) ? std::move(stream) : nullptr;
}

bool FolderAssets::exists(const std::string& name)
{
    std::error_code error;
    return replaced_.contains(name) || fs::is_regular_file(path(name), error);
}

std::vector<std::string> FolderAssets::list(const std::string& folder)
{
    std::vector<std::string> names;
    std::error_code error;
    for (const fs::directory_entry& entry : fs::directory_iterator(path(folder), error)) {
        names.push_back(entry.path().filename());
    }
    std::ranges::sort(names);
    return names;
}

} // namespace host
