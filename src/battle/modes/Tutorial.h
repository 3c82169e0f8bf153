#pragma once

#include "battle/store/TutorialMode.h"
#include "engine/base/geometry.h"

namespace Zyn {

class Battle;

/// The balloons and pointers of a wave that is a lesson. The flow says which message is due.
class Tutorial {
public:
    explicit Tutorial(Battle& battle) : battle_(battle) {}

    /// The message that was shown last; 0: none.
    int mTutorialMessageId = 0;
    /// An action ended under a message, and somebody is still to act.
    bool nextOrderDue = false;
    bool comboPraised = false;
    bool contactSkillFired = false; ///< the lesson of the contact skills has been learnt

    void mInitTutorialMessages();
    void mSetTutorialMessage(int id);
    void mTapInTutorialMessage();
    /// Takes balloon and pointers away; true when there was a balloon.
    bool mCleanupTutorialMessage();
    /// Shrinks or grows the demonstration; true when the touch was used for that.
    bool mWipeTutorialEffect(engine::Point touch);
    /// Points at the waiting drop, and keeps its messages out of its way.
    void mSetAfterDropMessagePosition();
    void mSetBattleItemMessagePosition(engine::Point item);
    /// Notes the field at a launch, so that the player can try the move again.
    void mTutorialSave();
    /// The message after such a second try; true when there is one.
    bool mSetTutorialResetMessage();
    /// The messages of a wave's first turn; true when one is shown.
    bool mTurnStartTutorialCheck(bool restarted);
    /// Goes on to the lesson of the next wave.
    void mSetTutorialMode();

private:
    [[maybe_unused]] Battle& battle_;
};

} // namespace Zyn
