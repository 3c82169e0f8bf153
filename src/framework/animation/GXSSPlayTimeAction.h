#pragma once

#include "engine/action/action.h"
#include "framework/animation/GXSSPlayer.h"

/// An action that lasts as long as a player's animation, so that a sequence can wait for it. The player
/// stands still until the action begins.
class GXSSPlayTimeAction : public engine::IntervalAction {
public:
    /// For `player->run`.
    static engine::Ref<GXSSPlayTimeAction> create(GXSSPlayer& player, int startFrame = 0, float speed = 1);
    /// For a sequence that runs on another node.
    static engine::Ref<engine::Action> createTargetAction(GXSSPlayer& player, int startFrame = 0,
                                                          float speed = 1);

    GXSSPlayTimeAction(float seconds, int startFrame, float speed);
    engine::Ref<engine::Action> copy() const override { return engine::make<GXSSPlayTimeAction>(*this); }

private:
    void onStart(engine::Node* node) override;
    void onStep(float) override {} // the player advances by itself

    int startFrame_;
    float speed_;
};
