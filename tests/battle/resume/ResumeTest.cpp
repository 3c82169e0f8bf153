// A battle is killed, and goes on where it stood.

#include "battle/damage/CalcDamage.h"
#include "battle/field/Gadgets.h"
#include "battle/field/LineGadgets.h"
#include "battle/input/SkillButton.h"
#include "battle/menus/Menus.h"
#include "battle/menus/QuestReport.h"
#include "battle/menus/Requests.h"
#include "battle/modes/Constraints.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/resume/SavedField.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/MasterTables.h"
#include "battle/store/TutorialMode.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

#include <set>

using namespace Zyn;
using namespace Zyn::Resume;

namespace {

using Rows = std::map<int64_t, std::string>;

class Resumed : public BattleTest {
protected:
    void save() { battle().flow.mSaveBattleResumeData(); }

    static Rows rows()
    {
        Rows all;
        DatabaseConnector().read(kTable, all);
        return all;
    }
    void restartFrom(const Rows& all)
    {
        for (const auto& [id, text] : all)
            DatabaseConnector().write(kTable, id, text);
        restart();
    }

    /// Without what a resume may change: the order of the bodies, and the last digits of their places.
    static std::string textOf(SavedField field)
    {
        for (UnitRecord& unit : field.units)
            unit.position = {std::round(unit.position.x * 16), std::round(unit.position.y * 16)};
        std::ranges::stable_sort(field.units, {}, &UnitRecord::uniqueNumber);
        std::ranges::stable_sort(field.skills, {}, &SkillResumeData::owner);
        std::ranges::stable_sort(field.states, {}, &StateResumeData::holder);
        CXJsonValue row;
        Keys keys(row.object());
        field.keys(keys);
        return *row.serialize();
    }

    /// The next own unit flies at the first enemy.
    void attack()
    {
        const ZynBattleData* ready = battle().field.living().find([&](const ZynBattleData& one) {
            return one.motion.isOperate() &&
                   (!battle().action.isExtraOperation() || &one == battle().actor());
        });
        launch(ready->card().name, battle().field.sEnemyUnitsOnField.front()->position());
    }

    /// On until the server is told of the quest's end: the player attacks, and calls the dealer of a soul
    /// poker when nobody is left. How often that was needed.
    int playToEnd(const std::function<void()>& inEachFrame = [] {})
    {
        const auto isOver = [&] { return battle().requests.isResultConnectionStarted(); };
        const auto mayCall = [&] { return battle().mode.mNeedsCallButtonByQuestModeType(); };
        const auto mayAct = [&] {
            return battle().flow.isIn({kStepWaitOperate, kStepOperate}) && !battle().wave.mWaveWon &&
                   (mayCall() || !battle().field.sEnemyUnitsOnField.empty());
        };
        for (int actions = 0;; ++actions) {
            until([&] {
                inEachFrame();
                return isOver() || mayAct();
            });
            if (isOver()) return actions;
            untilPlayersTurn();
            mayCall() ? battle().menus.mMenuCallback(MenuButton::CallDealer) : attack();
        }
    }

    static std::string report()
    {
        return *CXJsonValue(QuestReport::body(DungeonData::sharedData(), {})["quest"]).serialize();
    }

    /// Two waves with a reserve, a stock of enemies, drops, and skills that count and give states.
    void longQuest()
    {
        const std::string poisons = R"({"movement_type": 4, "action_type": 1, "time_type": 3, "use_count": 9,
            "chain_skills": [{"movement_type": 4, "time_type": 1, "time_param": 4}]})";
        own("hero", {.attack = 150, .cell = {6, 4}, .abilities = {poisons}});
        own("frail", {.hp = 30, .attack = 150, .cell = {10, 8}});
        own("guest", {.attack = 150, .cell = {14, 4}});
        wave(R"({"unit_limit": 2, "enemy_limit": 2})");
        enemy("ogre", {.hp = 300, .cell = {10, 13}, .actsAfter = 1, .actsEvery = 2});
        enemy("imp", {.hp = 300,
                      .cell = {15, 19},
                      .actsAfter = 2,
                      .actsEvery = 2,
                      .more = R"({"drops": [{"timing_kind": 1, "content_type": "Card", "rarity": 200}]})"});
        enemy("late", {.hp = 200, .cell = {5, 19}, .actsAfter = 2, .more = R"({"drops": [
            {"timing_kind": 1, "content_type": "QuestTicket", "content_id": 7, "ticket_type": 3}]})"});
        nextWave();
        enemy("king", {.hp = 2000, .cell = {8, 16}, .actsAfter = 2, .actsEvery = 2, .boss = true});
    }
};

