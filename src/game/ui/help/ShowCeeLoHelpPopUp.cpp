#include "game/ui/help/ShowCeeLoHelpPopUp.h"

#include "engine/director/view.h"
#include "engine/sprite/sprite.h"
#include "framework/ui/GXListView.h"
#include "game/ui/help/HelpImageLayer.h"

using namespace engine;

void ShowCeeLoHelpPopUp(Node* parent, const Callback& closed)
{
    constexpr float kRoomForButton = 75;
    const Ref<Sprite> rules = Sprite::createOrEmpty("gasha_help_ceelo.png");
    const Size size = rules->contentSize();
    const Ref<GXListView> list = GXListView::create({(View::kDesign.width - size.width) / 2, size.height - 1},
                                                    {size.width, size.height - kRoomForButton});
    list->addItem(rules);
    list->buildListView();
    HelpImageLayer::create("help_bg_flame.png")->showHelp(parent, list, closed);
}
