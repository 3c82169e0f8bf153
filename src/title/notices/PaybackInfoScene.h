#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

#include <array>
#include <string>

struct UserInfo;

/// How players get back what they have paid, after the game has ended.
class PaybackInfoScene : public gorvanBase::GXScene<PaybackInfoScene>,
                         public HttpJsonloaderDelegate<PaybackInfoScene> {
public:
    PaybackInfoScene();
    ~PaybackInfoScene() override;
    void initScene() override;
    bool backKey() override;

    /// The operators' seven texts with the player's own numbers in place of the fourth.
    using Texts = std::array<std::string, 7>;
    static std::string bodyOf(const Texts& texts, const UserInfo& user, const std::string& userCode);

private:
    void httpPaybackView();
    void httpSuccessCallback(const HttpConnector& connector) override;
    bool httpErrorCallback(const FailedRequest& failed) override;
    void mCreateDialogLayer(const Texts& texts);
    void menuCallBack();
};
