#pragma once

#include "engine/base/callback.h"
#include "engine/sprite/sprite.h"
#include "framework/ui/GXListView.h"
#include "game/core/records/RewardInfo.h"
#include "game/ui/label/KemoLabelTTF.h"

#include <string>
#include <vector>

/// What a shop offers, a row each. The shop draws the rows, with the parts that the list has for them:
///
///     Ref<Sprite> row = Sprite::createOrEmpty("bg_exchangebox.png");
///     ExchangeList::addPicture(row, recipe.reward, {42, 33});
///     list()->addPriceButton(row, {182, 22}, {"btn_on.png", "btn_off.png", "5枚で交換"}, isAffordable, buy);
///
/// A list that gets new rows stays where the player has scrolled to.
class ExchangeList : public engine::Node {
public:
    struct Layout {
        engine::Point topLeft{5, 360};
        engine::Size size{320, 310};
        int roomAbove = 0; ///< the first row
        int gap = 10;
    };

    /// To be called before the rows are made: their buttons answer only inside it.
    void setLayout(const Layout& layout) { layout_ = layout; }
    void setRows(const std::vector<engine::Ref<engine::Node>>& rows);
    void scrollToTop();

    // --- Parts of a row

    /// What is given, in the size that all shops show it in.
    static engine::Ref<engine::Sprite> createPicture(const RewardInfo& reward);
    static engine::Sprite* addPicture(engine::Node* row, const RewardInfo& reward, engine::Point place);

    struct PriceButton {
        std::string on, off;     ///< its pictures
        std::string caption{};   ///< may be empty
        float captionOffset = 0; ///< from the middle to the right
        engine::Point captionShadow{1.2f, -1.2f};
    };
    /// It can be tapped only when it's active.
    void addPriceButton(engine::Node* row, engine::Point place, const PriceButton& button, bool isActive,
                        const engine::Callback& tapped) const;
    /// A button that answers only where the list is seen. Its place is that of its middle.
    engine::Node* addButton(engine::Node* row, engine::Point place, const engine::Ref<engine::Node>& image,
                            const engine::Callback& tapped) const;

private:
    Layout layout_;
    GXListView* list_ = nullptr; // child
};
