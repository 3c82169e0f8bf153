/*
 * Helpers for sprites that stand apart from one another: a message that runs its whole life as one
 * action sequence, a recursive copy of a node tree, a touch test against the picture's pixels, and
 * a sprite whose texture is held in the caller's map.
 */
#include "game/ui/sprite/UtilFunc_sprites.h"

#include "engine/action/actions.h"
#include "engine/files/image.h"

using namespace engine;

Ref<Sprite> UtilFunc::SetPopupMessage(const std::string& picture, Point place, float delay,
                                      float scaleSeconds, float wait, float fadeSeconds)
{
    Ref<Sprite> message = Sprite::create(picture);
    if (!message) return nullptr;
    message->setPosition(place);
    // Keeps the message unseen during the delay, as the sequence only starts to scale it
    // afterwards.
    message->setScale(0);
    // With scaleSeconds at 0.5 it grows past its size to 1.2 in 0.4 seconds, then settles at 1 in
    // 0.1.
    message->run(
        sequence({engine::delay(delay), scaleTo(scaleSeconds * 4 / 5, 1.2f), scaleTo(scaleSeconds / 5, 1),
                  engine::delay(wait), fadeOut(fadeSeconds), removeSelf()}));
    return message;
}

void UtilFunc::spriteCopy(Node* source, Node* target, int skippedTag)
{
    for (Node* child : source->children()) {
        const Sprite* sprite = as<Sprite>(child);
        // Leaves before the recursion, so the whole branch is dropped. Without the test for
        // kNoTag, the default argument would skip every untagged sprite.
        if (sprite && skippedTag != kNoTag && sprite->tag() == skippedTag) continue;
        // The copy gets only what is set here, so tag, rotation, opacity and running actions don't
        // come along.
        Ref<Node> copy = sprite ? Ref<Node>(Sprite::create(sprite->frame())) : Node::create();
        copy->setScale(child->scaleX(), child->scaleY());
        copy->setAnchor(child->anchor());
        copy->setCornerPlaced(child->isCornerPlaced());
        copy->setPosition(child->position());
        target->addChild(copy, child->z());
        spriteCopy(child, copy, skippedTag);
    }
}

bool UtilFunc::spriteTouchCheckPNG(const Touch* touch, const Sprite* sprite, const std::string& file)
{
    if (!touch || !sprite) return false;
    constexpr float kPixelsPerPoint = 2;
    const Point at = sprite->toLocal(touch->location());
    // Image rows count from the top, but the node's y from the bottom: at height 50, y = 10 is 40
    // from the top, so row 80.
    const float fromTop = sprite->contentSize().height - at.y;
    return Image::load(file).alphaAt(static_cast<int>(at.x * kPixelsPerPoint),
                                     static_cast<int>(fromTop * kPixelsPerPoint)) > 0;
}

Ref<Sprite> UtilFunc::createSpriteAndRetainTexture(const std::string& file, TextureMap& textures)
{
    Ref<Texture>& texture = textures[file];
    // A first request leaves an empty entry in the map, which is filled here; later ones for the
    // same file reuse it.
    if (!texture) texture = Textures::load(file);
    return Sprite::create(texture);
}
