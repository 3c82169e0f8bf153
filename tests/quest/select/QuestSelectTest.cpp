#include "quest/map/QuestChoice.h"
#include "quest/select/QuestDropPanel.h"
#include "quest/select/QuestEntry.h"
#include "quest/select/QuestFollowUp.h"
#include "quest/select/QuestRows.h"
#include "quest/select/QuestStageIndexLayer.h"
#include "tests/units/Shown.h"

#include <gmock/gmock.h>

using namespace QuestFollowUp;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(QuestEntry, TheFirstModeOfAQuestChoosesItsPage)
{
    struct Case {
        StageMapQuestInfo quest;
        bool hasScoringFile;
        const char* screen;
    };
    const Case cases[] = {
        {{}, true, "QuestSupporterSelectScene"},
        {{.eventLimitBattle = true}, true, "QuestScoringStageScene"},
        {{.eventLimitBattle = true, .eventGimmick = true}, false, "QuestSupporterSelectScene"},
        {{.colorRegulationIds = {1}}, true, "QuestRoundSkillStageScene"},
        {{.colorRegulationIds = {1}}, false, "QuestSupporterSelectScene"},
        {{.eventGimmick = true, .isTowerBattle = true}, false, "QuestGimmickStageScene"},
        {{.extraQuest = true, .continueLimitEnabled = true}, false, "ExtraQuestStageScene"},
        {{.eventSoulPoker = true, .continueLimitEnabled = true}, false, "QuestContinueLimitStageScene"},
    };
    for (const Case& one : cases)
        EXPECT_EQ(QuestEntry::nextScreen(one.quest, one.hasScoringFile), one.screen) << &one - cases;
}

TEST(QuestFollowUp, AConditionIsToldOnceWhenItIsMet)
{
    DungeonData::QuestRewardsData rewards;
    auto& conditions = rewards.missions.emplace_back(DungeonData::QuestMissionRewardInfo{.id = 1}).conditions;
    conditions = {
        {.id = 1, .status = 10}, {.id = 2, .status = 11}, {.id = 3, .status = 20}, {.id = 4, .status = 10}};
    QuestChoice::sInitQuestRewardConditions(rewards.missions);
    conditions[0].status = conditions[1].status = 20;

    rewards.timeAttack = true;
    EXPECT_THAT(takeMetConditions(rewards), IsEmpty());
    rewards.timeAttack = false;
    EXPECT_THAT(takeMetConditions(rewards), ElementsAre(1, 2));
    EXPECT_THAT(takeMetConditions(rewards), IsEmpty());
}

TEST(QuestFollowUp, OnlyATargetThatWasMissingIsRevealed)
{
    StageMapSpotInfo spot{.quests = {{.extraQuest = true}, {}, {}, {}}};
    spot.quests[1].dropTarget.dropped = true;
    QuestEntry::noteProgress(spot);
    spot.quests[0].dropTarget.dropped = spot.quests[2].dropTarget.dropped = true;
    EXPECT_EQ(takeNewDropTarget(spot), 2);
    EXPECT_EQ(takeNewDropTarget(spot), std::nullopt);

    spot.quests[3].dropTarget.dropped = true;
    QuestChoice::sInitDropTarget();
    EXPECT_EQ(takeNewDropTarget(spot), std::nullopt) << "the player comes from the map";
}

TEST(QuestFollowUp, ATargetIsRevealedAlsoWhenTheClearHasAddedAQuest)
{
    StageMapSpotInfo spot{.quests = {{}, {}, {}}};
    spot.quests[2].dropTarget.dropped = true;
    QuestEntry::noteProgress(spot);
    spot.quests[1].dropTarget.dropped = true;
    spot.quests.insert(spot.quests.begin(), StageMapQuestInfo());
    EXPECT_EQ(takeNewDropTarget(spot), 2);
    EXPECT_EQ(takeNewDropTarget(spot), std::nullopt);
}

