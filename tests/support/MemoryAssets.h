#pragma once

#include "framework/core/io/AssetManager.h"
#include "framework/core/io/BinaryStream.h"

#include <map>
#include <string>

/// Assets that a test makes up. It's the process's asset manager while it lives.
class MemoryAssets : public gorvanBase::IO::AssetManager {
public:
    explicit MemoryAssets(std::map<std::string, std::string> files) : files_(std::move(files))
    {
        setInstance(this);
    }
    ~MemoryAssets() override { setInstance(nullptr); }

    gorvanBase::IO::StreamPtr open(const std::string& name) override
    {
        auto found = files_.find(name);
        if (found == files_.end()) return nullptr;
        return std::make_unique<gorvanBase::IO::BinaryStream>(found->second);
    }
    bool exists(const std::string& name) override { return files_.contains(name); }
    std::vector<std::string> list(const std::string&) override
    {
        std::vector<std::string> names;
        for (const auto& [name, bytes] : files_) names.push_back(name);
        return names;
    }

private:
    std::map<std::string, std::string> files_;
};
