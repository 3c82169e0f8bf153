#include "title/notices/UpgradeScene.h"

#include "engine/director/view.h"
#include "game/core/platform/UpdateContext.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "game/ui/sprite/Ny9Sprite.h"

using namespace engine;

static const RegisteredScreen<UpgradeScene> registered("UpgradeScene");

void UpgradeScene::initScene()
{
    addChild(BackgroundLayer::create(BG_IMAGE::kDefault), 0, 1);

    Ref<NineSlice> popup = Ny9Sprite::createWithFile("cmn_popup_bg_scale9.png", 48);
    popup->setContentSize({200, 180});
    popup->setPosition(View::kCentre);
    addChild(popup, 1, 2);

    Ref<KemoLabelTTF> title = KemoLabelTTF::create("バージョンアップのお願い", "TT_NewCezanne-B", 12);
    title->setPosition(100, 150);
    popup->addChild(title);

    constexpr FontDefinition kText{.size = 12, .box = {180, 180}, .vertical = VerticalAlign::Top};
    Ref<KemoLabelTTF> text = KemoLabelTTF::create(
        "このアプリは最新のバージョンではありません。お手数ですがアップデートをお願いいたします。", kText);
    text->setAnchor(0.5f, 1);
    text->setPosition(100, 135);
    popup->addChild(text);

    Ref<MenuItemSpriteButton> yes =
        MenuItemSpriteButton::create("cmn_btn_yes.png", &UpgradeScene::callBackYes);
    yes->setPosition(100, 30);
    popup->addChild(MenuSpriteButtonKemo::create({yes}));
}

void UpgradeScene::callBackYes()
{
    UpdateContext::startUpdate();
}
