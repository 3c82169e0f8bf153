#include "battle/modes/Tutorial.h"

#include "battle/field/Geometry.h"
#include "battle/flow/Order.h"
#include "battle/input/Aim.h"
#include "battle/menus/Menus.h"
#include "battle/modes/TutorialMessages.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/DropEffects.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "engine/text/label.h"
#include "tests/battle/BattleTest.h"
#include "tests/battle/sweep/Kinds.h"
#include "tests/engine/hand.h"

using namespace Zyn;
using enum kTutorialMessageType;

namespace {

class Lesson : public BattleTest {
protected:
    Lesson()
    {
        own("hero", {.cell = {10, 4}});
        enemy("ogre", {.hp = 100000, .cell = {10, 10}});
    }
    Tutorial& tutorial() const { return battle().tutorial; }
    kTutorialMessageType message() const { return tutorial().mTutorialMessageId; }
    engine::Node* balloon() const { return battle().screen.child(Tutorial::kBalloonTag); }

    void openLesson(kTutorialMode lesson)
    {
        wave(R"({"tutorial_id": )" + std::to_string(lesson) + "}");
        open();
        until(kStepTutorialMessage);
    }
    /// Up to the moment when the supporter's skill is to be switched on.
    void openSkillLesson()
    {
        const char* command = R"({"movement_type": 0, "action_type": 31, "time_type": 2, "time_param": 1})";
        own("friend", {.cell = {3, 4}, .command = command});
        own("supporter", {.cell = {16, 4}, .command = command});
        openLesson(kTutorialSkill);
        listen();
        untilPlayersTurn();
        ASSERT_EQ(message(), SwitchSkillOnNow);
    }
    void tapOn(const std::string& name = {})
    {
        frames(20);
        tap(name);
        frames(1); // the tap may have begun the wave anew
    }
    /// Taps through all that is said.
    void listen(const std::string& name = {})
    {
        for (int taps = 0; taps < 20 && battle().flow.getStep() == kStepTutorialMessage; ++taps)
            tapOn(name);
    }
};

} // namespace

TEST_F(Lesson, ItsMessagesFollowEachOtherAndTheFirstMomentIgnoresTaps)
{
    openLesson(kTutorialBackAttack);
    EXPECT_EQ(message(), BackAttackGreeting);
    EXPECT_LT(balloon()->position().y, 82.5f) << "it slides in";
    tap();
    EXPECT_EQ(message(), BackAttackGreeting);
    tapOn();
    EXPECT_EQ(message(), EnemiesFaceOneWay);
    EXPECT_EQ(balloon()->position().y, 82.5f) << "the next one takes its place";

    listen();
    untilPlayersTurn();
    EXPECT_EQ(message(), BackAttackNow);
    EXPECT_FALSE(balloon());
    EXPECT_FALSE(battle().screen.child(Tutorial::kPointerTag));
}

TEST_F(Lesson, TheTextsOfBothFilesAreCountedThrough)
{
    file("tutorial_messages1.json", R"({"messages": ["", "first"]})");
    file("tutorial_messages2.json", R"({"messages": ["second"]})");
    openLesson(kTutorialBackAttack);
    const auto text = [&] {
        for (engine::Node* part : balloon()->children())
            if (const auto* label = engine::as<engine::Label>(part)) return label->text();
        return std::string("no label");
    };
    EXPECT_EQ(text(), "");
    tutorial().mSetTutorialMessage(EnemiesEnter);
    EXPECT_EQ(text(), "second");
}

TEST(TutorialMessages, AreAsManyAsTheGamesTexts)
{
    const auto textsIn = [](const std::string& name) {
        std::ifstream file("content/data/texts/" + name);
        const std::string text(std::istreambuf_iterator<char>(file), {});
        return static_cast<int>(JSON::parse(text)->getRoot().getValue("messages").getLength());
    };
    const int ofFirstQuest = textsIn("tutorial_messages1.json");
    EXPECT_EQ(ofFirstQuest, numberOf(UnitDropGreeting));
    EXPECT_EQ(ofFirstQuest + textsIn("tutorial_messages2.json"), std::ssize(kindsOf("TutorialMessageType")));
}

