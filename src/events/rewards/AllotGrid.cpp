/*
 * Shows things in a scrolling grid and lets the player set a count for each, paid from one shared
 * budget, left_. The list asks for cells by index; each is made at its first showing and kept in
 * cells_. A new count goes through take, which settles the budget and then refreshes the cells
 * made so far, since what one thing costs changes how many of the others can be had.
 */
#include "events/rewards/AllotGrid.h"

#include "game/ui/button/QuantityPicker.h"
#include "game/ui/button/ShrinkingButton.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"

#include <algorithm>

using namespace engine;
using namespace gorvanApp::ui;

namespace {

constexpr size_t kColumns = 3;
constexpr int kGlowTag = 1006;
constexpr Point kPickerPlace{52, 49};
constexpr float kBelowPicker = 17;

} // namespace

void AllotGrid::show(const std::vector<Thing>& things, int64_t left, const Looks& looks)
{
    things_ = things;
    offered_ = looks.offered;
    place_ = looks.place;
    left_ = left;
    // Cells are kept by index, so those of the former things would turn up again for the new ones.
    cells_.clear();
    if (list_) list_->remove();

    CXVirtualListViewLayoutParam layout;
    layout.direction = CXScrollView::kVertical;
    layout.itemCount = things.size();
    layout.itemSize = kCell;
    layout.columns = kColumns;
    layout.margins = {.top = 10, .left = 3, .bottom = looks.bottom};
    // A place 3.5 cells high gives 3 + 2 = 5 rows, enough when a row is cut off at both ends.
    const size_t rowsInView = static_cast<size_t>(looks.place.height / kCell.height) + 2;
    const Ref<CXVirtualListView> list =
        CXVirtualListView::create(looks.place.size(), rowsInView * kColumns, layout, this);
    UtilFunc::setScrollViewConfiguration(list->getScrollView());
    put(this, list, looks.place.corner(), Anchor::kLowerLeft);
    list_ = list;
    list->start();
}

Ref<MenuItem> AllotGrid::createButton(const std::string& name, const Callback& tapped)
{
    return createShrinkingButton(name + "_on.png", tapped, name + "_off.png");
}

void AllotGrid::requestedShowItem(CXVirtualListView*, size_t index, Node* node)
{
    // The list's node may still hold another index's cell. Past the last thing it stays empty.
    node->removeAllChildren();
    if (index >= things_.size()) return;
    if (!cells_.contains(index)) cells_.emplace(index, makeCell(index));
    node->addChild(cells_.at(index).node);
}

AllotGrid::Cell AllotGrid::makeCell(size_t index)
{
    Cell cell{createCell(index), {}};
    cell.node->setAnchor(0, 0);
    cell.node->setPosition(0, 0);
    const Thing& thing = things_[index];
    // Only an open thing gets a picker; refresh copes with a cell that has none.
    if (thing.isOpen) {
        const Ref<QuantityPicker> picker =
            QuantityPicker::create({.value = thing.count,
                                    .limit = limitOf(thing),
                                    .offered = offered_,
                                    .row = {{.opening = [this, index] { return makeRoomBelow(index); }}}},
                                   [this, index](int count) { take(index, count); });
        put(cell.node, picker, kPickerPlace, Anchor::kCentre, 2);
        cell.picker = picker;
    }
    refresh(index, cell);
    return cell;
}

/// Brings the thing's row up as far as it goes, and tells where the list of its numbers hangs then.
float AllotGrid::makeRoomBelow(size_t index)
{
    const float rowTop = place_.top() - list_->showItem(index, true);
    // The numbers hang 49 - 17 = 32 above the row's lower edge.
    return rowTop - kCell.height + kPickerPlace.y - kBelowPicker;
}

void AllotGrid::take(size_t index, int32_t count)
{
    Thing& thing = things_[index];
    // Only the difference is paid, so the old count must still be in place: from 2 to 5 at price
    // 10 takes 30, from 5 to 1 gives 40 back.
    left_ -= (count - thing.count) * thing.price;
    thing.count = count;
    countChanged(index, count);
    for (auto& [place, cell] : cells_)
        refresh(place, cell);
}

int32_t AllotGrid::limitOf(const Thing& thing) const
{
    // Something free is bound by its own limit alone, and a price of 0 must not reach the
    // division.
    if (thing.price <= 0) return thing.most;
    const int64_t payable = std::max<int64_t>(left_, 0) / thing.price;
    // What is already chosen is paid for, so the budget counts on top of it: with 50 left, price
    // 20 and count 3 the limit is 5, or 4 if most is 4. The minimum is taken in 64 bits before the
    // cast.
    return static_cast<int32_t>(std::min<int64_t>(thing.most, thing.count + payable));
}

void AllotGrid::refresh(size_t index, Cell& cell)
{
    const Thing& thing = things_[index];
    if (cell.picker) {
        const int32_t limit = limitOf(thing);
        std::vector<int> offered = offered_;
        // The limit itself is offered too: 1, 5, 10 with a limit of 7 becomes 1, 5, 10, 7. An
        // empty offer stays empty.
        if (!offered.empty() && std::ranges::count(offered, limit) == 0) offered.push_back(limit);
        cell.picker->setOffered(offered);
        cell.picker->setLimit(limit);
    }
    // Removed first, since refresh runs again and again and the glows would pile up.
    cell.node->removeChild(kGlowTag);
    if (thing.count > 0)
        put(cell.node, "cpn_rewardlist_glow.png", middleOf(cell.node), Anchor::kCentre, 1, kGlowTag);
    budgetChanged(*cell.node, left_ >= thing.price);
}
