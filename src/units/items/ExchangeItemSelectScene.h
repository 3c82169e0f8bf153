#pragma once

#include "framework/ui/GXListView.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "units/items/GrowthItems.h"
#include "units/items/ItemExchange.h"

class MenuItemSpriteButton;
class QuantityPicker;

/// The player gives items for another one: picks a material from the grid, says how many to get, and
/// confirms.
class ExchangeItemSelectScene : public gorvanBase::GXScene<ExchangeItemSelectScene>,
                                public HttpJsonloaderDelegate<ExchangeItemSelectScene>,
                                private GXListViewEventListener {
public:
    /// Whether the exchange knows the way back to the screen that the player sees.
    static bool canOpen();
    static void open(const GrowthItem::Exchange& wanted);

    void initScene() override;

private:
    static constexpr size_t kNone = static_cast<size_t>(-1);

    // Building: ExchangeItemSelectScene_panels.cpp
    void showExchangeButton();
    void showDestinationItem();
    void showSourceItem();
    void showOnSale();
    void showItemList();
    void showSelectFrame();
    void showArrow();
    void showSelectorMenu();

    /// Their items stand on a hexagon.
    static bool isForAbilitySlots();
    static std::string materialsPath();
    void showContent(JSON::Value answer);
    void updateInfos(JSON::Value answer);

    void itemTouchBegan(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;
    void choose(size_t material);
    void updateSelectorCount(int count);

    void exchangeButtonCallbak();
    void exchange();
    void didExchange(JSON::Value answer);
    void httpRefusedCallback(const Refusal& refusal) override;
    void backButtonCallback();

    const ExchangeSourceItemInfo& selected() const { return exchange_.materials[selected_]; }

    ItemExchange exchange_;
    size_t selected_ = kNone;
    // Children, from the first answer on.
    engine::Node* content_ = nullptr;
    GXListView* list_ = nullptr;
    QuantityPicker* picker_ = nullptr;
    MenuItemSpriteButton* button_ = nullptr;
};
