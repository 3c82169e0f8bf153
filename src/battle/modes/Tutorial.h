#pragma once

#include "battle/kinds/TutorialMessageType.h"
#include "engine/base/geometry.h"

#include <box2d/b2_math.h>
#include <string>
#include <vector>

class ZynBattleData;

namespace Zyn {

class Battle;

/// The balloons and pointers of a wave that is a lesson. `flow/Lessons.cpp` says which message is due,
/// `TutorialMessages.cpp` where it stands and what follows it, `Tutorial_pointers.cpp` what it points at.
class Tutorial {
public:
    /// On the screen. Pointers go with their message; kept ones stay until a later one takes them away.
    enum Tag {
        kBalloonTag = 15,
        kPointerTag = 16,
        kKeptPointerTag = 17,
        kPageTurnerTag = 18, ///< takes all touches while a message waits for a tap
        kDemonstrationTag = 21
    };

    explicit Tutorial(Battle& battle) : battle_(battle) {}

    /// The message that was shown last.
    kTutorialMessageType mTutorialMessageId{};
    /// An action ended under a message, and somebody is still to act.
    bool nextOrderDue = false;
    bool comboPraised = false;
    bool contactSkillFired = false; ///< the lesson of the contact skills has been learnt

    void mInitTutorialMessages();
    /// Nothing happens when it is the one that was shown last.
    void mSetTutorialMessage(kTutorialMessageType id);
    void mTapInTutorialMessage();
    /// Takes balloon and pointers away; true when there was a balloon.
    bool mCleanupTutorialMessage();
    /// Shrinks or grows the demonstration; true when the touch was used for that.
    bool mWipeTutorialEffect(engine::Point touch);
    /// Points at the place where something drops, and keeps the messages about it out of its way.
    void mSetAfterDropMessagePosition(engine::Point drop);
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
    struct TutorialSaveData {
        b2Vec2 position;
        int64_t hp = 0;
        const ZynBattleData* unit = nullptr;
    };

    std::string textOf(kTutorialMessageType id) const;
    void showBalloon(kTutorialMessageType id, bool isReplacing);
    void mEnableTapInTutorialMessage() { tapLocked_ = false; }
    void leaveMessage();
    void restoreField();
    void restoreUnit(ZynBattleData& unit, const TutorialSaveData& saved);

    // Tutorial_pointers.cpp
    void showExtras(kTutorialMessageType id);
    void removeExtras(kTutorialMessageType id);

    Battle& battle_;
    std::vector<std::string> texts_; // by message
    std::vector<TutorialSaveData> saved_;
    bool tapLocked_ = false;
    bool turnStartChecked_ = false;
};

} // namespace Zyn
