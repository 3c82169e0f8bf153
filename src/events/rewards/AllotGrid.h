#pragma once

#include "engine/ui/menu.h"
#include "framework/ui/CXVirtualListView.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

class QuantityPicker;

/// Things in three columns, of each of which the player takes so many: with minus, plus and a list to pull
/// down. All together can't cost more than there is. Derived classes draw the cells and keep the counts:
///
///     class VoteCharactersLayer : public AllotGrid {
///         Ref<Node> createCell(size_t index) override;
///         void countChanged(size_t index, int32_t count) override;
///     };
///
///     const auto grid = make<VoteCharactersLayer>(...);
///     grid->show(things, tickets, {.place = {0, 8, 320, 337}});
///
/// What lies over the grid, such as the bar at the foot, keeps its own touches: see `TouchInterceptLayer`.
class AllotGrid : public engine::Node, private gorvanApp::ui::CXVirtualListViewEventListener {
public:
    static constexpr engine::Size kCell{105, 140};

    struct Thing {
        int64_t price = 1;  ///< of one; 0 for what is free
        int32_t most = 0;   ///< whatever there is to spend
        int32_t count = 0;  ///< that the player has taken
        bool isOpen = true; ///< false: it can't be taken any more, and has no buttons
    };
    struct Looks {
        engine::Rect place;
        float bottom = 115;         ///< free space below the last row
        std::vector<int> offered{}; ///< the numbers in the list, as far as they go; empty: all
    };

    /// `left` is what can still be spent, after the counts that the things come with.
    void show(const std::vector<Thing>& things, int64_t left, const Looks& looks);

    /// What stands below the grid: "NAME_on.png", and "NAME_off.png" while it can't be pressed.
    static engine::Ref<engine::MenuItem> createButton(const std::string& name,
                                                      const engine::Callback& tapped);

protected:
    /// What a thing looks like, without its buttons. Asked for once, when it comes into view.
    virtual engine::Ref<engine::Node> createCell(size_t index) = 0;
    /// The player has changed it.
    virtual void countChanged(size_t index, int32_t count) = 0;
    /// The cell may tell whether one more could be paid.
    virtual void budgetChanged(engine::Node& cell, bool isPayable) {}

private:
    struct Cell {
        engine::Ref<engine::Node> node;
        engine::Weak<QuantityPicker> picker;
    };

    void requestedShowItem(gorvanApp::ui::CXVirtualListView* list, size_t index, engine::Node* node) override;
    Cell makeCell(size_t index);
    float makeRoomBelow(size_t index);
    void take(size_t index, int32_t count);
    int32_t limitOf(const Thing& thing) const;
    void refresh(size_t index, Cell& cell);

    std::vector<Thing> things_;
    std::vector<int> offered_;
    engine::Rect place_;
    int64_t left_ = 0;
    std::map<size_t, Cell> cells_;                        ///< those that have been in view, by their thing
    engine::Weak<gorvanApp::ui::CXVirtualListView> list_; // child
};
