#include "game/core/handover/FriendCount.h"
#include "quest/map/StageMapSoulPokerInfo.h"
#include "tests/battle/store/SessionTest.h"
#include "tests/support/MemoryAssets.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pair;
using Data = DungeonData;

namespace {

class QuestSession : public SessionTest {
    MemoryAssets assets_{{{"anti_area_skill_2001.json", R"({"name": "どろよけ", "level": 1})"}}};
};

} // namespace

TEST_F(QuestSession, WavesAreFoughtInTheOrderOfTheirNumbersGapsOrNot)
{
    session().setEnemyBattles(json(R"([{"number": 4}, {"number": 1}, {"number": 2}])"));
    std::vector<int> fought;
    while (const Data::BattleData* next = session().getNextZYNBattle()) {
        session().addZYNBattle(next->number);
        fought.push_back(session().getCurrentZYNBattle()->number);
    }
    EXPECT_THAT(fought, ElementsAre(1, 2, 4));
    EXPECT_TRUE(session().isLastZYNBattle());
}

TEST_F(QuestSession, AWaveNumberedZeroIsOnlyReachedByHand)
{
    session().setEnemyBattles(json(R"([{"number": 0, "unit_limit": 3}])"));
    EXPECT_EQ(session().getNextZYNBattle(), nullptr);
    session().initZYNBattle();
    session().initZYNBattle();
    EXPECT_EQ(session().getNowRoundNumber(), 1);
    EXPECT_EQ(session().getCurrentZYNBattle()->unitLimit, 3);
}

