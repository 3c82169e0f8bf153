#include "battle/view/Effects.h"

#include "battle/field/Geometry.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "game/core/text/fill.h"
#include "tests/battle/Animations.h"
#include "tests/battle/SkillTest.h"

#include <gmock/gmock.h>

#include <set>

using namespace Zyn;
using engine::Node;
using engine::Point;
using testing::ElementsAre;

namespace {

class Effects : public SkillTest {
protected:
    GXSSPlayerKemo& create(const BattleSSData& record, const EffectParam& param)
    {
        int frame = 0;
        return gCreateEffect(battle(), record, param, frame, battle().stage.mainLayer());
    }
    /// The animations that have come onto the field since the last call.
    std::vector<engine::Ref<GXSSPlayerKemo>> news()
    {
        std::vector<engine::Ref<GXSSPlayerKemo>> found;
        for (Node* child : battle().stage.mainLayer().children()) {
            auto* player = engine::as<GXSSPlayerKemo>(child);
            if (player && player->hasAnimation() && known_.insert(player).second) found.emplace_back(player);
        }
        return found;
    }
    /// The frames in which they begin.
    std::vector<int> beginnings()
    {
        const auto players = news();
        std::vector<int> begin(players.size(), -1);
        for (int frame = 0; frame < 60; ++frame) {
            for (size_t i = 0; i < players.size(); ++i)
                if (begin[i] < 0 && players[i]->isVisible()) begin[i] = frame;
            frames(1);
        }
        return begin;
    }

