#pragma once

#include "engine/scene/layer.h"
#include "events/festival/FestivalTeam.h"

#include <functional>

class MenuSpriteButtonKemo;

/// The three places of a festival's team. A tap on one lets the player choose its unit.
class FestivalDeckEditLayer : public engine::Layer {
public:
    using PlaceTapped = std::function<void(int place)>;

    FestivalDeckEditLayer(const FestivalTeam& team, int32_t mostCost, PlaceTapped tapped,
                          const engine::Callback& decided);

private:
    void showUnit(MenuSpriteButtonKemo& menu, const UserCardInfo* unit, int place);

    PlaceTapped tapped_;
};