TEST_F(QuestSession, ARoundCountsForItselfAndInheritsTheDropsBefore)
{
    session().addZYNDamage(5); // no round yet
    session().addZYNBattle(1);
    session().addZYNDamage(5'000'000'000);
    session().updateZYNComboMax(7);
    session().updateZYNComboMax(3);
    session().getLastZYNBattle()->drops = {{.dropId = 9}};
    std::list<Data::CardInfo::DropInfo> drops, extra;
    session().getAchieves(drops, extra);
    EXPECT_TRUE(drops.empty());

    session().addZYNBattle(2);
    session().getAchieves(drops, extra);
    EXPECT_EQ(drops.size(), 1u);
    EXPECT_EQ(session().getZYNbattle(1)->damage, 705'032'704);
    EXPECT_EQ(session().getZYNbattle(1)->comboMax, 7);
    EXPECT_EQ(session().getZYNbattle(2)->damage, 0);
}

TEST_F(QuestSession, EndingItKeepsOnlyWhatThePlayerChose)
{
    Data::setCurrentQuestID(1100102);
    session().setSkillCount(400);
    Data::deleteData();
    EXPECT_EQ(session().getSkillCount(), 0);
    EXPECT_EQ(Data::getCurrentQuestID(), 1100102);
}

TEST_F(QuestSession, RecoveryHealsTheLivingAndRevivalTheBeaten)
{
    auto& units = session().getDeckData().units;
    units = {{.currentHp = 100, .maxHp = 1000},
             {.currentHp = 900, .maxHp = 1000},
             {.currentHp = -5, .maxHp = 1000}};
    session().recoverHitPoint(0);
    EXPECT_THAT((std::array{units[0].currentHp, units[1].currentHp, units[2].currentHp}),
                ElementsAre(350, 1000, 0));
    session().reviveUnit(5);
    EXPECT_THAT((std::array{units[0].currentHp, units[2].currentHp}), ElementsAre(350, 500));

    session().setSkillCount(200);
    session().recoverSkillCount(-10);
    EXPECT_EQ(session().getSkillCount(), 300);
    EXPECT_FLOAT_EQ(session().getSkillPercentage(), 30);
}

TEST_F(QuestSession, TheTeamClosesUpOverEmptySlots)
{
    session().setData(
        json(R"({"challenge_id": 12.9, "user": {"exp": 5000000000, "max_fellow": 35, "fellow_count": -2},
        "decks": [{"leader_skill_ids": [9001], "sub_2": {"user_card_id": 5, "hit_point": 1e12}, "supporter": {"name": "x"},
                   "main_2x": {"card_id": 7}, "main_1": {"card_id": 1, "hit_point": 30}}, {"deck_id": 2}]})"));
    const auto& units = session().getDeckData().units;
    ASSERT_EQ(units.size(), 2u);
    EXPECT_TRUE(units[0].leader && units[0].waiting && !units[0].standby);
    EXPECT_TRUE(units[1].standby && !units[1].leader && !units[1].supporter);
    EXPECT_EQ(units[1].currentHp, 1'000'000'000'000);
    EXPECT_EQ(session().challengeId, 12);
    EXPECT_EQ(FriendCount::sGetFriendMax(), 35);
    EXPECT_EQ(FriendCount::sGetFriendAmount(), 0);

    session().setData(json("{}"));
    EXPECT_EQ(session().getUserData().exp, 5'000'000'000);
    EXPECT_EQ(units.size(), 2u);
}

TEST_F(QuestSession, TheQuestsSettingsNameItsMode)
{
    const auto& quest = session().getQuestInfo();
    session().setQuestInfo(
        json(R"({"smash_enabled": true, "time_attack": null, "soul_poker": {"enemy_count_max": 0},
        "limit_battle_special_fixed_enemy_ids": [[3, 1001], [3, 1002], [7], 8],
        "dialogue": {"battle_start": {"dialogue_id": 4}, "battle_finish": [{"character_ids": [2, 3], "dialogue_id": 5}]}})"));
    EXPECT_TRUE(quest.smashEnabled && !quest.skillEnabled);
    EXPECT_FALSE(quest.timeAttack || quest.soulPoker);
    EXPECT_THAT(quest.limitBattleSpecialFixedEnemyIds, ElementsAre(Pair(0, 0), Pair(3, 1001)));
    EXPECT_THAT(quest.dialogue.battleFinish.at(0).characterIds, ElementsAre(2, 3));

    // The same poker, started twice, has each rank once.
    const JSON::Value poker =
        json(R"({"soul_poker": {"enemy_count_max": 9, "constraint_rank_weights": [[1, 2]],
        "enemies_by_difficulties": [[[8000000001, 3], [5.0, 1.5]]]}})");
    session().setQuestInfo(poker);
    session().setQuestInfo(poker);
    EXPECT_THAT(quest.soulPoker->enemiesByDifficulties,
                ElementsAre(ElementsAre(Pair(8000000001, 3), Pair(5, 1))));
    EXPECT_THAT(quest.soulPoker->constraintRankWeights, ElementsAre(ElementsAre(1, 2)));
    EXPECT_EQ(quest.dialogue.battleStartId, 4);
    EXPECT_TRUE(quest.dialogue.battleFinish.empty());

    session().setSoulPokerBetInfo(std::array<BetInfo, 4>{{{.bet = 1}, {.bet = 2}, {.bet = 3}, {.bet = 4}}});
    EXPECT_EQ(quest.soulPoker->betTotal, 10);
}

TEST_F(QuestSession, AWaveTakesOnlyWholeCornersAndPlaces)
{
    session().setEnemyBattles(json(R"([{"enemy_positions": [[3, 4], [5]], "enemies": [{"no": "unit"}],
        "items": [{"position": [5]}, {"position": [5, 6.5]}],
        "stage_gimmicks": [{"vertices": [[1, 1], [2, 2]]}, {"vertices": [[1, 1], [2, 2], [3, 4]]}]}])"));
    const Data::BattleData& wave = session().getEnemyBattles().at(0);
    EXPECT_THAT(wave.enemyPositions, ElementsAre(engine::Point{3, 4}, engine::Point{5, 0}));
    EXPECT_TRUE(wave.enemies.at(0).waiting);
    EXPECT_EQ(wave.items.at(0).position, engine::Point());
    EXPECT_EQ(wave.items.at(1).position, (engine::Point{5, 6.5f}));
    EXPECT_FALSE(wave.stageGimmicks.at(0).hasVertices);
    EXPECT_EQ(wave.stageGimmicks.at(1).vertices[2], (engine::Point{3, 4}));
}

