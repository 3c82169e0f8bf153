#pragma once

#include "game/ui/dialog/KemoDialog.h"

#include <optional>

/// A dialog that lists things with their amounts: what is about to be used up or received. A long list
/// scrolls.
///
///     Ref<KemoDialog> dialog = ItemListDialog::create({"限界突破", "つかいます。", {{"ほしのかけら", 3}}});
///     dialog->mSetTarget(this, &LimitMenu::didAnswer);
///     dialog->mShowDialog(this);
struct ItemListDialog {
    struct Item {
        std::string name;
        std::optional<int64_t> amount{}; ///< behind the name
        std::string count{};             ///< at the right edge: "x 4"
    };

    std::string title;
    std::string note; ///< stands over the list; a second line grows upward
    std::vector<Item> items;
    std::string yesImage = "cmn_btn_ok.png";
    std::string warning{};                               ///< below the title
    std::string noImage = "unit_support_btn_cancel.png"; ///< empty: the dialog only tells

    static engine::Ref<KemoDialog> create(const ItemListDialog& contents);
};
