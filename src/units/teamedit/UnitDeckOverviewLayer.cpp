#include "units/teamedit/UnitDeckOverviewLayer.h"

#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSpriteCreater.h"
#include "units/team/SoulChipCounter.h"

using namespace engine;
using namespace UnitLooks;
using Kind = UserDeckData::Kind;

namespace {

constexpr int kPositions = UserDeckInfo::kMembers;
constexpr float kColumns[kPositions] = {48, 124, 197, 273};
// From the foot of the screen.
constexpr float kCoinY = 363, kFrameY = 335, kSoulChipY = 265, kSkillsY = 228;
constexpr float kCoinScale = 0.79f, kEmptyCoinScale = 0.9f;
/// Soul chips are told apart from coins by their tags, which count on from the last position.
constexpr int kSoulChipTag = 10;
constexpr int kFrontZ = 3;

constexpr FontDefinition kSkillName{.font = "TT_TelopMin-B", .size = 11, .align = Align::Left};
constexpr FontDefinition kSkillText{.size = 10, .align = Align::Left};
constexpr float kWidestName = 18.5f * 11, kWidestText = 280;

void writeSkill(Node* page, const SkillInfo& skill, Point name, Point text)
{
    put(page, KemoLabelTTF::create(skill.isPresent() ? skill.getName() : "なし", kSkillName), name,
        Anchor::kLeft)
        ->shortenWidth(kWidestName);
    if (skill.isPresent())
        put(page, KemoLabelTTF::create(skill.getExponent(), kSkillText), text, Anchor::kLeft)
            ->shortenWidth(kWidestText);
}

} // namespace

UnitDeckOverviewLayer::UnitDeckOverviewLayer(UserDeckInfo team, const Looks& looks, Taps taps)
    : team_(std::move(team)), looks_(looks), taps_(std::move(taps))
{
    setContentSize(View::kDesign);
    put(this, "deck_edit_base.png", {View::kCentre.x, View::kDesign.height - 222});
    const Ref<KemoScrollMenu> buttons = KemoScrollMenu::create();
    buttons->setSeCancel(true); // as coins are in all lists of units
    addChild(buttons, 1);
    buttons_ = buttons;

    showDeck();
    if (looks_.needsDeckChangeButton) showDeckChangeButton();
    showLeaderSkill();
    showLinkSkill();
    if (looks_.kind == Kind::TowerBattle && team_.locked) showTowerBattleLockParts();
}

MenuItemSpriteButton* UnitDeckOverviewLayer::addButton(const Ref<Node>& image, Point place,
                                                       const Callback& tapped, int tag)
{
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(image, tapped);
    button->setAnimKind(MenuItemSpriteButton::AnimKind::WhiteFlash);
    return put(buttons_, button, place, Anchor::kCentre, 0, tag);
}

// --- The members

void UnitDeckOverviewLayer::showDeck()
{
    for (int position = 1; position <= kPositions; ++position) {
        const UserCardInfo& member = memberAt(position).card;
        if (looks_.kind == Kind::CharacterBattle && !member.enableCardFrame) {
            showDisableFrame(position);
        } else if (member.userCardId <= 0) {
            showEmptyCard(position);
        } else {
            showUserCard(position);
            showSkillAbilityIcon(position);
            if (isOwn()) showSoulChip(position);
        }
    }
}

bool UnitDeckOverviewLayer::canChange(const UserCardInfo& member) const
{
    return member.enableChangeCard && !team_.locked;
}

void UnitDeckOverviewLayer::showUserCard(int position)
{
    const UserCardInfo& member = memberAt(position).card;
    const float x = kColumns[position - 1];
    UnitSpriteCreater creater(member);
    creater.setSpecialAbilitySlotLabel(member.specialAbilitySlotStatus);
    creater.set(UnitSpriteCreater::kSpecialAttack, true);
    addCharacterBattleBatchMark(put(this, creater.getParamHpAtk(), {x, kFrameY}, Anchor::kTop), member);

    MenuItemSpriteButton* coin =
        addButton(creater.getThumbnail(), {x, kCoinY},
                  bind(this, [this, position] { taps_.member(position); }), position);
    coin->setScale(kCoinScale);
    coin->setEnabled(canChange(member));
    addCostBadge(position);
}

void UnitDeckOverviewLayer::showEmptyCard(int position)
{
    const float x = kColumns[position - 1];
    addCharacterBattleBatchMark(put(this, "unit_box_empty.png", {x, kFrameY}, Anchor::kTop),
                                memberAt(position).card);

    const Ref<Sprite> piece =
        ColorBlendSpriteKemo::create(isOwn() ? "zyn_piece_blank.png" : "unit_nocoin_set.png");
    MenuItemSpriteButton* place =
        addButton(piece, {x, kCoinY}, bind(this, [this, position] { taps_.member(position); }));
    place->setScale(kEmptyCoinScale);
    place->setEnabled(isOwn() && !team_.locked);
    addCostBadge(position);
}