    Animations animations_;
    std::set<engine::Ref<GXSSPlayerKemo>> known_;
};

TEST_F(Effects, StandWhereTheirRecordSays)
{
    const ZynBattleData& ogre = unit("ogre");
    battle().stage.mMoveMainLayer({200, 300});
    battle().action.mExtraWaitTap.point = {90, 200};
    const auto onField = [&](Point at) { return battle().stage.mainLayer().toWorld(at); };
    const Point middle = engine::Rect({}, kFieldSize).centre();
    const Node& count = *ogre.node().child(UnitTag::kElementIcon);
    const struct {
        const char* name;
        int position;
        Point seen; // on the screen
    } kCases[] = {
        {"attacker", 0, onField({10, 20})},
        {"target", 1, onField({30, 40})},
        {"middle of the screen", 3, {160, 240}},
        {"skill gauge", 4, {148, 72}},
        {"contact", 5, onField({50, 60})},
        {"action count", 6, ogre.node().toWorld(count.position() + Point{centreOf(count).x, 0})},
        {"rim that faces the attacker", 7, onField(ogre.position() - Point{0, ogre.motion.mGetRadius()})},
        {"beside the attacker", 9, {160, onField({10, 20}).y}},
        {"middle of the field", 10, onField(middle)},
        {"height of the tap", 11, {onField({90, 0}).x, 200}},
        {"middle of a field that stays", 12, middle},
    };
    for (const auto& each : kCases) {
        const Node& effect =
            create({.position = each.position, .offsetX = 3, .offsetY = -4}, {.attacker = &unit("hero"),
                                                                              .target = &unit("ogre"),
                                                                              .attackPos = {10, 20},
                                                                              .targetPos = {30, 40},
                                                                              .contactPos = {50, 60}});
        EXPECT_LT(distance(effect.parent()->toWorld(effect.position()), each.seen + Point{3, -4}), 0.01f)
            << each.name;
    }
}

TEST_F(Effects, TurnAsTheirRecordSays)
{
    ZynBattleData &hero = unit("hero"), &ogre = unit("ogre");
    hero.motion.mDirectionAngle = 70;
    ogre.motion.mDirectionAngle = 110;
    battle().action.mExtraSlide.end = {20, 20};
    hurt("imp", 1000, "hero");
    unit("imp").damage.processDamage();
    const auto turnOf = [&](int rot) {
        const float turn = create({.rot = rot}, {.attacker = &hero,
                                                 .target = &ogre,
                                                 .attackPos = unit("imp").position() - Point{0, 10},
                                                 .targetPos = unit("imp").position() + Point{10, 0}})
                               .rotation();
        return std::remainder(turn, 360.0f);
    };
    hero.body().setVelocity({5, 0});
    const struct {
        const char* name;
        int rot;
        float degrees; // clockwise from above
    } kCases[] = {
        {"by degrees", -30, -30},        {"towards the target", 1000, 45},   {"along the move", 1001, 90},
        {"as the attacker", 1002, 70},   {"as the target", 1003, 110},       {"along the slide", 1007, 45},
        {"from the target", 1008, -135}, {"from who has fallen", 1009, 180},
    };
    for (const auto& each : kCases)
        EXPECT_NEAR(std::remainder(turnOf(each.rot) - each.degrees, 360.0f), 0, 0.01) << each.name;

    hero.body().stop();
    hero.motion.mLastVelocity = {0, -3};
    EXPECT_NEAR(std::abs(turnOf(1006)), 180, 0.01) << "along the last move";
}

TEST_F(Effects, FollowAndFitTheUnitsThatTheirRecordNames)
{
    const ZynBattleData &hero = unit("hero"), &ogre = unit("ogre");
    hero.view.coin().setScale(0.5f);
    ogre.view.coin().setScale(0.6f);
    ogre.node().setScale(2);
    unit("imp").view.coin().setScale(0.7f);
    const struct {
        const char* name;
        int traceKind, scale;
        Point place;
        float fitted;
    } kCases[] = {
        {"as large as told", 0, 0, {1, 2}, 3},
        {"as large as the attacker", 0, 1, {1, 2}, 0.5f},
        {"as large as the target", 0, 2, {1, 2}, 1.2f},
        {"as large as another", 0, 3, {1, 2}, 0.7f},
        {"with the attacker", 1, 0, hero.position(), 3},
        {"with the target", 2, 0, ogre.position(), 3},
        {"with the attacker, and always as large", 4, 2, hero.position(), 0.5f},
        {"twice as large as drawn", 6, 2, {1, 2}, 2},
        {"with the attacker, turning, and always as large", 7, 0, hero.position(), 0.5f},
    };
    for (const auto& each : kCases) {
        const Node& effect =
            create({.traceKind = each.traceKind, .scale = each.scale}, {.attacker = &unit("hero"),
                                                                        .target = &unit("ogre"),
                                                                        .attackPos = {1, 2},
                                                                        .scaleUnit = &unit("imp"),
                                                                        .scale = 3});
        EXPECT_EQ(effect.position(), each.place) << each.name;
        EXPECT_FLOAT_EQ(effect.scale(), each.fitted) << each.name;
    }
}

TEST_F(Effects, ShowThePicturesThatTheirRecordNames)
{
    const std::pair<int, const char*> kCases[] = {
        {1, "zyn_piece_1.png"}, // the attacker's face
        {3, "zyn_piece_3.png"}, // the target's
        {7, "named.png"},
        {12, "zyn_piece_crash_r_0005.png"} // the last piece of a broken coin
    };
    for (const auto& [kind, picture] : kCases) {
        animations_.missing().clear();
        create({.filename = "1.ssd", .textures = {{"dummy_0002.png", "named.png", kind}}},
               {.attacker = &unit("hero"), .target = &unit("ogre")});
        EXPECT_THAT(animations_.missing(), ElementsAre(picture)) << kind;
    }
    for (const bool isShown : {false, true}) {
        create({.textures = {{"", "", isShown ? 21 : 20}}}, {.attacker = &unit("hero")});
        EXPECT_EQ(unit("hero").node().isVisible(), isShown);
    }
}

TEST_F(Effects, AreShownOnlyUnderTheirConditions)
{
    battle().action.mCountData.combo = 5;
    battle().action.mCountData.normalAttacks = 3;
    const CharacterSkillInfo& skill = learnt("hero", "{}");
    for (int use = 0; use < 2; ++use)
        battle().queue.mSetSkillEffectList(&skill, &unit("hero"));
    const auto isShown = [&](const std::vector<BattleSSData::IfData>& conditions) {
        return gCheckCreateEffectCondition(
            {.ownerId = skill.data().battleSkillId, .createConditions = conditions},
            {.attacker = &unit("hero"),
             .target = &unit("ogre"),
             .attackPos = unit("hero").position(),
             .targetPos = {0, 100}},
            {.second = &unit("imp"), .kills = true, .index = 2});
    };
    enum { kMust = 0, kMay = 1 };
    const struct {
        const char* name;
        int type, holds, fails;
    } kCases[] = {
        {"target below", 0, 100, 99}, {"target above", 1, 100, 101},  {"target", 2, 3, 4},
        {"who led to it", 3, 4, 3},   {"attacker's side", 4, 1, 2},   {"combo below", 6, 6, 5},
        {"combo above", 7, 4, 5},     {"place in the list", 8, 2, 1}, {"hits below", 9, 4, 3},
        {"hits above", 10, 2, 3},     {"uses below", 11, 3, 2},       {"uses above", 12, 1, 2},
        {"target's side", 13, 2, 1},
    };
    for (const auto& each : kCases) {
        EXPECT_TRUE(isShown({{kMust, each.type, each.holds}})) << each.name;
        EXPECT_FALSE(isShown({{kMust, each.type, each.fails}})) << each.name;
    }
    constexpr int kKills = 5, kIndex = 8, kNearest = 14, kNotNearest = 15;
    EXPECT_TRUE(isShown({{kMust, kKills, 0}, {kMust, kNearest, 0}}));
    EXPECT_FALSE(isShown({{kMust, kNotNearest, 0}}));
    EXPECT_TRUE(isShown({{kMay, kIndex, 1}, {kMay, kIndex, 2}}));
    EXPECT_FALSE(isShown({{kMay, kIndex, 1}, {kMay, kIndex, 3}}));
    EXPECT_FALSE(isShown({{kMay, kIndex, 2}, {kMust, kIndex, 3}}));
}

/// The hero has struck the ogre, and then itself, through whom it has reached the friend. The friend pays.
TEST_F(Effects, GoRoundThoseWhomTheyAreMeantFor)
{
    const struct {
        const char* name;
        int directionKind;
        std::vector<int> begin;
        int next;
    } kCases[] = {
        {"once", 0, {20}, 25},
        {"all at once", 1, {20, 20}, 25},
        {"those reached through them", 2, {10}, 20},
        {"who pays", 3, {20}, 25},
        {"one after the other", 4, {20, 25}, 30},
        {"with the target's last", 5, {0, 10}, 20},
        {"after the target's last", 6, {10, 20}, 20},
        {"the first", 8, {20}, 25},
        {"whom an addition is for", 9, {20}, 20},
        {"friends", 10, {20}, 20},
    };
    ZynBattleData& hero = unit("hero");
    for (const auto& each : kCases) {
        CharacterSkillInfo& skill = learnt("hero", fill(R"({"attack_effects": [
                {"filename": "10.ssd", "direction_kind": 4, "add_delay_frame": -1},
                {"filename": "10.ssd", "direction_kind": %d, "add_delay_frame": 5}, {"filename": "10.ssd"}]})",
                                                        {each.directionKind}));
        phase().mInit({.skill = &skill, .attacker = &hero, .attackBody = &hero});
        phase().mSetWaitTime(2);
        phase().mAddAttacked(unit("ogre"));
        phase().mAddAttacked(hero);
        phase().mAddChildAttacked(unit("friend"), hero);
        phase().mAddCostData(unit("friend"), &skill, false, false);
        news();
        const int awaited = gSetSkillAttackEffect(battle(), 0,
                                                  {.skill = &skill,
                                                   .attackBody = &hero,
                                                   .targets = phase().effectTargets(),
                                                   .additionTarget = &hero},
                                                  phase(), battle().stage.mainLayer());
        std::vector<int> expected = {0, 10};
        expected.insert(expected.end(), each.begin.begin(), each.begin.end());
        expected.push_back(each.next);
        EXPECT_EQ(beginnings(), expected) << each.name;
        EXPECT_EQ(awaited, each.next) << each.name;
        phase().mFinal();
    }
}

