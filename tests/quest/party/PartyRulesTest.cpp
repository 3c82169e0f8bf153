#include "quest/party/QuestSupporterSelectScene.h"
#include "quest/party/StartRules.h"
#include "quest/party/SupporterDetail.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(StartRules, TheBossSceneGoesBeforeTheOpening)
{
    DungeonData::QuestInfo quest;
    quest.scenarioId = 7;
    quest.scenarioCategory = 1;
    quest.bossAfterEvent = true;
    EXPECT_EQ(StartRules::sceneBefore(quest), "");
    quest.openingEvent = true;
    EXPECT_EQ(StartRules::sceneBefore(quest), "quest_7_op");
    quest.bossBeforeEvent = true;
    EXPECT_EQ(StartRules::sceneBefore(quest), "quest_7_boss");
    quest.scenarioCategory = 0;
    EXPECT_EQ(StartRules::sceneBefore(quest), "");
}

TEST(SupporterScreen, BackLeadsToTheModesPage)
{
    const auto before = [](bool StageMapQuestInfo::*mode, bool hasScoringFile) {
        StageMapQuestInfo quest;
        quest.*mode = true;
        return QuestSupporterSelectScene::screenBefore(quest, hasScoringFile);
    };
    EXPECT_EQ(before(&StageMapQuestInfo::eventLimitBattle, true), "QuestScoringStageScene");
    EXPECT_EQ(before(&StageMapQuestInfo::eventLimitBattle, false), "QuestSelectScene");
    EXPECT_EQ(before(&StageMapQuestInfo::isTowerBattle, false), "QuestTowerBattleScene");
    EXPECT_EQ(before(&StageMapQuestInfo::extraQuest, true), "QuestSelectScene");
}

TEST(SupporterScreen, AFriendshipWithNoWayToGoIsFull)
{
    const auto percent = [](int least, int done, int next) {
        Friendship supporter;
        supporter.fellowMinQuestCount = least;
        supporter.toFellowQuestCount = done;
        supporter.fellowRankupQuestCount = next;
        return supporter.rankUpPercent();
    };
    EXPECT_EQ(percent(10, 15, 30), 25);
    EXPECT_EQ(percent(10, 15, 0), 100);
    EXPECT_EQ(percent(10, 10, 10), 100);
}

TEST(SupporterDetail, AsksWithTheAttachedUnitsAndKeepsThemUnlessTheyAreReloaded)
{
    const PlayerFiles files;
    SupporterInfo supporter;
    supporter.nickname = "こまち";
    supporter.card.supportSkill.skillId = 5;
    supporter.supportSkillIds = {5, 0, 6};
    supporter.attachedUserCardIds = {0, 9};

    RequestFront::Body body = SupporterDetail::requestBody(supporter, std::nullopt);
    EXPECT_EQ(*body["supporter_attachment_skill_ids"].serialize(), "[null,6]");
    EXPECT_EQ(*body["supporter_attachment_user_card_ids"].serialize(), "[null,9]");
    EXPECT_FALSE(body.contains("supporter_deck_id"));
    EXPECT_FALSE(body.contains("quest_id"));

    const std::string user = R"("attachment_user_card_ids": [8], "attachment_support_skill_ids": [7],
        "attachment_slot_special_flags": [true], "card": {"user_card_id": 1, "card_id": 1, "level": 3}})";
    SupporterDetail::update(supporter, JSON::parse("{" + user)->getRoot());
    EXPECT_EQ(supporter.nickname, "こまち");
    EXPECT_EQ(supporter.card.level, 3);
    EXPECT_THAT(supporter.supportSkillIds, ElementsAre(7));
    EXPECT_THAT(supporter.attachmentSlotSpecialFlags, ElementsAre(true));
    EXPECT_THAT(supporter.attachedUserCardIds, ElementsAre(0, 9));
    SupporterDetail::update(supporter, JSON::parse(R"({"is_reload_card": true,)" + user)->getRoot());
    EXPECT_THAT(supporter.attachedUserCardIds, ElementsAre(8));
}
