#pragma once

#include "engine/scene/layer.h"
#include "events/festival/FestivalInfo.h"

#include <array>

/// What the festival's players share: what is in the box, a page to put something in, and who has done so.
/// The contents of all three pages are still samples; only how full the box is comes from the server.
class FestivalVornBoxDetailLayer : public engine::Layer {
public:
    static constexpr float kHeight = 380; ///< of the popup that it fills

    explicit FestivalVornBoxDetailLayer(const FestivalInfo& festival);

private:
    enum Page { kContents, kManipulation, kHistory };

    void mShowPage(int page);

    std::array<engine::Layer*, 3> pages_; // children
};
