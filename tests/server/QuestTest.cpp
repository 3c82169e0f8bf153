#include "server/routes/QuestFeatures.h"
#include "tests/server/QuestServerTest.h"

namespace server {
namespace {

constexpr int64_t kPond = 1100201, kPondBoss = 1100203, kPoker = 6000201;
constexpr int kGone = 2008;

class Quests : public QuestServerTest {
protected:
    /// The game asks before it offers to go on with an interrupted quest.
    bool isOver(const Reply& started, bool isReadable, bool isRunning = true)
    {
        return client
            .post("/quests/resume", {{"challenge_id", started["challenge_id"].asInteger()},
                                     {"is_readable", isReadable},
                                     {"is_running", isRunning}})["is_over"]
            .asBoolean();
    }
    /// After a defeat, for a diamond.
    bool fightsOn(const Reply& started)
    {
        const int64_t offer = client.get("/continue/confirm")["transaction_id"].asInteger();
        return !client.post(
            "/continue/execute",
            {{"transaction_id", offer}, {"challenge_id", started["challenge_id"].asInteger()}})["errors"];
    }
};

TEST_F(Quests, TheStartHoldsTeamAndWaves)
{
    command("set cleared 1100202");
    const Reply started = start(kPondBoss);
    for (const char* place : {"main_1", "main_2", "supporter", "sub_1", "sub_2"})
        for (const char* key :
             {"hit_point", "real_reach", "size", "weight", "initial_velocity", "command_skill/skill_id"})
            EXPECT_GT(started["decks"].getValue(0).getValue(place).getValue(key).asInteger(), 0)
                << place << " " << key;
    EXPECT_TRUE(started["quest/smash_enabled"].asBoolean());
    ASSERT_EQ(started["battles"].getLength(), 3u);
    const ValueMediator boss = started["battles"].getValue(2).getValue("enemies").getValue(0);
    EXPECT_EQ(boss.getValue("number").asInteger(), 62);
    EXPECT_EQ(boss.getValue("enemy_id").asInteger(), 800000301);
    EXPECT_EQ(boss.getValue("hit_point").asInteger(), 24 * Tables(kTables).quest(kPondBoss)->strength);
    EXPECT_EQ(boss.getValue("command_skills").getValue(0).getValue("skill_id").asInteger(), 7002001);
}

TEST_F(Quests, StaminaIsTakenOnceAndAWinPaysOnce)
{
    const int64_t stamina = user("stamina"), money = user("current_money");
    const Reply started = start(kPond);
    EXPECT_EQ(user("stamina"), stamina);
    EXPECT_EQ(finish(started)["errors/code"].asInteger(), kGone) << "it isn't paid for";
    command("set stamina 3");
    EXPECT_TRUE(execute(started)["errors"]) << "it has been spent meanwhile";
    command("set stamina " + std::to_string(stamina));
    execute(started);
    EXPECT_FALSE(execute(started)["errors"]);
    EXPECT_EQ(user("stamina"), stamina - 4);

    const Reply won = finish(started, {}, "end");
    EXPECT_EQ(won["result/exp"].asInteger(), 240);
    EXPECT_EQ(won["user/level"].asInteger(), 2);
    EXPECT_EQ(won["user/stamina"].asInteger(), won["user/max_stamina"].asInteger())
        << "a new rank fills it up";
    EXPECT_EQ(copyOf(finish(started, {}, "end")["result"]).serialize(), copyOf(won["result"]).serialize());
    EXPECT_EQ(finish(started, {}, "other")["errors/code"].asInteger(), kGone);
    EXPECT_EQ(user("current_money"), money + 1600);
    EXPECT_EQ(gifts(), 1);
    win(kPond);
    EXPECT_EQ(gifts(), 1) << "only the first clear brings diamonds";
}

TEST_F(Quests, MembersGrowAndTheBestGrowsMost)
{
    command("set level 1");
    const Object report = {{"user_card_id", 3}, {"kill_count", 2}};
    const Reply won =
        win(kPond, {{"result", Object{{"battles", Array{Object{{"members", Array{report}}}}}}}});
    EXPECT_EQ(won["result/units"].getCount(), 4u);
    EXPECT_EQ(copyOf(won["result/units/1/changes/exp"]).serialize(), "[0,600]");
    EXPECT_EQ(copyOf(won["result/units/1/changes/level"]).serialize(), "[1,5]");
    EXPECT_EQ(copyOf(won["result/units/3/changes/exp"]).serialize(), "[0,900]");
    EXPECT_TRUE(won["result/units/3/mvp"].asBoolean());
    EXPECT_FALSE(won["result/drops"]) << "no enemy of this challenge was reported";
}

TEST_F(Quests, TheFortiethLevelBringsASoulChip)
{
    const auto changeOf = [](const Reply& won, const char* what) {
        return copyOf(won[(std::string("result/units/1/changes/") + what).c_str()]).serialize();
    };
    command("set level 39");
    Reply won = win(kPond);
    EXPECT_EQ(changeOf(won, "life_point"), "[3,3]");
    while (changeOf(won, "level") == "[39,39]")
        won = win(kPond);
    EXPECT_EQ(changeOf(won, "level"), "[39,40]");
    EXPECT_EQ(changeOf(won, "life_point"), "[3,4]");
}

TEST_F(Quests, AStartIsRefusedWhenSomethingIsAmiss)
{
    struct Case {
        const char* amiss;
        int64_t quest;
        const char* message;
    };
    const Case kCases[] = {
        {"set coins 0", 1100202, "はいれません"}, {"set coins 0", 4100101, "チケット"},
        {"set cleared 7000102", 7000103, "条件"}, {"set capacity 12", kPond, "BOX"},
        {"set stamina 3", kPond, "行動力"},
    };
    for (const Case& c : kCases) {
        command(c.amiss);
        EXPECT_NE(start(c.quest)["errors/message"].asString().find(c.message), std::string::npos)
            << c.message;
    }
    EXPECT_TRUE(start(1100101, {{"deck_order", 9}})["errors"]);
    EXPECT_EQ(start(1100103).status, 404);
}

TEST_F(Quests, ATeamThatCostsTooMuchStaysAtHome)
{
    ASSERT_TRUE(server->api().setNewcomer("veteran"));
    client = Client(*server);
    client.logIn("another-installation-0123456789");
    EXPECT_FALSE(start(kPond)["errors"]);
    command("set rank 1");
    EXPECT_NE(start(kPond)["errors/message"].asString().find("コスト"), std::string::npos);
}

TEST_F(Quests, AChallengeEndsWithANewStartOrGivingUp)
{
    const Reply first = start(kPond), second = start(kPond);
    EXPECT_EQ(execute(first)["errors/code"].asInteger(), kGone);
    execute(second);
    const Object named = {{"challenge_id", second["challenge_id"].asInteger()}};
    EXPECT_EQ(post(1100101, "finish", named)["errors/code"].asInteger(), kGone) << "it's for another quest";
    EXPECT_EQ(post(kPond, "retire", named)["user/stamina"].asInteger(), user("max_stamina") - 4);
    EXPECT_EQ(finish(second)["errors/code"].asInteger(), kGone);
}

TEST_F(Quests, ABattleThatIsFoughtOutPaysOnceHoweverLongItTook)
{
    command("give quest_ticket 41001 1");
    const Reply started = start(4100101);
    execute(started);
    setNow("2026-01-13T12:00:00"); // the laptop has slept for three days
    const int64_t id = started["challenge_id"].asInteger(), member = client.unitOf(2);
    EXPECT_FALSE(client.ask(WebRequest::kPut, "/quests/4100101/use_life_point",
                            {{"challenge_id", id}, {"user_card_id", member}})["errors"]);
    EXPECT_TRUE(fightsOn(started));
    EXPECT_GT(finish(started)["result/money"].asInteger(), 0);
    const Reply missions = client.get("/missions");
    constexpr int kWinSpecialQuests = 15;
    EXPECT_EQ(findById(missions["missions"], kWinSpecialQuests).getValue("progress").asInteger(), 1);

    EXPECT_EQ(finish(started)["errors/code"].asInteger(), kGone);
    client.post("/quests/resume", {{"challenge_id", id}, {"is_running", true}});
    command("has quest_ticket 41001 0");
}

TEST_F(Quests, WhatCannotGoOnIsGivenBackOnce)
{
    const int64_t most = user("max_stamina");
    const Reply unpaid = start(kPond);
    EXPECT_FALSE(isOver(unpaid, true, false)) << "it can still be paid";
    EXPECT_TRUE(isOver(unpaid, false, false));
    EXPECT_EQ(user("stamina"), most);

    command("set diamonds 1");
    command("give bought_diamonds 5");
    const Reply unreadable = start(kPond);
    execute(unreadable);
    for (int defeats = 0; defeats < 3; ++defeats)
        EXPECT_TRUE(fightsOn(unreadable));
    EXPECT_EQ(user("dpoint"), 3);
    const ValueMediator leader = unreadable["decks"].getValue(0).getValue("main_1");
    EXPECT_FALSE(client.ask(WebRequest::kPut, "/quests/" + std::to_string(kPond) + "/use_life_point",
                            {{"challenge_id", unreadable["challenge_id"].asInteger()},
                             {"user_card_id", leader.getValue("user_card_id").asInteger()}})["errors"]);
    EXPECT_FALSE(isOver(unreadable, true));
    EXPECT_EQ(user("stamina"), most - 4);
    for (int times = 0; times < 2; ++times)
        EXPECT_TRUE(isOver(unreadable, false));
    EXPECT_EQ(user("stamina"), most);
    EXPECT_EQ(user("dpoint"), 6);
    EXPECT_EQ(user("dpoint_paid"), 5);

    const Reply won = start(kPond);
    EXPECT_EQ(won["decks"].getValue(0).getValue("main_1/current_life_point").asInteger(),
              leader.getValue("current_life_point").asInteger());
    execute(won);
    finish(won);
    EXPECT_FALSE(isOver(won, true, false)) << "the game may lack only the answer";
    EXPECT_TRUE(isOver(won, true)) << "nobody fights for a result that won't be taken";

    command("give quest_ticket 41001 1");
    const Reply old = start(4100101);
    execute(old);
    setNow("2026-01-11T12:00:30");
    EXPECT_FALSE(isOver(old, true, false)) << "it's fought out, and the game has yet to report it";
    EXPECT_TRUE(isOver(old, true));
    command("has quest_ticket 41001 1");
    EXPECT_EQ(finish(old)["errors/code"].asInteger(), kGone) << "its price has come back";

    const int64_t stamina = user("stamina");
    const Reply withdrawn = start(kPond);
    execute(withdrawn);
    replaceTable("stages", "{}");
    GameServerTest::start();
    client = Client(*server);
    client.logIn(kInstallation);
    EXPECT_TRUE(isOver(withdrawn, true, false)) << "the quest has left the game, and no victory counts";
    EXPECT_EQ(user("stamina"), stamina);
}

TEST_F(Quests, AStagesLastQuestOpensTheNextAndItsTargetsPay)
{
    EXPECT_EQ(spotOf(client.get("/stage_maps"), 11003).getValue("status").asInteger(), 10);
    const Reply first = win(kPond);
    EXPECT_EQ(hooksOf(first), "open_next_quest ");
    const ValueMediator cards = first["result/cards"];
    EXPECT_EQ(cards.getValue(cards.getLength() - 1).getValue("number").asInteger(), 8)
        << "the target is sure";
    EXPECT_FALSE(win(1100202)["result/complete_reward"]);
    const Reply last = win(kPondBoss);
    EXPECT_EQ(hooksOf(last), "open_next_stage halvorth_advice ");
    EXPECT_EQ(last["result/stage_clear_reward/quantity"].asInteger(), 2);
    EXPECT_FALSE(last["result/stage_clear_reward/present_box"].asBoolean(true))
        << "the player has it at once";
    EXPECT_EQ(last["result/complete_reward/quantity"].asInteger(), 5);

    const Reply again = win(kPondBoss), map = client.get("/stage_maps");
    EXPECT_EQ(hooksOf(again), "");
    EXPECT_FALSE(again["result/stage_clear_reward"] || again["result/complete_reward"]);
    EXPECT_EQ(spotOf(map, 11002).getValue("status").asInteger(), 12);
    EXPECT_TRUE(spotOf(map, 11002).getValue("drop_completed").asBoolean());
    EXPECT_EQ(spotOf(map, 11003).getValue("status").asInteger(), 11);
}

TEST_F(Quests, TheLastStampOfASheetSendsItsRewardOnce)
{
    command("set cleared 3703");
    EXPECT_FALSE(win(370401)["result/collection_sheet_complete_now"].asBoolean(true));
    const int64_t before = gifts();
    const Reply last = win(370501);
    EXPECT_TRUE(last["result/collection_sheet_complete_now"].asBoolean());
    EXPECT_TRUE(last["result/collection_sheet/stages"].getValue(4).getValue("cleared").asBoolean());
    EXPECT_FALSE(win(370501)["result/collection_sheet_complete_now"].asBoolean(true));
    EXPECT_EQ(gifts(), before + 2) << "with the first clear's diamonds";
}

TEST_F(Quests, AGlitterIsFoundOnceAndOnlyInAnOpenStall)
{
    const auto find = [&](const std::string& stage) {
        const Object found = {{"event_data", R"({"stage_id": )" + stage + "}"}};
        return client.post("/map_events/1/achievement", found)["status"].asString() == "ok";
    };
    EXPECT_TRUE(find("3701"));
    for (const char* stage : {"3701", "3702", "3801", "11001", "x"})
        EXPECT_FALSE(find(stage)) << stage;
    const Reply maps = client.get("/maps");
    const ValueMediator glitter = maps.json.getRoot().getValue(0).getValue("map_events").getValue(0);
    EXPECT_EQ(glitter.getValue("data/remaining_count").asInteger(), 4);
    EXPECT_EQ(glitter.getValue("data/achieved_stage_ids").getValue(0).asInteger(), 3701);
}

TEST_F(Quests, AimsAddUpOverSeveralWinsAndPayOnce)
{
    const auto winWith = [&](const char* type) {
        return win(kPond, {{"quest_reward_condition_count", Array{nullptr, Object{{type, 1}}}}});
    };
    const Reply first = winWith("4");
    const ValueMediator aims = first["result/quest_rewards"].getValue(1).getValue("quest_reward_conditions");
    EXPECT_EQ(aims.getValue(0).getValue("status").asInteger(), 10);
    EXPECT_EQ(aims.getValue(1).getValue("status").asInteger(), 20);
    EXPECT_EQ(winWith("9")["result/rewards"].getValue(0).getValue("quantity").asInteger(), 1000);
    EXPECT_FALSE(winWith("9")["result/rewards"]);
}

TEST_F(Quests, LessonsPlayUntilTheirFirstClear)
{
    replaceTable("players/ready", R"({"units": [{"number": 2, "place": 1}]})");
    GameServerTest::start();
    client = Client(*server);
    client.logIn("another-installation-0123456789");
    EXPECT_EQ(client.get("/supporters")["supporters/npc"].getLength(), 1u);
    const Reply lesson = start(1100101);
    EXPECT_EQ(lesson["battles"].getValue(1).getValue("tutorial_id").asInteger(), 502);
    const ValueMediator enemy = lesson["battles"].getValue(1).getValue("enemies").getValue(0);
    EXPECT_EQ(enemy.getValue("drops").getValue(0).getValue("content_type").asString(), "LimitBreaker");
    win(1100101);
    EXPECT_EQ(start(1100101)["battles"].getValue(1).getValue("tutorial_id").asInteger(), 0);
    EXPECT_TRUE(win(1100102)["user/tutee_tutorial_quest"].asBoolean());
    EXPECT_FALSE(win(1000103)["user/tutee_tutorial_quest"].asBoolean(true));
}

TEST_F(Quests, EveryQuestCanBeWonInTheOrderOfTheTable)
{
    command("give quest_ticket 41001 1");
    command("give quest_ticket 41002 1");
    const Tables world(kTables);
    std::map<int64_t, std::string> hooks;
    const Reply units = client.get("/user_cards");
    for (const Stage& stage : world.stages())
        for (const Quest& quest : stage.quests) {
            if (stage.list == Stage::List::Tutorial) continue; // the server never hears of its battle
            // A tower's team begins empty, and its units can't go again.
            const bool isRequiem = stage.teams() == Stage::Teams::OneForAll;
            if (isRequiem || stage.teams() == Stage::Teams::OnePerFloor)
                client.post("/decks/" + std::to_string(isRequiem ? stage.quests.front().id : quest.id),
                            {{"deck", Object{{"card_1", units["user_cards"]
                                                            .getValue(quest.number)
                                                            .getValue("user_card_id")
                                                            .asInteger()}}}});
            if (quest.elements.empty() && quest.rarities.empty() && quest.groups.empty())
                hooks[quest.id] = hooksOf(win(quest.id));
            else
                command("set cleared " + std::to_string(quest.id));
        }
    EXPECT_EQ(hooks[1100503], "complete_stage halvorth_advice ");
    EXPECT_EQ(hooks[3100501], "ultimate_clear ");
    EXPECT_EQ(hooks[370101], "open_extra_quest open_next_stage ");
}

TEST_F(Quests, TheBuiltInLessonEndsWithForeignUnits)
{
    const Object battle = {{"enemies", Array{Object{{"enemy_id", 120145}}}},
                           {"members", Array{Object{{"user_card_id", 4}, {"kill_count", 3}}}}};
    const Reply won = win(900011, {{"result", Object{{"battles", Array{battle}}}}});
    EXPECT_TRUE(won["result"]);
    EXPECT_FALSE(won["result/drops"]);
    EXPECT_EQ(won["result/exp"].asInteger(), 0);
}

TEST_F(Quests, EachDayAnotherSpecialStageCostsHalf)
{
    EXPECT_EQ(start(4000101)["quest/cost"].asInteger(), 5);
    EXPECT_EQ(start(4000201)["quest/cost"].asInteger(), 10);
    setNow("2026-01-11T12:00:00");
    EXPECT_EQ(start(4000201)["quest/cost"].asInteger(), 5);
    const Reply map = client.get("/stage_maps/special");
    ASSERT_EQ(map["stage_map/conditions"].getLength(), 1u);
    const ValueMediator window = map["stage_map/conditions"].getValue(0);
    EXPECT_EQ(window.getValue("stage_id").asInteger(), 40002);
    EXPECT_LT(window.getValue("start_at").asInteger(), Clock::seconds());
    EXPECT_GT(window.getValue("closing_limit").asInteger(), Clock::seconds());
}

TEST_F(Quests, StarsTellHowHardAQuestIs)
{
    const auto starsOf = [](ValueMediator spot, size_t quest) {
        return spot.getValue("quests").getValue(quest).getValue("difficulty_level").asInteger();
    };
    const Reply special = client.get("/stage_maps/special");
    EXPECT_GT(starsOf(spotOf(special, 40001), 2), starsOf(spotOf(special, 40001), 0));
    EXPECT_EQ(starsOf(spotOf(client.get("/stage_maps"), 11001), 0), 1) << "without any, none is drawn";
}

TEST_F(Quests, AnExtraQuestIsFreeUntilItsFirstClear)
{
    constexpr int64_t kExtra = 370102;
    command("set cleared 3701");
    EXPECT_EQ(start(kExtra)["quest/cost"].asInteger(-1), 0);
    win(kExtra);
    EXPECT_GT(start(kExtra)["quest/cost"].asInteger(), 0);
}

TEST_F(Quests, ATicketIsGoodForOneEntryOrForItsTime)
{
    command("give quest_ticket 41001 1");
    command("give quest_ticket 41002 1");
    EXPECT_EQ(execute(start(4100101))["user/quest_tickets"].getLength(), 1u);
    EXPECT_TRUE(start(4100101)["errors"]);

    const Reply opened = execute(start(4100201));
    EXPECT_TRUE(opened["user/quest_tickets"]
                    .getValue(0)
                    .getValue("last_valid_period")
                    .asString()
                    .starts_with("2026-01-10 12:30"));
    EXPECT_TRUE(execute(start(4100201))["user"]);
    EXPECT_EQ(user("stamina"), user("max_stamina"));
    const Reply late = start(4100201);
    setNow("2026-01-10T12:31:00");
    EXPECT_TRUE(execute(late)["errors"]) << "the time was over before the quest was paid";
    EXPECT_TRUE(finish(late)["errors"]);
    EXPECT_TRUE(start(4100201)["errors"]);
}

TEST_F(Quests, ATicketForATimeComesBackWithTheQuestThatTookItOnceTheTimeIsOver)
{
    constexpr int64_t kStall = 4100201;
    const auto goInAt = [&](const char* now) {
        setNow(now);
        Reply started = start(kStall);
        EXPECT_TRUE(execute(started)["user"]) << now;
        return started;
    };
    command("give quest_ticket 41002 1");
    EXPECT_TRUE(isOver(goInAt("2026-01-10T12:00:00"), false));
    command("has quest_ticket 41002 0");

    const Reply later = goInAt("2026-01-10T12:20:00");
    setNow("2026-01-11T12:21:00");
    EXPECT_TRUE(isOver(later, true));
    command("has quest_ticket 41002 0");

    command("give quest_ticket 41002 1");
    const Reply first = goInAt("2026-01-11T13:00:00");
    setNow("2026-01-12T13:01:00");
    EXPECT_TRUE(isOver(first, true));
    command("has quest_ticket 41002 1");
}

TEST_F(Quests, SpentChipsComeBackAtFourAlsoAfterAClockThatWasAhead)
{
    command("set cleared 1000103");
    const auto hasRecoveredAt = [&](const char* now) {
        setNow(now);
        return client.get("/users/home")["life_point_daily_recovery"].asBoolean();
    };
    EXPECT_FALSE(hasRecoveredAt("2026-01-11T04:00:30"));
    EXPECT_FALSE(hasRecoveredAt("2026-01-10T12:00:00"));
    execute(start(kPoker));
    EXPECT_FALSE(hasRecoveredAt("2026-01-10T12:01:00"));
    EXPECT_TRUE(hasRecoveredAt("2026-01-11T04:00:30"));
}

TEST_F(Quests, TheLotteryDrawsThreeTimesADay)
{
    const char kInfo[] = "/stage_maps/random_stage_and_lottery_times_info";
    const auto draw = [&] {
        return client.get("/stage_maps/random")["stage_map/spots/quests"]
            .getValue(0)
            .getValue("quest_id")
            .asInteger();
    };
    const Object drawn = {{"random_quest_flag", true}};
    EXPECT_TRUE(client.get(kInfo)["stage_map/spots"].isNULL());
    EXPECT_TRUE(start(4000103, drawn)["errors"]);
    const int64_t first = draw(), second = draw(), third = draw();
    EXPECT_NE(first, second);
    EXPECT_EQ(draw(), third);

    const Reply started = start(third, drawn);
    execute(started);
    EXPECT_GT(finish(started)["result/money"].asInteger(), 0);
    const Reply spent = client.get(kInfo);
    EXPECT_FALSE(spent["stage_map/conditions"].isNULL()) << "the player comes back to it";
    EXPECT_TRUE(spent["stage_map/spots"].isNULL());
    EXPECT_EQ(spent["remaining_lottery_times"].asInteger(), 0);
    setNow("2026-01-11T12:00:00");
    EXPECT_EQ(client.get(kInfo)["remaining_lottery_times"].asInteger(), 3);
}

const RegisteredQuestFeature feature({.finish = [](Call& call, const Challenge& challenge, Answer& answer) {
    if (call.body.getValue("quest/test_refuses")) answer = fail(1, "だめ");
    if (call.body.getValue("quest/test_adds")) answer.body.object()["added"] = challenge.quest->id;
}});

TEST_F(Quests, AFeatureAddsToAnAnswerOrUndoesIt)
{
    const Reply started = start(kPond);
    execute(started);
    EXPECT_TRUE(finish(started, {{"test_refuses", true}})["errors"]);
    EXPECT_EQ(user("exp"), 0);
    EXPECT_EQ(finish(started, {{"test_adds", true}})["added"].asInteger(), kPond);
}

TEST_F(Quests, EventsBeginWithTheEndOfTheFirstStage)
{
    constexpr int64_t kFirst = 1100101, kSecond = 1100102, kLast = 1000103;
    ASSERT_TRUE(server->api().setNewcomer("novice"));
    client.logIn(std::string(kInstallation) + "novice");
    const auto banners = [&] { return client.get("/users/home")["banners"].getLength(); };
    EXPECT_EQ(banners(), 1u) << "the gacha's";
    for (const int64_t quest : {kFirst, kSecond, kLast}) {
        const Reply won = win(quest);
        EXPECT_EQ(bool(won["point_event"]), quest == kLast) << quest;
        EXPECT_EQ(bool(won["result/defeat_count_event"]), quest == kLast) << quest;
        if (quest == kFirst) EXPECT_EQ(hooksOf(won), "open_next_quest halvorth_advice ");
    }
    EXPECT_GT(banners(), 1u);
    const Reply home = client.get("/users/home");
    for (const ValueMediator banner : home["banners"])
        if (constexpr int kSpecialStages = 7; banner.getValue("target_page").asInteger() == kSpecialStages)
            EXPECT_EQ(banner.getValue("time_display_type").asInteger(), 0) << "they have no end";
}

TEST_F(GameServerTest, StartsAsEachPreparedPlayer)
{
    struct Case {
        const char* player;
        const char* key;
        int64_t value;
    };
    const Case kCases[] = {{"ready", "current_user/card_count", 13},
                           {"veteran", "current_user/level", 40},
                           {"veteran", "gift_count", 0},
                           {"pinched", "current_user/dpoint", 0},
                           {"pinched", "current_user/stamina", 0},
                           {"returning", "gift_count", 2}};
    for (const Case& c : kCases) {
        ASSERT_TRUE(server->api().setNewcomer(c.player));
        Client client(*server);
        client.logIn(std::string(kInstallation) + c.player);
        EXPECT_EQ(client.get("/users/home")[c.key].asInteger(-1), c.value) << c.player << " " << c.key;
    }
    EXPECT_FALSE(server->api().setNewcomer("nobody"));
}

TEST_F(Quests, AFriendIsListedApartAndBringsMorePoints)
{
    command("set friend 102");
    EXPECT_NE(server->api().run("set friend 5"), ""); // a guest is nobody's friend
    const Reply offered = client.get("/supporters");
    ASSERT_EQ(offered["supporters/fellows"].getLength(), 1u);
    const ValueMediator fellow = offered["supporters/fellows"].getValue(0);
    EXPECT_TRUE(fellow.getValue("friendly").asBoolean());
    EXPECT_EQ(fellow.getValue("add_point").asInteger(), 50);
    EXPECT_EQ(offered["supporters/adventurers"].getLength(), 7u);
    EXPECT_EQ(offered["supporters/adventurers"].getValue(0).getValue("add_point").asInteger(), 10);
    EXPECT_EQ(start(kPond)["user/fellow_count"].asInteger(), 1);
}

TEST_F(Quests, AContinueIsPaidOnceForEachOfferAndOnlyInARunningQuest)
{
    command("set diamonds 1");
    const Reply started = start(kPond);
    const auto offer = [&] { return client.get("/continue/confirm")["transaction_id"].asInteger(); };
    const auto errorOfPaying = [&](int64_t id) {
        const Object body = {{"transaction_id", id}, {"challenge_id", started["challenge_id"].asInteger()}};
        return client.post("/continue/execute", body)["errors/code"].asInteger();
    };
    const int64_t first = offer();
    EXPECT_EQ(errorOfPaying(first), kGone);
    execute(started);
    EXPECT_EQ(errorOfPaying(first), 0);
    EXPECT_EQ(errorOfPaying(first), 2010);
    EXPECT_EQ(errorOfPaying(offer()), 2011);
    EXPECT_EQ(user("dpoint"), 0);
}

TEST_F(Quests, OnlyTheGuestWhomAQuestNamesComesAlong)
{
    constexpr int64_t kWithGuest = 7000201, kGuest = 5, kStranger = 102;
    command("set cleared 1000103");
    const auto comes = [&](int64_t supporter) {
        const Reply started = start(kWithGuest, {{"supporter_id", supporter}});
        EXPECT_EQ(started["errors/message"].asString(), "");
        return bool(started["decks"].getValue(0).getValue("supporter"));
    };
    EXPECT_TRUE(comes(kGuest));
    EXPECT_FALSE(comes(kStranger));
}

TEST_F(Quests, AfterTheStoryItsDragonOffersToComeAlongOnEveryQuest)
{
    constexpr int64_t kDragon = 21;
    const auto companions = [&] {
        return client.get("/supporters")["supporters/fixed_supporters"].getLength();
    };
    EXPECT_EQ(companions(), 0u);
    EXPECT_FALSE(start(1100201, {{"supporter_id", kDragon}})["decks"].getValue(0).getValue("supporter"));
    command("set cleared 15001");
    EXPECT_EQ(companions(), 1u);
    EXPECT_TRUE(start(1100201, {{"supporter_id", kDragon}})["decks"].getValue(0).getValue("supporter"));
}

TEST_F(Quests, WhoStayedAtHomeLastTimeComesBack)
{
    const auto comebacks = [&] {
        std::vector<int64_t> numbers;
        const Reply started = start(1100201);
        for (const ValueMediator number : started["decks"].getValue(0).getValue("comeback_card_ids"))
            numbers.push_back(number.asInteger());
        return numbers;
    };
    win(1100201);
    EXPECT_TRUE(comebacks().empty());
    command("give unit 29 1");
    client.post("/decks/1", {{"deck", Object{{"card_4", client.unitOf(29)}}}});
    EXPECT_EQ(comebacks(), std::vector<int64_t>{29});
    win(1100201);
    EXPECT_TRUE(comebacks().empty());
}

TEST_F(Quests, EveryTenthRankBringsATeamAndRoomForFriends)
{
    const auto places = [](const Reply& reply) {
        return std::pair(whole(reply["user/deck_count"]), whole(reply["user/max_fellow"]));
    };
    command("set rank 9");
    EXPECT_EQ(places(win(1100201)), std::pair(5, 20));
    while (user("level") < 10)
        win(1100201);
    const Reply finished = win(1100201);
    EXPECT_EQ(places(finished), std::pair(6, 25));
    const Reply teams = client.get("/decks");
    ASSERT_EQ(teams["decks"].getLength(), 6u);
    EXPECT_TRUE(teams["decks"].getValue(5).getValue("card_1/user_card_id"));
}

TEST_F(Quests, TheCoinStorePaysABonusThatNoFactorTouches)
{
    command("set coins 0");
    const Reply finished = win(4000301);
    EXPECT_EQ(finished["result/constant_bonus_money"].asInteger(), 500);
    EXPECT_EQ(user("current_money"), finished["result/money"].asInteger() + 500);
    EXPECT_EQ(win(1100201)["result/constant_bonus_money"].asInteger(-1), 0);
}

TEST_F(Quests, SomeAreForCertainRaritiesOrGroupsOnly)
{
    const struct {
        int64_t quest;
        const char* list;
        std::vector<int64_t> ids;
        int64_t admitted, refused;
    } kQuests[] = {{7000105, "rarity_regulation_ids", {1, 2}, 16, 2},
                   {7000106, "attribute_regulation_ids", {11}, 25, 16}};
    command("set cleared 7000105");
    for (const auto& c : kQuests) {
        const Reply map = client.get("/stage_maps/special");
        std::vector<int64_t> ids;
        for (const ValueMediator listing : spotOf(map, 70001).getValue("quests"))
            if (listing.getValue("quest_id").asInteger() == c.quest)
                for (const ValueMediator id : listing.getValue(c.list))
                    ids.push_back(id.asInteger());
        EXPECT_EQ(ids, c.ids);
        for (const int64_t leader : {c.refused, c.admitted}) {
            const Object alone = {{"card_1", client.unitOf(leader)},
                                  {"card_2", nullptr},
                                  {"card_3", nullptr},
                                  {"card_4", nullptr}};
            client.post("/decks/1", {{"deck", alone}});
            EXPECT_EQ(bool(start(c.quest, {{"supporter_id", 5}})["errors"]), leader == c.refused) << leader;
        }
    }
}

TEST_F(Quests, AStallOpensEarlyOnSomeDays)
{
    const auto early = [&] {
        const Reply maps = client.get("/maps");
        const ValueMediator stalls = maps.json.getRoot().getValue(0).getValue("stages");
        return stalls.getValue(4).getValue("preceding").asBoolean();
    };
    command("set cleared 370301");
    EXPECT_FALSE(early());
    EXPECT_TRUE(start(370501)["errors"]);
    setNow("2026-01-12T12:00:00");
    EXPECT_TRUE(early());
    EXPECT_FALSE(start(370501)["errors"]);
    command("set cleared 370401");
    EXPECT_FALSE(early());
}

TEST_F(Quests, AStageThatHasOpenedAnotherIsAskedForWithAllOfThem)
{
    command("set cleared 6000102");
    EXPECT_FALSE(client.get("/stage_maps/60001")["reacquire"].asBoolean());
    win(6000103);
    EXPECT_TRUE(client.get("/stage_maps/60001")["reacquire"].asBoolean());
    win(6000401);
    EXPECT_FALSE(client.get("/stage_maps/60001")["reacquire"].asBoolean());
}

TEST_F(Quests, SomeAllowNoContinue)
{
    constexpr int64_t kNoWayBack = 7000102;
    command("set cleared 7000101");
    const Reply started = start(kNoWayBack);
    execute(started);
    const int64_t before = user("dpoint");
    const Object body = {{"transaction_id", client.get("/continue/confirm")["transaction_id"].asInteger()},
                         {"challenge_id", started["challenge_id"].asInteger()}};
    EXPECT_EQ(client.post("/continue/execute", body).status, 400);
    EXPECT_EQ(user("dpoint"), before);
}

TEST_F(GameServerTest, KeepsCommandsUntilThePlayerIsThere)
{
    command("set coins 7");
    command("give coins 3");
    EXPECT_NE(server->api().run("give gold 3"), "");
    Client client(*server);
    client.logIn(kInstallation);
    EXPECT_EQ(client.get("/users/home")["current_user/current_money"].asInteger(), 10);
}

} // namespace
} // namespace server
