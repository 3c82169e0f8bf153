#include "game/ui/help/HelpCategoryScene.h"

#include "game/core/screen/ScreenRegister.h"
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
    ask(Method::kGet, "/help_categories.json", &HelpCategoryScene::mShowHelpCategoryInfos);
}

void HelpCategoryScene::mShowHelpCategoryInfos(JSON::Value answer)
{
    std::vector<std::string> titles;
    for (const JSON::Value category : answer.getValue("help_categories")) {
        categories_.push_back(HelpCategoryInfo::createHelpCategoryInfo(category));
        titles.push_back(categories_.back().title);
    }
    HelpPage::show(this, "ヘルプ", "help_category", titles, [this](size_t index) {
        HelpScene::mSetHelpCategoryId(categories_[index].id);
        pushScene<HelpScene>();
    });
}
