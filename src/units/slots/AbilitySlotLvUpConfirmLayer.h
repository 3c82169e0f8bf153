#pragma once

#include "engine/scene/layer.h"
#include "units/slots/AbilitySlotLvUpData.h"

#include <functional>

class KemoLabelTTF;
class QuantityPicker;

/// The page on which the player says by how many levels each slot of a unit shall rise. It shows at once what
/// that brings and takes, or why it can't be done.
///
///     addChild(AbilitySlotLvUpConfirmLayer::create(data, {.execute = …, .showMaterial = …}));
class AbilitySlotLvUpConfirmLayer : public engine::Layer {
public:
    struct Actions {
        /// The player has agreed to the price.
        std::function<void(const AbilitySlotLvUpData& chosen)> execute;
        std::function<void(const GrowthItem& material)> showMaterial;
    };

    static engine::Ref<AbilitySlotLvUpConfirmLayer> create(const AbilitySlotLvUpData& data,
                                                           const Actions& actions)
    {
        return engine::make<AbilitySlotLvUpConfirmLayer>(data, actions);
    }
    AbilitySlotLvUpConfirmLayer(AbilitySlotLvUpData data, Actions actions);

protected:
    bool init() override;

private:
    void createUnitThumbnail();
    void showMaterials();
    void showAbilitySlots();
    void showAbilitySlot(size_t slot);

    /// Draws anew what depends on the player's choice.
    void refreshView();
    void updateSlotParam(size_t slot);
    void updateTotalCost();
    void updateTotalMaterials();
    void updateTotalGold();
    void setErrorMessage();
    void showButtons();
    KemoLabelTTF* showValue(int64_t value, float size, engine::Colour colour, engine::Point place,
                            engine::Point anchor);

    std::string obstacle() const;
    void resetLevels();
    void showDialog();

    AbilitySlotLvUpData data_;
    const Actions actions_;
    // Children
    std::vector<QuantityPicker*> pickers_; ///< by slot
    engine::Node* values_ = nullptr;
};
