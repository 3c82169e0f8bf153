#pragma once

#include "units/growth/GrowthExecution.h"
#include "units/slots/SlotChange.h"

/// Changes the slots of a unit, shows it, and goes back to the list.
class SlotChangeResultScene : public GrowthExecution {
public:
    /// The unit; to be set before the screen is opened.
    static inline UserCardInfo sMasterCard;

    void initScene() override;

protected:
    explicit SlotChangeResultScene(const SlotChange& change) : change_(change) {}

private:
    engine::Ref<Presentation> createEffect(JSON::Value answer) override;
    void end() override;

    const SlotChange& change_;
};

class UnitAASResultScene : public SlotChangeResultScene {
public:
    UnitAASResultScene() : SlotChangeResultScene(SlotChange::kAssist) {}
};

class UnitVariableResultScene : public SlotChangeResultScene {
public:
    UnitVariableResultScene() : SlotChangeResultScene(SlotChange::kVariable) {}
};
