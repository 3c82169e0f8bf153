#pragma once

#include "battle/store/DungeonData.h"
#include "battle/store/QuestExits.h"
#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "framework/ui/GXInteractionControl.h"
#include "quest/result/GrowthUnits.h"

class DropFrame;
class GoldFrame;
class GrowthPage;
class NewUnitCard;
class ResultTaps;
class TitleFrame;
class UserExpFrame;

/// The result of the session's quest, over the battle: the team's growth, the player's experience, gold and
/// drops, the units that have taken in their doubles, and the final screen, from which one of the exits is
/// taken. A quest that was given up has only one page.
///
/// The pages draw; this class says when. It asks nothing of the server.
class DivergenceQuestResultLayer : public engine::Layer {
public:
    using User = DungeonData::UserData;

    static engine::Ref<DivergenceQuestResultLayer> create(const QuestExits& exits)
    {
        return engine::make<DivergenceQuestResultLayer>(exits);
    }
    explicit DivergenceQuestResultLayer(const QuestExits& exits);

    /// The player before the quest.
    void setBeforeUserData(const User& before) { before_ = before; }
    /// Has the stage list explain abilities when the player has just reached the rank for them.
    void setLimitBreakHelp();
    /// Shows made-up numbers, which it writes into the session.
    void setDebugMode(bool on) { isDebugMode_ = on; }
    /// Takes the touches from the screen, for good, and begins. The caller then adds the layer to it.
    void setScene(engine::Node* screen);

    /// What it's doing, in the order in which things happen.
    enum class kEvent {
        Idle,
        GrowthUnitsInit,
        GrowthUnitsWait,
        NextUserExpAndBonusPageInit,
        NextUserExpAndBonusPageWait,
        UserExpInit,
        UserExpWait,
        UserLevelUp,
        UserLevelPopTapWait,
        GoldBonusInit,
        GoldBonusWait,
        Gold,
        GoldWait,
        Item,
        ItemWait,
        UnitInit,
        Unit,
        UnitWait,
        NewUnit,
        NewUnitWait,
        UnitNext,
        ItemScroll,
        Finish,
        AutoComp,
        End,
    };
    kEvent currentEvent() const { return current_; }

    void update(float seconds) override;
    bool touchBegan(engine::Touch*) override { return true; }
    void touchEnded(engine::Touch*) override;
    std::string_view purposeAt(engine::Point) const override;
    bool backKey() override;

private:
    enum Z {
        kGrowthPageZ = 7,
        kBackgroundZ = 13,
        kFrameZ = 18,
        kPointerZ = 30,
        kMessageZ = 39,
        kAutoCompZ = 41,
        kLevelUpZ = 43,
        kShadeZ = 44,
        kGiveUpZ = 46,
        kTapsZ = 47,
        kPopupZ = 100'001,
        kTopZ = 100'023,
    };

    // --- The machine

    /// It's taken up in the next frame. Requests lead forward only, but for those among the drops.
    void setChangeEvent(kEvent event);
    engine::Callback request(kEvent event);
    /// Once, when the event has come.
    void beginEvent();
    /// A tap hurries what is moving.
    void updateEventSkip();
    void touchDelay() { setTouchable(true); }

    // --- The pages (DivergenceQuestResultLayer_pages.cpp)

    void startQuestResult();
    void showBackgroundImage();
    void updateEventGrowthUnits();
    void updateEventNextUserExpAndBonusPageWait();
    void updateEventUserExpInit();
    void afterUserExpGauge();
    void updateEventUserLevelUp();
    void updateEventGoldBonus();
    void endGoldBonusCallback();
    void updateEventItem();
    void updateEventUnit();
    void updateEventNewUnit();
    void updateEventNewUnitPreview();
    void updateEventNewUnitCard();
    void updateEventUnitNext();
    /// In every frame: goes on when the gold or a drop has come to rest.
    void watchAnimations();
    /// By way of a scroll, where the slot needs one.
    void needsScrollAction(kEvent next);
    void skipNextItem();
    void skipNextUnit();

    // --- The end (DivergenceQuestResultLayer_end.cpp)

    void addQuestResultEndTapButton();
    void updateEventAutoCompInit();
    void updateEventAutoComp();
    void moveAndRemoveResultLayers(bool oneByOne);
    void questResultEnd();
    void nextSceneCallBack();
    void nextStageMapScene();
    void startQuestGiveUp();
    void resultGiveUpNextSecene();
    void showSpecialStageTutorial(const char* picture);
    void waitSpecialStageTutorial();
    void closeSpecialStageTutorial();

    // --- The guide (DivergenceQuestResultLayer_tutorial.cpp)

    /// True while the guide is speaking, and everything else waits.
    bool tutorialSequenceStep();

    QuestExits exits_;
    User before_;
    std::vector<GrowthUnits::Unit> growthUnits_;
    gorvanBase::InteractionControl screenTouches_;
    bool isDebugMode_ = false;
    bool isResultTutorial_;
    size_t tutorialStep_ = 0;

    kEvent current_ = kEvent::Idle;
    kEvent requested_ = kEvent::Idle;
    kEvent afterScroll_ = kEvent::Idle;
    bool hasBegun_ = true; // the current event
    bool goldSkipped_ = false;
    int slot_ = 0; // of the drop that is being revealed

    ResultTaps* taps_; // child
    engine::Weak<engine::Node> firstPage_;
    engine::Weak<GrowthPage> growth_; // the first page, but for a character battle
    engine::Weak<TitleFrame> title_;
    engine::Weak<UserExpFrame> exp_;
    engine::Weak<GoldFrame> gold_;
    engine::Weak<DropFrame> drops_;
    engine::Weak<NewUnitCard> newUnit_;
    engine::Weak<engine::Node> goldBonus_;
    engine::Weak<engine::Node> autoComp_;
    engine::Weak<engine::Node> finalScreen_;
    engine::Weak<engine::Node> guideBox_, guidePointer_;
    engine::Weak<engine::Node> lessonShade_, lessonPicture_;
};
