#include "tests/battle/BattleTest.h"

#include "battle/flow/Flow.h"
#include "battle/menus/DropsView.h"
#include "battle/menus/Menus.h"
#include "battle/menus/Requests.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/BattleGlobals.h"
#include "battle/view/Dialogue.h"
#include "battle/view/OrderBar.h"
#include "battle/view/Stage.h"
#include "engine/input/back_key.h"
#include "engine/text/label.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/text/fill.h"
#include "tests/engine/hand.h"

using namespace Zyn;

namespace {

class MenusTest : public BattleTest {
protected:
    void duel(int64_t enemyHp = 1000)
    {
        own("hero",
            {.cell = {10, 4},
             .more = R"({"recover_hit_point_amount": 30, "life_point": 3, "current_life_point": 3})"});
        enemy("ogre", {.hp = enemyHp, .cell = {10, 14}});
    }
    void press(MenuButton button) { battle().menus.mMenuCallback(button); }
    void lose()
    {
        // Without the offer of a continue no server is needed.
        DungeonData::sharedData().setContinueLimiteEnabled(true);
        hurt("hero", 5000, "ogre");
        pass("hero");
        until(kStepLoseMenu);
    }
    void openWindowOfHero()
    {
        battle().menus.infoTarget = {0, unit("hero").mUnitData, &unit("hero")};
        battle().flow.changeStep(kStepInfoWindow);
    }
};

TEST_F(MenusTest, OptionsGoRoundAndAreSavedAtOnce)
{
    duel();
    start();
    battle().menus.mShowMenu();
    press(MenuButton::ShowOptions);
    PersonalDatabase& saved = *PersonalDatabase::getInstance();

    for (int expected : {0, 2}) {
        press(MenuButton::Slower);
        EXPECT_EQ(saved.getBattleConfig().frequencySettingNumber, expected);
    }
    EXPECT_FLOAT_EQ(globals().sFrequencySettingView, 1.2f);
    press(MenuButton::MoreEffects);
    EXPECT_EQ(saved.getAppConfig().battleEffect, AppConfig::kEffectsMinimum);
    press(MenuButton::FewerEffects);
    EXPECT_EQ(saved.getAppConfig().battleEffect, AppConfig::kEffectsFull);
}

TEST_F(MenusTest, ARaceHidesTheElementsChartOnlyForItself)
{
    duel();
    quest(R"({"limit_battle_enemy_count": 10, "limit_battle_boss_place": 1})");
    start();
    EXPECT_FALSE(globals().sElementView);
    battle().menus.mShowMenu();
    press(MenuButton::ShowOptions);
    press(MenuButton::Faster);
    EXPECT_TRUE(PersonalDatabase::getInstance()->getBattleConfig().kindView);
}

TEST_F(MenusTest, TheBoxOfDropsHasASecondRowBeforeItIsNeeded)
{
    using Drop = QuestCardInfo::DropInfo;
    const Drop stone{.contentType = "LimitBreaker"};
    const Drop ticket{.contentType = "QuestTicket", .ticketType = 1};
    EXPECT_FALSE(hasManyItems({.mDropsExtra = {stone, stone, stone, stone, stone}}));
    EXPECT_FALSE(hasManyItems({.mDropsExtra = {ticket, stone, stone, stone}}));
    EXPECT_TRUE(hasManyItems({.mDropsExtra = {ticket, stone, stone, stone, stone}})) << "it takes two slots";
}

TEST_F(MenusTest, AfterAContinueTheTeamIsBackAndCanWin)
{
    duel(50);
    start();
    lose();
    battle().action.mOrderEndSkillUsed = true; // as when such a skill has felled the team
    battle().flow.continueWave();
    until(kStepWaitOperate);

    EXPECT_FALSE(battle().action.mOrderEndSkillUsed);
    EXPECT_EQ(unit("hero").mGetCurrentHp(), 1000);
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
    EXPECT_NE(battle().orderBar.mGetOrderCharacter(unit("hero")), nullptr);
    launch("hero", "ogre");
    until([&] { return battle().wave.mWaveWon; });
}

TEST_F(MenusTest, AContinueWinsAtOnceWhenTheLastEnemyFellToo)
{
    duel();
    nextWave();
    enemy("troll", {.cell = {10, 14}});
    start();
    hurt("ogre", 5000, "hero");
    lose();
    battle().flow.continueWave();
    EXPECT_TRUE(DungeonData::sharedData().getLastZYNBattle()->finished);
    until([] { return DungeonData::sharedData().getNowRoundNumber() == 2; });
}

TEST_F(MenusTest, ALifePointHealsOnceAndNeverBeyondTheMaximum)
{
    duel();
    start();
    for (const auto& [before, after, left] : {std::tuple{400, 700, 2}, std::tuple{950, 1000, 1}}) {
        unit("hero").mCurrentHp = before;
        openWindowOfHero();
        press(MenuButton::AskToUseLifePoint);
        battle().menus.didUseLifePoint(0, left);
        until(kStepWaitOperate);
        EXPECT_EQ(unit("hero").mGetCurrentHp(), after);
        EXPECT_EQ(unit("hero").mGetUsableSoulChipNum(), left);
    }
}

TEST_F(MenusTest, WhatAnswersAHealGoesByTheHitPointsBeforeIt)
{
    duel();
    const std::pair<const char*, int> kAnswers[] = {
        {R"("no_target": true)", 1},                                   // at 40 percent, not at 70
        {R"("effect_type": 66, "attack_area": {"area_type": 6})", 2}}; // it has taken the first heal back
    for (const auto& [answer, times] : kAnswers) {
        start();
        forgetLog();
        learn("hero",
              fill(R"({"action_type": 447, "action_type_param": 40, "action_type_param_sub": 100, %s})",
                   {answer}));
        hurt("hero", 600, "ogre");
        pass("hero");
        for (int left : {2, 1}) {
            openWindowOfHero();
            press(MenuButton::AskToUseLifePoint);
            battle().menus.didUseLifePoint(0, left);
            until(kStepWaitOperate);
        }
        EXPECT_EQ(timesLogged("play hero"), times) << answer;
    }
}

TEST_F(MenusTest, TheTurnPassesWhenAHealTakesTheLastUnitOut)
{
    duel();
    for (const kBattleState state : {kBattleState::Frozen, kBattleState::ChangedSides}) {
        for (const bool isPicked : {false, true}) {
            start();
            learn("hero", fill(R"({"action_type": 296, "effect_type": 50,
                "attack_area": {"area_type": 6, "target_side": 2}, "add_state_list": [{"add_state_id": %d,
                    "add_state_turn": 1, "add_state_immediately_apply": true}]})",
                               {numberOf(state)}));
            if (isPicked) tap("hero");
            openWindowOfHero();
            press(MenuButton::AskToUseLifePoint);
            battle().menus.didUseLifePoint(0, 2);
            until([&] { return battle().turn.mTurnNumber == 2; });
        }
    }
}

