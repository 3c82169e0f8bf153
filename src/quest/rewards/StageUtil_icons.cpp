/*
 * Makes the small icons that stand for rewards. The content type, a string, decides everything:
 * units get a coin, numbered items and currencies get a picture found in the tables, and other
 * types get nothing. createRewardIconSprite() hangs the icon on a holder without a size and
 * reports the icon's size separately, which showRewardIcon() needs to centre the icon and its
 * amount as a pair.
 */
#include "quest/rewards/StageUtil.h"

#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr float kUnitScale = 0.75f;
constexpr float kItemScale = 0.89f;
constexpr float kCurrencyScale = 0.3f;

struct Icon {
    std::string_view contentType;
    const char* picture;
};
/// One picture for each id.
constexpr Icon kItems[] = {{"LimitBreaker", "item_limitbreak_%02d.png"},
                           {"AntiAreaSkillGrowItem", "item_break_%02d.png"}};
constexpr Icon kCurrencies[] = {{"GiftItem::FreeDiamond", "qst_dropitem_daiya.png"},
                                {"GiftItem::Ring", "qst_dropitem_ring.png"},
                                {"GiftItem::RingPlatinum", "qst_dropitem_ring_platinum.png"},
                                {"GiftItem::Money", "qst_dropitem_money.png"}};

const char* pictureOf(std::span<const Icon> icons, std::string_view contentType)
{
    // Null for an unknown type lets callers try one table after the other in a chain of
    // conditions.
    const auto found = std::ranges::find(icons, contentType, &Icon::contentType);
    return found != icons.end() ? found->picture : nullptr;
}

} // namespace

Ref<Sprite> StageUtil::createUnitCoin(int32_t number, int32_t rarity, const std::string& mainElement)
{
    // The coin is drawn from a made-up unit that has only these three fields filled in.
    UserCardInfo unit;
    unit.number = number;
    unit.rarity = rarity;
    unit.mainElement = mainElement;
    return UnitSpriteCreater(unit).getThumbnail();
}

const char* StageUtil::currencyPicture(std::string_view contentType)
{
    return pictureOf(kCurrencies, contentType);
}

Ref<Sprite> StageUtil::createRewardIconSprite(const ItemBase& item, Size* size)
{
    Ref<Sprite> holder = Sprite::create();
    // `scale` is how large the icon is drawn, `toldScale` how large it is said to be. Items are
    // drawn at 0.89 but reported at their full size. For a type without an icon `size` keeps the
    // value that the caller gave it.
    const auto hold = [&](const Ref<Sprite>& icon, float scale, float toldScale) {
        put(holder, icon, {})->setScale(scale);
        if (size) *size = icon->contentSize() * toldScale;
    };
    if (item.contentType == "Card") {
        hold(createUnitCoin(item.number, item.rarity, item.mainElement), kUnitScale, kUnitScale);
    } else if (const char* numbered = pictureOf(kItems, item.contentType)) {
        // Item ids count from 1, so a LimitBreaker with id 3 gives item_limitbreak_03.png. An id
        // of 0 or less gets the picture for an unknown item.
        const std::string picture =
            item.contentId > 0 ? fill(numbered, {item.contentId}) : "unit_limitbreak_unknown.jpg";
        hold(ColorBlendSpriteKemo::create(picture), kItemScale, 1);
    } else if (const char* currency = currencyPicture(item.contentType)) {
        hold(Sprite::createOrEmpty(currency), kCurrencyScale, kCurrencyScale);
    }
    return holder;
}

void StageUtil::showRewardIcon(Node* parent, const DungeonData::QuestMissionRewardInfo& mission, Size size,
                               float y, int iconZ, int labelZ)
{
    if (mission.contents.empty()) return;
    const auto& reward = mission.contents.front();
    Size iconSize;
    const Ref<Sprite> icon = createRewardIconSprite(reward, &iconSize);
    // A single piece shows no amount, and its icon then stands in the middle.
    const bool showsAmount = reward.quantity >= 2;
    // With a `size` 60 wide and an icon of 20, the icon is centred at -20 and covers -30 to -10.
    // The amount is centred at 10, the middle of the remaining -10 to 30.
    put(parent, icon, {showsAmount ? -(size.width - iconSize.width) / 2 : 0, y}, Anchor::kCentre, iconZ);
    if (showsAmount)
        put(parent, KemoLabelTTF::create(fill("Ｘ %i", {reward.quantity}), {.size = 12}),
            {iconSize.width / 2, y}, Anchor::kCentre, labelZ);
}
