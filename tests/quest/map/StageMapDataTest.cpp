#include "quest/map/StageMapData.h"

#include "framework/core/time/Clock.h"
#include "game/core/net/Prefetch.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "quest/map/AnyPurposeQuestDatabase.h"
#include "quest/map/QuestChoice.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class StageMap : public testing::Test {
protected:
    StageMap() { StageMapData::deleteData(); }

    static StageMapData& map() { return StageMapData::sharedData(); }

    using Reader = void (StageMapData::*)(JSON::Value);
    static void hear(Reader read, const std::string& answer)
    {
        (map().*read)(JSON::parse(answer).value().getRoot());
    }
    static void hear(Reader read, const std::string& spots, const std::string& conditions)
    {
        hear(read, R"({"stage_map": {"spots": [)" + spots + R"(], "conditions": [)" + conditions + "]}}");
    }
    static void hearStory(const std::string& spots)
    {
        hear(&StageMapData::setHttpResponseBulkCopy, spots, "");
    }
    static void hearSpecial(const std::string& spots, const std::string& conditions = "")
    {
        hear(&StageMapData::setHttpResponseSpecial, spots, conditions);
    }

    static std::vector<int> stagesOf(int part)
    {
        std::vector<int> ids;
        for (const StageMapSpotInfo& spot : map().duplicateAll(part).spots)
            ids.push_back(spot.stageId);
        return ids;
    }

    /// With two quests, of which the first is cleared.
    static std::string storyStage(int id, int chapter, int section, int row, int status, int difficulty = 1)
    {
        return fill(R"({"stage_id": %d, "chapter_id": %d, "section_id": %d, "subsection_id": %d, "status": %d,
            "difficulty_level": %d, "quests": [{"quest_id": %d01, "cleared": true}, {"quest_id": %d02}]})",
                    {id, chapter, section, row, status, difficulty, id, id});
    }

private:
    PlayerFiles files_;
};

} // namespace

TEST_F(StageMap, TheStoryIsDividedByChapterAndSorted)
{
    hearStory(R"({"stage_id": 13, "chapter_id": 1, "order": 3}, {"stage_id": 41, "chapter_id": 4},
                 {"stage_id": 72, "chapter_id": 7, "order": 2}, {"stage_id": 11, "chapter_id": 1, "order": 1})");
    EXPECT_THAT(stagesOf(1), ElementsAre(11, 13));
    EXPECT_THAT(stagesOf(StagePart::kAnime4), ElementsAre(41));
    EXPECT_THAT(stagesOf(StagePart::kStory), ElementsAre(11, 72, 13));
    EXPECT_EQ(map().duplicateAll(2).chapterId, 0);
    EXPECT_THAT(stagesOf(0), IsEmpty()) << "no part: the special stages";
    EXPECT_TRUE(map().mGetStageMapSpotInfo(0, 72)) << "no part: the story";

    map().setHttpResponseBulkCopy({});
    EXPECT_THAT(stagesOf(1), ElementsAre(11, 13)) << "an empty answer changes no list";
}

TEST_F(StageMap, QuestsAreKeptLastFirstAndKnowTheirMode)
{
    const std::string tower = R"({"stage_id": 5, "chapter_id": 1, "deck_type": 4,
        "requiem_tower_battle": {"best_floor": 2}, "quests": [{"quest_id": 1, "cleared": true,
        "tower_battle_rewards": {"floor_clear_rewards": {"content_id": 9, "only_support": 1}}},
        {"quest_id": 2, "cleared": true}, {"quest_id": 3}]})";
    hearSpecial(tower);
    const StageMapSpotInfo& special = *map().mGetStageMapSpotInfo(StagePart::kSpecial, 5);
    EXPECT_EQ(special.progressLabel, "2");
    EXPECT_EQ(map().getRequiemTowerBattle(5)->bestFloor, 2);
    EXPECT_EQ(special.quests.front().questId, 3);
    EXPECT_EQ(special.quests.front().positionText, "3");
    EXPECT_EQ(special.quests.back().questCountText, "3");
    EXPECT_TRUE(special.quests.back().floorClearRewards.at(0).onlySupport);

    hearStory(tower);
    EXPECT_FALSE(map().mGetStageMapSpotInfo(1, 5)->isTowerBattle);
    EXPECT_TRUE(map().getStageMapQuestInfo(1, 5, 2)->isTowerBattle);
    EXPECT_THAT(map().getStageMapQuestInfo(1)->floorClearRewards, IsEmpty()) << "the story's is found first";
}

