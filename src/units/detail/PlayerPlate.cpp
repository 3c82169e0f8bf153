#include "units/detail/PlayerPlate.h"

#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/HonorLayer.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;
using namespace UnitLooks;

Ref<Sprite> PlayerPlate::createFriend(const std::string& nickname, int32_t level, const UserCardInfo& leader,
                                      const Callback& tapped)
{
    constexpr Point kCoinPlace{8, 29};
    Ref<Sprite> plate = Sprite::createOrEmpty("friend_bg.png");
    put(plate, KemoLabelTTF::create(nickname, kBoldFont, 16), {86, 75}, Anchor::kLowerLeft)
        ->shortenWidth(140);
    put(plate, number(std::to_string(level), 16), {262, 75}, Anchor::kLowerLeft);
    if (leader.userCardId <= 0) return plate;

    const Ref<Sprite> coin = UnitSpriteCreater::createLevelThumbnail(leader);
    if (tapped) {
        Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
        put(menu, MenuItemSpriteButton::create(coin, tapped), kCoinPlace, Anchor::kLowerLeft);
        plate->addChild(menu);
    } else {
        put(plate, coin, kCoinPlace, Anchor::kLowerLeft);
    }
    return plate;
}

Ref<Sprite> PlayerPlate::createSupporter(const SupporterInfo& supporter)
{
    return createSupporter(supporter, {});
}

Ref<Sprite> PlayerPlate::createSupporter(const SupporterInfo& supporter, const SupporterLooks& looks)
{
    Ref<Sprite> plate = blendable(fill("quest_friend_bg_%s.png", {supporter.card.mainElement}));
    if (!plate->texture()) plate = blendable("quest_friend_bg_red.png");
    put(plate, KemoLabelTTF::create(supporter.nickname, kBoldFont, 14), {82, 36}, Anchor::kLowerLeft)
        ->shortenWidth(120);
    put(plate, number(std::to_string(supporter.level), 14), {231, 32}, Anchor::kLowerLeft);
    put(plate, number(fill("%d pt", {supporter.addPoint}), 12), {looks.pointsX, 12}, Anchor::kLowerLeft);
    put(plate, blendable(friendIconOf(supporter.friendly, supporter.favorite)), looks.iconPlace,
        Anchor::kLowerLeft);
    put(plate,
        UnitSpriteCreater::createLevelThumbnail(supporter.card,
                                                UnitSpriteCreater::kBlendableParam | looks.coinFlags),
        {34, 51});
    return plate;
}

const char* PlayerPlate::friendIconOf(bool isFriend, bool isFavorite)
{
    if (isFavorite) return "quest_friend_icon_bestfriend.png";
    return isFriend ? "quest_friend_icon_0001.png" : "quest_friend_icon_0002.png";
}

Ref<Sprite> PlayerPlate::withHonor(const Ref<Sprite>& plate, const HonorInfo& honor, float overlap)
{
    Ref<Sprite> row = Sprite::create();
    const float below =
        put(row, HonorLayer::create(honor), {}, Anchor::kLowerLeft)->contentSize().height - overlap;
    put(row, plate, {0, below}, Anchor::kLowerLeft);
    row->setContentSize({plate->contentSize().width, plate->contentSize().height + below});
    return row;
}
