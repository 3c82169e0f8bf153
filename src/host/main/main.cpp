#include "engine/director/director.h"
#include "game/core/app/AppDelegate.h"
#include "game/core/resources/ResourcePathUtility.h"
#include "game/core/screen/ScreenRegister.h"
#include "host/Host.h"
#include "host/main/LocalServer.h"
#include "host/main/QuestShortcut.h"

namespace {

/// Within the next frame, as a button would, so that the frame's time tells what the screen costs.
bool openScreen(const std::string& name)
{
    if (!ScreenRegister::has(name)) return false;
    engine::Director::get().post([name] { ScreenRegister::open(name, ScreenChange::Push); });
    return true;
}

} // namespace

int main(int count, char** arguments)
{
    const host::Game game = {
        .title = "ヴゾ・グリムロック",
        .makeApp = [] { return std::make_unique<AppDelegate>(); },
        .startServer = &LocalServer::start,
        .downloadFolder = &ResourcePathUtility::getResourceDirectoryBasePath,
        .ways = {.home = "MyPageScene",
                 .sign = "myp_leader.png",
                 .buttons = {"btn_start.png", "開始", "cmn_btn_ok.png", "cmn_close_btn.png", "cmn_btn_no.png",
                             "to_be_continued.png"},
                 .detours = {"InformationScene", "PresentScene"},
                 .closer = "とじる",
                 .pointer = "part_finger.png",
                 .open = &openScreen,
                 .quest = startQuest},
    };
    return host::play(game, count, arguments);
}
