/*
 * Places the cells of two kinds of grid and works out how large their content is. Each item is put
 * next to the one before it, and its position modulo the columns or rows tells whether a new row
 * or column begins. The content size is reckoned from the first item alone, so it fits only when
 * the cells are equally large.
 */
#include "framework/ui/CXGridListView.h"

#include "framework/ui/lengthOfCells.h"

namespace gorvanApp::ui {

using engine::Rect;
using engine::Ref;
using engine::Size;

Ref<CXVerticalMultiColumnView> CXVerticalMultiColumnView::create(Size size, size_t columns)
{
    return engine::make<CXVerticalMultiColumnView>(size, columns);
}

// The count is a divisor in the methods below, so it must not be 0.
CXVerticalMultiColumnView::CXVerticalMultiColumnView(Size size, size_t columns)
    : CXListView(size), columns_(std::max<size_t>(1, columns))
{
}

void CXVerticalMultiColumnView::locateNextItem(const Rect& previous, CXListViewItem& item, size_t position)
{
    // With 3 columns, positions 1 and 2 go to the right of their neighbour, and position 3 starts
    // at the left margin again, one row down.
    if (position % columns_ != 0) return place(item, {previous.right() + horizontalInterval_, previous.y});
    place(item, {margins_.left, previous.y - verticalInterval_ - item.getBoundingBox().height});
}

Size CXVerticalMultiColumnView::getFullContentSize() const
{
    const Size cell = items_.empty() ? Size() : items_.front()->getBoundingBox().size();
    // Rounded up: 7 items in 3 columns need 3 rows.
    const size_t rows = (items_.size() + columns_ - 1) / columns_;
    return {margins_.left + margins_.right +
                lengthOfCells(std::min(items_.size(), columns_), cell.width, horizontalInterval_),
            margins_.top + margins_.bottom + lengthOfCells(rows, cell.height, verticalInterval_)};
}

Ref<CXHorizontalMultiRowView> CXHorizontalMultiRowView::create(Size size, size_t rows)
{
    return engine::make<CXHorizontalMultiRowView>(size, rows);
}

CXHorizontalMultiRowView::CXHorizontalMultiRowView(Size size, size_t rows)
    : CXListView(size), rows_(std::max<size_t>(1, rows))
{
}

void CXHorizontalMultiRowView::locateNextItem(const Rect& previous, CXListViewItem& item, size_t position)
{
    const float height = item.getBoundingBox().height;
    if (position % rows_ != 0) return place(item, {previous.x, previous.y - verticalInterval_ - height});
    // A new column starts at the top again: with a top margin of 8 and a height of 40, the lower
    // corner is at -48.
    place(item, {previous.right() + horizontalInterval_, -margins_.top - height});
}

Size CXHorizontalMultiRowView::getFullContentSize() const
{
    const Size cell = items_.empty() ? Size() : items_.front()->getBoundingBox().size();
    const size_t columns = (items_.size() + rows_ - 1) / rows_;
    return {margins_.left + margins_.right + lengthOfCells(columns, cell.width, horizontalInterval_),
            margins_.top + margins_.bottom +
                lengthOfCells(std::min(items_.size(), rows_), cell.height, verticalInterval_)};
}

} // namespace gorvanApp::ui
