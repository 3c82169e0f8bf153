#pragma once

#include "game/core/records/SupporterInfo.h"
#include "game/ui/dialog/ModalLayer.h"

/// One supporter in full: the player, the unit's numbers, and all its skills. It removes itself.
class QuestSupporterSelectConfirmLayer : public ModalLayer {
public:
    /// `chosen` is called when it has closed and the player takes this one along.
    static void show(engine::Node* screen, const SupporterInfo& supporter, const engine::Callback& chosen);

    QuestSupporterSelectConfirmLayer(SupporterInfo supporter, engine::Callback chosen);
    bool backKey() override;

private:
    void addButtons(float foot);

    void mUnitDetailButtonCallback();
    void mScaleClose(const engine::Callback& closed);
    void close(const engine::Callback& closed);

    SupporterInfo supporter_;
    engine::Callback chosen_;
};
