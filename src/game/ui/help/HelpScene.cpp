#include "game/ui/help/HelpScene.h"

#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/help/HelpDetailScene.h"
#include "game/ui/help/HelpPage.h"

static const RegisteredScreen<HelpScene> registered("HelpScene");

HelpScene::HelpInfo HelpScene::HelpInfo::createHelpInfo(JSON::Value help)
{
    return {JSON::getInteger32(help, "id"), JSON::getString(help, "title"), JSON::getString(help, "body"),
            JSON::getInteger32(help, "help_category_id"), JSON::getString(help, "help_category_title")};
}

void HelpScene::initScene()
{
    HelpPage::buildFrame(this);
    ask(Method::kGet, fill("/help_categories/%d/helps.json", {sCategoryId}), &HelpScene::mShowHelpInfos);
}

void HelpScene::mShowHelpInfos(JSON::Value answer)
{
    std::vector<std::string> titles;
    for (const JSON::Value help : answer.getValue("helps")) {
        helps_.push_back(HelpInfo::createHelpInfo(help));
        titles.push_back(helps_.back().title);
    }
    const std::string category = helps_.empty() ? "ヘルプ" : helps_.front().helpCategoryTitle;
    HelpPage::show(this, category, "help", titles, [this](size_t index) {
        HelpDetailScene::mSetHelpCategoryId(helps_[index].helpCategoryId);
        HelpDetailScene::mSetHelpId(helps_[index].id);
        pushScene<HelpDetailScene>();
    });
}
