#pragma once

namespace Zyn {

class Battle;

/// What happens on the field by itself: items that drop at set turns, and the blocks in its corners.
class FieldEvents {
public:
    explicit FieldEvents(Battle& battle) : battle_(battle) {}

    /// Both for the quest's present wave.
    void schedule();
    void initStageGimmick();

    /// Counts a turn down.
    void mTurnUpdateFieldEvent();
    /// Starts the first event that is due; true when there was one.
    bool mCheckMovementFieldEvent();
    bool isRunning() const;
    /// One frame; true while the running event holds the flow.
    bool stepFieldEvent(float seconds);
    void endFieldEvent();

private:
    [[maybe_unused]] Battle& battle_;
};

} // namespace Zyn
