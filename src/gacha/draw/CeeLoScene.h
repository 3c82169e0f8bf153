#pragma once

#include "battle/store/QuestFinishRecords.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/loading/LoadingLock.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/UserCardInfo.h"
#include "game/core/screen/GXScene.h"
#include "game/core/screen/SubMaintenanceControl.h"

#include <string>
#include <vector>

/// What a throw of the dice has brought: a unit, or a ticket for the shop of the dice.
struct CeeLoExecInfo {
    std::vector<int32_t> pips; ///< of each die
    int32_t firstIntro = 0;    ///< numbers of the animations that come before the dice
    int32_t secondIntro = 0;
    int32_t ticketType = 0; ///< 0: a unit was won
    bool isNew = false;
    UserCardInfo unit;
    std::vector<QuestFinishRecords::ResultCardData> grownUnits;

    static CeeLoExecInfo ParseExecInfo(JSON::Value answer);
};

/// The gacha's game of dice. It makes the throw that `CeeLoDraw` names, and shows it: the host, the dice, and
/// what they have brought. The functions of the show stand in the order in which they are called; each gives
/// false when it has nothing to show.
class CeeLoScene : public gorvanBase::GXScene<CeeLoScene>,
                   public HttpJsonloaderDelegate<CeeLoScene>,
                   public SubMaintenanceControl {
public:
    CeeLoScene();
    ~CeeLoScene() override;

    void initScene() override;

private:
    enum Tag { kAnimationTag = 1, kGrowthTag = 3, kButtonTag = 4 };

    void requestCeeLoExec();
    void didSuccessCeeLoExec(JSON::Value answer);
    void httpRefusedCallback(const Refusal& refusal) override;

    void manageEffect();
    bool showFirstIntro();
    bool showSecondIntro();
    bool showDice();
    bool showPrize();
    bool showPrizeClosely();
    bool showDetail();
    bool showGrowth();
    void finish();

    /// Takes the place of the animation before it; at its end, or at a tap, the show goes on.
    GXSSPlayerKemo* play(const std::string& animation, const GXSSTextureChangeDataKemo* change = nullptr,
                         int times = 1);
    void addUnitParts();
    void nextCallback();
    void closeLayerCallback();
    bool hasTicket() const { return result_.ticketType > 0; }
    GXSSTextureChangeDataKemo prizePictures() const;

    CeeLoExecInfo result_;
    size_t step_ = 0;
    LoadingLock loading_; ///< until the show begins
};
