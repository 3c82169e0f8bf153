/*
 * Lays out the recommended rewards of today's point event as cards on a horizontal pager. `init`
 * filters the rewards, deals them out to pages and counts these in `pages_`, which `turn` later
 * needs to go round in a circle. Looping and arrows come together, only when there is more than
 * one page.
 */
#include "events/rewards/FeaturedRewards.h"

#include "engine/director/view.h"
#include "events/rewards/RewardPictures.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/ShrinkingButton.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/detail/UnitInfoLayer.h"

using namespace engine;
using namespace gorvanApp::ui;

namespace {

constexpr size_t kOnAPage = 2;
constexpr float kCardsY = 180, kCardStep = 150;

Ref<Node> createCard(const tRewardInfo& reward)
{
    constexpr FontDefinition kPrice{.size = 11};
    const bool isPlain = PointEventData::today().event.userPointNumberOnly;
    Ref<Sprite> card = Sprite::createOrEmpty("cpn_rewardlist_bg_recommend_top.png");
    put(card, CreateGiftImage(reward, 47), {75, 60});
    // Without a detail button there's no need for a menu on the card.
    if (const auto detail = UnitInfoLayer::createDetailButton(reward.cardInfo)) {
        const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
        put(menu, detail, {105, 35});
        card->addChild(menu);
    }
    put(card,
        KemoLabelTTF::create(fill("必要SP:%s", {UtilFunc::getPointString(reward.point, isPlain)}), kPrice),
        {75, 15});
    put(card, "cpn_tag_recommend.png", {0, 95}, Anchor::kUpperLeft);
    return card;
}

} // namespace

bool FeaturedRewards::init()
{
    // Pointers into today's rewards, used only while the cards are made; reading a new answer
    // would leave them dangling.
    std::vector<const tRewardInfo*> rewards;
    for (const tRewardInfo& reward : PointEventData::today().rewards)
        if (reward.pickUpContent && (!type_ || reward.rewardType == *type_)) rewards.push_back(&reward);

    const bool isLooping = rewards.size() > kOnAPage;
    const Ref<CXHorizontalPager> pager = CXHorizontalPager::create(View::kDesign, isLooping);
    for (size_t first = 0; first < rewards.size(); first += kOnAPage) {
        // The last page may hold just one: five rewards make pages of 2, 2 and 1.
        const size_t count = std::min(kOnAPage, rewards.size() - first);
        const Ref<Node> page = Node::create();
        page->setContentSize(View::kDesign);
        for (size_t i = 0; i < count; ++i) {
            // Centres the cards whatever their number: two stand 75 to the left and right of the
            // middle, a single one exactly on it.
            const float x = (static_cast<float>(i) - static_cast<float>(count - 1) / 2) * kCardStep;
            put(page, createCard(*rewards[first + i]), {View::kCentre.x + x, kCardsY});
        }
        pager->addItem(page);
        ++pages_;
    }
    addChild(pager);
    pager_ = pager;
    put(this, "tab_exchangereward.png", {160, 273}, Anchor::kTop);
    if (isLooping) addArrows();
    return Node::init();
}

void FeaturedRewards::addArrows()
{
    constexpr float kNudge = 4;
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    // The sign of the nudge makes each arrow move the way it points.
    const auto add = [&](const char* picture, float x, float nudge, int pages) {
        const Ref<MenuItem> arrow =
            createShrinkingButton(picture, bind(this, [this, pages] { turn(pages); }));
        UIAnimation::pointThisWayX(put(menu, arrow, {x, kCardsY}), nudge);
    };
    add("cmn_arrow_left.png", 10, -kNudge, -1);
    add("cmn_arrow_right.png", 310, kNudge, 1);
    addChild(menu, 1);
}

void FeaturedRewards::turn(int pages)
{
    // Adding `pages_` keeps the sum from going below zero: from page 0 of 3, one back gives (0 - 1
    // + 3) % 3 = 2. Arrows exist only with two pages or more, so the divisor isn't zero.
    pager_->setIndex((pager_->getIndex() + pages + pages_) % pages_, true);
}
