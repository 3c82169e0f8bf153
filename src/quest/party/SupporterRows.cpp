/*
 * Builds the two kinds of row for a supporter, one with a menu and honour, the other with the
 * friendship bonus. Both start from a PlayerPlate with the same coin flags.
 */
#include "quest/party/SupporterRows.h"

#include "game/ui/layer/put.h"
#include "quest/map/QuestSupportersData.h"
#include "units/detail/PlayerPlate.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

namespace {

constexpr uint32_t kCoinFlags = UnitSpriteCreater::kBlendableParam | UnitSpriteCreater::kSpecialAttack;

} // namespace

Ref<Node> SupporterRows::mCreateRow(const SupporterInfo& supporter, const Ref<Node>& detailMenu)
{
    const Ref<Sprite> plate = PlayerPlate::createSupporter(supporter, {.coinFlags = kCoinFlags});
    // The icon needs both a friend and an event that hasn't ended; a favourite who isn't friendly
    // gets none here.
    if (supporter.friendly && !QuestSupportersData::sharedData().isEventEnd())
        put(plate, supporter.favorite ? "qst_icon_sadamept_bestfriend.png" : "qst_icon_sadamept.png",
            {297, 52}, Anchor::kLowerRight);
    plate->addChild(detailMenu);
    return PlayerPlate::withHonor(plate, supporter.honor, PlayerPlate::kSupporterOverlap);
}

Ref<Node> SupporterRows::mCreateRowSupporterBonus(const SupporterInfo& supporter)
{
    constexpr float kOverhang = 15;
    const Ref<Sprite> plate =
        PlayerPlate::createFriendship(supporter.nickname, supporter.card, supporter,
                                      PlayerPlate::friendIconOf(supporter.friendly, supporter.favorite),
                                      supporter.friendly || supporter.favorite, kCoinFlags);
    const Ref<Node> row = Sprite::create();
    put(row, plate, {}, Anchor::kLowerLeft);
    // The row claims 15 less than the plate's height, so a plate 80 high counts as 65 and its top
    // sticks out beyond the row.
    row->setContentSize({plate->contentSize().width, plate->contentSize().height - kOverhang});
    return row;
}