TEST_F(Resumed, EverySavePointSurvivesARoundTrip)
{
    longQuest();
    start();
    unit("ogre").states.mSetState(kBattleState::Poison, {.turns = 5, .giver = &unit("hero"), .power = 0.01f});
    std::vector<Rows> savePoints;
    playToEnd([&, saves = 0]() mutable {
        if (std::exchange(saves, timesLogged("save")) != saves) savePoints.push_back(rows());
    });
    ASSERT_GT(savePoints.size(), 10u);

    for (const Rows& point : savePoints) {
        restartFrom(point);
        SavedField before;
        read(Row::Units, [&](Keys& key) { before.keys(key); });
        SavedField after = SavedField::of(battle(), battle().actor());
        after.other.seed = before.other.seed;
        after.other.roundStartMode = globals().sRoundStartMode;
        after.other.turnStart = globals().sIsTurnStart;
        after.other.afterRepop = globals().sIsLimitBattleRepopSkillEffectTriggerd;
        ASSERT_EQ(textOf(after), textOf(before)) << "save point " << &point - savePoints.data();
    }
}

struct ModeCase {
    const char* name;
    const char* quest;
};
const ModeCase kModes[] = {
    {"Normal", "{}"},
    {"LimitBattle", R"({"limit_battle_enemy_count": 1, "limit_battle_boss_place": 1})"},
    {"SoulPoker", R"({"soul_poker": {"enemy_count_max": 30}})"},
    {"TimeAttack", R"({"time_attack": {}})"},
};
class ResumedInEachMode : public Resumed, public testing::WithParamInterface<ModeCase> {};
INSTANTIATE_TEST_SUITE_P(, ResumedInEachMode, testing::ValuesIn(kModes),
                         [](const auto& info) { return info.param.name; });

TEST_P(ResumedInEachMode, EverySavedMomentLeadsToTheEndAndWhatIsWonStaysWon)
{
    own("hero", {.attack = 500, .cell = {10, 4}});
    quest(GetParam().quest);
    enemy("imp", {.hp = 400, .cell = {4, 16}});
    enemy("king", {.hp = 900, .cell = {10, 10}});
    open();

    std::vector<std::pair<Rows, bool>> moments;
    playToEnd([&] {
        if (Rows now = rows(); moments.empty() || moments.back().first != now)
            moments.emplace_back(std::move(now), battle().wave.mWaveWon);
    });
    const std::string told = report();
    ASSERT_TRUE(moments.back().second);

    for (const auto& [saved, isWon] : moments) {
        restartFrom(saved);
        const int actions = playToEnd();
        if (isWon) EXPECT_EQ(std::pair(actions, report()), std::pair(0, told));
    }
}

TEST_F(Resumed, AKillBuysNoOtherLuck)
{
    longQuest();
    start();
    attack();
    untilPlayersTurn();
    const Rows point = rows();
    const std::deque<int32_t> luck = readOne<std::deque<int32_t>>(Row::RandomList, "randoms");
    ASSERT_EQ(luck.size(), kRandomListSize);

    restartFrom(point);
    EXPECT_EQ(getRandomList().back(), luck.back());
    EXPECT_GT(getRandomList().size(), kRandomListSize - 10);
}

