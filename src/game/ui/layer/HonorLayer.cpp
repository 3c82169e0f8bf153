/*
 * Builds the plate in its constructor: the frame gives the layer its size, and the title on it is
 * squeezed when it's wider than 134.
 */
#include "game/ui/layer/HonorLayer.h"

#include "engine/sprite/sprite.h"
#include "game/core/records/SupporterInfo.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"

using namespace engine;

HonorLayer::HonorLayer(const HonorInfo& honor)
{
    // The type is padded to four digits: 7 asks for honor_frame_0007.png.
    Ref<Sprite> frame = Sprite::createOrEmpty(fill("honor_frame_%04d.png", {honor.frameType}));
    frame->setAnchor(0, 0);
    setContentSize(frame->contentSize());
    addChild(frame);

    constexpr float kTitleWidth = 134;
    Ref<KemoLabelTTF> title = KemoLabelTTF::create(honor.title, "TT_TelopMin-H", 13);
    title->setAnchor(0, 0.5f);
    title->setPosition(40, 17);
    title->setShadow(kBlack, {1, -1}, 1);
    title->shortenWidth(kTitleWidth);
    addChild(title);
}
