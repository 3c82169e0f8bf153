#include "framework/core/io/AssetManager.h"
#include "framework/core/io/BinaryStream.h"
#include "game/core/settings/Deployment.h"

#include <gtest/gtest.h>

namespace {

using namespace gorvanBase;

class SettingsAsset : public IO::AssetManager {
public:
    IO::StreamPtr open(const std::string&) override
    {
        return std::make_unique<IO::BinaryStream>(R"({
            "keys": {"resource": "resource0123456789abcdef", "database": "database0123456789abcdef",
                     "network": "network00123456789abcdef"},
            "environments": [{"ids": [1, 5, 14], "database": "application.db", "app": "app.test", "cdn": "cdn.test",
                              "assets": "assets.test"},
                             {"ids": [2], "database": "sandbox.db", "app": "two.test", "cdn": "c.test",
                              "assets": "c.test"}]})");
    }
    bool exists(const std::string& name) override { return name == "deployment.json"; }
    std::vector<std::string> list(const std::string&) override { return {}; }
};

/// All tests of this program run in one installation of the game, whose settings are read once.
class Installation : public testing::Environment {
public:
    void SetUp() override
    {
        SettingsAsset asset;
        IO::AssetManager::setInstance(&asset);
        Deployment::get();
        IO::AssetManager::setInstance(nullptr);
    }
};

[[maybe_unused]] const auto* const kInstallation = testing::AddGlobalTestEnvironment(new Installation);

} // namespace
