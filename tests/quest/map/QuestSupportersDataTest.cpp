#include "quest/map/QuestSupportersData.h"

#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gmock/gmock.h>

#include <set>

using testing::ElementsAre;

namespace {

class Supporters : public testing::Test {
    PlayerFiles files_;

protected:
    /// `count` of them, numbered from `first`; the number is also the friend points, by halves.
    static std::string list(const char* name, int first, int count, bool areFriends)
    {
        std::string text;
        for (int id = first; id < first + count; ++id)
            text += fill(R"(%s{"user_id": %d, "supporter_id": %d, "add_point": %d, "friendly": %s})",
                         {text.empty() ? "" : ",", id, id, id / 2, areFriends ? "true" : "false"});
        return fill(R"("%s": [%s],)", {name, text});
    }
    void hear(const std::string& lists)
    {
        data.setHttpResponse(
            JSON::parse(R"({"supporters": {)" + lists + R"("is_friend_bonus": true}})")->getRoot());
    }
    std::vector<int> offered()
    {
        std::vector<int> ids;
        for (const SupporterInfo& supporter : data.getData())
            ids.push_back(supporter.supporterId);
        return ids;
    }

    QuestSupportersData data;
};

} // namespace

TEST_F(Supporters, FavouritesComeFirstAndNobodyTwice)
{
    for (const int favourites : {3, 22}) {
        hear(list("favorable_fellows", 1, favourites, false) + list("fellows", 1, 25, true) +
             list("npc", 100, 5, false));
        const std::vector<int> ids = offered();
        EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), ids.size());
        EXPECT_GE(std::ssize(ids), std::max(17, favourites));
        EXPECT_LE(std::ssize(ids), std::max(20, favourites));
        EXPECT_EQ(ids[size_t(favourites) - 1], favourites);
        EXPECT_LT(ids.back(), 100) << "there are players enough";
    }
}

TEST_F(Supporters, GuestsFillAShortListAndJoinOneOfFriends)
{
    hear(list("fellows", 1, 5, true) + list("npc", 100, 30, false));
    EXPECT_EQ(offered().size(), 20u);
    EXPECT_GE(offered()[5], 100);

    hear(list("fellows", 1, 20, true) + list("npc", 100, 2, false));
    EXPECT_EQ(offered().size(), 22u);
    EXPECT_EQ(data.getTutorialData().at(2).supporterId, 100) << "too few: the first one, three times";

    hear(list("favorable_fellows", 1, 20, true) + list("adventurers", 50, 2, false));
    EXPECT_THAT(std::span<const int>(offered()).last(3), ElementsAre(18, 50, 51));
}

TEST_F(Supporters, SortingKeepsEqualsInOrderAndIsRemembered)
{
    hear(list("adventurers", 2, 4, false));
    EXPECT_TRUE(data.sortBy(QuestSupportersData::kByFriendPoint));
    EXPECT_THAT(offered(), ElementsAre(4, 5, 2, 3));
    data = QuestSupportersData();
    hear(list("adventurers", 2, 4, false));
    EXPECT_THAT(offered(), ElementsAre(4, 5, 2, 3));
    EXPECT_FALSE(data.sortBy(7));
}

TEST_F(Supporters, WhatWasLearnedAboutOneIsKeptInEveryOrder)
{
    hear(list("adventurers", 1, 3, false));
    SupporterInfo known = data.getData().back();
    known.addPoint = 99;
    data.updateSelectedSupporter(known);
    data.sortBy(QuestSupportersData::kByFriendPoint);
    EXPECT_EQ(data.getData().front().addPoint, 99);
}

TEST_F(Supporters, AQuestsOwnGuestsTakeThePlaceOfTheDraw)
{
    hear(list("adventurers", 1, 2, false) + list("fixed_supporters", 9, 1, false));
    data.setHttpResponseBattle(JSON::parse(R"({"supporters": {"npc": [{"supporter_id": 7}]}})")->getRoot());
    EXPECT_THAT(offered(), ElementsAre(7));
    data.setHttpResponseBattle(JSON::parse("{}")->getRoot());
    data.addFixingFriendForSuppoters();
    EXPECT_THAT(offered(), ElementsAre(1, 2, 9));
    EXPECT_FALSE(data.isSupporterNPC({.supporterId = 2}, false));
    EXPECT_TRUE(data.isSupporterNPC({.supporterId = 9}, false));
    EXPECT_TRUE(data.isSupporterNPC({.supporterId = 7}, false));
}

TEST_F(Supporters, WithNobodyElseEachVisitOffersThePrescribedOnesOnce)
{
    hear(list("fixed_supporters", 1, 2, false));
    const auto visit = [this] {
        data.resetByRawData();
        data.addFixingFriendForSuppoters();
        return offered();
    };
    EXPECT_THAT(visit(), ElementsAre(1, 2));
    EXPECT_THAT(visit(), ElementsAre(1, 2));

    data.setHttpResponseBattle(
        JSON::parse("{\"supporters\": {" + list("npc", 7, 1, false) + "\"x\": 0}}")->getRoot());
    EXPECT_THAT(offered(), ElementsAre(7));
    EXPECT_THAT(visit(), ElementsAre(1, 2)) << "the other quest's guest stays there";
}

TEST_F(Supporters, AGuestIsAskedToBeAFriendOnlyInTheFirstLessons)
{
    hear(list("adventurers", 1, 2, false) + list("npc", 100, 1, false));
    for (const bool isLearning : {true, false}) {
        HeaderData::getData().initData({.tuteeTutorialQuest = isLearning});
        EXPECT_EQ(data.isSupporterNPC({.supporterId = 100}, true), !isLearning);
        EXPECT_FALSE(data.isSupporterNPC({.supporterId = 1}, true));
    }
}

TEST_F(Supporters, TheChosenOneIsNotDrawnAgain)
{
    hear(list("adventurers", 1, 2, false));
    QuestSupportersData& shared = QuestSupportersData::sharedData() = data;
    QuestSupportersData::sSetSupporterInfo({.supporterId = 1, .userId = 1});
    shared.removeSelectedSupporter();
    shared.resetByRawData();
    ASSERT_EQ(shared.getData().size(), 1u);
    EXPECT_EQ(shared.getData()[0].supporterId, 2);
}
