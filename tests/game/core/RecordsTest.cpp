#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/SupporterInfo.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/records/UserInfo.h"
#include "game/core/text/ReservedWordUtil.h"
#include "game/core/text/fill.h"
#include "tests/support/MemoryAssets.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

UserCardInfo readUnit(const char* json)
{
    UserCardInfo card;
    GameStruct::createUserCardInfo(JSON::parse(json)->getRoot(), card);
    return card;
}

} // namespace

TEST(FieldReader, TheFieldDecidesHowAMemberIsRead)
{
    enum class Kind { None, One, Two };
    const auto json = JSON::parse(R"({"number": 2.9, "text": "12", "below": -1.5, "list": [1, "2", 3],
                                      "flags": [true, 1], "kind": 2, "byte": 259})");
    const JSON::FieldReader read(json->getRoot());
    int32_t number = 7, text = 7, missing = 7;
    Kind kind = Kind::None, below = Kind::One;
    uint8_t byte = 0;
    std::string name = "before";
    std::vector<int64_t> list = {9};
    std::vector<bool> flags;
    read("number", number);
    read("text", text);
    read("missing", missing);
    read("kind", kind);
    read("below", below);
    read("byte", byte);
    read("number", name);
    read("list", list);
    read("flags", flags);
    EXPECT_EQ(number, 2);
    EXPECT_EQ(text, 0);
    EXPECT_EQ(missing, 0);
    EXPECT_EQ(kind, Kind::Two);
    EXPECT_EQ(below, Kind::None);
    EXPECT_EQ(byte, 3);
    EXPECT_EQ(name, "");
    EXPECT_THAT(list, ElementsAre(1, 0, 3));
    EXPECT_THAT(flags, ElementsAre(true, false));

    const JSON::FieldReader keep(json->getRoot(), JSON::FieldReader::Missing::Keep);
    number = 7;
    keep("missing", number);
    keep("missing", list);
    EXPECT_EQ(number, 7);
    EXPECT_EQ(list.size(), 3u);
}

TEST(UserInfo, IsRememberedForDescriptions)
{
    GameStruct::sCurrentUserReservdword = {};
    EXPECT_EQ(ReservedWordUtil::ReplaceExponent("[CLTotalLoginDays]日"), "?日");
    EXPECT_EQ(ReservedWordUtil::ReplaceExponent("ランク[CLUserRank]"), "");

    UserInfo user;
    GameStruct::createUserInfo(JSON::parse(R"({"user_id": 5000000000, "level": 12, "total_login": 123456,
        "quest_tickets": [{"stage_id": 3}, {"stage_id": 4}]})")
                                   ->getRoot(),
                               user);
    EXPECT_EQ(user.userId, 5'000'000'000);
    ASSERT_EQ(user.questTickets.size(), 2u);
    EXPECT_EQ(user.questTickets[1].stageId, 4);
    EXPECT_EQ(ReservedWordUtil::ReplaceExponent("[CLTotalLoginDays]日 ランク[CLUserRank]"),
              "99999日 ランク12");
    EXPECT_EQ(ReservedWordUtil::ReplaceExponent("攻撃力アップ"), "攻撃力アップ");
    GameStruct::sCurrentUserReservdword = {};
}

TEST(UserCardInfo, ReadsItsSlotsWithGaps)
{
    const char* text = R"({"card_id": 1, "limit_break_max_count": 2, "special_ability_slot_status": %d,
        "ability_slot_0": {"current_level": 3}, "ability_slot_1": null,
        "ability_slot_2": {"user_card_id": 7, "special": true}})";
    const UserCardInfo card = readUnit(fill(text, {1}).c_str());
    ASSERT_EQ(card.abilitySlots.size(), 2u);
    EXPECT_EQ(card.abilitySlots.at(0).currentLevel, 3);
    EXPECT_EQ(card.abilitySlots.at(2).userCardId, 7);
    EXPECT_EQ(readUnit(fill(text, {0}).c_str()).abilitySlots.size(), 1u);
    EXPECT_EQ(readUnit(R"({"card_id": 1, "limit_break_max_count": 3, "is_assist_ability_slot_changed": true,
                           "ability_slot_4": {"user_card_id": 8}})")
                  .abilitySlots.size(),
              1u);
    EXPECT_THAT(readUnit(R"({"card_id": 1, "limit_break_max_count": 2147483647})").abilitySlots, IsEmpty());
}