TEST_F(QuestSession, AUnitHasItsSkillsInEitherForm)
{
    Data::CardInfo card;
    ASSERT_TRUE(Data::setCardInfo(json(R"({"user_card_id": 1, "level": -3.9, "command_skills": [],
        "support_skills": [{"skill_id": 1}, {"skill_id": 2}], "imitate_support_skill": null,
        "attachments_imitate_support_skills": [null, {"skill_id": 6}],
        "anti_area_skill_id_1": 2000, "anti_area_skill_id_2": 2001, "drops": [{"ticket_type": -1}]})"),
                                  card));
    EXPECT_EQ(card.level, -3);
    EXPECT_EQ(card.commandSkills.size(), 1u);
    EXPECT_FALSE(card.hasCommandSkill || card.hasAreaSkill);
    EXPECT_EQ(card.supportSkills.size(), 2u);
    EXPECT_EQ(card.imitateSupportSkill.skill.skillId, Data::CardInfo::kNoImitatedSkill);
    EXPECT_EQ(card.attachmentsImitateSupportSkills.at(0).skill.skillId, Data::CardInfo::kNoImitatedSkill);
    EXPECT_EQ(card.attachmentsImitateSupportSkills.at(1).skill.skillId, 6);
    ASSERT_EQ(card.antiAreaSkills.size(), 1u);
    EXPECT_EQ(card.antiAreaSkills[0].name, "どろよけ");
    EXPECT_EQ(card.drops.at(0).ticketType, 0u);

    Data::setCardInfo(json(R"({"card_id": 1, "command_skill": {"skill_id": 0}})"), card);
    EXPECT_TRUE(card.hasCommandSkill);
    Data::setCardInfo(
        json(R"({"card_id": 1, "command_skills": [{"skill_id": 0}], "command_skill": {"skill_id": 3}})"),
        card);
    EXPECT_FALSE(card.hasCommandSkill);
}

TEST_F(QuestSession, AUnitKeepsItsFirstHundredSkills)
{
    std::string many = "{}";
    for (int skill = 1; skill < 3000; ++skill)
        many += ", {}";
    Data::CardInfo card;
    Data::setCardInfo(json(R"({"card_id": 1, "support_skills": [)" + many + R"(], "command_skills": [)" +
                           many + R"(], "attachments_imitate_support_skills": [)" + many + "]}"),
                      card);
    EXPECT_EQ(card.supportSkills.size(), 100u);
    EXPECT_EQ(card.commandSkills.size(), 100u);
    EXPECT_EQ(card.attachmentsImitateSupportSkills.size(), 100u);
}

