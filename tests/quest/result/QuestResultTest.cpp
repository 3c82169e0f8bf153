// There is no content here: every animation is missing, and the result must get through all the same.

#include "quest/result/DivergenceQuestResultLayer.h"

#include "game/core/handover/Lessons.h"
#include "game/ui/bar/HeaderData.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/map/StageMapData.h"
#include "quest/result/DropFrame.h"
#include "quest/result/ExpGauge.h"
#include "quest/result/UnitLevelUpPopup.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/units/Shown.h"

#include <gmock/gmock.h>

#include <map>

using namespace engine;
using Result = DivergenceQuestResultLayer;

namespace {

class QuestResult : public StageTest {
protected:
    QuestResult() { winQuest(); }

    void winQuest()
    {
        DungeonData::deleteData();
        DungeonData::forgetChoice();
        MapPlace::sSetLastContentId(11002);
        session().initZYNBattle();
        exits.clear();
    }

    void addMember(int64_t id, DungeonData::Change<int32_t> level)
    {
        session().getDeckData().units.push_back({.card = {.userCardId = id}});
        session().getResultData().units.push_back({.userCardId = id,
                                                   .level = level,
                                                   .exp = {10, 250},
                                                   .levelUpNeedExp = {100, 300},
                                                   .currentLevelStartExp = {0, 200}});
    }

    void show(bool isDebugMode = false)
    {
        const auto exit = [this](const char* name) { return [this, name] { exits += name; }; };
        scene->removeAllChildren();
        const Ref<Result> layer =
            Result::create({exit("story"), exit("stages"), exit("quests"), exit("friend"), {}, {}});
        layer->setDebugMode(isDebugMode);
        layer->setScene(scene);
        scene->addChild(layer);
        result = layer;
    }

    /// Taps as fast as fingers can, and a while longer than it takes.
    void tapThrough(const std::function<void()>& watch = [] {})
    {
        for (int taps = 0, more = 60; taps < 3000 && more > 0; ++taps, more -= !exits.empty()) {
            Hand::tap({160, 30});
            watch();
        }
    }

    static DungeonData& session() { return DungeonData::sharedData(); }

    PlayerFiles files;
    Weak<Result> result;
    std::string exits;
};

void withStranger(DungeonData& session)
{
    QuestSupportersData& offered = QuestSupportersData::sharedData();
    offered.setHttpResponse(JSON::parse(R"({"supporters": {"favorable_fellows": [
        {"user_id": 700001, "supporter_id": 700001, "friendly": false}]}})")
                                ->getRoot());
    session.setSupporterInfo(offered.getData().front());
}

} // namespace

TEST_F(QuestResult, TakesOneExitOnce)
{
    const struct {
        const char* name;
        void (*arrange)(DungeonData&);
        const char* exit;
    } kCases[] = {
        {"with a friend", [](DungeonData&) {}, "quests"},
        {"with a stranger", withStranger, "friend"},
        {"with a stranger in a tower",
         [](DungeonData& quest) {
             withStranger(quest);
             quest.setEventTowerBattle(true);
         },
         "quests"},
        {"a boss with a scene",
         [](DungeonData& quest) {
             withStranger(quest);
             DungeonData::setSelectedQuestScenarioID(3);
             quest.getQuestInfo().bossAfterEvent = true;
         },
         "story"},
        {"the last lesson in character battles",
         [](DungeonData& quest) {
             withStranger(quest);
             quest.setEventCharacterBattle(true);
             MapPlace::sSetLastContentId(30001);
         },
         "stages"},
        {"given up with a stranger",
         [](DungeonData& quest) {
             withStranger(quest);
             quest.getLastZYNBattle()->finished = false;
         },
         "quests"},
        {"a lesson given up",
         [](DungeonData& quest) {
             MapPlace::sSetLastContentId(80001);
             quest.getLastZYNBattle()->finished = false;
         },
         "stages"},
    };
    for (const auto& one : kCases) {
        SCOPED_TRACE(one.name);
        winQuest();
        one.arrange(session());
        StageMapData::sharedData().setStatus(StageMapData::kLoaded);
        show();
        tapThrough();
        EXPECT_EQ(exits, one.exit);
        EXPECT_EQ(StageMapData::sharedData().getStatus(), StageMapData::kNotLoaded);
    }
}

TEST_F(QuestResult, TheNextScreensHeaderShowsWhatThePlayerHasNow)
{
    HeaderData::getData().initData({.level = 3, .currentMoney = 100});
    QuestChoice::sSetUserInfo({.level = 4, .staminaRecoverySecond = 180, .currentMoney = 170});
    show();
    tapThrough([&] {
        EXPECT_EQ(HeaderData::getData().getMoney(), exits.empty() ? 100 : 170)
            << "the result counts up from it";
    });
    EXPECT_EQ(HeaderData::getData().getLevel(), 4);
}

