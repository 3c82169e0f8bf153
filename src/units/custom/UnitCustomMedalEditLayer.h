#pragma once

#include "engine/ui/slider.h"
#include "units/custom/UnitCustomBaseLayer.h"

/// A slider for the unit's weight or size. Each step away from where it is costs the same, in both
/// directions.
class UnitCustomMedalEditLayer : public engine::Node {
public:
    UnitCustomMedalEditLayer(kUnitCustomParameterType type, UnitCustomBaseLayerDelegate& delegate)
        : type_(type), delegate_(delegate)
    {
    }

    void refresh();

    /// Whether the energy allows to go there, counted in steps from the unit's own shape. The way back is
    /// always free.
    static bool canChangeTo(const UnitCustomDataModel& model, kUnitCustomParameterType type, int32_t value);

protected:
    bool init() override;

private:
    void didValueChanged();
    int32_t currentValue() const;
    void showCurrentValue();
    void showEnergy();

    const kUnitCustomParameterType type_;
    UnitCustomBaseLayerDelegate& delegate_;     // the screen
    engine::Slider* slider_ = nullptr;          // child
    bool isUpdating_ = false;                   ///< the slider is being set from here
    engine::Weak<engine::Node> value_, energy_; // children
};
