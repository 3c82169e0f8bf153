#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

/// The menu: everything that has no tab of its own. The last row leads back to the title.
class MenuScene : public gorvanBase::GXScene<MenuScene>, public HttpJsonloaderDelegate<MenuScene> {
public:
    void initScene() override;
    void onEnter() override;
    bool backKey() override;

private:
    /// What the row of that number does.
    void updateScene(int entry);

    /// Opens a page whose address the server knows.
    void linkToUrl(const char* path);
    void openUrl(JSON::Value answer);

    void mConfirmToRebootCallback();
};
