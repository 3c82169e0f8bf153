#include "framework/animation/studio/ss5/Player.h"

#include "tests/engine/picture.h"
#include "tests/framework/animation/Stage.h"
#include "tests/framework/animation/studio/FileWriter.h"
#include "tests/support/Headless.h"

#include <cmath>

using namespace gorvanThirdParty::SpriteStudio;
using namespace gorvanThirdParty::SpriteStudio::ss5;
using Word = FileWriter::Word;
using Long = FileWriter::Long;

namespace {

constexpr Long kFlipX = 0x4, kRotationY = 0x400, kRotationZ = 0x800, kColours = 0x10000, kSizeX = 0x20000;
constexpr Long kUvRotation = 0x200000;

/// How the eye's instance part plays the three frames of "blink".
struct Loop {
    Word reference = 0, start = 0, end = 2;
    float speed = 1;
    Word count = 1, flags = 0;
};

/// A unit of 40 by 40 points with a face that is red on its left and green on its right, and an eye that
/// blinks.
///
/// "turn" shows the face plain, then turned by 60 degrees to the side, stretched, on its head and mirrored,
/// and finally half blue with its picture turned around. It says "hey" in its second frame, which is labelled
/// "side".
engine::Bytes unitProject(const Loop& loop = {}, const std::string& blink = "unit/blink")
{
    FileWriter file(28);
    const auto initialPart = [&](Word cell, Word x, Word y) {
        const Long place = file.put(Long(0), Long(0), cell, x, y, Word(255), 0.5f, 0.5f);
        file.put(0.0f, 0.0f, 0.0f, 1.0f, 1.0f, 0.0f, 0.0f, 0.0f, 0.0f, 0.0f, 1.0f, 1.0f, 0.0f);
        return place;
    };
    const Long initial = initialPart(-1, 0, 0);
    initialPart(0, 0, 0);
    initialPart(-1, 2000, 200); // tenths of a pixel: 100 points to the right, and 10 up

    constexpr Long kWholeInstance = 0x7e000000;
    const auto frame = [&](auto... face) {
        const Long place = file.put(Word(0), Long(0), Word(1), face...);
        file.put(Word(2), kWholeInstance, loop.reference, loop.start, loop.end, loop.speed, loop.count,
                 loop.flags);
        return place;
    };
    constexpr Word kMixOneColour = 0x1000;
    const Long turn = file.put(frame(Long(0)), frame(kRotationY, 60.0f), frame(kSizeX, 160.0f),
                               frame(kFlipX | kRotationZ, 180.0f),
                               frame(kUvRotation | kColours, 180.0f, kMixOneColour, 0.5f, Long(0xff0000ff)));

    const Long hey = file.text("hey");
    const Long data = file.put(Word(1), Word(8), Word(1), Word(3), hey);
    const Long told = file.put(Long(0), data, Long(0), Long(0), Long(0));
    const Long side = file.text("side");
    const Long label = file.put(side, Word(1));
    const Long labels = file.put(label);

    const Long still = file.put(Word(0), Long(0), Word(1), Long(0), Word(2), Long(1));
    const Long blinkFrames = file.put(still, still, still);

    const Long turnName = file.text("turn"), blinkName = file.text("blink");
    const Long animations =
        file.put(turnName, initial, turn, told, labels, Word(5), Word(60), Word(1), Word(0));
    file.put(blinkName, initial, blinkFrames, Long(0), Long(0), Word(3), Word(60), Word(0), Word(0));
    const Long names[] = {file.text("root"), file.text("face"), file.text("eye")};
    const Long inner = file.text(blink);
    const Long parts = file.put(names[0], Word(0), Word(-1), Word(0), Word(0), Word(0), Word(0), Long(0));
    file.put(names[1], Word(0), Word(0), Word(0), Word(0), Word(0), Word(0), Long(0));
    file.put(names[2], Word(0), Word(0), Word(3), Word(0), Word(0), Word(0), inner);
    const Long unit = file.text("unit");
    const Long packs = file.put(unit, parts, animations, Word(3), Word(2));

    const Long image = file.text("face.png");
    const Long map = file.put(Long(0), image, Word(0), Word(0));
    const Long cells = file.put(unit, map, Word(0), Word(0), Word(0), Word(80), Word(80), Word(0));
    return file.finish(12, Long(0), cells, packs, Word(1), Word(1));
}

class ProjectPlayer : public AnimationTest, public PlayerDelegate {
protected:
    ProjectPlayer() { engine::Textures::add("units/face.png", stripes(80, 80, {kRed, kGreen})); }
    ~ProjectPlayer() override { scene_->removeAllChildren(); }

    void onUserData(Player&, const SSUserData& userData, int frame) override
    {
        events += userData.text.value() + std::to_string(frame) + " ";
    }

