#pragma once

#include "events/vote/VoteCharactersLayer.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

class KemoDialog;
class KemoLabelTTF;
namespace engine {
class MenuItem;
}

/// The vote for everybody's favourite: how many points each candidate has, and how many tickets the player
/// gives them.
class VoteScene : public gorvanBase::GXScene<VoteScene>, public HttpJsonloaderDelegate<VoteScene> {
public:
    void initScene() override;

private:
    enum Tag { kPanelTag = 9 };

    void requestGetVoteInfo();
    void didGetVoteInfo(JSON::Value answer);
    void didExecVote(JSON::Value answer);
    void httpRefusedCallback(const Refusal& refusal) override;

    void showEventInfo();
    void showButtons();
    void showHelp();
    void updateSelectedCount(size_t candidate, int32_t count);
    void updateComponent();

    void didTapReset();
    void voteButtonCallback();
    void didCloseConfirmDialog(KemoDialog* dialog);
    void requestExecVote();

    VoteInfo voteInfo_;
    // Children, or below them
    VoteCharactersLayer* list_ = nullptr;
    KemoLabelTTF* left_ = nullptr; ///< the tickets that aren't given yet
    engine::MenuItem *vote_ = nullptr, *reset_ = nullptr;
};