TEST_F(MenusTest, ATouchBesideAQuestionLeavesItStanding)
{
    duel();
    start();
    openWindowOfHero();
    press(MenuButton::AskToUseLifePoint);
    engine::Hand::tap({160, 450});
    frames(1);
    EXPECT_TRUE(battle().screen.child(Menus::kDialogTag));
}

TEST_F(MenusTest, TheBackKeyAnswersAQuestionOnceItStands)
{
    duel();
    start();
    battle().menus.mShowMenu();
    press(MenuButton::AskToGiveUp);
    engine::pressBackKey();
    EXPECT_TRUE(battle().screen.child(Menus::kDialogTag));
    frames(40);
    engine::pressBackKey();
    EXPECT_FALSE(battle().screen.child(Menus::kDialogTag));
}

TEST_F(MenusTest, AnAbilityHealsForSkillPointsInstead)
{
    duel();
    start();
    give("hero", kBattleState::HealsForGauge, {}, 0.5f);
    battle().points.restore(600, SkillPoints::kFull);
    unit("hero").mCurrentHp = 100;
    openWindowOfHero();
    press(MenuButton::AskToHealForGauge);
    press(MenuButton::Heal);
    until(kStepWaitOperate);

    EXPECT_EQ(unit("hero").mGetCurrentHp(), 400);
    EXPECT_EQ(battle().points.points(), 100);
    EXPECT_EQ(unit("hero").mGetUsableSoulChipNum(), 3);
}

