#include "quest/stages/GlimrockAdventureClearLayer.h"

#include "engine/action/actions.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/button/GreyingButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/Ny9Sprite.h"

using namespace engine;

namespace {

constexpr float kWidth = 272, kMiddle = kWidth / 2;
constexpr float kLineHeight = 35;
constexpr float kAroundPictureAndLines = 93;

} // namespace

void GlimrockAdventureClearLayer::show(Node* screen, int z)
{
    takeInput(screen);
    screen->addChild(this, z);
    addChild(ColorLayer::create(kBlack, 128));
    Layer* content = put(this, Layer::create(), {});

    const Ref<Sprite> picture = Sprite::createOrEmpty(fill("qst%02d_all_clear.png", {partIndex_ + 1}));
    const float height = picture->contentSize().height + kLineHeight * static_cast<float>(lines_.size()) +
                         kAroundPictureAndLines;
    Node* frame =
        put(content, Ny9Sprite::createWithFile("cmn_popup_bg_scale9.png", 48), {160, 372}, Anchor::kTop);
    frame->setContentSize({kWidth, height});
    put(frame, picture, {kMiddle, height - 10}, Anchor::kTop);
    addOkButton(frame, addLines(frame, picture->bounds().y - 5));

    content->setScale(0.1f);
    content->run(scaleTo(0.15f, 1));
    SoundManager::getAudio()->playJIN(SOUND_JIN::kStageClearGet);
}

float GlimrockAdventureClearLayer::addLines(Node* frame, float top)
{
    const float height = kLineHeight * static_cast<float>(lines_.size());
    const Sprite* upperEnd = put(frame, "cmn_txtarea_0001.png", {kMiddle, top}, Anchor::kFoot);
    put(frame, "cmn_txtarea_0002.png", {kMiddle, top}, Anchor::kTop)->setScaleY(height);
    put(frame, "cmn_txtarea_0003.png", {kMiddle, top - height}, Anchor::kTop);

    float y = top - upperEnd->contentSize().height - 14;
    for (const std::string& line : lines_) {
        if (&line != &lines_.front()) put(frame, "cmn_popup_line_gold.png", {kMiddle, y + 14}, Anchor::kFoot);
        put(frame, KemoLabelTTF::create(line, {.size = 14}), {kMiddle, y});
        y -= kLineHeight;
    }
    return y;
}

void GlimrockAdventureClearLayer::addOkButton(Node* frame, float top)
{
    const Ref<MenuItem> ok =
        createGreyingButton("cmn_btn_ok.png", bind(this, &GlimrockAdventureClearLayer::didTapOk));
    ok->setAnchor(Anchor::kTop);
    ok->setPosition(kMiddle, top);
    put(frame, MenuSpriteButtonKemo::create({ok}), {});
}

bool GlimrockAdventureClearLayer::backKey()
{
    didTapOk();
    return true;
}

void GlimrockAdventureClearLayer::didTapOk()
{
    giveTouchesBack();
    giveBackKeyBack();
    confirmed_(this);
    remove();
}
