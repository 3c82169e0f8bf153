#include "home/friends/FriendSearchLayer.h"

#include "engine/director/view.h"
#include "framework/platform/SystemDispatchers.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/Ny9Sprite.h"
#include "home/friends/FriendRows.h"
#include "units/detail/PlayerPlate.h"

using namespace engine;

namespace {

constexpr size_t kCodeLength = 9;
constexpr const char* kNoCode = "数字9桁のIDを入力してください。";
constexpr float kMiddle = View::kCentre.x;

void addButton(MenuSpriteButtonKemo* menu, const char* picture, Point place, Point anchor,
               const Callback& tapped)
{
    put(menu, MenuItemSpriteButton::create(picture, tapped), place, anchor);
}

} // namespace

FriendSearchLayer::FriendSearchLayer(Listener& listener, std::string ownCode)
    : listener_(listener), ownCode_(std::move(ownCode))
{
    put(this, "friend_search_bg_02.png", {kMiddle, 101}, Anchor::kFoot);
    put(this, KemoLabelTTF::create(ownCode_, {.size = 16}), {kMiddle - 34, 301}, Anchor::kCentre, 1);
    showField();
    showButtons();
}

void FriendSearchLayer::showField()
{
    const Ref<EditBox> field = EditBox::create(
        {132, 34}, Ny9Sprite::createWithFile("incentive_txtarea_0002.png", 33), "TT_NewCezanne-M", 16);
    field->setTextColour(kBlack);
    field->setMaxLength(kCodeLength);
    field->setKeyboard(Keyboard::Number, ReturnKey::Done);
    field_ = put(this, field, {47, 178}, Anchor::kLowerLeft, 1);
}

void FriendSearchLayer::showButtons()
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    addButton(menu, "friend_idcopy_btn.png", {kMiddle + 90, 301}, Anchor::kCentre,
              bind(this, [this] { gorvanBase::setStringToClipboard(ownCode_); }));
    addButton(menu, "friend_search_btn.png", {116, 137}, Anchor::kLowerLeft,
              bind(this, &FriendSearchLayer::searchButtonCallback));
    addButton(menu, "friend_idpaste_btn_0003.png", {198, 184}, Anchor::kLowerLeft,
              bind(this, &FriendSearchLayer::pasteClipBoard));
    addChild(menu, 1);
}

void FriendSearchLayer::searchButtonCallback()
{
    const std::string& code = field_->text();
    if (code.size() != kCodeLength) return listener_.tell(kNoCode);
    listener_.requestFriendSearch(code);
}

void FriendSearchLayer::pasteClipBoard()
{
    const std::optional<std::string> text = gorvanBase::getStringFromClipboard();
    if (!text) return;
    if (text->size() != kCodeLength) return listener_.tell(kNoCode);
    field_->setText(*text);
}

void FriendSearchLayer::showSearchResult(const FriendSearchResultInfo& found)
{
    constexpr Colour kOrange{255, 127, 0};
    constexpr Point kPlace{8, View::kDesign.height - 102};

    const Ref<Sprite> plate = PlayerPlate::createFriend(found.nickname, found.level, found.card);
    FriendRows::addComment(plate, found.comment, 210);
    FriendRows::addText(plate, "最終プレイ：", 10, {82, 28});
    FriendRows::addText(plate, found.lastAccess, 10, {82, 13}, kOrange);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    addButton(menu, "friend_back_btn.png", {195, 25}, Anchor::kCentre,
              bind(this, &FriendSearchLayer::removeSearchResult));
    addButton(menu, "friend_application_btn.png", {265, 25}, Anchor::kCentre,
              bind(this, [this, id = found.userId] { listener_.requestFriendApplication(id); }));
    plate->addChild(menu);

    removeSearchResult();
    put(this, PlayerPlate::withHonor(plate, found.honor, PlayerPlate::kFriendOverlap), kPlace,
        Anchor::kUpperLeft, 3, kResultTag);
}
