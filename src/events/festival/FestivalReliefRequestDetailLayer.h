#pragma once

#include "engine/base/callback.h"
#include "events/festival/FestivalParts.h"

/// All about one festival, with the button that goes to its battle.
class FestivalReliefRequestDetailLayer : public engine::Layer {
public:
    struct Callbacks {
        engine::Callback relieve;
        engine::Callback openBox;
    };
    FestivalReliefRequestDetailLayer(const FestivalInfo& festival, uint32_t seconds,
                                     const Callbacks& callbacks);

private:
    void addGround(const FestivalInfo& festival);
    void addRequester();
    void addButtons(const FestivalInfo& festival, const Callbacks& callbacks);
    void addBox(const FestivalInfo& festival);
    void mShowBanner();
};
