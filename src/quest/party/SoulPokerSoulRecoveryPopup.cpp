/*
 * Lets the player choose which units get their soul chips back for gold, and keeps price, warning
 * and recover button in step with the choice. units_ holds one record for each filled place of the
 * team; a tap flips its pick, and updateMenuButtons works out the rest from the records. The
 * recover button hands the popup to the caller's function, which can ask it for the total and the
 * request body. Once the team has changed, updateSoulChipInformation builds coins and records
 * anew.
 */
#include "quest/party/SoulPokerSoulRecoveryPopup.h"

#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/layer/put.h"
#include "quest/party/SoulBet.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;
using namespace UnitLooks;

namespace {

constexpr float kColumns[UserDeckInfo::kMembers] = {61.5f, 127.5f, 193.5f, 259.5f};
constexpr const char* kRecoverOn = "cmn_btn_soulpoker_fullrecovery_on.png";
constexpr const char* kRecoverOff = "cmn_btn_soulpoker_fullrecovery_off.png";

} // namespace

void SoulPokerSoulRecoveryPopup::showInLayer(Node* screen, const UserDeckInfo& team, const Recover& recover,
                                             const Callback& closed)
{
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle("魂チップ回復");
    popup->setLayer(make<SoulPokerSoulRecoveryPopup>(team, recover), 230, {});
    popup->setCloseButtonCallback(closed);
    popup->showPopup(screen);
}

SoulPokerSoulRecoveryPopup::SoulPokerSoulRecoveryPopup(const UserDeckInfo& team, const Recover& recover)
    : panel_(put(this, "soulpoker_quest_dialog_unit_base.png", {160, 285}))
{
    put(panel_, KemoLabelTTF::create("回復したいユニットを選択してください", "TT_NewCezanne-M", 11),
        {middleOf(panel_).x, panel_->contentSize().height + 17});
    put(this, KemoLabelTTF::create("必要Gold:", "TT_NewCezanne-M", 10), {160, 215}, Anchor::kRight);
    price_ = put(this, KemoLabelTTF::create("0", "TT_NewCezanne-M", 10), {162, 215}, Anchor::kLeft);
    shortage_ =
        put(this, KemoLabelTTF::create("必要Goldが不足しています", {.size = 10, .colour = kRed}), {160, 197});
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    recover_ =
        put(menu, MenuItemSpriteButton::create(kRecoverOn, bind(this, [this, recover] { recover(*this); })),
            {160, 160});
    addChild(menu);
    // Comes last, because it ends in updateMenuButtons, which uses price_, shortage_ and recover_
    // without a null check.
    updateSoulChipInformation(team);
}

void SoulPokerSoulRecoveryPopup::updateSoulChipInformation(const UserDeckInfo& team)
{
    if (team_) team_->remove();
    // The records' marks point into the coins under team_, so both go together. Old picks are lost
    // with them.
    units_.clear();
    team_ = put(panel_, Node::create(), {}, Anchor::kLowerLeft);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    team_->addChild(menu);
    // Empty places are skipped but keep their column: with places 0 and 2 filled, units_ has
    // indices 0 and 1 while the coins stand at columns 61.5 and 193.5.
    for (size_t i = 0; i < team.members.size(); ++i)
        if (const UserCardInfo& card = team.members[i].card; card.cardId > 0)
            addUnit(card, middleOf(panel_).x - 160 + kColumns[i], menu);
    updateMenuButtons();
}

void SoulPokerSoulRecoveryPopup::close()
{
    if (auto* popup = as<CommonPopupLayer>(parent())) popup->scaleClose();
}

void SoulPokerSoulRecoveryPopup::addUnit(const UserCardInfo& card, float x, Node* menu)
{
    // A full unit gets a grey coin with a disabled button and starts unpicked, so it adds nothing
    // to the price.
    const bool isFull = card.currentLifePoint >= card.lifePoint;
    UnitSpriteCreater creater(card);
    creater.set(UnitSpriteCreater::kGray, isFull);
    const Ref<Sprite> coin = creater.getThumbnail();
    Node* mark = coin->child(UnitSpriteCreater::kSelectedTag);
    if (mark) mark->setVisible(!isFull);
    // units_.size() is captured before the push_back below, so it is the index that this unit's
    // record is about to take.
    MenuItemSpriteButton* button =
        put(menu,
            MenuItemSpriteButton::create(
                coin, bind(this, [this, index = units_.size()] { mCallbackUnitButton(index); })),
            {x, middleOf(panel_).y + 15});
    button->setScale(0.85f);
    button->setIsRapid(true);
    button->setEnabled(!isFull);
    put(team_,
        SoulBet::createSoulChipNumLabel(card.currentLifePoint, card.lifePoint, isFull ? kWhite : kYellow),
        {x, 21});
    units_.push_back({card.userCardId, card.fullRecoverLifePointMoney, !isFull, mark});
}

void SoulPokerSoulRecoveryPopup::mCallbackUnitButton(size_t index)
{
    Unit& unit = units_[index];
    unit.isPicked = !unit.isPicked;
    if (unit.mark) unit.mark->setVisible(unit.isPicked);
    updateMenuButtons();
}

void SoulPokerSoulRecoveryPopup::updateMenuButtons()
{
    // With prices 300 and 500 picked and 700 gold, the total of 800 turns red, the warning shows
    // and the button goes off. With 800 gold it can be paid.
    const bool canPay = HeaderData::getData().getMoney() >= total();
    price_->setText(std::to_string(total()));
    price_->setFontColor(canPay ? kWhite : kRed);
    shortage_->setVisible(!canPay);
    // With nobody picked the total is 0, which needs no gold, so a pick is asked for as well.
    const bool canRecover = canPay && std::ranges::any_of(units_, &Unit::isPicked);
    recover_->setEnabled(canRecover);
    recover_->mSetImage(Sprite::createOrEmpty(canRecover ? kRecoverOn : kRecoverOff));
}

int SoulPokerSoulRecoveryPopup::total() const
{
    int sum = 0;
    for (const Unit& unit : units_)
        if (unit.isPicked) sum += unit.price;
    return sum;
}

RequestFront::Body SoulPokerSoulRecoveryPopup::mSoulChipRecoveryJsonData() const
{
    gorvanApp::util::CXJsonValue::Array ids;
    for (const Unit& unit : units_)
        if (unit.isPicked) ids.emplace_back(unit.id);
    return {{"user_card_ids", std::move(ids)}, {"total_recover_life_point_money", total()}};
}
