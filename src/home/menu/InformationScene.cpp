#include "home/menu/InformationScene.h"

#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/platform/SystemDispatchers.h"
#include "game/core/config/ResourceController.h"
#include "game/core/settings/GameData.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "game/ui/layer/FillBlankUtil.h"
#include "game/ui/layer/put.h"
#include "quest/map/MapPlace.h"
#include "quest/map/StageMapInfo.h"

#include <algorithm>

using namespace engine;

namespace {

const RegisteredScreen<InformationScene> registered("InformationScene");

/// The tabs by the names that the server has for them, with their pages.
struct Tab {
    const char* name;
    const char* path;
};
constexpr Tab kTabs[] = {{"important", "/information/important"},
                         {"event", "/information/event"},
                         {"quest", "/information/quest_schedule"}};

constexpr std::string_view kToScreen = "tonative://", kToBrowser = "towebbrowser:";

constexpr InformationScene::Target kTargets[] = {
    {"GashaScene", "GashaIndexScene", 0, ScreenChange::Top},
    {"QuestScene", "StageListScene", StagePart::kStory, ScreenChange::Top},
    {"SpecialQuestScene", "StageListScene", StagePart::kSpecial, ScreenChange::Top},
    {"AnimationQuestScene", "StageListScene", StagePart::kAnime4, ScreenChange::Top},
    {"TicketQuestScene", "StageListScene", StagePart::kTicket, ScreenChange::Top},
    {"FriendPointExchangeScene", nullptr},
    {"PlatinumRingExchangeScene", "PlatinumRingExchangeScene"},
    {"GlimrockRingExchangeScene", "RingExchangeScene"},
    {"UnitMenuScene", "UnitMenuScene", 0, ScreenChange::Top},
    {"BingoEventScene", "BingoEventScene"},
    {"PresentScene", "PresentScene"},
    {"PointEventScene", "PointEventScene"},
};

} // namespace

const InformationScene::Target* InformationScene::getTargetScene(std::string_view name)
{
    const auto* found = std::ranges::find(kTargets, name, &Target::name);
    return found == std::end(kTargets) ? nullptr : found;
}

InformationScene::InformationScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
}

InformationScene::~InformationScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kOrnament);
}

void InformationScene::initScene()
{
    addChild(BackgroundLayer::create(BG_IMAGE::kMenu), -1); // until the board has come
    // Whoever comes from the stages wants to know which ones run.
    const bool isForQuests = ScreenRegister::runningName() == "StageListScene";
    ask(Method::kGet, isForQuests ? "/information/priority?category=quest" : "/information/priority",
        &InformationScene::showBoard, {.mayBeEmpty = true});
}

/// Without the board there is no way on. It opens with its first tab then.
void InformationScene::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, {}, bind(this, [this] { showBoard({}); }));
}

void InformationScene::showBoard(JSON::Value answer)
{
    const auto* asked = std::ranges::find(kTabs, JSON::getString(answer, "prior"), &Tab::name);
    const int tab = asked == std::end(kTabs) ? 0 : static_cast<int>(asked - kTabs);
    const auto board = make<PageBoard>(
        PageBoard::Looks{.header = "info_header.png",
                         .tabs = {"info_btn_important", "info_btn_event", "info_btn_quest"},
                         .open = tab},
        [this](int chosen) { changeTab(chosen); }, bind(this, [] { popScene(); }));
    addChild(board);
    board_ = board;
    showAnimations();
    setHearsBackKey(true);
    openPage(PageBoard::kPage, urlOf(tab));
}

/// The season's ornaments beside the title.
void InformationScene::showAnimations()
{
    const std::string file =
        ResourceController::getInstance()->getFileName(ResourceController::kInformationHeaderOrnament);
    if (file.empty()) return;
    for (const float x : {-90.0f, 90.0f})
        put(board_, GXSSPlayerKemo::create(file, 0), View::kCentre + Point{x, 217}, Anchor::kCentre, 1);
}

std::string InformationScene::urlOf(int tab)
{
    return GameData::getInstance().toAppUrl(kTabs[tab].path);
}

void InformationScene::changeTab(int tab)
{
    loadPage(urlOf(tab));
}

bool InformationScene::backKey()
{
    setHearsBackKey(false);
    popScene();
    return true;
}

void InformationScene::willLoad(const std::string& url)
{
    if (url.starts_with(kToBrowser)) {
        gorvanBase::execUrlScheme(url.substr(kToBrowser.size()));
    } else if (url.starts_with(kToScreen)) {
        const Target* target = getTargetScene(std::string_view(url).substr(kToScreen.size()));
        if (!target || !target->screen) return;
        if (target->part != 0) MapPlace::goToPart(target->part);
        ScreenRegister::open(target->screen, target->change);
    } else {
        if (mayLoad(url)) board_->showIndicatorAnimation();
        executeNativeCall(url);
    }
}
