/*
 * Lets the player set a bet with a picker and shows at once what each member would keep. The popup
 * works on its own copy of the team: `updateSelectSoulCount` stores each new bet and redraws the
 * numbers, and the start button passes on the split for the bet stored last. Both use
 * `SoulBet::computeSoulChipBet`, so what is shown is what is bet. Recovery closes the popup first
 * and then calls the caller.
 */
#include "quest/party/SoulPokerSoulBetPopup.h"

#include "game/core/config/LiteralReader.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/button/QuantityPicker.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;
using namespace UnitLooks;

namespace {

// The middles of the members' columns, measured from the left edge of the screen and not of the
// panel.
constexpr float kColumns[UserDeckInfo::kMembers] = {59, 128, 197, 265};
constexpr float kPanelY = 295;
// On the panel
constexpr float kChipLine = 24, kNoteLine = 128;

constexpr const char* kStartOn = "cmn_btn_soulpoker_quest_on.png";
constexpr const char* kStartOff = "cmn_btn_soulpoker_quest_off.png";
constexpr const char* kRecoverOn = "cmn_btn_soulpoker_fullrecovery_mini_on.png";
constexpr const char* kRecoverOff = "cmn_btn_soulpoker_fullrecovery_mini_off.png";

Colour colourOf(const UserCardInfo& unit)
{
    return unit.currentLifePoint < unit.lifePoint ? kYellow : kWhite;
}

} // namespace

void SoulPokerSoulBetPopup::showInLayer(Node* screen, const UserDeckInfo& team, const Taps& taps)
{
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle("魂チップを かける");
    const Callback recover = bind(popup.get(), [popup = popup.get(), recover = taps.recover] {
        // The caller's function is put in as the close callback just before closing, so it runs
        // once the popup has closed. Set any earlier, it would also run when the player merely
        // closes the popup.
        popup->setCloseButtonCallback(recover);
        popup->scaleClose();
    });
    popup->setLayer(make<SoulPokerSoulBetPopup>(team, taps.start, recover), 295, {});
    popup->showPopup(screen);
}

SoulPokerSoulBetPopup::SoulPokerSoulBetPopup(const UserDeckInfo& team, const Start& start,
                                             const Callback& recover)
    : team_(team)
{
    // The panel and the start button must exist before `updateSelectSoulCount`, which draws on the
    // one and switches the other. The last call with 0 brings the popup into its first state, with
    // nothing bet.
    panel_ = put(this, "soulpoker_quest_dialog_unit_base02.png", {160, kPanelY});
    addTeam();
    addButtons(start, recover);
    put(this,
        QuantityPicker::create({.limit = SoulBet::chipsOf(team_), .rowsSeen = 3},
                               [this](int bet) { updateSelectSoulCount(bet); }),
        {85, 185});
    updateSelectSoulCount(0);
}

void SoulPokerSoulBetPopup::addTeam()
{
    // The panel's middle lies at 160 on the popup. On a panel 300 wide the middle is 150, so
    // `left` is -10 and the first column, 59, falls at 49 on the panel.
    const float left = middleOf(panel_).x - 160; // of the screen, as the panel sees it
    put(panel_, KemoLabelTTF::create("※魂チップを消費してクエストに進む事ができます", "TT_NewCezanne-M", 10),
        {middleOf(panel_).x, kNoteLine});
    for (size_t i = 0; i < team_.members.size(); ++i) {
        const UserCardInfo& unit = team_.members[i].card;
        // A place without a unit stays empty, but its column isn't filled by the next one.
        if (unit.cardId <= 0) continue;
        const float x = left + kColumns[i];
        UnitSpriteCreater creater(unit);
        creater.setSpecialAbilitySlotLabel(unit.specialAbilitySlotStatus);
        put(panel_, creater.getThumbnail(), {x - 2, middleOf(panel_).y + 16})->setScale(0.85f);
        put(panel_, SoulBet::createSoulChipNumLabel(unit.currentLifePoint, unit.lifePoint, colourOf(unit)),
            {x - 20, kChipLine});
        put(panel_, "soulpoker_quest_dialog_unit_arrow.png", {x, kChipLine - 1});
    }
}

void SoulPokerSoulBetPopup::addButtons(const Start& start, const Callback& recover)
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    start_ =
        put(menu,
            MenuItemSpriteButton::create(
                kStartOff, bind(this, [this, start] { start(SoulBet::computeSoulChipBet(team_, bet_)); })),
            {220, 184});

    // A single member with 2 of 3 chips is enough to enable recovery. If all are full, the button
    // is off and wears its other picture.
    bool isFull = true;
    for (const UserDeckInfo::Member& member : team_.members)
        isFull = isFull && member.card.currentLifePoint >= member.card.lifePoint;
    put(this, "soulpoker_quest_dialog_fullrecovery.png", {160, 125});
    put(menu, MenuItemSpriteButton::create(isFull ? kRecoverOff : kRecoverOn, recover), {252, 125})
        ->setEnabled(!isFull);
    addChild(menu);
}

void SoulPokerSoulBetPopup::updateSelectSoulCount(int bet)
{
    bet_ = bet;
    start_->setEnabled(bet > 0);
    start_->mSetImage(Sprite::createOrEmpty(bet > 0 ? kStartOn : kStartOff));

    // The numbers are drawn anew for each bet, so the old node has to go first or they would pile
    // up.
    if (rest_) rest_->remove();
    rest_ = put(panel_, Node::create(), {}, Anchor::kLowerLeft);
    const SoulBet::Bets bets = SoulBet::computeSoulChipBet(team_, bet);
    for (size_t i = 0; i < bets.size(); ++i) {
        const UserCardInfo& unit = team_.members[i].card;
        if (unit.cardId <= 0) continue;
        // The label stands right of the arrow, opposite the current chips. A member with 2 of 3
        // chips who bets 1 shows 1/3 in red; one who bets nothing keeps the colour of the left
        // label.
        put(rest_,
            SoulBet::createSoulChipNumLabel(unit.currentLifePoint - bets[i].bet, unit.lifePoint,
                                            bets[i].bet > 0 ? kRed : colourOf(unit)),
            {middleOf(panel_).x - 160 + kColumns[i] + 13, kChipLine});
    }

    if (magnification_) magnification_->remove();
    magnification_ = put(this, Node::create(), {195, 220});
    // Without a bet the fresh node stays empty, so the text of the bet before is gone.
    if (bet == 0) return;
    const std::string text = LiteralReader::create("soul_poker").getString("soul_poker_point_magnification");
    put(magnification_, KemoLabelTTF::create(text, "TT_NewCezanne-M", 11), {}, Anchor::kRight);
    const Node* number =
        put(magnification_, KemoLabelTTF::create(std::to_string(bet), {.size = 11, .colour = kYellow}),
            {3, 0}, Anchor::kLeft);
    // Placed by the width of the number, so that a bet of two digits pushes it further right.
    put(magnification_, KemoLabelTTF::create("倍ッ！", "TT_NewCezanne-M", 11),
        {3 + number->contentSize().width, 0}, Anchor::kLeft);
}