TEST_F(Resumed, AKillBuysNoFurtherItemAndDelaysNone)
{
    file("zyn_item_000025.json", R"({"gadget_id": 25, "w": 8, "hit_point": 1})");
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    wave(R"({"items": [{"item_id": 25, "turn": 1, "position": [2, 10]},
                       {"item_id": 25, "turn": 5, "position": [16, 3]}]})");
    start();
    for (const size_t items : {1, 1, 2, 2}) {
        restart();
        untilPlayersTurn();
        pass("hero");
        EXPECT_EQ(mGetGadgetAll(battle()).size(), items) << battle().turn.mTurnNumber;
    }
}

TEST_F(Resumed, TheTurnGoesOnWithThoseWhoHaveNotActed)
{
    own("hero", {.cell = {10, 4}});
    own("friend", {.cell = {2, 22}});
    enemy("ogre", {.cell = {10, 14}, .actsAfter = 5});
    start();
    unit("hero").mSetCurrentHp(400);
    battle().points.mAddSkillPoint(350);
    pass("hero");

    restart();
    untilPlayersTurn();
    EXPECT_EQ(unit("hero").mGetCurrentHp(), 400) << "only a new wave heals";
    EXPECT_FALSE(unit("hero").motion.isOperate());
    EXPECT_TRUE(unit("friend").motion.isOperate());
    EXPECT_EQ(unit("ogre").skills.actionCount(), 4);
    EXPECT_EQ(battle().points.points(), 350);

    launch("friend", engine::Point{10, 300});
    until(kStepNextRound);
    restart();
    untilPlayersTurn();
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
    EXPECT_TRUE(unit("hero").motion.isOperate() && unit("friend").motion.isOperate());
}

TEST_F(Resumed, OneMoreActionIsStillOwed)
{
    own("hero", {.attack = 500, .cell = {10, 4}, .reach = 14});
    own("friend", {.cell = {2, 2}});
    enemy("first", {.hp = 10, .cell = {10, 9}});
    enemy("last", {.cell = {2, 23}});
    start();
    launch("hero", "first");
    untilPlayersTurn();

    restart();
    untilPlayersTurn();
    EXPECT_EQ(battle().field.sEnemyUnitsOnField.size(), 1u);
    EXPECT_TRUE(battle().action.mOneMoreAction);
    EXPECT_EQ(battle().actor(), &unit("hero"));
}

TEST_F(Resumed, ASecondWaveStandsOnTheFieldWithTheFirstOnesResults)
{
    own("hero", {.attack = 500, .cell = {10, 4}, .reach = 14});
    enemy("first", {.hp = 10, .cell = {10, 9}});
    nextWave();
    enemy("ogre", {.cell = {10, 18}});
    start();
    launch("hero", "first");
    until([] { return DungeonData::sharedData().getNowRoundNumber() == 2; });
    frames(1); // the units are still on their way in

    restart();
    untilPlayersTurn();
    EXPECT_NEAR(unit("ogre").position().y, 18 * 16, 0.1);
    EXPECT_EQ(DungeonData::sharedData().getZYNResults()[0].members.at(0).killCount, 1);
}

TEST_F(Resumed, ALessonBeginsAnewWithAllThatTheWavesBeforeItHaveBrought)
{
    own("hero", {.attack = 500, .cell = {10, 4}});
    enemy("first", {.hp = 10, .cell = {10, 12}});
    nextWave();
    wave(R"({"tutorial_id": 603})");
    enemy("ogre", {.cell = {10, 18}});
    start();
    launch("hero", "first");
    until(kStepTutorialMessage);
    const std::string before = report();
    const int points = battle().points.points();
    ASSERT_GT(points, 0);

    restart();
    EXPECT_FALSE(globals().sResumed);
    EXPECT_EQ(report(), before);
    EXPECT_EQ(battle().points.points(), points);
}

TEST_F(Resumed, TheStockComesInAsNewAndTheBeatenStayAway)
{
    own("hero", {.attack = 500, .cell = {10, 4}, .reach = 14});
    wave(R"({"enemy_limit": 1})");
    enemy("first", {.hp = 10, .cell = {10, 9}});
    enemy("late", {.cell = {4, 18}, .actsAfter = 5});
    start();
    launch("hero", "first");
    until(kStepNextRound);

    restart();
    untilPlayersTurn();
    EXPECT_EQ(battle().field.sEnemyUnitsOnField, Units{&unit("late")});
    EXPECT_GT(unit("late").mUniqueNumber, unit("hero").mUniqueNumber);
    EXPECT_EQ(unit("late").skills.actionCount(), 5);
}