TEST_F(Lesson, AMissIsTakenBackAndTheTaskIsSetAgain)
{
    openLesson(kTutorialFling);
    listen();
    untilPlayersTurn();
    ASSERT_EQ(message(), FlingNow);

    const engine::Point home = unit("hero").position();
    launch("hero", home + engine::Point{100, 0});
    until(kStepTutorialMessage);
    ASSERT_EQ(message(), FlingMissed);
    unit("ogre").mSetCurrentHp(5);

    tapOn();
    untilPlayersTurn();
    EXPECT_EQ(message(), FlingNow);
    EXPECT_EQ(unit("ogre").mGetCurrentHp(), 100000);
    EXPECT_LT(distance(unit("hero").position(), home), 1);
    EXPECT_EQ(battle().turn.mTurnNumber, 1);
    EXPECT_EQ(battle().field.mWallBodies.size(), 4u);

    launch("hero", "ogre");
    until(kStepTutorialMessage);
    EXPECT_TRUE(isOneOf(message(), {FirstHit, FirstCombo})) << numberOf(message());
}

TEST_F(Lesson, ASkillThatWasNotFiredIsSwitchedOnAgain)
{
    openSkillLesson();
    tap("supporter");
    listen();
    untilPlayersTurn();
    ASSERT_EQ(message(), FlyWithSkillNow);

    launch("supporter", unit("supporter").position() + engine::Point{100, 0});
    until([&] { return message() == SkillMissed; });
    tapOn();
    until([&] { return message() == SwitchSkillOnNow; });
    listen();
    untilPlayersTurn();
    tap("supporter");
    EXPECT_EQ(message(), SkillText) << "else the lesson stands still, and nobody else may be launched";
}

TEST_F(Lesson, ATapThatOnlySmashesEndsTheSkillLessonToo)
{
    enemy("troll", {.hp = 100000, .cell = {13, 10}});
    openSkillLesson();
    tap("supporter");
    listen();
    untilPlayersTurn();
    launch("supporter", "ogre");
    until([&] { return message() == TapForSkillNow; });
    tap();
    until([&] { return message() == SkillWorked; });
}

TEST_F(Lesson, TheSmashIsFreeAsSoonAsItIsTaught)
{
    own("friend", {.cell = {3, 4}});
    openLesson(kTutorialSmash);
    for (const bool isTaught : {false, true}) {
        tutorial().mSetTutorialMessage(isTaught ? BeatThemAllNow : HitOftenNow);
        tutorial().nextOrderDue = true;
        listen();
        until(kStepWaitOperate);
        const std::string name = isTaught ? "friend" : "hero";
        launch(name, engine::Point{10, 200});
        frames(5);
        tap();
        EXPECT_EQ(battle().move.tapUsed, isTaught);
    }
}

TEST_F(Lesson, WhoBeginsTheWaveAgainHasLearntTheSmash)
{
    openLesson(kTutorialSmash);
    tutorial().mSetTutorialMessage(WaveBeginsAgain);
    tapOn();
    until([&] { return message() != WaveBeginsAgain; });
    untilPlayersTurn();
    launch("hero", engine::Point{10, 200});
    frames(5);
    tap();
    EXPECT_TRUE(battle().move.tapUsed);
}

TEST_F(Lesson, WithoutASupporterTheOthersLearnTheirSkills)
{
    own("friend", {.cell = {3, 4}, .command = R"({"movement_type": 0, "action_type": 31, "time_type": 2})"});
    openLesson(kTutorialSkill);
    listen();
    untilPlayersTurn();
    tap("friend");
    EXPECT_EQ(message(), SkillText) << "else nobody may be launched";
}

TEST_F(Lesson, WhileTheSupporterIsHeldDownTheOthersLearnTheirSkills)
{
    openSkillLesson();
    give("supporter", kBattleState::Frozen);
    tap("friend");
    EXPECT_EQ(message(), SkillText) << "else nobody may be launched";
}

TEST_F(Lesson, WhoIsWonOverGoesBeforeTheSupporter)
{
    openSkillLesson();
    give("ogre", kBattleState::ChangedSides);
    battle().order.beginTurn();
    battle().order.mSetNextOrder();
    EXPECT_TRUE(battle().aim.mayLaunch(unit("ogre"))) << "else nobody may be launched";
}

TEST_F(Lesson, WhoseSkillCannotBeSwitchedOnFliesWithoutIt)
{
    own("friend", {.cell = {3, 4}});
    own("supporter", {.cell = {16, 4}}); // has no command skill
    openLesson(kTutorialSkill);
    listen();
    untilPlayersTurn();
    launch("supporter", "ogre");
    EXPECT_EQ(battle().flow.getStep(), kStepBattle) << "else it is told for ever to switch it on";
}

TEST_F(Lesson, ATapThatComesToNothingLetsTheUnitFlyOn)
{
    openSkillLesson();
    tap("supporter");
    listen();
    untilPlayersTurn();
    launch("supporter", "ogre");
    until([&] { return message() == TapForSkillNow; });
    unit("supporter").mSetCurrentHp(0);
    tap();
    until([&] { return message() == SkillWorked; });
}

