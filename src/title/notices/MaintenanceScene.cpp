#include "title/notices/MaintenanceScene.h"

#include "game/core/config/ResourceController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/sound/SoundManager.h"
#include "title/notices/NoticeLayer.h"
#include "title/notices/ServiceClosedScene.h"

using namespace engine;

static const RegisteredScreen<MaintenanceScene> registered("MaintenanceScene");

namespace {

constexpr const char* kMessage = "ただ今、メンテナンスを行っております。\n\n"
                                 "大変申し訳ございませんが、お時間をあけてからのアクセスをお願いします。";
constexpr Size kTextBox = {230, 58};

} // namespace

void MaintenanceScene::initScene()
{
    SoundManager::getAudio()->stopBGM();
    Ref<NoticeLayer> notice =
        NoticeLayer::create(ResourceController::getInstance()->getFileName(ResourceController::kMaintenance));
    addChild(notice);
    notice_ = notice;
    message_ = notice->addText({.box = kTextBox, .align = Align::Left, .vertical = VerticalAlign::Top},
                               NoticeLayer::kTop);
    period_ = notice->addText({.colour = {255, 0, 0}}, NoticeLayer::kTop - kTextBox.height - 10);
    notice->addButton("cmn_maintenance_btn.png", bind(this, &MaintenanceScene::menuReconnectCallback));
    httpMaintenanceView();
}

void MaintenanceScene::httpMaintenanceView()
{
    notice_->hideMenu();
    notice_->fetch("/system/maintenance.json", [this](JSON::Value notice) {
        setLabel(notice.getValue("text").asString(kMessage), JSON::getString(notice, "time"));
        notice_->showMenu();
    });
}

void MaintenanceScene::setLabel(const std::string& message, const std::string& period)
{
    NoticeLayer::write(message_, message);
    period_->setText(period);
    period_->shortenWidth(kTextBox.width);
}

void MaintenanceScene::menuReconnectCallback()
{
    notice_->hideMenu();
    httpMaintenanceCheck();
}

void MaintenanceScene::httpMaintenanceCheck()
{
    setHttpConnector(gorvanBase::Net::WebRequest::kGet,
                     GameData::getInstance().toAppUrl("/maintenance_check"), "", 0, {.quiet = true});
}

/// The server is back. While it isn't, its answer leads to this screen again.
void MaintenanceScene::httpSuccessCallback(const HttpConnector& connector)
{
    if (JSON::existKey(connector.answer(), "service_closed")) return replaceScene<ServiceClosedScene>();
    ScreenRegister::open("TopScene", ScreenChange::Replace);
}

bool MaintenanceScene::httpErrorCallback(const FailedRequest&)
{
    notice_->showMenu();
    return true;
}