TEST_F(Resumed, StatesComeBackWithTheirGiversAndSkills)
{
    // The skills of the first state and of the chained skill's have the same path.
    own("hero", {.cell = {10, 4}, .abilities = {R"({
        "add_state_list": [{"add_state_id": 20, "skills": [{"add_state_list": [{"add_state_id": 61, "skills": [{}]}]}]}],
        "chain_skills": [{"add_state_list": [{"add_state_id": 22, "skills": [{}]}]}]})"}});
    enemy("ogre", {.cell = {10, 14}});
    start();
    const auto played = [&] {
        const BattleSkillData& ability = unit("hero").skills.all().back()->data();
        const BattleSkillData& outer = ability.addStateList[0].skills[0];
        return std::map<kBattleState, const BattleSkillData*>{
            {kBattleState::FriendContactSkill, &outer},
            {kBattleState::WallContactSkill, &outer.addStateList[0].skills[0]},
            {kBattleState::FriendContactSkill2, &ability.chainSkills[0].addStateList[0].skills[0]}};
    };
    UnitStates& states = unit("ogre").states;
    for (const auto& [state, skill] : played())
        states.mSetState(state, {.turns = 3,
                                 .giver = &unit("hero"),
                                 .skillData = skill,
                                 .skill = unit("hero").skills.all().back()});
    states.mSetState(kBattleState::AttackUp, {.turns = 2, .giver = &unit("hero"), .power = 0.25f});
    states.mSetState(kBattleState::AttackUp, {.turns = 4, .giver = &unit("ogre"), .power = 0.5f});
    states.mIncubationStates.push_back({StateData(kBattleState::Poison, {.turns = 1}), 2});
    unit("hero").area.mSetAreaState(kAreaState::ReachDown, {.turns = 2, .giver = &unit("ogre"), .power = 30},
                                    AreaStateData::Subtract, false);
    save();

    restart();
    for (const auto& [state, skill] : played()) {
        const StateData::Source& source = unit("ogre").states.mGetActiveState(state)->sources.at(0);
        EXPECT_EQ(source.skillData, skill) << "state " << word(state);
        EXPECT_EQ(source.giver, &unit("hero"));
        EXPECT_EQ(source.skill, unit("hero").skills.all().back());
    }
    EXPECT_EQ(unit("ogre").states.power(kBattleState::AttackUp), 0.75);
    EXPECT_FALSE(unit("ogre").isActiveState(kBattleState::Poison));
    EXPECT_EQ(unit("ogre").states.mGetIncubationState(kBattleState::Poison)->turns, 2);
    EXPECT_FLOAT_EQ(unit("hero").area.mGetActiveAreaState(kAreaState::ReachDown)->mGetTotalPower(), 0.7f);
}

TEST_F(Resumed, AStateKeepsTheSkillThatAGadgetsOwnFileGaveIt)
{
    const struct {
        int gadget;
        kBattleState state;
        bool isGone;
    } kCases[] = {{1, kBattleState::FriendContactSkill, false},
                  {12, kBattleState::FriendContactSkill2, false},
                  {13, kBattleState::WallContactSkill, true}};
    for (const auto& [gadget, state, isGone] : kCases)
        file(fill("zyn_item_%06d.json", {gadget}), fill(R"({"w": 10, "hit_point": 9, "skills": [
            {}, {"add_state_list": [{"add_state_id": %d, "skills": [{}]}]}]})",
                                                        {numberOf(state)}));
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 14}});
    start();
    const auto played = [](int gadget) {
        return &gAddGadgetData(gadget)->skills[1].addStateList[0].skills[0];
    };
    for (const auto& [gadget, state, isGone] : kCases) {
        if (!isGone) initGadget(battle(), {60, 120}, *gAddGadgetData(gadget), kBattleSideId::None);
        unit("ogre").states.mSetState(state, {.turns = 3, .skillData = played(gadget)});
    }
    save();

    restart();
    for (const auto& [gadget, state, isGone] : kCases)
        EXPECT_EQ(unit("ogre").states.mGetActiveState(state)->sources.at(0).skillData, played(gadget))
            << gadget;
}