TEST_F(StageMap, TheRandomQuestIsTheLastSpecialStage)
{
    const auto hearRandom = [](const std::string& condition, const std::string& spot) {
        hear(&StageMapData::setHttpResponseRandom,
             R"({"remaining_lottery_times": -1, "stage_map": {"conditions": )" + condition +
                 R"(, "spots": )" + spot + "}}");
        return map().mGetStageMapSpotInfo(StagePart::kSpecial, 900);
    };
    const std::string window = R"({"stage_id": 900, "title": "くじ", "closing_limit": 5000000000})";
    StageMapData::sSetReloadRandomFlag(false);
    hearSpecial(R"({"stage_id": 7, "order": 99})");
    EXPECT_TRUE(StageMapData::sGetReloadRandomFlag()) << "its own answer may be a refusal this time";

    const StageMapSpotInfo* undrawn = hearRandom(window, "null");
    EXPECT_EQ(undrawn->status, StageStatus::kOpen);
    EXPECT_EQ(undrawn->remainingLotteryTimes, 0);
    EXPECT_TRUE(StageMapData::SMI_isQuestInfoAlreadyRead(undrawn->quests.at(0)));
    EXPECT_EQ(PersonalDatabase::getInstance()->userAction().randomQuestEndAt, 5000000000);

    EXPECT_EQ(hearRandom(window, R"({"quests": [{"quest_id": 1}, {"quest_id": 2}]})")->quests.at(0).questId,
              1);
    EXPECT_THAT(stagesOf(StagePart::kSpecial), ElementsAre(7, 900));
    EXPECT_FALSE(hearRandom("null", "null"));
    EXPECT_THAT(stagesOf(StagePart::kSpecial), ElementsAre(7));
}

TEST_F(StageMap, OneStageRenewsItselfAndItsWindowsInOrder)
{
    hearSpecial(R"({"stage_id": 7, "status": 11})", R"({"stage_id": 7}, {"stage_id": 9}, {"stage_id": 7})");
    hear(&StageMapData::setHttpResponseSingle, R"({"stage_map": {"spot": {"stage_id": 7, "status": 12},
        "conditions": [{"stage_id": 7, "kind": 1}, {"stage_id": 7, "kind": 2}, {"stage_id": 9, "kind": 3}]}})");
    EXPECT_EQ(map().mGetStageMapSpotInfo(StagePart::kSpecial, 7)->status, 12);
    EXPECT_EQ(map().getStageMapConditionInfo(7).at(1).kind, 2);
    EXPECT_EQ(map().getStageMapConditionInfo(9).at(0).kind, 0);
}

TEST_F(StageMap, WhatIsFetchedAheadCountsAsLoadedWithItsLastAnswer)
{
    const auto answer = JSON::parse(R"({"stage_map": {"spots": [)" + storyStage(11, 1, 0, 1, 11) + "]}}");
    Prefetch::keep(StageMapData::kStoryPath, answer->getRoot());
    EXPECT_FALSE(StageMapData::sGetReloadFlag(StagePart::kAnime5));
    EXPECT_TRUE(StageMapData::sGetReloadFlag(StagePart::kSpecial));
    EXPECT_EQ(map().getStatus(), StageMapData::kNotLoaded);

    Prefetch::keep(StageMapData::kTicketPath, {});
    EXPECT_EQ(map().getStatus(), StageMapData::kNotLoaded) << "it said nothing";
    Prefetch::keep(StageMapData::kTicketPath, JSON::parse("{}")->getRoot());
    EXPECT_EQ(map().getStatus(), StageMapData::kLoaded);
    EXPECT_FALSE(AnyPurposeQuestDatabase::isNew_clearedQuestList("1101"));
    EXPECT_TRUE(AnyPurposeQuestDatabase::isNew_clearedQuestList("1102"));
}

