#include "units/detail/PlayerPlate.h"

#include "engine/sprite/progress_bar.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/HonorLayer.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;
using namespace UnitLooks;

namespace {

void addBadge(Node* plate, const char* picture, float x, int32_t count)
{
    if (count <= 0) return;
    put(put(plate, picture, {x, 18}, Anchor::kLowerLeft),
        KemoLabelTTF::create(std::to_string(count), {.font = kNumberFont, .size = 12, .stroke = 1}),
        {11, 12});
}

void addBonus(Node* plate, const char* picture, float x, float bonus)
{
    put(plate, picture, {x, 17}, Anchor::kLowerLeft);
    const float percent = bonus * 100;
    if (percent > 0)
        put(plate, KemoLabelTTF::create(fill("%.1f%%↑", {percent}), "TT_NewCezanne-M", 9), {x + 42, 22},
            Anchor::kFoot);
}

void addFriendship(Node* plate, const Friendship& friendship)
{
    const int64_t ranks = int64_t{friendship.fromFellowRank} + friendship.toFellowRank;
    put(plate, number(std::to_string(ranks), 13), {269, 64}, Anchor::kFoot);
    put(plate, number(std::to_string(friendship.fromFellowRank), 10), {93, 42}, Anchor::kFoot);
    put(plate, number(std::to_string(friendship.toFellowRank), 10), {158, 42}, Anchor::kFoot);
    put(plate, ProgressBar::create("friendbonus_rankup_bar.png"), {226, 51})
        ->setPercent(friendship.rankUpPercent());

    addBadge(plate, "friendbonus_degree_gold.png", 13, friendship.goldBadgeCount);
    addBadge(plate, "friendbonus_degree_silver.png", 38, friendship.silverBadgeCount);
    addBonus(plate, "friendbonus_bonus_exp.png", 75, friendship.expBonus);
    addBonus(plate, "friendbonus_bonus_gold.png", 140, friendship.goldBonus);
    addBonus(plate, "friendbonus_bonus_status.png", 205, friendship.statusBonus);
}

} // namespace

Ref<Sprite> PlayerPlate::createFriend(const std::string& nickname, int32_t level, const UserCardInfo& leader)
{
    Ref<Sprite> plate = Sprite::createOrEmpty("friend_bg.png");
    put(plate, KemoLabelTTF::create(nickname, kBoldFont, 16), {86, 75}, Anchor::kLowerLeft)
        ->shortenWidth(140);
    put(plate, number(std::to_string(level), 16), {262, 75}, Anchor::kLowerLeft);
    if (leader.userCardId > 0) put(plate, UnitSpriteCreater::createLevelThumbnail(leader), kFriendCoin);
    return plate;
}

Ref<Sprite> PlayerPlate::createFriendship(const std::string& nickname, const UserCardInfo& leader,
                                          const Friendship& friendship, const char* friendIcon, bool isFriend,
                                          uint32_t coinFlags)
{
    const Ref<Sprite> plate = blendable(isFriend ? "friendbonus_bg.png" : "friendbonus_bg_guest.png");
    put(plate, KemoLabelTTF::create(nickname, kBoldFont, 14), {82, 89}, Anchor::kLowerLeft)
        ->shortenWidth(130);
    if (leader.cardId > 0)
        put(plate, UnitSpriteCreater::createLevelThumbnail(leader, coinFlags), kFriendshipCoin)
            ->setScale(0.9f);
    put(plate, blendable(friendIcon), {218, 85}, Anchor::kLowerLeft);
    put(plate, fill("heart_gauge_left_%02d.png", {friendship.fromFellowRank}), {111, 39}, Anchor::kLowerLeft);
    put(plate, fill("heart_gauge_right_%02d.png", {friendship.toFellowRank}), {122, 39}, Anchor::kLowerLeft);
    if (isFriend) addFriendship(plate, friendship);
    return plate;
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
