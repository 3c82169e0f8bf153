#pragma once

#include "units/filter/UnitCustomFilterIconCreater.h"
#include "units/filter/UnitCustomFilterPopup.h"
#include "units/filter/UnitCustomFilterScrollView.h"

/// The editor for a filter of the player's own: what it looks for, an order, and an icon. It is saved when
/// the player has confirmed the icon.
class UnitCustomFilterSelectLayer : public UnitCustomFilterPopup {
public:
    /// Over the popup that `opener` is in. `index` is the place of the filter that is changed; -1 makes a new
    /// one. `saved` comes when the editor is about to close.
    static void open(const engine::Node* opener, int index, const engine::Callback& saved);
    UnitCustomFilterSelectLayer(int index, const engine::Callback& saved);

protected:
    bool init() override;

private:
    using Items = UnitCustomFilterScrollView::Items;

    Items createFilterBoxes();
    Items createSortBoxes();
    Items addGroupDefaultIcon();
    void showDecideButton();

    void callbackCustomFilterButtonSelected(engine::ToggleItem* box);
    void callbackCustomSortButtonSelected(engine::ToggleItem* box);
    void callbackAddUserIconButton(engine::Node* icon);
    void callbackUnitIconButton();
    void addCustomFilterConfigData();

    const int index_;
    const engine::Callback saved_;
    CustomFilterConfigData filter_; ///< as the player has put it together so far
    bool hasIcon_ = false;

    UnitCustomFilterIconCreater buttons_;
    Items sortBoxes_, icons_;
    engine::Ref<MenuItemSpriteButton> decideButton_;
};
