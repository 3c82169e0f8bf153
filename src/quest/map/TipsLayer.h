#pragma once

#include "engine/scene/layer.h"

/// The panel with a tip, over the screen on which a quest loads.
class TipsLayer : public engine::ColorLayer {
public:
    /// With the tip that the quest asks for, or 0.
    static engine::Ref<TipsLayer> create(int fixedTipsId = 0);

    void setFramePosition(engine::Point position);

private:
    enum Tag { kPicture = 1, kTitle = 2, kDescription = 3 };

    void mShow(int fixedTipsId);
};
