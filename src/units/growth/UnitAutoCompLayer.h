#pragma once

#include "battle/store/QuestFinishRecords.h"
#include "units/growth/Presentation.h"

#include <vector>

/// Shows what one unit has gained by taking in others of its kind: its rank, the levels of its ability and
/// link skill, its numbers, and soul chips. Its private functions stand in the order in which they happen.
class UnitAutoCompLayer : public Presentation {
public:
    using Card = QuestFinishRecords::ResultCardData;
    /// The rarest units are never skipped.
    static constexpr int32_t kAlwaysShownRarity = 400;

    explicit UnitAutoCompLayer(const Card& card) : card_(card) {}

    void setShowBackGround(bool shows) { showsBackground_ = shows; }
    /// Called before the end when the player doesn't want to see the other units.
    void onAllSkip(engine::Callback skipped) { skipped_ = std::move(skipped); }
    /// The first of several waits for their common opening.
    void start(bool first);

    bool isAllSkippable() const;

private:
    using Parameter = QuestFinishRecords::kChangeParameter;

    void showMainEffects(float wait);
    void speedUpMainEffects();
    void showFlashEndTimingEffects();
    void showRankMessage(int64_t rise);
    void showLevelGaugeUp();
    void showAbilityLevelUpEndTimingEffects();
    void showGaugeUpEndTimingEffects();
    void parameterEffectWaite();
    void showGotLifePoint();

    /// Plays the animation and then tells the rise; a tap leads to `next`.
    void showSkillRise(Parameter skill, const char* animation, const char* textKey,
                       void (UnitAutoCompLayer::*next)());
    void addParameterBox();
    void addSkipButton();
    void allSkip();

    /// What hasn't changed is the unit's present value, twice.
    QuestFinishRecords::ChangeParameterData change(Parameter parameter) const;
    int64_t rise(Parameter parameter) const;

    Card card_;
    bool showsBackground_ = true;
    engine::Callback skipped_;
    std::vector<GXSSPlayerKemo*> mainEffects_; // children
};
