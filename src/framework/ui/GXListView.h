#pragma once

#include "framework/ui/GXScrollView.h"
#include "framework/ui/ListBase.h"

class GXListView;

/// What an event is about. `touch` is null for a long touch and for a forced cancel.
struct GXListViewEventArgs {
    engine::Touch* touch;
    engine::Node* item;
    size_t index;
    bool ignore = false; ///< set it to hear nothing more of this touch
};

/// Hears what happens to a list's items. Every operation may be left out.
class GXListViewEventListener {
public:
    virtual ~GXListViewEventListener() = default;

    virtual void listViewDidScroll(GXListView* list, GXScrollView* view) {}
    virtual void itemTouchBegan(GXListView* list, GXListViewEventArgs* args) {}
    virtual void itemTouchCancelled(GXListView* list, GXListViewEventArgs* args) {}
    virtual void itemTouchEnded(GXListView* list, GXListViewEventArgs* args) {}
    virtual void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) {}
    virtual void itemLongTouched(GXListView* list, GXListViewEventArgs* args) {}
};

/// The older list: nodes in one or more columns, laid out when it's built. Screens make one like this:
///
///     Ref<GXListView> list = GXListView::create({0, 380}, {320, 300}); // its top left corner, and its size
///     list->setMargin(8, 4, 8, 4);
///     list->setItemIntervalV(6);
///     for (const Gift& gift : gifts) list->addItem(makeRow(gift));
///     list->registerEventHandler(this);
///     list->buildListView();
///     addChild(list);
///
/// More items may be added later; building again keeps the place, by its share of the whole.
class GXListView : public gorvanBase::ui::ListOf<GXScrollView, GXScrollEventListener> {
public:
    static constexpr int kVerticalList = 1;
    static constexpr int kHorizontalList = 2;

    static engine::Ref<GXListView> create(engine::Point topLeft, engine::Size viewSize);
    explicit GXListView(engine::Point topLeft, int mode = kVerticalList);

    void addItem(const engine::Ref<engine::Node>& item);
    void buildListView();

    // How the items lie. False, and no change, once the list is built.
    bool setMaxColumn(size_t columns);
    bool setItemIntervalV(int points);
    bool setItemIntervalH(int points);
    bool setMargin(int top, int left, int bottom, int right);
    size_t getMaxColumn() const { return columns_; }
    int getItemIntervalV() const { return intervalV_; }
    int getItemIntervalH() const { return intervalH_; }
    const gorvanBase::ui::Margins& getMargin() const { return margins_; }

    /// Lets each item have its own height. Only for vertical lists of one column.
    void setAllowVariableSizeItem(bool allow) { variableSize_ = allow; }
    bool isAllowVariableSizeItem() const { return variableSize_; }
    /// False keeps the list from scrolling.
    void setWillMove(bool willMove) { willMove_ = willMove; }
    /// Items far outside the view are hidden unless this is set.
    virtual void setVisibleOutsideViewArea(bool visible) { visibleOutside_ = visible; }
    virtual bool getVisibleOutsideViewArea() const { return visibleOutside_; }

    void registerEventHandler(GXListViewEventListener* listener) { listeners_.add(listener); }

    size_t getItemCount() const { return items_.size(); }
    engine::Node* getItemAtIndex(size_t index) const;
    engine::Node* getItemByTag(int tag) const;
    std::vector<engine::Node*> getItemList() const;
    /// The first item at a place of the world, or null.
    virtual engine::Node* getTouchedItem(engine::Point world) const;

    /// Scrolls until the item's lower left corner lies at that of the view. False for an index beyond the
    /// last.
    virtual bool setShowItem(size_t index, bool animated);
    float getScrollPerX() const { return scroll_ ? scroll_->getScrollPerX() : 0; }
    float getScrollPerY() const { return scroll_ ? scroll_->getScrollPerY() : 1; }
    /// False before the list is built.
    bool setScrollPerX(float part);
    bool setScrollPerY(float part);

    void scrollViewDidScroll(GXScrollView* view) override;
    bool scrollViewTouchWillMove(engine::Touch*) override { return willMove_; }

protected:
    struct Item {
        engine::Ref<engine::Node> node;
        engine::Point corner; ///< lower left, in the container
    };

    virtual bool initWithSize(engine::Size viewSize);
    /// Lays out items that are all as large as the first.
    virtual void buildItem();
    virtual void buildItemVariableSize();
    void initNodePoints();

    bool findTouchedItem(engine::Point finger) override;
    bool hasTouchedItem() const override { return touched_ != nullptr; }
    void forgetTouchedItem() override { touched_ = nullptr; }
    void tellOfItem(ItemEvent event, engine::Touch* touch) override;

    std::vector<Item> items_;
    int mode_;
    size_t columns_ = 1;
    int intervalV_ = 0;
    int intervalH_ = 0;
    gorvanBase::ui::Margins margins_;
    gorvanBase::ui::ItemListeners<GXListViewEventListener> listeners_;

private:
    void holdContent(engine::Size content);
    void place(Item& item, engine::Point corner, engine::Size size);

    engine::Point topLeft_;
    bool variableSize_ = false;
    bool willMove_ = true;
    bool visibleOutside_ = false;
    bool built_ = false;
    engine::Weak<engine::Node> touched_;
    size_t touchedIndex_ = 0;
};
