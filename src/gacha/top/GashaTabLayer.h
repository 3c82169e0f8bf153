#pragma once

#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"
#include "engine/ui/scroll_view.h"
#include "gacha/offers/GashaOffers.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

/// The strip of tabs at the top of the gacha. It knows all that there may be, shows those that were added,
/// and moves sideways when they don't fit:
///
///     Ref<GashaTabLayer> tabs = GashaTabLayer::create(offers.tradePlaces);
///     tabs->addTab(GashaTabLayer::kTicket, bind(this, &GashaIndexScene::showTickets));
///     tabs->show();
///     tabs->setSelectedTab(GashaTabLayer::kTicket);   // calls showTickets
class GashaTabLayer : public engine::Layer {
public:
    enum kTab {
        kPayment = 0, ///< and the four after it: draws for diamonds
        kCeeLo = 5,
        kBeginners = 6,
        kTrialFriend = 7,
        kTicket = 8,
        kTrading = 9,
        kTATrading = 10,
        kCommonTrading = 11, ///< and all after it: exchanges that the server describes
    };
    static constexpr int kPaymentTabs = 5;
    /// What a strip without a selected tab answers. An eleventh exchange has the same number.
    static constexpr int kNoTab = 21;

    /// Called each time when the tab is selected.
    using TabEventListener = std::function<void()>;

    static engine::Ref<GashaTabLayer> create(const std::vector<CommonTradeTabParameter>& tradePlaces);

    /// A tab that the strip doesn't know is left out.
    void addTab(int tab, TabEventListener listener);
    /// Builds the strip from the tabs that were added, once.
    void show();

    void setSelectedTab(int tab);
    int getSelectedTab() const { return selected_ ? selected_->tab : kNoTab; }
    /// 0 until it's shown.
    float getHeight() const { return contentSize().height; }

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;

private:
    struct TabEvent {
        int tab = 0;
        /// The picture of a tab that waits. Behind it lies that of the selected one.
        std::string frontImage, backImage;
        TabEventListener listener{};
        engine::Ref<engine::Sprite> front{}; ///< once the strip is shown
        bool isAdded = false;
    };

    void select(TabEvent& event);

    std::map<int, TabEvent> tabs_;
    TabEvent* selected_ = nullptr;             // one of tabs_
    engine::ScrollView* scrollView_ = nullptr; // child
    bool isDragged_ = false;                   ///< by the finger, which then selects nothing
};
