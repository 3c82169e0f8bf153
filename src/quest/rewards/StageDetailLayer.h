#pragma once

#include "game/ui/dialog/ModalLayer.h"
#include "quest/map/StageMapInfo.h"

/// The sheet that slides up over the quests of a side map's stage: its picture, its story, and what its first
/// clear gives.
///
///     StageDetailLayer::create()->show(screen, spot);
class StageDetailLayer : public ModalLayer {
public:
    static engine::Ref<StageDetailLayer> create() { return engine::make<StageDetailLayer>(); }
    StageDetailLayer();

    void show(engine::Node* parent, const StageMapSpotInfo& spot);
    /// The screen has its touches back at once, while the sheet still slides away.
    void closeBtnCallBack();

    bool backKey() override;

private:
    void fillSheet(const StageMapSpotInfo& spot);

    engine::Node* sheet_ = nullptr; // child
    engine::Layer* menu_ = nullptr; // on the sheet
};
