#include "events/festival/FestivalBattleIDSearchLayer.h"

#include "engine/director/view.h"
#include "engine/ui/edit_box.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/Ny9Sprite.h"

using namespace engine;

namespace {

constexpr Point kMiddle = View::kCentre;
constexpr int kLongestCode = 16;
constexpr const char* kPlaceholder = "ここをタップして入力!!";

} // namespace

FestivalBattleIDSearchLayer::FestivalBattleIDSearchLayer(Callbacks callbacks)
    : callbacks_(std::move(callbacks))
{
    mAddSearchBox();
}

void FestivalBattleIDSearchLayer::mAddSearchBox()
{
    Sprite* box = put(this, "festival_box_0002.png", kMiddle + Point{0, 63});
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("festival_btn_0002.png",
                                     bind(this, &FestivalBattleIDSearchLayer::mCallbackSearchButton)),
        {kMiddle.x, 34});
    box->addChild(menu, 2);

    const Ref<EditBox> field = EditBox::create(
        {233, 29}, Ny9Sprite::createWithFile("friend_id_textarea0001.png", 33), "TT_NewCezanne-M", 14);
    field->setTextColour(kWhite);
    field->setPlaceholder(kPlaceholder);
    field->setMaxLength(kLongestCode);
    field->setKeyboard(Keyboard::Email, ReturnKey::Done);
    field_ = put(this, field, kMiddle + Point{0, 81}, Anchor::kCentre, 1);
}

void FestivalBattleIDSearchLayer::mCallbackSearchButton()
{
    removeChild(kResultTag);
    if (!field_->text().empty()) callbacks_.search(field_->text());
}

void FestivalBattleIDSearchLayer::mShowSearchResult(const FestivalInfo& festival)
{
    const auto box = make<FestivalReliefRequestBoxLayer>(festival, callbacks_.detail);
    box->setCornerPlaced(false);
    removeChild(kResultTag);
    put(this, box, {kMiddle.x, 173}, Anchor::kCentre, 3, kResultTag);
}
