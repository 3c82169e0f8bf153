/*
 * Lays out a team page around the middle of the screen: coins, chip buttons, pulsing frames and
 * skill lines are put on one middle node, in fixed columns. The constructor builds all this once
 * from the team and supporter, and no method refreshes it, so a changed team needs a new page. The
 * leader badge and the lock marks are extras that the caller adds afterwards.
 */
#include "quest/party/TeamPage.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/put.h"
#include "quest/party/PartyFrame.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSpriteCreater.h"
#include "units/team/SoulChipCounter.h"

using namespace engine;
using namespace UnitLooks;

namespace {

/// Where a member's coin, its lock and the band over a closed place stand.
struct Column {
    float unit, lock, band;
};
constexpr Column kColumns[UserDeckInfo::kMembers] = {
    {-117, -118, -118}, {-59, -60, -60}, {-2, -3, -3}, {59.5f, 59, 58}};
constexpr float kSupporterX = 120;
constexpr float kLockY = 103;

constexpr const char* kLeaderBadge = "unit_batch_leader.png";
constexpr FontDefinition kLine{.font = "TT_NewCezanne-M", .size = 12, .align = Align::Left};
// How many letters of a skill's name and text fit their line.
constexpr float kNameLetters = 18.5f, kTextLetters = 23.5f;

// Runs without end; one round of fading in and out takes two seconds.
void pulse(Node* frame)
{
    frame->run(forever(sequence({fadeIn(1), fadeOut(1)})));
}

} // namespace

// middle_ has to be declared ahead of ground_ in the class, because members are initialised in
// that order and ground_ is put on middle_.
TeamPage::TeamPage(const UserDeckInfo& team, const SupporterInfo& supporter, const ChipTapped& chipTapped)
    : middle_(put(this, Sprite::create(), View::kCentre)),
      ground_(put(middle_, "unit_base_charalist_quest_deck_overview_layer_base.png", {}))
{
    setContentSize(View::kDesign);
    for (size_t place = 0; place < UserDeckInfo::kMembers; ++place) {
        const UserCardInfo& member = team.members[place].card;
        // An empty place leaves a gap; the others keep their columns.
        if (member.cardId <= 0) continue;
        addCoin(member, kColumns[place].unit);
        addChipButton(member, kColumns[place].unit, chipTapped);
    }
    if (supporter.card.cardId > 0) addCoin(supporter.card, kSupporterX);
    addFrames(supporter.friendly);

    addSkill(team.members[0].card.leaderSkill, 4, -16);
    addSkill(team.linkSkillCard.leaderSkill, -34, -53);
    // The supporter's leader skill is shown for a friend, or for a guest with enableLeaderSkill
    // set; otherwise a fixed line stands in its place.
    if (supporter.friendly || supporter.enableLeaderSkill)
        addSkill(supporter.card.leaderSkill, -82, -101);
    else
        addLine(PartyFrame::kNoLeaderSkill, {-139, -101}, kTextLetters);
}

void TeamPage::addCoin(const UserCardInfo& unit, float x)
{
    UnitSpriteCreater creater(unit);
    creater.setSpecialAbilitySlotLabel(unit.specialAbilitySlotStatus);
    put(middle_, creater.getThumbnail(), {x, 80})->setScale(0.8f);
}

void TeamPage::addChipButton(const UserCardInfo& member, float x, const ChipTapped& tapped)
{
    const Ref<Sprite> picture = createSoulChipCounter("quest_deck_tchip.png", member);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, MenuItemSpriteButton::create(picture, bind(this, [tapped, member] { tapped(member); })),
        {x, 28});
    // With no function given the menu is disabled, so a tap can't call the empty std::function,
    // which would throw.
    menu->setEnabled(static_cast<bool>(tapped));
    middle_->addChild(menu);
}

void TeamPage::addFrames(bool isFriend)
{
    Node* leader = put(middle_, "quest_deck_bg_leader.png", {kColumns[0].unit, 76});
    put(leader, kLeaderBadge, {33, 75});
    pulse(leader);

    Node* supporter = put(middle_, "quest_deck_bg_friend.png", {kSupporterX, 76});
    put(supporter, isFriend ? "friend.png" : "guest.png",
        {isFriend ? 12.0f : 13.0f, supporter->contentSize().height + 5}, Anchor::kUpperLeft);
    pulse(supporter);
}

void TeamPage::addSkill(const SkillInfo& skill, float nameY, float textY)
{
    addLine(skill.getName(), {-73, nameY}, kNameLetters);
    addLine(skill.getExponent(), {-139, textY}, kTextLetters);
}

void TeamPage::addLine(const std::string& text, Point place, float letters)
{
    // The limit is letters times font size: 18.5 letters at size 12 give a name 222 units, and
    // 23.5 give a text 282.
    put(middle_, KemoLabelTTF::create(text, kLine), place, Anchor::kLeft)->shortenWidth(letters * kLine.size);
}

void TeamPage::addLeaderBadge()
{
    put(ground_, kLeaderBadge, {43, 198});
}

void TeamPage::mAddUnitLockMark(const UserDeckInfo& team)
{
    for (size_t place = 0; place < UserDeckInfo::kMembers; ++place) {
        const UserCardInfo& member = team.members[place].card;
        if (!member.enableCardFrame)
            put(middle_, "qst_notavailable_black.png", {kColumns[place].band, 65})->setScaleY(0.87f);
        // A place is free when its frame is enabled and it is either empty or may change its card.
        // An enabled place with cardId 5 and enableChangeCard false gets the lock, as does a place
        // without a frame.
        const bool isFree = member.enableCardFrame && (member.cardId < 1 || member.enableChangeCard);
        put(middle_, isFree ? "qst_icon_free.png" : "qst_icon_lock.png", {kColumns[place].lock, kLockY});
    }
    put(middle_, "qst_icon_lock.png", {kSupporterX, kLockY});
}
