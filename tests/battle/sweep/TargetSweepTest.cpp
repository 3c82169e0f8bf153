#include "battle/field/Placing.h"
#include "battle/field/Targets.h"
#include "battle/flow/EnemyTargets.h"
#include "battle/flow/Units.h"
#include "battle/store/MasterTables.h"
#include "game/core/text/fill.h"
#include "tests/battle/SkillTest.h"
#include "tests/battle/sweep/Kinds.h"

#include <functional>

using engine::Point;
using namespace Zyn;

namespace {

/// One of each side is beaten, and lies there until the action's end. To all who look for somebody living it
/// might as well be gone, wherever it lies.
class TargetSweep : public SkillTest {
protected:
    static constexpr Point kNear{75, 100}, kFar{305, 380};

    TargetSweep()
    {
        for (const char* name : {"ogre", "friend"})
            hurt(name, 1000, "hero");
    }

    void lay(Point place)
    {
        placeUnit(unit("ogre"), place);
        placeUnit(unit("friend"), place + Point{10, 0});
    }
    bool isBeaten(const ZynBattleData* one) { return one == &unit("ogre") || one == &unit("friend"); }
    /// The two who live can take any number of blows.
    void strike(const std::string& area)
    {
        const BattleSkillData* data = gAddBattleSkillData(skill(
            R"({"effect_type": 1, "damage_rate": 1, "movement_type": 0, "attack_area": )" + area + "}"));
        Trigger(unit("hero")).queue(*fromSource(*data));
        playOut();
        for (const char* name : {"hero", "imp"})
            unit(name).mTotalDamage = 0;
    }

    /// The answer of `choose` is the same wherever the beaten lie, and none of them is in it.
    void expectPassedOver(const std::string& what, const std::function<Units()>& choose)
    {
        lay(kFar);
        const Units alone = choose();
        lay(kNear);
        const Units beside = choose();
        EXPECT_EQ(alone, beside) << what;
        EXPECT_TRUE(std::ranges::none_of(beside, [&](auto* one) { return isBeaten(one); })) << what;
    }
};

TEST_F(TargetSweep, NobodyWhoIsBeatenIsChosenOrStruck)
{
    using enum kAreaType;
    constexpr kAreaType kForTheBeaten[] = {Killed, FirstKilledFriend, KilledFriends, RevivableFriends,
                                           RevivableFriendsAndSelf};
    for (const NamedKind& kind : kindsOf("AreaType")) {
        const auto type = static_cast<kAreaType>(kind.number);
        if (isOneOf(type, kForTheBeaten)) continue;
        strike(fill(R"({"area_type": %d, "area_type_w": 400, "area_type_h": 400, "target_side": 6,
            "target_condition": 1})",
                    {kind.number}));
        EXPECT_EQ(booked("ogre") + booked("friend"), 2000) << kind.name;
        for (const kTargetSide side : {kFriends, kOpponents}) {
            for (const float reach : {40, 400}) {
                const BattleAttackAreaData area{.areaType = type,
                                                .areaTypeW = reach,
                                                .areaTypeH = reach,
                                                .targetSide = static_cast<uint8_t>(side),
                                                .targetCondition = kTargetCondition::Alive};
                expectPassedOver(kind.name, [&] {
                    const Point from = unit("hero").position();
                    return mGetTargetList(battle(), &unit("hero"), area, {.from = from, .to = from});
                });
            }
        }
    }
    expectPassedOver("nearest", [&] {
        return Units{mGetNearTarget(unit("hero"), unit("hero").position()),
                     mGetNearFriendTarget(unit("imp"), unit("imp").position()),
                     nearestCoin(unit("hero"), [](const ZynBattleData&) { return true; })};
    });
    expectPassedOver("enemy", [&] { return mGetEnemyTargetCharacter(unit("imp"), nullptr).targets; });
}

} // namespace
