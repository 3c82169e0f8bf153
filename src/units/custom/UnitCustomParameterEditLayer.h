#pragma once

#include "units/custom/UnitCustomBaseLayer.h"

#include <functional>

class QuantityPicker;

/// One of the five numbers that energy raises: what it will be, how many steps that takes, and what the next
/// one costs. When all steps are taken, a limit break allows more.
class UnitCustomParameterEditLayer : public engine::Node {
public:
    /// `toTop` brings it up in its list, where there's room for the list of counts below it, and tells how
    /// far below the top it stays.
    UnitCustomParameterEditLayer(kUnitCustomParameterType type, UnitCustomBaseLayerDelegate& delegate,
                                 std::function<float()> toTop)
        : type_(type), delegate_(delegate), toTop_(std::move(toTop))
    {
    }

    /// Something was chosen here or elsewhere, which leaves more or less energy.
    void refresh();

    // What it asks the model.

    /// How many steps the energy allows in all, whatever the value becomes.
    static int32_t affordableSteps(const UnitCustomDataModel& model, kUnitCustomParameterType type);
    /// How many different counts the list offers, from no further step on.
    static int32_t selectorListItemCount(const UnitCustomDataModel& model, kUnitCustomParameterType type);
    /// -1 when there's no next step.
    static int32_t nextCost(const UnitCustomDataModel& model, kUnitCustomParameterType type);

protected:
    bool init() override;

private:
    void addEditUI(const UnitCustomParameter& parameter);
    void addLimitBreak();
    void addLabels(const UnitCustomParameter& parameter);
    void select(int count);
    void tapLimitBreak();

    const kUnitCustomParameterType type_;
    UnitCustomBaseLayerDelegate& delegate_; // the screen
    const std::function<float()> toTop_;
    QuantityPicker* picker_ = nullptr;  // child; null while only a limit break helps
    engine::Weak<engine::Node> labels_; // child
};
