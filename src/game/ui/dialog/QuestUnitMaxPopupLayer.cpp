#include "game/ui/dialog/QuestUnitMaxPopupLayer.h"

#include "engine/director/view.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

std::vector<QuestUnitMaxPopupLayer::Way> waysToMoreRoom(float top)
{
    constexpr float kDistance = 50;
    return {{"cmn_btn_boxfill_0002.png", {View::kCentre.x, top}, "ShopScene"},
            {"cmn_btn_boxfill_0003.png", {View::kCentre.x, top - kDistance}, "UnitCompScene"},
            {"cmn_btn_boxfill_0004.png", {View::kCentre.x, top - 2 * kDistance}, "UnitSellScene"}};
}

} // namespace

bool QuestUnitMaxPopupLayer::showIfOverfull(Node* screen)
{
    const HeaderData& player = HeaderData::getData();
    const int tooMany = player.getCardCount() - player.getCardCapacity();
    if (tooMany <= 0) return false;
    showOverfull(screen, tooMany);
    return true;
}

void QuestUnitMaxPopupLayer::showOverfull(Node* screen, int tooMany)
{
    constexpr const char* kOverfull =
        "ユニットが%d体オーバーしています。\nこのまま冒険へ進むことが出来ません。\n\n"
        "BOXを拡張するか、強化、売却を行ってください。";

    PersonalDatabase::getInstance()->resetFilter();
    show(screen, {.title = kTitle,
                  .text = fill(kOverfull, {tooMany}),
                  .top = 345,
                  .height = 223,
                  .ways = waysToMoreRoom(250)});
}

void QuestUnitMaxPopupLayer::showFullBox(Node* screen, const std::string& text, const Callback& closed,
                                         const std::string& title)
{
    PersonalDatabase::getInstance()->resetFilter();
    show(screen, {.title = title,
                  .text = text,
                  .top = 330,
                  .height = 200,
                  .ways = waysToMoreRoom(260),
                  .closed = closed});
}

void QuestUnitMaxPopupLayer::show(Node* screen, const Contents& contents)
{
    constexpr float kTextWidth = 280;
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    const Ref<QuestUnitMaxPopupLayer> content = make<QuestUnitMaxPopupLayer>();
    content->popup_ = popup.get();
    put(content, KemoLabelTTF::create(contents.text, {.box = {kTextWidth, 0}, .align = Align::Left}),
        {20, contents.top}, Anchor::kUpperLeft);
    content->createButton(contents.ways);

    popup->setTitle(contents.title);
    popup->setLayer(content, contents.height, {0, 0});
    popup->setCloseButtonCallback(contents.closed);
    popup->showPopup(screen);
}

void QuestUnitMaxPopupLayer::createButton(const std::vector<Way>& ways)
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    for (const Way& way : ways)
        put(menu,
            MenuItemSpriteButton::create(way.picture,
                                         bind(this, [this, screen = way.screen] { leaveFor(screen); })),
            way.place);
    addChild(menu);
}

void QuestUnitMaxPopupLayer::leaveFor(const char* screen)
{
    popup_->scaleClose();
    ScreenRegister::open(screen, ScreenChange::Push);
}
