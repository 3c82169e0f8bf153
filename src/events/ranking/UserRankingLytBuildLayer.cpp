/*
 * Fills a loaded layout with the player's card, names, points and ranks, all in the constructor.
 * Nodes are found by their tags through write and show, which pass over a tag without a node, so
 * the layout may lack some of them.
 */
#include "events/ranking/UserRankingLytBuildLayer.h"

#include "events/ranking/RankingTexts.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

UserRankingLytBuildLayer::UserRankingLytBuildLayer(const UserRankingInfo& player)
{
    // Has to come first: the tags below are looked up in what it loads.
    initialize("UserRankingScene.ccbi");
    setLeaderCardSprite(player.leaderCard);
    write(kNicknameTag, player.nickname);
    write(kGroupNameTag, rankingGroupName(player.groupName));
    write(kPointTag, UtilFunc::getPointString(player.point));
    show(kCalculationTag, !player.rankPublished);
    if (player.rankPublished) {
        showRank(kGroupRankTag, kGroupUnitTag, kOutOfGroupRankTag, player.groupRank);
        showRank(kWholeRankTag, kWholeUnitTag, kOutOfWholeRankTag, player.wholeRank);
    } else {
        showCalculation();
    }
}

void UserRankingLytBuildLayer::write(int tag, const std::string& text)
{
    if (KemoLabelTTF* label = getLabelByTag(tag)) label->setText(text);
}

void UserRankingLytBuildLayer::show(int tag, bool visible)
{
    if (Node* node = getNodeByTag(tag)) node->setVisible(visible);
}

void UserRankingLytBuildLayer::showRank(int rankTag, int unitTag, int outOfRankTag, int32_t rank)
{
    // Rank 12 shows "12" and its unit; rank 0 empties the number, hides the unit and shows the
    // out-of-rank node instead.
    const bool isRanked = rank > 0;
    write(rankTag, isRanked ? std::to_string(rank) : "");
    show(unitTag, isRanked);
    show(outOfRankTag, !isRanked);
}

void UserRankingLytBuildLayer::showCalculation()
{
    // A dash stands for each rank still being counted, and the out-of-rank nodes are hidden so
    // they don't show beside it.
    for (const int tag : {int{kGroupRankTag}, int{kWholeRankTag}})
        write(tag, "-");
    for (const int tag : {int{kOutOfGroupRankTag}, int{kOutOfWholeRankTag}})
        show(tag, false);
}

void UserRankingLytBuildLayer::setLeaderCardSprite(const UserCardInfo& leader)
{
    // With card id 0 the place isn't even cleared, so it keeps what the layout has there.
    Sprite* place = leader.cardId == 0 ? nullptr : clearPlace(kLeaderTag);
    if (!place) return;
    const Size size = place->contentSize();
    fitWidth(put(place, UnitSpriteCreater::createLevelThumbnail(leader, UnitSpriteCreater::kElement),
                 {size.width / 2, size.height}, Anchor::kTop),
             size.width);
}
