/*
 * Recovers one soul chip of a unit for gold. An offer ends in an explanation, a notice or a
 * question, and a yes to the question sends the request. A good answer goes through takeResult,
 * which brings the player's gold up to date before the host hears of the new chips. A refusal goes
 * to the host first, and to tellRefusal when the host doesn't deal with it.
 */
#include "units/team/SoulChipRecovery.h"

#include "engine/director/view.h"
#include "game/core/net/Fresh.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "quest/map/AnyPurposeQuestDatabase.h"

using namespace engine;

namespace {

enum RefusalCode { kFullAlready = 13001, kTooLittleGold = 13002, kUnitHasChanged = 13003 };

constexpr Colour kPriceColour{232, 165, 56};

/// The picture that tells what soul chips are.
class Explanation : public ModalLayer {
public:
    Explanation() : ModalLayer({}) {}

    void mShowSoulChipTutorialPopup(Node* screen)
    {
        constexpr int kPlace = 9998;
        takeInput(screen);
        screen->addChild(this, kPlace, kPlace);
        put(this, "trl_tchip_popup.png", View::kCentre);
        const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
        put(menu,
            MenuItemSpriteButton::create(PopupFrame::kCloseButtonImage,
                                         bind(this, &Explanation::mCloseSoulChipTutorialPopup)),
            {View::kCentre.x, 40});
        addChild(menu);
        menu_ = menu;
        UIAnimation::fadeInAll(this);
        UIAnimation::popup(this);
    }

private:
    bool backKey() override
    {
        mCloseSoulChipTutorialPopup();
        return true;
    }

    void mCloseSoulChipTutorialPopup()
    {
        // A second press during the fade finds menu_ null and does nothing, so the closing runs
        // once. The layer is removed after 0.3 + 0.2 = 0.5 seconds.
        if (!menu_) return;
        std::exchange(menu_, nullptr)->setVisible(false);
        stopActions(); // it may still be coming
        run(sequence({fadeTo(0.3f, 0), delay(0.2f), call(bind(this, [this] { remove(); }))}));
    }

    Node* menu_ = nullptr; // child; null once it closes
};

int32_t gold()
{
    return HeaderData::getData().getMoney();
}

void tell(RequestFront& front, const std::string& text, const Callback& read = {})
{
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(text);
    dialog->mSetTarget(read);
    dialog->mShowDialog(front.screen());
}

// The teams are marked as stale before the next screen opens, so the mark is there when that
// screen starts. The name is kept as a pointer, so its text must live until the dialog is closed.
Callback leavingWithStaleTeams(const char* nextScreen)
{
    return [nextScreen] {
        UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
        ScreenRegister::open(nextScreen);
    };
}

/// `code` is 0 where the game has found it out by itself.
std::string mMakeWordsForSoulChipMoneyless(int32_t price, int32_t code)
{
    // At a price of 500 with 300 gold, it names 500 as needed and 200 as missing. A code such as
    // 13002 stands in square brackets after the first sentence.
    return fill("Goldが不足しています。%s\n\n必要Gold：%d\n不足Gold：%d",
                {code != 0 ? fill("[%d]", {code}) : "", price, price - gold()});
}

void requestRecovery(RequestFront& front, int64_t userCardId, int32_t price,
                     const SoulChipRecovery::Host& host)
{
    // Unit and host are copied into the callback, because the answer can come after this function
    // has returned.
    const auto answered = [userCardId, host](RequestFront& front, JSON::Value answer) {
        const JSON::Value result = answer.getValue("recovery_result");
        // takeResult has put up its own dialog by then, so neither the host's update nor the
        // success message follows.
        if (!SoulChipRecovery::takeResult(front, result, host.restartAt)) return;
        host.recovered(front, {userCardId, JSON::getInteger32(result, "current_life_point"),
                               JSON::getInteger32(result, "recover_life_point_money")});
        tell(front, "魂チップをひとつ回復しました。");
    };
    const auto refused = [price, host](RequestFront& front, const Refusal& refusal) {
        // The host may leave takesRefusal unset or return false from it; both lead to the standard
        // words.
        if (!host.takesRefusal || !host.takesRefusal(front, refusal))
            SoulChipRecovery::tellRefusal(front, refusal, price);
    };
    front.ask(RequestFront::Method::kPut, fill("/user_cards/%lld/recover_life_point", {userCardId}),
              {{"recover_amount", 1}, {"total_recover_life_point_money", price}}, answered,
              {.refused = refused});
}

void mShowDialogForSoulChipConfirm(RequestFront& front, int64_t userCardId, int32_t price,
                                   const SoulChipRecovery::Host& host)
{
    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogSoulChipRecovery({.title = "魂チップ回復",
                                                  .message = "Goldを使用して\n魂チップをひとつ回復しますか？",
                                                  .label = "必要Gold：",
                                                  .value = {std::to_string(price), kPriceColour}});
    // `front` is held by reference and must outlive the dialog. An answer other than yes sends
    // nothing.
    dialog->mSetTarget(front.screen(), [&front, userCardId, price, host](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes) requestRecovery(front, userCardId, price, host);
    });
    dialog->mShowDialog(front.screen());
}

} // namespace

