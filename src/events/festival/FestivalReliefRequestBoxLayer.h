#pragma once

#include "events/festival/FestivalParts.h"

/// One festival in a list: its boss, its code, what is left of its time, and a line that runs through.
class FestivalReliefRequestBoxLayer : public engine::Layer {
public:
    /// Hears of a tap on the button that tells more, with the seconds that are left by then.
    using DetailTapped = std::function<void(const FestivalInfo& festival, uint32_t seconds)>;

    FestivalReliefRequestBoxLayer(const FestivalInfo& festival, DetailTapped tapped);

private:
    void mRunSummaryAction();
    void mCallbackDetailButton();

    FestivalInfo festival_;
    DetailTapped tapped_;
    engine::Sprite* box_;                        // child
    FestivalRemainingTimeCountLayer* countDown_; // child of the box
};
