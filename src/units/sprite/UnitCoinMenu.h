#pragma once

#include "game/ui/button/MenuSpriteButtonKemo.h"

/// A menu of units' coins that also tells of a long press, for a look at the unit:
///
///     Ref<UnitCoinMenu> menu = UnitCoinMenu::create({coin});
///     menu->setUnitLongTouchCallback(bind(this, &FusionLayer::showDetail));   // void showDetail(Node* coin)
///
/// When the finger is lifted afterwards, that's a tap all the same. Like all menus it starts in the lower
/// left corner.
class UnitCoinMenu : public MenuSpriteButtonKemo {
public:
    static constexpr float kLongPressSeconds = 0.5f;

    static engine::Ref<UnitCoinMenu> create(const std::vector<engine::Ref<engine::MenuItem>>& coins = {});

    void setUnitLongTouchCallback(const engine::Callback& held) { held_ = held; }
    /// For the screen: whose coin this is.
    void setUserCardId(int64_t id) { userCardId_ = id; }
    int64_t getUserCardId() const { return userCardId_; }

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

private:
    bool isPressed() const { return selectedItem() && selectedItem()->isSelected(); }
    void tellOfLongPress();

    engine::Callback held_;
    int64_t userCardId_ = 0;
};
