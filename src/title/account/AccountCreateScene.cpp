#include "title/account/AccountCreateScene.h"

#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/help/HelpDetailScene.h"
#include "game/ui/help/HelpScene.h"
#include "game/ui/layer/MainFrame.h"
#include "title/account/AccountCreateLayer.h"

using namespace engine;

static const RegisteredScreen<AccountCreateScene> registered("AccountCreateScene");

void AccountCreateScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kDefault, FooterView::kNone);
    ask(Method::kGet, "/accounts", &AccountCreateScene::mShowContents);
}

/// Without the account there is nothing to show.
void AccountCreateScene::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, {}, bind(this, &AccountCreateScene::goBack));
}

void AccountCreateScene::mShowContents(JSON::Value answer)
{
    const JSON::Value account = answer.getValue("account");
    account_ = {JSON::getString(account, "user_code"), JSON::getString(account, "passcode"),
                JSON::getBool(account, "exist_account")};
    mHelpId = JSON::getInteger32(answer, "help_id");
    mHelpCategoryId = JSON::getInteger32(answer, "help_category_id");

    MainFrame::showTitle(this, "データ移行/機種変更");
    BottomNavibarLayer* foot = MainFrame::showFoot(this, "menu", "account_create");
    if (mHelpId > 0 || mHelpCategoryId > 0)
        foot->showOptionButton("cmn_btn_help.png", bind(this, &AccountCreateScene::showHelp));

    Ref<AccountCreateLayer> layer =
        AccountCreateLayer::create(bind(this, &AccountCreateScene::httpPostAccount));
    addChild(layer, 4);
    layer_ = layer;
}

void AccountCreateScene::goBack()
{
    popScene();
}

void AccountCreateScene::showHelp()
{
    if (mHelpId > 0) {
        HelpDetailScene::mSetHelpId(mHelpId);
        pushScene<HelpDetailScene>();
    } else {
        HelpScene::mSetHelpCategoryId(mHelpCategoryId);
        pushScene<HelpScene>();
    }
}

void AccountCreateScene::httpPostAccount()
{
    const Body account{{"user_code", account_.userCode}, {"password", account_.passcode}};
    ask(Method::kPost, account_.exists ? "/accounts/update" : "/accounts", {{"account", account}},
        &AccountCreateScene::mShowPostAccountDialog,
        {.mayBeEmpty = true,
         .refused = [](AccountCreateScene& screen, const Refusal&) { screen.showFailure(); }});
}

void AccountCreateScene::mShowPostAccountDialog(JSON::Value answer)
{
    constexpr size_t kShortestError = 2;
    if (!answer || JSON::getString(answer, "error").size() >= kShortestError) return showFailure();
    layer_->setResult(account_.userCode, account_.passcode);
    PersonalDatabase::getInstance()->update(&UserAction::isRegisterAccount, true);
}

void AccountCreateScene::showFailure()
{
    KemoDialog::createDialogOK("登録に失敗しました")->mShowDialog(this);
}
