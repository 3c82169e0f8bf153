#include "home/friends/FriendInfo.h"
#include "home/friends/FriendRefusal.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

FriendInfo readFriend(const std::string& json)
{
    FriendInfo info;
    FriendInfo::createFriendInfo(JSON::parse(json)->getRoot(), info);
    return info;
}

std::string textOf(const Refusal& refusal)
{
    return refusal.text(FriendRefusal::textsFor(refusal, "しっぱい"));
}

} // namespace

TEST(FriendInfo, TellsTheServerOfItsLeadersWithNullsForEmptySlots)
{
    const PlayerFiles files;
    const FriendInfo info = readFriend(R"({"user_id": 9000000000, "fellow_id": 8000000000, "leader_cards": [
        {"leader_card": {"id": 12, "card_id": 1, "support_skill": {"skill_id": 5, "enabled": true}},
         "attachment_support_skill_ids": [6, 0], "attachment_user_card_ids": [7, -1]},
        {"leader_card": {"id": 13, "card_id": 2, "support_skill": {"skill_id": 5, "enabled": false}}},
        {"leader_card": {"id": 14, "rarity": 300}}]})");
    EXPECT_EQ(info.fellowId, 8000000000);
    EXPECT_EQ(info.leaderCards[2].userCardId, 14);
    EXPECT_EQ(info.leaderCards[2].rarity, 300);
    EXPECT_THAT(info.leaderCards[0].supportSkillIds, ElementsAre(5, 6, 0));
    EXPECT_THAT(info.leaderCards[1].supportSkillIds, ElementsAre());

    RequestFront::Body body = FriendLeaders::createFriendDetailInfoRequest(info);
    EXPECT_EQ(body["supporter_id"].getInteger(), 9000000000);
    const auto leader = [&](int i) { return body["supporter_cards"].array()[i].object(); };
    EXPECT_EQ(leader(0)["supporter_user_card_id"].getInteger(), 12);
    EXPECT_EQ(*leader(0)["supporter_attachment_skill_ids"].serialize(), "[6,null]");
    EXPECT_EQ(*leader(0)["supporter_attachment_user_card_ids"].serialize(), "[7,null]");
    EXPECT_EQ(*leader(1)["supporter_attachment_user_card_ids"].serialize(), "[null]");
}

TEST(FriendInfo, AnApplicantKeepsTheAttachedUnitsUnlessTheyAreReloaded)
{
    const PlayerFiles files;
    FriendApplicationInfo info;
    info.card.attachedUserCardIds = {3};
    const std::string user = R"("attachment_user_card_ids": [8], "attachment_slot_special_flags": [true],
                                "card": {"user_card_id": 4, "card_id": 1, "level": 9}})";
    FriendLeaders::update(info, JSON::parse("{" + user)->getRoot());
    EXPECT_EQ(info.card.userCardId, 4);
    EXPECT_THAT(info.card.attachedUserCardIds, ElementsAre(3));
    EXPECT_THAT(info.card.attachmentSlotSpecialFlags, ElementsAre(true));
    FriendLeaders::update(info, JSON::parse(R"({"is_reload_card": true,)" + user)->getRoot());
    EXPECT_THAT(info.card.attachedUserCardIds, ElementsAre(8));
}

TEST(FriendRefusal, AnyStatusButOkIsOneAndTheServersWordGoesFirst)
{
    EXPECT_FALSE(FriendRefusal::byStatus(JSON::parse(R"({"status": "ok"})")->getRoot()));
    for (const char* answer : {R"({"status": "ng"})", "{}"}) {
        const auto refusal = FriendRefusal::byStatus(JSON::parse(answer)->getRoot());
        ASSERT_TRUE(refusal) << answer;
        EXPECT_EQ(textOf(*refusal), "しっぱい");
    }
    EXPECT_EQ(textOf({.code = 3001, .message = "100%"}), "100%");
    EXPECT_EQ(textOf({.code = 3001}), FriendRefusal::kNobody);
    EXPECT_EQ(textOf({.code = 9}), "しっぱい");
}