TEST_F(StageMap, AQuestsFileFillsTheRecordThatAllCopiesShare)
{
    const MemoryAssets file{{{"quest_000000000001.json", R"({"quest": {"title": "勝負", "step_count": 2,
        "limit_battle": {"3": {"label": "C", "walls_num": 3.0, "wall_types": [[1, 2], [1, 5], [4]]}},
        "extra_quest": {"rewards": [{"only_support": true}, {"only_suppport": true}]},
        "soul_poker": {"walls_num": 3.0, "wall_types": [[1, 1]], "soul_poker_total_chip_rewards": [{}],
            "soul_poker_chip_rewards": [{"chips": 5, "reward": [{"loop": true}, {"number": 4}]}],
            "soul_poker_constraints": [{"constraint_param": 1.5, "constraint_target_type": {"type_gang": true}}]}}})"}}};
    hearSpecial(R"({"stage_id": 6, "event_soul_poker": true, "quests": [{"quest_id": 1}]},
                   {"stage_id": 7, "quests": [{"quest_id": 2}]})");
    EXPECT_FALSE(map().SMI_readQuestInfosFromJSON(StagePart::kSpecial, 7)) << "no file";

    map().initializeSoulPokerInfo(StagePart::kSpecial, 6);
    const std::shared_ptr<StageMapSoulPokerInfo> poker = map().getStageMapQuestInfo(1)->soulPoker;
    for (int visit = 0; visit < 2; ++visit)
        ASSERT_TRUE(map().SMI_readQuestInfosFromJSON(StagePart::kSpecial, 6));
    ASSERT_EQ(poker->constraints.size(), 1u) << "it is read once";
    EXPECT_EQ(poker->constraints[0].param, 1.5f);
    EXPECT_TRUE(poker->constraints[0].target.types[CharacterGroups::Gang]);
    EXPECT_EQ(poker->wallsNum, 3);
    EXPECT_FALSE(poker->chipRewards.at(0).loop);
    EXPECT_EQ(poker->chipRewards[0].rewards.at(1).number, 4);

    const StageMapQuestInfo quest = *map().getStageMapQuestInfo(1);
    ASSERT_EQ(quest.limitBattleRanks.size(), 8u);
    EXPECT_EQ(quest.limitBattleRanks[2].wallsNum, 0);
    EXPECT_EQ(quest.limitBattleRanks[2].wallTypes, (std::map<int32_t, int32_t>{{0, 0}, {1, 2}}));
    EXPECT_FALSE(quest.extraQuestRewards.at(0).onlySupport);
    EXPECT_TRUE(quest.extraQuestRewards.at(1).onlySupport);
    EXPECT_EQ(map().convertRankInt2String(StagePart::kSpecial, 6, 3), "C");
    EXPECT_FALSE(map().convertRankInt2String(StagePart::kSpecial, 6, 9));

    poker->score = 40;
    map().updateSoulPokerBestScore(StagePart::kSpecial, 6);
    map().deleteSoulPokerInfo(StagePart::kSpecial, 6);
    EXPECT_EQ(map().getStageMapQuestInfo(1)->soulPokerBestScore, 40);
    EXPECT_FALSE(map().getStageMapQuestInfo(1)->soulPoker);
}

