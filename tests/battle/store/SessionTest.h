#pragma once

#include "battle/store/BattleGlobals.h"
#include "battle/store/DungeonData.h"

#include <gtest/gtest.h>

#include <list>

/// A fresh quest session, without a battle.
class SessionTest : public testing::Test {
protected:
    SessionTest() { Zyn::forgetBattle(); }

    static DungeonData& session() { return DungeonData::sharedData(); }

    /// The values live as long as the test.
    JSON::Value json(std::string_view text)
    {
        return parsed_.emplace_back(JSON::parse(text).value()).getRoot();
    }

private:
    std::list<JSON::Parser> parsed_;
};
