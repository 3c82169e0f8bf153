#include "framework/ui/GXListView.h"

#include "framework/core/log/Log.h"

using engine::Node;
using engine::Point;
using engine::Rect;
using engine::Ref;
using engine::Size;
using engine::Touch;

Ref<GXListView> GXListView::create(Point topLeft, Size viewSize)
{
    Ref<GXListView> list = engine::make<GXListView>(topLeft);
    return list->initWithSize(viewSize) ? list : nullptr;
}

GXListView::GXListView(Point topLeft, int mode) : ListOf(0), mode_(mode), topLeft_(topLeft) {}

bool GXListView::initWithSize(Size viewSize)
{
    setContentSize(viewSize);
    return true;
}

void GXListView::addItem(const Ref<Node>& item)
{
    if (item) items_.push_back({item, {}});
}

// How the items lie
// ----------------------------------------------------------------------------------------------------

bool GXListView::setMaxColumn(size_t columns)
{
    if (!built_) columns_ = std::max<size_t>(1, columns);
    return !built_;
}

bool GXListView::setItemIntervalV(int points)
{
    if (!built_) intervalV_ = points;
    return !built_;
}

bool GXListView::setItemIntervalH(int points)
{
    if (!built_) intervalH_ = points;
    return !built_;
}

bool GXListView::setMargin(int top, int left, int bottom, int right)
{
    const auto points = [](int value) { return static_cast<float>(value); };
    if (!built_) margins_ = {points(top), points(left), points(bottom), points(right)};
    return !built_;
}

void GXListView::buildListView()
{
    const float partX = built_ ? getScrollPerX() : 0;
    const float partY = built_ ? getScrollPerY() : 1;

    if (items_.empty())
        holdContent(contentSize());
    else if (variableSize_)
        buildItemVariableSize();
    else
        buildItem();
    if (!scroll_) return;

    if (!built_) {
        built_ = true;
        setPosition(topLeft_.x, topLeft_.y - contentSize().height);
        scroll_->setDirection(mode_);
        scroll_->setBuildMode(GXScrollView::BuildMode::TopLeft);
        scroll_->buildScrollView();
        getScrollView()->registerEventHandler(this);
        addChild(scroll_);
    }
    scroll_->setScrollPerX(partX);
    scroll_->setScrollPerY(partY);
}

void GXListView::holdContent(Size content)
{
    if (scroll_)
        scroll_->setContainerSize(content);
    else
        scroll_ = GXScrollView::create(contentSize(), content);
}

/// Puts the item's lower left corner at `corner`, whatever its anchor.
void GXListView::place(Item& item, Point corner, Size size)
{
    const Point anchor = item.node->isCornerPlaced() ? Point() : item.node->anchor();
    item.corner = corner;
    item.node->setPosition(corner + Point{anchor.x * size.width, anchor.y * size.height});
    if (item.node->parent() != scroll_->getContainer()) scroll_->getContainer()->addChild(item.node);
}

void GXListView::buildItem()
{
    const Size item = items_.front().node->bounds().size();
    const auto rows = static_cast<float>((items_.size() + columns_ - 1) / columns_);
    const auto columns = static_cast<float>(columns_);
    const auto gapV = static_cast<float>(intervalV_), gapH = static_cast<float>(intervalH_);
    const float sides = margins_.left + margins_.right, ends = margins_.top + margins_.bottom;
    if (mode_ == kVerticalList) {
        holdContent({sides + item.width, ends + rows * item.height + gapV * (rows - 1)});
    } else {
        holdContent({sides + columns * item.width + gapH * (columns - 1), ends + item.height});
    }
    initNodePoints();
}

void GXListView::initNodePoints()
{
    const Size size = items_.front().node->bounds().size();
    const float first = scroll_->getContainer()->contentSize().height - margins_.top - size.height;
    for (size_t i = 0; i < items_.size(); ++i) {
        const auto row = static_cast<float>(i / columns_), column = static_cast<float>(i % columns_);
        place(items_[i],
              {margins_.left + column * (static_cast<float>(intervalH_) + size.width),
               first - row * (static_cast<float>(intervalV_) + size.height)},
              size);
    }
}

