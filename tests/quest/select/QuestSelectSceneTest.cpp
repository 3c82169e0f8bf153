#include "quest/select/QuestSelectScene.h"

#include "battle/store/DungeonData.h"
#include "engine/input/back_key.h"
#include "framework/core/time/Clock.h"
#include "game/core/config/DateLineData.h"
#include "game/core/handover/Lessons.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapData.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"
#include "tests/game/ui/PlayerFiles.h"

using namespace engine;

namespace {

class Map : public gorvanBase::GXScene<Map> {};
class Road : public gorvanBase::GXScene<Road> {};
class GiftBox : public gorvanBase::GXScene<GiftBox> {};
const RegisteredScreen<Map> map("StageListScene");
const RegisteredScreen<GiftBox> giftBox("PresentScene");
const RegisteredScreen<Road> road("QuestTowerBattleScene");

constexpr int kStage = 7;

/// The player comes back to a special stage. All is loaded, so the screen asks for nothing.
class QuestSelect : public StageTest {
protected:
    QuestSelect()
    {
        StageMapData::deleteData();
        StageMapData::sharedData().setStatus(StageMapData::kLoaded);
        for (const int part : {StagePart::kSpecial, StagePart::kStory})
            StageMapData::sSetReloadFlag(false, part);
        QuestSupportersData::sharedData().setStatus(QuestSupportersData::kLoaded);
        HeaderData::getData().initData({});
        MapPlace::sSetLastPartId(StagePart::kSpecial);
        MapPlace::sSetLastContentId(kStage);
        QuestChoice::sIsFromSupporter = true;
        QuestChoice::sLastReturnStamp = gorvanBase::Clock::seconds();
        DungeonData::deleteData();
        DungeonData::forgetChoice();
    }

    void open(const std::string& stage, int frameCount = 90)
    {
        StageMapData::sharedData().setHttpResponseSpecial(
            JSON::parse(fill(R"({"stage_map": {"spots": [{"stage_id": 7, "status": 11, %s}]}})", {stage}))
                ->getRoot());
        ScreenRegister::open("QuestSelectScene");
        frames(frameCount);
    }
    static Node* dialog() { return QuestSelectScene::thisInstance()->child(KemoDialog::kPlace); }
    void closeDialog()
    {
        pressBackKey();
        frames(60);
    }

private:
    PlayerFiles files_;
};

} // namespace

TEST_F(QuestSelect, AFloorsRewardIsReadBeforeTheClearedTowerIsLeft)
{
    QuestChoice::sSetTowerBattleChallenge({.contentId = 1, .text = "ダイヤ"}, kStage);
    DungeonData::sharedData().getResultData().hookCommands = {{"complete_stage"}};
    open(R"("deck_type": 2)");
    ASSERT_EQ(ScreenRegister::runningName(), "QuestSelectScene");
    ASSERT_TRUE(dialog());
    closeDialog();
    EXPECT_EQ(ScreenRegister::runningName(), "StageListScene");
}

TEST_F(QuestSelect, ANewDaysMessageStandsAlone)
{
    DateLineData::sharedData().initialize();
    gorvanBase::Clock::setOffset(24 * 3600 * 1000);
    QuestChoice::sSetTowerBattleChallenge({.contentId = 1, .text = "ダイヤ"}, kStage);
    open(R"("deck_type": 2)");
    EXPECT_TRUE(dialog());
    EXPECT_TRUE(QuestChoice::sTowerBattleChallenge); // not told below it
    gorvanBase::Clock::setOffset(0);
}

TEST_F(QuestSelect, NobodyLeavesBeforeHearingWhatTheQuestHasBrought)
{
    QuestChoice::sSetTowerBattleChallenge({.contentId = 1, .text = "ダイヤ"}, kStage);
    open(R"("deck_type": 2)", 1);
    for (int i = 0; i < 40; ++i) {
        ASSERT_EQ(ScreenRegister::runningName(), "QuestSelectScene");
        if (dialog()) return;
        pressBackKey();
        frames(1);
    }
    FAIL() << "nothing was told";
}

TEST_F(QuestSelect, TheLastWordOnLimitBattlesComesBeforeTheNews)
{
    QuestChoice::sIsLimitBattleTutorial = true;
    QuestChoice::sSetTowerBattleChallenge({.contentId = 1, .text = "ダイヤ"}, kStage);
    open(R"("deck_type": 2)");
    EXPECT_FALSE(dialog());
    Hand::tap({160, 240});
    frames(60);
    EXPECT_TRUE(dialog());
    EXPECT_FALSE(QuestChoice::sIsLimitBattleTutorial) << "once is enough";
}

