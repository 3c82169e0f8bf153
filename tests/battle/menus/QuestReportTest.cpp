#include "battle/menus/QuestReport.h"

#include "battle/store/BattleDeckData.h"
#include "game/core/handover/FriendCount.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UserCardFavoriteDatabase.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/text/fill.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageMapData.h"
#include "tests/battle/store/SessionTest.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/support/MemoryAssets.h"

using namespace Zyn;
using Data = DungeonData;

namespace {

/// A quest of three waves, fought to its end by a leader (character 2) and a supporter.
class FinishedQuest : public SessionTest {
protected:
    FinishedQuest()
    {
        session().setData(json(R"({"challenge_id": 8000000000, "quest": {"quest_id": 1100201}, "decks": [{
            "main_1": {"user_card_id": 1, "hit_point": 100, "character": {"character_id": 2}},
            "supporter": {"user_card_id": 9, "hit_point": 100}}]})"));
        for (const int number : {1, 2, 3})
            session().addZYNBattle(number);
        BattleDeckData::sharedUserDeck().setDeckData(session().getDeckData());
        for (size_t i = 0; i < 2; ++i)
            BattleDeckData::sharedUserDeck().units[i].state = &member(i);
        QuestChoice::sSetLastQuestId(1100201);
        StageMapData::sSetReloadFlag(false, MapPlace::sGetLastPartId());
    }

    static Data::UnitData& member(size_t place) { return session().getDeckData().units[place]; }
    static Data::ZYNResult& wave(int number) { return *session().getZYNbattle(number); }
    static bool stagesAreStale() { return StageMapData::sGetReloadFlag(MapPlace::sGetLastPartId()); }

    JSON::Value report(const QuestReport::Ending& ending = {})
    {
        return json(*gorvanApp::util::CXJsonValue(QuestReport::body(session(), ending)).serialize());
    }

private:
    MemoryAssets assets_{{{"unit_frog_info.json", R"({"frog_numbers": [43]})"}}};
    PlayerFiles files_;
};

} // namespace

TEST_F(FinishedQuest, EachWaveTellsTheContinuesSoFar)
{
    wave(2).continueCount = 1;
    wave(2).enemies = {{.enemyId = 800000000201, .finishSmash = true, .finishTurn = 4}};
    session().mSetPlayedFinishDialogueIndex(6);
    const JSON::Value sent = report({.requestKey = "key"});
    EXPECT_EQ(QuestReport::path(session()), "/quests/1100201/finish");
    EXPECT_EQ(JSON::getString(sent, "request_key"), "key");
    EXPECT_EQ(JSON::getInteger64(sent, "challenge_id"), 8000000000);
    EXPECT_EQ(
        JSON::serialize(sent.getValue("quest")),
        R"({"dialogue":{"battle_finish":{"dialogue_id":6}},"result":{"battles":[)"
        R"({"continue":0,"enemies":[],"members":[]},{"continue":1,"enemies":[{"attack_count":0,"enemy_id":800000000201,)"
        R"("finish":{"back_attack":false,"normal":false,"other":false,"skill":false,"smash":true,"turn":4,"user_card_id":0}}],)"
        R"("members":[]},{"continue":1,"enemies":[],"members":[]}],"continue":1}})");

    wave(3).finished = false;
    EXPECT_EQ(QuestReport::path(session()), "/quests/1100201/retire");
    EXPECT_FALSE(report().getValue("quest/dialogue"));
}

TEST_F(FinishedQuest, EachModeHasItsOwnKeyForTheScore)
{
    using enum kQuestModeType;
    for (const auto& [mode, key] :
         {std::pair{LimitBattle, "quest/result/score"}, std::pair{SoulPoker, "quest/soul_poker_point"},
          std::pair{TimeAttack, "quest/clear_time"}}) {
        EXPECT_EQ(JSON::getInteger32(report({.mode = mode, .score = 12}), key), 12) << key;
        EXPECT_FALSE(report({.score = 12}).getValue(key)) << key;
    }
}

TEST_F(FinishedQuest, AnAimIsReportedAtItsPlaceWhileItsConditionHolds)
{
    const struct {
        int32_t type;
        void (*spoil)();
    } kAims[] = {
        {Data::kNoContinue, [] { wave(1).continueCount = 1; }},
        {Data::kFullSkillGauge, [] { session().setSkillCount(999); }},
        {Data::kSkillUsers, [] { wave(2).members[0].userCardId = 1; }},
        {Data::kAllAtFullHp, [] { member(1).currentHp = 99; }},
        {Data::kCharacterSurvives, [] { member(0).currentHp = 0; }},
        {Data::kSupporterSurvives, [] { member(1).currentHp = 0; }},
        {Data::kAllSurvive, [] { member(0).currentHp = 0; }},
    };
    for (const auto& aim : kAims) {
        wave(1).continueCount = 0;
        wave(1).members = {{.userCardId = 1, .skillCount = 2}};
        wave(2).members = {{.userCardId = 9, .skillCount = 1}};
        session().setSkillCount(1000);
        member(0).currentHp = member(1).currentHp = 100;
        session().setMasterClearMissionData({{.status = Data::kMissionMet, .conditionType = aim.type},
                                             {.conditionType = aim.type,
                                              .characterId = 2,
                                              .index = 1,
                                              .currentCount = 4,
                                              .innerConditionNum = 2}});

        const JSON::Value counts = report().getValue("quest/quest_reward_condition_count");
        EXPECT_TRUE(counts.getValue(0).isObject()) << "the server looks into all of them";
        EXPECT_EQ(JSON::getInteger32(counts.getValue(1).getMember(std::to_string(aim.type))), 5) << aim.type;
        aim.spoil();
        EXPECT_FALSE(report().getValue("quest/quest_reward_condition_count")) << aim.type;
    }
}