TEST(UserCardInfo, ALinkSkillGoesBeforeALeaderSkill)
{
    const struct {
        const char* json;
        int32_t id;
        bool isLink;
    } cases[] = {
        {R"({"card_id": 1, "link_skill": {"skill_id": 5}, "leader_skill": {"skill_id": 6}})", 5, true},
        {R"({"card_id": 1, "link_skill": {"skill_id": 0}, "leader_skill": {"skill_id": 6}})", 6, false},
        {R"({"card_id": 1, "leader_skill": {"skill_id": 0, "special": true}})", 0, false},
    };
    for (const auto& c : cases) {
        const SkillInfo skill = readUnit(c.json).leaderSkill;
        EXPECT_EQ(skill.skillId, c.id) << c.json;
        EXPECT_EQ(skill.isLinkSkill, c.isLink) << c.json;
        EXPECT_FALSE(skill.special) << c.json;
    }
}

TEST(UserCardInfo, SkillsGrowBesideThem)
{
    const UserCardInfo card = readUnit(R"({"user_card_id": 1, "command_skill": {"skill_id": 1, "level": 1},
        "support_skill": {"skill_id": 2, "enabled": true, "cost": 4},
        "skill_info": {"command_skill_level": 8, "support_skill_level": 9}})");
    EXPECT_EQ(card.commandSkill.level, 8);
    EXPECT_EQ(card.supportSkill.level, 9);
    EXPECT_EQ(card.supportSkill.cost, 4);
    EXPECT_EQ(card.support_skill_status(), UserCardInfo::kSupportSkillEnabled);
    EXPECT_EQ(readUnit(R"({"card_id": 1, "support_skill": {"enabled": true}})").support_skill_status(),
              UserCardInfo::kNoSupportSkill);
}

TEST(UserCardInfo, StaysOutOfACharacterBattle)
{
    UserCardInfo card;
    card.level = 5;
    const auto json =
        JSON::parse(R"({"card_id": 1, "level": 9, "character_battle": {"enable_card_frame": false}})");
    EXPECT_FALSE(GameStruct::createUserCardInfo(json->getRoot(), card));
    EXPECT_FALSE(card.enableCardFrame);
    EXPECT_EQ(card.level, 5);
    EXPECT_FALSE(GameStruct::createUserCardInfo(JSON::parse(R"({"level": 9})")->getRoot(), card));
}

TEST(UserCardInfo, HitPointsBeyond32BitsStayWhole)
{
    EXPECT_EQ(readUnit(R"({"card_id": 1, "hit_point": 3000000000})").hitPoint, 3'000'000'000);
}

TEST(SkillInfo, TakesMissingTextsFromItsDataFile)
{
    const MemoryAssets assets(
        MemoryAssets::Files{{"skill_1234567.json", R"({"name": "一閃", "exponent": "敵を斬る"})"}});
    EXPECT_EQ((SkillInfo{.skillId = 1234567}.getName()), "一閃");
    EXPECT_EQ((SkillInfo{.skillId = 1234567}.getExponent()), "敵を斬る");
    EXPECT_EQ((SkillInfo{.skillId = 1234567, .name = "突き", .description = "突く"}.getExponent()), "突く");
    EXPECT_EQ(SkillInfo{}.getName(), "");
    EXPECT_EQ((SkillInfo{.skillId = 7654321}.getExponent()), "");
}

TEST(SupporterInfo, BringsItsUnitAndWhatIsAttachedToIt)
{
    SupporterInfo supporter;
    EXPECT_TRUE(supporter.friendly);
    GameStruct::createSupporterInfo(JSON::parse(R"({"user_id": 3, "gold_badge_count": 1, "gold_bonus": 1.5,
        "card": {"card_id": 1, "hit_point": 200, "attack": 50, "support_skill": {"skill_id": 5, "enabled": true},
                 "attachment_slot_special_flags": [true, false], "special_ability_slot_status": 2},
        "attachment_support_skill_ids": [6, 7], "attachment_user_card_ids": [8],
        "honor": {"id": 9, "title": "勇者"}, "supporter_id": 8000000000})")
                                        ->getRoot(),
                                    supporter, true);
    EXPECT_TRUE(supporter.favorite);
    EXPECT_EQ(supporter.supporterId, 8000000000);
    EXPECT_EQ(supporter.totalPower(), 250);
    EXPECT_THAT(supporter.supportSkillIds, ElementsAre(5, 6, 7));
    EXPECT_THAT(supporter.attachedUserCardIds, ElementsAre(8));
    EXPECT_THAT(supporter.attachmentSlotSpecialFlags, ElementsAre(true, false));
    EXPECT_EQ(supporter.card.specialAbilitySlotStatus, 2);
    EXPECT_EQ(supporter.honor.title, "勇者");
    EXPECT_EQ(supporter.goldBonus, 1.5f);
}

