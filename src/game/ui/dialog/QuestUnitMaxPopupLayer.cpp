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

constexpr const char* kTitle = "ユニットBOXが一杯です";
constexpr const char* kOverfull =
    "ユニットが%d体オーバーしています。\nこのまま冒険へ進むことが出来ません。\n\n"
    "BOXを拡張するか、強化、売却を行ってください。";
constexpr float kHeight = 223;

struct Way {
    const char* picture;
    float y; ///< from the middle of the screen
    const char* screen;
};
constexpr Way kWays[] = {
    {"cmn_btn_boxfill_0002.png", 10, "ShopScene"},
    {"cmn_btn_boxfill_0003.png", -40, "UnitCompScene"},
    {"cmn_btn_boxfill_0004.png", -90, "UnitSellScene"},
};

} // namespace

bool QuestUnitMaxPopupLayer::showIfOverfull(Node* screen)
{
    const HeaderData& player = HeaderData::getData();
    const int tooMany = player.getCardCount() - player.getCardCapacity();
    if (tooMany > 0) show(screen, fill(kOverfull, {tooMany}));
    return tooMany > 0;
}

void QuestUnitMaxPopupLayer::show(Node* screen, const std::string& text)
{
    Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    Ref<QuestUnitMaxPopupLayer> content = make<QuestUnitMaxPopupLayer>();
    content->popup_ = popup.get();
    content->createDescription(text);
    content->createButton();
    PersonalDatabase::getInstance()->resetFilter();

    popup->setTitle(kTitle);
    popup->setLayer(content, kHeight, {0, 0});
    popup->showPopup(screen);
}

void QuestUnitMaxPopupLayer::createDescription(const std::string& text)
{
    put(this, KemoLabelTTF::create(text, {.align = Align::Left}), {20, 345}, Anchor::kUpperLeft);
}

void QuestUnitMaxPopupLayer::createButton()
{
    Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    for (const Way& way : kWays) {
        const Callback tapped = bind(this, [this, &way] { leaveFor(way.screen); });
        put(menu, MenuItemSpriteButton::create(way.picture, tapped), View::kCentre + Point{0, way.y});
    }
    addChild(menu);
}

void QuestUnitMaxPopupLayer::leaveFor(const char* screen)
{
    popup_->scaleClose();
    ScreenRegister::open(screen, ScreenChange::Push);
}
