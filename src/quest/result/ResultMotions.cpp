#include "quest/result/ResultMotions.h"

using namespace engine;

namespace ResultMotions {

GXSSPlayerKemo* playOnce(Node* parent, const Film& film)
{
    return put(parent, GXSSPlayerKemo::create(film.file, 1, &film.change), film.place, Anchor::kLowerLeft,
               film.z);
}

GXSSPlayerKemo* playForever(Node* parent, const Film& film)
{
    return put(parent, GXSSPlayerKemo::create(film.file, 0, &film.change), film.place, Anchor::kLowerLeft,
               film.z);
}

GXSSTextureChangeDataKemo replacing(std::initializer_list<std::pair<std::string, std::string>> pictures)
{
    GXSSTextureChangeDataKemo change;
    for (const auto& [placeholder, picture] : pictures)
        change.mAdd(placeholder, picture);
    return change;
}

Ref<Action> glideTo(float seconds, Point place)
{
    return eased(moveTo(seconds, place), sineInOut);
}

void slideIn(Node* node, float wait)
{
    const Point place = node->position();
    node->setPosition(place + kOneScreen);
    node->run(sequence({delay(wait), glideTo(0.4f, place)}));
}

void slideOut(Node* node, float seconds, float wait)
{
    if (node)
        node->run(sequence({delay(wait), eased(moveBy(seconds, -kOneScreen), sineInOut), removeSelf()}));
}

void fadeAway(Node* node, float seconds)
{
    if (node) node->run(sequence({fadeTo(seconds, 0), removeSelf()}));
}

void fadeInAfter(Node* node, float wait, float seconds)
{
    node->setOpacity(0);
    node->run(sequence({delay(wait), fadeIn(seconds)}));
}

void later(Node* node, float seconds, const Callback& then)
{
    node->run(sequence({delay(seconds), call(then)}));
}

Node* darken(Node* parent, int opacity, int z)
{
    const Ref<ColorLayer> shade = ColorLayer::create();
    shade->run(eased(fadeTo(0.8f, opacity), expoInOut));
    parent->addChild(shade, z);
    return shade;
}

Ref<KemoLabelTTF> createSerif(const std::string& line, float width, FontDefinition::Shadow shadow)
{
    return KemoLabelTTF::create(line,
                                {.font = "TT_TelopMin-H", .size = 12, .box = {width, 0}, .shadow = shadow});
}

} // namespace ResultMotions
