#include "game/ui/help/HelpDetailPopup.h"

#include "engine/director/view.h"
#include "engine/text/fonts.h"
#include "framework/ui/GXListView.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/list/UtilFunc_lists.h"

#include <cmath>

using namespace engine;

void HelpDetailLayer::mShowContent(const std::string& body)
{
    constexpr float kTextWidth = 274;
    constexpr FontDefinition kText{
        .size = 12, .box = {kTextWidth, 0}, .align = Align::Left, .vertical = VerticalAlign::Top};
    constexpr float kLongText = 700;
    constexpr float kMargin = 10;

    if (bodyHeight_ > 0) return;
    Ref<KemoLabelTTF> text = KemoLabelTTF::create(body, kText);
    text->fitBox(text->contentSize().height > kLongText ? 100 : 30);
    text->setAnchor(0, 0);
    bodyHeight_ = text->contentSize().height;

    const float frame = std::min(bodyHeight_, HelpDetailPopup::kGreatestHeight);
    const bool scrolls = bodyHeight_ > frame;
    // What scrolls ends at the foot of a line.
    const float line = std::max(1.0f, Fonts::lineHeight(kText.font, kText.size));
    const float seen = scrolls ? frame - std::fmod(frame - kMargin, line) : frame;
    Ref<GXListView> list = GXListView::create({20, View::kCentre.y + frame / 2}, {290, seen});
    list->setMargin(kMargin, 0, kMargin, 0);
    list->addItem(text);
    list->setWillMove(scrolls);
    list->buildListView();
    addChild(list);
    if (!scrolls) return;
    Ref<GXScrollBar> bar = UtilFunc::makeGXScrollBar(list->getScrollView());
    bar->setPointX(kTextWidth + 9); // between the text and the popup's edge
    list->getScrollView()->addChild(bar);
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
