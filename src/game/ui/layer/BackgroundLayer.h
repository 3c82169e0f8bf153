#pragma once

#include "engine/scene/layer.h"

#include <string>

/// The grounds that several screens share.
enum class BG_IMAGE {
    kDefault = 0,
    kMenu = 1,
    kMyPage = 2,
    kFestival1 = 3,
    kFestival2 = 4,
    kGasha = 5,
    kStageClearCount = 6,
    kPointEvent = 7,
    kDefeatEvent = 8,
    kSpecialCampaign = 9,
    kQuestForHome = 10,
    kQuestForHome2 = 11,
    kPlatinumRingExchange = 12,
    kCustomUnit = 13,
    kTeamPaper1 = 14,
    kTeamPaper2 = 15,
    kAutomaticFavorite = 16,
};

/// The picture behind a screen. When the screen before had another one, it turns into this one.
///
///     addChild(BackgroundLayer::create(BG_IMAGE::kMenu), 0);
class BackgroundLayer : public engine::Layer {
public:
    static constexpr float kFadeSeconds = 0.4f;

    static engine::Ref<BackgroundLayer> create(const std::string& picture, float scale = 1,
                                               float fadeSeconds = kFadeSeconds);
    static engine::Ref<BackgroundLayer> create(BG_IMAGE ground);

    /// For screens that draw their ground themselves: the next one turns from this picture.
    static void setImageName(const std::string& picture, float scale = 1);

    /// The screen above may have had another one, and has gone.
    void onEnter() override { setImageName(picture_, scale_); }

private:
    engine::Ref<engine::Node> addPicture(const std::string& picture, float scale);

    std::string picture_;
    float scale_ = 1;

    // What was shown last, on any screen
    static std::string sImageName;
    static float sImageScale;
};