TEST_F(Effects, ThatFollowAPushComeAfterItOneByOne)
{
    constexpr int kPushFrames = 20;
    for (const int setting : {0, -1}) {
        globals().sBattleEffectSetting = setting;
        news();
        begin("hero",
              fill(R"({"action_type": 68, "effect_type": 1, "world_action": 9, "world_action_end_frame": %d,
            "attack_area": {"area_type": 0, "target_side": 4}, "attack_effects": [
                {"filename": "10.ssd", "delay_kind": -1, "add_delay_frame": -1}, {"filename": "10.ssd"}]})",
                   {kPushFrames}));
        const std::vector<int> begin = beginnings();
        ASSERT_EQ(begin.size(), 2u);
        EXPECT_GT(begin[0], kPushFrames);
        EXPECT_EQ(begin[1] - begin[0], setting < 0 ? 0 : 10);
        playOut();
    }
    globals().sBattleEffectSetting = 0;
}

TEST_F(Effects, EndWhateverDelayAFileAsksFor)
{
    for (const char* key : {"delay_kind", "add_delay_frame"}) {
        play("hero", fill(R"({"action_type": 68, "effect_type": 1, "attack_area": {"target_side": 4},
            "attack_effects": [{"filename": "10.ssd", "%s": 2147483647}, {"filename": "10.ssd"}]})",
                          {key}));
        EXPECT_FALSE(phase().mIsActive()) << key;
    }
}

