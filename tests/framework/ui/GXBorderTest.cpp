#include "framework/ui/GXBorder.h"

#include "engine/director/director.h"
#include "tests/support/Headless.h"

#include <gtest/gtest.h>

using engine::Rect;
using engine::Size;
using gorvanBase::GXBorder;

namespace {

/// Whatever the window's shape, no pixel of the strips stays free and none of the game is hidden.
TEST(GXBorder, CoversTheStripsAndNothingElse)
{
    const Size picture{640, 200};
    for (Size window : {Size{640, 1136}, Size{1080, 2400}, Size{320, 481}}) {
        const float height = window.width * 1.5f;
        const Rect viewport(0, (window.height - height) / 2, window.width, height);
        const auto [above, below] = GXBorder::aboveAndBelow(window, viewport, picture, picture);
        EXPECT_FLOAT_EQ(above.y, viewport.top());
        EXPECT_GE(above.top(), window.height - 0.01f);
        EXPECT_FLOAT_EQ(below.top(), viewport.y);
        EXPECT_LE(below.y, 0.01f);
        for (auto& place : {above, below}) {
            EXPECT_LE(place.x, 0);
            EXPECT_GE(place.width, picture.width);
            EXPECT_NEAR(place.centre().x, window.width / 2, 0.01f);
        }
    }
}

TEST(GXBorder, StandsOnBothSidesOfAWideWindow)
{
    const Rect viewport(400, 0, 640, 960);
    const auto [left, right] = GXBorder::leftAndRight({1440, 960}, viewport, {100, 960});
    EXPECT_EQ(left, Rect(0, -1440, 400, 3840));
    EXPECT_EQ(right, Rect(1040, -1440, 400, 3840));
}

TEST(GXBorder, IsDrawnAfterTheFrame)
{
    engine::Textures::add(
        "red.png", engine::Image(2, 2, {255, 0, 0, 255, 255, 0, 0, 255, 255, 0, 0, 255, 255, 0, 0, 255}));
    auto& border = GXBorder::shared();
    auto& director = engine::Director::get();
    if (!director.running()) director.push(engine::Scene::create());
    for (const auto side : {GXBorder::kTop, GXBorder::kLeft}) {
        const bool isTall = side == GXBorder::kTop; // strips of 20 above and below, or on both sides
        Headless screen(isTall ? 100 : 140, isTall ? 190 : 150);
        border.setPicture(side, "red.png");
        border.reloadTextures();
        border.registerDraw();
        director.step();
        director.step();
        const engine::Image picture = engine::Renderer::get().readFrame();
        border.unregisterDraw();
        border.setPicture(side, "");

        const auto redAt = [&](int place) {
            const int pixel = isTall ? place * picture.width() + 50 : 50 * picture.width() + place;
            return picture.pixels()[pixel * 4];
        };
        EXPECT_EQ(redAt(5), 255);
        EXPECT_EQ(redAt(18), 255);
        EXPECT_EQ(redAt(25), 0);
        EXPECT_EQ(redAt(isTall ? 185 : 135), 0) << "no picture, so it stays black";
    }
}

} // namespace
