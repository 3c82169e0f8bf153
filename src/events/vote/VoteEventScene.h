#pragma once

#include "events/rewards/PointEventLytBuildLayer.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

/// The day of the vote: the points that its quests bring, what they are paid for, and the ways to the quests,
/// to the vote and to the exchange. The points are those of the day's point event.
class VoteEventScene : public gorvanBase::GXScene<VoteEventScene>,
                       public HttpJsonloaderDelegate<VoteEventScene>,
                       private LytBaseLayerDelegate {
public:
    void initScene() override;
    bool backKey() override;

private:
    void onEnter() override;
    void callbackButtonPressdLyt(int tag, engine::Node* sender) override;
    void httpRefusedCallback(const Refusal& refusal) override;

    void showEvent(JSON::Value answer);

    void showHeadContents();
    void showPoints(const std::string& points);
    void showFootContents();

    // The gift for who comes for the first time
    void receiveRewardIfNeeded();
    void receiveRewardFromServer();

    engine::Weak<PointEventLytBuildLayer> banner_; ///< from the first answer on
};
