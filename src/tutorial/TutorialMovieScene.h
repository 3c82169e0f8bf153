#pragma once

#include "game/core/screen/GXScene.h"

class GXSSPlayerKemo;

/// The film that new players see before their first lesson.
class TutorialMovieScene : public gorvanBase::GXScene<TutorialMovieScene> {
public:
    void initScene() override;
    void update(float seconds) override;

private:
    GXSSPlayerKemo* film_ = nullptr; // child
};
