#include "game/ui/list/UtilFunc_lists.h"

#include "engine/director/view.h"
#include "framework/ui/CXLineListView.h"
#include "framework/ui/ScrollBarDirector.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/sprite/Ny9Sprite.h"

#include <algorithm>

using namespace engine;
using gorvanBase::ui::ScrollBase;

namespace {

/// Fades a scroll bar for as long as the bar lives, which holds it.
struct BarFader : Node {
    ScrollBarDirector director;
};

/// Holds the hidden pictures of a list in their places, whatever the list does.
class HiddenPictures : public Node {
public:
    HiddenPictures(const Ref<Sprite>& top, const Ref<Sprite>& bottom, float gap)
        : top_(top), bottom_(bottom), gap_(gap)
    {
        for (const Ref<Sprite>& picture : {top, bottom})
            if (picture) addChild(picture);
    }
    void onEnter() override
    {
        startUpdate();
        update(0);
    }
    void update(float) override
    {
        constexpr float kUpperEdge = 440, kLowerEdge = 50;
        const float listTop = parent()->toWorld({0, parent()->contentSize().height}).y;
        const float listFoot = parent()->toWorld({}).y;
        const Node* view = parent()->parent();
        const float viewTop = view->toWorld({0, view->contentSize().height}).y;
        // At rest they would look through between the rows.
        if (top_) top_->setVisible(listTop < viewTop - 1);
        if (bottom_) bottom_->setVisible(listFoot > view->toWorld({}).y + 1);
        if (top_) place(*top_, std::min(listTop + gap_, kUpperEdge - top_->contentSize().height));
        if (bottom_) place(*bottom_, std::min(listFoot - gap_, kLowerEdge + bottom_->contentSize().height));
    }

private:
    void place(Sprite& picture, float worldY) { picture.setPosition(toLocal({View::kCentre.x, worldY})); }

    Ref<Sprite> top_, bottom_;
    float gap_;
};

constexpr Size kSelectorRow{105, 23};
constexpr float kSelectorMargin = 8; // above and below the rows

Ref<Node> selectorRow(const std::string& text, bool isChosen)
{
    const Ref<Node> row = Node::create();
    row->setContentSize(kSelectorRow);
    const Ref<KemoLabelTTF> label = KemoLabelTTF::create(text, "TT_NewCezanne-M", 13);
    label->setAnchor(1, 0);
    label->setPosition(56, 2);
    row->addChild(label);
    if (!isChosen) return row;
    const Ref<Sprite> tick = Sprite::createOrEmpty("cpn_pulldown_icon_check.png");
    tick->setAnchor(0, 0);
    tick->setPosition(10, 5);
    row->addChild(tick);
    return row;
}

} // namespace

void UtilFunc::setScrollViewConfiguration(ScrollBase* view)
{
    view->setSlideCoefficient(0.4f);
    view->setSlideFriction(0.4f);
    view->setSwipeThreshold(1);
    view->setEaseOutRate(5);
}

Ref<GXScrollBar> UtilFunc::makeGXScrollBar(GXScrollView* view)
{
    const Ref<BarFader> fader = make<BarFader>();
    Ref<GXScrollBar> bar = fader->director.makeScrollBar(view);
    view->registerEventHandler(&fader->director);
    bar->addChild(fader);
    return bar;
}

void UtilFunc::mHiddenImageInListScrollView(ScrollBase* view, const Ref<Sprite>& top,
                                            const Ref<Sprite>& bottom, float gap)
{
    // Unit lists, which lie in the newer view, have more bars to clear.
    const bool isUnitList = as<gorvanApp::ui::CXScrollView>(view);
    if (top) top->setAnchor(0.5f, isUnitList ? 0.5f : 0.25f);
    if (bottom) bottom->setAnchor(0.5f, isUnitList ? 0.5f : 1);
    view->getContainer()->addChild(make<HiddenPictures>(top, bottom, gap), -1);
}

Ref<SelectorList> UtilFunc::makeSelectorList(Point place, int rows, const std::vector<std::string>& texts,
                                             int selected, gorvanApp::ui::CXListViewEventListener* listener)
{
    const Size view{kSelectorRow.width, static_cast<float>(rows) * kSelectorRow.height};
    const Size whole{view.width, view.height + 2 * kSelectorMargin};
    const Ref<NineSlice> ground = Ny9Sprite::createWithFile("cpn_pulldown_bg.png", 20, 35);
    ground->setContentSize(whole);

    const Ref<gorvanApp::ui::CXVerticalListView> list = gorvanApp::ui::CXVerticalListView::create(view);
    list->setPosition(0, kSelectorMargin);
    list->registerEventListener(listener);
    for (int index = 0; index < static_cast<int>(texts.size()); ++index) {
        const Ref<Node> row = selectorRow(texts[static_cast<size_t>(index)], index == selected);
        row->setTag(index);
        list->addItem(row);
    }
    if (selected > 0) list->showItem(static_cast<size_t>(selected) - 1, false);
    Ref<SelectorList> selector = SelectorList::create(whole, place, ground);
    selector->setContent(list);
    return selector;
}

Point UtilFunc::calculateSelectorListPosByEditBox(const Node* box, int rows)
{
    return {box->toWorld({}).x - 33, 238 - static_cast<float>(rows) * kSelectorRow.height};
}