TEST_F(Resumed, AStateGivesNoSecondExtraAction)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 14}});
    start();
    give("hero", kBattleState::OneMoreAction);
    const int actions = unit("hero").skills.mContinuityCount;
    save();
    restart();
    EXPECT_TRUE(unit("hero").isActiveState(kBattleState::OneMoreAction));
    EXPECT_EQ(unit("hero").skills.mContinuityCount, actions);
}

TEST_F(Resumed, ASkillThatRunsStillShowsWhomItReachesAndItsAnimations)
{
    own("hero", {.cell = {10, 4},
                 .command = R"({"movement_type": 0, "action_type": 31, "time_type": 1,
        "time_param": 9, "view_attack_area": true, "attack_area": {"area_type": 22, "area_type_w": 60},
        "piece_sprite_studios": [{"filename": "fire.ssd"}]})",
                 .abilities = {R"({"movement_type": 1, "action_type": 40, "action_type_param": 3,
            "piece_sprite_studios": [{"filename": "smoke.ssd"}]})",
                               R"({"movement_type": 2, "action_type": 42, "time_type": 1, "time_param": 9,
            "piece_sprite_studios": [{"filename": "spark.ssd"}]})"}});
    enemy("ogre", {.cell = {10, 14}});
    start();
    const auto isShown = [&] { return unit("hero").node().child(UnitTag::kAttackAreaHolder) != nullptr; };
    const auto isAnimated = [&](const CharacterSkillInfo& skill) {
        const auto shown = [&] {
            int count = 0;
            for (const engine::Node* child : battle().stage.mainLayer().children())
                count += child->isVisible();
            return count;
        };
        const int before = shown();
        unit("hero").view.mSetSkillEffectVisible_PieceDivide(skill, false);
        return shown() < before;
    };
    restart();
    EXPECT_FALSE(isShown());
    for (const auto& skill : unit("hero").skills.all())
        if (!skill->active) mMovementSkill(unit("hero"), *skill);
    ASSERT_TRUE(isShown());
    save();
    restart();
    EXPECT_TRUE(isShown());
    for (const auto& skill : unit("hero").skills.all()) {
        EXPECT_TRUE(skill->active);
        EXPECT_EQ(isAnimated(*skill),
                  isOneOf(skill->data().movementType, {kMovementType::Command, kMovementType::OnTrigger}));
    }
}

TEST_F(Resumed, ASkillThatWasLeftBehindGoesOn)
{
    const int id = skill(R"({"chain_skills": [{"cost": 1}, {"cost": 2, "time_type": 3, "use_count": 5}]})");
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 14}});
    start();
    battle().shared.addNoParentSkill(gAddBattleSkillData(id)->chainSkills[1]);
    battle().shared.sNoParentSkillArray[0]->useCounter = 2;
    save();

    restart();
    const CharacterSkillInfo& left = *battle().shared.sNoParentSkillArray.at(0);
    EXPECT_EQ(left.data().cost, 2);
    EXPECT_EQ(left.useCounter, 2);
}

