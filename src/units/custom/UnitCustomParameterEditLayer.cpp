#include "units/custom/UnitCustomParameterEditLayer.h"

#include "framework/ui/CXToast.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/button/QuantityPicker.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/custom/CustomTexts.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr Point kControls{80, 47};
constexpr float kListTop = 205; ///< below the count of the topmost row
constexpr Colour kGainColour{255, 127, 0}, kTooDearColour{255, 0, 0};
constexpr FontDefinition::Shadow kShadow{.offset = {1, -1}, .opacity = 1, .blur = 2};

void showStatusLimitToast()
{
    gorvanApp::ui::CXToast::showMessage(
        customText("status_limit_warning", "これ以上のカスタムはできません。"), 1, 0);
}

int32_t costAt(const UnitCustomParameter& parameter, int32_t step)
{
    return step >= 0 && step < std::ssize(parameter.costs) ? parameter.costs[static_cast<size_t>(step)] : 0;
}

} // namespace

int32_t UnitCustomParameterEditLayer::affordableSteps(const UnitCustomDataModel& model,
                                                      kUnitCustomParameterType type)
{
    const UnitCustomParameter* parameter = model.getParameter(type);
    if (!parameter) return 0;
    const auto priced = static_cast<int32_t>(parameter->costs.size());
    const int32_t end = std::min(parameter->growthCountMax, priced);
    int32_t left = model.getUsableEnergy() + model.getCost(type);
    int32_t steps = 0;
    for (int32_t next = parameter->growthCount; next < end; ++next, ++steps)
        if ((left -= costAt(*parameter, next)) < 0) break;
    return steps;
}

int32_t UnitCustomParameterEditLayer::selectorListItemCount(const UnitCustomDataModel& model,
                                                            kUnitCustomParameterType type)
{
    const UnitCustomParameter* parameter = model.getParameter(type);
    if (!parameter) return 0;
    const int32_t most = affordableSteps(model, type);
    int32_t count = 0;
    while (count <= most &&
           model.getCurrentStatusValue(type) + model.getGrowthValue(type, count) <= parameter->statusLimit)
        ++count;
    return count;
}

int32_t UnitCustomParameterEditLayer::nextCost(const UnitCustomDataModel& model,
                                               kUnitCustomParameterType type)
{
    const UnitCustomParameter* parameter = model.getParameter(type);
    if (!parameter) return -1;
    const int32_t next = parameter->growthCount + parameter->selectCount;
    return next < parameter->growthCountMax && next < std::ssize(parameter->costs) ? costAt(*parameter, next)
                                                                                   : -1;
}

bool UnitCustomParameterEditLayer::init()
{
    const Sprite* ground =
        put(this, fill("cpn_customunit_bg_%04d.png", {int{type_}}), {0, 0}, Anchor::kLowerLeft);
    setContentSize(ground->contentSize());
    const UnitCustomDataModel& model = *UnitCustomDataModel::getInstance();
    if (const UnitCustomParameter* parameter = model.getParameter(type_)) {
        // After the last limit break there's nothing to release: the count stays, and can't be changed.
        if (model.isLimitGrowth(type_) && parameter->nextLimitBreakAmounts > 0)
            addLimitBreak();
        else
            addEditUI(*parameter);
    }
    refresh();
    return Node::init();
}

void UnitCustomParameterEditLayer::addEditUI(const UnitCustomParameter& parameter)
{
    const Ref<QuantityPicker> picker =
        QuantityPicker::create({.value = parameter.growthCount + parameter.selectCount,
                                .least = parameter.growthCount,
                                .limit = parameter.growthCountMax,
                                .row = {{.opening = [this] { return kListTop - toTop_(); }}}},
                               [this](int count) { select(count); });
    picker_ = put(this, picker, kControls, picker->anchor());
}

void UnitCustomParameterEditLayer::addLimitBreak()
{
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        "cpn_btn_release_on.png", bind(this, &UnitCustomParameterEditLayer::tapLimitBreak));
    button->setPosition(78, kControls.y);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create({button});
    menu->setTouchPriority(KemoScrollMenu::kPriority);
    addChild(menu);
}

void UnitCustomParameterEditLayer::refresh()
{
    const UnitCustomDataModel& model = *UnitCustomDataModel::getInstance();
    const UnitCustomParameter* parameter = model.getParameter(type_);
    if (!parameter) return;
    addLabels(*parameter);
    if (!picker_) return;

    std::vector<int> offered = {parameter->growthCount}; // without any the list would have every number
    for (int32_t i = 1; i < selectorListItemCount(model, type_); ++i)
        offered.push_back(parameter->growthCount + i);
    picker_->setOffered(offered);
    picker_->setLimit(parameter->growthCount + affordableSteps(model, type_));
    picker_->setValue(parameter->growthCount + parameter->selectCount);
}

void UnitCustomParameterEditLayer::addLabels(const UnitCustomParameter& parameter)
{
    const UnitCustomDataModel& model = *UnitCustomDataModel::getInstance();
    if (labels_) labels_->remove();
    const Ref<Node> labels = Node::create();
    addChild(labels);
    labels_ = labels;

    const int32_t gain = model.getGrowthValue(type_);
    put(labels, KemoLabelTTF::create(std::to_string(model.getCurrentStatusValue(type_) + gain), {.size = 14}),
        {74, 77}, Anchor::kRight);
    put(labels, KemoLabelTTF::create(fill("(+%d)", {gain}), {.size = 12, .colour = kGainColour}), {76, 77},
        Anchor::kLeft);

    const int32_t cost = nextCost(model, type_);
    const Colour colour = cost > model.getUsableEnergy() ? kTooDearColour : kWhite;
    put(labels,
        KemoLabelTTF::create(std::to_string(parameter.growthCountMax), {.size = 11, .shadow = kShadow}),
        {115, 27}, Anchor::kLeft);
    put(labels,
        KemoLabelTTF::create(cost < 0 ? "--" : std::to_string(cost),
                             {.size = 11, .colour = colour, .shadow = kShadow}),
        {106, 13}, Anchor::kLeft);
}

void UnitCustomParameterEditLayer::select(int count)
{
    UnitCustomDataModel& model = *UnitCustomDataModel::getInstance();
    const UnitCustomParameter* parameter = model.getParameter(type_);
    const int32_t steps = count - parameter->growthCount;
    if (steps > parameter->selectCount && model.isStatusLimit(type_)) {
        showStatusLimitToast();
        picker_->setValue(parameter->growthCount + parameter->selectCount);
        return;
    }
    model.updateSelectCount(type_, steps);
    delegate_.didUpdateCustom();
}

void UnitCustomParameterEditLayer::tapLimitBreak()
{
    if (UnitCustomDataModel::getInstance()->isStatusLimit(type_))
        showStatusLimitToast();
    else
        delegate_.didTapLimitBreak(type_);
}
