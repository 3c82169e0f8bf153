/*
 * Drives the debug menu, the debug layer, the written time lines, the texture test and the physics
 * outlines. The first four run on a test stage, where taps and pulls come from Hand and time
 * passes in counted frames; the outlines need no stage, as they come from static functions. The
 * fixture registers a font before each test and clears the global debug data and the fonts
 * afterwards, so a switch turned on in one test doesn't reach the next.
 */
#include "battle/field/Geometry.h"
#include "debug/tools/DebugLayer.h"
#include "debug/tools/TextureTest.h"
#include "debug/tools/clsBox2DDebugDraw.h"
#include "engine/text/fonts.h"
#include "framework/core/io/Directory.h"
#include "game/core/handover/DebugData.h"
#include "game/core/util/AutoTimeInspection.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

class DebugTools : public StageTest {
protected:
    DebugTools()
    {
        Fonts::add("TT_NewCezanne-M", "/usr/share/fonts/opentype/mplus/Mplus1-Medium.otf");
        gorvanBase::IO::Directory::initialize("/dev/null"); // keeps nothing
    }
    void TearDown() override
    {
        gGetDebugData() = {};
        Fonts::removeAll();
        StageTest::TearDown();
    }
};

TEST_F(DebugTools, AMenuTellsOnceWhatWasTappedAndOnWhichHalf)
{
    const Ref<DebugMenu> menu = DebugMenu::create(DebugMenu::kRight, {300, 400});
    menu->setItem(7, "first");
    menu->setItem(8, "second");
    menu->setItem(9, "closed", false);
    scene->addChild(menu);
    frames(1);

    // Bounds are in the menu's own coordinates, with the right edge of the item at 0, while Hand
    // taps in world coordinates. Hence toWorld.
    const Rect second = menu->getMenuItem(8)->bounds();
    EXPECT_FLOAT_EQ(second.right(), 0);
    const Point left = menu->toWorld(second.centre() - Point{5, 0});
    const Point right = menu->toWorld(second.centre() + Point{5, 0});

    EXPECT_EQ(menu->getSelectedItemTag(), kNoTag);
    Hand::tap(left);
    EXPECT_EQ(menu->getTapPosition(), 0);
    Hand::tap(right);
    EXPECT_EQ(menu->getTapPosition(), 1);
    // Reading the tag also clears it: the first read gives 8, the second finds nothing. The half
    // that was tapped can be read apart from it.
    EXPECT_EQ(menu->getSelectedItemTag(), 8);
    EXPECT_EQ(menu->getSelectedItemTag(), kNoTag);

    Hand::down(left);
    EXPECT_EQ(menu->getLongTapItemTag(), 8);
    // 11 points are enough to turn the press into a movement, which takes back the long tap and
    // leaves no selection when the finger lifts.
    Hand::move(left + Point{0, 11});
    EXPECT_EQ(menu->getLongTapItemTag(), kNoTag);
    Hand::up(left);
    Hand::tap(menu->toWorld(menu->getMenuItem(9)->bounds().centre()));
    EXPECT_EQ(menu->getSelectedItemTag(), kNoTag)
        << "a finger that has moved, and a closed item, choose nothing";

    // The text grows to the left, as the right edge has to stay at 0.
    menu->changeItemLabel(8, "a much longer text");
    EXPECT_FLOAT_EQ(menu->getMenuItem(8)->bounds().right(), 0);
}

