#pragma once

#include "game/core/screen/GXScene.h"

class KemoDialog;

/// The player's account has moved to another device. Here only support can help.
class ForbiddenScene : public gorvanBase::GXScene<ForbiddenScene> {
public:
    void initScene() override;

    /// What the player reads, with the code that support asks for.
    static std::string messageFor(const std::string& userCode);

private:
    void DialogDraw();
    void dialogCallback(KemoDialog* dialog);
};
