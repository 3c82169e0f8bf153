#pragma once

#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"

/// The team's skill points: a bar of five segments. Points beyond a full bar run over it as a second lap.
/// A change shows at once, under a band that shrinks away in half a second.
class SkillGauge : public engine::ColorLayer {
public:
    /// `lap` points fill the bar; it never shows more than `overMax`.
    static engine::Ref<SkillGauge> create(int value, int lap, int overMax);
    SkillGauge(int value, int lap, int overMax) : value_(value), lap_(lap), overMax_(overMax) {}

    /// A larger `overMax` replaces the one that it has.
    void mAddCount(int delta, int overMax);
    /// Marks the points that a skill would use.
    void mSetCostBar(int cost);
    void mClearCostBar();
    /// The points that it has settled on.
    int value() const { return value_; }
    /// Nothing waits for the gauge.
    bool mIsAnimation() const { return false; }

    void update(float seconds) override;

private:
    /// Points of one lap.
    struct Span {
        int from = 0, to = 0;
    };

    bool init() override;
    void settle();
    void mUpdateView(int value);
    void mUpdateBar(engine::Sprite& bar, int points) const;
    void mSetFillBar(int value);
    void mUpdateMaxEffect();
    void mUpdateOverPartition(int value);
    void mSetBarEffect(int tag, Span span, float progress);
    void showChange(Span first, Span second, float progress);
    void showChangeOnOneLap(float progress);
    void showChangeAcrossLaps(float progress);

    static constexpr int kAtRest = -1;
    int value_;
    int lap_;
    int overMax_;
    int target_ = kAtRest;
    float elapsed_ = 0;
    engine::Sprite* mainBar_ = nullptr; // children
    engine::Sprite* overBar_ = nullptr;
};
