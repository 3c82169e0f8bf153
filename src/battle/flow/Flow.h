#pragma once

#include "battle/flow/Step.h"
#include "battle/kinds/Basics.h"
#include "battle/view/Dialogue.h"

#include <initializer_list>
#include <source_location>
#include <string>

class ZynBattleData;

namespace Zyn {

class Battle;

/// Leads a wave from step to step, a frame at a time.
///
///     Intro > BattleStart > TurnStart > Order > WaitOperate > Operate > Battle > ActionEnd > TurnEnd
///                               ^                    ^                               |          |
///                               |                    '-------------------------------'          |
///                               '-------------------------- NextRound --------------------------'
///
/// A step is a list of workers. One that has work (a skill plays, a unit dies) ends the frame, and the next
/// frame goes down the list again from its top; `Once` keeps the workers from repeating themselves.
class Flow {
public:
    /// Seconds. A unit that lets its turn pass takes that long over it.
    static constexpr float kShortestPose = 1 / 60.0f;

    explicit Flow(Battle& battle) : battle_(battle) {}

    void updateScene(float seconds);

    kStep getStep() const { return mStep; }
    bool isIn(std::initializer_list<kStep> steps) const;
    /// Takes down what the old step showed and puts up the new one's.
    void changeStep(kStep next);
    /// Whether a skill's button may be used now.
    bool isOperational() const;
    /// Goes on after the wave's opening: to its information, if it has skills of its own.
    void checkRoundSkillInfoStepChange();

    /// The line of the flow at which the last frame ended, for whoever wonders why nothing moves.
    std::string holder() const;

    /// The unit has had its go: it is picked no more, and has one action less.
    void mSuspensionCharacter(ZynBattleData& unit);
    /// The same for one that doesn't move at all.
    void letTurnPass(ZynBattleData& unit);

    // --- The wave's end

    /// Decides the wave, if one side has nobody left; true when it did.
    bool judgeGameover();
    enum class Result { Won = 1, Lost = 2 };
    void gameEndProcess(Result result);
    /// Goes on after the decision: closes a wave that is won, offers a continue for one that is lost.
    void preCloseBattleScene();
    /// Hands the wave's result to the quest, and leaves for the next wave or the quest's result.
    void closeBattleScene();
    void callNextScene();
    /// For a resumed wave: if it was decided or given up already, closes it after `delay` seconds.
    void closeIfDecided(float delay);
    /// A festival's battle has no result: it ends at home.
    static void leaveFestival();
    /// A continue has been paid: the team comes back, and a new turn begins.
    void continueWave();
    void rebornMyCharacters();
    void mSaveBattleResumeData();

    /// Counts down the time for which an action's result is shown; true while it lasts.
    bool mExecResultLayer();
    /// A tap cuts that time short.
    void hurryResult();

    bool loseMenuShown = false;
    /// A touch that is let pass before a skill's target can be chosen.
    float selectionCountdown = 0;

private:
    /// The screen's action that leads on to the next wave.
    static constexpr int kNextSceneTag = 32;

    /// Passes on whether a worker has work, and notes where.
    bool waitsFor(bool works, std::source_location where = std::source_location::current());

    void beginFrame();
    void workStep(float seconds);
    void leaveStep(kStep next);
    void enterStep(kStep next);

    // The steps. Those that answer `bool` under a name of their own say whether they have work, and so end
    // the frame; `updateScene_TurnEnd` and `updateScene_BattleEnd` say whether they are through.
    void updateIntro();
    void updateBattleStart();
    bool beginsDialogue(Dialogue::Type type);
    void updateDialogue();
    void updateRoundInfo();
    void updateTurnStart(float seconds);
    bool playsTurnStartSkills(float seconds);
    bool settlesDeathsAtTurnStart();
    void finishTurnStart();
    void updateOrder();
    void updateWaitOperate(float seconds);
    void updateExtraWaitTap();
    void updateExtraWaitTapEnd(float seconds);
    void updateTurnEnd(float seconds);
    bool updateScene_TurnEnd(float seconds);
    void updateRepop(float seconds);
    void updateLifePointConfirm(float seconds);
    void updateLoseWait();
    void updateScene_ContinueSkillCheck(float seconds);

    // Workers that several steps share.
    bool isHeld() const;
    bool playsSkillsAfterDeaths();
    bool playsFieldConditionSkills();
    bool callsReinforcements(kBattleSideId side);
    bool wallsHaveCalled() const;
    /// Deals a constraint, then lets the enemies in that walls have `called` or whose time has come.
    bool callsEnemiesFromWalls(bool called);

    // Flow_action.cpp
    void updateScene_Operate(float seconds);
    void updateScene_Battle(float seconds);
    bool posesForLaunch(float seconds);
    /// False while something is still to be shown at the move's end.
    bool endsMove();
    bool mCheckBattleContinue();
    void updateActionEnd(float seconds);
    bool updateScene_BattleEnd(float seconds);
    bool playsActionEndSkills(float seconds);
    bool windsActionUp(bool goesAgain);
    bool advancesOrderLater(bool goesAgain);
    /// Starts the next action or the turn's end; false when a lesson has to be tapped away first.
    bool handsOver(bool lessonShown);

    // Flow_end.cpp
    void mBattleEndSkillActivateAndCloseBattle();
    void mCreateQuestResult();

    Battle& battle_;
    kStep mStep = kStepIntro;
    bool mCloseRequested = false;
    bool mStartHold = false; // a resumed wave that was decided already never starts
    bool questResultCreated_ = false;
    std::source_location holder_;
    int heldFrames_ = 0;
};

} // namespace Zyn
