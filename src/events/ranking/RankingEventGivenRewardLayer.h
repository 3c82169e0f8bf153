#pragma once

#include "events/ranking/RankingInfo.h"
#include "game/ui/dialog/ModalLayer.h"

/// Tells the player what earlier rankings have just brought, from the layout
/// "RankingEventGivenRewardLayer.ccbi". It removes itself.
class RankingEventGivenRewardLayer : public ModalLayer {
public:
    /// Nothing happens without rewards.
    static void show(engine::Node* screen, const RankingEventGivenRewardSetInfo& rewards);
    explicit RankingEventGivenRewardLayer(const RankingEventGivenRewardSetInfo& rewards);

    bool backKey() override;
};