TEST(QuestFollowUp, HooksAreTakenInTheirOrderButTheAdviceFirst)
{
    Hooks hooks = {{"open_next_quest", "7"},
                   {"complete_stage"},
                   {"halvorth_advice", "がんばれ"},
                   {"ultimate_clear"},
                   {"complete_stage"}};
    EXPECT_EQ(takeAdvice(hooks), "がんばれ");
    EXPECT_EQ(takeFirstHook(hooks)->argument, "7");
    EXPECT_EQ(takeFirstHook(hooks)->command, "complete_stage");
    EXPECT_THAT(hooks, IsEmpty());
}

TEST(QuestFollowUp, TheNextStageHasTheNextHigherOrder)
{
    const StageMapChapterInfo chapter{.spots = {{.order = 30}, {.order = 10}, {.order = 20}, {.order = 0}}};
    EXPECT_EQ(mGetNextSpotInfo(chapter, chapter.spots[1]), &chapter.spots[2]);
    EXPECT_EQ(mGetNextSpotInfo(chapter, chapter.spots[0]), nullptr);
    EXPECT_EQ(mGetNextSpotInfo(chapter, chapter.spots[3]), nullptr);
}

TEST(QuestList, LockedQuestsAreListedOnlyInTowersAndCharacterBattles)
{
    EXPECT_FALSE(QuestRows::isListed({}, {.locked = true}));
    EXPECT_TRUE(QuestRows::isListed({}, {.locked = true, .isTowerBattle = true}));
    EXPECT_TRUE(QuestRows::isListed({.chapterId = 4}, {.extraQuest = true}));
    EXPECT_FALSE(QuestRows::isListed({.chapterId = 5}, {.extraQuest = true}));
}

TEST(QuestList, TouchesUnderTheBarsDoNotCount)
{
    constexpr auto counts = QuestStageIndexLayer::isEnableArea;
    EXPECT_TRUE(counts(10, 80) && counts(10, 395) && counts(4, 240) && counts(1, 0));
    EXPECT_FALSE(counts(10, 79.9f) || counts(10, 395.1f) || counts(4, 240.1f));
}

TEST(QuestList, AQuickLevelSwipeOverThePictureStepsToAnotherStage)
{
    constexpr auto step = QuestStageIndexLayer::mSlideGesture;
    EXPECT_EQ(step({87, 402.5f}, {100, 400}), 1);
    EXPECT_EQ(step({113, 400}, {100, 400}), -1);
    EXPECT_EQ(step({112, 400}, {100, 400}), 0);
    EXPECT_EQ(step({130, 403}, {100, 400}), 0);
    EXPECT_EQ(step({130, 299}, {100, 300}), 0);
}

TEST(QuestDropPanel, QuestsPastTheFifthShareItsPlace)
{
    EXPECT_EQ(QuestDropPanel::mGetDropItemPosition(3, 3), engine::Point(-2, 35));
    EXPECT_EQ(QuestDropPanel::mGetDropItemPosition(6, 6), engine::Point(0, 45));
}

TEST(QuestDropPanel, ANewTargetStaysCoveredUntilItIsRevealed)
{
    const Pictures pictures(
        {"qst_complete_item_unknown_item.png", "item_limitbreak_01.png", "item_limitbreak_02.png"});
    StageMapSpotInfo spot{.quests = {{}, {}}};
    for (int id = 2; StageMapQuestInfo & quest : spot.quests) {
        quest.dropTarget.contentType = "LimitBreaker";
        quest.dropTarget.contentId = id--;
    }
    spot.quests[1].dropTarget.dropped = true;
    QuestEntry::noteProgress(spot);
    spot.quests[0].dropTarget.dropped = true;

    const auto panel = QuestDropPanel::create(spot, {});
    panel->mCallFuncUserDataDropItem("play_se");
    EXPECT_EQ(pictures.in(panel), "item_limitbreak_01.png qst_complete_item_unknown_item.png ");
    panel->mCallFuncUserDataDropItem("change_icon_pict");
    EXPECT_EQ(pictures.in(panel), "item_limitbreak_01.png item_limitbreak_02.png ");
}
