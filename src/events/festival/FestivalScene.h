#pragma once

#include "events/festival/FestivalInfo.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

#include <vector>

class FestivalBattleIDSearchLayer;

/// The festivals, at which players ask one another for help against a boss: all that run, or the one with a
/// code that the player was told. A tap opens all about one, and from there it goes into its battle.
class FestivalScene : public gorvanBase::GXScene<FestivalScene>,
                      public HttpJsonloaderDelegate<FestivalScene> {
public:
    void initScene() override;

private:
    enum Tag { kRequestsTag = 1, kDetailTag = 2, kDetailHeadTag = 3, kTabsTag = 4 };
    enum Tab { kRequests, kBattleID };

    void mCreateTabMenuLayer();
    void mCreateBattleIDSearchLayer();
    void mCreateReliefRequestListLayer();
    void mUpdateFestivalsInfo(JSON::Value answer);
    void showMode();

    void mConnectFestivalSearch(const std::string& code);
    void mGetSearchResult(JSON::Value answer);
    bool httpErrorCallback(const FailedRequest& failed) override;

    void mShowFestivalDetail(const FestivalInfo& festival, uint32_t seconds);
    void mCallBackRelieveButton(int64_t festivalId);
    void mCallBackConfirmBoxButton(const FestivalInfo& festival);
    void mCallBackBackButton();

    std::vector<FestivalInfo> festivals_;
    std::string searchedCode_;
    int mode_ = kRequests;
    FestivalBattleIDSearchLayer* search_ = nullptr; // child
};
