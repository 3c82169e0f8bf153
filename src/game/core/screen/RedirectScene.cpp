/*
 * Leads to a numbered screen in two steps. `go` stores the number and the running scene in statics
 * and opens the redirect in place of all screens; its `initScene` then draws the stored scene and
 * queues an action that opens the target.
 */
#include "game/core/screen/RedirectScene.h"

#include "engine/action/actions.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/screen/StillPicture.h"

#include <array>
#include <utility>

using namespace engine;

namespace {

// The position is the number in `Redirect`. The empty names at 18 and 23 keep the later ones in
// place.
constexpr std::array<std::string_view, 40> kScreens = {
    "",
    "TopScene",
    "MyPageScene",
    "StartScene",
    "QuestBridgeScene",
    "UnitMenuScene",
    "AdvScene",
    "MaintenanceScene",
    "GashaScene",
    "ChangeGameRegulationScene",
    "UserInfoScene",
    "StageListScene",
    "QuestSelectScene",
    "QuestSupporterSelectScene",
    "QuestDeckSelectScene",
    "GashaIndexScene",
    "QuestStartScene",
    "UpgradeScene",
    "",
    "MenuScene",
    "ShopScene",
    "RingExchangeScene",
    "PlatinumRingExchangeScene",
    "",
    "UnitTutorialScene",
    "TutorialScene",
    "UnitCompScene",
    "ResourceDownloadScene",
    "ForbiddenScene",
    "UnitSellScene",
    "StageClearCountScene",
    "PointEventScene",
    "TrialGashaScene",
    "TrialNarrowGashaScene",
    "VoteEventScene",
    "DefeatEventScene",
    "RankingEventScene",
    "CeeLoScene",
    "ServiceClosedScene",
    "PaybackInfoScene",
};

std::string_view screenOf(int id)
{
    // The range is tested before the table is read. So -1, 0, 18 and 40 all give "StartScene".
    const bool leadsSomewhere = id > 0 && id < int(kScreens.size()) && !kScreens[id].empty();
    return leadsSomewhere ? kScreens[id] : kScreens[int(Redirect::Start)];
}

const RegisteredScreen<RedirectScene> registered("RedirectScene");

} // namespace

int RedirectScene::sRedirectSceneID = 0;
Ref<Scene> RedirectScene::spVisitScene;

void RedirectScene::setRedirectSceneID(int id)
{
    sRedirectSceneID = id;
    spVisitScene = Director::get().running();
}

void RedirectScene::go(int id)
{
    // Must come before `open`, which builds the redirect at once and so reads the stored scene.
    setRedirectSceneID(id);
    ScreenRegister::open("RedirectScene", ScreenChange::Top);
}

void RedirectScene::initScene()
{
    // The exchange empties the static, so the old scene isn't held any longer than the drawing
    // takes.
    showStillPicture(this, std::exchange(spVisitScene, nullptr));
    // Opening the target right here would be too early: the redirect is still being built, and the
    // outer `open` would put it on the stack after the target.
    run(call(bind(this, &RedirectScene::redirectScene)));
}

void RedirectScene::redirectScene()
{
    ScreenRegister::open(screenOf(sRedirectSceneID));
}
