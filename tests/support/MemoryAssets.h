#pragma once

#include "framework/core/io/AssetManager.h"
#include "framework/core/io/BinaryStream.h"

#include <map>
#include <string>

/// Assets that a test makes up. They hide those of the process's asset manager while they live.
class MemoryAssets : public gorvanBase::IO::AssetManager {
public:
    using Files = std::map<std::string, std::string>;

    explicit MemoryAssets(Files files) : files_(std::move(files)) { setInstance(this); }
    ~MemoryAssets() override { setInstance(below_); }

    void add(const std::string& name, std::string bytes) { files_[name] = std::move(bytes); }

    gorvanBase::IO::StreamPtr open(const std::string& name) override
    {
        auto found = files_.find(name);
        if (found == files_.end()) return below_ ? below_->open(name) : nullptr;
        return std::make_unique<gorvanBase::IO::BinaryStream>(found->second);
    }
    bool exists(const std::string& name) override
    {
        return files_.contains(name) || (below_ && below_->exists(name));
    }
    std::vector<std::string> list(const std::string&) override
    {
        std::vector<std::string> names;
        for (const auto& [name, bytes] : files_)
            names.push_back(name);
        return names;
    }

private:
    AssetManager* const below_ = instance();
    Files files_;
};