// The order of the checks matters: until the explanation has been seen, an offer shows that and
// sells nothing. Full chips are looked at before the gold, so the owner of a full unit isn't told
// that gold is missing.
void SoulChipRecovery::offer(RequestFront& front, const UserCardInfo& member, const Host& host)
{
    const int32_t price = member.recoverLifePointMoney;
    if (!AnyPurposeQuestDatabase::loadSoulChipTutorial()) {
        make<Explanation>()->mShowSoulChipTutorialPopup(front.screen());
        // Saved once it's shown, not when it's closed, so the next offer goes on to the checks.
        AnyPurposeQuestDatabase::saveSoulChipTutorial();
    } else if (member.currentLifePoint == member.lifePoint) {
        tell(front,
             "魂チップは全回復しています。\n\nGoldを使用して魂チップを\nひとつ回復することができます。");
    } else if (gold() < price) {
        tell(front, mMakeWordsForSoulChipMoneyless(price, 0));
    } else {
        mShowDialogForSoulChipConfirm(front, member.userCardId, price, host);
    }
}

bool SoulChipRecovery::takeResult(RequestFront& front, JSON::Value result, const char* restartAt)
{
    // This stands before the check, so the units count as changed even when the answer holds no
    // result.
    Fresh::unitsHaveChanged();
    if (!result) {
        const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(
            "魂チップ回復処理において、エラーが発生しました。\n\n[処理結果取得エラー]", "タイトルへ");
        dialog->mSetTarget(leavingWithStaleTeams(restartAt));
        dialog->mShowDialog(front.screen());
        return false;
    }
    // gold() reads this store, so it has to be set before the header is updated from it.
    HeaderData::getData().setMoney(JSON::getInteger32(result, "current_money"));
    if (GlobalHeader* header = MainFrame::header(front.screen())) header->getView()->updateMoney(gold());
    return true;
}

// A changed unit is the one case that leaves the screen, and it shows the refusal's own text. The
// other cases keep the player where they are, and a code without a case is shown as unknown.
void SoulChipRecovery::tellRefusal(RequestFront& front, const Refusal& refusal, int32_t price)
{
    switch (refusal.code) {
    case kFullAlready:
        return tell(front, fill("魂チップは既に全回復しています。\n\n[code] %d", {refusal.code}));
    case kTooLittleGold: return tell(front, mMakeWordsForSoulChipMoneyless(price, refusal.code));
    case kUnitHasChanged: return tell(front, refusal.text(), leavingWithStaleTeams("MyPageScene"));
    default: return tell(front, "魂チップ回復処理で通信エラーが発生しました。\n\n[code] unknown");
    }
}
