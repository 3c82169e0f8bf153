#include "title/notices/PaybackInfoScene.h"

#include "game/core/records/GameStruct.h"
#include "game/core/records/UserInfo.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/help/HelpDetailPopup.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "game/ui/layer/FillBlankUtil.h"

static const RegisteredScreen<PaybackInfoScene> registered("PaybackInfoScene");

namespace {

constexpr const char* kPlayer = "■有償未使用ダイヤ残高\n%d\n\n[払戻し申出情報］\n\n■お問い合わせID\n%s\n\n"
                                "■ニックネーム　\n%s\n\n■ID\n%s\n\n";
constexpr size_t kPlayerPlace = 3;
constexpr size_t kLongestPlayer = 1024;

} // namespace

PaybackInfoScene::PaybackInfoScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
}

PaybackInfoScene::~PaybackInfoScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kOrnament);
}

void PaybackInfoScene::initScene()
{
    addChild(BackgroundLayer::create(BG_IMAGE::kDefault), 0, 4);
    setHearsBackKey(true);
    httpPaybackView();
}

void PaybackInfoScene::httpPaybackView()
{
    setHttpConnector(gorvanBase::Net::WebRequest::kGet, GameData::toNoticeUrl("/system/payback_text.json"),
                     "", 1);
}

void PaybackInfoScene::httpSuccessCallback(const HttpConnector& connector)
{
    const JSON::Value answer = connector.answer();
    Texts texts;
    for (size_t i = 0; i < texts.size(); ++i)
        texts[i] = answer.getValue("text_" + std::to_string(i)).asString();
    mCreateDialogLayer(texts);
}

/// The notice can't be read. The player's own numbers are known all the same.
bool PaybackInfoScene::httpErrorCallback(const FailedRequest& failed)
{
    constexpr int kOk = 200;
    if (failed.connector().status != kOk) return false;
    mCreateDialogLayer({});
    return true;
}

std::string PaybackInfoScene::bodyOf(const Texts& texts, const UserInfo& user, const std::string& userCode)
{
    std::string body;
    for (size_t i = 0; i < texts.size(); ++i)
        body += i == kPlayerPlace
                    ? UtilFunc::createFormatStringWithSize(
                          kLongestPlayer, kPlayer, {user.dpointPaid, user.refundId, user.nickname, userCode})
                    : texts[i];
    return body;
}

void PaybackInfoScene::mCreateDialogLayer(const Texts& texts)
{
    const std::string body =
        bodyOf(texts, GameStruct::sCurrentUserReservdword, GameData::getInstance().userCode);
    HelpDetailPopup::mShowContents(this, "払戻のご案内", body,
                                   engine::bind(this, &PaybackInfoScene::menuCallBack));
}

void PaybackInfoScene::menuCallBack()
{
    popScene();
}

bool PaybackInfoScene::backKey()
{
    setHearsBackKey(false);
    menuCallBack();
    return true;
}