TEST_F(QuestResult, ImpatienceMissesNoLevelAndNoNewUnit)
{
    addMember(1, {3, 4});
    addMember(2, {5, 5});
    addMember(3, {1, 3});
    session().getResultData().drops.resize(23, {.contentId = 1, .contentType = "LimitBreaker"});
    session().getResultData().cards = {{}, {.newCard = true}, {.autoCompositionTimes = 1}, {.newCard = true}};
    show();

    std::map<Node*, Ref<Node>> popups, cards;
    tapThrough([&] {
        engine::visit(scene, [&](Node* node) {
            if (as<UnitLevelUpPopup>(node)) popups[node] = node;
            if (as<NewUnitCard>(node)) cards[node] = node;
        });
    });
    EXPECT_EQ(popups.size(), 2u);
    EXPECT_EQ(cards.size(), 2u);
    EXPECT_EQ(exits, "quests");
}

TEST_F(QuestResult, AUnitThatReachesItsLastLevelHasAFullGauge)
{
    for (const bool isHasty : {false, true}) {
        winQuest();
        addMember(1, {38, 40});
        session().getResultData().units.back().currentLevelStartExp.after = 300; // there is no next one
        show();
        const ExpGauge* gauge = nullptr;
        bool isTold = false;
        for (int frame = 0; frame < 20 * 60 && !isTold; ++frame) {
            isHasty ? Hand::tap({160, 30}) : frames(1);
            engine::visit(scene, [&](Node* node) {
                if (const auto* found = as<ExpGauge>(node)) gauge = found;
                isTold |= as<UnitLevelUpPopup>(node) != nullptr;
            });
        }
        ASSERT_TRUE(isTold && gauge);
        EXPECT_EQ(gauge->percent(), 100) << isHasty;
    }
}

TEST_F(QuestResult, ATapRightAfterTheLastSkipLeadsOn)
{
    show();
    for (int taps = 0; taps < 200 && result->currentEvent() != Result::kEvent::Finish; ++taps) {
        Hand::tap({160, 30});
        frames(8);
    }
    ASSERT_EQ(result->currentEvent(), Result::kEvent::Finish);
    frames(8); // its button comes after a moment
    Hand::tap({160, 30});
    EXPECT_EQ(result->currentEvent(), Result::kEvent::End);
}

TEST_F(QuestResult, WithoutATapItGoesAsFarAsTheFinalScreen)
{
    addMember(1, {3, 3});
    session().getQuestInfo().questId = 1000103;
    show();
    frames(30 * 60);
    EXPECT_EQ(result->currentEvent(), Result::kEvent::End);
    EXPECT_EQ(exits, "");
    EXPECT_EQ(Lessons::QuestStageIndex::sCurrentTutorialStep, Lessons::QuestStageIndex::kMission);
}

TEST_F(QuestResult, TheMadeUpResultPlaysToItsEnd)
{
    DungeonData::deleteData();
    show(true);
    tapThrough();
    EXPECT_EQ(exits, "quests");
}

TEST_F(QuestResult, TheNextLimitBreakIsPromisedForTheUnitsOwnLastLevel)
{
    const struct {
        int32_t level;
        const char *bonus, *texts; // the first is what the unit says, and here it's silent
    } kCases[] = {
        {15, "enabled_support_skill", "|あとLv35でアビリティ|"},
        {30, "open_slot", "|あと20Lvで|"},
        {50, "open_slot", "|追加アビリティスロット解放可能ッ！|"},
    };
    for (const auto& one : kCases) {
        winQuest();
        addMember(1, {one.level - 1, one.level});
        QuestCardInfo& card = session().getDeckData().units.back().card;
        card.rarity = 400;
        card.maxLevel = 50;
        card.supportSkill.skillId = 4001001;
        card.limitBreakBonus = one.bonus;
        const auto popup = make<UnitLevelUpPopup>(GrowthUnits::setGrowthUnitsData(session()).front());
        EXPECT_THAT(textsIn(popup), testing::StartsWith(one.texts));
    }
}

TEST_F(QuestResult, TheDropsScrollAtTheEndOfTheFourthLineAndOfEachAfterIt)
{
    const Ref<DropFrame> drops = make<DropFrame>(session().getResultData());
    std::vector<int> scrolls;
    for (int slot = 0; slot < 30; ++slot) {
        if (!drops->needsScrollAction(slot)) continue;
        drops->scrollTo(slot, {});
        scrolls.push_back(slot);
    }
    EXPECT_EQ(scrolls, (std::vector{19, 24, 29}));
}

TEST_F(QuestResult, AGaugeThatHearsNonsenseFillsAllTheSame)
{
    int filled = 0;
    const Ref<Node> frame = node();
    ExpGauge::addTo(frame.get(), {"", {}, 1, 1}, 0)->fill(100'000, 50, count(filled));
    frames(101 * 60);
    EXPECT_EQ(filled, 1);
}

TEST(ExpGauge, ASpanOfNothingIsEmpty)
{
    EXPECT_EQ(ExpGauge::percentage(133, 100, 200), 33);
    EXPECT_EQ(ExpGauge::percentage(90, 100, 200), 0);
    EXPECT_EQ(ExpGauge::percentage(150, 100, 100), 0);
    EXPECT_EQ(ExpGauge::percentage(150, 100, 50), 0);
}
