#pragma once

#include "engine/scene/node.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "gacha/draw/GashaSwitchParam.h"

#include <vector>

/// The panel at the top of the gacha that advertises its units, one after the other, for ever. Who knocks at
/// it twice ends the show, and may knock once more.
///
///     Ref<GashaSwitchAnimation> panel = GashaSwitchAnimation::create(Mode::Normal, params);
///     panel->start();
class GashaSwitchAnimation : public engine::Node {
public:
    /// What it begins with. After a free draw the first unit isn't shown any more.
    enum class Mode { Normal, FreeSingle, FreePack };

    static engine::Ref<GashaSwitchAnimation> create(Mode mode, std::vector<GashaSwitchParam> params);
    GashaSwitchAnimation(Mode mode, std::vector<GashaSwitchParam> params);

    void start();
    /// A tap on the panel.
    void showAnimation();

    void update(float seconds) override;

private:
    enum Tag { kShown = 0, kKnock = 1, kHand = 2 }; // also their z
    enum class Knocks { None, One, Closing, Closed, Done };

    void freeAnimationStart(const char* words);
    void showNext();
    void showAnimeCommon(const SSDReplace& animation, bool isLast);
    void playKnock(const char* animation, void (GashaSwitchAnimation::*ended)());
    void firstKnockEnded();
    void closed();
    engine::Ref<GXSSPlayerKemo> play(const std::string& animation,
                                     const GXSSTextureChangeDataKemo* change = nullptr);

    const Mode mode_;
    const std::vector<GashaSwitchParam> params_;
    size_t param_ = 0;
    int step_ = -1;
    bool isRunning_ = true;
    Knocks knocks_ = Knocks::None;
    GXSSPlayerKemo* last_ = nullptr; // child, while the hand that wipes it away hasn't come
};
