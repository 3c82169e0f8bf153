// A unit's nodes, and what stands on them from the start.

#include "battle/view/UnitView.h"

#include "battle/Battle.h"
#include "battle/store/BattleDeckData.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/ZynBattleData.h"
#include "engine/action/actions.h"
#include "game/core/text/fill.h"

#include <algorithm>

using namespace engine;

namespace Zyn {

using namespace UnitTag;

std::string elementWord(kElement element)
{
    switch (element) {
    case kElement::White: return "white";
    case kElement::Green: return "green";
    case kElement::Blue: return "blue";
    case kElement::Red: return "red";
    case kElement::Gold: return "gold";
    case kElement::Silver: return "silver";
    default: return "black";
    }
}

Node& UnitView::node() const
{
    return unit_.node();
}

Showing UnitView::onCoin(int z, int tag, int delay) const
{
    return {.at = coin_->position(), .z = z, .tag = tag, .scale = coin_->scale(), .delay = delay};
}

void UnitView::after(float seconds, std::function<void()> step)
{
    node().run(sequence({delay(seconds), call(bind(&unit_.battle(), std::move(step)))}));
}

void UnitView::buildUnit()
{
    coin_ = createCoin();
    coin_->setScale(coinScale(unit_.motion.mRadius));
    node().setAnchor(0.5f, 0.5f);
    node().setContentSize(frame()->contentSize());
    coin_->setPosition(centreOf(node()));
    node().addChild(coin_);

    for (int tag : {kSpinningCoin, kSpinningSkillCoin}) {
        const Ref<Node> spinning = GXSSPlayerKemo::create();
        spinning->setPosition(coin_->position());
        node().addChild(spinning, 0, tag);
    }
    dressSpinningCoins(getCoinTextureName(), getFaceTextureName());

    if (unit_.mSide == kBattleSideId::Enemy)
        addEnemyMarks();
    else if (unit_.mIsSupporter)
        addSupporterBadge();
}

void UnitView::addEnemyMarks()
{
    constexpr Point kLeft{0, 0.5f};
    const Ref<Sprite> bar = BattleUnitData::createGaugeSprite(true, unit_.mIsBoss);
    bar->setAnchor(kLeft);
    node().addChild(bar, 12, kHpBar);
    setHpBar(bar);

    const Ref<Sprite> icon = picture(elementIconName(unit_.mElement), {}, kLeft);
    const Ref<Sprite> spark = picture("zyn_eff_countspark.png", centreOf(*icon));
    spark->setVisible(false);
    icon->addChild(spark, 1, kIconSpark);
    node().addChild(icon, 6, kElementIcon);
    placeEnemyMarks();
}

void UnitView::placeEnemyMarks()
{
    // Further left the count leaves the screen, and further right the bar. Further down the skill gauge hides
    // both: there they stand above the coin.
    constexpr float kLeftmost = 3, kRightmost = 255, kLowest = 23, kAboveCoin = 6;
    constexpr Point kCount{-33, -28}; // from the middle of the coin
    if (unit_.mSide != kBattleSideId::Enemy || !hpBar_) return;

    const Point onField = node().position() + kCount;
    const Point moved{std::clamp(onField.x, kLeftmost, kRightmost) - onField.x,
                      onField.y < kLowest ? unit_.motion.mGetRadius() + kAboveCoin - kCount.y : 0};
    const Point centre = centreOf(node());
    const Point bar = Point{centre.x - 14, unit_.mIsBoss ? 4.0f : 8.0f} + moved;
    if (hpBar_->position() == bar) return; // and so is the count at its place
    hpBar_->setPosition(bar);
    if (Node* count = node().child(kElementIcon)) count->setPosition(centre + kCount + moved);
}

std::string UnitView::elementIconName(kElement element)
{
    return fill("zyn_ui_icon%s.png", {elementWord(element)});
}

void UnitView::addSupporterBadge()
{
    const DungeonData& session = DungeonData::sharedData();
    const char* badge = session.isSupporterFavorableFriend() ? "zyn_ui_bestfriend_c.png"
                        : session.isSupporterFriendly()      ? "zyn_ui_friend_c.png"
                                                             : "zyn_ui_guest_c.png";
    const Size size = node().contentSize();
    node().addChild(picture(badge, {size.width / 2, size.height / 4}), 12);
}

void UnitView::setNode(const Ref<Node>& node)
{
    unit_.node_ = node;
    if (Sprite* shown = node->child<Sprite>(0)) coin_ = shown;
}

void UnitView::leave()
{
    node().remove();
    mRemoveSkillEffect_PieceDivide_All();
    if (baseSprite_) baseSprite_->remove();
}

} // namespace Zyn
