#pragma once

#include "gacha/draw/TrialGashaScene.h"

/// The same for diamonds that were paid for. It shows how many of both kinds the player has.
class TrialNarrowGashaScene : public TrialGashaScene {
public:
    TrialNarrowGashaScene() : TrialGashaScene(TrialVisit::kNarrow) {}

private:
    void mShowContent() override;
    static engine::Ref<engine::Node> createWallet();
    void refreshOffer(JSON::Value answer) override;
    const Words& words() const override;
    int32_t ownedDiamonds() const override { return TrialVisit::msPaidDPoint; }
    void reloadScene() override;
};
