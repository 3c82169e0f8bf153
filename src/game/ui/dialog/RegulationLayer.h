#pragma once

#include "game/core/text/KeywordToText.h"
#include "game/ui/dialog/CommonPopupLayer.h"

/// A long legal text to scroll through, from a file that the shop's operators change: 330 points high, for a
/// `CommonPopupLayer`.
struct RegulationLayer {
    /// Empty when there's no such file.
    static engine::Ref<engine::Layer> create(const std::string& file);
    /// Opens it in its popup over the parent.
    static engine::Ref<CommonPopupLayer> show(engine::Node* parent, const std::string& title,
                                              const std::string& file);
};

/// What the law on commercial transactions wants to be shown wherever something is sold.
struct ItemRegulationLayer {
    static constexpr char kTitle[] = "特定商取引に関する法律に基づく表示";

    static engine::Ref<CommonPopupLayer> show(engine::Node* parent, const std::string& title = kTitle)
    {
        return RegulationLayer::show(parent, title, "item_regulation.json");
    }
};

/// What the law on the settlement of funds wants to be shown where diamonds are sold.
struct ShopRegulationLayer {
    static engine::Ref<CommonPopupLayer> show(engine::Node* parent)
    {
        return RegulationLayer::show(parent, commonText("diamond_regulation"), "shop_regulation.json");
    }
};