    engine::Ref<Player> play(const engine::Bytes& project, int loop = 0)
    {
        files_["units/hero.ssp"] = project;
        manager.removeAllData();
        EXPECT_EQ(manager.addData("units/hero.ssp"), "hero");
        auto player = Player::create(manager);
        EXPECT_TRUE(player->setData("hero"));
        EXPECT_TRUE(player->play("unit/turn", loop));
        player->setDelegate(this);
        player->setPlayEndCallback([this] { events += "end "; });
        scene_->addChild(player);
        return player;
    }
    static int eyeFrame(Player& player)
    {
        for (engine::Node* child : player.children())
            if (const auto* eye = engine::as<Player>(child)) return eye->getFrameNo();
        return -1;
    }

    ResourceManager manager;
    std::string events;
};

} // namespace

TEST_F(ProjectPlayer, TellsItsFramesLabelsAndEnd)
{
    const auto player = play(unitProject(), 1);
    EXPECT_EQ(player->getPlayPackName() + "/" + player->getPlayAnimeName(), "unit/turn");
    EXPECT_EQ(player->getLabelToFrame("side"), 1);
    EXPECT_EQ(player->getLabelToFrame("back"), -1);
    steps(10);
    EXPECT_EQ(events, "hey1 end ");
    EXPECT_EQ(player->getFrameNo(), 4);
    EXPECT_EQ(player->getPartState("eye", 0)->toPlayer.apply(engine::Point()), engine::Point(100, 10));

    EXPECT_TRUE(player->play("blink"));
    EXPECT_EQ(player->getMaxFrame(), 3);
    EXPECT_FALSE(player->play("unit", "jump"));
    EXPECT_FALSE(player->setData("villain"));
    manager.removeAllData();
    steps(3); // it keeps what it plays
}

TEST_F(ProjectPlayer, ShowsItsParts)
{
    Headless screen(320, 480); // a pixel a point
    const auto player = play(unitProject());
    player->pause();
    player->setPosition(100, 100);
    const auto shoot = [&](int frame) {
        player->setFrameNo(frame);
        return screen.shoot(engine::Ref<engine::Node>(player));
    };
    struct Look {
        const char* name;
        int frame;
        int width; // of the face
        Pixel left, right;
    };
    const Look kLooks[] = {
        {"plain", 0, 40, kRed, kGreen},
        {"turned to the side", 1, 20, kRed, kGreen},
        {"stretched", 2, 80, kRed, kGreen},
        {"mirrored and on its head", 3, 40, kRed, kGreen},
        {"with its picture turned and half blue", 4, 40, {0, 128, 127}, {128, 0, 127}},
    };
    for (const Look& look : kLooks) {
        const engine::Image picture = shoot(look.frame);
        const int half = look.width / 2;
        EXPECT_EQ(pixel(picture, 100 - half + 2, 100), look.left) << look.name;
        EXPECT_EQ(pixel(picture, 100 + half - 3, 100), look.right) << look.name;
        EXPECT_EQ(pixel(picture, 100 - half - 2, 100), kNothing) << look.name;
        EXPECT_EQ(pixel(picture, 190, 100), kRed) << look.name << ": the eye's left";
    }

    player->changePartTexture("face", plain(80, 80, kBlue));
    EXPECT_EQ(pixel(shoot(0), 90, 100), kBlue);
}

TEST_F(ProjectPlayer, APartPlaysAnotherAnimationInItsOwnWay)
{
    struct Case {
        const char* name;
        Loop loop;
        const char* frames;
    };
    const Case kCases[] = {
        {"once", {}, "01222"},
        {"later", {.reference = 2}, "00012"},
        {"twice, a part", {.start = 1, .count = 2}, "12122"},
        {"endlessly", {.flags = Instance::kEndless}, "01201"},
        {"backwards", {.flags = Instance::kReverse}, "21000"},
        {"to and fro", {.count = 2, .flags = Instance::kPingPong}, "01221"},
        {"at half speed", {.speed = 0.5f}, "00112"},
        {"at a speed that is no number", {.speed = NAN}, "00000"},
    };
    for (const Case& c : kCases) {
        const auto player = play(unitProject(c.loop));
        std::string frames;
        for (int frame = 0; frame < 5; ++frame) {
            player->setFrameNo(frame);
            frames += std::to_string(eyeFrame(*player));
        }
        EXPECT_EQ(frames, c.frames) << c.name;
    }

    const auto player = play(unitProject({.flags = Instance::kIndependent}));
    player->setStep(0);
    steps(3);
    EXPECT_EQ(eyeFrame(*player), 2) << "it has a clock of its own";
    EXPECT_FALSE(player->changeInstancePart("face", "blink", true));
    EXPECT_TRUE(player->changeInstancePart("eye", "blink", false));
    EXPECT_FALSE(player->changeInstancePart("eye", "unit/turn", false));
    EXPECT_EQ(player->getInstancePartAnimation("eye"), "blink");
}

TEST_F(ProjectPlayer, BentProjectsHarmNobody)
{
    const engine::Bytes whole = unitProject();
    ASSERT_TRUE(readProjectData(whole));
    constexpr size_t kUnread = 2; // the last bytes of a cell
    for (size_t length = 0; length < whole.size() - kUnread; ++length)
        EXPECT_FALSE(readProjectData(std::span(whole).first(length))) << length;
    EXPECT_EQ(manager.addData("missing.ssp"), "");

    play(unitProject({}, "unit/turn")); // an animation within itself
    steps(3);
}
