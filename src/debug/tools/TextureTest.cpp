/*
 * Times the loading of the named pictures one by one and lists the results on a black layer, from
 * the top down, so the names must be added before mRun is called.
 */
#include "debug/tools/TextureTest.h"

#include "engine/director/view.h"
#include "engine/render/texture.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <ctime>

using namespace engine;

namespace ZynTest {

bool TextureTest::init()
{
    setTouchMode(TouchMode::Single);
    setTouchPriority(-130);
    setTouchable(true);
    return Layer::init();
}

bool TextureTest::mRun()
{
    if (pictures_.empty()) return false;
    addChild(ColorLayer::create(kBlack));
    float y = View::kDesign.height;
    std::clock_t before = std::clock();
    for (const std::string& picture : pictures_) {
        Textures::remove(picture); // it may be on the screen already
        if (const Ref<Texture> texture = Textures::load(picture))
            texture->glName(); // waits until it's decoded
        const std::clock_t now = std::clock();
        // Each reading becomes the start of the next span, so a span also holds the making of the
        // label before it. A picture that doesn't load still gets its line.
        const double seconds = static_cast<double>(now - std::exchange(before, now)) / CLOCKS_PER_SEC;
        y -= 20;
        put(this, KemoLabelTTF::create(fill("%s : %.4f second", {picture, seconds}), {.size = 20}), {0, y},
            Anchor::kLowerLeft)
            ->shortenWidth(View::kDesign.width);
    }
    return true;
}

} // namespace ZynTest
