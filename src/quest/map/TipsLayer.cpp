/*
 * Builds a half-transparent black layer with a tip's picture in its middle, and the tip's title
 * and text as children of that picture. create makes the layer and has mShow choose the tip and
 * add the parts; setFramePosition can then move the picture, and both labels go with it.
 */
#include "quest/map/TipsLayer.h"

#include "engine/director/view.h"
#include "engine/sprite/sprite.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "quest/map/TipsData.h"

using engine::Ref;

namespace {

constexpr engine::Colour kTitleColour{233, 203, 3};

/// A title of up to 15 full-width letters has the full size.
float titleSize(const std::string& title)
{
    constexpr size_t kBytesPerLetter = 3;
    // The length is counted in bytes: 48 make 16 letters and give size 13, 51 give 12, and 54 or
    // more give 11. A title in ASCII counts for a third, so 20 such letters come to 6 and keep
    // size 14.
    switch (title.size() / kBytesPerLetter) {
    case 16: return 13;
    case 17: return 12;
    default: return title.size() / kBytesPerLetter < 16 ? 14 : 11;
    }
}

} // namespace

Ref<TipsLayer> TipsLayer::create(int fixedTipsId)
{
    const auto layer = engine::make<TipsLayer>();
    layer->setColour(engine::kBlack);
    layer->setOpacity(60);
    layer->mShow(fixedTipsId);
    return layer;
}

void TipsLayer::setFramePosition(engine::Point position)
{
    child(kPicture)->setPosition(position);
}

void TipsLayer::mShow(int fixedTipsId)
{
    // Without tips a default TipInfo takes the place, with kind 1 and empty texts, so the layer
    // still shows "tips_0001.png".
    const TipsData::TipInfo tip =
        TipsData::sharedData().getATipAtRandom(fixedTipsId).value_or(TipsData::TipInfo());
    const engine::Size window = engine::View::kDesign;
    setContentSize(window);

    const auto picture = engine::Sprite::createOrEmpty(fill("tips_000%d.png", {tip.kind}));
    const engine::Size size = picture->contentSize();
    picture->setPosition(window.width / 2, window.height / 2);
    addChild(picture, 0, kPicture);

    const auto title = KemoLabelTTF::create(
        tip.name,
        {.font = "TT_NewCezanne-B", .size = titleSize(tip.name), .box = {212, 31}, .colour = kTitleColour});
    title->setAnchor(0.5f, 1);
    title->setPosition(108, size.height - 3);
    picture->addChild(title, 1, kTitle);

    const auto description = KemoLabelTTF::create(tip.description, {.size = 13,
                                                                    .box = {size.width - 20, 60},
                                                                    .align = engine::Align::Left,
                                                                    .vertical = engine::VerticalAlign::Top});
    description->setAnchor(0.5f, 1);
    description->setPosition(size.width / 2, size.height - 44);
    picture->addChild(description, 2, kDescription);
}
