#include "game/ui/web/KemoWebViewNativeCallDelegate.h"

#include "engine/director/director.h"
#include "game/core/screen/RedirectScene.h"

/// The page is still being asked about the link: what it leads to comes afterwards.
void runPageCommand(const std::string& command)
{
    engine::Director::get().post([command] {
        if (command == "app_end") engine::Director::get().end();
        if (command == "maintenance") RedirectScene::go(Redirect::Maintenance);
        if (command == "title_back") RedirectScene::go(Redirect::Top);
    });
}
