#pragma once

#include "game/core/screen/GXScene.h"

class KemoDialog;

/// The title for those who are logged in: where the game leads when something went wrong. A tap goes on to
/// the home screen. When the player hasn't come through the first title yet, that one opens.
class TopScene : public gorvanBase::GXScene<TopScene> {
public:
    void initScene() override;
    void update(float seconds) override;
    /// The animation switches the touches on, at its end at the latest.
    bool touchBegan(engine::Touch* touch) override { return true; }
    void touchEnded(engine::Touch* touch) override;
    bool backKey() override;

private:
    enum Tag { kTitleTag = 1, kStartTag = 2, kDialogTag = 3 };

    void startScene();
    void doDialogCallback(KemoDialog* dialog);
};
