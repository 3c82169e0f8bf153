#include "battle/store/PartyChoice.h"

#include "battle/store/BattleRandom.h"
#include "quest/map/StageMapSoulPokerInfo.h"
#include "tests/battle/store/SessionTest.h"
#include "tests/support/MemoryAssets.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr int32_t kComesLast = 1, kSecondReserve = 2;

/// Five own units with the ids 1 to 5, of which four may be on the field, and six enemies, 11 to 16.
class PartyChoice : public SessionTest {
protected:
    PartyChoice()
    {
        session().setData(json(R"({"decks": [{"main_1": {"user_card_id": 1}, "main_2": {"user_card_id": 2},
            "supporter": {"user_card_id": 3}, "sub_1": {"user_card_id": 4}, "sub_2": {"user_card_id": 5}}],
            "battles": [{"number": 1, "unit_limit": 4, "enemies": [{}, {}, {}, {}, {}, {}]}]})"));
        session().addZYNBattle(1);
        std::vector<DungeonData::UnitData>& enemies = session().getCurrentZYNBattle()->enemies;
        for (int64_t id = 11; DungeonData::UnitData & enemy : enemies)
            enemy.card.enemyId = id++;
        BattleDeckData::sharedUserDeck().setDeckData(session().getDeckData());
        BattleDeckData::sharedEnemyDeck().setDeckData(session().getCurrentZYNBattle());
        link(BattleDeckData::sharedUserDeck(), session().getDeckData().units);
        link(BattleDeckData::sharedEnemyDeck(), enemies);
    }

    static BattleUnitData& unit(int64_t id)
    {
        return id > 10 ? *getRepopEnemyInfo(id)
                       : BattleDeckData::sharedUserDeck().units.at(static_cast<size_t>(id - 1));
    }
    static DungeonData::UnitData& state(int64_t id) { return *unit(id).state; }
    static int64_t idOf(const BattleUnitData* unit) { return unit ? unit->cardKey : 0; }
    static UnitsOnField field(std::initializer_list<int64_t> ids)
    {
        UnitsOnField units;
        for (const int64_t id : ids)
            units.push_back(&unit(id));
        return units;
    }
    /// The next lot falls at this share of its range.
    static void lot(double share) { Zyn::getRandomList().push_back(static_cast<int32_t>(share * 0x1p31)); }

private:
    static void link(BattleDeckData& deck, std::vector<DungeonData::UnitData>& states)
    {
        for (size_t i = 0; i < states.size(); ++i) {
            states[i].currentHp = states[i].maxHp = 100;
            deck.units[i].state = &states[i];
        }
    }

    MemoryAssets assets_{
        {{"skill_0000001.json", R"({"add_skills": [{"chain_skills": [{"effect_type": 98}]}]})"},
         {"skill_0000002.json", R"({"effect_type": 116, "movement_use_max": 1})"}}};
};

} // namespace

TEST_F(PartyChoice, UnitsComeInTheOrderOfTheDeckAndThenOfTheReservesQueue)
{
    state(2).currentHp = 0;
    EXPECT_EQ(idOf(gGetFreePartyMemberData(field({1}), Reserve::Everybody)), 3);
    EXPECT_EQ(idOf(gGetFreePartyMemberData(field({1, 3, 4, 5}), Reserve::Everybody)), 0);

    state(1).standbyPop = state(3).standbyPop = true;
    state(1).standbyNumber = 5;
    state(3).standbyNumber = 3;
    EXPECT_EQ(idOf(gGetFreePartyMemberData(field({4}), Reserve::Everybody)), 5);
    EXPECT_EQ(idOf(gGetFreePartyMemberData(field({4, 5}), Reserve::Everybody)), 3);

    gResetStandbyNumber();
    EXPECT_THAT((std::array{state(1).standbyNumber, state(3).standbyNumber, state(4).standbyNumber}),
                ElementsAre(3, 1, 0));
    EXPECT_EQ(gGetStandbyNumberMax(), 3);
}

TEST_F(PartyChoice, AUnitThatComesLastWaitsUntilAllOthersAreBeaten)
{
    unit(5).card->supportSkills = {{.skillId = kComesLast}};
    state(1).currentHp = state(2).currentHp = state(3).currentHp = 0;
    EXPECT_EQ(idOf(gGetFreePartyMemberData(field({4}), Reserve::Ready)), 0);
    EXPECT_EQ(idOf(gGetFreePartyMemberData(field({4}), Reserve::Everybody)), 5);
    state(4).currentHp = 0;
    EXPECT_EQ(idOf(gGetFreePartyMemberData({}, Reserve::Ready)), 5);
}

TEST_F(PartyChoice, ASecondReserveKeepsItsPlaceOnTheFieldFreeUntilItsSkillIsUsedUp)
{
    unit(2).card->supportSkills = {{.skillId = kSecondReserve}};
    EXPECT_EQ(idOf(gGetFreePartyMemberData(field({1}), Reserve::LineUp)), 3);
    EXPECT_TRUE(state(2).doubleStandby);
    EXPECT_EQ(idOf(gGetFreePartyMemberData(field({1, 3, 4}), Reserve::LineUp)), 0);
    EXPECT_EQ(idOf(gGetFreePartyMemberData(field({1, 3}), Reserve::Ready)), 2);

    state(2).usedDoubleStandbySkills = {kSecondReserve};
    EXPECT_EQ(idOf(gGetFreePartyMemberData(field({1, 3, 4}), Reserve::LineUp)), 2);
}

