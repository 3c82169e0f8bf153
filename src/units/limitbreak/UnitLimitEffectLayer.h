#pragma once

#include "units/growth/Presentation.h"
#include "units/limitbreak/LimitBreakRecords.h"

#include <vector>

/// Shows a limit break: the unit takes in its stones and shines in a new frame, its numbers rise, and what
/// has opened is told step by step. Its private functions stand in the order in which they happen.
///
/// All animations of the first part run side by side, in one time; a tap on the skip button leads them to
/// where the numbers appear.
class UnitLimitEffectLayer : public Presentation {
public:
    explicit UnitLimitEffectLayer(LimitBreakResult result) : result_(std::move(result)) {}

    void start();
    /// For a unit that the gacha has brought once more. The gacha's music goes on afterwards.
    void startWithBonus();

    void update(float seconds) override;

private:
    struct Panel;

    void startMain();
    void addTextEffect();
    void addItemEffect();
    void addStarEffect();
    void addParameterEffects();
    GXSSPlayerKemo* addParameterEffect(const Panel& panel);
    void addSkipButton();
    void pushedSkipButton();

    void setParametersUpAfterAction();
    void fadeOutParametersExecute();
    void addSupportGrowthEffect();
    void addSupportSkillInfo();
    void addSupportLevelUpInfo();
    void addSupportLimitUpEffect();
    void addSpecialAbilitySlotInfo();
    void addRingGotEffect();
    void callRingExchangeScene();
    void finish();

    bool isAbilityOpen() const;
    bool specialAbilityCheck() const;
    /// What is told by now makes way for an animation of something that opens.
    GXSSPlayerKemo* playOpening(const char* animation, const engine::Callback& ended = {});
    void clearTexts();
    void addText(const std::string& text, float size, float y, const char* font = "TT_NewCezanne-B");
    void waitForTap(void (UnitLimitEffectLayer::*next)());

    const LimitBreakResult result_;
    std::vector<GXSSPlayerKemo*> effects_; // children, of the first part
    std::vector<GXSSPlayerKemo*> panels_;  // children
    engine::Weak<engine::Node> skip_;
    engine::Weak<engine::Node> opening_, texts_;
    bool endsMusic_ = true;
};
