#include "tests/server/GameServerTest.h"

namespace server {
namespace {

/// The veteran's units, as they grow.
class GrowthTest : public GameServerTest {
protected:
    GrowthTest()
    {
        EXPECT_TRUE(server->api().setNewcomer("veteran"));
        game.logIn(kInstallation);
    }

    int64_t owned(const char* list, int place = 0)
    {
        return game.get("/item_box")[list].getValue(place).getValue("quantity").asInteger();
    }

    Reply needs(int64_t id)
    {
        return game.get("/composition_limit_breaks/?master_user_card_id=" + std::to_string(id));
    }
    Reply breakLimit(int64_t id, const std::string& key)
    {
        return game.post("/composition_limit_breaks/execute",
                         {{"master_user_card_id", id}, {"request_key", key}});
    }
    Reply steps(int64_t id, int skill)
    {
        return game.get("/composition_anti_area_skills/confirm/?user_card_id=" + std::to_string(id) +
                        "&anti_area_skill_id=" + std::to_string(skill));
    }
    Reply grow(int64_t id, int skill, int levels, const std::string& key)
    {
        return game.post("/composition_anti_area_skills/execute", {{"user_card_id", id},
                                                                   {"anti_area_skill_id", skill},
                                                                   {"grow_up_level_num", levels},
                                                                   {"request_key", key}});
    }

    Client game{*server};
};

constexpr int kFox = 2, kDragon = 6; // SR at its last level, and SSR without limit breaks left
constexpr int kMudProof = 10100001, kFireProof = 10500001;

TEST_F(GrowthTest, ALimitBreakDoesOnceWhatItPromised)
{
    const int64_t fox = game.unitOf(kFox);
    const int64_t stones = owned("limit_breakers");
    const Reply promised = needs(fox);
    EXPECT_EQ(promised["can_limit_break"].asInteger(), 1);
    EXPECT_EQ(promised["materials"].getValue(0).getValue("material_id").asInteger(), 1);
    EXPECT_EQ(promised["materials"].getValue(0).getValue("need_material_quantity").asInteger(), 2);

    for (int tries = 0; tries < 2; ++tries) {
        const Reply done = breakLimit(fox, "once");
        EXPECT_EQ(done["before_master_user_card/max_level"].asInteger(), 40);
        EXPECT_GT(done["after_master_user_card/attack"].asInteger(),
                  done["before_master_user_card/attack"].asInteger());
        for (const char* key : {"after_master_user_card/max_level", "after_master_user_card/attack"})
            EXPECT_EQ(done[key].asInteger(), promised[key].asInteger()) << key;
        EXPECT_TRUE(done["after_master_user_card/support_skill/enabled"].asBoolean());
        EXPECT_EQ(done["got_ring_quantity"].asInteger(), 1);
        EXPECT_EQ(owned("limit_breakers"), stones - 2);
    }
    EXPECT_EQ(needs(fox)["can_limit_break"].asInteger(), 0) << "it isn't at its new last level";
    EXPECT_TRUE(breakLimit(fox, "too low")["errors"]);
    EXPECT_TRUE(breakLimit(game.unitOf(kDragon), "no more")["errors"]);
    EXPECT_TRUE(breakLimit(987654, "nobody")["errors"]);
    EXPECT_EQ(owned("limit_breakers"), stones - 2);
}

TEST_F(GrowthTest, WithoutStonesNoLimitBreaks)
{
    command("set stone 1 1");
    EXPECT_EQ(needs(game.unitOf(kFox))["can_limit_break"].asInteger(), 0);
    EXPECT_TRUE(breakLimit(game.unitOf(kFox), "poor")["errors"]);
    EXPECT_EQ(owned("limit_breakers"), 1);
}

TEST_F(GrowthTest, TheFifthBreakTakesAStoneThatOnlyCampaignsBring)
{
    const int64_t guide = game.unitOf(77); // has four
    command("set level 99");
    command("set stone 6 2");
    const Reply promised = needs(guide);
    const ValueMediator material = promised["materials"].getValue(0);
    EXPECT_EQ(material.getValue("material_id").asInteger(), 6);
    EXPECT_TRUE(material.getValue("sp_campaign").asBoolean());
    const Reply done = breakLimit(guide, "fifth");
    EXPECT_EQ(done["after_master_user_card/limit_break_count"].asInteger(), 5);
    EXPECT_EQ(done["after_master_user_card/support_limit"].asInteger(), 3) << "all slots were open";
    EXPECT_TRUE(needs(guide)["errors"]);
}

TEST_F(GrowthTest, AmuletsTeachABreakSkillAndRaiseIt)
{
    const int64_t dragon = game.unitOf(kDragon);
    command("set amulet 1 5");
    EXPECT_EQ(steps(dragon, kMudProof)["anti_area_skills"].getLength(), 3u);
    for (int tries = 0; tries < 2; ++tries) {
        const Reply learnt = grow(dragon, kMudProof, 2, "learn");
        EXPECT_EQ(learnt["before_anti_area_skill_id"].asInteger(), 10100000);
        EXPECT_EQ(learnt["after_anti_area_skill_id"].asInteger(), 10100002);
        EXPECT_EQ(owned("anti_area_skill_grow_items"), 1);
    }
    EXPECT_EQ(
        steps(dragon, kMudProof)["anti_area_skills"].getValue(0).getValue("anti_area_skill_id").asInteger(),
        10100003);
    EXPECT_EQ(steps(dragon, kFireProof)["anti_area_skills"].getLength(), 3u) << "each grows by itself";

    EXPECT_TRUE(grow(dragon, kMudProof, 1, "poor")["errors"]);
    command("set amulet 1 50");
    EXPECT_TRUE(grow(dragon, kMudProof, 2, "too high")["errors"]);
    EXPECT_NE(grow(dragon, kMudProof, -1, "backwards").status, 200);
    EXPECT_TRUE(grow(game.unitOf(kFox), kFireProof, 1, "can't learn it")["errors"]);
    EXPECT_EQ(owned("anti_area_skill_grow_items"), 50);
}

TEST_F(GrowthTest, WhoCanGrowIsToldForEachUnit)
{
    const auto canGrow = [&](int64_t id) {
        const Reply answer = game.post("/composition_anti_area_skills", {{"user_card_ids", Array{id}}});
        const ValueMediator unit = answer.json.getRoot().getValue(0);
        EXPECT_EQ(unit.getValue("user_card_id").asInteger(), id);
        return unit.getValue("can_grow_anti_area_skill").asBoolean();
    };
    EXPECT_TRUE(canGrow(game.unitOf(kFox)));
    EXPECT_FALSE(canGrow(game.unitOf(1))) << "too common to learn any";
    command("set amulet 1 1");
    EXPECT_FALSE(canGrow(game.unitOf(kFox)));

    const Array tooMany(100'000, game.unitOf(kFox));
    EXPECT_EQ(game.post("/composition_anti_area_skills", {{"user_card_ids", tooMany}}).status, 400);
}

} // namespace
} // namespace server
