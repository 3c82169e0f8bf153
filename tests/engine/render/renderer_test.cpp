/*
 * Draws small scenes into a headless window and counts or compares the pixels that come back. The
 * tests cover clipping, the black bars, plain shapes, foreign GL code, custom shader programs,
 * drawing into textures and group fading. Two of them also lose the GL context and create it
 * again. Most expected numbers follow from areas in points times the window's scale: 320 x 480
 * pixels give one pixel a point, 640 x 960 give two.
 */
#include "engine/render/renderer.h"

#include "engine/render/group_layer.h"
#include "engine/render/program.h"
#include "engine/render/render_texture.h"
#include "tests/engine/picture.h"
#include "tests/support/Headless.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

Ref<Node> clippedBox(const Rect& place)
{
    Ref<Node> box = Node::create();
    // The expected pixels rely on a plain node's position being its lower left corner.
    box->setPosition(place.corner());
    box->setContentSize(place.size());
    box->setClips(true);
    return box;
}

} // namespace

TEST(Clipping, CutsAtBothBoxesInAScaledPopupInALetterboxedWindow)
{
    // 640 x 480 pixels: one pixel a point, 160 black pixels on both sides.
    Headless screen(640, 480);
    Ref<Node> popup = Node::create();
    popup->setScale(0.5f);
    Ref<Node> outer = clippedBox({100, 100, 200, 200});  // on screen 50 to 150
    Ref<Node> inner = clippedBox({150, -100, 100, 500}); // 125 to 175, and far beyond above and below
    inner->addChild(block(kRed, {-1000, -1000, 3000, 3000}));
    outer->addChild(inner);
    popup->addChild(outer);
    const Image picture = screen.shoot(popup);
    // The outer box ends at 150 and the inner one starts at (100 + 150) / 2 = 125, which leaves 25
    // columns. The height comes from the outer box alone, 50 to 150.
    EXPECT_EQ(count(picture, kRed), 25 * 100);
    EXPECT_EQ(pixel(picture, 160 + 125, 50), kRed);
    // The last column and row inside; 160 is the width of the left bar.
    EXPECT_EQ(pixel(picture, 160 + 149, 149), kRed);
}

TEST(Clipping, NothingReachesTheBlackBars)
{
    Headless screen(640, 480);
    const Image picture = screen.shoot(block(kRed, {-500, -500, 2000, 2000}));
    EXPECT_EQ(count(picture, kRed), 320 * 480);
    // The last column of the left bar, right beside the red.
    EXPECT_EQ(pixel(picture, 159, 100), kNothing);
}

TEST(Renderer, DrawsShapes)
{
    Headless screen(320, 480);
    const Image picture = screen.shoot([](Renderer& renderer) {
        renderer.rect({10, 10, 20, 30}, {255, 0, 0});
        renderer.line({100, 100}, {150, 100}, 4, {0, 0, 255});
        const Point corners[] = {{200, 200}, {260, 200}, {260, 240}, {230, 260}, {200, 240}};
        renderer.polygon(corners, {0, 255, 0});
    });
    EXPECT_EQ(count(picture, kRed), 600);
    EXPECT_EQ(count(picture, kBlue), 200);
    // A rectangle of 2400 and a gable of 600 on top make 3000; the slanted edges may gain or lose
    // a few pixels.
    EXPECT_NEAR(count(picture, kGreen), 60 * 40 + 60 * 20 / 2, 40);
    // Three shapes in different colours still go out together.
    EXPECT_EQ(Renderer::get().drawCalls(), 1);
}

TEST(Renderer, SurvivesFreeCode)
{
    Headless screen(320, 480);
    const Ref<Sprite> sprite = block(kRed, {0, 0, 50, 50});
    const Image picture = screen.shoot([&](Renderer& renderer) {
        sprite->visit(renderer);
        // The raw code leaves the GL state as unfit for drawing as it can: writes masked, faces
        // culled, no program, no buffer. The renderer has to set up its own state again before the
        // second sprite.
        renderer.raw([] {
            glDisable(GL_BLEND);
            glEnable(GL_DEPTH_TEST);
            glEnable(GL_CULL_FACE);
            glCullFace(GL_FRONT_AND_BACK);
            glViewport(3, 3, 5, 5);
            glScissor(0, 0, 1, 1);
            glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
            glActiveTexture(GL_TEXTURE3);
            glUseProgram(0);
            glBindBuffer(GL_ARRAY_BUFFER, 0);
            glBindFramebuffer(GL_FRAMEBUFFER, 0);
            glBlendEquation(GL_FUNC_SUBTRACT);
        });
        // Moving the sprite after its first visit must not move what was already drawn. The two
        // squares don't overlap, so both count in full.
        sprite->setPosition(100, 100);
        sprite->visit(renderer);
    });
    EXPECT_EQ(count(picture, kRed), 2 * 50 * 50);
}

