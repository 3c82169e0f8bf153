#pragma once

#include "units/list/UnitListScreen.h"

/// All of the player's units. A tap shows one from near. In its other mode taps pick units, which then become
/// favourites in one go.
class UnitListScene : public UnitListScreen {
public:
    void initScene() override;

private:
    enum Tag { kModeButtonTag = 12, kPanelTag = 13 };

    void showScreen();
    void showUnitTables();
    void tapUnit(const UserCardInfo& unit);
    bool offersFavorite() const override { return true; }
    void backFromDetail() override;

    void createModeChangeButton();
    void modeChangeButtonCallback();
    void createBulkSelectorLayer();
    void sortMenuClosed();
    void registrationButtonCallBack();

    bool isPicking_ = false;
};
