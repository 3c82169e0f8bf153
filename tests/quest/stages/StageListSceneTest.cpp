#include "quest/stages/StageListScene.h"

#include "battle/store/DungeonData.h"
#include "engine/input/back_key.h"
#include "engine/ui/menu.h"
#include "framework/ui/CXScrollView.h"
#include "game/core/handover/Lessons.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestBackground.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapData.h"
#include "quest/stages/AdvicePanel.h"
#include "quest/stages/GlimrockAdventureClearLayer.h"
#include "quest/stages/GlimrockAdventureStageIndexLayer.h"
#include "quest/stages/QuestStageListViewLayer.h"
#include "tests/engine/stage.h"
#include "tests/game/core/Requests.h"
#include "tests/game/ui/PlayerFiles.h"

using namespace engine;

namespace {

/// Two stages of the first chapter. All is loaded, so the screen asks for nothing.
void loadStages(int statusOfLast)
{
    StageMapData::deleteData();
    StageMapData& map = StageMapData::sharedData();
    map.setHttpResponseBulkCopy(JSON::parse(fill(R"({"stage_map": {"spots": [
        {"stage_id": 1, "chapter_id": 1, "difficulty_level": 1, "subsection_id": 1, "status": 12},
        {"stage_id": 2, "chapter_id": 1, "difficulty_level": 1, "subsection_id": 2, "status": %d}]}})",
                                                 {statusOfLast}))
                                    ->getRoot());
    map.setStatus(StageMapData::kLoaded);
    for (const int part : {StagePart::kStory, StagePart::kSpecial})
        StageMapData::sSetReloadFlag(false, part);
    StageMapData::sSetReloadRandomFlag(false);
    PersonalDatabase::getInstance()->update(&UserAction::randomQuestEndAt, INT64_MAX);
    QuestSupportersData::sharedData().setStatus(QuestSupportersData::kLoaded);
    HeaderData::getData().initData({});
}

template <class T>
T* find()
{
    T* found = nullptr;
    engine::visit(StageListScene::thisInstance(), [&](Node* node) { found = found ? found : as<T>(node); });
    return found;
}

/// There are no pictures, and no animations to wait for.
class StageList : public StageTest {
protected:
    StageList() { loadStages(StageStatus::kOpen); }

    void open()
    {
        director.replace(StageListScene::scene());
        frames(1);
    }
    static bool mapTakesTouches() { return find<gorvanApp::ui::CXScrollView>()->isTouchable(); }

private:
    PlayerFiles files_;
};

/// The last stage is cleared, and the server won't tell what that has earned.
class ClearedChapter : public Requests {
protected:
    ClearedChapter()
    {
        Installation::setAnswers([](const server::HttpRequest&) {
            return server::HttpResponse{.body = R"({"errors": {"code": 9}})"};
        });
        loadStages(StageStatus::kCleared);
    }

private:
    PlayerFiles files_;
};

} // namespace

TEST_F(StageList, OpensWithAPartThatThePlayerMayEnter)
{
    const struct {
        const char* name;
        int stored;
        bool isLearning;
        int shown, chapter;
    } cases[] = {
        {"nothing stored", 0, false, StagePart::kStory, 1},
        {"in the first stage", StagePart::kSpecial, true, StagePart::kStory, 1},
        {"the last ticket is used up", StagePart::kTicket, false, StagePart::kSpecial, 1},
        {"a chapter's cleared stages", 2, false, 2, 2},
    };
    StageListState::sSetSenarioPartId(1);
    for (const auto& one : cases) {
        HeaderData::getData().initData({.tuteeTutorialQuest = one.isLearning});
        MapPlace::sSetLastPartId(one.stored);
        open();
        EXPECT_EQ(MapPlace::sGetLastPartId(), one.shown) << one.name;
        EXPECT_EQ(StageListState::sGetSenarioPartId(), one.chapter) << one.name;
    }
}

TEST_F(StageList, TheNextScreenTurnsFromTheGroundOfTheMap)
{
    BackgroundLayer::create("home.png");
    open();
    EXPECT_EQ(BackgroundLayer::create(QuestBackground::kNormal)->children().size(), 1u);
}

/// Their results lead to the map at once. All others have been told by the list of quests.
TEST_F(StageList, OnlyALessonsOwnStageStillTellsWhatItsQuestHasBrought)
{
    constexpr int kDojo = 30001, kPractice = 80001, kOther = 1;
    struct Case {
        int played, chosen;
        size_t news;
    };
    open();
    for (const Case& one : {Case{kDojo, kDojo, 1},
                            {kPractice, kPractice, 1},
                            {kDojo, kPractice, 0},
                            {kDojo, kOther, 0},
                            {kOther, kOther, 0}}) {
        DungeonData& last = DungeonData::sharedData();
        last.getQuestInfo().stageId = one.played;
        last.getResultData().hookCommands = {{"open_next_quest", "8"}};
        StageListScene::thisInstance()->gotoQuestSelectScene(one.chosen);
        EXPECT_EQ(DungeonData::sharedData().getResultData().hookCommands.size(), one.news)
            << one.played << " " << one.chosen;
    }
}

