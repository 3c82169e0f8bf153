#include "engine/sprite/particles.h"

#include "tests/engine/picture.h"
#include "tests/support/Headless.h"
#include "tests/support/TemporaryFolder.h"

#include <fstream>
#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr float kFrame = 1.0f / 60;

class ParticlesTest : public testing::Test {
protected:
    ParticlesTest() { Textures::add("spark.png", stripes(4, 4, {kPaper})); }
    ~ParticlesTest() override { Textures::removeAll(); }

    /// One still particle that lives a second.
    ParticleStyle one_{.picture = "spark.png", .count = 1, .duration = 0.1f, .rate = 60, .size = {10}};
    Headless screen_{320, 480};
};

} // namespace

TEST_F(ParticlesTest, TurnToTheMiddleColourAtHalfLifeAndToTheEndColourAtTheEnd)
{
    one_.startColour = {Varied{1}, Varied{0}, Varied{0}, Varied{1}};
    one_.middleColour = {Varied{0}, Varied{1}, Varied{0}, Varied{1}};
    one_.endColour = {Varied{0}, Varied{0}, Varied{1}, Varied{1}};
    one_.thrown.speed = {0};
    Ref<Particles> particles = Particles::create(one_);
    particles->setPosition(100, 100);
    const auto after = [&](int frames) {
        for (int i = 0; i < frames; ++i)
            particles->update(kFrame);
        return pixel(screen_.shoot(particles), 100, 100);
    };
    EXPECT_GT(after(1).r, 240);
    EXPECT_GT(after(29).g, 230);
    EXPECT_GT(after(28).b, 230);
    EXPECT_TRUE(particles->active());
    after(5);
    EXPECT_FALSE(particles->active());
}

TEST_F(ParticlesTest, FlyOrAreLedAroundTheEmitter)
{
    using Circle = ParticleStyle::Circle;
    struct Case {
        const char* name;
        ParticleStyle::Throw thrown;
        std::optional<Circle> circle;
        int right, up; // from the emitter after a second
    };
    const Case cases[] = {
        {"up, and pulled down", {.speed = {60}, .gravity = {0, -40}}, {}, 0, 40},
        {"away from it", {.x = {10}, .speed = {0}, .outward = {40}}, {}, 30, 0},
        {"to the side", {.x = {60}, .speed = {0}, .sideways = {20}}, {}, 60, 10},
        {"in a circle", {}, Circle{.radius = {60}, .turn = {90}}, 0, 60},
        {"in a spiral", {}, Circle{.radius = {60}, .endRadius = Varied(), .turn = {90}}, 0, 30},
    };
    one_.life = {2};
    for (const Case& c : cases) {
        one_.thrown = c.thrown;
        one_.circle = c.circle;
        Ref<Particles> particles = Particles::create(one_);
        particles->setPosition(100, 100);
        for (int frame = 0; frame < 60; ++frame)
            particles->update(kFrame);
        const Image picture = screen_.shoot(particles);
        EXPECT_EQ(pixel(picture, 100 + c.right, 100 + c.up), kPaper) << c.name;
    }
}

TEST_F(ParticlesTest, StayInTheWorldOrGoAlong)
{
    struct Case {
        ParticleStyle::Place place;
        Point expected;
    };
    const Case cases[] = {
        {ParticleStyle::Place::Free, {50, 50}},
        {ParticleStyle::Place::Relative, {150, 50}},
        {ParticleStyle::Place::Grouped, {150, 250}},
    };
    one_.thrown.speed = {0};
    for (const Case& c : cases) {
        one_.place = c.place;
        Ref<Node> parent = Node::create();
        Ref<Particles> particles = Particles::create(one_);
        particles->setPosition(50, 50);
        parent->addChild(particles);
        particles->update(kFrame);
        parent->setPosition(100, 0);
        particles->setPosition(50, 250);
        const Image picture = screen_.shoot(parent);
        EXPECT_EQ(count(picture, kPaper), 100);
        EXPECT_EQ(pixel(picture, static_cast<int>(c.expected.x), static_cast<int>(c.expected.y)), kPaper);
    }
}

TEST_F(ParticlesTest, AreReadFromAFile)
{
    const TemporaryFolder folder;
    Files::setFolder(folder.path());
    std::ofstream(folder / "smoke.json") << R"({"picture": "spark.png", "count": 7, "life": [2, 0.5],
        "endSize": 3, "middleColour": [1, 0.5, [0.2, 0.1], 1], "thrown": {"gravity": [0, -9]},
        "circle": {"radius": 30}, "place": "grouped", "blend": [770, 1]})";
    const auto style = ParticleStyle::read("smoke.json");
    ASSERT_TRUE(style);
    EXPECT_EQ(style->count, 7);
    EXPECT_EQ(style->life.variance, 0.5f);
    EXPECT_EQ(style->endSize->value, 3);
    EXPECT_EQ(style->middleColour[2].variance, 0.1f);
    EXPECT_EQ(style->thrown.gravity, Point(0, -9));
    EXPECT_EQ(style->circle->radius.value, 30);
    EXPECT_EQ(style->blend, kAddLight);
    EXPECT_TRUE(Particles::create("smoke.json"));
    EXPECT_FALSE(Particles::create("missing.json"));
}
