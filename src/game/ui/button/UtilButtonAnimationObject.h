#pragma once

#include "engine/action/actions.h"

/// How things that can be pressed look under a finger: they sink and darken, and spring back. List rows use
/// it too, so everything in the game answers alike.
class UtilButtonAnimationObject {
public:
    /// Also the tag of the action on the node.
    enum kAnimType { kPress = 0, kRelease = 1, kPressAndRelease = 2 };

    static constexpr float kEffectSeconds = 0.05f;
    static constexpr float kWaitSeconds = 0.2f; ///< from the release until a button does what it says
    static constexpr float kLittleWaitSeconds = 0.0001f;

    static engine::Ref<engine::Action> mMakePushDownButtonAnimationPress();
    /// `after` runs when the button stands still again; soon after that with `isShort`.
    static engine::Ref<engine::Action>
    mMakePushDownButtonAnimationRelease(const engine::Ref<engine::Action>& after, bool isShort);

    /// Runs it on the node, which from then on scales around its upper middle without leaving its place.
    /// `after` follows the release.
    static void mRunPushDownButtonAnimation(engine::Node* node, const engine::Ref<engine::Action>& after,
                                            int kind, bool isShort = false);
    /// Lights up every `ColorBlendSpriteKemo` at and below the node for a moment.
    static void mRunWhiteInOutButtonAnimation(engine::Node* node,
                                              const engine::Ref<engine::Action>& after = nullptr);
    /// The same by halves.
    static void mColorBlendSpriteWhiteIn(engine::Node* node);
    static void mColorBlendSpriteWhiteOut(engine::Node* node);

    /// Makes the node turn and scale around another point of it. It doesn't move.
    static void pivot(engine::Node* node, engine::Point anchor);
};