TEST_F(QuestSelect, OnlyTheStorysNewsAreLeftForItsMap)
{
    for (const int part : {StagePart::kAnime4, StagePart::kStory}) {
        MapPlace::sSetLastPartId(part);
        DungeonData::sharedData().getResultData().hookCommands = {{"open_next_stage", "8"}};
        open(R"("title": "another part's")", 1);
        EXPECT_EQ(StageListState::hasHookCommand("open_next_stage"), part == StagePart::kStory) << part;
    }
}

TEST_F(QuestSelect, AStageThatIsGoneLeadsBackToTheMap)
{
    MapPlace::sSetLastContentId(kStage + 1);
    for (const int part : {StagePart::kSpecial, StagePart::kStory}) {
        MapPlace::sSetLastPartId(part);
        open(R"("title": "another")");
        EXPECT_EQ(ScreenRegister::runningName(), "StageListScene") << part;
    }
}

TEST_F(QuestSelect, TheRoadIsEnteredAtOnceAndForgetsTheLastQuestsTip)
{
    const MemoryAssets file{{{"quest_000000000001.json", R"({"quest": {"title": "道", "step_count": 1}})"}}};
    QuestChoice::sFixedTipsId = 9;
    open(R"("deck_type": 4, "quests": [{"quest_id": 1}])");
    EXPECT_EQ(ScreenRegister::runningName(), "QuestTowerBattleScene");
    EXPECT_EQ(QuestChoice::sFixedTipsId, 0);
}

TEST_F(QuestSelect, AfterALookIntoTheGiftBoxTheRestIsTold)
{
    const MemoryAssets file{{{"quest_000000000001.json", R"({"quest": {"title": "沼", "step_count": 1}})"}}};
    paintPictures({"cmn_btn_yes.png", "cmn_btn_no.png"});
    QuestChoice::sInitDropTarget();
    QuestChoice::sSetDropTarget(0, false);
    DungeonData::ResultData& result = DungeonData::sharedData().getResultData();
    result.completeReward.contentId = 1;
    result.completeReward.name = "ダイヤ";
    result.completeReward.presentBox = true;
    result.hookCommands = {{"complete_stage"}};

    open(R"("complete_reward": {"content_type": "GiftItem::FreeDiamond"},
            "quests": [{"quest_id": 1, "target_droped": true}])");
    QuestChoice::sIsFromSupporter = true; // the next list won't ask for the player's numbers either
    frames(240);                          // the target is revealed, and the treasure with it
    Hand::tap({160, 240});
    frames(60);
    Hand::tap({215, 205}); // yes, into the gift box
    frames(90);
    ASSERT_EQ(ScreenRegister::runningName(), "PresentScene");
    GiftBox::popScene();
    frames(90);
    EXPECT_EQ(ScreenRegister::runningName(), "StageListScene") << "the stage is complete";
}

TEST_F(QuestSelect, WhoClosesADropWithTheBackKeyIsToldTheRest)
{
    const MemoryAssets file{{{"quest_000000000001.json", R"({"quest": {"title": "沼", "step_count": 1}})"}}};
    QuestChoice::sInitDropTarget();
    QuestChoice::sSetDropTarget(0, false);
    DungeonData::sharedData().getResultData().hookCommands = {{"complete_stage"}};
    open(R"("quests": [{"quest_id": 1, "target_droped": true}])", 240);
    ASSERT_EQ(ScreenRegister::runningName(), "QuestSelectScene");
    closeDialog();
    EXPECT_EQ(ScreenRegister::runningName(), "StageListScene");
}

TEST_F(QuestSelect, AStageIsOpenAlsoOutsideItsCheapHours)
{
    const auto isClosed = [](const char* visible, int kind) {
        const auto answer = JSON::parse(fill(R"({"stage_map": {"spots": [{"stage_id": 7, "visible": %s}],
            "conditions": [{"stage_id": 7, "start_at": 1, "closing_limit": 2, "kind": %d}]}})",
                                             {visible, kind}));
        StageMapData& map = StageMapData::sharedData();
        map.setHttpResponseSpecial(answer->getRoot());
        return QuestFollowUp::mIsCurrentStageExpired(*map.mGetStageMapSpotInfo(StagePart::kSpecial, kStage));
    };
    EXPECT_FALSE(isClosed("true", 1));
    EXPECT_TRUE(isClosed("false", 1)) << "it was only open for that hour";
    EXPECT_TRUE(isClosed("true", 0));
}

/// The victory was thrown away before its answer came. The other ranks would stay barred.
TEST_F(QuestSelect, TheLessonOnCharacterBattlesGoesOnThoughItsResultWasNeverSeen)
{
    using Lesson = Lessons::QuestStageIndex;
    const MemoryAssets file{{{"quest_000003000101.json", R"({"quest": {"title": "E"}})"}}};
    Lesson::sCurrentTutorialStep = Lesson::kPointAtCharacterBattle;
    open(R"("quests": [{"quest_id": 3000101, "cleared": true}])");
    EXPECT_EQ(Lesson::sCurrentTutorialStep, Lesson::kOwnTeam) << "the next rank has been told of";
    Lessons::forget();
}
