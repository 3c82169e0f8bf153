#pragma once

#include "game/ui/layout/LytBaseLayer.h"
#include "home/menu/UserInfoScene.h"

/// The player's card in the profile, from the layout "UserInfoLayer.ccbi", with a button beside each thing
/// that can be changed.
class UserInfoLayer : public LytBaseLayer {
public:
    struct Taps {
        engine::Callback nickname, comment, honor;
    };
    static engine::Ref<UserInfoLayer> create(const UserInfoScene::MydataInfo& user, const Taps& taps);

private:
    /// Nodes of the layout.
    enum Tag {
        kLeaderTag = 1001,
        kHonorTag = 1002,
        kUserCodeTag = 1101,
        kRankTag = 1102,
        kNicknameTag = 1103,
        kCommentTag = 1104,
        kEditNicknameTag = 1201,
        kEditHonorTag = 1202,
        kEditCommentTag = 1203,
    };
    std::vector<int> setupLabelTagList() override
    {
        return {kUserCodeTag, kRankTag, kNicknameTag, kCommentTag};
    }

    void setLeaderCardSprite(const UserCardInfo& leader);
    void setHonor(const HonorInfo& honor);
    void showEditButtons(const Taps& taps, bool ownsTitles);
};