TEST_F(QuestSession, ASavedUnitHasRoomForFiveUsedSkills)
{
    const Data::UnitData unit{.usedStandbySkills = {1, 2, 3, 4, 5, 6}, .usedDoubleStandbySkills = {7}};
    EXPECT_THAT(unit.copyUsedStandbySkills(), ElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(unit.copyUsedDoubleStandbySkills(), ElementsAre(7, 0, 0, 0, 0));
}

TEST_F(QuestSession, AResultKeepsTheListsThatALaterAnswerLeavesOut)
{
    const Data::ResultData& result = session().getResultData();
    session().setResultData(json(R"({"drops": [{"content_id": 3}], "stage_clear_reward": {"content_id": 30},
        "hook_commands": [{"command": "open_next_stage"}], "cards": [{"card_id": 4, "changes": {"reach": [1, 2]}}],
        "units": {"1234567890123": {"mvp": true, "changes": {"level": [10, 12], "exp": [4]}}, "7": {}}})"));
    ASSERT_EQ(result.units.size(), 2u);
    EXPECT_EQ(result.units[0].userCardId, 1234567890123);
    EXPECT_EQ(result.units[0].level.after, 12);
    EXPECT_EQ(result.units[0].exp.after, 0);
    EXPECT_EQ(result.cards.at(0).changes[Data::kReach].after, 2);
    EXPECT_TRUE(session().isStageClear());

    session().setResultData(json(R"({"drops": []})"));
    EXPECT_EQ(result.drops.size(), 1u);
    EXPECT_EQ(result.stageClearReward.contentId, 0);
    EXPECT_TRUE(result.units.empty());
    EXPECT_EQ(result.collectionSheets.size(), 1u);
}

TEST_F(QuestSession, APersonalPointEventCountsThePlayersOwnTotal)
{
    for (const auto& [type, total] : {std::pair{"4", 7}, std::pair{"1", 900}}) {
        session().setResultPointEvent(json(std::string(R"({"result": {"event_point": 3}, "point_event": {
            "user_total_event_point": 7, "total_event_point": 900, "point_type": )") +
                                           type + "}}"));
        EXPECT_EQ(session().getResultPointEvent().totalEventPoint, total);
        EXPECT_EQ(session().getResultPointEvent().eventPoint, 3);
    }
}

TEST_F(QuestSession, CardsThatWentIntoOneUnitAreToldAsOne)
{
    session().setResultCard(json(R"([
        {"card_id": 5, "auto_composition_times": 2, "changes": {"rank": [1, 3], "level": [4, 4]}},
        {"card_id": 6, "auto_composition_times": 1},
        {"card_id": 5, "auto_composition_times": 3, "changes": {"rank": [3, 6], "level": [4, 5]}},
        {"card_id": 5, "auto_composition_times": 0, "changes": {"rank": [6, 9]}}])"));
    Data::ResultData& result = session().getResultData();
    Data::refactorResultChangeParameterData(result);
    EXPECT_EQ(result.cards[0].autoCompositionTimes, 5);
    EXPECT_EQ(result.cards[0].changes[Data::kRank].before, 1);
    EXPECT_EQ(result.cards[0].changes[Data::kRank].after, 6);
    EXPECT_EQ(result.cards[0].changes[Data::kLevel].after, 5);
    EXPECT_EQ(session().getAutoCompositionTimes(), 2);

    session().setResultCard(UserCardInfo{.rank = 3}, UserCardInfo{.number = 8, .rank = 5});
    ASSERT_EQ(result.cards.size(), 1u);
    EXPECT_EQ(result.cards[0].autoCompositionTimes, 2);
    EXPECT_EQ(result.cards[0].card.number, 8);
}

TEST_F(QuestSession, TheBattleChecksAllAimsButClearingItself)
{
    session().setQuestMissionRewards(json(R"([
        {"quest_reward_id": 1, "quest_reward_conditions": [{"condition_type": 2}, {"condition_type": 1}],
         "quest_reward_contents": [{"reward_type": "AntiAreaSkillGrowItem", "element": "red", "number": 4}]},
        {"quest_reward_id": 0, "quest_reward_conditions": [{"condition_type": 3}]},
        {"quest_reward_id": 3, "quest_reward_conditions": [{"condition_type": 9}]}])"));
    const auto& checked = session().getMasterClearMissionData();
    ASSERT_EQ(checked.size(), 2u);
    EXPECT_EQ(checked[1].conditionType, 9);
    EXPECT_EQ(checked[1].index, 1);

    session().setQuestMissionRewards(json(R"([{"quest_reward_id": 1}])"));
    const auto& content = session().getQuestRewardsData().missions.at(0).contents.at(0);
    EXPECT_EQ(content.mainElement, "red");
    EXPECT_EQ(content.number, 0);
}