TEST_F(MenusTest, TheWindowTellsHowManyZonesAUnitCanStillBreak)
{
    // Of any zone, which is kind 8. One that only softens a zone has nothing to count.
    file("anti_area_skill_2001.json", R"({"motif_id": 8, "resist_type": 3, "resist_state_param": 3})");
    file("anti_area_skill_3001.json", R"({"motif_id": 3, "resist_type": 2, "resist_state_param": 2})");
    own("hero", {.cell = {10, 4}, .more = R"({"anti_area_skill_id_1": 2001, "anti_area_skill_id_2": 3001})"});
    enemy("ogre", {.cell = {10, 14}});
    start();
    unit("hero").record()->areaBreakCount = 1;
    openWindowOfHero();
    frames(1);

    std::vector<std::string> counts;
    const std::function<void(engine::Node&)> read = [&](engine::Node& node) {
        const auto* label = dynamic_cast<engine::Label*>(&node);
        if (label && label->text().find("残り") != std::string::npos) counts.push_back(label->text());
        for (engine::Node* child : node.children())
            read(*child);
    };
    read(battle().screen);
    EXPECT_EQ(counts, std::vector<std::string>{" (残り:2回)"});
}

TEST_F(MenusTest, WhoSeesThoseToComeIsToldOfTheNextByTheirCounter)
{
    constexpr engine::Point kCounter{280, 465};
    duel();
    enemy("troll", {.cell = {4, 14}});
    wave(R"({"enemy_limit": 1})");
    start();
    engine::Hand::tap(kCounter);
    EXPECT_EQ(battle().flow.getStep(), kStepWaitOperate);

    give("hero", kBattleState::ShowsReinforcements);
    engine::Hand::tap(kCounter);
    EXPECT_EQ(battle().flow.getStep(), kStepReinforceInfo);
    EXPECT_TRUE(battle().menus.hasInfoWindow());
    engine::Hand::tap(kCounter);
    EXPECT_EQ(battle().flow.getStep(), kStepWaitOperate);
    EXPECT_FALSE(battle().menus.hasInfoWindow());
}

TEST_F(MenusTest, ATalkGoesOnALineATapButNotAtOnce)
{
    file("dialogue_start_000007.json",
         R"({"dialogue": [{"side": 1, "serif": ["one", "two"]}, {"side": 2, "serif": []}]})");
    quest(R"({"dialogue": {"battle_start": {"dialogue_id": 7}}})");
    duel();
    open();
    until(kStepStartDialogue);
    for (int taps = 0; taps < 3; ++taps) {
        EXPECT_EQ(battle().flow.getStep(), kStepStartDialogue);
        battle().stage.dialogue.mSetToucheNextPlay(); // too early
        frames(12);
        battle().stage.dialogue.mSetToucheNextPlay();
        frames(1);
    }
    EXPECT_NE(battle().flow.getStep(), kStepStartDialogue);
    EXPECT_EQ(DungeonData::sharedData().mGetPlayedStartDialogueIndex(), 7);
}

TEST_F(MenusTest, ATalkAfterTheLastBlowComesBeforeTheResult)
{
    file("dialogue_finish_000008.json", R"({"dialogue": [{"side": 1, "serif": ["done"]}]})");
    quest(R"({"dialogue": {"battle_finish": [{"dialogue_id": 8}]}})");
    duel(1);
    start();
    launch("hero", "ogre");
    until(kStepFinishDialogue);
    frames(12);
    EXPECT_FALSE(battle().requests.isResultConnectionStarted());
    battle().stage.dialogue.mSetToucheNextPlay();
    until([&] { return battle().requests.isResultConnectionStarted(); });
    EXPECT_EQ(DungeonData::sharedData().mGetPlayedFinishDialogueIndex(), 8);
}

TEST_F(MenusTest, WhoEscapesFromAFestivalCannotGoOnPlayingWhileTheServerIsTold)
{
    duel();
    start();
    globals().sIsLimitBreak = true;
    battle().menus.mShowMenu();
    press(MenuButton::AskToGiveUp);
    press(MenuButton::GiveUp);
    battle().menus.mCloseMenu(); // the back key
    EXPECT_EQ(battle().flow.getStep(), kStepMenu);
}

TEST_F(MenusTest, AProfileThatSlidesOutTakesNoOtherWindowAlong)
{
    duel();
    start();
    battle().menus.mCreateCharacterProfileWindow(unit("hero"));
    frames(30);
    tap();
    frames(5);
    battle().menus.mCreateCharacterProfileWindow(unit("ogre"));
    frames(30);
    EXPECT_TRUE(battle().menus.hasInfoWindow());
    tap();
    frames(30);
    EXPECT_FALSE(battle().menus.hasInfoWindow());
}

} // namespace
