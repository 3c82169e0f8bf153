#pragma once

#include "game/ui/dialog/CommonPopupLayer.h"
#include "units/box/UnitSale.h"

#include <functional>

class UnitSortMenuLayer;

/// The bulk sale: the player ticks which kinds of units to sell, and sees what they bring.
class UnitAutoSellPopup : public CommonPopupLayer {
public:
    /// Without a ticked kind there's no sale.
    using Chosen = std::function<void(const std::optional<UnitSale>& sale)>;

    /// `chosen` is called when the popup has closed by its sale button. It may hold the screen.
    static void open(engine::Node* screen, const BulkSale& units, const Chosen& chosen);
    UnitAutoSellPopup(BulkSale units, Chosen chosen) : units_(std::move(units)), chosen_(std::move(chosen)) {}

protected:
    bool init() override;

private:
    void touchCheckButton();
    void updateAutoSellMenuMessage();
    std::optional<UnitSale> ticked() const;
    void tapSale();
    void closeAutoSellMenu();

    const BulkSale units_;
    const Chosen chosen_;
    UnitSortMenuLayer* menu_ = nullptr; // child
    bool sells_ = false;
};