TEST_F(Lesson, ATurnInWhichNobodyCanActDoesNotOpenItAgain)
{
    openLesson(kTutorialItemDrop);
    give("hero", kBattleState::CannotAct);
    tapOn();
    until([&] { return battle().turn.mTurnNumber == 3; });
}

TEST_F(Lesson, AnEnemyThatIsLeftAloneIsGroupEnoughForTheSkill)
{
    openSkillLesson();
    tap("supporter");
    listen();
    untilPlayersTurn();
    launch("supporter", "ogre");
    until([&] { return isOneOf(message(), {SkillMissed, TapForSkillNow}); });
    EXPECT_EQ(message(), TapForSkillNow) << "else the task is set again for ever";
}

TEST_F(Lesson, NobodyElseIsPickedInPlaceOfTheSupporter)
{
    openSkillLesson();
    const engine::Point supporter = onScreen(unit("supporter").position());
    engine::Hand::down(supporter);
    frames(70); // too long for a tap, so its skill stays off
    engine::Hand::up(supporter);
    ASSERT_EQ(battle().flow.getStep(), kStepOperate);

    tap("friend");
    EXPECT_FALSE(unit("friend").skills.onStandbySkill()) << "the lesson would let nobody switch it off";
    tap("supporter");
    EXPECT_EQ(message(), SkillText);
}

TEST_F(Lesson, WhileItSpeaksNoCoinIsPulled)
{
    openSkillLesson();
    const engine::Point place = unit("supporter").position();
    launch("supporter", "ogre");
    ASSERT_EQ(message(), SkillForgotten);
    ASSERT_EQ(battle().flow.getStep(), kStepTutorialMessage);
    engine::Hand::drag(onScreen(place), onScreen(place + engine::Point{0, -40}), 5);
    engine::Hand::up(onScreen(place + engine::Point{0, -40}));
    EXPECT_EQ(unit("supporter").position(), place);
}

TEST_F(Lesson, TheSecondHalfOfADoubleTapOnItOpensNoWindow)
{
    openLesson(kTutorialBackAttack);
    listen("ogre");
    until(kStepWaitOperate);
    tap("ogre");
    EXPECT_FALSE(battle().menus.hasInfoWindow());
}

TEST_F(Lesson, WhoTapsItAwayMayPullFromThereAtOnce)
{
    openLesson(kTutorialBackAttack);
    listen("hero");
    const engine::Point coin = onScreen(unit("hero").position());
    engine::Hand::drag(coin, coin - engine::Point{0, 60}, 15);
    engine::Hand::up(coin - engine::Point{0, 60});
    EXPECT_EQ(battle().flow.getStep(), kStepBattle);
}

TEST_F(Lesson, TheFilmShrinksAtATouchAndGrowsAtOneInItsCorner)
{
    openLesson(kTutorialBackAttack);
    EXPECT_FALSE(tutorial().mWipeTutorialEffect({200, 100}));
    tutorial().mSetTutorialMessage(FlingFilm);
    const engine::Node* film = battle().screen.child(Tutorial::kDemonstrationTag);
    EXPECT_TRUE(tutorial().mWipeTutorialEffect({200, 100}));
    frames(15);
    EXPECT_FLOAT_EQ(film->scale(), 0.4f);
    EXPECT_FALSE(tutorial().mWipeTutorialEffect({200, 100}));
    EXPECT_TRUE(tutorial().mWipeTutorialEffect({60, 400}));
    frames(15);
    EXPECT_EQ(film->scale(), 1);
}

TEST_F(Lesson, ABalloonGivesWayToWhatItSpeaksOf)
{
    using Place = TutorialMessageSettings::Place;
    open();
    // One wave's may lie below, the next one's above.
    for (const auto& [y, place] : {std::pair{100, Place::Top}, {300, Place::Bottom}}) {
        tutorial().mSetBattleItemMessagePosition({100, float(y)});
        tutorial().mSetAfterDropMessagePosition({100, float(y)});
        EXPECT_EQ(tutorialMessageSettings(ItemHeals).place, place) << y;
        EXPECT_EQ(tutorialMessageSettings(ItemDropped).place, place) << y;
        EXPECT_EQ(tutorialMessageSettings(ItemTouched).place, Place::Bottom) << y;
    }
}

