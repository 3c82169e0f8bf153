#pragma once

#include "framework/ui/CXListView.h"

namespace gorvanApp::ui {

/// A grid that is filled row by row and scrolls vertically.
class CXVerticalMultiColumnView : public CXListView {
public:
    /// 0 columns are taken as 1.
    static engine::Ref<CXVerticalMultiColumnView> create(engine::Size size, size_t columns);
    CXVerticalMultiColumnView(engine::Size size, size_t columns);

protected:
    void initializeScrollView(CXScrollView* view) override { view->setDirection(CXScrollView::kVertical); }
    void locateNextItem(const engine::Rect& previous, CXListViewItem& item, size_t position) override;
    engine::Size getFullContentSize() const override;

private:
    size_t columns_;
};

/// A grid that is filled column by column and scrolls horizontally.
class CXHorizontalMultiRowView : public CXListView {
public:
    /// 0 rows are taken as 1.
    static engine::Ref<CXHorizontalMultiRowView> create(engine::Size size, size_t rows);
    CXHorizontalMultiRowView(engine::Size size, size_t rows);

protected:
    void initializeScrollView(CXScrollView* view) override { view->setDirection(CXScrollView::kHorizontal); }
    void locateNextItem(const engine::Rect& previous, CXListViewItem& item, size_t position) override;
    engine::Size getFullContentSize() const override;

private:
    size_t rows_;
};

} // namespace gorvanApp::ui