TEST_F(DebugTools, TwoFingersPulledDownOpenTheLayerAndATapBesideItClosesIt)
{
    const Ref<DebugLayer> layer = DebugLayer::create();
    scene->addChild(layer);
    frames(1);
    // Moves two fingers down from y = 400 by the given distances and tells whether the layer is
    // open a frame later. Since y grows upwards, a negative distance is a pull up. Both fingers
    // must go far enough: 20 beside 120 is too little, 100 is enough.
    const auto pull = [&](float first, float second) {
        Hand::down({100, 400}, 1);
        Hand::down({200, 400}, 2);
        Hand::move({100, 400 - first}, 1);
        Hand::move({200, 400 - second}, 2);
        Hand::up({100, 400 - first}, 1);
        Hand::up({200, 400 - second}, 2);
        frames(1);
        return layer->isOpen();
    };
    EXPECT_FALSE(pull(120, 20));
    EXPECT_FALSE(pull(-120, -120));
    EXPECT_TRUE(pull(120, 100));

    // Lines are 22 high and start at the top edge, 480, so the second one spans 458 to 436 and has
    // its middle at 447.
    constexpr Point kSecondLine{30, 480 - 22 - 11};
    Hand::tap(kSecondLine);
    frames(30);
    EXPECT_TRUE(gGetDebugData().showsTimes);
    Hand::tap(kSecondLine);
    frames(1);
    EXPECT_FALSE(gGetDebugData().showsTimes) << "the list hasn't moved";
    EXPECT_TRUE(layer->isOpen());
    Hand::tap({300, 200});
    frames(1);
    EXPECT_FALSE(layer->isOpen());
}

TEST_F(DebugTools, TimesAreWrittenLineByLineWhileTheyAreWanted)
{
    const size_t before = scene->children().size();
    {
        // The braces end the object's life before the children are counted.
        const AutoTimeInspection time("unseen");
    }
    EXPECT_EQ(scene->children().size(), before);

    gGetDebugData().showsTimes = true;
    std::vector<float> lines;
    for (int i = 0; i < 16; ++i) {
        {
            const AutoTimeInspection time("Cache");
        }
        // The loop leaves the last child here, which is the label just added.
        const Node* line = nullptr;
        for (const Node* node : scene->children())
            line = node;
        ASSERT_TRUE(as<Label>(line));
        EXPECT_TRUE(as<Label>(line)->text().starts_with("Cache=0."));
        lines.push_back(line->position().y);
    }
    // Fifteen lines stand 20 apart, so the first and the fifteenth differ by 280. The sixteenth
    // begins at the top again.
    EXPECT_FLOAT_EQ(lines[0] - lines[14], 14 * 20);
    EXPECT_FLOAT_EQ(lines[15], lines[0]);
    frames(180);
    EXPECT_EQ(scene->children().size(), before);
}

TEST_F(DebugTools, PicturesAreMeasuredOnlyWhereThereAreAny)
{
    const Ref<ZynTest::TextureTest> test = ZynTest::TextureTest::create();
    EXPECT_FALSE(test->mRun());
    for (const char* picture : {"a.png", "b.png", "c.png"})
        test->mSetTextureName(picture);
    EXPECT_TRUE(test->mRun());
    EXPECT_EQ(test->children().size(), 4u); // with the ground
}

TEST(PhysicsDrawing, LiesWhereTheCoinsAre)
{
    using Debug::clsBox2DDebugDraw;
    // The origin lies 78 points up. A metre is 32 points across, and heights are divided by the
    // slant, so 1.2 metres give 32 points and 78 + 32 = 110.
    EXPECT_EQ(clsBox2DDebugDraw::toScreen({0, 0}), (Point{0, 78}));
    const Point place = clsBox2DDebugDraw::toScreen({1, 1.2f});
    EXPECT_FLOAT_EQ(place.x, 32);
    EXPECT_FLOAT_EQ(place.y, 110);

    // Point 0 is the top, point 4 the leftmost at 5 - 1 = 4 metres, and point 8 the bottom.
    const auto circle = clsBox2DDebugDraw::outline({5, 6}, 1);
    EXPECT_NEAR(circle[4].x, 4 * Zyn::kPointsPerMetre, 1e-3f);
    EXPECT_NEAR(circle[0].y - circle[8].y, 2 * Zyn::kPointsPerMetre / Zyn::kSlant, 1e-3f);
}

} // namespace
