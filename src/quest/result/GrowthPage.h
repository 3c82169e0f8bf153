#pragma once

#include "quest/result/ExpGauge.h"
#include "quest/result/GrowthUnits.h"

class KemoLabelTTF;
class ResultTaps;
class UnitLevelUpPopup;

/// The result's first page: the most valuable unit, and the team with its gauges. A unit that has gained a
/// level stops all gauges for its popup.
class GrowthPage : public engine::Node {
public:
    /// Its place in the row when the supporter is the most valuable.
    static constexpr int kSupporterIndex = 4;

    GrowthPage(const std::vector<GrowthUnits::Unit>& units, ResultTaps& taps);

    size_t memberCount() const { return members_.size(); }
    int mvpIndex() const { return mvpIndex_; }
    bool hasCommandSkillLevelUp() const;

    /// `finished` comes once, when all gauges stand and all popups are closed.
    void animateGrowthUnitsExpProgressBar(const engine::Callback& finished);
    /// The popups are shown all the same.
    void skipGrowthUnitsExpGauge();

private:
    struct Member {
        GrowthUnits::Unit unit;
        bool isFilled = false;
        // Nodes of the page
        engine::Node* frame = nullptr;
        ExpGauge* gauge = nullptr;
        KemoLabelTTF* level = nullptr;
    };

    void addGauge(int index, float x);
    void addMarks(int index);
    void addTeam();
    void showGrowthUnits();

    /// To the next popup that is due, back to the gauges, or to the end.
    void goOn();
    void growthUnitsGaugeActionStartStop(bool run);
    void growthUnitsLevelUp(Member& member);
    void growthUnitsLevelUpCloseCallBack();

    ResultTaps& taps_;
    std::vector<Member> members_;
    int mvpIndex_ = kSupporterIndex;
    GaugeSound* sound_; // child
    engine::Weak<UnitLevelUpPopup> popup_;
    engine::Callback finished_;
};