TEST_F(PartyChoice, SomebodyComesOntoAnEmptyFieldThoughAllAreHeldBack)
{
    for (const int64_t id : {1, 2, 3, 4})
        unit(id).card->supportSkills = {{.skillId = kSecondReserve}};
    state(5).currentHp = 0;
    EXPECT_EQ(idOf(gGetFreePartyMemberData({}, Reserve::LineUp)), 0);
    EXPECT_EQ(idOf(gGetFreePartyMemberData({}, Reserve::Ready)), 1);
}

TEST_F(PartyChoice, EnemiesComeInOrderAndTheBeatenReturnByLotButNoBoss)
{
    state(11).currentHp = 0;
    EXPECT_EQ(idOf(gGetFreePartyMemberData_Enemy(field({12}))), 13);

    for (const int64_t id : {11, 12, 13, 14})
        state(id).waiting = false;
    unit(14).card->boss = true;
    lot(0.99);
    EXPECT_EQ(idOf(gGetDeadPartyMemberData_Enemy(field({12}))), 13);
    EXPECT_EQ(state(11).currentHp, 100);
}

TEST_F(PartyChoice, ALimitBattlesDeckEndsWithItsBossesAndFixedEnemies)
{
    const std::map<int32_t, int32_t> fixed{{15, 1}, {16, 3}};
    const struct {
        const char* name;
        LimitBattleDraw draw;
        double lot;
        int64_t comes;
    } kCases[] = {
        {"boss", {.fixedEnemyWeights = fixed, .bossDue = true}, 0, 14},
        {"medium boss", {.fixedEnemyWeights = fixed, .mediumBossDue = true}, 0, 13},
        {"never the boss twice",
         {.fixedEnemyWeights = fixed, .bossDue = true, .bossAppeared = true},
         0.99,
         13},
        {"medium boss kept back", {.fixedEnemyWeights = fixed, .mediumBossPlace = 2}, 0.99, 12},
        {"light fixed one", {.fixed = true, .fixedEnemyWeights = fixed}, 0.2, 15},
        {"heavy fixed one", {.fixed = true, .fixedEnemyWeights = fixed}, 0.3, 16},
        {"deck too short",
         {.fixedEnemyWeights = {{1, 1}, {2, 1}, {3, 1}, {4, 1}, {5, 1}}, .mediumBossDue = true},
         0,
         0},
    };
    for (const auto& test : kCases) {
        Zyn::clearRandomList();
        lot(test.lot);
        EXPECT_EQ(idOf(gGetFreePartyMemberData_EnemyLimitBattle({}, test.draw)), test.comes) << test.name;
    }
}

TEST_F(PartyChoice, ASoulPokerSendsItsMediumBossesInTheirRoundsUnlessTheyAreThere)
{
    session().setSoulPokerInfo(std::make_shared<StageMapSoulPokerInfo>(StageMapSoulPokerInfo{
        .mediumBossCount = 1,
        .mediumBossFirstPlace = 3,
        .mediumBossInterval = 2,
        .enemiesByDifficulties = {{{11, 1}, {12, 1}, {13, 1}}, {{14, 1}, {15, 1}, {16, 1}}},
        .rank = 1}));
    const auto comes = [](std::initializer_list<int64_t> onField, int32_t round) {
        lot(0);
        return idOf(gGetFreePartyMemberData_EnemySoulPoker(field(onField), round));
    };
    EXPECT_EQ(comes({}, 1), 15);
    EXPECT_EQ(comes({}, 5), 14);
    EXPECT_EQ(comes({11}, 5), 15);
    EXPECT_EQ(comes({12}, 4), 16); // the same enemy of a lower rank is there
    EXPECT_EQ(comes({15, 16}, 4), 0);

    lot(0);
    EXPECT_EQ(getRepopEnemyId({{7, 0}, {8, 2}}), 7);
}

TEST_F(PartyChoice, ACoinShowsRarityOrKindAndElement)
{
    const struct {
        bool enemy;
        int32_t kind;
        const char* coin;
    } kCoins[] = {{false, 30, "zyn_kindpiece_sr_0005.png"},
                  {true, 0, "zyn_kindpiece_n_enemy_0005.png"},
                  {true, 20, "zyn_kindpiece_mid_enemy_0005.png"},
                  {true, 30, "zyn_kindpiece_boss_enemy_0005.png"},
                  {true, 41, "zyn_kindpiece_0041_enemy_0005.png"}};
    for (const auto& test : kCoins) {
        DungeonData::UnitData record{
            .card = {.rarity = 305, .mainElement = "red", .pedestalKind = test.kind}};
        EXPECT_EQ(BattleUnitData(record, test.enemy).getCoinTextureName(), test.coin);
    }
    EXPECT_EQ(BattleUnitData::getRarityName(500), "");
}
