#pragma once

#include "game/core/screen/GXScene.h"

class KemoLabelTTF;
class NoticeLayer;

/// The game has ended for good. Who has paid for something not used yet finds the way to a refund here.
class ServiceClosedScene : public gorvanBase::GXScene<ServiceClosedScene> {
public:
    void initScene() override;

private:
    void httpServiceClosedView();
    void setLabel(const std::string& message);
    static void menuPaybackButtonCallback();

    NoticeLayer* notice_ = nullptr;   // child
    KemoLabelTTF* message_ = nullptr; // in it
};
