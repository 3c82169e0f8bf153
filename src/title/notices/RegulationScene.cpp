#include "title/notices/RegulationScene.h"

#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/ui/layer/FillBlankUtil.h"

using namespace engine;

static const RegisteredScreen<RegulationScene> registered("RegulationScene");

RegulationScene::RegulationScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
}

RegulationScene::~RegulationScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kOrnament);
}

void RegulationScene::initScene()
{
    const auto board = make<PageBoard>(
        PageBoard::Looks{
            .header = "regulation_header.png",
            .tabs = {"regulation_btn_agreement", "regulation_btn_privacypolicy", "regulation_btn_copyright"}},
        [this](int tab) { loadPage(urlOf(tab)); }, bind(this, [] { popScene(); }));
    addChild(board);
    board_ = board;
    setHearsBackKey(true);
    openPage(PageBoard::kPage, urlOf(kTerms));
}

std::string RegulationScene::urlOf(int tab)
{
    switch (tab) {
    case kTerms: return Deployment::get().service("terms_page");
    case kPrivacy: return Deployment::get().service("privacy_page");
    default: return GameData::getInstance().toAppUrl("/regulations?tab");
    }
}

bool RegulationScene::isTab(const std::string& url)
{
    return url.find("?tab") != std::string::npos;
}

bool RegulationScene::mayLoad(const std::string& url)
{
    return isTab(url) && WebPageScene::mayLoad(url);
}

void RegulationScene::willLoad(const std::string& url)
{
    if (!isTab(url)) return;
    if (mayLoad(url)) board_->showIndicatorAnimation();
    executeNativeCall(url);
}

bool RegulationScene::backKey()
{
    setHearsBackKey(false);
    popScene();
    return true;
}
