#include "events/festival/FestivalVornBoxDetailManipulationLayer.h"

#include "engine/director/view.h"
#include "framework/core/util/Random.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr Point kMiddle = View::kCentre;
constexpr float kWidth = View::kDesign.width, kTop = View::kDesign.height;

} // namespace

FestivalVornBoxDetailManipulationLayer::FestivalVornBoxDetailManipulationLayer()
{
    put(this, KemoLabelTTF::create("覚醒アイテムをいれるとboxに○○ができます", {.size = 12}),
        kMiddle + Point{0, 95}, {0.5f, 0.1f}, 2);
    put(this, "cmn_bg_marquee.png", {kMiddle.x, 70}, Anchor::kCentre, 3)->setScale(0.92f, 0.62f);
    mAddSelectBox();
    mCreateLimitBreakItemList();
}

void FestivalVornBoxDetailManipulationLayer::mAddSelectBox()
{
    constexpr Colour kOrange{255, 165, 0};
    constexpr float kSize = 13;
    const Ref<Layer> bar = Layer::create();
    Sprite* box = put(bar, "cmn_bg_selectbox.png", {kMiddle.x, 86});
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create(
            "unit_btn_select_on.png",
            bind(this, &FestivalVornBoxDetailManipulationLayer::mCallbackClickDecideButton)),
        {kMiddle.x, 24.5f});
    box->addChild(menu, 5);
    put(box, KemoLabelTTF::create("選択数", {.size = kSize, .colour = kOrange}), {73, 30},
        Anchor::kUpperRight, 6);
    count_ = put(box, KemoLabelTTF::create("", {.size = kSize}), {73, 30}, Anchor::kUpperLeft, 6);
    mUpdateSelectedCount();
    UIAnimation::sliding(bar);
    addChild(bar, 4);
}

void FestivalVornBoxDetailManipulationLayer::mCreateLimitBreakItemList()
{
    constexpr int kItems = 100, kKinds = 66, kGap = 8;
    const Ref<GXListView> list = GXListView::create({12, kTop - 153}, {kWidth - 20, kTop - 200});
    list->setMargin(0, 0, 50, 0);
    list->setItemIntervalV(kGap);
    list->setItemIntervalH(kGap);
    list->setMaxColumn(5);
    for (int i = 0; i < kItems; ++i)
        list->addItem(Sprite::createOrEmpty(
            fill("item_limitbreak_%02d.png", {gorvanBase::Random::between(1, kKinds)})));
    list->registerEventHandler(this);
    list->buildListView();
    UtilFunc::setScrollViewConfiguration(list->getScrollView());
    list->getScrollView()->addChild(UtilFunc::makeGXScrollBar(list->getScrollView()));
    addChild(list);
    list_ = list;
}

void FestivalVornBoxDetailManipulationLayer::mUpdateSelectedCount()
{
    const auto isChecked = [](const Node* item) { return item->child(kCheckTag) != nullptr; };
    const auto count = list_ ? std::ranges::count_if(list_->getItemList(), isChecked) : 0;
    count_->setText(fill("：%d", {count}));
}

void FestivalVornBoxDetailManipulationLayer::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    if (args->item->child(kCheckTag))
        args->item->removeChild(kCheckTag);
    else
        put(args->item, "unit_item_checked.png", middleOf(args->item), Anchor::kCentre, 1, kCheckTag);
    mUpdateSelectedCount();
}

void FestivalVornBoxDetailManipulationLayer::mCallbackClickDecideButton()
{
    const Ref<KemoDialog> dialog = KemoDialog::createDialog("本当に覚醒アイテムを\n投入しますか？");
    dialog->mSetTarget(this, &FestivalVornBoxDetailManipulationLayer::mAssignLimitBreakItem);
    dialog->mShowDialog(this);
}

void FestivalVornBoxDetailManipulationLayer::mAssignLimitBreakItem(KemoDialog* dialog)
{
    if (dialog->result() != KemoDialog::kYes) return;
    KemoDialog::createDialogOK("BOXにhogehogeが入りました")->mShowDialog(this);
    mRemoveSelectedItem();
}

void FestivalVornBoxDetailManipulationLayer::mRemoveSelectedItem()
{
    for (Node* item : list_->getItemList())
        item->removeChild(kCheckTag);
    mUpdateSelectedCount();
}
