#pragma once

#include "framework/ui/GXListView.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "units/items/ItemBox.h"

/// The item box: everything that the player has for growing units. A tap on an item tells more about it.
class LimitBreakerListScene : public gorvanBase::GXScene<LimitBreakerListScene>,
                              public HttpJsonloaderDelegate<LimitBreakerListScene>,
                              private GXListViewEventListener {
public:
    /// Kept while the player goes on from here to the exchange.
    static inline int sSelectedActiveTab = ItemBox::kLimitBreak;

    void initScene() override;

private:
    void mShowItemBoxView(JSON::Value answer);
    void mShowContents(int tab);
    void addShelf(GXListView* grid, const ItemBox::Shelf& shelf);
    void addCell(GXListView* grid, const engine::Ref<engine::Node>& cell, const GrowthItem* item = nullptr);

    void itemTouchBegan(GXListView* grid, GXListViewEventArgs* args) override;
    void itemTouchSelected(GXListView* grid, GXListViewEventArgs* args) override;
    void backButtonCallback();

    ItemBox box_;
    std::vector<const GrowthItem*> cells_; ///< what lies in them; null for headings and gaps
};
