/*
 * Lets a single story scene be picked and played. The list of chapters is fetched first; choosing
 * a chapter fetches its scenarios, and choosing one of those plays it. update() polls the menu for
 * the choice, while the answers arrive through the HTTP callbacks. list_ holds the same entries as
 * the menu, so that a chosen index can be looked up in it.
 */
#include "debug/screens/ScenarioMenu.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/text/fill.h"

using namespace engine;

namespace {

/// Shows any story scene: first the chapters are listed, then the scenes of one.
class DebugAdvScene : public gorvanBase::GXScene<DebugAdvScene>,
                      public HttpJsonloaderDelegate<DebugAdvScene> {
    void initScene() override
    {
        const Ref<ScenarioMenu> menu = make<ScenarioMenu>();
        addChild(menu);
        menu_ = menu;
        mConnectScenarioList();
        startUpdate();
    }

    void mConnectScenarioList() { request("scenario_list.json", ScenarioMenu::kChapters); }
    void request(const std::string& file, ScenarioMenu::Level level)
    {
        menu_->setConnectStatus(ScenarioMenu::kConnecting);
        // The level travels as the identifier of the request, and httpSuccessCallback() casts it
        // back to know which kind of list has come.
        setHttpConnector(Method::kGet,
                         GameData::getInstance().toAssetsUrl(fill("/debug/scenario/%s", {file})), "", level);
    }

    void httpSuccessCallback(const HttpConnector& connector) override
    {
        show(DebugScenarioInfo::readList(connector.answer()),
             static_cast<ScenarioMenu::Level>(connector.identifier));
        menu_->setConnectStatus(ScenarioMenu::kIdle);
    }
    bool httpErrorCallback(const FailedRequest&) override
    {
        show({}, menu_->level());
        menu_->setConnectStatus(ScenarioMenu::kFailed);
        return true;
    }

    void show(const ScenarioMenu::List& list, ScenarioMenu::Level level)
    {
        list_ = list;
        menu_->show(list_, level);
    }

    void update(float) override
    {
        const int chosen = menu_->chosen();
        const bool isChapters = menu_->level() == ScenarioMenu::kChapters;
        // kNothing and kBack have to be sorted out first, because any other value is used as an
        // index into list_.
        if (chosen == ScenarioMenu::kNothing) return;
        if (chosen == ScenarioMenu::kBack) {
            // Only one list is held at a time, so the way back to the chapters asks the server for
            // them again.
            if (!isChapters) return mConnectScenarioList();
            stopUpdate();
            ScreenRegister::open("MenuScene");
        } else if (isChapters) {
            request(list_[chosen].scenario, ScenarioMenu::kScenarios);
        } else {
            stopUpdate();
            list_[chosen].play();
        }
    }

    ScenarioMenu::List list_;
    ScenarioMenu* menu_ = nullptr; // child
};

const RegisteredScreen<DebugAdvScene> registered("DebugAdvScene");

} // namespace