TEST_F(StageList, TheNextStageOpensBeforeTheHelpAndGivesTheMapBack)
{
    StageListState::sHookCommands = {"open_next_stage"};
    StageListState::sShowsAbilityHelp = true;
    open();
    EXPECT_FALSE(mapTakesTouches());
    EXPECT_FALSE(find<HelpImageLayer>());

    frames(60);
    EXPECT_TRUE(StageListState::sHookCommands.empty());
    ASSERT_TRUE(find<HelpImageLayer>());
    find<HelpImageLayer>()->removeHelpLayer();
    frames(60);
    EXPECT_TRUE(mapTakesTouches());
}

TEST_F(StageList, InTheLaterPartsFootprintsLeadToAStageThatOpens)
{
    const MemoryAssets walks(MemoryAssets::Files{
        {"qst03_map_walk.json", R"({"data": [[{"x": 5, "y": 7, "rot": 30, "anim": "step"}]]})"}});
    StageMapData& map = StageMapData::sharedData();
    map.setHttpResponseBulkCopy(JSON::parse(R"({"stage_map": {"spots": [
        {"stage_id": 1, "chapter_id": 3, "section_id": 1, "difficulty_level": 1, "subsection_id": 1, "status": 12},
        {"stage_id": 2, "chapter_id": 3, "section_id": 1, "difficulty_level": 1, "subsection_id": 2, "status": 11}
        ]}})")
                                    ->getRoot());
    map.setPartIndex(2);
    StageListState::sHookCommands = {"open_next_stage"};
    open();
    const auto count = [](auto holds) {
        int found = 0;
        engine::visit(find<GlimrockAdventureStageIndexLayer>(), [&](Node* node) { found += holds(*node); });
        return found;
    };
    const auto isFootprint = [](const Node& node) {
        return node.rotation() == 30 && node.position() == Point{145, 107};
    };
    const auto isClosed = [](const Node& node) {
        return node.tag() == GlimrockAdventureChapterUIBase::kClosedPlateTag;
    };
    EXPECT_EQ(count(isFootprint), 1);
    EXPECT_EQ(count(isClosed), 1);
    frames(60);
    EXPECT_EQ(count(isClosed), 0);
    EXPECT_TRUE(mapTakesTouches());
}

TEST_F(StageList, TheLessonThatLeadsHomeWaitsForTheAdviceAndTheNextStage)
{
    Lessons::QuestStageIndex::sCurrentTutorialStep = Lessons::QuestStageIndex::kMission;
    open();
    director.replace(Scene::create()); // who leaves before it's due meets it at the next visit
    frames(1);

    StageListState::sZNFAdvice = "うしろを ねらえ";
    StageListState::sHookCommands = {"open_next_stage"};
    open();
    frames(170); // it looks again after each second
    Menu* anywhere = nullptr;
    for (Node* part : find<AdvicePanel>()->children())
        if (Menu* menu = as<Menu>(part)) anywhere = menu;
    ASSERT_TRUE(anywhere && anywhere->isTouchable());
    EXPECT_FALSE(find<GlimrockAdventureStageIndexLayer>()->isVisible()) << "the stage would be open already";
    as<MenuItem>(anywhere->children()[0])->activate();

    frames(20);
    EXPECT_FALSE(find<AdvicePanel>());
    EXPECT_TRUE(find<GlimrockAdventureStageIndexLayer>()->isVisible());
    EXPECT_EQ(Lessons::Home::sCurrentTutorialStep, Lessons::Home::kNone) << "the stage is opening";

    frames(60);
    EXPECT_FALSE(mapTakesTouches());
    EXPECT_TRUE(MainFrame::footer(StageListScene::thisInstance())->isTouchable());
    EXPECT_EQ(std::exchange(Lessons::Home::sCurrentTutorialStep, Lessons::Home::kNone),
              Lessons::Home::kMission);
}

TEST_F(ClearedChapter, APartThatIsClosedDoesNotBarTheWayToTheStory)
{
    StageMapData::sSetReloadFlag(true, StagePart::kSpecial);
    MapPlace::sSetLastPartId(StagePart::kSpecial);
    Director::get().replace(StageListScene::scene());
    ASSERT_TRUE(until([this] { return !notices.empty(); }));
    notices[0]->answer(0);
    EXPECT_TRUE(until([] { return MapPlace::sGetLastPartId() == StagePart::kStory; }));
}

TEST_F(ClearedChapter, OpensTheNextOneEvenWithoutItsRewards)
{
    MapPlace::sSetLastPartId(StagePart::kStory);
    StageListState::sHookCommands = {"complete_stage"};
    Director::get().replace(StageListScene::scene());
    ASSERT_TRUE(until([this] { return !notices.empty(); }));
    notices[0]->answer(0);
    ASSERT_TRUE(until([] { return find<GlimrockAdventureClearLayer>(); }));

    pressBackKey();
    Director::get().step();
    EXPECT_FALSE(find<GlimrockAdventureClearLayer>());
    EXPECT_EQ(ScreenRegister::runningName(), "StageListScene");
}

TEST_F(ClearedChapter, IsListedThoughTheLotteryIsRefused)
{
    StageMapData::sSetReloadRandomFlag(true);
    MapPlace::sSetLastPartId(StagePart::kScenario1);
    Director::get().replace(StageListScene::scene());
    EXPECT_TRUE(until([] { return find<QuestStageListViewLayer>(); }));
    EXPECT_TRUE(notices.empty());
}