TEST_F(StageMap, TheNextPartIsAnnouncedWhenAllIsCleared)
{
    const std::string cleared = storyStage(10, 1, 0, 0, 11) + "," + storyStage(11, 1, 0, 1, 12) + "," +
                                storyStage(19, 1, 0, 1, 11, 2) + "," + storyStage(21, 2, 0, 1, 12) + ",";
    hearStory(cleared + storyStage(31, 3, 1, 1, 11));
    EXPECT_THAT(map().getPartStatusList(1), ElementsAre(0, 1, 0));
    hearStory(cleared + storyStage(31, 3, 1, 1, 12));
    EXPECT_THAT(map().getPartStatusList(1), ElementsAre(0, 1, 0, 2));

    EXPECT_TRUE(map().isAllQuestClear()) << "the prologue doesn't count";
    EXPECT_TRUE(map().hasNextPartQuest());
    EXPECT_TRUE(map().isAlreadyClearChapterFirstQuest());
    EXPECT_EQ(map().getChapterLastQuestId(), 1102);

    map().setDispDifficulty(kHardDifficulty);
    EXPECT_FALSE(map().isAllQuestClear());
    EXPECT_FALSE(map().hasNextPartQuest());
    map().setPartIndex(2);
    StageMapData::deleteData();
    EXPECT_EQ(map().getCurrentPartIndex(), 2) << "it was stored";
    EXPECT_EQ(map().getDispDifficulty(), kNormalDifficulty) << "that part has no other";
    EXPECT_EQ(map().getChapterLastQuestId(), -1);
}

TEST_F(StageMap, TheStoryIsShownWhereItWasLeftUnlessNothingIsThere)
{
    const std::string first = storyStage(11, 1, 0, 1, 12), second = first + "," + storyStage(21, 2, 0, 1, 12);
    const std::string third = second + "," + storyStage(31, 3, 1, 1, 12);
    const struct {
        const char* name;
        std::string stages;
        int part;
        kDifficulty difficulty;
    } cases[] = {
        {"as before", third + "," + storyStage(39, 3, 1, 1, 11, 2), 2, kHardDifficulty},
        {"only side maps for the moment", storyStage(41, 4, 0, 1, 11), 2, kHardDifficulty},
        {"the difficulty is withdrawn", third, 2, kNormalDifficulty},
        {"the server has gone back to a copy", second, 1, kNormalDifficulty},
        {"the player has begun anew", first, 0, kNormalDifficulty},
    };
    for (const auto& one : cases) {
        map().setPartIndex(2);
        map().setDispDifficulty(kHardDifficulty);
        hearStory(one.stages);
        EXPECT_EQ(map().getCurrentPartIndex(), one.part) << one.name;
        EXPECT_EQ(map().getDispDifficulty(), one.difficulty) << one.name;
    }
}

TEST_F(StageMap, ScenesAreSkippedOnlyWhileThePartIsCleared)
{
    AnyPurposeQuestDatabase::saveStageId(StagePart::kStory);
    map().setPartIndex(0);
    PersonalDatabase::getInstance()->setEnabledScenarioSkip(0, true);
    const std::string cleared = storyStage(11, 1, 0, 1, 12);
    hearStory(cleared);
    EXPECT_TRUE(StageMapData::getEnabledScenarioSkip());
    hearStory(cleared + "," + storyStage(12, 1, 0, 2, 11));
    EXPECT_FALSE(StageMapData::getEnabledScenarioSkip()) << "the part has grown, and its switch is gone";
}

TEST_F(StageMap, AQuestCostsByTheSmallerFactor)
{
    const struct {
        const char* name;
        int kind, minLevel;
        float ofQuest;
        int cost;
    } cases[] = {
        {"the stage's", 1, 0, 1, 5},       {"the quest's, in single precision", 1, 0, 0.1f, 1},
        {"rounded up", 1, 0, 0.41f, 5},    {"a window without a bonus", 0, 0, 1, 10},
        {"for higher ranks", 1, 8, 1, 10},
    };
    HeaderData::getData().initData({.level = 7});
    const int64_t end = gorvanBase::Clock::seconds() + 3600;
    for (const auto& one : cases) {
        hearSpecial("",
                    fill(R"({"stage_id": 7, "kind": %d, "min_level": %d, "stamina_reduce_coefficient": 0.5,
            "start_at": 1, "closing_limit": %d, "notice_start_at": 1, "notice_end_at": %d})",
                         {one.kind, one.minLevel, end, end}));
        EXPECT_EQ(
            QuestChoice::getStaminaCost({.stageId = 7, .staminaReduceCoefficient = one.ofQuest, .cost = 10}),
            one.cost)
            << one.name;
    }
}
