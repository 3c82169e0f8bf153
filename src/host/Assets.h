#pragma once

#include "framework/core/io/AssetManager.h"

namespace host {

/// The packed content as a folder of files. Names can't lead out of it.
class FolderAssets : public gorvanBase::IO::AssetManager {
public:
    explicit FolderAssets(std::string folder) : folder_(std::move(folder)) {}

    gorvanBase::IO::StreamPtr open(const std::string& name) override;
    bool exists(const std::string& name) override;
    std::vector<std::string> list(const std::string& folder) override;

private:
    /// Empty for a name that leads out of the folder.
    std::string path(const std::string& name) const;

    std::string folder_;
};

} // namespace host
