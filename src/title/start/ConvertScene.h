#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "title/account/AccountSigninForm.h"

class KemoDialog;

/// Brings a player's account from another device to this one.
class ConvertScene : public gorvanBase::GXScene<ConvertScene>,
                     public HttpJsonloaderDelegate<ConvertScene>,
                     public AccountSigninFormListener {
public:
    void initScene() override;
    bool backKey() override;

private:
    void onCancelButton() override;
    void onSubmitButton() override;
    void onSuccessButton() override;

    void submitConvert();
    bool leadsToAnother() const;
    void confirmDialogCallback(KemoDialog* dialog);
    void httpRefusedCallback(const Refusal& refusal) override;
    void successConvert(JSON::Value answer);
    static void resetGlimrockAdventureData();

    AccountSigninForm* form_ = nullptr; // child
};
