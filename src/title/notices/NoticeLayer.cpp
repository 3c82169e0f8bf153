#include "title/notices/NoticeLayer.h"

#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/net/XWHttpConnector.h"
#include "game/core/settings/GameData.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"

using namespace engine;

namespace {

constexpr Point kButtonPlace = {View::kCentre.x, 64};
constexpr float kLetters = 12, kSmallestLetters = 7;

} // namespace

Ref<NoticeLayer> NoticeLayer::create(const std::string& picture)
{
    Ref<NoticeLayer> layer = make<NoticeLayer>();
    Ref<Sprite> ground = Sprite::createOrEmpty(picture);
    ground->setPosition(View::kCentre);
    layer->addChild(ground, 0, kPictureTag);
    Ref<GXSSPlayerKemo> loading = GXSSPlayerKemo::create("start_load_anime_anime_1.ssd", 0);
    loading->setPosition(kButtonPlace);
    layer->addChild(loading, 3, kLoadingTag);
    return layer;
}

KemoLabelTTF* NoticeLayer::addText(FontDefinition looks, float y)
{
    looks.font = "TT_NewCezanne-B";
    looks.size = kLetters;
    looks.shadow = {.offset = {2, -2}, .opacity = 1, .blur = 0};
    Ref<KemoLabelTTF> text = KemoLabelTTF::create("", looks);
    text->setAnchor(0.5f, 1);
    text->setPosition(View::kCentre.x, y);
    addChild(text, 1);
    return text;
}

void NoticeLayer::write(KemoLabelTTF* label, const std::string& text)
{
    const Size box = label->box();
    label->setText(text);
    label->setBox({box.width, 0}); // as high as the text
    float letters = kLetters;
    label->setFontSize(letters);
    while (label->contentSize().height > box.height && letters > kSmallestLetters)
        label->setFontSize(--letters);
    label->setBox(box);
}

void NoticeLayer::addButton(const std::string& picture, const Callback& tapped)
{
    Ref<MenuItem> button = MenuItem::create(picture);
    button->onTap(tapped);
    button->setPosition(kButtonPlace);
    addChild(MenuSpriteButtonKemo::create({button}), 2, kButtonTag);
}

void NoticeLayer::showMenu()
{
    setWaiting(false);
}

void NoticeLayer::hideMenu()
{
    setWaiting(true);
}

void NoticeLayer::setWaiting(bool waits)
{
    if (auto* menu = child<MenuSpriteButtonKemo>(kButtonTag)) {
        menu->setEnabled(!waits);
        menu->setVisible(!waits);
    }
    auto* loading = child<GXSSPlayerKemo>(kLoadingTag);
    if (waits) loading->setFrameNo(0);
    loading->setVisible(waits);
}

void NoticeLayer::fetch(const char* path, std::function<void(JSON::Value)> read)
{
    // Not through the screen's requests: those would lead here again when this host is away, too.
    const std::shared_ptr<XWHttpConnector> connector = XWHttpConnector::create(GameData::toNoticeUrl(path));
    const Weak<NoticeLayer> layer = this;
    connector->setAsyncCallback([layer, read](XWHttpResponse& response) {
        constexpr int kOk = 200;
        const auto json = response.statusCode == kOk ? JSON::parse(response.body) : std::nullopt;
        if (layer) read(json ? json->getRoot() : JSON::Value());
    });
    connector->setAsyncErrorCallback([layer, read](const XWHttpError&) {
        if (layer) read({});
    });
    connector->connect();
}
