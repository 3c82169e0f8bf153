#pragma once

#include "engine/scene/layer.h"
#include "units/limitbreak/LimitBreakRecords.h"

#include <functional>

/// The balloon over a unit of the list: whether its limit can be broken, what that needs, and the button that
/// leads on. The balloon grows downward with its message.
class UnitLimitSimpleMenuLayer : public engine::Layer {
public:
    struct Actions {
        engine::Callback showDetail;
        std::function<void(const GrowthItem& material)> showMaterial;
    };

    /// `tailX`: where it points, on the screen.
    static engine::Ref<UnitLimitSimpleMenuLayer>
    create(const UserCardInfo& unit, const LimitBreakNeeds& needs, float tailX, const Actions& actions);

    /// How much higher the message makes the balloon.
    float calcMessageOffsetY() const { return messageHeight_; }

private:
    void showMessage(const UserCardInfo& unit, const LimitBreakNeeds& needs);
    void showMaterials(const LimitBreakNeeds& needs, const Actions& actions);
    void createFrame(float tailX);

    float messageHeight_ = 0;
};
