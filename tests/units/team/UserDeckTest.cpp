#include "units/team/UserDeck.h"
#include "units/team/UserDeckCost.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

UserCardInfo unit(int64_t id, int32_t cost = 0, int32_t abilityCost = 0)
{
    UserCardInfo card;
    card.userCardId = id;
    card.cost = cost;
    card.supportSkill.cost = abilityCost;
    return card;
}

std::vector<int64_t> idsOf(const UserDeck::Units& units)
{
    std::vector<int64_t> ids;
    for (const UserCardInfo* one : units)
        ids.push_back(one->userCardId);
    return ids;
}

/// The second position is empty.
class Team : public testing::Test {
protected:
    Team()
    {
        team.totalCost = 21;
        team.members[0].card = unit(11, 10, 1);
        team.members[2].card = unit(13, 7);
        team.members[3].card = unit(14, 4);
        team.members[0].attachments = {unit(21, 0, 2), unit(22, 0, 3)};
        team.members[3].attachments = {unit(22), unit(23)};
    }

    UserDeckInfo team;
    UserDeck deck{team};
};

} // namespace

TEST_F(Team, KnowsWhoStandsWhere)
{
    EXPECT_EQ(deck.mGetDeckUnit(0), nullptr);
    EXPECT_EQ(deck.mGetDeckUnit(5), nullptr);
    EXPECT_EQ(deck.mGetDeckPosition(14), 4);
    EXPECT_EQ(deck.mGetDeckPosition(21), -1);
    EXPECT_EQ(deck.mGetPositionByUserCardId(21), 0);
    EXPECT_THAT(idsOf(deck.mGetMainUnits()), ElementsAre(11));
    EXPECT_THAT(idsOf(deck.mGetSubUnits()), ElementsAre(13, 14));
    EXPECT_THAT(deck.mGetDeckUnitIds(), ElementsAre(0, 11, 13, 14));
}

TEST_F(Team, AUnitAttachedTwiceIsLeftOutForBothItsPositions)
{
    EXPECT_THAT(idsOf(deck.mGetSupporterUnitsAll()), ElementsAre(21, 22, 22, 23));
    EXPECT_THAT(deck.mGetSupporterUnitIdsExcept(1), ElementsAre(23));
    EXPECT_THAT(deck.mGetSupporterUnitIdsExcept(4), ElementsAre(21));
    EXPECT_THAT(deck.mGetSupportsrUnitsBy(5), IsEmpty());
}

TEST_F(Team, OnlyImitationsWithASkillAreActiveAndTheMembersOwnComesFirst)
{
    const auto imitation = [](int64_t id, int32_t skill) {
        ImitateUserCardInfo record;
        record.userCardId = id;
        record.skillId = skill;
        return record;
    };
    team.members[0].imitateAttachments = {imitation(31, 7), imitation(32, 0)};
    team.members[0].imitateCard = imitation(33, 8);
    team.members[2].imitateCard = imitation(30, 9);
    std::vector<int32_t> skills;
    for (const ImitateUserCardInfo& active : deck.mGetAcitveImitateUnitsAll())
        skills.push_back(active.skillId);
    EXPECT_THAT(skills, ElementsAre(8, 7, 9));
    EXPECT_THAT(deck.mGetActiveImitateUnitIds(), ElementsAre(30, 31, 33));
}

TEST_F(Team, FixedMembersAreKnownByTheNumberThatTheirVariantsShare)
{
    team.members[0].card.cardId = 1234567;
    team.members[0].card.enableChangeCard = false;
    team.members[1].card.enableChangeCard = team.members[1].card.enableCardFrame = false;
    EXPECT_THAT(deck.mGetCharacterBattleDeckUnitIds(), ElementsAre(14567));
}

TEST_F(Team, WhatIsReplacedGivesItsCostBack)
{
    EXPECT_EQ(deck.mCalucRemainderCostCapacity(25), 4);
    EXPECT_EQ(deck.mCalucRemainderCostCapacity(25, 3), 11);
    EXPECT_EQ(deck.mCalucRemainderCostCapacity(25, 5), 4);

    EXPECT_EQ(deck.costText(UserDeckData::Kind::TowerBattle, 25), "21/25");
    EXPECT_EQ(deck.costText(UserDeckData::Kind::CharacterBattle, 25), "");
}

TEST(TeamBudget, OneUnitGetsHalfUntilLittleIsLeft)
{
    constexpr std::pair<int, int> kSpentAndBudget[] = {{-5, 4}, {0, 4}, {4, 2}, {5, 4}, {8, 1}, {12, -3}};
    for (const auto& [spent, budget] : kSpentAndBudget) {
        UserDeckCost cost(9);
        cost.used(spent);
        EXPECT_EQ(cost.budgetPerOne(), budget) << spent;
    }
}
