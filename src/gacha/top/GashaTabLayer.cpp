#include "gacha/top/GashaTabLayer.h"

#include "engine/director/view.h"
#include "game/ui/layer/put.h"

#include <cmath>

using namespace engine;

namespace {

constexpr float kHeaderHeight = 37;
/// The selected tab stands here.
constexpr float kFirstTab = 110;
constexpr float kGap = 2;

constexpr const char* kImages[] = {
    "gasha_tab_diamond_0001", "gasha_tab_diamond_0002", "gasha_tab_diamond_0003", "gasha_tab_diamond_0004",
    "gasha_tab_diamond_0005", "gasha_tab_shout",        "gasha_tab_beginners",    "gasha_tab_friend",
    "gasha_tab_ticket",       "gasha_tab_ring",         "gasha_tab_timeattack",
};

} // namespace

Ref<GashaTabLayer> GashaTabLayer::create(const std::vector<CommonTradeTabParameter>& tradePlaces)
{
    Ref<GashaTabLayer> layer = make<GashaTabLayer>();
    int tab = 0;
    for (const std::string image : kImages) {
        layer->tabs_[tab] = {.tab = tab, .frontImage = image + "_on.png", .backImage = image + "_off.png"};
        ++tab;
    }
    for (const CommonTradeTabParameter& place : tradePlaces) {
        layer->tabs_[tab] = {
            .tab = tab, .frontImage = place.entranceTabOnImg, .backImage = place.entranceTabOffImg};
        ++tab;
    }
    return layer;
}

void GashaTabLayer::addTab(int tab, TabEventListener listener)
{
    const auto found = tabs_.find(tab);
    if (found == tabs_.end()) return;
    found->second.isAdded = true;
    found->second.listener = std::move(listener);
}

void GashaTabLayer::show()
{
    if (scrollView_) return;
    const Sprite* ground = put(this, "gasha_tab_bg_top.png", {}, Anchor::kLowerLeft);
    setContentSize(ground->contentSize());
    setPosition(0, View::kDesign.height - kHeaderHeight - getHeight());
    put(this, "gasha_tab_bg_under.png", {}, Anchor::kUpperLeft);

    Ref<Node> row = Node::create();
    float x = kFirstTab;
    for (auto& [tab, event] : tabs_) {
        if (!event.isAdded) continue;
        put(row, event.backImage, {x, 0}, Anchor::kLowerLeft);
        event.front = put(row, event.frontImage, {x, 0}, Anchor::kLowerLeft);
        x += event.front->contentSize().width + kGap;
    }
    constexpr float kRoomBehindLast = View::kDesign.width / 2 - 46;
    row->setContentSize({x + kRoomBehindLast, getHeight()});
    const Ref<ScrollView> view = ScrollView::create(contentSize(), row);
    view->setDirection(row->contentSize().width > contentSize().width ? ScrollView::Direction::Horizontal
                                                                      : ScrollView::Direction::None);
    addChild(view);
    scrollView_ = view;

    setTouchMode(TouchMode::Single);
    setSwallowsTouches(false);
    setTouchable(true);
}

bool GashaTabLayer::touchBegan(Touch* touch)
{
    isDragged_ = false;
    return Rect({}, contentSize()).contains(toLocal(touch->location()));
}

void GashaTabLayer::touchMoved(Touch* touch)
{
    constexpr float kStillATap = 10;
    if (std::abs(touch->location().x - touch->start().x) > kStillATap) isDragged_ = true;
}

void GashaTabLayer::touchEnded(Touch* touch)
{
    if (isDragged_) return;
    for (auto& [tab, event] : tabs_) {
        if (!event.front || !event.front->isVisible()) continue;
        if (Rect({}, event.front->contentSize()).contains(event.front->toLocal(touch->location())))
            return select(event);
    }
}

/// Also a tab that isn't shown.
void GashaTabLayer::setSelectedTab(int tab)
{
    if (const auto found = tabs_.find(tab); found != tabs_.end()) select(found->second);
}

void GashaTabLayer::select(TabEvent& event)
{
    if (selected_ && selected_->front) selected_->front->setVisible(true);
    if (event.front) {
        event.front->setVisible(false);
        scrollView_->setOffset({kFirstTab - event.front->position().x, 0});
    }
    selected_ = &event;
    if (event.listener) event.listener();
}
