#pragma once

#include "game/core/net/RequestFront.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "units/items/GrowthItems.h"

class LimitBreakerListPopupLayer;

/// The popup of an item with which units grow: a stone, an amulet, a book or a potion. It asks the server by
/// itself how to get the item, and leads to the exchange if there's one for it.
///
///     UnitLimitBreakItemPopup::createUI(*this, stone, bind(this, &UnitLimitMenu::closedItemPopup));
class UnitLimitBreakItemPopup : public CommonPopupLayer {
public:
    static UnitLimitBreakItemPopup* createUI(RequestFront& front, const GrowthItem& item,
                                             const engine::Callback& closed = {});
    explicit UnitLimitBreakItemPopup(const GrowthItem& item) : item_(item) {}

protected:
    bool init() override;

private:
    void parseShowLimitBreaker(JSON::Value answer);
    void pushExchangeButtonCallback();

    const GrowthItem item_;
    LimitBreakerListPopupLayer* detail_ = nullptr; // child
};
