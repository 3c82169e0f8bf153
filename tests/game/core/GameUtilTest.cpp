#include "game/core/util/GameUtil.h"
#include "framework/core/io/Directory.h"
#include "framework/core/time/Clock.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/util/UserCardIdMap.h"
#include "tests/support/JavaShell.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace Clock = gorvanBase::Clock;

TEST(Notifications, FullStaminaIsToldAtItsTime)
{
    const TemporaryFolder folder;
    gorvanBase::IO::Directory::initialize(folder / "files");
    JavaShell& shell = JavaShell::start();
    GameUtil game;
    PersonalDatabase& records = *PersonalDatabase::getInstance();
    const auto planned = [&] {
        shell.takeRecord();
        game.registLocalNotification();
        return shell.takeRecord();
    };
    EXPECT_EQ(planned(), "") << "nothing is known of the stamina";
    game.updateFullStaminaRecoveryTime(1'000);
    EXPECT_EQ(planned(), "") << "nobody plays here";

    records.setUUID("key");
    game.updateFullStaminaRecoveryTime(1'000);
    const int64_t full = Clock::seconds() + 1'000;
    Clock::setOffset(600'000); // ten minutes in a battle
    const std::string told = planned();
    EXPECT_TRUE(told.find(std::to_string(full)) != std::string::npos ||
                told.find(std::to_string(full + 1)) != std::string::npos)
        << told;
    EXPECT_NE(told.find("行動力が全回復したぞッ！"), std::string::npos);

    Clock::setOffset(1'100'000);
    EXPECT_EQ(planned(), "notification: no LocalNotification\n") << "full already";
    records.update(&AppConfig::localNotification, false);
    EXPECT_EQ(planned(), "") << "the player wants none";
    Clock::setOffset(0);
}

TEST(UserCardIdMap, NumbersUnitsByTheirPlaces)
{
    std::vector<UserCardInfo> units(3);
    units[0].userCardId = units[2].userCardId = 10;
    units[1].userCardId = 20;
    UserCardIdMap map;
    map.setUnits(units);
    EXPECT_EQ(map.convertUserCardIdToTag(10), 0);
    EXPECT_EQ(map.convertUserCardIdToTag(20), 1);
    EXPECT_EQ(map.convertUserCardIdToTag(30), 4);
    EXPECT_EQ(map.convertTagToUserCardId(4), 30);
    EXPECT_EQ(map.convertTagToUserCardId(2), 0);
}
