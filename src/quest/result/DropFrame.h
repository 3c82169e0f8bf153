#pragma once

#include "battle/store/DungeonData.h"
#include "engine/base/callback.h"
#include "engine/scene/node.h"

class GXSSPlayerKemo;

/// What has dropped in the quest, on a grid of five a line: items, then tickets, then units. Each lies
/// covered in its slot until it's revealed.
class DropFrame : public engine::Node {
public:
    explicit DropFrame(const DungeonData::ResultData& result);

    int itemCount() const { return static_cast<int>(items_.size()); }
    int slotCount() const { return static_cast<int>(slots_.size()); }
    bool isNewUnit(int slot) const;
    const QuestCardInfo& unitIn(int slot) const { return cardIn(slot).card; }

    /// Nothing happens to one that is open, or past the last.
    void reveal(int slot);
    bool isRevealing(int slot) const;
    /// Gives the animation to wait for.
    GXSSPlayerKemo* markAsNew(int slot);

    /// At the end of the last line that is seen, the list makes room for the next.
    bool needsScrollAction(int slot) const { return linesAbove(slot) > scrolledLines_; }
    void scrollTo(int slot, const engine::Callback& scrolled);

    /// The units that the player had already rise and fade. Nobody is called when there is none.
    void releaseKnownUnits(const engine::Callback& gone);

    void showConfetti();
    void hideConfetti();

private:
    struct Slot {
        engine::Node* cover = nullptr;
        GXSSPlayerKemo* content = nullptr;
    };

    void createItemDisplayFrame(size_t drops);
    void addCovers();
    static int linesAbove(int slot);
    const DungeonData::ResultCardData& cardIn(int slot) const;

    std::vector<DungeonData::ContentData> items_;
    std::vector<DungeonData::ResultCardData> cards_;
    std::vector<Slot> slots_;
    engine::Node* grid_ = nullptr; // scrolls
    int scrolledLines_ = 0;
    engine::Weak<engine::Node> confetti_;
};

/// A unit that is new to the player steps forward, and says a line.
class NewUnitCard : public engine::Node {
public:
    explicit NewUnitCard(const QuestCardInfo& card);
    /// Fades, calls back, and removes itself.
    void close(const engine::Callback& closed);

private:
    // Children
    engine::Node *ground_, *figure_, *window_, *message_;
};