TEST_F(FinishedQuest, OnlyAFirstClearMakesTheStagesStale)
{
    UserDeckData::sharedUserDeckData().setUpdateNeeded(false);
    const JSON::Value answer =
        json(R"({"user": {"level": 4, "current_money": 70, "stamina_recovery_second": 180},
        "result": {"exp": 20, "units": {"1": {"changes": {"exp": [0, 20]}}}}})");
    QuestReport::readAnswer(session(), answer);
    EXPECT_TRUE(stagesAreStale());
    EXPECT_TRUE(UserDeckData::sharedUserDeckData().getUpdateNeeded());
    EXPECT_EQ(session().getUserData().level, 4);
    EXPECT_EQ(QuestChoice::sGetUserInfo().currentMoney, 70);

    StageMapData::sSetReloadFlag(false, MapPlace::sGetLastPartId());
    QuestReport::readAnswer(session(), answer);
    EXPECT_FALSE(stagesAreStale());

    for (const bool cleared : {true, false}) {
        StageMapData::sharedData().setHttpResponseBulkCopy(
            json(fill(R"({"stage_map": {"spots": [{"stage_id": %d, "quests": [
                {"quest_id": 1100201, "cleared": %s}]}]}})",
                      {MapPlace::sGetLastContentId(), cleared ? "true" : "false"})));
        StageMapData::sSetReloadFlag(false, MapPlace::sGetLastPartId());
        QuestReport::readAnswer(session(), answer);
        EXPECT_EQ(stagesAreStale(), !cleared) << "it may have been another player who cleared it here";
    }
    StageMapData::deleteData();
}

TEST_F(FinishedQuest, ANewLevelsCostCountsForTeamsAtOnce)
{
    GameStruct::sCurrentUserReservdword = {.nickname = "Momo", .maxCost = 30};
    QuestReport::readAnswer(session(), json(R"({"user": {"level": 4, "max_cost": 31}})"));
    EXPECT_EQ(UserDeckData::getMaxCost(), 31);
    EXPECT_EQ(GameStruct::sCurrentUserReservdword.nickname, "Momo") << "of which the answer says nothing";
}

TEST_F(FinishedQuest, GivingUpGainsNothing)
{
    wave(3).finished = false;
    QuestReport::readAnswer(session(),
                            json(R"({"user": {"level": 4, "max_fellow": 3}, "result": {"exp": 20}})"));
    EXPECT_EQ(session().getResultData().exp, 0);
    EXPECT_EQ(FriendCount::sGetFriendMax(), 20);
    EXPECT_FALSE(stagesAreStale());

    QuestReport::readAnswer(session(), json(R"({"reload_stage_map": true})"));
    EXPECT_TRUE(stagesAreStale());
}

TEST_F(FinishedQuest, ATimeAttackPaysForEachAimThatIsMet)
{
    session().setTimeAttackInfo(std::make_shared<StageMapTimeAttackInfo>());
    QuestReport::readAnswer(session(), json(R"({"result": {"time_attack": true, "quest_rewards": [
        {"quest_reward_id": 1, "quest_reward_conditions": [{"status": 10}]},
        {"quest_reward_id": 2, "quest_reward_conditions": [{"status": 20, "condition_type": 9, "condition_clear_count": 2}],
         "quest_reward_contents": [{"quantity": 15}]}],
        "time_attack_rewards": {"time_attack_best_time_rewards": [{"time": 60000, "reward": [{"number": 3}]}]}}})"));
    const StageMapTimeAttackInfo& won = *session().getQuestInfo().timeAttack;
    ASSERT_EQ(won.missionRewards.size(), 1u);
    EXPECT_EQ(won.missionRewards[0].rewards.at(0).number, 30);
    EXPECT_EQ(won.bestTimeRewards.at(0).rewards.at(0).number, 3);
}

TEST_F(FinishedQuest, WonUnitsBecomeFavouritesByTheirRarityButNoFrog)
{
    PersonalDatabase::getInstance()->update(&AppConfig::autoFavoriteSSR, true);
    QuestReport::readAnswer(session(),
                            json(R"({"result": {"cards": [{"user_card_id": 21, "rarity": 400, "number": 6},
        {"user_card_id": 22, "rarity": 400, "number": 43}, {"user_card_id": 23, "rarity": 300, "number": 4}]}})"));
    EXPECT_EQ(UserCardFavoriteDatabase::getInstance()->getFavoriteUserCards(), std::set<int64_t>{21});
}
