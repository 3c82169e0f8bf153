#pragma once

#include "gacha/draw/GashaShow.h"
#include "game/core/loading/LoadingLock.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "game/core/screen/SubMaintenanceControl.h"

/// Makes the draw that `GashaDraw` names, and shows what has come of it: presentation after presentation, the
/// details of each new unit, and the units that have grown. Then it leads back to where the player chose.
///
/// It also gives the end of the lesson on the gacha (GashaScene_lesson.cpp).
class GashaScene : public gorvanBase::GXScene<GashaScene>,
                   public HttpJsonloaderDelegate<GashaScene>,
                   public SubMaintenanceControl {
public:
    GashaScene();
    ~GashaScene() override;

    void initScene() override;

private:
    enum Tag {
        kEffectTag = 2,
        kLimitBreakTag = 3,
        kGrowthTag = 8,
    };

    void startScene();
    void mGetGashaResult(JSON::Value answer);
    void takeBonuses(JSON::Value answer);
    void httpRefusedCallback(const Refusal& refusal) override;

    // After a presentation each of these steps leads to the next one, and the last to the next presentation.
    void showScene();
    void passedEffect();
    void showDetail();
    void updateShowAutoComp();
    void showResult();
    void showLimitBreakBonusEffect(const LimitBreakResult& change);

    void leave();
    void replaceGashaIndexScene();
    void replaceTrialGashaScene();
    void mRefreshGashaData();
    void didRefresh(JSON::Value answer);
    void fadeOut(const engine::Callback& dark);

    // The lesson: GashaScene_lesson.cpp
    static bool isLesson();
    static void finishLesson();
    void skipDraw();
    void praise();
    void sayGoodbye();

    GashaShow show_;
    LoadingLock loading_; ///< until the first presentation begins
};
