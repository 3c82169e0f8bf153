#include "game/ui/help/HelpList.h"

#include "engine/sprite/sprite.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/list/UtilFunc_lists.h"

using namespace engine;

Ref<HelpList> HelpList::create(const std::vector<std::string>& titles, std::function<void(size_t)> chosen)
{
    Ref<HelpList> help = make<HelpList>(std::move(chosen));
    Ref<GXListView> list = GXListView::create({0, 415}, {320, 365});
    list->setMargin(15, 27, 55, 0);
    list->setItemIntervalV(3);
    for (const std::string& title : titles) {
        const Ref<Node> row = makeRow(title);
        row->setTag(static_cast<int>(list->getItemCount()));
        list->addItem(row);
    }
    list->registerEventHandler(&help->rows_);
    list->buildListView();

    GXScrollView* view = list->getScrollView();
    UtilFunc::setScrollViewConfiguration(view);
    view->addChild(UtilFunc::makeGXScrollBar(view));
    help->addChild(list);
    return help;
}

Ref<Node> HelpList::makeRow(const std::string& title)
{
    constexpr FontDefinition kTitle{
        .font = "TT_TelopMin-B",
        .size = 20,
        .shadow = FontDefinition::Shadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 2}};
    constexpr float kRoomForArrow = 60; // and as much on the left
    Ref<Sprite> row = Sprite::createOrEmpty("cmn_btn_bg.png");
    row->setAnchor(0, 0);
    Ref<KemoLabelTTF> label = KemoLabelTTF::create(title, kTitle);
    label->shortenWidth(row->contentSize().width - kRoomForArrow);
    label->setPosition(132, 32);
    row->addChild(label);
    return row;
}
