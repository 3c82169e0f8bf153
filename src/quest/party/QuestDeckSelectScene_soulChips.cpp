// Soul chips are bought back with gold, and bet before a soul poker.

#include "battle/store/DungeonData.h"
#include "game/core/text/fill.h"
#include "game/ui/dialog/KemoDialog.h"
#include "quest/party/QuestDeckSelectScene.h"
#include "quest/party/SoulPokerSoulBetPopup.h"
#include "quest/party/SoulPokerSoulRecoveryPopup.h"

using namespace engine;

// --- One chip

void QuestDeckSelectScene::tapSoulChip(const UserCardInfo& member)
{
    SoulChipRecovery::offer(*this, member, {.recovered = &QuestDeckSelectScene::showChips});
}

void QuestDeckSelectScene::showChips(const SoulChipRecovery::Chips& chips)
{
    if (overview_) overview_->updateSoulChipInformation(chips.userCardId, chips.count, chips.nextPrice);
}

// --- The bet

void QuestDeckSelectScene::mSoulChipBetPopup()
{
    SoulPokerSoulBetPopup::showInLayer(this, overview_->getCurrentDeckInfo(),
                                       {[this](const SoulBet::Bets& bets) {
                                            DungeonData::sharedData().setSoulPokerBetInfo(bets);
                                            mGotoQuestButtonCallback();
                                        },
                                        bind(this, &QuestDeckSelectScene::showRecoveryPopup)});
}

// --- All chips of the team

void QuestDeckSelectScene::showRecoveryPopup()
{
    SoulPokerSoulRecoveryPopup::showInLayer(
        this, overview_->getCurrentDeckInfo(),
        [this](SoulPokerSoulRecoveryPopup& popup) { showConfirmationSoulChipRecoveryDialog(popup); },
        bind(this, &QuestDeckSelectScene::mSoulChipBetPopup));
}

void QuestDeckSelectScene::showConfirmationSoulChipRecoveryDialog(SoulPokerSoulRecoveryPopup& popup)
{
    const Ref<KemoDialog> dialog = KemoDialog::createDialogWithTitle(
        fill("%dGoldを消費して、\n魂チップを全回復しますか？", {popup.total()}), "魂チップ回復");
    dialog->mSetTarget(&popup, [this, &popup](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes) requestHttpSoulChipFullRecovery(popup);
    });
    dialog->mShowDialog(this);
}

void QuestDeckSelectScene::requestHttpSoulChipFullRecovery(SoulPokerSoulRecoveryPopup& popup)
{
    const auto answered = [popup = Weak(&popup)](QuestDeckSelectScene& screen, JSON::Value answer) {
        screen.didRecoverAll(answer.getValue("recovery_result"), popup.get());
    };
    const auto refused = [price = popup.total()](QuestDeckSelectScene& screen, const Refusal& refusal) {
        SoulChipRecovery::tellRefusal(screen, refusal, price);
    };
    ask(Method::kPut, "/user_cards/full_recover_life_point", popup.mSoulChipRecoveryJsonData(), answered,
        {.refused = refused});
}

void QuestDeckSelectScene::didRecoverAll(JSON::Value result, SoulPokerSoulRecoveryPopup* popup)
{
    if (!SoulChipRecovery::takeResult(*this, result, "StartScene") || !overview_) return;
    for (const JSON::Value unit : result.getValue("current_life_point_info"))
        overview_->updateSoulChipInformation(JSON::getInteger64(unit, "user_card_id"),
                                             JSON::getInteger32(unit, "current_life_point"), 0);
    if (!popup) return;
    popup->updateSoulChipInformation(overview_->getCurrentDeckInfo());
    tell("魂チップを回復しました。", bind(popup, &SoulPokerSoulRecoveryPopup::close));
}
