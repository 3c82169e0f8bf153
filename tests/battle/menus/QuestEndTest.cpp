#include "battle/BattleScene.h"
#include "battle/menus/Requests.h"
#include "battle/store/BattleOverlays.h"
#include "game/core/loading/HttpLoadingLayer.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

/// The last enemy has fallen and the finish request is on its way; the test plays the server.
class QuestEnd : public BattleTest {
protected:
    QuestEnd()
    {
        BattleOverlays::get().result = [](engine::Layer&, const DungeonData::UserData& before,
                                          const QuestExits&) {
            levelsShown_.push_back(before.level);
            return engine::Node::create();
        };
        levelsShown_.clear();
        own("hero", {.cell = {10, 4}});
        enemy("ogre", {.hp = 1, .cell = {10, 10}});
        start();
        DungeonData::sharedData().getUserData().level = 3;
    }
    ~QuestEnd() override { BattleOverlays::get() = {}; }

    Requests& requests() const { return battle().requests; }
    void win()
    {
        launch("hero", "ogre");
        until([&] { return requests().isResultConnectionStarted(); });
    }
    void serverAnswers(const char* json)
    {
        requests().httpSuccessCallbackResult(JSON::parse(json)->getRoot());
    }

    static bool isLoadingShown()
    {
        for (engine::Node* node : BattleScene::thisInstance()->children())
            if (engine::as<HttpLoadingLayer>(node)) return true;
        return false;
    }

    static inline std::vector<int> levelsShown_; ///< the player's before the quest, for each result
};

} // namespace

TEST_F(QuestEnd, AnEarlyAnswerWaitsForTheEndOfTheEffect)
{
    win();
    ASSERT_FALSE(requests().isHandedOver());
    serverAnswers(R"({"user": {"level": 4}})");
    EXPECT_NE(battle().flow.getStep(), kStepQuestResult);
    until(kStepQuestResult);
    frames(10);
    EXPECT_EQ(levelsShown_, std::vector{3});
}

TEST_F(QuestEnd, TheResultWaitsForAnAnswerThatSaysSomething)
{
    win();
    EXPECT_FALSE(isLoadingShown());
    until([&] { return requests().isHandedOver(); });
    EXPECT_TRUE(isLoadingShown()); // nothing else moves now
    requests().httpSuccessCallbackResult({});
    serverAnswers(R"({"user": null})");
    frames(10);
    EXPECT_TRUE(levelsShown_.empty());

    serverAnswers(R"({"user": {"level": 4}})");
    frames(10);
    EXPECT_EQ(levelsShown_, std::vector{3});
    EXPECT_FALSE(isLoadingShown());
}

TEST_F(QuestEnd, WhoGivesUpNeedsNoNumbers)
{
    battle().flow.closeBattleScene();
    serverAnswers("{}");
    until(kStepQuestResult);
}

TEST_F(QuestEnd, AfterAnEarlyRefusalNothingIsWaitedFor)
{
    win();
    requests().finishRefused(0);
    until([&] { return requests().isHandedOver(); });
    EXPECT_FALSE(isLoadingShown());
}

TEST_F(QuestEnd, ALessonThatIsGivenUpDoesntGoOnInTheNextQuest)
{
    globals().sTutorialMode = kTutorialBackAttack;
    battle().flow.closeBattleScene();
    EXPECT_EQ(globals().sTutorialMode, kNoTutorial);
}
