#pragma once

#include "units/growth/GrowthExecution.h"

/// A break skill that a unit shall learn or raise.
struct AntiAreaSkillOrder {
    UserCardInfo unit;
    int32_t skillId = 0; ///< as it is now
    int levels = 0;
};

/// Does so, shows it, and goes back to the list.
class UnitAntiSkillResultScene : public GrowthExecution {
public:
    /// To be set before the screen is opened.
    static inline AntiAreaSkillOrder sOrder;

    void initScene() override;

private:
    engine::Ref<Presentation> createEffect(JSON::Value answer) override;
    void end() override { goOn("UnitAntiSkillScene"); }
};
