#pragma once

#include "framework/core/io/Directory.h"
#include "framework/core/storage/GXStorage.h"
#include "tests/support/MemoryAssets.h"
#include "tests/support/TemporaryFolder.h"

/// A player who has just installed the game: for tests of what reads or keeps the player's records.
class PlayerFiles {
public:
    PlayerFiles() { gorvanBase::IO::Directory::initialize(folder_ / "files"); }
    ~PlayerFiles() { gorvanBase::GXStorage::forgetAll(); }

private:
    TemporaryFolder folder_;
    // Without its keys the game stores nothing.
    MemoryAssets settings_{
        MemoryAssets::Files{{"deployment.json", R"({"keys": {"resource": "resource0123456789abcdef",
                                         "database": "database0123456789abcdef",
                                         "network": "network00123456789abcdef"},
                                "environments": [{"ids": [14], "database": "application.db",
                                                  "app": "app.example.com", "cdn": "cdn.example.com"}]})"}}};
};