TEST(Renderer, TheHookMayDrawOnTheWholeWindow)
{
    Headless screen(640, 480);
    Renderer& renderer = Renderer::get();
    renderer.beginFrame(Target::of(View::get()));
    // `glClear` obeys the scissor box, so a box left over from the frame would keep the red out of
    // the bars.
    renderer.endFrame([] {
        glClearColor(1, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    });
    EXPECT_EQ(count(renderer.readFrame(), kRed), 640 * 480);
}

TEST(Program, DrawsAPictureItsOwnWay)
{
    Headless screen(320, 480);
    // The shader takes red from the uniform, green and blue from the picture and alpha from the
    // sprite's colour.
    Ref<Program> program = Program::create(R"(
        uniform sampler2D u_texture;
        uniform float u_red;
        varying vec4 v_colour;
        varying vec2 v_texel;
        void main() { gl_FragColor = vec4(u_red, texture2D(u_texture, v_texel).gb, v_colour.a); })");
    Ref<Sprite> sprite = block(kBlue, {0, 0, 10, 10});
    sprite->setProgram(program);
    program->set("u_red", {0.2f});
    // 0.2 * 255 = 51; blue stays as the picture has it.
    EXPECT_EQ(count(screen.shoot(sprite), {51, 0, 255}), 100);
    program->set("u_red", {1});
    EXPECT_EQ(count(screen.shoot(sprite), {255, 0, 255}), 100);
    screen.loseContext();
    Renderer::get().contextCreated();
    // The program works in the new context with the last value of `u_red`, though nobody sets it
    // again.
    EXPECT_EQ(count(screen.shoot(sprite), {255, 0, 255}), 100);
}

TEST(RenderTexture, ShowsWhatWasDrawnAsItWasDrawn)
{
    // Half-transparent things over one another, one of them light; once straight, once by way of a texture.
    Headless screen(640, 960);
    Ref<Node> things = Node::create();
    things->setPosition(20, 30);
    things->addChild(block({200, 50, 50, 128}, {0, 0, 60, 60}));
    things->addChild(block({20, 220, 50, 90}, {30, 30, 60, 60}));
    Ref<Sprite> light = block({90, 90, 90, 200}, {50, 10, 40, 40});
    light->setBlend(kAddLight);
    things->addChild(light);
    Ref<Node> scene = Node::create();
    scene->addChild(block({60, 90, 160}, {0, 0, 320, 480}));
    scene->addChild(things);
    const Image direct = screen.shoot(scene);

    Ref<RenderTexture> texture = RenderTexture::create({200, 200});
    // The things keep their own position inside the texture, so the texture lies at the origin to
    // match. They reach to (110, 120), well within 200 x 200.
    texture->draw(things);
    texture->setAnchor(0, 0);
    // Otherwise they would be drawn twice, once directly and once by way of the texture.
    things->setVisible(false);
    scene->addChild(texture);
    const Image shown = screen.shoot(scene);
    int worst = 0;
    for (size_t i = 0; i < direct.byteCount(); ++i) {
        // Bytes become ints before the subtraction, so the difference may be negative without
        // wrapping.
        worst = std::max(worst, std::abs(direct.pixels()[i] - shown.pixels()[i]));
    }
    EXPECT_LE(worst, 2);
}

TEST(GroupLayer, FadesAsOnePicture)
{
    Headless screen(640, 960);
    Ref<Node> scene = Node::create();
    scene->addChild(block(kRed, {0, 0, 320, 480}));
    Ref<GroupLayer> group = make<GroupLayer>();
    group->setPosition(20, 30);
    group->addChild(block(kBlue, {0, 0, 100, 100}));
    group->addChild(block(kGreen, {10, 10, 50, 50}));
    scene->addChild(group);
    // At 128 the group covers about half of the red: (127, 128, 0). Fading each block by itself
    // would first give (127, 0, 128) and then about (63, 128, 64), with blue in it.
    const std::pair<int, Pixel> cases[] = {{255, kGreen}, {128, {127, 128, 0}}, {0, kRed}};
    for (const auto& [opacity, expected] : cases) {
        group->setOpacity(opacity);
        // Point (40, 50) is (20, 20) inside the group, where green lies over blue.
        EXPECT_EQ(pixel(screen.shoot(scene), 2 * 40, 2 * 50), expected) << "no blue shines through";
    }
}

TEST(RenderTexture, KeepsWhatWasDrawnUntilTheContextIsLost)
{
    Headless screen(320, 480);
    Ref<RenderTexture> texture = RenderTexture::create({10, 20});
    Ref<Node> scaled = Node::create(); // the node's ancestors don't count
    scaled->setScale(3);
    Ref<Sprite> foot = block({250, 100, 0, 128}, {0, 0, 10, 5});
    scaled->addChild(foot);
    texture->draw(foot);
    // The colour comes back as it was given, not multiplied by its alpha, which would make it
    // about (125, 50, 0).
    EXPECT_EQ(pixel(texture->image(), 0, 0), (Pixel{250, 100, 0, 128}));
    // With its parent's scale of 3 the foot would be 15 high and cover this row.
    EXPECT_EQ(pixel(texture->image(), 0, 10).a, 0); // above the foot

    screen.loseContext();
    Renderer::get().contextCreated();
    // The texture is usable again but empty; whoever owns it has to draw it anew.
    EXPECT_EQ(pixel(texture->image(), 0, 0).a, 0);
}
