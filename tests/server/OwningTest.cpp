#include "server/rules/Gifts.h"
#include "server/rules/Prepared.h"
#include "server/rules/Teams.h"

#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace server {
namespace {

using namespace ContentType;

constexpr int kFox = 2, kDragon = 6, kFrog = 45, kMimic = 74;

/// A player who has nothing.
class Owning : public testing::Test {
protected:
    Unit add(int number, int limitBreaks = 0)
    {
        return addUnit(account, {.kind = tables.unit(number), .limitBreaks = limitBreaks});
    }

    TemporaryFolder folder;
    const Tables tables{"content/data"};
    Store store{folder / "server.db"};
    Account account = {store, tables, createPlayer(store, "key")};
};

TEST_F(Owning, WhatIsGivenCanBeTakenButNoMore)
{
    for (const ItemKind& item : tables.items()) {
        SCOPED_TRACE(item.word);
        const Reward one = {item.type, item.id};
        EXPECT_FALSE(take(account, one));
        EXPECT_EQ(give(account, one).waiting, 0);
        EXPECT_FALSE(take(account, {item.type, item.id, 2}));
        EXPECT_FALSE(take(account, {item.type, item.id, -1}));
        EXPECT_EQ(owned(account, one), 1);
        EXPECT_TRUE(take(account, one));
        EXPECT_EQ(owned(account, one), 0);
    }
}

TEST_F(Owning, WhatDoesNotFitWaitsInTheGiftBoxAndComesOnce)
{
    const int64_t most = tables.item(kStone, 1)->most;
    EXPECT_EQ(give(account, {kStone, 1, most + 2}).waiting, 2);
    const Gift gift = loadGifts(account).at(0);
    EXPECT_EQ(gift.reward, (Reward{kStone, 1, 2}));
    EXPECT_FALSE(receiveGift(account, gift.id)) << "there is still no room";

    ASSERT_TRUE(take(account, {kStone, 1, 10}));
    Account other = {store, tables, createPlayer(store, "other")};
    EXPECT_FALSE(receiveGift(other, gift.id));
    EXPECT_TRUE(receiveGift(account, gift.id));
    EXPECT_FALSE(receiveGift(account, gift.id));
    EXPECT_EQ(owned(account, {kStone, 1}), most - 8);
    EXPECT_EQ(countWaitingGifts(account), 0);
}

TEST_F(Owning, CopiesOfAFighterRaiseItsRankAndThenBecomeRings)
{
    account.player.unitCapacity = 1;
    const Given given = give(account, {kUnit, kFox, 7});
    ASSERT_EQ(given.units.size(), 7u);
    EXPECT_TRUE(given.units[0].isNew);
    Object second = describe(given.units[1]);
    EXPECT_FALSE(second["new_card"].getBoolean());
    EXPECT_EQ(second["auto_composition_times"].getInteger(), 1);
    EXPECT_EQ(second["changes"].object()["attack_with_bonus"].serialize(), "[1060,1113]");
    EXPECT_EQ(findUnit(account, kFox)->rank, 5);
    EXPECT_EQ(owned(account, {kRing}), 2);
    EXPECT_EQ(countUnits(account), 1);
}

TEST_F(Owning, FrogsTakeAPlaceEach)
{
    account.player.unitCapacity = 2;
    EXPECT_EQ(give(account, {kUnit, kFrog, 3}).waiting, 1);
    EXPECT_EQ(give(account, {kUnit, kFox}).waiting, 1);
    EXPECT_EQ(countUnits(account), 2);
    EXPECT_EQ(countWaitingGifts(account), 2);
}

TEST_F(Owning, OnlyFreeUnitsOfOnesOwnAreSpent)
{
    const int64_t member = add(kFox, 2).id, attached = add(1).id, link = add(kDragon).id,
                  frog = add(kFrog).id;
    Account other = {store, tables, createPlayer(store, "other")};
    const int64_t foreign = addUnit(other, {.kind = tables.unit(kFrog)}).id;
    saveTeam(account, {.place = 1, .members = {Member{member, {0, attached}}}, .link = link});

    for (const int64_t barred : {member, attached, link, foreign, frog})
        EXPECT_FALSE(spendUnits(account, {frog, barred})) << barred;
    EXPECT_EQ(countUnits(account), 4);
    EXPECT_TRUE(spendUnits(account, {frog}));
    EXPECT_FALSE(loadUnit(account, frog));
    EXPECT_FALSE(give(account, {kUnit, kFrog}).units.at(0).isNew);
}

/// The game says so after a sale.
TEST_F(Owning, UnitsBringRingsFromROn)
{
    for (const auto& [number, kind] : tables.units())
        EXPECT_EQ(kind.saleRings > 0, kind.rarity >= UnitKind::kR && !kind.isFood) << kind.name;
}

TEST_F(Owning, LimitBreaksOpenTheAbilityAndThenTheSlots)
{
    struct Case {
        int unit, limitBreaks;
        bool ability;
        int slots, special;
    };
    const Case kCases[] = {{kFox, 0, false, 0, 0}, {kFox, 1, true, 0, 0}, {kFox, 4, true, 3, 0},
                           {30, 3, true, 2, 1},    {30, 4, true, 4, 2},   {kMimic, 0, true, 0, 0}};
    for (const Case& c : kCases) {
        SCOPED_TRACE(std::to_string(c.unit) + " after " + std::to_string(c.limitBreaks));
        Object unit = describe(Unit{.kind = tables.unit(c.unit), .limitBreaks = c.limitBreaks});
        EXPECT_EQ(unit["support_skill"].object()["enabled"].getBoolean(), c.ability);
        EXPECT_EQ(unit["support_skills"].array().size(), c.ability ? 1u : 0u);
        EXPECT_EQ(unit["support_limit"].getInteger(), c.slots);
        EXPECT_EQ(unit["special_ability_slot_status"].getInteger(), c.special);
    }
}

TEST_F(Owning, AttachedUnitsLendAbilitiesAndStrength)
{
    Unit fox = add(kFox, 3);
    fox.slotLevels[1] = 5;
    saveUnit(account, fox);
    const Unit mimic = add(kMimic), dragon = add(kDragon, 1), beyond = add(1, 1);
    saveTeam(account, {.place = 1,
                       .members = {Member{fox.id, {0, mimic.id, 0, beyond.id}, {0, dragon.id}}},
                       .link = dragon.id});
    const Team team = loadTeam(account, 1).value();

    Object shown = describe(account, team)["card_1"].getObject();
    EXPECT_EQ(shown["attachments"].array().size(), 1u) << "the third slot isn't open";
    EXPECT_EQ(shown["ability_slot_1"].object()["user_card_id"].getInteger(), mimic.id);
    EXPECT_EQ(shown["imitate_attachments"].array()[0].object()["user_card_id"].getInteger(), dragon.id);
    EXPECT_EQ(shown["attack"].getInteger(), fox.attack());

    Object deck = describeForBattle(account, team, nullptr);
    Object fighter = deck["main_1"].getObject();
    EXPECT_EQ(fighter["attack"].getInteger(), fox.attack() + mimic.attack() / 10);
    EXPECT_EQ(fighter["support_skills"].array().size(), 2u);
    Object imitation = fighter["attachments_imitate_support_skills"].array().at(0).getObject();
    EXPECT_EQ(imitation["skill_id"].getInteger(), 4002001);
    EXPECT_EQ(imitation["parent_skill_id"].getInteger(), 4008001);
    EXPECT_EQ(deck["leader_skill_ids"].serialize(), "[9005001,9105001]");
}

TEST_F(Owning, ALeaderIsShownWithTheSkillThatItGives)
{
    const Team team = {.place = 1, .members = {Member{add(kDragon).id}}};
    Object shown = describe(account, team)["card_1"].getObject();
    EXPECT_FALSE(shown.contains("link_skill"));
    EXPECT_EQ(Json(Array{shown["leader_skill"].object()["skill_id"]}).serialize(),
              describeForBattle(account, team, nullptr)["leader_skill_ids"].serialize());
}

TEST_F(Owning, FaultyCommandsSayWhatIsWrong)
{
    for (const char* line :
         {"give coins", "give coins -5", "give gold 5", "give stone 9 1", "give unit 60 1", "set rank 0",
          "set rank x", "set height 3", "set cleared 12", "set unit 2 1", "take coins 1"})
        EXPECT_NE(runCommand(account, line), "") << line;
}

} // namespace
} // namespace server
