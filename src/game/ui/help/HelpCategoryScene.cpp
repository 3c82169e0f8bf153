#include "game/ui/help/HelpCategoryScene.h"

#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/ui/help/HelpPage.h"
#include "game/ui/help/HelpScene.h"

static const RegisteredScreen<HelpCategoryScene> registered("HelpCategoryScene");

HelpCategoryScene::HelpCategoryInfo
HelpCategoryScene::HelpCategoryInfo::createHelpCategoryInfo(JSON::Value category)
{
    return {JSON::getInteger32(category, "id"), JSON::getString(category, "title")};
}

void HelpCategoryScene::initScene()
{
    HelpPage::buildFrame(this);
    setHttpConnector(HttpConnector::Method::kGet, GameData::getInstance().toAppUrl("/help_categories.json"),
                     "", 0);
}

void HelpCategoryScene::httpSuccessCallback(const HttpConnector& connector)
{
    for (const JSON::Value category : connector.answer().getValue("help_categories"))
        categories_.push_back(HelpCategoryInfo::createHelpCategoryInfo(category));
    mShowHelpCategoryInfos();
}

void HelpCategoryScene::mShowHelpCategoryInfos()
{
    std::vector<std::string> titles;
    for (const HelpCategoryInfo& category : categories_)
        titles.push_back(category.title);
    HelpPage::show(this, "ヘルプ", titles, [this](size_t index) {
        HelpScene::mSetHelpCategoryId(categories_[index].id);
        pushScene<HelpScene>();
    });
    HelpPage::foot(this)->showMarquee("menu", "help_category");
}
