/*
 * Fills the top of a ranking event by writing to nodes found by their tags. A node that the layout
 * lacks is passed over, so the setters can be called whatever the layout holds. A soul poker
 * changes the main picture and the buttons.
 */
#include "events/ranking/RankingEventLytBuildLayer.h"

#include "framework/animation/GXSSPlayerKemo.h"

using namespace engine;

void RankingEventLytBuildLayer::write(int tag, const std::string& text)
{
    if (KemoLabelTTF* label = getLabelByTag(tag)) label->setText(text);
}

// The text has to be written first, since the label is then narrowed to 80 for what it holds.
void RankingEventLytBuildLayer::setRankPoint(const std::string& text)
{
    constexpr float kWidth = 80;
    write(kRankPointTag, text);
    if (KemoLabelTTF* label = getLabelByTag(kRankPointTag)) label->shortenWidth(kWidth);
}

void RankingEventLytBuildLayer::showCalculation()
{
    constexpr const char* kCounting = "ranking_event_text_area_rank_no.png";
    showInsteadOfRank(kGroupRankTag, kGroupAreaTag, kCounting);
    showInsteadOfRank(kWholeRankTag, kWholeAreaTag, kCounting);
}

// Empties the number and lets the area's picture speak in its place. setGroupRank and setWholeRank
// write the number alone and leave that picture as it is.
void RankingEventLytBuildLayer::showInsteadOfRank(int rankTag, int areaTag, const std::string& picture)
{
    write(rankTag, "");
    if (Sprite* area = getSpriteByTag(areaTag)) area->setTexture(picture);
}

void RankingEventLytBuildLayer::setupMainImage(bool soulPoker)
{
    Sprite* image = getSpriteByTag(kMainImageTag);
    if (image && soulPoker) image->setTexture("ranking_event_toppage_soulpoker.png");
}

void RankingEventLytBuildLayer::playButton(int buttonTag, int motionTag, const std::string& motion)
{
    if (auto* player = as<GXSSPlayerKemo>(getNodeByTag(motionTag))) player->setAnimation(motion, 0);
    if (Node* button = getNodeByTag(buttonTag)) button->setOpacity(0);
}

void RankingEventLytBuildLayer::showRankingButton(bool soulPoker)
{
    constexpr float kPlaceAlone = 18;
    playButton(kRankingButton, kRankingMotionTag,
               soulPoker ? "soulpoker_ranking_button_anime.ssd" : "ranking_event_button_anime.ssd");
    // A soul poker keeps the layout's places, as its second button needs the room below. Otherwise
    // the button and its motion move together to y 18, so that taps still land where the motion is
    // seen.
    if (soulPoker) return;
    // The two tags come from different enums, and a braced list needs a single type, hence the
    // int.
    for (const int tag : {int{kRankingButton}, int{kRankingMotionTag}})
        if (Node* node = getNodeByTag(tag)) node->setPosition(node->position().x, kPlaceAlone);
}

// Has three outcomes. A soul poker with nothing to receive gets the moving button; one with a
// reward waiting shows the plain button, which can't be pressed; any other event shows neither.
void RankingEventLytBuildLayer::setupSoulPokerButton(bool soulPoker, bool rewardReceivable)
{
    if (soulPoker && !rewardReceivable)
        return playButton(kSoulPokerButton, kSoulPokerMotionTag, "soulpoker_event_button_anime.ssd");
    if (Node* motion = getNodeByTag(kSoulPokerMotionTag)) motion->setVisible(false);
    auto* button = as<MenuItem>(getNodeByTag(kSoulPokerButton));
    if (!button) return;
    button->setEnabled(false);
    button->setVisible(soulPoker);
}
