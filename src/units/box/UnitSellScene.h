#pragma once

#include "units/box/UnitSale.h"
#include "units/list/UnitListScreen.h"

class UnitSellSelectorLayer;

/// The player sells units: one by one, up to 50 at once, or all of a kind by the popup of the bulk sale.
class UnitSellScene : public UnitListScreen {
public:
    void initScene() override;

private:
    void showUnits();
    void showUnitTables();
    void setSellCard(const UserCardInfo& unit);
    UnitSale selected() const;

    void refreshSelectorLayer();
    void updateGetGoldAndRing();

    // The sale
    void sellUnitCards();
    void confirmSale(const UnitSale& sale, const std::string& question, engine::Point warningPlace);
    void sell(const UnitSale& sale);
    void didSell(const UnitSale& sale);
    void finishSellUnit(int32_t rings);
    void reopen();
    void goRingExchangeScene();

    void createAutoSellButton();
    void openAutoSellMenu();
    void createAutoSellConfirmPopup(const std::optional<UnitSale>& sale);

    bool offersFavorite() const override { return true; }
    void backFromDetail() override;
    size_t countFavorites() const;

    UnitSellSelectorLayer* bar_ = nullptr; // child
    size_t favorites_ = 0;                 ///< when the list was made
};
