#pragma once

#include "game/core/screen/GXScene.h"

/// Where a `RedirectScene` leads. The numbers are fixed: the server names screens by them.
enum class Redirect {
    Top = 1, ///< the title
    MyPage = 2,
    Start = 3, ///< the title boots again
    QuestBridge = 4,
    UnitMenu = 5,
    Adv = 6,
    Maintenance = 7,
    Gasha = 8,
    ChangeGameRegulation = 9,
    UserInfo = 10,
    StageList = 11,
    QuestSelect = 12,
    QuestSupporterSelect = 13,
    QuestDeckSelect = 14,
    GashaIndex = 15,
    QuestStart = 16,
    Upgrade = 17,
    Menu = 19,
    Shop = 20,
    RingExchange = 21,
    PlatinumRingExchange = 22,
    UnitTutorial = 24,
    Tutorial = 25,
    UnitComp = 26,
    ResourceDownload = 27,
    Forbidden = 28,
    UnitSell = 29,
    StageClearCount = 30,
    PointEvent = 31,
    TrialGasha = 32,
    TrialNarrowGasha = 33,
    VoteEvent = 34,
    DefeatEvent = 35,
    RankingEvent = 36,
    CeeLo = 37,
    ServiceClosed = 38,
    PaybackInfo = 39,
};

/// The way from anywhere to a screen that is known by number. It shows a still picture of the screen that is
/// left, and is itself replaced in the next frame.
class RedirectScene : public gorvanBase::GXScene<RedirectScene> {
public:
    /// Where the next redirect leads; the running screen is the one to picture. A number without a screen
    /// leads to the title, since the player can't stay here.
    static void setRedirectSceneID(int id);
    static void setRedirectSceneID(Redirect id) { setRedirectSceneID(static_cast<int>(id)); }

    /// Leaves all screens for the one with that number.
    static void go(int id);
    static void go(Redirect id) { go(static_cast<int>(id)); }

    void initScene() override;

private:
    void redirectScene();

    static int sRedirectSceneID;
    static engine::Ref<engine::Scene> spVisitScene; // held until it's drawn or another takes its place
};
