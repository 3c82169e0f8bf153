#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "home/missions/MissionInfo.h"

class KemoDialog;
class MissionIndexLayer;
class TabBar;

/// The missions, on five tabs. One that is done sends its reward to the gift box; the others lead to where
/// they can be done.
class MissionScene : public gorvanBase::GXScene<MissionScene>, public HttpJsonloaderDelegate<MissionScene> {
public:
    void initScene() override;

private:
    void showMissions(JSON::Value answer);
    void changeTab(int tab);
    void httpRefusedCallback(const Refusal& refusal) override;

    void showPopup(const MissionInfo& mission);
    void requestPutReceived();
    void didReceive(JSON::Value answer);
    void callbackDialog(KemoDialog* dialog);

    void showTutorial();

    TabBar* tabs_ = nullptr;            // child
    MissionIndexLayer* list_ = nullptr; // child
    MissionIndexInfo missions_;
    MissionInfo selected_; ///< the one that was tapped last
};
