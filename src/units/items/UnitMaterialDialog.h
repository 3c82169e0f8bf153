#pragma once

#include "game/ui/dialog/ItemListDialog.h"
#include "units/items/GrowthItems.h"

/// Asks before a step of growth uses up items, and gold when there's a price:
///
///     dialog = UnitMaterialDialog::create(title, "スロットを解放しますか？", materials, gold);
struct UnitMaterialDialog {
    static engine::Ref<KemoDialog> create(const std::string& title, const std::string& message,
                                          const std::vector<GrowthMaterial>& materials, int32_t gold)
    {
        std::vector<ItemListDialog::Item> lines;
        for (const GrowthMaterial& material : materials)
            lines.push_back({material.item.name, material.needed});
        if (gold != 0) lines.push_back({"ゴールド", gold});
        return ItemListDialog::create({title, message, std::move(lines)});
    }
};
