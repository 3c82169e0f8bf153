#pragma once

#include "battle/flow/Step.h"
#include "engine/sprite/sprite.h"

namespace Zyn {

class Battle;

/// The counters around the field, and the panel that tells of the wave.
class Hud {
public:
    /// Children of the header.
    enum Tag {
        kEnemyOnesTag = 59,
        kEnemyTensTag = 60,
        kEnemyPlateTag = 61,
        kChipsTag = 62,
        kBossPlateTag = 92
    };

    explicit Hud(Battle& battle) : battle_(battle) {}

    /// Cuts a strip of ten digits down to one.
    static void showDigit(engine::Sprite& strip, int digit);

    /// The counts of dropped units and items, in the footer.
    void addDropCounts();
    void mUpdateDropCount();

    /// Enemies still to come, or in soul poker the chips.
    void mUpdateTopRightCount();
    void mUpdateEnemyCount();
    void mUpdateEnemyCountBG(bool isRed);
    void mUpdateChipPoint(bool withEffect);
    int mGetChipPoint() const;
    void mUpdateComboView(int count);
    /// The first lesson keeps its first combo on the screen, in the HUD under `kHeldComboTag`, to explain it.
    void mClearComboView();
    static constexpr int kHeldComboTag = 17;
    /// The guide's items.
    void mUpdateZNFView();

    void mShowRewardList();
    void mCloseRewardList();
    /// A touch beside the list closes it.
    void touchInRewardList(engine::Point touch);

    // --- The wave's panel (Hud_roundInfo.cpp)

    void mShowRoundInfo();
    void mCreateRoundInfo();
    void mCloseRoundInfo(kStep next);
    void mCloseRoundInfoAuto();

private:
    Battle& battle_;
    engine::Weak<engine::Node> comboView_;
    bool isPlateRed_ = false;
};

int mGetTotalKillCount();
bool mIsLastRound();

} // namespace Zyn
