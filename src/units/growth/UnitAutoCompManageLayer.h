#pragma once

#include "units/growth/UnitAutoCompLayer.h"

#include <span>

/// A unit that is won a second time goes into the one that the player has. This shows, one after the other,
/// all units that have grown that way:
///
///     if (session.getAutoCompositionTimes() > 0) {
///         Ref<UnitAutoCompManageLayer> show = UnitAutoCompManageLayer::create();
///         show->setCallbak(bind(this, &GiftScene::enhanced)); // which removes it
///         show->setUnitData(session.getResultData().cards);
///         addChild(show);
///     }
class UnitAutoCompManageLayer : public Presentation {
public:
    static engine::Ref<UnitAutoCompManageLayer> create() { return engine::make<UnitAutoCompManageLayer>(); }

    void setIsShowBackGround(bool shows) { showsBackground_ = shows; }
    /// Begins. When there are cards but none has grown, it ends before this returns: don't add it then.
    void setUnitData(std::span<const UnitAutoCompLayer::Card> cards);

    /// Leaves out the coming units, but for the rarest.
    void setAutoCompEffectSkip(bool skips) { skips_ = skips; }
    bool isPlayingSoulRezonace() const { return opening_ && opening_->isRun(); }

private:
    void updateEventAutoComp();

    std::vector<UnitAutoCompLayer::Card> cards_;
    size_t next_ = 0;
    bool skips_ = false;
    bool showsBackground_ = true;
    GXSSPlayerKemo* opening_ = nullptr; // child
    engine::Weak<UnitAutoCompLayer> shown_;
};
