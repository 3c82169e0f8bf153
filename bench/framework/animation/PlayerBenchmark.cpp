/*
 * Measures the director's step with two scenes that hold the same number of moving pictures. One
 * has players that all share a single animation, built in memory and passed through the binary
 * format; the other has plain sprites that one node moves along a table of places. Both start from
 * the same stage function, which must run first because it brings the screen and the texture the
 * pictures use.
 */
#include "engine/director/director.h"
#include "engine/director/view.h"
#include "engine/sprite/sprite.h"
#include "framework/animation/GXSSBinaryLoader.h"
#include "framework/animation/GXSSPlayer.h"
#include "tests/support/Headless.h"

#include <benchmark/benchmark.h>

#include <cmath>

// What 200 animations of 20 parts cost a frame, beside as many sprites that an update moves by hand. The
// picture is tiny, so that pixels cost next to nothing.

namespace {

constexpr int kPlayers = 200;
constexpr int kParts = 20;

engine::Ref<engine::Scene> emptyStage()
{
    // Static, so both benchmarks and every repeated call share one screen that lasts to the end of
    // the process.
    static Headless screen(32, 48);
    auto scene = engine::Scene::create();
    auto& director = engine::Director::get();
    // On later calls a scene from the call before is still running; it is replaced, so its nodes
    // are not measured along with the new ones.
    if (director.running())
        director.replaceAll(scene);
    else
        director.push(scene);
    director.step();
    engine::Textures::add("part.png", engine::Image(64, 64, engine::Bytes(64 * 64 * 4, 255)));
    return scene;
}

/// Every part moves, turns, grows and fades in every frame.
std::shared_ptr<const GXSSData> liveliest()
{
    SSFile file;
    file.images = {"part.png"};
    file.data.framesPerSecond = 60;
    for (int i = 0; i < kParts; ++i)
        file.data.parts.push_back({0, 0, 0, "part" + std::to_string(i)});
    // 120 frames at 60 a second make a loop of two seconds.
    for (int frame = 0; frame < 120; ++frame) {
        auto& entries = file.data.frames.emplace_back();
        for (int i = 0; i < kParts; ++i) {
            // 0.0523599 is three degrees in radians, so 120 frames make a full circle and the loop
            // closes without a jump. Parts are six frames or 18 degrees apart, which spreads 20 of
            // them evenly around it.
            const float angle = static_cast<float>(frame + i * 6) * 0.0523599f;
            GXSSEntry entry;
            entry.part = static_cast<int16_t>(i);
            entry.sourceWidth = entry.sourceHeight = 64;
            entry.originX = entry.originY = 32;
            entry.x = static_cast<int16_t>(100 * std::cos(angle));
            entry.y = static_cast<int16_t>(100 * std::sin(angle));
            // About 57 degrees to a radian; near enough for a picture that only has to turn.
            entry.rotation = angle * 57;
            entry.scaleX = entry.scaleY = 1 + 0.2f * std::sin(angle);
            // Swings between 28 and 228, so a part is never quite invisible or quite opaque.
            entry.alpha = static_cast<int16_t>(128 + 100 * std::sin(angle));
            entries.push_back(std::move(entry));
        }
    }
    // Written out and loaded again, so the players get the data in the form the loader makes of a
    // real file.
    return GXSSBinaryLoader::loadFromBinary(*writeSSFile(file))->getSSData();
}

void playingAnimations(benchmark::State& state)
{
    auto scene = emptyStage();
    auto data = liveliest();
    auto images = GXSSImageList::create({"part.png"});
    for (int i = 0; i < kPlayers; ++i)
        scene->addChild(GXSSPlayer::create(data, images));
    for (auto _ : state)
        engine::Director::get().step();
}
BENCHMARK(playingAnimations)->Unit(benchmark::kMicrosecond);

/// The yardstick: one update that sends each sprite on around the same circle.
class Mover : public engine::Node {
public:
    void update(float) override
    {
        ++frame_;
        // Sprite i is i * 6 places ahead on the table, the same spacing as the parts have. Sprite
        // 20 is a full circle ahead and lies on sprite 0 again.
        for (size_t i = 0; i < sprites.size(); ++i)
            sprites[i]->setPosition(circle_[(frame_ + i * 6) % circle_.size()]);
    }
    std::vector<engine::Ref<engine::Sprite>> sprites;

protected:
    // Works out the circle once, so that update() only looks places up. It has to be filled before
    // the first update, which takes a remainder by its size.
    bool init() override
    {
        for (int i = 0; i < 120; ++i) {
            const float angle = static_cast<float>(i) * 0.0523599f;
            circle_.push_back({50 * std::cos(angle), 50 * std::sin(angle)});
        }
        return true;
    }

private:
    std::vector<engine::Point> circle_;
    size_t frame_ = 0;
};

void movingSprites(benchmark::State& state)
{
    auto scene = emptyStage();
    auto mover = engine::make<Mover>();
    mover->setPosition(engine::View::kCentre);
    scene->addChild(mover);
    // 4,000 sprites, as many as the parts of all players, directly below one node.
    for (int i = 0; i < kPlayers * kParts; ++i) {
        mover->sprites.push_back(engine::Sprite::create("part.png"));
        mover->addChild(mover->sprites.back());
    }
    // Started only after all the sprites are in the list.
    mover->startUpdate();
    for (auto _ : state)
        engine::Director::get().step();
}
BENCHMARK(movingSprites)->Unit(benchmark::kMicrosecond);

} // namespace