TEST_F(Lesson, AWaveThatGoesBadlyBeginsAgainWithAHealthyTeam)
{
    openLesson(kTutorialBoss);
    listen();
    untilPlayersTurn();
    unit("hero").mSetCurrentHp(100);
    launch("hero", "ogre");
    until([&] { return message() == WaveBeginsAgain; });
    tapOn();
    until([&] { return message() != WaveBeginsAgain; });
    untilPlayersTurn();
    EXPECT_EQ(unit("hero").mGetCurrentHp(), 1000);
}

TEST_F(Lesson, ThePanelOfTheRoundSkillsIsGoneWhenTheyAreExplained)
{
    const int drums = skill(R"({"name": "drums"})");
    wave(R"({"tutorial_id": 1001, "round_skill_ids": [)" + std::to_string(drums) + "]}");
    open();
    until(kStepTutorialMessage);
    EXPECT_TRUE(battle().menus.popupOpen);
    listen();
    untilPlayersTurn();
    EXPECT_EQ(message(), RoundSkillEnd);
    EXPECT_FALSE(battle().menus.popupOpen) << "else the turn could never end";
}

TEST_F(Lesson, ATaskIsSetAgainAlsoWhenTheTurnBeginsWithASkill)
{
    openLesson(kTutorialFling);
    listen();
    untilPlayersTurn();
    learn("hero", R"({"movement_type": 3, "action_type": 65, "action_type_param": 1,
        "attack_area": {"target_side": 6}})");
    launch("hero", unit("hero").position() + engine::Point{100, 0});
    until(kStepTutorialMessage);
    ASSERT_EQ(message(), FlingMissed);
    tapOn();
    untilPlayersTurn();
    EXPECT_TRUE(logged({"play"}));
    EXPECT_EQ(message(), FlingNow);
}

TEST_F(Lesson, ADropLiesWhereItsMessagesPointUntilItIsSentOff)
{
    openLesson(kTutorialUnitDrop);
    listen();
    untilPlayersTurn();
    ASSERT_EQ(message(), UseElementsNow);
    engine::Node& field = battle().stage.mainLayer();
    const engine::Point drop = unit("ogre").position();
    ASSERT_LT(drop.y, kFieldCenter.y);

    hurt("ogre", 100000, "hero");
    launch("hero", unit("hero").position() + engine::Point{100, 0});
    until([&] { return message() == UnitDropped; });
    frames(10);
    const engine::Node* pointer = battle().screen.child(Tutorial::kKeptPointerTag);
    ASSERT_TRUE(pointer);
    EXPECT_LT(distance(pointer->position(), onScreen(drop)), 20);
    EXPECT_GT(balloon()->position().y, 400) << "it gives way";

    until([&] { return field.child(kWaitingDropPictureTag) != nullptr; });
    tapOn();
    EXPECT_EQ(message(), UnitMayJoin);
    tapOn();
    EXPECT_EQ(message(), UnitDropCounter);
    EXPECT_FALSE(field.child(kWaitingDropTag));
    EXPECT_FALSE(field.child(kWaitingDropPictureTag));
}

TEST_F(Lesson, TheVeryFirstWaveCanBePlayedWhenItBeginsAgain)
{
    openLesson(kTutorialFling);
    listen();
    untilPlayersTurn();
    battle().turn.mActionNumber = 19;
    launch("hero", "ogre");
    until([&] { return message() == WaveBeginsAgain; });
    tapOn();
    until([&] { return message() != WaveBeginsAgain; });
    untilPlayersTurn();
    EXPECT_LT(distance(unit("hero").position(), unit("hero").body().viewPosition()), 1)
        << "the player picks it where it stands";
}

TEST_F(Lesson, OnlyTheFirstComboStaysToBeExplained)
{
    openLesson(kTutorialFling);
    Hud& hud = battle().hud;
    for (bool praised : {false, true}) {
        tutorial().comboPraised = praised;
        battle().action.mCountData.combo = 2;
        hud.mUpdateComboView(2);
        hud.mClearComboView();
        EXPECT_EQ(battle().stage.hudLayer().child(Hud::kHeldComboTag) != nullptr, !praised);
        battle().stage.hudLayer().removeChildren(Hud::kHeldComboTag);
    }
}

TEST_F(Lesson, TheLastEnemyCanTakeTheTeamAlong)
{
    openLesson(kTutorialUnitDrop);
    listen();
    untilPlayersTurn();
    DungeonData::sharedData().setContinueLimiteEnabled(true); // or the menu would ask the server
    hurt("ogre", 100000, "hero");
    hurt("hero", 100000, "ogre");
    launch("hero", unit("hero").position() + engine::Point{100, 0});
    until([&] { return message() == UnitDropped; });
    listen();
    until(kStepLoseMenu);
}
