#pragma once

#include "units/growth/Presentation.h"

/// Shows that the slots of a unit have risen, until the player closes it.
class AbilitySlotLvUpEffectLayer : public Presentation {
public:
    void start();
    bool backKey() override;

private:
    void createInheritancesMessage();
};
