#include "framework/animation/GXSSPlayer.h"

#include "tests/framework/animation/Stage.h"

namespace {

class PlayerTest : public AnimationTest {
protected:
    /// Plays it on the stage and notes ends and commands.
    GXSSPlayer* play(const SSFile& file, int loop)
    {
        auto loader = *GXSSBinaryLoader::loadFromBinary(*writeSSFile(file));
        player_ = GXSSPlayer::create();
        player_->setCallbackForEndOfAnimation([this] { ++ends_; });
        player_->setCallbackForUserdata(
            [this](GXSSPlayer*, GXSSUserData* data) { commands_ += data->text + " "; });
        player_->setAnimation(loader.getSSData(), GXSSImageList::create(loader.getImageFiles()));
        player_->setLoop(loop);
        scene_->addChild(player_);
        return player_.get();
    }
    float shownX() const { return player_->children()[0]->position().x; }

    engine::Ref<GXSSPlayer> player_;
    int ends_ = 0;
    std::string commands_;
};

struct Length {
    int frames, framesPerSecond, loop;
    float step;
    int updates; // until the end
    float lastX;
};

class PlayerLength : public PlayerTest, public testing::WithParamInterface<Length> {};

TEST_P(PlayerLength, EndsOnTheVeryFrame)
{
    auto& c = GetParam();
    auto* player = play(counter(c.frames, c.framesPerSecond), c.loop);
    player->setStep(c.step);
    steps(c.updates - 1);
    EXPECT_EQ(ends_, 0);
    steps(1);
    EXPECT_EQ(ends_, 1);
    EXPECT_EQ(shownX(), c.lastX);
    steps(100);
    EXPECT_EQ(ends_, 1);
    EXPECT_EQ(shownX(), c.lastX);
}

INSTANTIATE_TEST_SUITE_P(All, PlayerLength,
                         testing::Values(Length{10, 60, 1, 1, 10, 9}, Length{10, 30, 2, 1, 40, 9},
                                         Length{600, 60, 1, 1, 600, 599}, Length{12, 24, 1, 1, 30, 11},
                                         Length{10, 60, 1, 0.5f, 20, 9}, Length{10, 60, 1, -1, 1, 0},
                                         Length{10, 60, 2, -1, 11, 0}));

TEST_F(PlayerTest, AnEndlessAnimationCountsItsLoops)
{
    auto* player = play(counter(10, 60), -1);
    steps(35);
    EXPECT_EQ(player->getLoopCount(), 3);
    EXPECT_EQ(player->getFrameNo(), 5);
    EXPECT_EQ(ends_, 0);
}

TEST_F(PlayerTest, BackwardsItWrapsToTheLastFrame)
{
    auto* player = play(counter(10, 60), 0);
    player->setStep(-1);
    std::string seen;
    for (int i = 0; i < 12; ++i) {
        steps(1);
        seen += std::to_string(player->getFrameNo());
    }
    EXPECT_EQ(seen, "987654321098");
}

TEST_F(PlayerTest, GoesToAnyFrameByHandAndCountsTheLoopsThatItEnds)
{
    auto* player = play(counter(10, 60), 2);
    player->pause();
    const struct {
        int (GXSSPlayer::*go)();
        int frame, loops;
    } kWays[] = {{&GXSSPlayer::prev, 9, 1}, {&GXSSPlayer::prev, 8, 1}, {&GXSSPlayer::next, 9, 1},
                 {&GXSSPlayer::next, 9, 2}, {&GXSSPlayer::head, 0, 0}, {&GXSSPlayer::next, 1, 0},
                 {&GXSSPlayer::tail, 9, 2}};
    for (const auto& [go, frame, loops] : kWays) {
        EXPECT_EQ((player->*go)(), frame);
        EXPECT_EQ(player->getLoopCount(), loops);
        steps(1);
        EXPECT_EQ(shownX(), frame);
    }
}

TEST_F(PlayerTest, SkippedFramesDeliverTheirCommandsInOrder)
{
    auto* player = play(counter(10, 60, {{0, "0"}, {1, "1"}, {2, "2"}, {3, "3"}, {4, "4"}}), 1);
    player->setStep(3);
    steps(1);
    EXPECT_EQ(commands_, "0 1 2 3 ");
    player->setStep(0);
    steps(3);
    EXPECT_EQ(commands_, "0 1 2 3 ") << "a frame that stays says nothing again";
}

TEST_F(PlayerTest, ACommandLeadsAwayFromItsFrameAlsoWhenThatIsSkipped)
{
    // At normal speed, hurried, and so fast that it would pass the end at once.
    for (const float step : {1, 2, 3, 12}) {
        for (const bool pauses : {false, true}) {
            commands_.clear();
            auto* player = play(counter(10, 60, {{5, "5"}, {6, "6"}, {9, "9"}}), 1);
            player->setCallbackForUserdata([&](GXSSPlayer*, GXSSUserData* data) {
                commands_ += data->text;
                pauses ? player->pause() : player->setFrameNo(1);
            });
            player->setStep(step);
            steps(30);
            EXPECT_EQ(commands_.find_first_not_of('5'), std::string::npos) << commands_ << " at " << step;
            EXPECT_EQ(ends_, 0) << step;
            if (pauses) EXPECT_EQ(shownX(), 5) << step;
            player->remove();
        }
    }
}

TEST_F(PlayerTest, AnAnimationStartedInTheEndCallbackPlays)
{
    auto* player = play(counter(3, 60), 1);
    auto next = *GXSSBinaryLoader::loadFromBinary(*writeSSFile(counter(20, 60)));
    player->setCallbackForEndOfAnimation([&] {
        player->setAnimation(next.getSSData(), GXSSImageList::create(next.getImageFiles()));
        player->setLoop(1);
    });
    steps(3 + 7);
    EXPECT_EQ(shownX(), 7);
}

TEST_F(PlayerTest, ACommandMayReplaceTheAnimation)
{
    auto* player = play(counter(10, 60, {{2, "now"}}), 1);
    auto next = *GXSSBinaryLoader::loadFromBinary(*writeSSFile(counter(20, 60)));
    player->setCallbackForUserdata(
        [&] { player->setAnimation(next.getSSData(), GXSSImageList::create(next.getImageFiles())); });
    steps(2 + 4);
    EXPECT_EQ(player->getTotalFrame(), 20);
    EXPECT_EQ(shownX(), 4);
}

TEST_F(PlayerTest, AMissingPictureHidesOnlyItsOwnParts)
{
    auto file = counter(1, 60);
    file.images = {"a.png", "missing.png", "c.png"};
    file.data.parts = {{0, 0, 0, "a"}, {0, 0, 1, "missing"}, {0, 0, 2, "c"}};
    file.data.frames[0].resize(3);
    for (int16_t i = 0; i < 3; ++i)
        file.data.frames[0][i].part = i;
    auto* player = play(file, 0);

    auto sprites = player->children();
    EXPECT_TRUE(sprites[0]->isVisible());
    EXPECT_FALSE(sprites[1]->isVisible());
    EXPECT_EQ(engine::as<engine::Sprite>(sprites[2])->texture(), engine::Textures::find("c.png"));
}

struct Mirror {
    bool x, y;
    engine::Point position, scale;
    float rotation;
};

TEST_F(PlayerTest, MirrorsPlaceTurnAndScale)
{
    auto file = counter(1, 60);
    auto& entry = file.data.frames[0][0];
    entry.x = 10;
    entry.y = 20;
    entry.rotation = 30;
    entry.scaleX = 2;
    entry.scaleY = 3;
    auto* player = play(file, 0);
    for (auto& [x, y, position, scale, rotation] :
         {Mirror{false, false, {5, -10}, {2, 3}, -30}, Mirror{false, true, {5, 10}, {2, -3}, 30},
          Mirror{true, false, {-5, -10}, {-2, 3}, 30}, Mirror{true, true, {-5, 10}, {-2, -3}, -30}}) {
        player->setReverseX(x);
        player->setReverseY(y);
        auto* sprite = player->children()[0];
        EXPECT_EQ(sprite->position(), position) << x << y;
        EXPECT_EQ(sprite->scaleX(), scale.x);
        EXPECT_EQ(sprite->scaleY(), scale.y);
        EXPECT_EQ(sprite->rotation(), rotation) << x << y;
    }
    EXPECT_EQ(player->getPartState("part"), engine::Point(-5, 10));
    EXPECT_FALSE(player->getPartState("nobody"));
}

TEST_F(PlayerTest, OpacityMultipliesThatOfThePartsAlsoAfterTheEnd)
{
    auto file = counter(2, 60);
    for (auto& frame : file.data.frames)
        frame[0].alpha = 100;
    auto* player = play(file, 1);
    steps(5);
    ASSERT_EQ(ends_, 1);
    player->setOpacity(51);
    EXPECT_EQ(player->children()[0]->opacity(), 20);
}

} // namespace
