#include "title/notices/ForbiddenScene.h"

#include "engine/director/director.h"
#include "game/core/platform/LinkerKemo.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/BackgroundLayer.h"

static const RegisteredScreen<ForbiddenScene> registered("ForbiddenScene");

void ForbiddenScene::initScene()
{
    after<&ForbiddenScene::DialogDraw>(0.5f);
}

std::string ForbiddenScene::messageFor(const std::string& userCode)
{
    constexpr size_t kLineSize = 32; // the dialog has room for no more
    const std::string message =
        "お客様のアカウントは、新しい端末にデータ移行されています。\n"
        "データ移行を行った覚えが無い場合はカスタマーサポートにお問い合わせください。";
    if (userCode.empty()) return message;
    return message + UtilFunc::createFormatStringWithSize(kLineSize, "\n[ユーザID] %s", {userCode});
}

void ForbiddenScene::DialogDraw()
{
    if (!child(0)) addChild(BackgroundLayer::create(BG_IMAGE::kDefault), 0, 0);
    engine::Ref<KemoDialog> dialog =
        KemoDialog::createDialog(messageFor(GameData::getInstance().userCode), "アプリ終了", "問い合わせ");
    dialog->mSetTarget(this, &ForbiddenScene::dialogCallback);
    dialog->mShowDialog(this, 1, 1);
}

/// The notice comes back when the player returns from the support page.
void ForbiddenScene::dialogCallback(KemoDialog* dialog)
{
    if (dialog->result() == KemoDialog::kYes) return engine::Director::get().end();
    LinkerKemo::linkToFaq();
    DialogDraw();
}
