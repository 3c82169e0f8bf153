#pragma once

#include "units/growth/Presentation.h"
#include "units/slots/SlotChange.h"

/// Shows how the slots of a unit change: it takes in the items, and a plate tells what it can do now. Its
/// functions stand in the order in which they happen.
class SlotChangeEffectLayer : public Presentation {
public:
    SlotChangeEffectLayer(const SlotChange& change, UserCardInfo unit)
        : change_(change), unit_(std::move(unit))
    {
    }

    void start(const std::vector<GrowthMaterial>& materials);

private:
    void addMaterialEffect(const std::vector<GrowthMaterial>& materials);
    void showPlate();
    void showOutcome();

    const SlotChange& change_;
    const UserCardInfo unit_;
};
