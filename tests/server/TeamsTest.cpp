#include "server/rules/Calendar.h"
#include "tests/server/GameServerTest.h"

#include <gmock/gmock.h>

#include <random>
#include <set>

using testing::ElementsAre;

namespace server {
namespace {

/// The first team is full; the second has its leader alone.
class Teams : public GameServerTest {
protected:
    Teams() { client.logIn(kInstallation); }

    /// Those of a team's members, the leader first; 0 for nobody.
    std::vector<int64_t> idsOf(size_t team)
    {
        const Reply teams = client.get("/decks");
        std::vector<int64_t> ids;
        for (int position = 1; position <= 4; ++position)
            ids.push_back(teams["decks"]
                              .getValue(team - 1)
                              .getValue("card_" + std::to_string(position) + "/user_card_id")
                              .asInteger());
        return ids;
    }

    int64_t change(int64_t team, const Object& places)
    {
        return codeOf(client.post("/decks/" + std::to_string(team), {{"deck", places}}));
    }
    static int64_t codeOf(const Reply& reply)
    {
        EXPECT_EQ(reply.status, 200);
        return reply["errors/code"].asInteger();
    }

    Client client{*server};
};

constexpr int kIsFixed = 24010, kUnitIsGone = 24011, kTooCostly = 24012, kBadName = 24013, kNoRoom = 24014;

TEST_F(Teams, MembersTradePlacesJoinAndLeave)
{
    const std::vector<int64_t> before = idsOf(1);
    EXPECT_EQ(change(1, {{"card_1", before[2]}, {"card_3", before[0]}}), 0);
    EXPECT_THAT(idsOf(1), ElementsAre(before[2], before[1], before[0], before[3]));

    // Who is replaced was no member before: the game names no place for it.
    command("give unit 5 1");
    const int64_t newcomer = client.unitOf(5);
    EXPECT_EQ(change(1, {{"card_-1", before[1]}, {"card_2", newcomer}}), 0);
    EXPECT_THAT(idsOf(1), ElementsAre(before[2], newcomer, before[0], before[3]));

    EXPECT_EQ(change(1, {{"card_4", nullptr}}), 0);
    EXPECT_THAT(idsOf(1), ElementsAre(before[2], newcomer, before[0], 0));
    // Named for one place only, a member leaves the other.
    EXPECT_EQ(change(1, {{"card_4", newcomer}}), 0);
    EXPECT_THAT(idsOf(1), ElementsAre(before[2], 0, before[0], newcomer));
}

TEST_F(Teams, NobodyHasTwoRoles)
{
    ASSERT_TRUE(server->api().setNewcomer("veteran"));
    client.logIn("veteran0123456789abcdef012345678");
    const int64_t leader = client.unitOf(30), white = client.unitOf(24), fox = client.unitOf(2);
    EXPECT_EQ(change(1, {{"card_2", fox}, {"card_4", fox}}), 0);
    EXPECT_EQ(std::ranges::count(idsOf(1), fox), 1);

    // Who is named beside a member whom they have lent an ability lends it no more.
    client.post("/decks/1/position/1/attach", {{"attachments", Array{white}}});
    EXPECT_EQ(change(1, {{"card_1", leader}, {"card_3", white}}), 0);
    const Reply teams = client.get("/decks");
    const ValueMediator member = teams["decks"].getValue(0).getValue("card_1");
    EXPECT_EQ(member.getValue("user_card_id").asInteger(), leader);
    EXPECT_EQ(member.getValue("attachments").getLength(), 0u);
}

/// Who serves the team of an answer, in any role.
std::vector<int64_t> rolesIn(const Reply& changed)
{
    std::vector<int64_t> ids = {changed["deck/link_skill_card/user_card_id"].asInteger()};
    for (const char* place : {"card_1", "card_2", "card_3", "card_4"}) {
        const ValueMediator member = changed["deck"].getValue(place);
        ids.push_back(member.getValue("user_card_id").asInteger());
        for (const char* list : {"attachments", "imitate_attachments"})
            for (const ValueMediator unit : member.getValue(list))
                ids.push_back(unit.getValue("user_card_id").asInteger());
    }
    std::erase(ids, 0);
    return ids;
}

TEST_F(Teams, StayInOrderWhateverIsAskedInWhateverOrder)
{
    ASSERT_TRUE(server->api().setNewcomer("veteran"));
    client.logIn("veteran0123456789abcdef012345678");
    std::vector<int64_t> units = {0};
    for (const int number : {30, 12, 6, 18, 24, 32, 17, 4, 10, 26, 74})
        units.push_back(client.unitOf(number));
    // The player's own, a tower's, and one whose leader is lent.
    constexpr const char* kTeams[] = {"1", "2", "5000101", "3000102"};

    std::mt19937 random(1);
    const auto unit = [&] { return units[random() % units.size()]; };
    const auto place = [&] { return std::to_string(1 + random() % 4); };
    int changes = 0;
    for (int step = 0; step < 250; ++step) {
        const std::string team = std::string("/decks/") + kTeams[random() % std::size(kTeams)];
        const int64_t kept = 1 + random() % 2;
        Object body;
        Reply reply;
        switch (random() % 5) {
        case 0:
            body["deck"] = Object{{"card_" + place(), unit()}, {"card_" + place(), unit()}};
            reply = client.post(team, body);
            break;
        case 1:
            body["attachments"] = Array{unit(), unit()};
            body["imitate_attachments"] = Array{unit(), unit()};
            reply = client.post(team + "/position/" + place() + "/attach", body);
            break;
        case 2:
            body["link_slot_user_card_id"] = unit();
            reply = client.ask(WebRequest::kPut, team + "/link_skill", body);
            break;
        case 3: client.post("/user_kept_decks/" + std::to_string(kept), {{"user_deck_id", 1}}); break;
        default: body["user_kept_deck_id"] = kept; reply = client.post(team + "/load", body);
        }
        if (!reply["deck"]) continue;
        ++changes;
        const std::vector<int64_t> roles = rolesIn(reply);
        ASSERT_EQ(std::set(roles.begin(), roles.end()).size(), roles.size())
            << step << ": " << team << " " << Json(body).serialize().value_or("");
        for (int member = 1; member <= 4; ++member)
            ASSERT_GE(reply[("deck/card_" + std::to_string(member) + "/remaining_charm").c_str()].asInteger(),
                      0);
    }
    EXPECT_GT(changes, 50);
}

TEST_F(Teams, ARefusalLeavesTheTeamAsItWas)
{
    const std::vector<int64_t> before = idsOf(1);
    EXPECT_EQ(change(1, {{"card_1", before[1]}, {"card_2", 999999}}), kUnitIsGone);

    Object places;
    command("set rank 1");
    for (const int number : {6, 12, 18, 30}) {
        command("give unit " + std::to_string(number) + " 1");
        places["card_" + std::to_string(places.size() + 1)] = client.unitOf(number);
    }
    EXPECT_EQ(change(1, places), kTooCostly);
    EXPECT_EQ(idsOf(1), before);
    EXPECT_EQ(codeOf(client.ask(WebRequest::kPut, "/decks/1/update_name",
                                {{"deck_name", "一二三四五六七八九十一"}})),
              kBadName);

    // A team that is too costly already may get cheaper, step by step.
    command("set rank 10");
    EXPECT_EQ(change(1, places), 0);
    command("set rank 1");
    EXPECT_EQ(change(1, {{"card_4", before[3]}}), 0);
}

TEST_F(Teams, ThoseOfAnotherPlayerCannotBeChanged)
{
    const Reply theirs = client.get("/users/101/decks");
    const std::string team =
        "/decks/" + std::to_string(theirs["decks"].getValue(0).getValue("deck_id").asInteger());
    const std::vector<int64_t> before = idsOf(1);
    EXPECT_EQ(client.post(team + "/position/1/attach", {{"attachments", Array{}}}).status, 404);
    EXPECT_EQ(client.post(team + "/reset", {}).status, 404);
    EXPECT_EQ(idsOf(1), before);
}

TEST_F(Teams, AMemberIsLentAnAbilityForEachOfItsSlots)
{
    ASSERT_TRUE(server->api().setNewcomer("veteran"));
    client.logIn("veteran0123456789abcdef012345678");
    const int64_t fox = client.unitOf(2), red = client.unitOf(6), white = client.unitOf(24),
                  gold = client.unitOf(32);
    const auto attach = [&](const Array& units) {
        return client.post("/decks/1/position/1/attach", {{"attachments", units}});
    };
    EXPECT_EQ(codeOf(attach({client.unitOf(77), white, gold, client.unitOf(17)})), 0);
    // The one that its player builds has room for one, unless more is built.
    EXPECT_EQ(change(2, {{"card_1", client.unitOf(79)}}), 0);
    EXPECT_EQ(codeOf(client.post("/decks/2/position/1/attach", {{"attachments", Array{white, gold}}})),
              kNoRoom);
    const Reply teams = client.get("/decks");
    const ValueMediator member = teams["decks"].getValue(0).getValue("card_1");
    EXPECT_EQ(member.getValue("ability_slot_2/user_card_id").asInteger(), white);
    EXPECT_EQ(member.getValue("remaining_charm").asInteger(), 0);

    // Who becomes a member lends nothing any more, and a link unit is of the leader's element.
    EXPECT_EQ(change(1, {{"card_4", white}}), 0);
    EXPECT_FALSE(
        client.get("/decks")["decks"].getValue(0).getValue("card_1/ability_slot_2/user_card_id").asInteger());
    const auto link = [&](int64_t unit) {
        return client.ask(WebRequest::kPut, "/decks/1/link_skill", {{"link_slot_user_card_id", unit}}).status;
    };
    EXPECT_EQ(link(gold), 400);
    EXPECT_EQ(link(fox), 400) << "it has no link skill";
    EXPECT_EQ(change(1, {{"card_1", fox}}), 0);
    EXPECT_EQ(link(red), 200);
    client.post("/user_kept_decks/1", {{"user_deck_id", 1}});
    client.post("/decks/1/reset", {});
    const Reply back = client.post("/decks/1/load", {{"user_kept_deck_id", 1}});
    EXPECT_EQ(back["deck/link_skill_card/user_card_id"].asInteger(), red);
}

TEST_F(Teams, AnAbilityIsCopiedWhereItFits)
{
    ASSERT_TRUE(server->api().setNewcomer("veteran"));
    client.logIn("veteran0123456789abcdef012345678");
    const int64_t chick = client.unitOf(74), wolf = client.unitOf(4), stranger = client.unitOf(5);
    constexpr int kPosition = 3; // the red dragon's
    const auto attach = [&](int64_t supporter, int64_t imitated) {
        return client.post("/decks/1/position/3/attach", {{"attachments", Array{nullptr, supporter}},
                                                          {"imitate_attachments", Array{0, imitated}}});
    };
    EXPECT_EQ(attach(wolf, chick).status, 400) << "the wolf copies nobody";
    EXPECT_EQ(attach(chick, stranger).status, 400) << "it has no ability yet";
    EXPECT_EQ(attach(chick, chick).status, 400) << "it lends its own already";
    EXPECT_EQ(codeOf(attach(chick, 999999)), kUnitIsGone);
    EXPECT_EQ(codeOf(attach(chick, wolf)), 0);

    const Reply teams = client.get("/decks");
    const ValueMediator member = teams["decks"].getValue(0).getValue("card_" + std::to_string(kPosition));
    EXPECT_EQ(member.getValue("attachments").getLength(), 1u);
    EXPECT_EQ(member.getValue("imitate_attachments").getLength(), 4u) << "one for each slot";
    EXPECT_EQ(member.getValue("imitate_attachments").getValue(1).getValue("user_card_id").asInteger(), wolf);
}

TEST_F(Teams, AKeptCopyComesBackWithoutThoseWhoHaveLeft)
{
    const std::vector<int64_t> before = idsOf(1);
    EXPECT_EQ(client.get("/user_kept_decks")["decks"].getLength(), 5u);
    EXPECT_EQ(codeOf(client.post("/user_kept_decks/2", {{"user_deck_id", 1}})), 0);
    EXPECT_EQ(client.get("/user_kept_decks")["decks"].getValue(1).getValue("card_1/user_card_id").asInteger(),
              before[0]);
    EXPECT_EQ(client.post("/user_kept_decks/6", {{"user_deck_id", 1}}).status, 404)
        << "there is no sixth slot";

    EXPECT_EQ(codeOf(client.post("/decks/1/reset", {})), 0);
    EXPECT_THAT(idsOf(1), ElementsAre(0, 0, 0, 0));
    Reply loaded = client.post("/decks/1/load", {{"user_kept_deck_id", 2}});
    EXPECT_EQ(codeOf(loaded), 0);
    EXPECT_FALSE(loaded["message"]);
    EXPECT_EQ(idsOf(1), before);
    const Reply missions = client.get("/missions");
    constexpr int kEditTeam = 41;
    EXPECT_EQ(findById(missions["missions"], kEditTeam).getValue("status").asInteger(), 1);

    client.post("/decks/1/reset", {});
    ASSERT_EQ(codeOf(client.post("/user_cards/disposal", {{"target_ids", Array{before[3]}}})), 0);
    loaded = client.post("/decks/1/load", {{"user_kept_deck_id", 2}});
    EXPECT_TRUE(loaded["message"]) << "the player is told why somebody is missing";
    EXPECT_THAT(idsOf(1), ElementsAre(before[0], before[1], before[2], 0));
}

/// The game takes a kept team without a leader for an empty sheet, and offers nothing to do with it.
TEST_F(Teams, WhoIsLeftOfAKeptTeamLeadsIt)
{
    const std::vector<int64_t> before = idsOf(1);
    client.post("/user_kept_decks/1", {{"user_deck_id", 1}});
    for (int team = 1; team <= 5; ++team)
        client.post("/decks/" + std::to_string(team) + "/reset", {});
    ASSERT_EQ(codeOf(client.post("/user_cards/disposal", {{"target_ids", Array{before[0]}}})), 0);
    const Reply kept = client.get("/user_kept_decks");
    EXPECT_EQ(kept["decks"].getValue(0).getValue("card_1/user_card_id").asInteger(), before[1]);
    EXPECT_TRUE(client.post("/decks/1/load", {{"user_kept_deck_id", 1}})["message"]);
    EXPECT_THAT(idsOf(1), ElementsAre(before[1], 0, before[2], before[3]));
}

TEST_F(Teams, ACharacterBattleLendsMembersAndClosesPlaces)
{
    const Reply teams = client.get("/decks?event_character_battle=true");
    ASSERT_EQ(teams["decks"].getLength(), 3u);
    const ValueMediator rankD = teams["decks"].getValue(1);
    EXPECT_EQ(rankD.getValue("character_battle/rank").asString(), "D");
    EXPECT_EQ(rankD.getValue("card_1/number").asInteger(), 79);
    EXPECT_FALSE(rankD.getValue("card_1/character_battle/enable_change_card").asBoolean());
    EXPECT_TRUE(rankD.getValue("card_2").isNULL()) << "the player's choice";
    EXPECT_FALSE(rankD.getValue("card_4/character_battle/enable_card_frame").asBoolean(true));

    const int64_t quest = rankD.getValue("deck_id").asInteger(), mine = client.unitOf(12);
    EXPECT_EQ(change(quest, {{"card_1", mine}}), kIsFixed);
    EXPECT_EQ(change(quest, {{"card_4", mine}}), kIsFixed);
    command("give unit 79 1");
    EXPECT_EQ(change(quest, {{"card_2", client.unitOf(79)}}), kIsFixed) << "its double is there already";
    EXPECT_EQ(change(quest, {{"card_2", mine}}), 0);

    command("set cleared 3000101");
    const auto start = [&](int64_t id, int64_t team) {
        return client.post("/quests/" + std::to_string(id) + "/start", {{"deck_order", team}});
    };
    const Reply started = start(quest, 2);
    EXPECT_EQ(started["decks"].getValue(0).getValue("main_1/number").asInteger(), 79);
    EXPECT_EQ(started["decks"].getValue(0).getValue("main_2/user_card_id").asInteger(), mine);
    EXPECT_EQ(started["decks"].getValue(0).getValue("leader_skill_ids").getValue(0).asInteger(),
              rankD.getValue("card_1/leader_skill/skill_id").asInteger());
    constexpr int64_t kOfStory = 1100201;
    EXPECT_EQ(codeOf(start(kOfStory, 1)), 0);
    EXPECT_NE(codeOf(start(kOfStory, quest)), 0) << "who is lent for one battle fights in no other";

    client.post("/user_kept_decks/1", {{"user_deck_id", 1}});
    const std::string path = "/decks/" + std::to_string(quest) + "/load";
    const Reply loaded = client.post(path, {{"user_kept_deck_id", 1}});
    EXPECT_EQ(loaded["deck/card_1/number"].asInteger(), 79) << "a kept team fills only the open places";
    EXPECT_EQ(loaded["deck/card_2/user_card_id"].asInteger(), idsOf(1)[1]);
    EXPECT_FALSE(loaded["deck/card_4/user_card_id"]);
}

TEST_F(Teams, AClearedFloorLocksItsTeamUntilItIsGivenUp)
{
    constexpr int64_t kFirst = 5000101, kSecond = 5000102;
    const auto floor = [&](size_t index) {
        return client.get("/decks?stage_id=50001")["decks"]
            .getValue(index)
            .getValue("tower_battle/locked")
            .asBoolean();
    };
    const auto start = [&](int64_t quest) {
        return client.post("/quests/" + std::to_string(quest) + "/start", {{"deck_order", 1}});
    };
    command("set cleared 1000103");
    const int64_t dragon = client.unitOf(12), fox = client.unitOf(2);
    ASSERT_EQ(change(kFirst, {{"card_1", dragon}}), 0);
    ASSERT_EQ(change(kSecond, {{"card_1", fox}, {"card_2", dragon}}), 0);
    EXPECT_NE(codeOf(start(kSecond)), 0) << "the first floor comes first";

    const int64_t challenge = start(kFirst)["challenge_id"].asInteger();
    const Object body = {{"challenge_id", challenge}};
    client.post("/quests/5000101/execute", body);
    EXPECT_EQ(codeOf(client.post("/quests/5000101/finish", body)), 0);
    EXPECT_TRUE(floor(0));
    EXPECT_EQ(client.get("/decks?stage_id=50001")["decks"].getValue(1).getValue("total_cost").asInteger(), 11)
        << "the dragon has left the second floor's team";
    EXPECT_EQ(change(kFirst, {{"card_1", fox}}), kIsFixed);
    EXPECT_EQ(change(kSecond, {{"card_2", dragon}}), kIsFixed) << "it has fought below";
    ASSERT_EQ(change(kSecond, {{"card_1", client.unitOf(7)}}), 0);
    EXPECT_EQ(codeOf(client.ask(WebRequest::kPut, "/decks/5000102/link_skill",
                                {{"link_slot_user_card_id", dragon}})),
              kIsFixed)
        << "in no other role either";
    EXPECT_EQ(codeOf(start(kSecond)), 0);

    EXPECT_EQ(codeOf(client.put("/decks/5000101/unlock")), 0);
    EXPECT_FALSE(floor(0));
    EXPECT_EQ(change(kSecond, {{"card_2", dragon}}), 0);
    EXPECT_NE(codeOf(start(kSecond)), 0);
}

/// Lists grey out whom the server wouldn't let go.
TEST_F(Teams, WhoStandsInATowerIsInUse)
{
    command("give unit 5 1");
    const int64_t climber = client.unitOf(5);
    ASSERT_EQ(change(5000101, {{"card_1", climber}}), 0);
    const Reply units = client.get("/user_cards/?since_update_at=0&deck_user_cards_option=1");
    std::set<int64_t> inUse;
    for (const ValueMediator id : units["deck_user_card_ids"])
        inUse.insert(id.asInteger());
    EXPECT_TRUE(inUse.contains(climber));
    EXPECT_NE(codeOf(client.post("/user_cards/disposal", {{"target_ids", Array{climber}}})), 0);
}

/// Lists show only one mark on a unit, and "new" goes before the team's.
TEST_F(Teams, WhoHasAPlaceIsNotNewAnyMore)
{
    command("give unit 76 1");
    command("give unit 395 1");
    const int64_t member = client.unitOf(76), other = client.unitOf(395);
    setNow("2026-01-10T13:00:00");
    const auto isNew = [&](int64_t unit) {
        // Also an answer without the unit tells whether it's new: the game forgets what the last one said.
        const Reply units = client.get("/user_cards/?since_update_at=" + std::to_string(Calendar::now()));
        std::set<int64_t> latest;
        for (const ValueMediator id : units["latest_card_ids"])
            latest.insert(id.asInteger());
        return latest.contains(unit);
    };
    EXPECT_TRUE(isNew(member));
    ASSERT_EQ(change(1, {{"card_2", member}}), 0);
    EXPECT_FALSE(isNew(member));
    EXPECT_TRUE(isNew(other));
}

TEST_F(Teams, SoulChipsAreSoldAtThePriceThatWasShown)
{
    ASSERT_TRUE(server->api().setNewcomer("pinched"));
    client.logIn("pinched0123456789abcdef012345678");
    const int64_t fox = client.unitOf(2), dragon = client.unitOf(12);
    const auto recover = [&](const std::string& path, const Array& ids, int64_t price) {
        return client.ask(WebRequest::kPut, "/user_cards/" + path,
                          {{"user_card_ids", ids}, {"total_recover_life_point_money", price}});
    };
    const std::string one = std::to_string(fox) + "/recover_life_point", all = "full_recover_life_point";
    EXPECT_EQ(codeOf(recover(one, {}, 500)), 13002);
    command("give coins 3000");
    EXPECT_EQ(codeOf(recover(one, {}, 1)), 13003);
    EXPECT_EQ(recover(one, {}, 500)["recovery_result/current_life_point"].asInteger(), 1);
    EXPECT_EQ(codeOf(recover(all, {fox, fox}, 2000)), 13003) << "each unit once";
    EXPECT_EQ(recover(all, {fox, dragon}, 1500)["recovery_result/current_money"].asInteger(), 1000);
    EXPECT_EQ(codeOf(recover(one, {}, 500)), 13001);
}

} // namespace
} // namespace server
