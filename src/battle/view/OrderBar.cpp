/*
 * Keeps the row of player icons at the foot of the screen and a list of the enemies' slots. An
 * icon is a node with an image and, depending on its member's state, a gauge: the HP bar of a unit
 * on the field, or a sign for one that is retired or waiting. `mRemovePlayerOrder` exchanges the
 * bar for a sign and clears the icon's unit, and `mSetRepopOrderView` turns a waiting icon back.
 * Enemy entries have no node, so the drawing functions work on player icons alone.
 */
#include "battle/view/OrderBar.h"

#include "battle/Battle.h"
#include "battle/flow/Lessons.h"
#include "battle/input/SkillButton.h"
#include "battle/store/BattleDeckData.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/scene/layer.h"

#include <algorithm>

using namespace engine;

namespace Zyn {
namespace {

constexpr Point kOrigin{9, View::kDesign.height - 462};
// Slot 1 starts at x = 9 + 60 = 69. The guest's slot 4 adds its gap: 9 + 240 + 3 = 252.
constexpr float kPitch = 60;
constexpr int kGuestSlot = 4;
/// The guest stands a little apart.
constexpr float kGuestGap = 3;
constexpr Point kGaugePosition{-8, -15};
constexpr Point kLifted{0, 5};
constexpr float kLiftSeconds = 1 / 6.0f;
constexpr Colour kWaitingColour{204, 204, 204};

enum Tag {
    // Of an icon.
    kStandbyGaugeTag = 36,
    kHpGaugeTag = 37,
    kImageTag = UnitTag::kOrderImage,
    // Of its image.
    kMaskTag = 42,
    kSkillReadyTag = 49,
};

// Needs an icon with a node and an image under `kImageTag`, as `mCreateOrderViewData` builds it.
// Enemy entries have neither.
Node& imageOf(const OrderViewData& icon)
{
    return *icon.node->child(kImageTag);
}

void tint(Node& image, Colour colour)
{
    image.setColour(colour);
    // The colour is set on the direct children too, so that marks on the image change with it.
    for (Node* child : image.children())
        child->setColour(colour);
}

void lift(Node& image, bool up)
{
    // An unfinished move would pull against the new one.
    image.stopActions();
    image.run(moveTo(kLiftSeconds, up ? kLifted : Point()));
}

/// An empty gauge with a word on it.
void addSign(const OrderViewData& icon, const char* word, Point offset, int tag)
{
    // The sign takes the HP bar's place. The waiting sign has a tag by which `mSetRepopOrderView`
    // finds it; the retire sign has none.
    icon.node->removeChild(kHpGaugeTag);
    const Ref<Sprite> gauge = picture("zyn_hpgauge_mine.png", kGaugePosition, {0, 0});
    gauge->addChild(picture(word, centreOf(*gauge) + offset));
    icon.node->addChild(gauge, 1, tag);
}

void mSetRetireOrderView(const OrderViewData& icon)
{
    Node& image = imageOf(icon);
    image.addChild(picture("zyn_ui_damage.png", centreOf(image) + Point{-1, 1}), 2);
    addSign(icon, "zyn_ui_retire.png", {-1, 2}, kNoTag);
    image.removeChild(kSkillReadyTag);
    lift(image, false);
}

void mSetStockOrderView(const OrderViewData& icon)
{
    tint(imageOf(icon), kWaitingColour);
    addSign(icon, "zyn_ui_standby.png", {6, 2}, kStandbyGaugeTag);
}

void showHp(const OrderViewData& icon, ZynBattleData& unit)
{
    const Ref<Sprite> gauge = BattleUnitData::createGaugeSprite(false, false);
    gauge->setAnchor(0, 0);
    gauge->setPosition(kGaugePosition);
    icon.node->addChild(gauge, 1, kHpGaugeTag);
    // Node and bar are handed to the view before the two updates, so that these already find the
    // new ones.
    unit.view.setFaceNode(icon.node);
    unit.view.setHpBar(gauge);
    unit.view.refreshHpBar();
    unit.view.mUpdateStateIcon();
}

const char* guestBadge()
{
    const DungeonData& session = DungeonData::sharedData();
    // Asked first, so a favourable friend gets this badge whatever the next test would say.
    if (session.isSupporterFavorableFriend()) return "zyn_ui_bestfriend.png";
    return session.isSupporterFriendly() ? "zyn_ui_friend.png" : "zyn_ui_guest.png";
}

bool isGuest(const BattleUnitData* member)
{
    // Without a member or its state the icon counts as one of the team.
    return member && member->state && member->state->supporter;
}

void showSkillReady(Node& image)
{
    // `mUpdateOrderCondition` may come here again and again; without this test endless animations
    // would pile up.
    if (image.child(kSkillReadyTag)) return;
    playEndlessly(image, "zyn_system_thumbnail_skillstart_0001_anime_1.ssd",
                  {.at = centreOf(image), .z = 10, .tag = kSkillReadyTag});
}

} // namespace

void OrderBar::addPlayer(ZynBattleData* unit, BattleUnitData* member)
{
    const auto isTeam = [](const OrderViewData& icon) { return !isGuest(icon.member); };
    // The guest is left out of the count, so it can be added at any time: with the guest and two
    // of the team present, the next one gets slot 2.
    const int slot =
        isGuest(member) ? kGuestSlot : static_cast<int>(std::ranges::count_if(mPlayerOrderViews, isTeam));
    const OrderViewData icon = mCreateOrderViewData(unit, member, slot);
    // The guest goes to the front of the list though its slot is the last, so find icons by `slot`
    // and not by index.
    mPlayerOrderViews.insert(isGuest(member) ? mPlayerOrderViews.begin() : mPlayerOrderViews.end(), icon);
}

OrderViewData OrderBar::mCreateOrderViewData(ZynBattleData* unit, BattleUnitData* member, int slot)
{
    const Ref<Sprite> node = Sprite::create();
    node->setAnchor(0, 0);
    node->setPosition(kOrigin +
                      Point{static_cast<float>(slot) * kPitch + (slot >= kGuestSlot ? kGuestGap : 0), 0});
    battle_.screen.addChild(node, 13);
    const OrderViewData icon{unit, node, slot, member};

    // `unit` or `member` may be null, but not both: without a member the picture comes from the
    // unit, and without a unit the state below comes from the member.
    const Ref<Sprite> image = member ? member->createOrderSprite()
                                     : gCreateOrderSprite(unit->mCardNumber, unit->mSide, 0, unit->mElement);
    image->setAnchor(0, 0);
    node->addChild(image, 0, kImageTag);
    if (isGuest(member))
        node->addChild(picture(guestBadge(), {image->contentSize().width + 6, 14}, {1, 0.5f}), 1);

    // The first match wins: a member with 0 HP that is also waiting shows as retired. If nothing
    // matches, the image stays bare.
    if (unit)
        showHp(icon, *unit);
    else if (member->state && member->state->currentHp <= 0)
        mSetRetireOrderView(icon);
    else if (member->state && member->state->waiting)
        mSetStockOrderView(icon);
    return icon;
}

void OrderBar::addEnemy(ZynBattleData& enemy, int slot)
{
    mEnemyOrderViews.push_back({.unit = &enemy, .slot = slot, .member = enemy.mUnitData});
    enemy.view.mUpdateStateIcon();
}

// Pass the list's own entry: `unit` is written into it, and a copy from `mGetOrderCharacter` would
// lose that.
void OrderBar::mSetRepopOrderView(OrderViewData& icon, ZynBattleData& unit)
{
    icon.unit = &unit;
    icon.node->removeChild(kStandbyGaugeTag);
    tint(imageOf(icon), kWhite);
    showHp(icon, unit);
}

void OrderBar::mRemovePlayerOrder(ZynBattleData& unit, bool toReserve)
{
    for (OrderViewData& icon : mPlayerOrderViews) {
        if (icon.unit != &unit) continue;
        // The view lets go of the icon's node before the sign is put on it. Clearing `icon.unit`
        // afterwards makes later updates skip the icon.
        unit.view.setFaceNode(nullptr);
        toReserve ? mSetStockOrderView(icon) : mSetRetireOrderView(icon);
        icon.unit = nullptr;
    }
}

void OrderBar::mRemoveEnemyOrder(const ZynBattleData* unit)
{
    // The slot is free again for `mGetFreeOrderIndex`.
    std::erase_if(mEnemyOrderViews, [&](const OrderViewData& icon) { return icon.unit == unit; });
}

void OrderBar::removePlayers()
{
    // The list is emptied before the first node goes, so no entry in it points to a removed node.
    for (const OrderViewData& icon : std::exchange(mPlayerOrderViews, {}))
        icon.node->remove();
}

// Gives the lowest slot not in use: with 0, 1 and 3 taken it is 2. So many icons can fill at most
// as many slots, so the search ends at the list's size. A side other than the two gives -1.
int OrderBar::mGetFreeOrderIndex(kBattleSideId side) const
{
    if (side != kBattleSideId::Own && side != kBattleSideId::Enemy) return -1;
    const auto& icons = side == kBattleSideId::Own ? mPlayerOrderViews : mEnemyOrderViews;
    int slot = 0;
    while (slot < std::ssize(icons) && std::ranges::count(icons, slot, &OrderViewData::slot) > 0)
        ++slot;
    return slot;
}

// Looks at x alone. Slot 0 reaches to 9 + 60 - 1 = 68 and slot 1 to 128, so x = 100 is slot 1;
// past 308 the slot is -1. An empty slot gives an entry with its number but no unit.
OrderViewData OrderBar::mGetOrderCharacter(Point point) const
{
    for (int slot = 0; slot <= kGuestSlot; ++slot) {
        if (point.x > kOrigin.x + kPitch * static_cast<float>(slot + 1) - 1) continue;
        const auto icon = std::ranges::find(mPlayerOrderViews, slot, &OrderViewData::slot);
        return icon == mPlayerOrderViews.end() ? OrderViewData{.slot = slot} : *icon;
    }
    return {.slot = -1};
}

// Null if the unit has no icon. The pointer leads into the list, so don't keep it while icons are
// added or removed.
const OrderViewData* OrderBar::mGetOrderCharacter(const ZynBattleData& unit) const
{
    const auto icon = std::ranges::find(mPlayerOrderViews, &unit, &OrderViewData::unit);
    return icon == mPlayerOrderViews.end() ? nullptr : &*icon;
}

void OrderBar::mSetOrderCharacterMask(const ZynBattleData& unit)
{
    // Clears old masks first, so that repeated calls don't darken an icon twice.
    mRemoveOrderCharacterMask();
    for (const OrderViewData& icon : mPlayerOrderViews) {
        if (icon.unit == &unit) continue;
        Node& image = imageOf(icon);
        // Taking the mask off does not bring this mark back; `mUpdateOrderCondition(true)` does,
        // if the unit can still act.
        image.removeChild(kSkillReadyTag);
        image.addChild(picture("zyn_ui_foot_mask.png", centreOf(image)), 100, kMaskTag);
    }
}

void OrderBar::mRemoveOrderCharacterMask()
{
    for (const OrderViewData& icon : mPlayerOrderViews)
        imageOf(icon).removeChildren(kMaskTag);
}

void OrderBar::mUpdateOrderCondition(bool animates)
{
    for (const OrderViewData& icon : mPlayerOrderViews) {
        // Icons without a unit, and units that the lesson holds back, keep their present look.
        if (!icon.unit || !lessonAllows(*icon.unit)) continue;
        ZynBattleData& unit = *icon.unit;
        const bool hasSkill = mIsMovementButtonSkill(unit);
        // While one more action is granted, the acting unit alone counts as able to act.
        const bool canAct =
            unit.motion.isOperate() && (!battle_.action.mOneMoreAction || &unit == battle_.actor());

        if (!hasSkill || !canAct)
            removeSkillReadyMarks(unit);
        else if (animates)
            showSkillReady(imageOf(icon));
        // Without a skill the image goes down in any case, but it rises only when `animates` is
        // set. It also rises for a unit that has a skill but can't act, which then has no mark.
        if (!hasSkill || animates) lift(imageOf(icon), hasSkill);
    }
}

// The mark on the unit's own node goes even if the unit has no icon.
void OrderBar::removeSkillReadyMarks(ZynBattleData& unit)
{
    if (const OrderViewData* icon = mGetOrderCharacter(unit)) imageOf(*icon).removeChild(kSkillReadyTag);
    unit.node().removeChild(UnitTag::kSkillReady);
}

} // namespace Zyn
