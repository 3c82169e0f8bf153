#pragma once

#include "battle/store/DungeonData.h"

#include <list>

namespace Zyn {

class Battle;

/// What happens on the field by itself: items that drop at set turns, and the blocks in its corners.
class FieldEvents {
public:
    explicit FieldEvents(Battle& battle) : battle_(battle) {}

    /// Both for the quest's present wave. One that is resumed must know its turn.
    void schedule();
    void initStageGimmick();

    /// Counts a turn down.
    void mTurnUpdateFieldEvent();
    /// Starts the first event that is due; true when there was one.
    bool mCheckMovementFieldEvent();
    bool isRunning() const { return running_ != nullptr; }
    /// One frame; true while the running event holds the flow.
    bool stepFieldEvent(float seconds);
    void endFieldEvent();

private:
    enum kFieldEventId : int32_t { kGuideDrop = 7, kItemDrop = 8 };

    struct FieldEventData {
        kFieldEventId kind;
        int waitTurns = 0;
        int repeatCount = 0; // below 0: without end
        DungeonData::ItemUnit itemUnit{};
    };

    void startFieldEvent(FieldEventData& event);
    void dropGuideItem();
    void dropItem(const DungeonData::ItemUnit& item);

    Battle& battle_;
    std::list<FieldEventData> events_;
    FieldEventData* running_ = nullptr;
    float secondsLeft_ = 0;
    std::list<BattleGadgetData> cornerBlocks_;
};

} // namespace Zyn
