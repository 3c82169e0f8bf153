#include "debug/tools/TextureTest.h"

#include "engine/director/view.h"
#include "engine/sprite/sprite.h"
#include "engine/text/label.h"
#include "game/core/text/fill.h"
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
        Sprite::create(picture);
        const std::clock_t now = std::clock();
        const double seconds = static_cast<double>(now - std::exchange(before, now)) / CLOCKS_PER_SEC;
        y -= 20;
        put(this, Label::create(fill("%s : %.4f second", {picture, seconds}), "TT_NewCezanne-M", 20), {0, y},
            Anchor::kLowerLeft);
    }
    return true;
}

} // namespace ZynTest
