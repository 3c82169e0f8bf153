#include "game/ui/help/HelpDetailScene.h"

#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/text/fill.h"
#include "game/ui/help/HelpDetailPopup.h"
#include "game/ui/help/HelpPage.h"

static const RegisteredScreen<HelpDetailScene> registered("HelpDetailScene");

HelpDetailScene::HelpInfo HelpDetailScene::HelpInfo::createHelpInfo(JSON::Value help)
{
    return {JSON::getInteger32(help, "id"), JSON::getString(help, "title"), JSON::getString(help, "body"),
            JSON::getInteger32(help, "help_category_id")};
}

void HelpDetailScene::initScene()
{
    HelpPage::buildFrame(this);
    const std::string path = fill("/help_categories/%d/helps/%d.json", {sCategoryId, sHelpId});
    setHttpConnector(HttpConnector::Method::kGet, GameData::getInstance().toAppUrl(path), "", 0);
}

void HelpDetailScene::httpSuccessCallback(const HttpConnector& connector)
{
    help_ = HelpInfo::createHelpInfo(connector.answer().getValue("help"));
    HelpDetailPopup::mShowContents(this, help_.title, help_.body, engine::bind(this, [] { popScene(); }));
}
