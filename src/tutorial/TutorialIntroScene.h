#pragma once

#include "engine/ui/edit_box.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

#include <string>

class KemoLabelTTF;

/// The player reads the terms of use and chooses a name. What makes a good name, only the server knows.
class TutorialIntroScene : public gorvanBase::GXScene<TutorialIntroScene>,
                           public HttpJsonloaderDelegate<TutorialIntroScene> {
public:
    void initScene() override;

private:
    void mAddBackground();
    void mShowContents();
    void mShowNicknameForm();

    void mSubmitNickname();
    void didSubmit(JSON::Value answer);
    void didRefuse(const std::string& message);

    std::string mNickname;
    // Children
    engine::EditBox* nickname_ = nullptr;
    engine::Node* guide_ = nullptr;
    KemoLabelTTF* error_ = nullptr;
};