/// A character battle has closed the place.
void UnitDeckOverviewLayer::showDisableFrame(int position)
{
    const float x = kColumns[position - 1];
    Node* frame = put(this, "unit_box_emptylock.png", {x, kFrameY}, Anchor::kTop);
    put(frame, "unit_icon_lock.png", {frame->contentSize().width + 2, frame->contentSize().height},
        Anchor::kUpperRight);
    put(this, "zyn_piece_blank.png", {x, kCoinY})->setScale(kEmptyCoinScale);
    put(this, "unit_charalist_tchip.png", {x, kSoulChipY});
    put(this, "unit_skill_box_special.png", {x, kSkillsY});
    put(this,
        position == kPositions ? "unit_notavailable_black_0001.png" : "unit_notavailable_black_0002.png",
        {x, kFrameY - 138}, Anchor::kFoot, 2);
}

void UnitDeckOverviewLayer::addCharacterBattleBatchMark(Node* frame, const UserCardInfo& member) const
{
    if (looks_.kind != Kind::CharacterBattle || !frame) return;
    const bool isFree = member.enableChangeCard && member.userCardId <= 0;
    if (member.enableChangeCard && !isFree) return;
    put(frame, isFree ? "unit_icon_free.png" : "unit_icon_lock.png",
        {frame->contentSize().width + 2, frame->contentSize().height}, Anchor::kUpperRight);
}

void UnitDeckOverviewLayer::addCostBadge(int position)
{
    const UserCardInfo& member = memberAt(position).card;
    Node* badge =
        put(this, "unit_cost.png", {kColumns[position - 1] - 34, kCoinY + 19}, Anchor::kLowerLeft, 2);
    if (member.userCardId > 0)
        put(badge, number(std::to_string(member.cost), 10), {badge->contentSize().width - 3, 3},
            Anchor::kLowerRight);
}

void UnitDeckOverviewLayer::showSkillAbilityIcon(int position)
{
    const UserDeckInfo::Member& member = memberAt(position);
    const Ref<Sprite> box = UnitSpriteCreater(member.card).getSkillAbilitySlot(member.attachments, isOwn());
    if (team_.locked) UnitSpriteCreater::setAbilityLockIcon(box);
    addButton(box, {kColumns[position - 1], kSkillsY},
              bind(this, [this, position] { taps_.skills(position); }));
}

void UnitDeckOverviewLayer::showSoulChip(int position)
{
    addButton(createSoulChipCounter("unit_charalist_tchip.png", memberAt(position).card, kStandardShadow),
              {kColumns[position - 1], kSoulChipY},
              bind(this, [this, position] { taps_.soulChip(memberAt(position).card); }),
              kSoulChipTag + position);
}

void UnitDeckOverviewLayer::updateSoulChipInformation(int64_t userCardId, int32_t lifePoint, int32_t price)
{
    for (int position = 1; position <= kPositions; ++position) {
        UserCardInfo& member = team_.members.at(position - 1).card;
        if (member.userCardId != userCardId) continue;
        member.currentLifePoint = lifePoint;
        member.recoverLifePointMoney = price;
        buttons_->removeChild(kSoulChipTag + position);
        showSoulChip(position);
    }
}

const UserCardInfo* UnitDeckOverviewLayer::heldMember() const
{
    const MenuItem* held = buttons_->selectedItem();
    const bool isCoin = held && held->isSelected() && held->tag() >= 1 && held->tag() <= kPositions;
    return isCoin ? &memberAt(held->tag()).card : nullptr;
}

/// They only show the way to swipe.
void UnitDeckOverviewLayer::showDeckChangeButton()
{
    UIAnimation::pointThisWayX(put(this, "cmn_arrow_left.png", {10, 267}, Anchor::kCentre, kFrontZ), -4);
    UIAnimation::pointThisWayX(put(this, "cmn_arrow_right.png", {310, 267}, Anchor::kCentre, kFrontZ), 4);
}

// --- What the whole team has

void UnitDeckOverviewLayer::showLeaderSkill()
{
    const UserCardInfo& leader = memberAt(1).card;
    if (leader.userCardId > 0) writeSkill(this, leader.leaderSkill, {89, 185}, {20, 169});
}

void UnitDeckOverviewLayer::showLinkSkill()
{
    put(this, "link_skill_title.png", {6, 152}, Anchor::kLeft);
    const UserCardInfo& leader = memberAt(1).card;
    const UserCardInfo& link = team_.linkSkillCard;
    const bool hasLeader = leader.userCardId > 0;
    const Ref<Sprite> plate = Sprite::createOrEmpty(
        fill("link_skill_team_set_button_%s.png", {hasLeader ? leader.mainElement : "off"}));
    MenuItemSpriteButton* button = addButton(plate, {50, 132}, taps_.link);
    button->setAnimKind(MenuItemSpriteButton::AnimKind::PushDown);
    button->setEnabled(hasLeader && isOwn() && !team_.locked);

    if (link.userCardId <= 0) return;
    // Marks would be too small to read.
    if (Node* coin = put(plate, UnitSpriteCreater(link).createUnitImage(), middleOf(plate)))
        coin->setScale(0.5f);
    writeSkill(this, link.leaderSkill, {89, 139}, {20, 111});
}

/// A floor of the tower has been cleared with this team.
void UnitDeckOverviewLayer::showTowerBattleLockParts()
{
    put(this, "unit_deck_lock_base.png", View::kCentre - Point{0, 133}, Anchor::kFoot, 2);
    const Ref<MenuItem> button = MenuItem::create("unit_deck_lock_off.png", "unit_deck_lock_on.png");
    button->onTap(taps_.unlock);
    button->setPosition(View::kCentre + Point{0, 52});
    addChild(KemoScrollMenu::create({button}), kFrontZ);
}
