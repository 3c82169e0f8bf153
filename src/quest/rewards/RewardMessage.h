#pragma once

#include "framework/animation/GXSSPlayerKemo.h"
#include "game/ui/dialog/ModalLayer.h"

/// Celebrates a reward: an animation in the middle of the screen, a jingle, and a strip below that says what
/// it was for. After a while a tap anywhere ends it.
class RewardMessage : public ModalLayer {
public:
    struct Words {
        std::string text;
        bool sentToGiftBox = true;
    };
    static void show(engine::Node* screen, const engine::Ref<GXSSPlayerKemo>& animation, const Words& words,
                     const engine::Callback& read);

    explicit RewardMessage(engine::Callback read);

private:
    void addStrip(const Words& words);
    void acceptTap();
    void close();

    engine::Callback read_;
};
