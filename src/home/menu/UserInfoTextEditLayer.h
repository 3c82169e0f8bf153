#pragma once

#include "engine/ui/edit_box.h"
#include "game/ui/dialog/ModalLayer.h"

#include <functional>

/// Lets the player type one of the profile's texts. Whether it's good is for the server to say: it knows the
/// limits that the note tells of.
class UserInfoTextEditLayer : public ModalLayer {
public:
    struct Looks {
        std::string text;
        const char* placeholder;
        int longest; ///< that can be typed
        const char* note;
    };
    /// The layer stays until its screen removes it.
    struct Answers {
        std::function<void(const std::string& text)> changed;
        engine::Callback cancelled;
    };

    static UserInfoTextEditLayer* show(engine::Node* screen, const Looks& looks, const Answers& answers);

    UserInfoTextEditLayer(const Looks& looks, const Answers& answers);
    bool backKey() override;

private:
    void tapOk();

    Answers answers_;
    engine::EditBox* field_ = nullptr; // child
};
