#pragma once

#include "engine/scene/layer.h"
#include "events/festival/FestivalTeam.h"

/// The festival's team against its boss, with the button that begins the battle.
class FestivalConfirmLayer : public engine::Layer {
public:
    FestivalConfirmLayer(const FestivalTeam& team, const engine::Callback& confirmed);

private:
    void showConfirmLayer();
    void showUnit(const FestivalTeam& team);
};
