#pragma once

#include "engine/ui/menu.h"
#include "game/core/config/LiteralReader.h"
#include "units/filter/UnitSortData.h"

/// The places of buttons in rows, from the upper left one on.
struct ButtonRows {
    engine::Point first;
    engine::Size step;
    size_t columns = 5;

    engine::Point place(size_t index) const
    {
        return first + engine::Point{step.width * static_cast<float>(index % columns),
                                     -step.height * static_cast<float>(index / columns)};
    }
    size_t count(size_t buttons) const { return (buttons + columns - 1) / columns; }
};

/// Makes the buttons of the menus in which lists of units are sorted and filtered. Their pictures stand in
/// two text files.
class UnitCustomFilterIconCreater {
public:
    using Box = engine::Ref<engine::ToggleItem>;

    UnitCustomFilterIconCreater();

    // Each kind has one size, and its own rows.
    engine::Size getIconSize() const { return iconSize_; }
    engine::Size getSortSize() const { return sortSize_; }
    ButtonRows iconRows(engine::Point first) const;
    ButtonRows sortRows(engine::Point first) const;

    Box createFilterBox(const FilterIconValue& entry, bool isTicked, const engine::Callback& changed) const;
    Box createSortBox(const FilterIconValue& entry, bool isTicked, const engine::Callback& changed) const;
    /// The light around the icon that is chosen.
    static void setLit(engine::Node* icon, bool isLit);

    // The pictures behind the keys
    std::string filterPicture(const std::string& key) const { return filterPictures_.getString(key); }
    std::string sortPicture(const std::string& key) const { return sortPictures_.getString(key); }

private:
    LiteralReader filterPictures_, sortPictures_;
    engine::Size iconSize_, sortSize_;
};
