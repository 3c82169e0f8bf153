#pragma once

#include "game/ui/bar/GlobalHeader.h"

/// The header of the gacha's top. Once a draw button was tapped it doesn't lead to the shop, since a draw may
/// begin. The next thing that covers the screen frees it again when it goes.
class GashaHeader : public GlobalHeader {
public:
    static engine::Ref<GashaHeader> create(gorvanBase::GXSceneBaseLayer* screen)
    {
        return engine::make<GashaHeader>(screen);
    }
    using GlobalHeader::GlobalHeader;

    void lockTouch()
    {
        isLocked_ = true;
        wasCovered_ = false;
        startUpdate();
    }

    bool touchBegan(engine::Touch* touch) override { return !isLocked_ && GlobalHeader::touchBegan(touch); }
    void update(float) override
    {
        if (!isTouchable())
            wasCovered_ = true;
        else if (std::exchange(wasCovered_, false)) {
            isLocked_ = false;
            stopUpdate();
        }
    }

private:
    bool isLocked_ = false;
    bool wasCovered_ = false;
};
