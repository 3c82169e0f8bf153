// 1,000 sprites from 10 textures, half-transparent, moving and turning: the engine beside SDL's own renderer,
// which draws the same picture with OpenGL ES 2 in the same process. What counts is the column CPU, the time
// of the frame thread; pixels are drawn by others.

#include "engine/sprite/sprite.h"
#include "tests/support/Headless.h"

#include <SDL.h>
#include <benchmark/benchmark.h>
#include <cmath>

namespace {

constexpr int kSprites = 1000;
constexpr int kTextures = 10;
constexpr int kSide = 64; // pixels
constexpr int kWidth = 640;
constexpr int kHeight = 960;

/// In groups of a hundred as a screen's parts come, or each texture after the other as units on a field.
enum Order { kGrouped, kMixed };

// Sprite 250 of 1,000 gets texture 2 when grouped and texture 0 when mixed. Grouped, the texture
// changes nine times in a frame; mixed, at every sprite, which is the hard case for batching.
int textureOf(int sprite, int64_t order)
{
    return order == kGrouped ? sprite * kTextures / kSprites : sprite % kTextures;
}

struct Pose {
    float x, y, angle; // pixels from the top left, degrees clockwise
};

// Depends on nothing but its arguments, so both renderers get the same picture for the same frame.
// The centre stays between 5 and 95 percent of each side, x from 32 to 608. The factors on seed
// spread the sprites out, and each turns 90 degrees a second.
Pose pose(int sprite, int frame)
{
    const float time = static_cast<float>(frame) / 60;
    const float seed = static_cast<float>(sprite);
    return {kWidth * (0.5f + 0.45f * std::sin(time + seed * 1.7f)),
            kHeight * (0.5f + 0.45f * std::cos(time * 0.7f + seed * 2.3f)), time * 90 + seed * 13};
}

/// A coloured ring on nothing.
engine::Image ring(int number)
{
    engine::Bytes rgba;
    for (int y = 0; y < kSide; ++y) {
        for (int x = 0; x < kSide; ++x) {
            // Measured from the middle of the pixel: columns 31 and 32 are both half a pixel from
            // the centre, so the ring is symmetrical.
            const float away = std::hypot(x - kSide / 2 + 0.5f, y - kSide / 2 + 0.5f);
            const bool isSeen = away < kSide / 2 && away > kSide / 4;
            // Red, green, blue, alpha. The numbers fit a byte: at most 9 * 25 = 225 and 63 * 4 =
            // 252. Alpha is 255 only between radius 16 and 32.
            for (int channel : {number * 25, 255 - number * 25, x * 4, isSeen ? 255 : 0}) {
                rgba.push_back(static_cast<uint8_t>(channel));
            }
        }
    }
    return engine::Image(kSide, kSide, std::move(rgba));
}

void engineSprites(benchmark::State& state)
{
    using namespace engine;
    // Has to exist before the textures, as it brings the GL context.
    Headless screen(kWidth, kHeight);
    std::vector<Ref<Texture>> textures;
    for (int i = 0; i < kTextures; ++i)
        textures.push_back(Texture::create(ring(i)));
    Ref<Node> scene = Node::create();
    std::vector<Ref<Sprite>> sprites;
    for (int i = 0; i < kSprites; ++i) {
        sprites.push_back(Sprite::create(textures[textureOf(i, state.range(0))]));
        sprites.back()->setOpacity(128);
        scene->addChild(sprites.back());
    }
    Renderer& renderer = Renderer::get();
    // Sets every pose, then draws a whole frame, so the cost of moving the nodes is part of the
    // measure.
    const auto draw = [&](int frame) {
        for (int i = 0; i < kSprites; ++i) {
            const Pose p = pose(i, frame);
            // From pixels counted down from the top to units of two pixels counted up from the
            // bottom: the pose 320, 960 becomes 160, 0.
            sprites[i]->setPosition(p.x / 2, (kHeight - p.y) / 2);
            sprites[i]->setRotation(p.angle);
        }
        renderer.beginFrame(Target::of(View::get()));
        scene->visit(renderer);
        renderer.endFrame();
        // Waits until GL is done, so that no frame leaves work to the next one. The SDL side does
        // the same.
        glFinish();
    };
    int frame = 0;
    draw(++frame); // the first one also compiles programs
    for (auto _ : state)
        draw(++frame);
    // The last frame is kept under the order's number, engine0 or engine1, to be laid beside
    // SDL's. Reading it back happens after the timed loop.
    Headless::keep(renderer.readFrame(), "engine" + std::to_string(state.range(0)));
    state.counters["draw calls"] = renderer.drawCalls();
}

void sdlSprites(benchmark::State& state)
{
    // The hints have to be set before what they govern is created: the video driver before
    // SDL_Init, the others before the renderer and the textures.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    // SDL 2 leaves batching off when a render driver is named by a hint, so it has to be asked
    // for.
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_Init(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, kWidth, kHeight, SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = window ? SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED) : nullptr;
    if (!renderer) {
        state.SkipWithError(SDL_GetError());
        return;
    }
    std::vector<SDL_Texture*> textures;
    for (int i = 0; i < kTextures; ++i) {
        const engine::Image image = ring(i);
        // On a little-endian machine ABGR8888 lies in memory as the bytes R, G, B, A, the order in
        // which ring() writes them.
        textures.push_back(
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, kSide, kSide));
        SDL_UpdateTexture(textures.back(), nullptr, image.pixels(), kSide * 4);
        SDL_SetTextureBlendMode(textures.back(), SDL_BLENDMODE_BLEND);
        SDL_SetTextureAlphaMod(textures.back(), 128);
    }
    SDL_Texture* target =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_TARGET, kWidth, kHeight);
    // Everything goes to a texture of the full size, not to the window, and it stays the target
    // until the pixels are read.
    SDL_SetRenderTarget(renderer, target);
    const auto draw = [&](int frame) {
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        for (int i = 0; i < kSprites; ++i) {
            const Pose p = pose(i, frame);
            // SDL wants the top left corner, while a pose gives the middle, so half a side is
            // taken off. Without a given centre SDL turns the sprite about its middle, clockwise
            // in degrees as the pose has it.
            const SDL_FRect place{p.x - kSide / 2, p.y - kSide / 2, kSide, kSide};
            SDL_RenderCopyExF(renderer, textures[textureOf(i, state.range(0))], nullptr, &place, p.angle,
                              nullptr, SDL_FLIP_NONE);
        }
        // SDL gathers its commands, so they have to be handed to GL first; otherwise glFinish()
        // would not wait for this frame's sprites.
        SDL_RenderFlush(renderer);
        glFinish();
    };
    int frame = 0;
    draw(++frame);
    for (auto _ : state)
        draw(++frame);
    engine::Bytes pixels(kWidth * kHeight * 4);
    SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ABGR8888, pixels.data(), kWidth * 4);
    Headless::keep(engine::Image(kWidth, kHeight, std::move(pixels)), "sdl" + std::to_string(state.range(0)));
    // Destroying the renderer also frees its textures, so they are not released one by one.
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_Quit();
}

} // namespace

BENCHMARK(engineSprites)->ArgName("mixed")->Arg(kGrouped)->Arg(kMixed)->Unit(benchmark::kMicrosecond);
BENCHMARK(sdlSprites)->ArgName("mixed")->Arg(kGrouped)->Arg(kMixed)->Unit(benchmark::kMicrosecond);
