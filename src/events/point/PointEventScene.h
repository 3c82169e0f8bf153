#pragma once

#include "events/rewards/EventRewardList.h"
#include "events/rewards/PointEventData.h"
#include "events/rewards/PointEventLytBuildLayer.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

/// The day's point event: how far all players and the player alone have come, and what that brings. The four
/// kinds of events look different, each by its own layout and pictures:
///
/// - points: two tabs of rewards, one for what all players earn together
/// - exchange: the rewards that the points buy
/// - damage: the same two tabs, and a boss that all players wear down
/// - custom: the way to the unit that the event lends, and to the energy that builds it
class PointEventScene : public gorvanBase::GXScene<PointEventScene>,
                        public HttpJsonloaderDelegate<PointEventScene>,
                        private LytBaseLayerDelegate {
public:
    void initScene() override;
    bool backKey() override;

private:
    enum Tag { kBannerTag = 7, kReceiveAllTag = 11 };

    void onEnter() override;
    void callbackButtonPressdLyt(int tag, engine::Node* sender) override;
    void httpRefusedCallback(const Refusal& refusal) override;

    void showEvent(JSON::Value answer);
    void showNewState();

    // What there is to see: PointEventScene_contents.cpp
    void showContents();
    void showMainBg();
    void showRewards();
    void showPoint();
    void showSurroundings();
    void showBoss();
    void showReceiveAll();
    EventRewardList::Row createRow(const tRewardInfo& reward) const;
    std::string getConditionOf(const tRewardInfo& reward) const;
    bool showsTotal() const { return side_ == tRewardInfo::kTotal; }

    // What a visit begins with: PointEventScene_arrival.cpp
    void showBeforeMainContentsDisplayIfNeeded();
    void showEventEffect();
    void didShowEventEffect();
    void announceFirstReward();
    void receiveFirstReward();
    void showLentUnit();

    // What the player taps
    void receiveAll();
    void httpPointEventGetReward(const std::vector<PointEventData::Wanted>& wanted);
    void share(const char* path);
    void openSharing(JSON::Value answer);
    void questCallback();
    void helpCallback();

    int32_t side_ = tRewardInfo::kPersonal; ///< whose rewards are seen: `tRewardInfo::Type`
    // Children, from the first answer on.
    engine::Weak<PointEventLytBuildLayer> banner_;
    engine::Weak<EventRewardList> list_;
};
