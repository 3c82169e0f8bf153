#pragma once

#include "game/core/json/JSON.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

class AccountCreateLayer;

/// Gives the player a password with which another device can take the account over.
class AccountCreateScene : public gorvanBase::GXScene<AccountCreateScene>,
                           public HttpJsonloaderDelegate<AccountCreateScene> {
public:
    struct AccountInfo {
        std::string userCode;
        std::string passcode; ///< proposed by the server; kept nowhere
        bool exists = false;  ///< the player has had a password before
    };

    void initScene() override;

private:
    void mShowContents(JSON::Value answer);
    void httpRefusedCallback(const Refusal& refusal) override;
    void goBack();
    void showHelp();
    void httpPostAccount();
    void mShowPostAccountDialog(JSON::Value answer);
    void showFailure();

    AccountInfo account_;
    int32_t mHelpId = 0;
    int32_t mHelpCategoryId = 0;
    AccountCreateLayer* layer_ = nullptr; // child
};
