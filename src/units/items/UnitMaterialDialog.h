#pragma once

#include "game/ui/dialog/ItemListDialog.h"

/// Asks before a step of growth uses up items, and gold when there's a price:
///
///     Ref<KemoDialog> dialog = UnitMaterialDialog::create(title, "スロットを解放しますか？", materials,
///     gold);
///
/// A material is any record with `name` and `needQuantity`.
struct UnitMaterialDialog {
    template <class Material>
    static engine::Ref<KemoDialog> create(const std::string& title, const std::string& message,
                                          const std::vector<Material>& materials, int32_t gold)
    {
        std::vector<ItemListDialog::Item> lines;
        for (const Material& material : materials)
            lines.push_back({material.name, material.needQuantity});
        if (gold != 0) lines.push_back({"ゴールド", gold});
        return ItemListDialog::create({title, message, std::move(lines)});
    }
};
