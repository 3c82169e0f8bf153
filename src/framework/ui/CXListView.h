#pragma once

#include "framework/ui/CXScrollView.h"
#include "framework/ui/ListBase.h"

namespace gorvanApp::ui {

class CXListView;

/// `touch` is null for a long touch and for a forced cancel.
struct CXListViewItemEventArgs {
    engine::Touch* touch;
};

/// What an item itself may hear. Every operation may be left out.
class CXListViewItemEventListener {
public:
    virtual ~CXListViewItemEventListener() = default;

    virtual void itemTouchBegan(CXListView* list, CXListViewItemEventArgs* args) {}
    /// False keeps the list from following the finger.
    virtual bool itemTouchWillMove(CXListView* list, CXListViewItemEventArgs* args) { return true; }
    virtual void itemTouchMoved(CXListView* list, CXListViewItemEventArgs* args) {}
    virtual void itemTouchCancelled(CXListView* list, CXListViewItemEventArgs* args) {}
    virtual void itemTouchEnded(CXListView* list, CXListViewItemEventArgs* args) {}
    virtual void itemTouchSelected(CXListView* list, CXListViewItemEventArgs* args) {}
    virtual void itemLongTouched(CXListView* list, CXListViewItemEventArgs* args) {}
    /// The node was taken from the display because it's far from the view, or put there again.
    virtual void itemRemoved(CXListView* list) {}
    virtual void itemAdded(CXListView* list) {}
};

/// A node in a list. It keeps the node while the list has taken it from the display.
class CXListViewItem : public engine::Object, public CXListViewItemEventListener {
public:
    static engine::Ref<CXListViewItem> create(const engine::Ref<engine::Node>& node);

    engine::Node* getNode() const { return node_; }
    void setNode(const engine::Ref<engine::Node>& node) { node_ = node; }
    /// Its place in the list when it was added.
    size_t getIndex() const { return index_; }
    void setIndex(size_t index) { index_ = index; }
    /// In the list's item container; empty without a node.
    virtual engine::Rect getBoundingBox() const { return node_ ? node_->bounds() : engine::Rect(); }

private:
    engine::Ref<engine::Node> node_;
    size_t index_ = 0;
};

/// What an event is about. `touch` is null for a long touch and for a forced cancel.
struct CXListViewEventArgs {
    engine::Touch* touch;
    CXListViewItem* item;
    bool ignore = false; ///< set it to hear nothing more of this touch
};

/// Hears what happens to a list's items. Every operation may be left out.
class CXListViewEventListener {
public:
    virtual ~CXListViewEventListener() = default;

    virtual void listViewDidScroll(CXListView* list, CXScrollView* view) {}
    virtual void itemTouchBegan(CXListView* list, CXListViewEventArgs* args) {}
    /// False keeps the list from following the finger.
    virtual bool itemTouchWillMove(CXListView* list, CXListViewEventArgs* args) { return true; }
    virtual void itemTouchMoved(CXListView* list, CXListViewEventArgs* args) {}
    virtual void itemTouchCancelled(CXListView* list, CXListViewEventArgs* args) {}
    virtual void itemTouchEnded(CXListView* list, CXListViewEventArgs* args) {}
    virtual void itemTouchSelected(CXListView* list, CXListViewEventArgs* args) {}
    virtual void itemLongTouched(CXListView* list, CXListViewEventArgs* args) {}
};

/// The newer list: each node is laid out when it's added, and is on the display only while it's near the
/// view. How the items lie is up to the derived classes:
///
///     Ref<CXVerticalListView> list = CXVerticalListView::create({300, 200});
///     list->setMargins({.top = 8, .left = 10});
///     list->setVerticalInterval(6);
///     list->registerEventListener(this);
///     addChild(list);
///     for (const Title& title : titles) list->addItem(makeRow(title));
class CXListView : public gorvanBase::ui::ListOf<CXScrollView, CXScrollEventListener> {
public:
    static constexpr float DEFAULT_LONGTOUCH_INTERVAL = -1; ///< off

    // To be set before items are added.
    void setMargins(const gorvanBase::ui::Margins& margins) { margins_ = margins; }
    void setVerticalInterval(int points) { verticalInterval_ = static_cast<float>(points); }
    void setHorizontalInterval(int points) { horizontalInterval_ = static_cast<float>(points); }

    /// False when the list has the item already. What is seen keeps its distance from the top.
    bool addItem(const engine::Ref<CXListViewItem>& item);
    engine::Ref<CXListViewItem> addItem(const engine::Ref<engine::Node>& node);
    /// False when the list doesn't have it. It may be the item whose event is being told.
    bool removeItem(CXListViewItem* item);
    bool removeItem(size_t index);
    virtual void clearListItem();

    const std::vector<engine::Ref<CXListViewItem>>& getItems() const { return items_; }
    CXListViewItem* getItem(size_t index) const;
    /// Scrolls until the item stands at the view's top, or at its left. False for an index beyond the last.
    bool showItem(size_t index, bool animated) { return showItemImpl(index, animated); }
    /// The first item at a place of the world, or null.
    virtual CXListViewItem* getTouchedItem(engine::Point world) const;
    /// Where the items' nodes are; its origin is the content's upper left corner.
    engine::Node* getListItemContainer() const { return container_; }

    void registerEventListener(CXListViewEventListener* listener) { listeners_.add(listener); }

    void scrollViewDidScroll(CXScrollView* view) override;
    bool scrollViewTouchWillMove(engine::Touch* touch) override;

protected:
    explicit CXListView(engine::Size size) : ListOf(DEFAULT_LONGTOUCH_INTERVAL) { setContentSize(size); }
    bool init() override;
    /// The place to choose the direction.
    virtual void initializeScrollView(CXScrollView* view) = 0;

    // How the items lie. `position` is the item's place in the list, from 1 on; the first stands in the
    // corner.
    virtual void locateNextItem(const engine::Rect& previous, CXListViewItem& item, size_t position) = 0;
    virtual engine::Size getFullContentSize() const = 0;
    /// Lays all items out anew.
    virtual void relocate();
    virtual bool showItemImpl(size_t index, bool animated);

    virtual void addItemImpl(const engine::Ref<CXListViewItem>& item);
    virtual void updateScrollContainerSize();
    /// Puts the nodes that are within one list size of the view onto the display, and takes the others away.
    virtual void updateVisibleAllItems();
    /// Puts the lower left corner of the item's box at `corner`.
    static void place(CXListViewItem& item, engine::Point corner);
    engine::Point firstCorner(const CXListViewItem& item) const;

    void stageEntered(bool uncovered) override;

    bool findTouchedItem(engine::Point finger) override;
    bool hasTouchedItem() const override { return touched_ != nullptr; }
    void forgetTouchedItem() override { touched_ = nullptr; }
    void tellOfItem(ItemEvent event, engine::Touch* touch) override;

    std::vector<engine::Ref<CXListViewItem>> items_;
    gorvanBase::ui::Margins margins_;
    float verticalInterval_ = 0;
    float horizontalInterval_ = 0;

private:
    /// A looping list is, and its scroll view doesn't bounce.
    bool isEndless() const { return !scroll_->isBounceEnabled(); }
    void locate(size_t position);
    template <class Change>
    void keepDistanceFromTop(Change change);

    gorvanBase::ui::ItemListeners<CXListViewEventListener> listeners_;
    engine::Ref<engine::Node> container_;
    engine::Ref<CXListViewItem> touched_;
};

} // namespace gorvanApp::ui
