#pragma once

#include "game/ui/dialog/CommonPopupLayer.h"

/// Tells that the unit box is over its capacity, and leads to the three ways of making room: the shop, the
/// fusion and the sale. Each covers the screen, so the player comes back to it.
///
///     if (QuestUnitMaxPopupLayer::showIfOverfull(this)) return;
class QuestUnitMaxPopupLayer : public engine::Layer {
public:
    /// False, and nothing is shown, while all units fit.
    static bool showIfOverfull(engine::Node* screen);
    /// For a screen with words of its own. It also clears the player's filters, so that no unit is hidden
    /// from fusion and sale.
    static void show(engine::Node* screen, const std::string& text);

private:
    void createDescription(const std::string& text);
    void createButton();
    void leaveFor(const char* screen);

    CommonPopupLayer* popup_ = nullptr; // parent
};
