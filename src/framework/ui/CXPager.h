#pragma once

#include "framework/ui/CXLineListView.h"

namespace gorvanApp::ui {

class CXPager;

/// Hears of the pages as of a list's items, and of the turning of pages.
class CXPagerEventListener : public CXListViewEventListener {
public:
    virtual void pageIndexChanged(CXPager* pager, size_t oldIndex, size_t newIndex) {}
};

/// Shows one page at a time out of a list of pages. It owns the list; derived classes say which one, and when
/// a finger turns the page.
class CXPager : public engine::Layer, public CXScrollEventListener, public CXListViewEventListener {
public:
    /// The share of the pager's width that a drag must pass to turn the page.
    static constexpr float DEFAULT_NEXT_INDEX_LENGTH_PER = 0.3f;

    CXPager(engine::Size size, bool loop) : loop_(loop) { setContentSize(size); }

    /// Adds a page; the present one stays where it is. False when the page is there already.
    bool addItem(const engine::Ref<CXListViewItem>& item);
    bool addItem(const engine::Ref<engine::Node>& node);

    int getIndex() const { return index_; }
    /// False when there's no such page, or when it can't be shown at once because the pages are moving.
    bool setIndex(int index, bool animated);

    float getNextIndexLengthPer() const { return nextIndexLengthPer_; }
    void setNextIndexLengthPer(float part) { nextIndexLengthPer_ = part; }
    /// Whether a finger turns pages; without it they only snap back.
    bool doFlickPaging() const { return flickPaging_; }
    void setDoFlickPaging(bool flickPaging) { flickPaging_ = flickPaging; }

    CXListView* getListView() const { return list_; }
    void registerEventListener(CXPagerEventListener* listener) { listeners_.add(listener); }

    // Passed on to the pager's own listeners
    void listViewDidScroll(CXListView* list, CXScrollView* view) override;
    void itemTouchBegan(CXListView* list, CXListViewEventArgs* args) override;
    bool itemTouchWillMove(CXListView* list, CXListViewEventArgs* args) override;
    void itemTouchMoved(CXListView* list, CXListViewEventArgs* args) override;
    void itemTouchCancelled(CXListView* list, CXListViewEventArgs* args) override;
    void itemTouchEnded(CXListView* list, CXListViewEventArgs* args) override;
    void itemTouchSelected(CXListView* list, CXListViewEventArgs* args) override;
    void itemLongTouched(CXListView* list, CXListViewEventArgs* args) override;

    void scrollViewTouchBegan(engine::Touch* touch) override;
    void scrollViewTouchCancelled(engine::Touch*) override { setIndex(index_, true); }
    void scrollViewTouchForceCancelled() override { setIndex(index_, true); }

protected:
    bool init() override;
    virtual engine::Ref<CXListView> createListView(engine::Size size, bool loop) = 0;

    int pageCount() const { return static_cast<int>(list_->getItems().size()); }
    engine::Point touchStart() const { return touchStart_; }
    int framesSinceTouchBegan() const;
    bool isLooping() const { return loop_; }

private:
    engine::Ref<CXListView> list_;
    gorvanBase::util::Listeners<CXPagerEventListener> listeners_;
    int index_ = 0;
    float nextIndexLengthPer_ = DEFAULT_NEXT_INDEX_LENGTH_PER;
    bool loop_;
    bool flickPaging_ = true;
    engine::Point touchStart_;
    uint64_t touchFrame_ = 0;
};

/// Pages side by side. A drag of nearly a third of the width turns the page; a quick flick needs a tenth of
/// that. With `loop` the first page follows the last.
class CXHorizontalPager : public CXPager {
public:
    static engine::Ref<CXHorizontalPager> create(engine::Size size, bool loop = false);
    using CXPager::CXPager;

    void scrollViewTouchEnded(engine::Touch* touch) override;

protected:
    engine::Ref<CXListView> createListView(engine::Size size, bool loop) override;
};

} // namespace gorvanApp::ui
