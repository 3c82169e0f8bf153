#include "units/custom/UnitCustomMedalEditLayer.h"

#include "game/ui/button/KemoSlider.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

using namespace engine;

namespace {

/// The steps go from -10 to 10, and the gauge from 0 to 20.
constexpr int32_t kFurthest = 10;
constexpr Colour kChosenColour{255, 255, 0}, kTooDearColour{255, 0, 0};

/// The thumb stays on its track.
float thumbAt(float gauge)
{
    return std::clamp(gauge, 0.4f, 19.6f);
}

const UnitCustomDataModel& model()
{
    return *UnitCustomDataModel::getInstance();
}

int32_t stepCost(const UnitCustomParameter& parameter)
{
    return parameter.costs.empty() ? 0 : parameter.costs.front();
}

bool canPayNextStep(const UnitCustomParameter& parameter)
{
    return model().getUsableEnergy() >= stepCost(parameter);
}

} // namespace

bool UnitCustomMedalEditLayer::canChangeTo(const UnitCustomDataModel& model, kUnitCustomParameterType type,
                                           int32_t value)
{
    const UnitCustomParameter* parameter = model.getParameter(type);
    if (!parameter) return false;
    const int32_t steps = std::abs(value - parameter->growthCount);
    return steps <= std::abs(parameter->selectCount) ||
           model.getUsableEnergy() + model.getCost(type) >= steps * stepCost(*parameter);
}

bool UnitCustomMedalEditLayer::init()
{
    put(this,
        type_ == kCustomWeight ? "cpn_customunit_size_weight_bg.png" : "cpn_customunit_size_bulk_bg.png",
        {0, 0}, Anchor::kLowerLeft);
    const Ref<Slider> slider =
        KemoSlider::create("cpn_customunit_size_meter_gauge.png", "cpn_customunit_size_meter_trackbar.png",
                           "cpn_customunit_size_meter_pointer.png");
    slider->setRange(0, 2 * kFurthest);
    slider->setValue(thumbAt(static_cast<float>(currentValue() + kFurthest)));
    slider->onChange(bind(this, &UnitCustomMedalEditLayer::didValueChanged));
    slider_ = put(this, slider, {155, 37}, Anchor::kCentre, 2);
    refresh();
    return Node::init();
}

void UnitCustomMedalEditLayer::refresh()
{
    showCurrentValue();
    showEnergy();
}

int32_t UnitCustomMedalEditLayer::currentValue() const
{
    const UnitCustomParameter* parameter = model().getParameter(type_);
    return parameter ? parameter->growthCount + parameter->selectCount : 0;
}

void UnitCustomMedalEditLayer::didValueChanged()
{
    if (isUpdating_) return;
    isUpdating_ = true;
    const int32_t wanted = static_cast<int32_t>(std::lround(slider_->value())) - kFurthest;
    const UnitCustomParameter* parameter = model().getParameter(type_);
    const bool isAllowed = canChangeTo(model(), type_, wanted);
    if (isAllowed && wanted != currentValue()) {
        UnitCustomDataModel::getInstance()->updateSelectCount(type_, wanted - parameter->growthCount);
        delegate_.didUpdateCustom();
    }
    // Where the energy ends, the thumb stops on a whole step.
    const bool isFree = isAllowed && canPayNextStep(*parameter);
    slider_->setValue(thumbAt(isFree ? slider_->value() : static_cast<float>(currentValue() + kFurthest)));
    isUpdating_ = false;
}

void UnitCustomMedalEditLayer::showCurrentValue()
{
    const UnitCustomParameter* parameter = model().getParameter(type_);
    const bool isChosen = parameter && parameter->selectCount != 0;
    if (value_) value_->remove();
    value_ = put(this,
                 KemoLabelTTF::create(std::to_string(currentValue() + kFurthest),
                                      {.size = 15, .colour = isChosen ? kChosenColour : kWhite}),
                 {181, 90}, Anchor::kCentre, 2);
}

void UnitCustomMedalEditLayer::showEnergy()
{
    const UnitCustomParameter* parameter = model().getParameter(type_);
    if (!parameter) return;
    const bool isAtEnd = parameter->selectCount != 0 && std::abs(currentValue()) == kFurthest;
    if (energy_) energy_->remove();
    energy_ =
        put(this,
            KemoLabelTTF::create(
                isAtEnd ? "--" : std::to_string(stepCost(*parameter)),
                {.size = 12, .colour = isAtEnd || canPayNextStep(*parameter) ? kWhite : kTooDearColour}),
            {293, 91}, Anchor::kCentre, 2);
}
