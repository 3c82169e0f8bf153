#include "quest/start/QuestStartRequests.h"

#include "quest/map/MapPlace.h"
#include "tests/battle/store/SessionTest.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/support/MemoryAssets.h"

namespace {

class QuestStart : public SessionTest {
protected:
    static std::string text(const QuestStartRequests::Body& body)
    {
        return *gorvanApp::util::CXJsonValue(body).serialize();
    }

private:
    MemoryAssets assets_{{}};
    PlayerFiles files_;
};

} // namespace

TEST_F(QuestStart, TheRequestLeavesOutWhatDoesntApplyButKeepsEmptySlots)
{
    DungeonData::setCurrentSupporterID(101);
    DungeonData::setCurrentDeckIndex(2);
    session().setSupporterInfo(
        {.card = {.userCardId = 7, .hitPoint = 900, .attack = 300, .antiAreaSkillId2 = 5001},
         .attachedUserCardIds = {0, 44, -1}});
    EXPECT_EQ(
        text(QuestStartRequests::startBody(session(), "12")),
        R"({"chronicle":false,"deck_order":2,"mtime":"12","supporter_anti_area_skill_id_2":5001,)"
        R"("supporter_attachment_user_card_ids":[null,44,null],"supporter_attack":300,"supporter_charm":0,)"
        R"("supporter_hit_point":900,"supporter_id":101,"supporter_reach":0,"supporter_tap_action_range":0,)"
        R"("supporter_user_card_id":7})");
    EXPECT_EQ(text(QuestStartRequests::executeBody(session(), 5, "12")),
              R"({"challenge_id":5,"mtime":"12","use_ticket":false})");
}

TEST_F(QuestStart, TheChipLessonBringsItsOwnTeamAndEnemies)
{
    MapPlace::sSetLastContentId(90001);
    QuestStartRequests::readStartAnswer(session(),
                                        json(R"({"challenge_id": 31, "user": {"level": 9, "max_cost": 50},
        "quest": {"quest_id": 1}, "battles": [{"number": 1}, {"number": 2}]})"),
                                        "12");
    MapPlace::sSetLastContentId(11001);

    EXPECT_EQ(session().challengeId, 31);
    EXPECT_EQ(session().getUserData().level, 9);
    EXPECT_EQ(session().getQuestInfo().questId, 900011);

    const auto& team = session().getDeckData().units;
    ASSERT_EQ(team.size(), 4u);
    EXPECT_TRUE(team[2].supporter);
    EXPECT_EQ(team[2].card.commandSkills.at(0).skillId, 1073001);
    EXPECT_EQ(team[2].card.characterId, 14) << "as the unit is called everywhere else";

    ASSERT_EQ(session().getAllRoundNumber(), 1);
    const DungeonData::BattleData& wave = *session().getNextZYNBattle();
    EXPECT_EQ(wave.tutorialId, kTutorialSoulChip);
    ASSERT_EQ(wave.enemies.size(), 3u);
    EXPECT_EQ(wave.enemies[0].card.supportSkills.at(0).skillId, 6006001);
    EXPECT_TRUE(wave.enemies[1].card.supportSkills.empty());
    EXPECT_EQ(wave.enemies[2].maxHp, 19500);
}
