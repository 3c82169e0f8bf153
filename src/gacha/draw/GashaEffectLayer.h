#pragma once

#include "engine/scene/layer.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "gacha/draw/GashaShow.h"

#include <string>
#include <vector>

/// Plays one presentation of a draw: its animations one after the other, with the drawn units in the places
/// of their stand-ins. Commands in the animations show name and spoken line, mark new units, and say what a
/// tap does: go on at once, or skip to the last animation but one.
///
///     Ref<GashaEffectLayer> effect = GashaEffectLayer::create(show_, {.ready = …, .passed = …});
///     effect->mCreatePlayer();
///     addChild(effect);
class GashaEffectLayer : public engine::Layer {
public:
    struct Heard {
        engine::Callback ready;  ///< all pictures are loaded, and it begins
        engine::Callback passed; ///< the player has tapped at the end of it
    };

    /// The show outlives the layer.
    static engine::Ref<GashaEffectLayer> create(const GashaShow& show, Heard heard)
    {
        return engine::make<GashaEffectLayer>(show, std::move(heard));
    }
    GashaEffectLayer(const GashaShow& show, Heard heard);

    void mCreatePlayer();
    /// No more taps until it's removed, and nothing that asks for one.
    void removeTouchDispatcher();

private:
    enum Tag { kMainTag = 1, kNewTag = 2, kExtraTag = 3, kTouchTag = 5 };

    void mInitDummyTextureCard();
    void mInitEffect();
    void waitForPictures();
    void addTouchLayer();
    void tapped();

    void mNextEffect();
    void mShowEffect();
    void effectSkip();

    engine::Ref<GXSSPlayerKemo> play(const std::string& animation, int times, int z, int tag);
    void callbackUserData(const std::string& text);
    void showName();
    void mShowNewEffects();
    void mShowNewEffect(size_t place, bool isAlone);

    const GashaShow& show_;
    const Heard heard_;
    const std::vector<std::string> animations_;
    const std::vector<const UserCardInfo*> units_;
    const UserCardInfo* shownUnit_ = nullptr; ///< whose name and line are told
    GXSSTextureChangeDataKemo change_;
    int cursor_ = 0; ///< the next animation
    bool isFinished_ = false;
    bool isPassed_ = false;    ///< nobody asks for a tap any more
    bool waitsForTap_ = false; ///< a tap goes on at once
    bool maySkip_ = false;
};
