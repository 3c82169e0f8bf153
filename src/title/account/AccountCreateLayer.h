#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"

#include <string>

/// What the player reads before a password for another device is made, and then the password itself.
class AccountCreateLayer : public engine::Layer {
public:
    /// `issue` is called when the player wants the password.
    static engine::Ref<AccountCreateLayer> create(const engine::Callback& issue);

    void setResult(const std::string& userCode, const std::string& password);

private:
    engine::Node* mShowBackgroundImage();
    void mShowText();
    void mShowButtons();
    void askToIssue();
    void mShowResultButtons();
    void copyClipBoard();
    void nativeCallMail();

    engine::Callback issue_;
    std::string userCode_, password_;
};
