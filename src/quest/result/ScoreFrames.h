#pragma once

#include "battle/store/DungeonData.h"
#include "quest/result/ExpGauge.h"

// The upper half of the result's second page: the quest's title, the player's experience, and the gold.

class GXSSPlayerKemo;
class KemoLabelTTF;

/// Comes down from above.
class TitleFrame : public engine::Node {
public:
    TitleFrame(int32_t chapterId, const std::string& title);
    void leave();
};

class UserExpFrame : public engine::Node {
public:
    using User = DungeonData::UserData;
    UserExpFrame(const User& before, const User& after, int32_t gained);

    bool isUserLevelUp() const { return after_.level > before_.level; }

    void showUserExpGauge();
    void animateUserExpProgressBar(const engine::Callback& filled);
    /// Counts down what is missing to the next rank, as the gauge stands now.
    void followGauge();
    /// `filled` isn't called then.
    void skipUserExpGauge();
    void showLevel(int32_t level);

private:
    void showMissing(int64_t exp);
    void stand();

    User before_, after_;
    int32_t gained_;
    bool isMoving_ = false;
    // Nodes of the frame
    engine::Node* plate_;
    GaugeSound* sound_;
    ExpGauge* gauge_ = nullptr;
    engine::Node* level_ = nullptr;
    KemoLabelTTF* missing_ = nullptr;
};

class GoldFrame : public engine::Node {
public:
    /// `bonus` is added to the purse, but isn't counted out. The purse holds `most`.
    GoldFrame(int32_t owned, int32_t gained, int32_t bonus, int32_t most);

    /// Lets the counter roll to what was gained, or shows that at once.
    void setChengeGoldSlot(bool animated);
    bool isRolling() const;
    /// Only the first call does.
    void addUpChengeCurrentGold();

private:
    int32_t gained_;
    std::optional<int64_t> sum_; // until it's shown
    // Nodes of the frame
    KemoLabelTTF* purse_;
    GXSSPlayerKemo* counter_;
};