/// One is over at once without gadgets, the other since it may teleport nobody.
TEST_F(Effects, OfASkillsEndAreShownOnceAMoveHoweverOftenItStartsAnew)
{
    learn("ogre", R"({"movement_type": 10, "time_type": 6, "end_sprite_studios": [{"filename": "10.ssd"}],
        "chain_skills": [{"movement_type": 2, "time_type": 6, "end_sprite_studios": [{"filename": "10.ssd"}]}]})");
    learn("imp", R"({"movement_type": 10, "time_type": 3, "use_count": 1, "effect_type": 56, "damage_rate": 0,
        "end_sprite_studios": [{"filename": "10.ssd"}]})");
    pass("hero");
    for (const char* name : {"friend", "hero"}) {
        forgetLog();
        pass(name);
        EXPECT_EQ(timesLogged("queue ogre"), 2);
        EXPECT_EQ(timesLogged("queue imp"), 1);
    }
}

TEST_F(Effects, ThatTravelWithAUnitLieAlongItsMoveAndSomeStandUprightAtRest)
{
    CharacterSkillInfo& skill = learnt("hero", R"({"piece_sprite_studios": [
        {"filename": "10.ssd", "trace_kind": 3}, {"filename": "10.ssd", "trace_kind": 5}]})");
    news();
    const ZynBattleData& hero = unit("hero");
    unit("hero").view.mSetSkillEffect_PieceDivide(skill);
    const auto effects = news();
    ASSERT_EQ(effects.size(), 2u);

    launch("hero", "imp");
    until([&] { return hero.position() != Point(64, 64); });
    frames(3);
    const b2Vec2 course = hero.body().velocity();
    for (const auto& effect : effects) {
        EXPECT_EQ(effect->position(), hero.position());
        EXPECT_NEAR(effect->rotation(), rotationAlong({course.x, course.y}), 0.01);
    }
    untilPlayersTurn();
    const b2Vec2 last = hero.motion.mLastVelocity;
    EXPECT_NEAR(effects[0]->rotation(), rotationAlong({last.x, last.y}), 0.01);
    EXPECT_EQ(effects[1]->rotation(), 0);
}

} // namespace
