#include "title/start/ConvertScene.h"

#include "game/core/app/AppStep.h"
#include "game/core/handover/FriendCount.h"
#include "game/core/handover/Lessons.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/InterruptedQuest.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapData.h"
#include "title/start/StartMenuScene.h"
#include "title/start/StartScene.h"

using namespace engine;

static const RegisteredScreen<ConvertScene> registered("ConvertScene");

/// For who takes over another's data where somebody plays already.
static constexpr const char* kLastWayBack =
    "※この端末で遊んでいたデータは、先にパスワードを発行していないと、二度と遊べなくなります。\n";

void ConvertScene::initScene()
{
    SoundManager::getAudio()->stopBGM();
    addChild(ColorLayer::create(kBlack));
    setHearsBackKey(true);
    addChild(BackgroundLayer::create(BG_IMAGE::kDefault));
    Ref<AccountSigninForm> form = AccountSigninForm::createEditBox(this);
    addChild(form, 1000, 1000);
    form_ = form;
}

void ConvertScene::onSubmitButton()
{
    submitConvert();
}

void ConvertScene::submitConvert()
{
    form_->showErrorMessage("");
    if (form_->getMailFormText().empty()) return form_->showErrorMessage("ユーザーIDを入力してください");
    if (form_->getPassFormText().empty()) return form_->showErrorMessage("パスワードを入力してください");

    // One who still learns has no password yet, and little to lose.
    const bool losesPlayer = leadsToAnother() && !TutorialDatabase::getInstance()->isTuteePlayer;
    Ref<KemoDialog> dialog = KemoDialog::createDialogScrollViewSpriteYesNoWithTitle(
        std::string("【注意事項】\n") + (losesPlayer ? kLastWayBack : "") +
            "※「異なるOS間でデータ引き継ぎを行った場合、「ダイヤ」を引き継ぐことはできません。\n"
            "※データ引継ぎをするとユニットの「お気に入り」が解除されます。"
            "お手数ですが移行後に再度「お気に入り」を指定してください。",
        "データ引き継ぎを行いますか?");
    dialog->mSetTarget(this, &ConvertScene::confirmDialogCallback);
    dialog->mShowDialog(this);
}

/// Who has just got a password may try it out where they play.
bool ConvertScene::leadsToAnother() const
{
    return form_->getMailFormText() != GameData::getInstance().userCode;
}

void ConvertScene::confirmDialogCallback(KemoDialog* dialog)
{
    if (dialog->result() != KemoDialog::kYes) return;
    const Body account{{"user_code", form_->getMailFormText()}, {"password", form_->getPassFormText()}};
    ask(Method::kPost, "/accounts/sign_in", {{"account", account}}, &ConvertScene::successConvert);
}

void ConvertScene::httpRefusedCallback(const Refusal& refusal)
{
    form_->showErrorMessage(refusal.text());
}

void ConvertScene::successConvert(JSON::Value)
{
    const bool isAnother = leadsToAnother(); // the fields are gone in a moment
    form_->showSuccess("アカウントを引き継ぎました。");

    // What this device remembers belongs to the player who played here before.
    if (InterruptedQuest* quest = InterruptedQuest::get(); quest && isAnother) quest->discard();
    Lessons::forget();
    StageListState::sZNFAdvice.clear();
    FriendCount::sSetFriendAmount(0); // a full list would keep the newcomer from making friends
    TutorialDatabase::getInstance()->isTuteePlayer = false;
    PersonalDatabase::getInstance()->update(&UserAction::isFirstDeckEdit, false);
    PersonalDatabase::getInstance()->update(&UserAction::isFirstUnitLimitVisit, false);
    resetGlimrockAdventureData();
    AppStep::runAll(AppMoment::StartOver);
}

void ConvertScene::resetGlimrockAdventureData()
{
    constexpr int kStageLists = 15, kUnselected = -1;

    StageMapData& map = StageMapData::sharedData();
    map.setDispChapter(1);
    map.setDispSection(0);
    map.setDispDifficulty(kNormalDifficulty);
    PersonalDatabase& personal = *PersonalDatabase::getInstance();
    for (int part = 0; part < StageMapData::kStoryParts; ++part)
        personal.setEnabledScenarioSkip(part, false);
    for (int list = 0; list < kStageLists; ++list)
        personal.setLastSelectedStage(list, kUnselected);
}

/// The next login is that of the account.
void ConvertScene::onSuccessButton()
{
    replaceScene<StartScene>();
}

void ConvertScene::onCancelButton()
{
    replaceScene<StartMenuScene>();
}

bool ConvertScene::backKey()
{
    onCancelButton();
    return true;
}
