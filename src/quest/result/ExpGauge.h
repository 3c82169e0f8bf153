#pragma once

#include "engine/base/callback.h"
#include "engine/sprite/progress_bar.h"

#include <cstdint>

/// The experience of a unit or of the player. It fills once around for every level, behind a spark.
class ExpGauge : public engine::Node {
public:
    struct Looks {
        const char* picture;
        engine::Point offset; ///< from the middle of its frame
        float sparkScale;
        float sparkSeconds; ///< for the last stretch
    };
    /// Fades in on the frame.
    static ExpGauge* addTo(engine::Node* frame, const Looks& looks, int percent);

    /// How much of the way from one level to the next is done; 0 where there is no way.
    static int percentage(int64_t exp, int64_t levelStart, int64_t nextLevel);

    void fill(int64_t levels, int percent, const engine::Callback& filled);
    void setPaused(bool paused);
    /// Stops, and calls nobody.
    void jumpTo(int percent);
    float percent() const { return bar_->percent(); }

    explicit ExpGauge(const Looks& looks);

private:
    engine::Point placeOf(float percent) const;

    Looks looks_;
    engine::Ref<engine::ProgressBar> bar_;
    engine::Weak<engine::Node> spark_;
};

/// Ticks while gauges move, if the quest has given any experience.
class GaugeSound : public engine::Node {
public:
    void setTicking(bool ticks);

private:
    void playExpGaugeSeTimer();
};
