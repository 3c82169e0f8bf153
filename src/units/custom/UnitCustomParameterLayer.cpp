#include "units/custom/UnitCustomParameterLayer.h"

#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/button/ShrinkingButton.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/TouchInterceptLayer.h"
#include "game/ui/layer/put.h"
#include "units/custom/CustomTexts.h"
#include "units/custom/UnitCustomParameterEditLayer.h"

using namespace engine;

bool UnitCustomParameterLayer::init()
{
    showContents();
    return UnitCustomBaseLayer::init();
}

void UnitCustomParameterLayer::showContents()
{
    showListView(
        kTypes.size(),
        {.columns = 2, .item = {155, 116}, .view = {320, 670}, .place = {0, -382}, .left = 3, .bottom = 503});
    showInit();
}

void UnitCustomParameterLayer::refresh(bool isNew)
{
    if (isNew) return showContents();
    for (const auto& editor : editors_)
        if (editor) editor->refresh();
}

void UnitCustomParameterLayer::requestedShowItem(gorvanApp::ui::CXVirtualListView*, size_t index, Node* node)
{
    node->removeAllChildren();
    const Ref<UnitCustomParameterEditLayer> editor = make<UnitCustomParameterEditLayer>(
        kTypes.at(index), delegate(), [this, index] { return listView()->showItem(index, true); });
    node->addChild(editor);
    editors_.at(index) = editor;
}

void UnitCustomParameterLayer::showInit()
{
    if (initPanel_) initPanel_->remove();
    Sprite* panel = put(this, "cpn_customunit_bg_reset.png", {160, 309}, Anchor::kCentre, kPanelZ);
    initPanel_ = panel;
    TouchInterceptLayer::cover(panel);

    const Ref<MenuItem> button = createShrinkingButton("cpn_customunit_initialization.png",
                                                       bind(this, [this] { delegate().didTapInit(); }),
                                                       "cpn_customunit_initialization_off.png");
    button->setEnabled(model().hasGrowthUnitParameter());
    button->setPosition(70, 29);
    panel->addChild(MenuSpriteButtonKemo::create({button}));

    put(panel,
        KemoLabelTTF::create(customText("init_button_warning"),
                             {.size = 11, .box = {170, 100}, .align = Align::Left}),
        {220, 30});
}
