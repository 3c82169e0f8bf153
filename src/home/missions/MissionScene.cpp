#include "home/missions/MissionScene.h"

#include "engine/action/actions.h"
#include "game/core/handover/HomeState.h"
#include "game/core/handover/Lessons.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "home/missions/MissionIndexLayer.h"
#include "home/missions/MissionTarget.h"

using namespace engine;

static const RegisteredScreen<MissionScene> registered("MissionScene");

void MissionScene::initScene()
{
    constexpr int kTabsZ = MainFrame::kNavibarZ;
    MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kNone);
    MainFrame::showTitle(this, "ミッション");
    MainFrame::showFoot(this, "menu", "");

    std::vector<TabBar::Tab> tabs;
    float x = 32;
    for (const char* name : {"recommended", "quest", "composition", "ability", "other"}) {
        tabs.push_back({fill("msn_tab_%s_on.png", {name}), fill("msn_tab_%s_off.png", {name}), {x, 394}});
        x += 64;
    }
    put(this, "msn_tab_bg.png", {0, 380}, Anchor::kLowerLeft, kTabsZ);
    const Ref<TabBar> bar =
        TabBar::create(tabs, 0, [this](int tab) { changeTab(MissionInfo::kRecommended + tab); });
    addChild(bar, kTabsZ);
    tabs_ = bar;
    const Ref<MissionIndexLayer> list =
        make<MissionIndexLayer>([this](const MissionInfo& mission) { showPopup(mission); });
    addChild(list);
    list_ = list;
    ask(Method::kGet, "/missions", &MissionScene::showMissions);
}

/// Without its missions the screen is of no use.
void MissionScene::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this,
                 {{Refusal::kOtherCodes, "通信エラーが発生しました。\n電波状況の良好な場所でお試し下さい"}},
                 bind(this, [] { ScreenRegister::open("MyPageScene", ScreenChange::Top); }));
}

void MissionScene::showMissions(JSON::Value answer)
{
    missions_ = readMissionInfo(answer);
    changeTab(MissionInfo::kRecommended + tabs_->chosen());
    if (Lessons::Mission::sbTutorialMode) showTutorial();
}

void MissionScene::changeTab(int tab)
{
    MainFrame::foot(this)->showMarquee("menu", fill("mission_tab%d", {tab}));
    list_->showMissionIndex(missions_, tab);
}

// --- One mission

void MissionScene::showPopup(const MissionInfo& mission)
{
    constexpr float kHeight = 240;
    selected_ = mission;
    if (mission.status == MissionInfo::kAchieved) return requestPutReceived();
    if (mission.status != MissionInfo::kUnderWay) return;
    const Ref<KemoDialog> dialog = KemoDialog::createDialogMission(
        mission.title, mission.description, GiftUtil::getGiftImage(mission.reward), mission.text, kHeight);
    dialog->mSetTarget(this, &MissionScene::callbackDialog);
    dialog->mShowDialog(this);
}

void MissionScene::callbackDialog(KemoDialog* dialog)
{
    if (dialog->result() == KemoDialog::kYes) MissionTarget::open(selected_.destination);
}

void MissionScene::requestPutReceived()
{
    ask(Method::kPut, fill("/user_missions/%d/received", {selected_.id}), &MissionScene::didReceive,
        {.mayBeEmpty = true});
}

/// Who reads that the reward was sent may put the phone away: so it has been.
void MissionScene::didReceive(JSON::Value answer)
{
    if (answer) {
        HomeState::sGiftCount = JSON::getInteger32(answer, "gift_count");
        HomeState::updateMissionState(answer);
    }
    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogOK(selected_.text + "をメッセージボックスに送りました");
    dialog->mSetTarget(bind(this, [this] { ask(Method::kGet, "/missions", &MissionScene::showMissions); }));
    dialog->mShowDialog(this);
}

// --- The first visit

void MissionScene::showTutorial()
{
    Lessons::Mission::sbTutorialMode = false;
    Guide::show(this, {{{"ミッションはクリアすると\nお得な報酬が手に入る！\n簡単なミッションから挑戦しろ！",
                         Guide::kBelow}}});
}
