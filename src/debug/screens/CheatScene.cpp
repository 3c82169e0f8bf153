#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/ui/web/WebPageScene.h"

namespace {

/// The page that the game server offers to developers. Its own link leads back.
class CheatScene : public WebPageScene<CheatScene> {
    void initScene() override
    {
        setNativeCall("nativecall", &CheatScene::nativeCall);
        openPage({{0, 0}, engine::View::kDesign}, GameData::getInstance().toAppUrl("/cheat"));
    }

    bool nativeCall(const std::string& argument)
    {
        if (argument == "Close") popScene();
        return true;
    }
};

const RegisteredScreen<CheatScene> registered("CheatScene");

} // namespace
