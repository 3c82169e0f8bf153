#pragma once

#include "framework/core/io/AssetManager.h"

#include <map>

namespace host {

/// The packed content: a folder of files, and some that take the place of those. Names can't lead out of it.
class FolderAssets : public gorvanBase::IO::AssetManager {
public:
    explicit FolderAssets(std::string folder, std::map<std::string, std::string> replaced = {})
        : folder_(std::move(folder)), replaced_(std::move(replaced))
    {
    }

    gorvanBase::IO::StreamPtr open(const std::string& name) override;
    bool exists(const std::string& name) override;
    std::vector<std::string> list(const std::string& folder) override;

private:
    /// Empty for a name that leads out of the folder.
    std::string path(const std::string& name) const;

    const std::string folder_;
    const std::map<std::string, std::string> replaced_; // content by name
};

} // namespace host
