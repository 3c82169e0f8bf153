#include "game/ui/button/UtilButtonAnimationObject.h"

#include "game/ui/sprite/ColorBlendSpriteKemo.h"

using namespace engine;

namespace {

constexpr float kPressedScale = 0.97f;
constexpr Colour kPressedColour{200, 200, 200};
constexpr float kBrightest = 0.25f; // how white a flash gets

void blendAll(Node* root, float from, float to)
{
    visit(root, [=](Node* node) {
        if (auto* sprite = as<ColorBlendSpriteKemo>(node))
            sprite->setBlendColorAnim({kWhite, from}, {kWhite, to},
                                      UtilButtonAnimationObject::kEffectSeconds);
    });
}

} // namespace

Ref<Action> UtilButtonAnimationObject::mMakePushDownButtonAnimationPress()
{
    return together({scaleTo(kEffectSeconds, kPressedScale), tintTo(kEffectSeconds, kPressedColour)});
}

Ref<Action> UtilButtonAnimationObject::mMakePushDownButtonAnimationRelease(const Ref<Action>& after,
                                                                           bool isShort)
{
    return sequence({together({scaleTo(kEffectSeconds, 1), tintTo(kEffectSeconds, kWhite)}),
                     delay(isShort ? kLittleWaitSeconds : kWaitSeconds), after});
}

void UtilButtonAnimationObject::mRunPushDownButtonAnimation(Node* node, const Ref<Action>& after, int kind,
                                                            bool isShort)
{
    if (!node) return;
    Ref<Action> action;
    switch (kind) {
    case kPress: action = mMakePushDownButtonAnimationPress(); break;
    case kRelease: action = mMakePushDownButtonAnimationRelease(after, isShort); break;
    case kPressAndRelease:
        action = sequence(
            {mMakePushDownButtonAnimationPress(), mMakePushDownButtonAnimationRelease(after, false)});
        break;
    default: return;
    }
    pivot(node, {0.5f, 0.6f});
    node->run(action, kind);
}

void UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(Node* node, const Ref<Action>& after)
{
    node->run(sequence({call([](Node* sender) { mColorBlendSpriteWhiteIn(sender); }), delay(kEffectSeconds),
                        call([](Node* sender) { mColorBlendSpriteWhiteOut(sender); }),
                        delay(kEffectSeconds + kWaitSeconds), after}));
}

void UtilButtonAnimationObject::mColorBlendSpriteWhiteIn(Node* node)
{
    blendAll(node, 0, kBrightest);
}

void UtilButtonAnimationObject::mColorBlendSpriteWhiteOut(Node* node)
{
    blendAll(node, kBrightest, 0);
}

void UtilButtonAnimationObject::pivot(Node* node, Point anchor)
{
    if (!node->isCornerPlaced()) {
        const Size size = node->contentSize();
        const Point old = node->anchor();
        node->setCornerPlaced(true);
        node->setPosition(node->position() - Point{old.x * size.width, old.y * size.height});
    }
    node->setAnchor(anchor);
}
