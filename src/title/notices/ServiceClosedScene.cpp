#include "title/notices/ServiceClosedScene.h"

#include "game/core/config/ResourceController.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UserInfo.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "title/notices/NoticeLayer.h"
#include "title/notices/PaybackInfoScene.h"

using namespace engine;

static const RegisteredScreen<ServiceClosedScene> registered("ServiceClosedScene");

namespace {

constexpr const char* kMessage = "「ヴゾ・グリムロック」は\nサービスを終了いたしました。\n\n"
                                 "長らくのご愛顧、まことに\nありがとうございました。";

} // namespace

void ServiceClosedScene::initScene()
{
    SoundManager::getAudio()->stopBGM();
    Ref<NoticeLayer> notice = NoticeLayer::create(
        ResourceController::getInstance()->getFileName(ResourceController::kServiceClosed));
    addChild(notice);
    notice_ = notice;
    const bool hasRefund = !GameStruct::sCurrentUserReservdword.refundId.empty();
    const float height = hasRefund ? 92 : 128; // down to the button
    message_ = notice->addText({.box = {230, height}, .vertical = VerticalAlign::Top}, NoticeLayer::kTop);
    if (hasRefund) notice->addButton("cmn_btn_refund.png", &ServiceClosedScene::menuPaybackButtonCallback);
    httpServiceClosedView();
}

void ServiceClosedScene::httpServiceClosedView()
{
    notice_->hideMenu();
    notice_->fetch("/system/serviceclosed.json", [this](JSON::Value notice) {
        setLabel(notice.getValue("text").asString(kMessage));
        notice_->showMenu();
    });
}

void ServiceClosedScene::setLabel(const std::string& message)
{
    NoticeLayer::write(message_, message);
}

void ServiceClosedScene::menuPaybackButtonCallback()
{
    pushScene<PaybackInfoScene>();
}
