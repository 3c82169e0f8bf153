#pragma once

#include "tests/server/GameServerTest.h"

#include "framework/core/util/Random.h"

namespace server {

/// Plays quests as the game does, without fighting them.
class QuestServerTest : public GameServerTest {
protected:
    QuestServerTest()
    {
        gorvanBase::Random::setSeed(1);
        client.logIn(kInstallation);
    }

    int64_t user(const std::string& name)
    {
        return client.get("/users/home")[("current_user/" + name).c_str()].asInteger();
    }
    /// How many wait in the gift box.
    int64_t gifts() { return client.get("/users/home")["gift_count"].asInteger(); }

    Reply post(int64_t quest, const char* step, const Object& body)
    {
        return client.post("/quests/" + std::to_string(quest) + "/" + step, body);
    }
    Reply start(int64_t quest, const Object& more = {})
    {
        return post(quest, "start", overlaid({{"deck_order", 1}, {"supporter_id", 101}}, more));
    }
    /// Where chips are bet, the leader bets one.
    Reply execute(const Reply& started)
    {
        const int64_t leader = started["decks"].getValue(0).getValue("main_1/number").asInteger();
        return post(started["quest/quest_id"].asInteger(), "execute",
                    {{"challenge_id", started["challenge_id"].asInteger()},
                     {"bet_life_points", Array{Json(Array{leader, 1})}}});
    }

    /// Reports all enemies of the start as beaten.
    Reply finish(const Reply& started, const Object& quest = {}, const std::string& key = "")
    {
        const Object result = {{"battles", copyOf(started["battles"])}};
        return post(started["quest/quest_id"].asInteger(), "finish",
                    {{"challenge_id", started["challenge_id"].asInteger()},
                     {"request_key", key},
                     {"quest", overlaid({{"result", result}}, quest)}});
    }

    Reply win(int64_t quest, const Object& report = {})
    {
        command("set stamina 50");
        const Reply started = start(quest);
        EXPECT_EQ(started["errors/message"].asString(), "") << quest;
        execute(started);
        return finish(started, report);
    }

    static std::string hooksOf(const Reply& finished)
    {
        std::string hooks;
        for (const ValueMediator hook : finished["result/hook_commands"])
            hooks += hook.getValue("command").asString() + " ";
        return hooks;
    }

    static ValueMediator spotOf(const Reply& map, int64_t stage)
    {
        for (const ValueMediator spot : map["stage_map/spots"])
            if (spot.getValue("stage_id").asInteger() == stage) return spot;
        return {};
    }

    Client client{*server};
};

} // namespace server
