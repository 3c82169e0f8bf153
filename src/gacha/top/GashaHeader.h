#pragma once

#include "game/ui/bar/GlobalHeader.h"

/// The header of the gacha's top. From the moment in which a draw button springs back it doesn't lead to the
/// shop, since a draw may begin; the next thing that the player closes frees it again.
class GashaHeader : public GlobalHeader {
public:
    static engine::Ref<GashaHeader> create(gorvanBase::GXSceneBaseLayer* screen)
    {
        return engine::make<GashaHeader>(screen);
    }
    using GlobalHeader::GlobalHeader;

    void setTouchLock(bool locked) { isLocked_ = locked; }

    bool touchBegan(engine::Touch* touch) override { return !isLocked_ && GlobalHeader::touchBegan(touch); }

private:
    bool isLocked_ = false;
};
