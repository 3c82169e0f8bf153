#include "title/notices/TermsPopup.h"

#include "engine/director/view.h"
#include "game/ui/button/GreyingButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "game/ui/layer/put.h"

using namespace engine;

TermsPopup::TermsPopup(float y) : y_(y)
{
    constexpr Size kFrame{300, 200};
    addChild(BackgroundLayer::create(BG_IMAGE::kMyPage));
    const auto addPiece = [this](const char* picture, float height, Point anchor) {
        Node* piece = put(this, picture, View::kCentre + Point{0, height}, anchor);
        piece->setScaleX(kFrame.width / std::max(piece->contentSize().width, 1.0f));
        return piece;
    };
    Node* middle = addPiece("cmn_popup_bg_middle.png", 0, Anchor::kCentre);
    middle->setScaleY(kFrame.height / std::max(middle->contentSize().height, 0.5f));
    addPiece("cmn_popup_bg_up.png", kFrame.height / 2, Anchor::kFoot);
    addPiece("cmn_popup_bg_under.png", -kFrame.height / 2, Anchor::kTop);
}

void TermsPopup::addText(const std::string& text)
{
    add(text, Align::Left, kWhite);
}

void TermsPopup::addCentredText(const std::string& text, Colour colour)
{
    add(text, Align::Centre, colour);
}

void TermsPopup::add(const std::string& text, Align align, Colour colour)
{
    constexpr float kTextWidth = 216;
    const Ref<KemoLabelTTF> label =
        KemoLabelTTF::create(text, {.size = 12, .box = {kTextWidth, 0}, .align = align, .colour = colour});
    put(this, label, {View::kCentre.x, y_}, Anchor::kFoot, 1);
    y_ -= label->contentSize().height;
}

void TermsPopup::addButton(const std::string& picture, const Callback& tapped)
{
    const Ref<MenuItem> button = createGreyingButton(picture, tapped);
    button->setPosition(View::kCentre.x, y_);
    addChild(MenuSpriteButtonKemo::create({button}), 1);
    y_ -= button->contentSize().height;
}
