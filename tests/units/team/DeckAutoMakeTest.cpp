#include "units/team/DeckAutoMakeLogic.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

UserCardInfo unit(int64_t id, int32_t cost, int64_t strength)
{
    UserCardInfo card;
    card.userCardId = id;
    card.cost = cost;
    card.hitPoint = strength;
    card.attack = 1;
    return card;
}

std::vector<int64_t> pick(const std::vector<UserCardInfo>& units, int32_t limit)
{
    std::vector<int64_t> ids;
    for (const UserCardInfo& each : DeckAutoMakeLogic::execute(units, UserDeckCost(limit)))
        ids.push_back(each.userCardId);
    return ids;
}

} // namespace

TEST(DeckAutoMakeLogic, EachPickMayCostHalfOfWhatIsLeft)
{
    const std::vector<UserCardInfo> units = {unit(1, 31, 900), unit(2, 25, 800), unit(3, 18, 700),
                                             unit(4, 15, 600), unit(5, 10, 500), unit(6, 6, 400),
                                             unit(7, 5, 300)};
    EXPECT_THAT(pick(units, 60), ElementsAre(2, 4, 5, 7));
}

TEST(DeckAutoMakeLogic, WhoWasTooCostlyOnceStaysAway)
{
    EXPECT_THAT(pick({unit(1, 1, 10), unit(2, 4, 90), unit(3, 3, 80)}, 5), ElementsAre(1));
}

TEST(DeckAutoMakeLogic, ATeamHasFourMembers)
{
    EXPECT_THAT(pick({unit(1, 1, 10), unit(2, 1, 20), unit(3, 1, 30), unit(4, 1, 40), unit(5, 1, 50)}, 60),
                ElementsAre(5, 4, 3, 2));
}

TEST(DeckAutoMakeLogic, NobodyJoinsTwiceAndNobodyIsNoPick)
{
    EXPECT_THAT(pick({unit(1, 0, 10), unit(2, 0, 20)}, 10), ElementsAre(2, 1));
    EXPECT_THAT(pick({}, 60), IsEmpty());
}
