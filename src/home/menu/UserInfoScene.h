#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/SupporterInfo.h"
#include "game/core/screen/GXScene.h"

#include <vector>

/// The player as others see them, with the ways to change name, comment and title. After each change, done or
/// refused, the screen opens anew and asks the server how things stand.
class UserInfoScene : public gorvanBase::GXScene<UserInfoScene>,
                      public HttpJsonloaderDelegate<UserInfoScene> {
public:
    struct MydataInfo {
        std::string nickname;
        std::string comment;
        int32_t level = 0;
        std::string code;
        UserCardInfo leader;
        HonorInfo honor;               ///< the title that the player wears
        std::vector<HonorInfo> honors; ///< all that the player owns

        static MydataInfo read(JSON::Value user);
    };

    void initScene() override;

private:
    void mCreateUserInfoLayer(JSON::Value answer);

    void mCreateUserInfoNicknameEditLayer();
    void mCreateUserInfoCommentEditLayer();
    void mCreateUserInfoHonorEditLayer();
    void mUpdateNickname(const std::string& nickname);
    void mUpdateComment(const std::string& comment);
    void mUpdateHonor(int32_t honorId);

    /// Goes on when the server has taken the change.
    void didChange(JSON::Value answer);
    void httpRefusedCallback(const Refusal& refusal) override;
    static void mReloadTopLayer();

    MydataInfo user_;
    engine::Weak<engine::Layer> editor_;
};
