#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "units/limitbreak/LimitBreakRecords.h"

#include <functional>

class MenuSpriteButtonKemo;

/// The page on which the player decides on a limit break: the unit before and after it, what it needs, and
/// the button that does it. A unit below its last level is sent to the fusion instead.
///
///     Ref<UnitLimitMenuLayer> page = UnitLimitMenuLayer::create(unit, needs, {.execute = …, .enhance = …});
class UnitLimitMenuLayer : public engine::Layer {
public:
    struct Actions {
        engine::Callback execute;
        engine::Callback enhance;
        std::function<void(const GrowthItem& material)> showMaterial;
    };

    /// Without materials the unit is wholly broken.
    static engine::Ref<UnitLimitMenuLayer> create(const UserCardInfo& unit, const LimitBreakNeeds& needs,
                                                  const Actions& actions)
    {
        return engine::make<UnitLimitMenuLayer>(unit, needs, actions);
    }
    UnitLimitMenuLayer(UserCardInfo unit, LimitBreakNeeds needs, Actions actions);

protected:
    bool init() override;

private:
    /// Then it has to be fed first.
    bool needsCompButton() const { return unit_.level < unit_.maxLevel; }

    void showUnitBefore();
    void showUnitAfter();
    void showEnhanceButton();
    std::string textOfOpening() const;
    void showMaterials();
    void showExecuteButton();
    void showInfoButton();
    void addButton(const char* picture, engine::Point place, const engine::Callback& tapped);

    void createUnitDetailLayer();
    void showAbilityInfo();
    void menuResultPopup();

    const UserCardInfo unit_;
    const LimitBreakNeeds needs_;
    const Actions actions_;
    MenuSpriteButtonKemo* menu_ = nullptr; // child
};
