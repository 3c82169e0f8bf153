#pragma once

#include "game/core/records/UserCardInfo.h"
#include "units/growth/Presentation.h"

#include <optional>
#include <string>
#include <vector>

/// What has come of a fusion, as the server tells it.
struct FusionResult {
    enum SuccessRank { kSuccess = 1, kGreatSuccess = 2 };

    UserCardInfo beforeCard, afterCard;
    std::optional<UserCardInfo> rankUpCard; ///< after the materials' promotions, if there were any
    std::vector<UserCardInfo> slaveCards;
    int32_t successRank = kSuccess;
    int32_t gotRingQuantity = 0;
    bool allHasRankUpEffect = false; ///< the materials were promotions, and nothing else
};

/// Shows a fusion: the unit takes the materials in, its gauges fill, it says something, and its numbers rise.
/// Promotions, soul chips and rings follow. Its private functions stand in the order in which they happen. A
/// tap before the numbers makes all that comes ten times as fast.
///
///     Ref<UnitCompResultLayer> effect = make<UnitCompResultLayer>(result);
///     effect->setCallbak(bind(this, &Fusion::end));
///     addChild(effect);
///
/// In a lesson the guide says the `lesson`'s texts over the numbers, and then it's over.
class UnitCompResultLayer : public Presentation {
public:
    explicit UnitCompResultLayer(FusionResult result, std::vector<std::string> lesson = {});

protected:
    bool init() override;

private:
    using Step = void (UnitCompResultLayer::*)();

    void addStartTimingEffects();
    void addMaterials();
    void addCurrentGauges();
    void speedUp();
    void showSuccess();
    void fillLevelGauge();
    void showLevelUp();
    void fillSkillGauge();
    void showSkillLevelUp();
    void showSerif();
    void endMessage();
    void showParameters();
    void waitForTap();
    void addParametersEndTimingEffects();
    void showSoulChips();
    void showRanks();
    void autoEnhance();
    void showRings();
    void end();
    void sayNext();

    /// Plays it as fast as all else, and goes on when it has ended.
    GXSSPlayerKemo* playStep(const std::string& animation, Step next = nullptr,
                             const GXSSTextureChangeDataKemo* change = nullptr);
    /// Goes on after so many seconds, or sooner when the player hurries.
    void wait(float seconds, Step next);
    void setGaugeAction(engine::Node* gauge, float end, int levels, Step next);
    /// At the highest rank promotions only bring levels, which are shown like any others.
    bool isPromotion() const { return result_.allHasRankUpEffect && ranks_ > 0; }
    engine::Point levelUpPlace() const;

    const FusionResult result_;
    std::vector<std::string> lesson_;
    const int levels_, skillLevels_, ranks_, soulChips_; ///< how many more there are now
    float speed_ = 1;
    std::vector<engine::Weak<GXSSPlayerKemo>> players_;
    engine::Callback fillAnew_;          ///< starts the gauge that is filling again, at the present speed
    GXSSPlayerKemo* unit_ = nullptr;     // child until the numbers come
    engine::Node* gauges_ = nullptr;     // the same; null when there's nothing to fill
    engine::Node* levelGauge_ = nullptr; // in `gauges_`
    engine::Node* skillGauge_ = nullptr; // the same; null without a skill
};
