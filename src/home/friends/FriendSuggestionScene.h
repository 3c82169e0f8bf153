#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

class MenuSpriteButtonKemo;

/// After a quest with a stranger's unit: does the player want to be friends? Whatever the answer, the choice
/// of quests follows.
class FriendSuggestionScene : public gorvanBase::GXScene<FriendSuggestionScene>,
                              public HttpJsonloaderDelegate<FriendSuggestionScene> {
public:
    FriendSuggestionScene();
    void initScene() override;
    bool backKey() override;

private:
    engine::Ref<engine::Layer> createSuggestion();
    void showSupporter(engine::Node* layer);

    void tapYes();
    void tapNo();
    /// True for the first of all answers.
    bool takeAnswer();
    void didApply(JSON::Value answer);
    void httpRefusedCallback(const Refusal& refusal) override;
    void tellAndLeave(const std::string& text);
    void mGotoNextScene();

    engine::Weak<MenuSpriteButtonKemo> answers_;
};
