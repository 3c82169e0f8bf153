#pragma once

#include "battle/store/QuestCardInfo.h"
#include "game/core/records/UserCardInfo.h"
#include "units/growth/Presentation.h"

#include <set>

/// Shows how a unit learns a break skill or gets better at it: amulets fly in, and a panel tells the new
/// level and what the skill does now. A tap ends it.
class UnitAntiSkillEffectLayer : public Presentation {
public:
    struct Growth {
        UserCardInfo unit;
        int32_t before = 0, after = 0; ///< skills
        std::set<int32_t> materialIds{};
    };
    explicit UnitAntiSkillEffectLayer(const Growth& growth);

    void start();

private:
    void addMaterialEffect();
    void showParamaterBG();
    void showParamaterUP();
    void addLevelRow();
    void addResistRow();

    const UserCardInfo unit_;
    const std::set<int32_t> materialIds_;
    const AntiAreaSkillInfo before_, after_;
};
