#include "battle/field/Targets.h"

#include "battle/field/Placing.h"
#include "battle/store/BattleRandom.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "tests/battle/BattleTest.h"

using engine::Point;
using namespace Zyn;

namespace {

class Targets : public BattleTest {
protected:
    using Names = std::vector<std::string>;

    /// The hero stands in the middle, and the enemies further and further above it.
    Targets()
    {
        own("hero", {.cell = {10, 12}});
        own("friend", {.hp = 300, .cell = {4, 4}, .element = "blue"});
        enemy("near", {.hp = 500, .attack = 10, .cell = {10, 16}, .more = R"({"size": 2})"});
        enemy("mid", {.hp = 900, .attack = 30, .cell = {10, 19}, .element = "green"});
        enemy("far", {.hp = 200, .attack = 20, .cell = {10, 23}});
        start();
    }

    Names namesOf(const Units& units)
    {
        Names names;
        for (ZynBattleData* found : units)
            for (const char* name : {"hero", "friend", "near", "mid", "far"})
                if (found == &unit(name)) names.push_back(name);
        return names;
    }

    Names search(const BattleAttackAreaData& area, const std::string& user = "hero")
    {
        return namesOf(mGetTargetList(battle(), &unit(user), area, {.from = unit(user).position()}));
    }
};

TEST_F(Targets, EachShapeTakesInWhatItShould)
{
    using enum kAreaType;
    constexpr Point kFrom{100, 100}, kTo{200, 200};
    const struct {
        BattleAttackAreaData area;
        Point inside, outside;
    } kCases[] = {
        {{Circle, 60}, {158, 100}, {100, 158}},
        {{Circle, 20, 0, 50, 0}, {165, 100}, {100, 100}},
        {{Rectangle, 100, 20}, {148, 100}, {100, 120}},
        {{Rectangle, 100, 20, 0, 0, 45}, {130, 70}, {130, 130}},
        {{Line, 20}, {190, 190}, {215, 215}},
        {{Border, 40, 80}, {160, 35}, {35, 160}},
        {{Cross, 200, 120}, {195, 125}, {140, 140}},
        {{CircleAndBorder, 40, 40}, {305, 200}, {200, 200}},
        {{CircleAtTarget, 20}, {215, 200}, {100, 100}},
        {{FieldDiagonals, 20}, {32, 346}, {160, 300}},
        {{OutsideCircle, 60}, {170, 100}, {150, 100}},
        {{Fan, 60, 100}, {110, 170}, {160, 130}},
        {{Ring, 80, 40}, {160, 100}, {120, 100}},
        {{BandAhead, 20, 100}, {105, 195}, {100, 90}},
        {{FixedRectangle, 250, 300, 40, 20}, {268, 300}, {250, 318}},
        {{Star, 10}, {180, 196}, {180, 130}},
        {{EvenCross, 10, 100}, {100, 148}, {100, 160}},
        {{Diagonals, 10}, {20, 196}, {100, 196}},
        {{Zigzag, 40}, {90, 96}, {90, 289}},
        {{LongCross, 10, 60}, {300, 125}, {115, 300}},
        {{FixedCircle, 20, 0, 250, 300}, {265, 300}, {100, 100}},
        {{RectangleAtFieldCentre, 40, 40}, {175, 207}, {100, 100}},
        {{CrossAtFieldCentre, 10, 10}, {160, 20}, {100, 20}},
        {{CircleAtSmashed, 20}, {200, 210}, {100, 100}},
        {{BandToFriend, 20}, {190, 190}, {90, 90}},
        {{CircleByMaxHp, 10, 50}, {158, 100}, {168, 100}},
    };
    for (const auto& row : kCases) {
        SCOPED_TRACE(numberOf(row.area.areaType));
        const auto holds = [&](Point place) {
            placeUnit(unit("near"), place);
            return mCheckAttackAreaRange(kFrom, kTo, &unit("hero"), unit("near"), row.area);
        };
        EXPECT_TRUE(holds(row.inside));
        EXPECT_FALSE(holds(row.outside));
    }
}

TEST_F(Targets, SidesAreSeenFromTheUser)
{
    EXPECT_EQ(search({.targetSide = kOpponents}), (Names{"far", "mid", "near"}));
    EXPECT_EQ(search({.targetSide = kOpponents}, "mid"), (Names{"friend", "hero"}));
    EXPECT_EQ(search({.targetSide = 0}), Names());
    EXPECT_EQ(namesOf(mGetTargetList(battle(), nullptr, {.targetSide = kFriends}, {})),
              (Names{"friend", "hero"}));

    give("mid", kBattleState::ChangedSides);
    EXPECT_EQ(search({.targetSide = kOpponents}), (Names{"far", "near"}));
    EXPECT_EQ(search({.targetSide = kOpponents, .targetBaseSideFlag = true}), (Names{"far", "mid", "near"}));
}

TEST_F(Targets, TypesAndConditionsThinThemOut)
{
    constexpr int kBlue = 8, kWalls = 3;
    hurt("far", 200, "hero");
    hurt("mid", 450, "friend");
    give("near", kBattleState::Indestructible);
    const auto where = [&](kTargetCondition condition, int param = 0) {
        return search(
            {.targetSide = kOpponents, .targetCondition = condition, .targetConditionParam = param});
    };

    EXPECT_EQ(search({.targetType = kBlue, .targetSide = kBothSides}), Names{"friend"});
    EXPECT_EQ(mGetAreaTargetNum(unit("hero"), {.targetType = kWalls, .targetSide = kNeutrals}), 4);
    EXPECT_EQ(search({.targetSide = kOpponents, .attackedTarget = true}), Names{"far"});
    EXPECT_EQ(where(kTargetCondition::Alive), (Names{"mid", "near"}));
    EXPECT_EQ(where(kTargetCondition::Dying), Names{"far"});
    EXPECT_EQ(where(kTargetCondition::InState, 308), Names{"near"});
    EXPECT_EQ(where(kTargetCondition::InOwnState, 308), Names()) << "it's not the hero's mark";
    unit("near").skills.mGetEnemyAiData().skillCountdown = 4;
    EXPECT_EQ(where(kTargetCondition::CountAtLeast, 4), Names{"near"}) << "its skill's count, not its own";
    EXPECT_EQ(where(kTargetCondition::CountAtMost, 3), (Names{"far", "mid"}));
    EXPECT_EQ(where(kTargetCondition::HpAtLeast, 51), Names{"near"});
    EXPECT_EQ(where(kTargetCondition::HpAtMost, 50), Names{"mid"});
}

TEST_F(Targets, SomeAreasPickOne)
{
    using enum kAreaType;
    const auto pick = [&](kAreaType type, float w = 0) {
        return search({.areaType = type, .areaTypeW = w, .targetSide = kOpponents});
    };
    EXPECT_EQ(pick(Nearest), Names{"near"});
    EXPECT_EQ(pick(FarthestInCircle, 140), Names{"mid"});
    EXPECT_EQ(pick(MostHp), Names{"mid"});
    EXPECT_EQ(pick(MostAttack), Names{"mid"});
    EXPECT_EQ(pick(LeastHp), Names{"far"});
    EXPECT_EQ(pick(AroundNearest, 40), (Names{"mid", "near"}));
    EXPECT_EQ(pick(AroundNearestWithoutIt, 40), Names{"mid"});
    EXPECT_EQ(search({.areaType = NearestOther, .targetSide = kFriends}), Names{"friend"});

    hurt("far", 200, "hero");
    hurt("mid", 600, "hero");
    EXPECT_EQ(pick(LeastHp), Names{"mid"}) << "booked damage counts, and the beaten don't";
    EXPECT_EQ(pick(MostHp), Names{"near"});
    EXPECT_EQ(pick(Killed), Names{"far"});
}

TEST_F(Targets, SmallFriendsAreFoundAsOftenAsTheyAreSought)
{
    const BattleAttackAreaData smaller{.areaType = kAreaType::SmallerFriends};
    for (int times = 0; times < 2; ++times)
        EXPECT_EQ(search(smaller), Names{"friend"});
    unit("friend").motion.mRadius *= 2;
    EXPECT_EQ(search(smaller), Names());
}

TEST_F(Targets, AChainJumpsFromOneToTheNext)
{
    const auto chain = [&](float reach) {
        return search({.areaType = kAreaType::Chain, .areaTypeW = reach, .targetSide = kFriends});
    };
    EXPECT_EQ(chain(40), (Names{"near", "mid"}));
    EXPECT_EQ(chain(60), (Names{"near", "mid", "far"}));
    give("near", kBattleState::StopsChains);
    EXPECT_EQ(chain(60), Names());
}

TEST_F(Targets, LotsAreDrawnOnlyWhenThereAreTooMany)
{
    BattleAttackAreaData area{.areaType = kAreaType::Random, .areaTypeW = 3, .targetSide = kOpponents};
    const int64_t before = randomDrawCount();
    EXPECT_EQ(search(area), (Names{"far", "mid", "near"}));
    EXPECT_EQ(randomDrawCount(), before);

    area.targetSide = kBothSides;
    EXPECT_EQ(search(area).size(), 3u);
    EXPECT_EQ(randomDrawCount(), before + 4);

    give("friend", kBattleState::DrawnFirst);
    for (int i = 0; i < 10; ++i)
        EXPECT_EQ(search({.areaType = kAreaType::RandomMarkedFirst,
                          .areaTypeW = 1,
                          .areaTypeH = 1,
                          .targetSide = kBothSides}),
                  Names{"friend"});
}

TEST_F(Targets, AmongTheEquallyNearTheLaterFoundComesFirst)
{
    placeUnit(unit("near"), {96, 160});
    placeUnit(unit("mid"), {224, 160});
    placeUnit(unit("far"), {160, 170});
    Units units{&unit("near"), &unit("mid"), &unit("far")};
    sortFarthest(units, {160, 160});
    EXPECT_EQ(namesOf(units), (Names{"near", "mid", "far"}));
    sortNearest(units, {160, 160});
    EXPECT_EQ(namesOf(units), (Names{"far", "mid", "near"}));
}

} // namespace
