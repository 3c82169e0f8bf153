#pragma once

class ZynBattleData;

namespace Zyn {

class Battle;

/// The team's skill gauge. Hits fill it, commands are paid from it.
class SkillPoints {
public:
    static constexpr int kFull = 1000;
    /// Costs and levels count in steps of so many points.
    static constexpr int kStep = 10;

    struct Gain {
        bool skipConstraint = false;
        bool useUnitRate = false; ///< the unit's wider gauge counts, even when it doesn't act
        bool keepSign = false;    ///< also for an actor who turns gains into losses
    };

    explicit SkillPoints(Battle& battle) : battle_(battle) {}

    int points() const { return points_; }
    int level() const { return points_ / kStep; }
    /// Above `kFull` while a wider gauge is filled beyond it.
    int overMax() const { return overMax_; }
    /// Puts back what an earlier wave or a saved battle had. Nothing is shown and no skill answers.
    void restore(int points, int overMax);

    /// Adds or takes points, credited to `unit`, and lets the skills answer that watch the gauge.
    void mAddSkillPoint(int amount, ZynBattleData* unit, Gain gain);
    void mAddSkillPoint(int amount, ZynBattleData* unit = nullptr) { mAddSkillPoint(amount, unit, {}); }
    void mUseSkillPoint(int cost, bool useUnitRate);
    /// Shows and stores the new value, but no skill answers.
    void mSetSkillPointDirect(int points, int overMax);
    /// Whether the gauge is full, as wide as it is for that unit.
    bool mCheckSkillPointMax(const ZynBattleData* unit) const;

    int atLaunch = 0; ///< noted when an action begins, or by a skill; another turns the gauge back to it
    int overMaxAtLaunch = kFull;

private:
    void spend(int amount);
    void earn(int amount, const ZynBattleData* unit, int cap);
    void publish(int change, int cap);

    Battle& battle_;
    int points_ = 0;
    int overMax_ = kFull;
};

} // namespace Zyn