void GXListView::buildItemVariableSize()
{
    if (mode_ == kHorizontalList) {
        GX_independence_log(kLogFatal, "GXListView",
                            "current list mode horizontal. variable size mode is Vertical only.");
        return;
    }
    const auto gap = static_cast<float>(intervalV_);
    float height = margins_.top + gap * static_cast<float>(items_.size() - 1) + margins_.bottom;
    for (const Item& item : items_)
        height += item.node->bounds().height;
    holdContent({margins_.left + items_.front().node->bounds().width + margins_.right, height});

    float below = scroll_->getContainer()->contentSize().height - margins_.top + gap;
    for (Item& item : items_) {
        const Size size = item.node->bounds().size();
        below -= gap + size.height;
        place(item, {margins_.left, below}, size);
    }
}

// Items
// ----------------------------------------------------------------------------------------------------

Node* GXListView::getItemAtIndex(size_t index) const
{
    return index < items_.size() ? items_[index].node.get() : nullptr;
}

Node* GXListView::getItemByTag(int tag) const
{
    const auto found = std::ranges::find(items_, tag, [](const Item& item) { return item.node->tag(); });
    return found == items_.end() ? nullptr : found->node.get();
}

std::vector<Node*> GXListView::getItemList() const
{
    std::vector<Node*> nodes;
    for (const Item& item : items_)
        nodes.push_back(item.node);
    return nodes;
}

Node* GXListView::getTouchedItem(Point world) const
{
    if (!scroll_) return nullptr;
    const Point finger = scroll_->getContainer()->toLocal(world);
    const auto found = std::ranges::find_if(items_, [&](const Item& item) {
        return item.node->parent() && item.node->bounds().contains(finger);
    });
    return found == items_.end() ? nullptr : found->node.get();
}

// Scrolling
// ----------------------------------------------------------------------------------------------------

bool GXListView::setShowItem(size_t index, bool animated)
{
    if (index >= items_.size() || !scroll_ || (mode_ != kVerticalList && mode_ != kHorizontalList))
        return false;
    const Point corner = items_[index].corner;
    Size offset{scroll_->getScrollOffsetX(), scroll_->getScrollOffsetY()};
    if (mode_ == kVerticalList)
        offset.height = corner.y;
    else
        offset.width = corner.x;
    scroll_->updateContainerPosition(offset, animated);
    return true;
}

bool GXListView::setScrollPerX(float part)
{
    if (built_) scroll_->setScrollPerX(part);
    return built_;
}

bool GXListView::setScrollPerY(float part)
{
    if (built_) scroll_->setScrollPerY(part);
    return built_;
}

void GXListView::scrollViewDidScroll(GXScrollView* view)
{
    if (!getVisibleOutsideViewArea()) {
        const bool vertical = view->getDirection() == GXScrollView::kVertical;
        const Point seen = -view->getContainer()->position();
        const float offset = vertical ? seen.y : seen.x;
        const float reach = 2 * (vertical ? view->contentSize().height : view->contentSize().width);
        for (const Item& item : items_) {
            const Rect box = item.node->bounds(); // its place alone won't do: a long text is one item
            const float from = vertical ? box.y : box.x, to = vertical ? box.top() : box.right();
            item.node->setVisible(from <= offset + reach && to >= offset - reach);
        }
    }
    listeners_.each([&](GXListViewEventListener& listener) { listener.listViewDidScroll(this, view); });
}

// The touched item
// ----------------------------------------------------------------------------------------------------

bool GXListView::findTouchedItem(Point finger)
{
    touched_ = getTouchedItem(finger);
    touchedIndex_ =
        std::ranges::find(items_, touched_.get(), [](const Item& item) { return item.node.get(); }) -
        items_.begin();
    return touched_ != nullptr;
}

void GXListView::tellOfItem(ItemEvent event, Touch* touch)
{
    using Listener = GXListViewEventListener;
    void (Listener::*call)(GXListView*, GXListViewEventArgs*) = nullptr;
    switch (event) {
    case ItemEvent::Began: call = &Listener::itemTouchBegan; break;
    case ItemEvent::Moved: return; // nobody hears of it in this family
    case ItemEvent::Cancelled: call = &Listener::itemTouchCancelled; break;
    case ItemEvent::Ended: call = &Listener::itemTouchEnded; break;
    case ItemEvent::Selected: call = &Listener::itemTouchSelected; break;
    case ItemEvent::LongTouched: call = &Listener::itemLongTouched; break;
    }
    GXListViewEventArgs args{touch, touched_, touchedIndex_};
    const bool toAll = event == ItemEvent::Began || event == ItemEvent::LongTouched;
    listeners_.tell(args, toAll, [&](Listener& listener) { (listener.*call)(this, &args); });
}
