#pragma once

#include "framework/ui/GXInteractionControl.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

class MenuSpriteButtonKemo;

/// The first team before its first quests. Nothing can be changed yet: the guide shows the supporter, and
/// then the button that starts the quest.
class QuestDeckSelectTutorialScene : public gorvanBase::GXScene<QuestDeckSelectTutorialScene>,
                                     public HttpJsonloaderDelegate<QuestDeckSelectTutorialScene> {
public:
    void initScene() override;

private:
    void mCreateQuestDeckSelectTutorialScene();
    void mShowGotoQuestButton();
    void mShowMessageZNF01();
    void mShowMessageZNF02();
    void gotoQuestScene();
    void mFadeOutCompletedCallback();

    gorvanBase::GXInteractionControl<QuestDeckSelectTutorialScene> touches_;
    MenuSpriteButtonKemo* start_ = nullptr; // child
};
