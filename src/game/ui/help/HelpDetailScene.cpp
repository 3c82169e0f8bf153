#include "game/ui/help/HelpDetailScene.h"

#include "game/core/screen/ScreenRegister.h"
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
    ask(Method::kGet, fill("/help_categories/%d/helps/%d.json", {sCategoryId, sHelpId}),
        &HelpDetailScene::showHelp);
}

void HelpDetailScene::showHelp(JSON::Value answer)
{
    help_ = HelpInfo::createHelpInfo(answer.getValue("help"));
    HelpDetailPopup::mShowContents(this, help_.title, help_.body, engine::bind(this, [] { popScene(); }));
}
