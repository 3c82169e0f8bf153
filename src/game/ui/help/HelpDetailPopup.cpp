#include "game/ui/help/HelpDetailPopup.h"

#include "engine/director/view.h"
#include "framework/ui/GXListView.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/label/KemoLabelTTF.h"

using namespace engine;

void HelpDetailLayer::mShowContent(const std::string& body)
{
    constexpr FontDefinition kText{.size = 12,
                                   .box = {View::kDesign.width - 35, 0},
                                   .align = Align::Left,
                                   .vertical = VerticalAlign::Top};
    constexpr float kLongText = 700;

    if (bodyHeight_ > 0) return;
    Ref<KemoLabelTTF> text = KemoLabelTTF::create(body, kText);
    text->fitBox(text->contentSize().height > kLongText ? 100 : 30);
    text->setAnchor(0, 0);
    bodyHeight_ = text->contentSize().height;

    const float seen = std::min(bodyHeight_, HelpDetailPopup::kGreatestHeight);
    Ref<GXListView> list = GXListView::create({20, View::kCentre.y + seen / 2}, {290, seen});
    list->setMargin(10, 0, 10, 0);
    list->addItem(text);
    list->setWillMove(bodyHeight_ > seen);
    list->buildListView();
    addChild(list);
}

Ref<CommonPopupLayer> HelpDetailPopup::mShowContents(Node* parent, const std::string& title,
                                                     const std::string& body, const Callback& closed)
{
    Ref<HelpDetailLayer> content = HelpDetailLayer::create();
    content->mShowContent(body);
    Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle(title);
    popup->setLayer(content, std::min(content->getBodyHeight(), kGreatestHeight), {});
    popup->setCloseButtonCallback(closed);
    popup->showPopup(parent);
    return popup;
}
