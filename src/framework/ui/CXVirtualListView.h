#pragma once

#include "framework/ui/CXScrollView.h"
#include "framework/ui/ListBase.h"

namespace gorvanApp::ui {

class CXVirtualListView;

/// How the slots of a virtual list lie. All are of one size. A vertical list is filled row by row and has as
/// many columns as it says; a horizontal one column by column, and says its rows. 0 is taken as 1.
struct CXVirtualListViewLayoutParam {
    unsigned direction = CXScrollView::kVertical;
    float verticalInterval = 0;
    float horizontalInterval = 0;
    size_t itemCount = 0;
    engine::Size itemSize;
    size_t rows = 0;
    size_t columns = 0;
    gorvanBase::ui::Margins margins;

    /// Works out the number that isn't given from the count.
    void regulate();
    /// A slot's place, counted from the content's upper left corner.
    engine::Rect slot(size_t index) const;
    engine::Size contentSize() const;
};

/// What an event is about. `touch` is null for a long touch and for a forced cancel.
struct CXVirtualListViewEventArgs {
    engine::Touch* touch;
    size_t index;
    bool ignore = false; ///< set it to hear nothing more of this touch
};

/// Fills the list, and hears what happens to its slots.
class CXVirtualListViewEventListener {
public:
    virtual ~CXVirtualListViewEventListener() = default;

    /// Slot `index` comes into view: put its content into `node`, which last held that of another slot.
    virtual void requestedShowItem(CXVirtualListView* list, size_t index, engine::Node* node) = 0;

    virtual void listViewDidScroll(CXVirtualListView* list, CXScrollView* view) {}
    virtual void itemTouchBegan(CXVirtualListView* list, CXVirtualListViewEventArgs* args) {}
    /// False keeps the list from following the finger.
    virtual bool itemTouchWillMove(CXVirtualListView* list, CXVirtualListViewEventArgs* args) { return true; }
    virtual void itemTouchMoved(CXVirtualListView* list, CXVirtualListViewEventArgs* args) {}
    virtual void itemTouchCancelled(CXVirtualListView* list, CXVirtualListViewEventArgs* args) {}
    virtual void itemTouchEnded(CXVirtualListView* list, CXVirtualListViewEventArgs* args) {}
    virtual void itemTouchSelected(CXVirtualListView* list, CXVirtualListViewEventArgs* args) {}
    virtual void itemLongTouched(CXVirtualListView* list, CXVirtualListViewEventArgs* args) {}
    virtual void scrollViewSlideBegan(CXVirtualListView* list, CXScrollView* view) {}
    virtual void scrollViewSlideEnded(CXVirtualListView* list, CXScrollView* view) {}
};

/// A list or grid of any number of slots that has only a few nodes. As it scrolls, each slot that comes into
/// view gets the node whose number is the slot's index modulo the pool's size, and the listener fills it. The
/// pool must be larger than the number of slots that can be seen at once.
class CXVirtualListView : public gorvanBase::ui::ListOf<CXScrollView, CXScrollEventListener> {
public:
    static constexpr float DEFAULT_LONGTOUCH_INTERVAL = 1;
    static constexpr int INVALID_ITEM_INDEX = -1;

    static engine::Ref<CXVirtualListView> create(engine::Size size, size_t poolSize,
                                                 const CXVirtualListViewLayoutParam& layout,
                                                 CXVirtualListViewEventListener* listener);
    CXVirtualListView(engine::Size size, size_t poolSize, const CXVirtualListViewLayoutParam& layout,
                      CXVirtualListViewEventListener* listener);

    /// Asks for the slots in view; the owner calls it when it's ready to be asked, and again when the
    /// contents of the slots have changed.
    void start();
    /// Scrolls until the slot stands at the view's top, or at its left. Nothing for an index beyond the last.
    /// Tells how far below the top it stays, because a vertical list ends before.
    float showItem(size_t index, bool animated);

    engine::Node* getListItemContainer() const { return scroll_->getContainer(); }
    /// The slot in view at a place of the world, or INVALID_ITEM_INDEX.
    virtual int getTouchedItemIndex(engine::Point world) const;

    bool scrollViewTouchWillMove(engine::Touch* touch) override;
    void scrollViewDidScroll(CXScrollView* view) override;
    void scrollViewSlideBegan(CXScrollView* view) override;
    void scrollViewSlideEnded(CXScrollView* view) override;

protected:
    bool init() override;
    void stageEntered(bool uncovered) override;

    bool findTouchedItem(engine::Point finger) override;
    bool hasTouchedItem() const override { return touched_ != INVALID_ITEM_INDEX; }
    void forgetTouchedItem() override { touched_ = INVALID_ITEM_INDEX; }
    void tellOfItem(ItemEvent event, engine::Touch* touch) override;

private:
    /// From the first slot to the one after the last.
    struct Range {
        size_t first = 0;
        size_t last = 0;
        bool has(size_t index) const { return index >= first && index < last; }
    };
    Range slotsInView() const;
    void updateVisibleItems();

    CXVirtualListViewLayoutParam layout_;
    CXVirtualListViewEventListener* listener_;
    std::vector<engine::Ref<engine::Node>> pool_;
    engine::Ref<engine::Node> slots_; ///< holds the pool; its origin is the content's upper left corner
    Range shown_;
    bool started_ = false;
    int touched_ = INVALID_ITEM_INDEX;
    bool ignoresTouch_ = false;
};

} // namespace gorvanApp::ui
