#include "gacha/draw/GashaEffectLayer.h"

#include "tests/engine/hand.h"
#include "tests/framework/animation/Stage.h"
#include "tests/game/ui/PlayerFiles.h"

#include <thread>

using namespace engine;

namespace {

/// Animations are told apart by their lengths.
class GashaEffects : public AnimationTest {
protected:
    void addAnimation(int frames, const std::map<int, std::string>& commands = {})
    {
        addFile(std::to_string(frames), counter(frames, 60, commands));
    }

    void show(GashaDraw::Kind kind, const std::string& animations)
    {
        json = JSON::parse(R"({"get_card_ids": [7], "user_get_cards": [{"user_card_id": 1, "card_id": 7}],
                               "texture_change_images": [[], []], "effects": [)" +
                           animations + "]}");
        draw = GashaShow(kind, json->getRoot());
        next();
    }
    void next()
    {
        if (effect) effect->remove();
        passed = 0;
        isReady = false;
        ASSERT_TRUE(draw.next());
        effect = GashaEffectLayer::create(
            draw, {.ready = [this] { isReady = true; }, .passed = [this] { ++passed; }});
        effect->mCreatePlayer();
        scene_->addChild(effect);
        while (!isReady) { // the pictures are loaded by another thread
            steps(1);
            std::this_thread::yield();
        }
    }
    /// The length of the animation at hand.
    int playing()
    {
        auto* player = effect->child<GXSSPlayerKemo>(1);
        return player ? player->getTotalFrame() : 0;
    }
    void tap() { Hand::tap({160, 240}); }

    PlayerFiles files;
    std::optional<JSON::Parser> json;
    GashaShow draw;
    Ref<GashaEffectLayer> effect;
    int passed = 0;
    bool isReady = false;
};

} // namespace

TEST_F(GashaEffects, FollowOneAnotherAndTheLastMayBeLeft)
{
    addAnimation(20);
    addAnimation(30);
    show(GashaDraw::kSingle, R"(["20", "30"])");
    EXPECT_EQ(playing(), 20);
    tap();
    EXPECT_EQ(playing(), 20) << "nothing said that it may be skipped";
    steps(25);
    EXPECT_EQ(playing(), 30);
    EXPECT_EQ(passed, 0);
    tap();
    EXPECT_EQ(passed, 1);
}

TEST_F(GashaEffects, ATapSkipsToTheLastButOneOrGoesOn)
{
    addAnimation(100, {{1, "skip_on"}});
    addAnimation(110);
    addAnimation(120, {{1, "tap_on,10"}});
    addAnimation(130);
    addAnimation(10);
    show(GashaDraw::kSingle, R"(["100", "110", "120", "130"])");
    steps(3);
    tap();
    EXPECT_EQ(playing(), 120);
    steps(5);
    tap();
    EXPECT_EQ(playing(), 130);
}

/// What is said over the drawn unit has a mark of its own.
TEST_F(GashaEffects, AfterTheLastTapNothingAsksForAnother)
{
    constexpr int kMark = 3;
    addAnimation(100, {{2, "tap_on,10"}, {20, "tap_on,10"}});
    addAnimation(10);
    show(GashaDraw::kSingle, R"(["100"])");
    steps(5);
    EXPECT_TRUE(effect->child(kMark));
    effect->removeTouchDispatcher();
    EXPECT_FALSE(effect->child(kMark));
    steps(30);
    EXPECT_FALSE(effect->child(kMark));
}

/// Or who taps on and on would never see the end.
TEST_F(GashaEffects, ATapNeverBeginsAnAnimationAnew)
{
    addAnimation(100, {{1, "skip_on"}});
    addAnimation(20, {{1, "skip_on"}});
    addAnimation(130);
    show(GashaDraw::kFriendMulti, R"(["100", "20", "130"])");
    steps(3);
    for (int i = 0; i < 10; ++i) {
        tap();
        steps(3);
    }
    EXPECT_EQ(playing(), 130);
}

/// A skip from the only animation would lead before the first one.
TEST_F(GashaEffects, OneAnimationCannotBeSkipped)
{
    addAnimation(40, {{1, "skip_on"}});
    show(GashaDraw::kFriendMulti, R"(["40"])");
    steps(3);
    tap();
    EXPECT_EQ(playing(), 40);
    EXPECT_EQ(passed, 0) << "many draws for friend points are seen to their end";
    steps(45);
    tap();
    EXPECT_EQ(passed, 1);
}

TEST_F(GashaEffects, TheUnitsOfAPackComeTogetherBeforeATapGoesOn)
{
    addAnimation(20);
    addAnimation(60);
    show(GashaDraw::kPack, R"(["20"], ["60"])");
    tap();
    EXPECT_EQ(passed, 1);
    next();
    EXPECT_EQ(playing(), 60);
    tap();
    EXPECT_EQ(passed, 0);
    steps(65);
    tap();
    EXPECT_EQ(passed, 1);
}

TEST_F(GashaEffects, NothingToSeeLocksNobodyIn)
{
    addAnimation(20);
    show(GashaDraw::kPack, R"(["20"], [])");
    next();
    tap();
    EXPECT_EQ(passed, 1);
}