TEST_F(Resumed, GadgetsLieWhereTheyLay)
{
    file("zyn_item_000012.json", R"({"hit_point": 50, "w": 10})");
    own("hero",
        {.cell = {10, 4}, .abilities = {R"({"gadget_data": [{"gadget": {"gadget_id": 20001, "w": 10}}],
        "chain_skills": [{"gadget_data": [{"gadget": {"gadget_id": 20002, "hit_point": 1, "w": 10}}]}]})"}});
    enemy("ogre", {.cell = {10, 14}});
    start();
    const BattleSkillData& ability = unit("hero").skills.all().back()->data();
    initGadget(battle(), {60, 120}, *gAddGadgetData(12), kBattleSideId::None).mCurrentHp = 20;
    initBattleGadget(battle(), {260, 240}, ability.chainSkills[0].gadgetData[0].gadget, &unit("hero"), 77);
    save();

    restart();
    std::map<int, const ZynBattleData*> gadgets;
    for (const ZynBattleData& gadget : battle().field.gadgets())
        gadgets[gadget.getGadgetData()->gadgetId] = &gadget;
    EXPECT_EQ(gadgets.at(12)->mGetCurrentHp(), 20);
    EXPECT_NEAR(gadgets.at(12)->position().y, 100, 0.01);
    EXPECT_EQ(battle().field.gadgets().list().front(), gadgets.at(20002)) << "the newest still comes first";
    EXPECT_EQ(gadgets.at(20002)->mGetAttack(), 77);
    EXPECT_EQ(gadgets.at(20002)->mGadgetOwner, &unit("hero"));
}

TEST_F(Resumed, GadgetsKeepTheirSkillsTheirOwnGadgetsAndTheirPlaces)
{
    const std::string gadget = R"({"gadget_id": %d, "w": 30, "hit_point": 9, "auto_clash_flag": true,
        "skills": [{"movement_type": 4, "time_type": 3, "use_count": 5, "gadget_data": [{"gadget":
            {"gadget_id": 20002, "w": 10, "hit_point": 9}}]}]})";
    file("zyn_item_000012.json", fill(gadget, {12}));
    own("hero",
        {.cell = {10, 4}, .abilities = {R"({"gadget_data": [{"gadget": )" + fill(gadget, {20001}) + "}]}"}});
    enemy("ogre", {.cell = {10, 14}});
    start();
    const BattleGadgetData* const placed[] = {gAddGadgetData(12),
                                              &unit("hero").skills.all().back()->data().gadgetData[0].gadget};
    for (const BattleGadgetData* data : placed) {
        ZynBattleData& parent = initBattleGadget(battle(), {160, 240}, *data, &unit("hero"), 5);
        CharacterSkillInfo& skill = *parent.skills.all().front();
        skill.mSetMovement();
        parent.skills.mUseSkillCount(&skill, 2);
        initBattleGadget(battle(), {60, 120}, skill.data().gadgetData[0].gadget, &parent, 5);
    }
    save();

    restart();
    int parents = 0, children = 0;
    for (const ZynBattleData& each : battle().field.gadgets()) {
        if (each.getGadgetData()->gadgetId == 20002) {
            ++children;
            continue;
        }
        ++parents;
        EXPECT_NEAR(distance(each.position(), {160, 200}), 0, 0.01);
        EXPECT_EQ(each.skills.all().front()->useCounter, 3);
    }
    EXPECT_EQ(std::pair(parents, children), std::pair(2, 2));
}

TEST_F(Resumed, AGadgetStaysOnTheUnitThatItWasPutOn)
{
    own("hero", {.attack = 500, .cell = {10, 4}, .abilities = {R"({"movement_type": 3, "action_type": 116,
        "action_type_param": 1, "attack_area": {"area_type": 0, "target_side": 2}, "gadget_data": [{"type": 2,
        "gadget": {"gadget_id": 20001, "w": 10, "hit_point": 9, "trace_parent": true, "use_next_round_kind": 1},
        "position_list": [{"target_pos": true, "link": true}]}]})"}});
    own("friend", {.cell = {2, 2}});
    enemy("imp", {.hp = 10, .cell = {10, 9}, .actsAfter = 9});
    nextWave();
    enemy("ogre", {.cell = {10, 18}});
    start();
    const auto wearers = [&] {
        std::set<const ZynBattleData*> all;
        for (const ZynBattleData& gadget : battle().field.gadgets())
            all.insert(gadget.mGadgetParent);
        return all;
    };
    const auto both = [&] { return std::set<const ZynBattleData*>{&unit("hero"), &unit("friend")}; };
    EXPECT_EQ(wearers(), both());
    restart();
    EXPECT_EQ(wearers(), both());

    untilPlayersTurn();
    launch("hero", "imp");
    until([] { return DungeonData::sharedData().getNowRoundNumber() == 2; });
    frames(1);
    EXPECT_EQ(wearers(), both()) << "also in the next wave";
}

TEST_F(Resumed, AGadgetStaysThatAStatesSkillHasPlaced)
{
    own("hero", {.cell = {10, 4}, .abilities = {R"({"add_state_list": [{"add_state_id": 20, "skills": [
        {"gadget_data": [{"gadget": {"gadget_id": 20001, "w": 10, "hit_point": 9}}]}]}]})"}});
    enemy("ogre", {.cell = {10, 14}});
    start();
    const BattleSkillData& played = unit("hero").skills.all().back()->data().addStateList[0].skills[0];
    initBattleGadget(battle(), {60, 120}, played.gadgetData[0].gadget, &unit("hero"), 5);
    save();
    restart();
    int count = 0;
    for (const ZynBattleData& gadget : battle().field.gadgets())
        count += gadget.getGadgetData()->gadgetId == 20001;
    EXPECT_EQ(count, 1);
}

