// What is saved of a quest beside its field, and in which form.

#include "battle/resume/BattleResumeDatabase.h"
#include "battle/resume/SavedField.h"
#include "battle/store/BattleGlobals.h"
#include "framework/core/database/GXDatabase.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageMapSoulPokerInfo.h"
#include "quest/map/StageMapTimeAttackInfo.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;
using namespace Zyn::Resume;

namespace {

class SavedRows : public BattleTest {
protected:
    static DungeonData& session() { return DungeonData::sharedData(); }

    /// The server answers the start request of a quest with the waves 1, 2 and 4.
    static void begin(const std::string& quest = "{}")
    {
        const auto answer = JSON::parse(R"({"challenge_id": 7, "quest": )" + quest + R"(,
            "decks": [{"main_1": {"user_card_id": 11, "current_life_point": 5}}],
            "battles": [{"number": 1}, {"number": 2}, {"number": 4}]})");
        session().setData(answer->getRoot(), true, "123");
    }
    void relaunch()
    {
        forgetBattle();
        saved.startResume();
    }

    BattleResumeDatabase& saved = *BattleResumeDatabase::getInstance();
};

TEST_F(SavedRows, AStartThatWasNotPaidComesBackWithoutAWave)
{
    EXPECT_FALSE(saved.hasResumeData());
    DungeonData::setCurrentQuestID(55);
    DungeonData::setCurrentSupporterID(8);
    session().setSupporterInfo({.nickname = "こん", .level = 12, .friendly = false, .userId = 5'000'000'000});
    session().setMasterClearMissionData({{.humanReadableCondition = "みんな ぶじ", .conditionType = 9}});
    QuestChoice::sUseTicket = true;
    begin(R"({"time_attack": null})");

    QuestChoice::sUseTicket = false;
    ASSERT_TRUE(saved.hasResumeData());
    relaunch();
    EXPECT_EQ(session().challengeId, 7);
    EXPECT_EQ(saved.getBattleStartMTime(), "123");
    EXPECT_EQ(session().getNowRoundNumber(), 0);
    EXPECT_EQ(DungeonData::getCurrentQuestID(), 55);
    EXPECT_EQ(session().getSupporterInfo().nickname, "こん");
    EXPECT_EQ(session().getSupporterInfo().userId, 5'000'000'000);
    EXPECT_EQ(session().getSupporterInfo().supporterId, 8) << "or nobody is asked to be a friend";
    EXPECT_FALSE(session().isSupporterFriendly());
    EXPECT_EQ(session().getMasterClearMissionData().at(0).humanReadableCondition, "みんな ぶじ");
    EXPECT_EQ(session().getMasterClearMissionData().at(0).conditionType, 9);
    EXPECT_TRUE(std::exchange(QuestChoice::sUseTicket, false)) << "it is still to be paid with the ticket";
    EXPECT_FALSE(session().getQuestInfo().timeAttack) << "a null stays a null";
}

TEST_F(SavedRows, WavesAreEnteredByTheirOwnNumbers)
{
    begin();
    saved.saveSentExecuteFlag(true);
    globals().mGameMode = kGameModeDeck;
    saved.saveBattleRoundCount(3);
    relaunch();
    EXPECT_EQ(session().getCurrentZYNBattle()->number, 4);
    EXPECT_FALSE(globals().sResumed) << "without units the wave begins anew";
}

TEST_F(SavedRows, NothingOfADiscardedQuestReachesTheNextOne)
{
    begin();
    globals().mGameMode = kGameModeDeck;
    saved.saveBattleRoundCount(3);
    saved.saveBattleEndRequestKey("key", true);
    saved.saveLimitBattleWallData({{1, 2}, 1});
    ASSERT_EQ(saved.getLimitBattleWalls().places.size(), 2u);

    forgetBattle(); // the question comes before any battle has run
    saved.clearData();
    EXPECT_FALSE(saved.hasResumeData());
    EXPECT_EQ(saved.getBattleRoundCount(), 1);
    EXPECT_EQ(saved.loadBattleEndRequestKey(), "");
    EXPECT_FALSE(saved.isGivenUp());
    EXPECT_TRUE(saved.getLimitBattleWalls().places.empty());
}

TEST_F(SavedRows, AnotherVersionsQuestIsForgotten)
{
    saved.saveContinueTransaction(9);
    DatabaseConnector().write(kTable, 1, R"({"version": 96, "start_json": "{}"})");
    EXPECT_FALSE(saved.isOfThisVersion());
    EXPECT_EQ(saved.getBattleStartJson(), "{}") << "so long the server can still be told what is lost";
    EXPECT_FALSE(saved.hasResumeData());
    EXPECT_EQ(saved.getContinueTransaction(), 0);
}

TEST_F(SavedRows, AQuestThatCannotBeReadForAMomentIsntForgotten)
{
    begin();
    const auto edit = [](const char* query) {
        gorvanBase::Database::GXDatabase file(DatabaseConnector::path());
        return file.open() && file.executeFormattedQuery(query);
    };
    ASSERT_TRUE(edit("UPDATE battle_resume SET hash = 'x' || hash WHERE id = 1"));
    EXPECT_FALSE(saved.hasResumeData());
    ASSERT_TRUE(edit("UPDATE battle_resume SET hash = substr(hash, 2) WHERE id = 1"));
    EXPECT_TRUE(saved.hasResumeData());
}

TEST_F(SavedRows, ATowersFloorKeepsItsRewards)
{
    session().setEventTowerBattle(true);
    session().setQuestChallenged(true);
    session().setTowerClearRewards({{.contentId = 3, .contentType = "Card", .number = 40, .text = "たぬき"}});
    session().setFloorChallengeRewards({{.contentId = 1, .text = "だんご"}});
    begin();
    forgetBattle();
    EXPECT_TRUE(saved.GetTowerBattle().isTower);

    relaunch();
    EXPECT_TRUE(session().getQuestChallenged()) << "or its reward would be announced again";
    EXPECT_EQ(session().getFloorChallengeRewards().at(0).text, "だんご");
    const RewardInfo& reward = session().getTowerClearRewards().at(0);
    EXPECT_EQ(std::tie(reward.contentId, reward.contentType, reward.number, reward.text),
              std::tuple(3, "Card", 40, "たぬき"));
}

TEST_F(SavedRows, ASoulPokerKeepsItsRulesAndItsBet)
{
    begin(R"({"soul_poker": {"enemy_count_max": 30, "enemies_by_difficulties": [[[5000000000, 2]]]}})");
    BattleConstraintData rule{.id = 4, .param = 1.5f, .children = {{.id = 5, .children = {{.id = 6}}}}};
    rule.target.elements.set(BattleConstraintData::TargetData::kSilver);
    rule.target.types.set(CharacterGroups::Gang);
    session().getQuestInfo().soulPoker->constraints = {rule};
    session().getQuestInfo().soulPoker->chipRewards = {{.chips = 10, .rewards = {{.number = 2}}}};
    session().setSoulPokerBetInfo(std::array{BetInfo{.userCardId = 11, .bet = 2}});
    saved.saveSoulPokerInitialInfo();

    relaunch();
    const StageMapSoulPokerInfo& poker = *session().getQuestInfo().soulPoker;
    EXPECT_EQ(poker.betTotal, 2);
    EXPECT_EQ(session().getDeckData().units.at(0).card.currentLifePoint, 3);
    EXPECT_EQ(poker.enemiesByDifficulties.at(0).at(0).first, 5'000'000'000);
    EXPECT_EQ(poker.chipRewards.at(0).rewards.at(0).number, 2);
    const BattleConstraintData& back = poker.constraints.at(0);
    EXPECT_EQ(back.param, 1.5f);
    EXPECT_EQ(back.target.elements, rule.target.elements);
    EXPECT_EQ(back.target.types, rule.target.types);
    EXPECT_EQ(back.children.at(0).children.at(0).id, 6);
}

TEST_F(SavedRows, ATimeAttackKeepsItsBestTime)
{
    begin(R"({"time_attack": {}})");
    session().getQuestInfo().timeAttack->bestTime = 61'500;
    saved.saveTimeAttackInfo();
    relaunch();
    EXPECT_EQ(session().getQuestInfo().timeAttack->bestTime, 61'500);
}

/// Rows that are on players' phones must stay readable.
TEST_F(SavedRows, RecordsAreLittleEndianBytesAndAShortOneKeepsItsDefaults)
{
    const auto row = JSON::parse(R"({
        "units": ["0200000000000000030000000900000000f2052a010000000000c03f00002043"],
        "drop_items": ["ab0000000200000005000000ffff"]})");
    ASSERT_TRUE(row);
    SavedField field;
    Keys reading(row->getRoot());
    field.keys(reading);

    const UnitRecord& unit = field.units.at(0);
    EXPECT_EQ(std::tie(unit.side, unit.deckIndex, unit.uniqueNumber, unit.hp),
              std::tuple(2, 3, 9, 5'000'000'000));
    EXPECT_EQ(unit.position, (engine::Point{1.5f, 160}));
    EXPECT_EQ(unit.actionCount, -1);
    EXPECT_EQ(field.dropItems.at(0).drop().contentType, "QuestTicket");

    CXJsonValue::Object written;
    Keys writing(written);
    field.keys(writing);
    EXPECT_EQ(written["drop_items"].array().at(0).getString(), "ab0000000200000005000000");
    EXPECT_EQ(written["units"].array().at(0).getString().size(), 2 * 280u);
}

} // namespace
