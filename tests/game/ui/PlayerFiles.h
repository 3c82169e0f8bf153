#pragma once

#include "framework/core/io/Directory.h"
#include "framework/core/storage/GXStorage.h"
#include "tests/support/TemporaryFolder.h"

/// A player who has just installed the game: for tests of what reads or keeps the player's records.
class PlayerFiles {
public:
    PlayerFiles() { gorvanBase::IO::Directory::initialize(folder_ / "files"); }
    ~PlayerFiles() { gorvanBase::GXStorage::forgetAll(); }

private:
    TemporaryFolder folder_;
};
