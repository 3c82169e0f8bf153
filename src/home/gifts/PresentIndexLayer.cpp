#include "home/gifts/PresentIndexLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/handover/HomeState.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/TouchInterceptLayer.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/ListPlace.h"
#include "game/ui/list/UtilFunc_lists.h"

using namespace engine;

namespace {

constexpr Size kRow{320, 64};
constexpr int kFirstRowTag = 100;
constexpr Colour kGrey{153, 153, 153}, kDark{64, 64, 64};

void blink(Node* mark)
{
    mark->run(forever(sequence({fadeTo(1, 255), fadeTo(1, 0)})));
}

void darken(Sprite* picture)
{
    picture->setColour(kDark);
    for (Node* part : picture->children())
        if (auto* sprite = as<Sprite>(part)) sprite->setColour(kDark);
}

Ref<Node> addPresentIndexRow(const PresentInfo& info)
{
    constexpr float kPicture = 40;
    const Ref<Node> row = Node::create();
    row->setContentSize(kRow);
    put(row, info.receivable ? "message_btn_0001.png" : "message_btn_0002.png", {160, 31});
    if (!info.isLetter()) {
        Sprite* picture = put(row, GiftUtil::getGiftImageOfHeight(info.gift, kPicture), {40.5f, 26});
        if (!info.receivable) darken(picture);
    }
    if (info.receivable) blink(put(row, "qst_stage_btn_new.png", {32, 53}));

    const Colour colour = info.receivable ? kWhite : kGrey;
    const auto write = [&](const std::string& text, float size, Point place) {
        const FontDefinition looks{
            .font = "TT_NewCezanne-B", .size = size, .colour = colour, .shadow = kStandardShadow};
        return put(row, KemoLabelTTF::create(text, looks), place, Anchor::kFoot);
    };
    write(info.title, 14, {176, 18})->shortenWidth(220);
    write(info.receptionAt, 10, {267, 46});
    return row;
}

} // namespace

void PresentIndexLayer::refreshPresentIndex(const PresentIndexInfo& gifts)
{
    const float distance = ListPlace::distanceFromTop(list_);
    removeAllChildren();
    list_ = nullptr;
    if (gifts.empty()) return showPresentEmptyDialog();
    showQuantityLabel();
    showPresentIndex(gifts, distance);
}

void PresentIndexLayer::showQuantityLabel()
{
    constexpr Point kMiddle{View::kCentre.x, View::kDesign.height};
    TouchInterceptLayer::cover(put(this, "cmn_bg_subtxt.png", kMiddle - Point{0, 78}, Anchor::kCentre, 2));
    put(this, KemoLabelTTF::create(fill("未受け取り数：%3d/75", {HomeState::sGiftCount}), {.size = 12}),
        kMiddle - Point{65, 84}, Anchor::kLowerLeft, 3);
}

void PresentIndexLayer::showPresentIndex(const PresentIndexInfo& gifts, float distanceFromTop)
{
    constexpr size_t kRowsInView = 4;
    constexpr float kTop = 415, kHeight = 365;
    const Ref<GXListView> list = GXListView::create({0, kTop}, {320, kHeight});
    list->setMargin(30, 0, BottomNavibarLayer::roomBelowRows(kTop - kHeight), 0);
    for (int i = 0; i < std::ssize(gifts); ++i) {
        const Ref<Node> row = addPresentIndexRow(gifts[static_cast<size_t>(i)]);
        row->setTag(kFirstRowTag + i);
        list->addItem(row);
    }
    list->registerEventHandler(this);
    list->buildListView();

    GXScrollView* view = list->getScrollView();
    if (gifts.size() > kRowsInView) {
        UtilFunc::setScrollViewConfiguration(view);
        view->addChild(UtilFunc::makeGXScrollBar(view));
    }
    ListPlace::restore(list, distanceFromTop);
    addChild(list);
    list_ = list;
}

void PresentIndexLayer::showPresentEmptyDialog()
{
    constexpr float kSeconds = 0.55f;
    const Ref<Node> notice = Node::create();
    put(notice, "cmn_popup_bg_under.png", {40, 186}, Anchor::kLowerLeft);
    put(notice, "cmn_popup_bg_middle.png", {40, 200}, Anchor::kLowerLeft)->setScaleY(200);
    put(notice, "cmn_popup_bg_up.png", {40, 300}, Anchor::kLowerLeft);
    put(notice,
        KemoLabelTTF::create("受け取れるプレゼントが\nありません", {.font = "TT_NewCezanne-B", .size = 12}),
        {95, 230}, Anchor::kLowerLeft);
    for (Node* part : notice->children())
        part->run(fadeIn(kSeconds));
    addChild(notice, 4);
}

// --- Fingers

void PresentIndexLayer::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    if (args->item && args->item->tag() >= kFirstRowTag)
        chosen_(static_cast<size_t>(args->item->tag() - kFirstRowTag));
}
