#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

class KemoLabelTTF;
class NoticeLayer;

/// The servers are being worked on: says so and for how long, and lets the player ask whether they are back.
class MaintenanceScene : public gorvanBase::GXScene<MaintenanceScene>,
                         public HttpJsonloaderDelegate<MaintenanceScene> {
public:
    void initScene() override;

private:
    void httpMaintenanceView();
    void setLabel(const std::string& message, const std::string& period);
    void menuReconnectCallback();
    void httpMaintenanceCheck();

    void httpSuccessCallback(const HttpConnector& connector) override;
    bool httpErrorCallback(const FailedRequest& failed) override;

    NoticeLayer* notice_ = nullptr;   // child
    KemoLabelTTF* message_ = nullptr; // in it
    KemoLabelTTF* period_ = nullptr;
};
