#pragma once

#include "game/ui/web/WebPageScene.h"

/// A page of the game server between the bars; `MenuWebVisit` says which one. It may close the screen by the
/// link "nativecall://Close".
class MenuWebCommonScene : public WebPageScene<MenuWebCommonScene> {
public:
    ~MenuWebCommonScene() override;
    void initScene() override;

private:
    bool nativeCall(const std::string& argument);
};
