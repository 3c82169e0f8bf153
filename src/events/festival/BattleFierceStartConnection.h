#pragma once

#include "events/festival/FestivalTeam.h"
#include "game/core/loading/LoadingLock.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

/// The way into a festival's battle: asks the server to begin it, and loads what it needs.
class BattleFierceStartConnection : public gorvanBase::GXScene<BattleFierceStartConnection>,
                                    public HttpJsonloaderDelegate<BattleFierceStartConnection> {
public:
    static constexpr int32_t kNone = -1;
    /// The festival to begin; each start uses it up.
    static inline int64_t festivalID = kNone;
    /// Who fights it; used up as well. A refused start leaves it for the next choice.
    static inline FestivalTeam festivalTeam;

    void initScene() override;

private:
    void sendStart();
    void didStart(JSON::Value answer);
    void enterWhenLoaded();
    void httpRefusedCallback(const Refusal& refusal) override;
    void backToChoice();

    FestivalTeam team_;
    LoadingLock loading_;
};
