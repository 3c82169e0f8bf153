#pragma once

#include "framework/ui/GXListView.h"

class GXPager;

/// Hears of the pages as of a list's items, and of the turning of pages.
class GXPagerEventListener : public GXListViewEventListener {
public:
    virtual void pageIndexChanged(GXPager* pager, size_t oldIndex, size_t newIndex) {}
};

/// A list that shows one item a page. A drag of more than a third of a page turns it. When looping, the first
/// page follows the last.
///
///     Ref<GXPager> pager = GXPager::create({0, 300}, {320, 200});
///     pager->setLoop(true);
///     for (…) pager->addItem(page);
///     pager->buildListView();
///     pager->registerPagerEventHandler(this);
class GXPager : public GXListView {
public:
    static engine::Ref<GXPager> create(engine::Point topLeft, engine::Size viewSize);
    explicit GXPager(engine::Point topLeft) : GXListView(topLeft, kHorizontalList) {}

    /// To be set before the pages are built. Two pages never loop.
    void setLoop(bool loop) { loop_ = loop; }
    /// 1: pages lie one above the other; 2: side by side, as at start.
    void setListMode(int mode) { mode_ = mode; }

    /// It also hears of the items' events.
    void registerPagerEventHandler(GXPagerEventListener* listener) { registerEventHandler(listener); }

    size_t getPageIndex() const { return getRegulatedPageIndex(index_); }
    /// Any number; a looping pager goes the short way round. False while a finger or a move is at work.
    bool setPageIndex(int index, bool animated);
    /// Lays the pages out in plain order again.
    void resetLoopPagerIndex();

    bool isSliding() const override { return false; }
    void update(float seconds) override;

    void scrollViewTouchBegan(engine::Touch* touch) override;
    void scrollViewTouchMoved(engine::Touch* touch) override;
    void scrollViewTouchCancelled(engine::Touch* touch) override;
    void scrollViewTouchEnded(engine::Touch* touch) override;
    void scrollViewTouchForceCancelled() override;

protected:
    void buildItem() override;
    /// Puts the pages around the one that is seen at `offset`.
    virtual void relocateForLoop(float offset);
    virtual size_t getRegulatedPageIndex(int index) const;
    virtual void raiseIndexChangedEvent(int oldIndex, int newIndex);

private:
    int pageCount() const { return static_cast<int>(items_.size()); }
    int turnedIndex(engine::Touch* touch);
    void snapBack();

    int index_ = 0; ///< of a looping pager it may lie beyond the pages
    bool loop_ = false;
    bool dragging_ = false;
    bool ignoresTouch_ = false;
    float relocatedAt_ = 0;
};