TEST(UserDeckInfo, ReadsItsMembers)
{
    UserDeckInfo deck;
    GameStruct::createSavedDeckInfo(JSON::parse(R"({"id": 8000000000, "name": "炎", "locked": false,
        "tower_battle": {"locked": true, "quest_id": 9},
        "card_1": {"user_card_id": 1, "attachments": [{"user_card_id": 2}, null]},
        "card_2": null, "imitate_card_1": {"skill_id": 3}, "imitate_card_2": null})")
                                        ->getRoot(),
                                    deck);
    EXPECT_EQ(deck.deckId, 8000000000);
    EXPECT_EQ(deck.deckName, "炎");
    EXPECT_TRUE(deck.locked);
    EXPECT_EQ(deck.members[0].card.userCardId, 1);
    ASSERT_EQ(deck.members[0].attachments.size(), 2u);
    EXPECT_EQ(deck.members[0].attachments[0].userCardId, 2);
    EXPECT_EQ(deck.members[0].attachments[1].userCardId, 0);
    EXPECT_EQ(deck.members[0].imitateCard.skillId, 3);
    EXPECT_EQ(deck.members[1].card.userCardId, 0);
    EXPECT_EQ(deck.members[1].imitateCard.skillId, -1);
}

TEST(Records, HostileAnswersAreRead)
{
    const char* values[] = {"null", "7", R"("text")", "[]", "[[]]", "{}", "true", "-1e999", "1e30"};
    const char* keys[] = {"card",
                          "card_1",
                          "attachments",
                          "quest_tickets",
                          "character_battle",
                          "tower_battle",
                          "card_id",
                          "limit_break_max_count",
                          "ability_slot_0",
                          "link_skill",
                          "skill_info",
                          "command_skill",
                          "honor",
                          "attachment_support_skill_ids",
                          "gold_badge_count"};
    for (const char* value : values) {
        std::string text = R"({"level": 1)";
        for (const char* key : keys)
            text += std::string(", \"") + key + "\": " + value;
        const auto json = JSON::parse(text + "}");
        for (const JSON::Value root : {json->getRoot(), json->getRoot().getValue("card"), JSON::Value()}) {
            UserInfo user;
            UserDeckInfo deck;
            SupporterInfo supporter;
            CardInfo card;
            GameStruct::createUserInfo(root, user);
            GameStruct::createUserDeckInfo(root, deck);
            GameStruct::createSupporterInfo(root, supporter);
            GameStruct::createCardInfo(root, card);
            EXPECT_TRUE(user.isLoaded);
        }
    }
    GameStruct::sCurrentUserReservdword = {};
}

TEST(UserDeckData, KnowsWhichUnitsAreInUse)
{
    UserDeckData decks;
    EXPECT_TRUE(decks.getUpdateNeeded());
    decks.setDecksData(JSON::parse(R"({"decks": [
        {"card_1": {"user_card_id": 1, "card_id": 100}, "link_skill_card": {"user_card_id": 9}},
        {"locked": true, "card_1": {"user_card_id": 2}, "card_2": {"user_card_id": 3, "attachments": [{"user_card_id": 4}]}}
    ]})")
                           ->getRoot());
    const struct {
        const char* where;
        int64_t id;
        bool member;
        int team, lockedTeam;
    } cases[] = {
        {"leader", 1, true, 0, -1},   {"link unit", 9, false, 0, -1}, {"locked member", 3, true, 1, 2},
        {"attached", 4, false, 1, 2}, {"nowhere", 5, false, -1, -1},  {"an empty place", 0, false, -1, -1},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(decks.isCardUsing(c.id), c.member) << c.where;
        EXPECT_EQ(decks.getTeamNoInUserDeck(c.id), c.team) << c.where;
        EXPECT_EQ(decks.getUseTeamInLockUnit(c.id), c.lockedTeam) << c.where;
        EXPECT_EQ(decks.isLockUnit(c.id), c.lockedTeam != -1) << c.where;
        decks.setUpdateNeeded(false);
        decks.updateDeck({.userCardId = c.id});
        EXPECT_EQ(decks.getUpdateNeeded(), c.team != -1) << c.where;
    }

    decks.setDecksData(JSON::parse(R"({"decks": []})")->getRoot());
    EXPECT_EQ(decks.getDeckDataAll().size(), 2u) << "an answer without teams";
    EXPECT_EQ(decks.getDecksDataByIndex(2), nullptr);
}
