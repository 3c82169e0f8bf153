#pragma once

#include "framework/ui/CXListView.h"

namespace gorvanApp::ui {

/// What the lists of one column and of one row share. A looping list has no end: each item stands where it's
/// nearest to the middle of the view, so those that leave on one side come back on the other.
class CXLineListView : public CXListView {
public:
    void update(float seconds) override;

protected:
    CXLineListView(engine::Size size, unsigned direction, bool loop);
    void initializeScrollView(CXScrollView* view) override;
    void addItemImpl(const engine::Ref<CXListViewItem>& item) override;
    void relocate() override;

private:
    bool isVertical() const { return direction_ == CXScrollView::kVertical; }
    void bringRound();

    unsigned direction_;
    bool loop_;
    engine::Point seen_; ///< where the container stood when the items were last brought round
};

/// One column.
class CXVerticalListView : public CXLineListView {
public:
    static engine::Ref<CXVerticalListView> create(engine::Size size, bool loop = false);
    CXVerticalListView(engine::Size size, bool loop) : CXLineListView(size, CXScrollView::kVertical, loop) {}

protected:
    void locateNextItem(const engine::Rect& previous, CXListViewItem& item, size_t position) override;
    engine::Size getFullContentSize() const override;
};

/// One row.
class CXHorizontalListView : public CXLineListView {
public:
    static engine::Ref<CXHorizontalListView> create(engine::Size size, bool loop = false);
    CXHorizontalListView(engine::Size size, bool loop) : CXLineListView(size, CXScrollView::kHorizontal, loop)
    {
    }

protected:
    void locateNextItem(const engine::Rect& previous, CXListViewItem& item, size_t position) override;
    engine::Size getFullContentSize() const override;
};

} // namespace gorvanApp::ui