TEST_F(Resumed, ASkillKeepsAllTheGadgetsThatItHasPlaced)
{
    own("hero",
        {.cell = {10, 4}, .abilities = {R"({"gadget_data": [{"gadget": {"gadget_id": 20001, "w": 10}}]})"}});
    enemy("ogre", {.cell = {10, 14}});
    start();
    const engine::Ref<CharacterSkillInfo> ability = unit("hero").skills.all().back();
    for (const engine::Point place : {engine::Point{60, 120}, engine::Point{260, 240}})
        unit("hero").links.mSetChainObject(
            ability,
            initBattleGadget(battle(), place, ability->data().gadgetData[0].gadget, &unit("hero"), 77), true);
    save();

    restart();
    EXPECT_EQ(unit("hero").skills.all().back()->linkedGadgets.size(), 2u);
}

TEST_F(Resumed, UsesThatCountThroughTheQuestReachTheNextWave)
{
    const auto counted = [](int movementType) {
        return R"({"time_type": 3, "use_count": 5, "movement_type": )" + std::to_string(movementType) + "}";
    };
    own("hero", {.attack = 500, .cell = {10, 4}, .reach = 14, .abilities = {counted(14)}});
    leaderSkill(counted(12));
    leaderSkill(counted(13)); // counts through one wave only
    enemy("first", {.hp = 10, .cell = {10, 9}});
    nextWave();
    enemy("ogre", {.cell = {10, 18}});
    start();
    const auto uses = [&] {
        const Skills& leaders = battle().shared.leaderSkills;
        return std::tie(unit("hero").skills.all().back()->useCounter, leaders[0]->useCounter,
                        leaders[1]->useCounter);
    };
    uses() = std::tuple(1, 2, 3);
    save();
    restart();
    untilPlayersTurn();
    EXPECT_EQ(uses(), std::tuple(1, 2, 3));

    launch("hero", "first");
    until([] { return DungeonData::sharedData().getNowRoundNumber() == 2; });
    frames(1);
    EXPECT_EQ(uses(), std::tuple(1, 2, 5));
}

TEST_F(Resumed, ALeaderSkillWhoseConditionDoesNotHoldGivesNothing)
{
    const std::string boost =
        R"("effect_type": 8, "damage_rate": 3, "attack_area": {"area_type": 0, "target_side": 2})";
    leaderSkill(R"({"movement_type": 1, "action_type": 40, "action_type_param": 1, )" + boost +
                R"(, "chain_skills": [{"movement_type": 3, )" + boost + "}]}");
    own("hero", {.cell = {10, 4}});
    own("friend", {.cell = {2, 2}});
    enemy("ogre", {.cell = {10, 14}});
    start();
    const auto blow = [&] {
        CalcDamageOption option;
        return unit("hero").damage.calcDamage(nullptr, &unit("ogre"), option);
    };
    const auto blowAfterRestart = [&] {
        restart();
        untilPlayersTurn();
        return blow();
    };
    EXPECT_EQ(blow(), 100);
    EXPECT_EQ(blowAfterRestart(), 100);

    hurt("friend", 1000, "ogre");
    pass("hero");
    EXPECT_EQ(blow(), 700) << "alone it has both halves";
    EXPECT_EQ(blowAfterRestart(), 700);
}

