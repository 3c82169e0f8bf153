/*
 * Shows the servers as a column of tappable names and moves the game to the one that is tapped.
 * The id in the table is what a tap passes on: the game data takes it first, then the user's
 * settings store it, then the start screen opens. The screen keeps no state of its own.
 */
#include "engine/director/view.h"
#include "engine/text/label.h"
#include "engine/ui/menu.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/UserConfig.h"

using namespace engine;

namespace {

/// What the deployment calls them by; where they are stands in its settings.
constexpr struct {
    int id;
    const char* name;
} kEnvironments[] = {
    {11, "申請用環境(review-01)"}, {2, "テスト環境(sandbox)"},  {3, "テスト環境(next)"},
    {4, "テスト環境(stg-01)"},     {5, "テスト環境(stg-02)"},   {6, "テスト環境(afternext)"},
    {7, "テスト環境(hotfix)"},     {8, "テスト環境(reserve)"},  {9, "テスト環境(reserve2)"},
    {10, "テスト環境(reserve3)"},  {12, "ローカル環境(local)"}, {13, "個人環境(personal)"},
};

/// Has the game boot again, and talk to another server from now on.
class EnvironmentSelectScene : public gorvanBase::GXScene<EnvironmentSelectScene> {
    void initScene() override
    {
        constexpr float kGap = 10;
        const Ref<Menu> menu = Menu::create();
        menu->setPosition(0, 0);
        float y = View::kDesign.height;
        for (const auto& [id, name] : kEnvironments) {
            const Ref<MenuItem> item = MenuItem::create(Label::create(name, "arial", 24));
            y -= item->contentSize().height;
            item->setPosition(View::kCentre.x, y);
            // The id is copied into the callback, as the loop's binding is gone when the tap
            // comes.
            item->onTap(bind(this, [id = id] { choose(id); }));
            menu->addChild(item);
            y -= kGap;
        }
        addChild(menu, 0);
    }

    static void choose(int environment)
    {
        // A refused change ends here, before the setting is stored, and the screen stays open for
        // another choice.
        if (!GameData::getInstance().changeEnvironment(environment)) return;
        constexpr bool kSavesAtOnce = true;
        UserConfig::setEnvironment(environment, kSavesAtOnce);
        ScreenRegister::open("StartScene");
    }
};

const RegisteredScreen<EnvironmentSelectScene> registered("EnvironmentSelectScene");

} // namespace
