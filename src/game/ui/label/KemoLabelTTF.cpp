/*
 * Builds a text label from a FontDefinition and later fits it to limits: shortening changes only
 * the scale, while fitBox changes the box itself.
 */
#include "game/ui/label/KemoLabelTTF.h"

using namespace engine;

Ref<KemoLabelTTF> KemoLabelTTF::create(const std::string& text, const FontDefinition& looks)
{
    Ref<KemoLabelTTF> label =
        make<KemoLabelTTF>(text, looks.font, looks.size, looks.box, looks.align, looks.vertical);
    label->setFillColour(looks.colour);
    if (looks.stroke > 0) label->setOutline(kBlack, looks.stroke);
    if (const auto& shadow = looks.shadow)
        label->setShadow(shadow->colour, shadow->offset, shadow->opacity, shadow->blur);
    return label;
}

void KemoLabelTTF::shortenWidth(float limit)
{
    // A text 220 wide with a limit of 176 gets 0.8. The horizontal scale is set, not multiplied.
    if (const float width = contentSize().width; limit < width) setScaleX(limit / width);
}

void KemoLabelTTF::shortenHeight(float limit)
{
    if (const float height = contentSize().height; limit < height) setScaleY(limit / height);
}

void KemoLabelTTF::fitBox(float more)
{
    setBox({contentSize().width, contentSize().height + more});
}
