#include "game/ui/dialog/PopupFrame.h"

#include "engine/director/view.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr FontDefinition kTitle{.font = "TT_NewCezanne-B", .size = 16};
constexpr float kTitleWidth = 176;
constexpr float kMiddlePieceHeight = 0.5f;

std::string upperEndOf(const PopupFrame::Looks& looks)
{
    if (!looks.titleImage.empty()) return looks.titleImage;
    return looks.title.empty() ? "cmn_frame_up.png" : "cmn_frame_title.png";
}

} // namespace

PopupFrame::PopupFrame(const Looks& looks) : foot_(looks.top - looks.height)
{
    const float x = View::kCentre.x;
    put(this, "cmn_frame_middle.png", {x, looks.top}, Anchor::kTop)
        ->setScaleY(looks.height / kMiddlePieceHeight);
    put(this, "cmn_frame_under.png", {x, foot_}, Anchor::kTop);
    put(this, upperEndOf(looks), {x, looks.top}, Anchor::kFoot);
    put(this, KemoLabelTTF::create(looks.title, kTitle), {x, looks.top + 18})->shortenWidth(kTitleWidth);
}

Ref<MenuSpriteButtonKemo> PopupFrame::createCloseMenu(const Callback& tapped,
                                                      const std::string& picture) const
{
    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(picture, tapped);
    button->setIsRapid(true);
    button->setPosition(View::kCentre.x, foot_ - 25);
    return MenuSpriteButtonKemo::create({button});
}