TEST_F(Resumed, ALimitBattleKeepsItsWallsAndItsCounts)
{
    own("hero", {.cell = {10, 4}});
    quest(R"({"limit_battle_boss_place": 1, "limit_battle_enemy_count": 9,
              "limit_battle_special_fixed_enemy_ids": [[204, 30]]})");
    for (const char* name : {"imp", "boss", "fixed"})
        enemy(name, {.cell = {10, 18}});
    wave(R"({"enemy_limit": 1})");
    start();
    pass("hero");
    const int wall = battle().mode.walls.front().index;

    restart();
    EXPECT_EQ(battle().mode.walls.front().index, wall);
    EXPECT_EQ(battle().mode.enemyCount, 9);
    EXPECT_EQ(battle().mode.fixedEnemyIds, (std::map<int32_t, int32_t>{{204, 30}}));
    EXPECT_EQ(DungeonData::sharedData().getLimitBattlePlayerActionCount(), 1);
}

TEST_F(Resumed, ASoulPokersChipsAreSavedWithItsField)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 14}});
    quest(R"({"soul_poker": {"enemy_count_max": 30}})");
    start();
    battle().constraints.mConstraintPlusPoint = 7;
    save();
    restart();
    EXPECT_EQ(battle().constraints.mConstraintPlusPoint, 7);
}

TEST_F(Resumed, ADecidedWaveIsNotFoughtAgain)
{
    own("hero", {.attack = 500, .cell = {10, 4}, .reach = 14});
    enemy("ogre", {.hp = 10, .cell = {10, 9}});
    start();
    launch("hero", "ogre");
    until([&] { return battle().requests.isResultConnectionStarted(); });
    const std::string key = readOne<std::string>(Row::RequestKey, "battle_end_request_key");

    restart();
    until([&] { return battle().requests.isResultConnectionStarted(); });
    EXPECT_NE(key, "");
    EXPECT_EQ(readOne<std::string>(Row::RequestKey, "battle_end_request_key"), key) << "so that it pays once";
}

TEST_F(Resumed, WhoHasGivenUpDoesNotPlayOn)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 14}});
    for (const int lesson : {kNoTutorial, kTutorialBackAttack}) {
        wave(fill(R"({"tutorial_id": %d})", {lesson}));
        open();
        until(kStepTurnStart);
        battle().menus.mShowMenu();
        battle().menus.mMenuCallback(MenuButton::GiveUp);
        const std::string key = readOne<std::string>(Row::RequestKey, "battle_end_request_key");

        restart();
        until([&] { return battle().requests.isResultConnectionStarted(); });
        EXPECT_FALSE(DungeonData::sharedData().getLastZYNBattle()->finished);
        EXPECT_EQ(readOne<std::string>(Row::RequestKey, "battle_end_request_key"), key);
    }
}

TEST_F(Resumed, TheLinesAlongAPathLieWhereTheyLay)
{
    file("skill_1017001.json", R"({"gadget_data": [{"gadget": {"gadget_id": 77, "hit_point": 1}}]})");
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    SkillEffectPhaseData& phase = battle().queue.phase;
    phase.mInit({.skill = fromSource(*gAddBattleSkillData(1017001)), .attacker = &unit("hero")});
    battle().action.mTrailPoints = {{20, 200}, {120, 200}, {120, 300}};
    mCallBack_LineGadget(battle(), phase);
    phase.mFinal();
    save();

    restart();
    std::map<float, engine::Point> lines;
    for (const ZynBattleData& line : battle().field.gadgets()) {
        lines[line.node().rotation()] = line.position();
        EXPECT_EQ(line.links.parent(), &unit("hero"));
    }
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_LT(distance(lines.at(90), {70, 200}), 1);
    EXPECT_LT(distance(lines.at(0), {120, 250}), 1);
}

} // namespace
