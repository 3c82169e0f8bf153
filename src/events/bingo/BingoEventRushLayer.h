#pragma once

#include "game/ui/dialog/ModalLayer.h"

#include <cstdint>
#include <deque>
#include <vector>

class BingoEventRushLayer;
class GXSSPlayerKemo;

/// A cell that is to be broken.
struct stBreakBlock {
    int32_t column = 0; ///< from the left
    int32_t row = 0;    ///< from the top

    bool operator==(const stBreakBlock&) const = default;
};

/// Who opens the cells that the rush has hit.
class BingoRushObserver {
public:
    virtual void bingoRushBrokeCallback(const stBreakBlock& block, BingoEventRushLayer* rush) = 0;
    /// While it says no, the blocks that were hit wait.
    virtual bool canBreakNextBlock() { return true; }

protected:
    ~BingoRushObserver() = default;
};

/// Covers the screen while the player smashes cells: every tap hits one, and a finger that stays hits ten a
/// second. It keeps the input until it's removed.
class BingoEventRushLayer : public ModalLayer {
public:
    /// Lies over the screen at that z.
    static engine::Ref<BingoEventRushLayer>
    open(engine::Node* screen, int z, const std::vector<stBreakBlock>& blocks, BingoRushObserver& observer);
    BingoEventRushLayer();

    void startRush(const std::vector<stBreakBlock>& blocks, BingoRushObserver& observer);
    int getRemainBreakCount() const { return static_cast<int>(pending_.size() + reserved_.size()); }

    /// The last blow, which takes the place of the pictures around the button.
    void addCharacterAnimation(const engine::Ref<GXSSPlayerKemo>& animation);
    void closeFocus();

    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

private:
    enum Tag { kFocusTag = 1, kButtonTag = 3, kBadgeTag = 4 };

    void touchUpdateForRushMode();
    void reserveBreak();
    void reserveUpdate();
    void breakBlock();
    void observeStartAnimation();
    void showBudge();

    std::deque<stBreakBlock> pending_;
    std::deque<stBreakBlock> reserved_; ///< hit, but not broken yet
    BingoRushObserver* observer_ = nullptr;
    bool isHeld_ = false; ///< the finger has stayed long enough to hit by itself
};
