/*
 * Shows single controls side by side: buttons, a check box, a slider, labels in several fonts, a
 * title plate and a selector list. Each show function fills a Layer and hands it to present(),
 * which puts it into a popup with a title. Positions are counted by hand from the top down, with y
 * growing upwards.
 */
#include "engine/action/actions.h"
#include "game/core/records/SupporterInfo.h"
#include "game/ui/button/KemoCheckBox.h"
#include "game/ui/button/KemoSlider.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/HonorLayer.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "tests/play/gallery/Exhibits.h"

using namespace engine;

namespace {

/// In a popup, so that it has a ground and can be left.
void present(Node* hall, const Ref<Node>& elements, const char* title)
{
    Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle(title);
    // The place is zero, so the coordinates inside a page hold in the popup unchanged, with 160 as
    // the middle of the width.
    popup->setLayer(elements, 330, {});
    popup->showPopup(hall);
}

void showButtons(Node* hall)
{
    using Kind = MenuItemSpriteButton::AnimKind;
    Ref<Layer> page = Layer::create();
    std::vector<Ref<MenuItem>> items;
    float y = 370;
    // One button for each way of moving, at heights 370, 310 and 250, to be pressed and compared.
    for (const Kind kind : {Kind::PushDown, Kind::Bounce, Kind::WhiteFlash}) {
        Ref<MenuItemSpriteButton> button =
            MenuItemSpriteButton::create(ColorBlendSpriteKemo::create("cmn_btn_ok.png"));
        button->setAnimKind(kind);
        button->setPosition(100, y);
        items.push_back(button);
        y -= 60;
    }
    Ref<MenuItemSpriteButton> held = MenuItemSpriteButton::create("cmn_btn_yes.png");
    held->setPosition(220, 370);
    // Selected by hand and not released here, so the pressed look can be seen without a finger on
    // it.
    held->selected();
    items.push_back(held);
    page->addChild(MenuSpriteButtonKemo::create(items));

    const Ref<ToggleItem> box =
        KemoCheckBox::create("automatic_favorite_check.png", "zyn_menu_spbtn_right.png", 1, {});
    box->setPosition(220, 310);
    // The box gets a menu of its own, while the slider goes straight onto the page.
    page->addChild(MenuSpriteButtonKemo::create({box}));
    const Ref<Slider> slider =
        KemoSlider::create("volume_bg.png", "volume_trackbar.png", "volume_thumb2.png");
    slider->setValue(0.6f);
    slider->setPosition(160, 180);
    page->addChild(slider);
    present(hall, page, "ボタン");
}

void showLabels(Node* hall)
{
    Ref<Layer> page = Layer::create();
    const FontDefinition looks[] = {
        {.font = "TT_NewCezanne-M", .size = 12},
        {.font = "TT_NewCezanne-B", .size = 16, .shadow = kStandardShadow},
        {.font = "TT_TelopMin-H", .size = 20, .colour = {255, 214, 80}, .stroke = KemoLabelTTF::kStrokeSize},
        {.font = "Formal436BT-Regular", .size = 24, .shadow = kStandardShadow},
    };
    float y = 370;
    // The text is the same in each look, so that font, size, shadow and stroke make the
    // difference. The labels stand at 370, 320, 270 and 220.
    for (const FontDefinition& look : looks) {
        Ref<KemoLabelTTF> label = KemoLabelTTF::create("夜まつりの勇者 Lv.99 ♪", look);
        label->shortenWidth(250);
        label->setPosition(160, y);
        page->addChild(label);
        y -= 50;
    }
    HonorInfo honor{.frameType = 3, .title = "夜まつりの大勇者"};
    const Ref<HonorLayer> plate = HonorLayer::create(honor);
    // The plate is placed by its left edge, so half of the remaining width centres it: a plate 200
    // wide would start at 60. After the loop y is 170, which puts it at 160.
    plate->setPosition((320 - plate->contentSize().width) / 2, y - 10);
    page->addChild(plate);
    present(hall, page, "文字");
}

// Another function of this name in BarExhibits.cpp does not clash, as both are in unnamed
// namespaces.
void showSelector(Node* hall)
{
    Ref<Layer> page = Layer::create();
    const Ref<SelectorList> list =
        UtilFunc::makeSelectorList({100, 200}, 5, {"1", "2", "3", "4", "5", "6", "7", "8"}, 2, nullptr);
    page->addChild(list);
    // Opened before the page is presented, and not closed again by a timer.
    list->show();
    present(hall, page, "えらぶ");
}

} // namespace

std::vector<Exhibit> elementExhibits()
{
    return {
        {"buttons", &showButtons},
        {"texts", &showLabels},
        {"selector", &showSelector},
    };
}
