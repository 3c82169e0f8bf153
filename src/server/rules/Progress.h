#pragma once

#include "server/rules/Account.h"

#include <cstdint>
#include <map>

namespace server {

/// What a player has achieved in one quest.
struct QuestRecord {
    int64_t clears = 0;
    int64_t aims = 0; ///< a bit for each aim that has been met, in the order of the table
    bool hasTarget = false;
};

/// Whether a line of a table is cheap today, by its "cheap": {"every": 3, "day": 0}. The player's own days
/// count.
bool isCheapDay(const Player& player, ValueMediator line);

/// How far a player has come: which stages and quests are open and cleared, and what they cost today.
/// Reads the store once; points to the account.
class Progress {
public:
    /// With its clear the lessons of the first stage are over, and all else opens.
    static constexpr int64_t kLastLesson = 1000103;

    explicit Progress(Account& account);

    QuestRecord record(const Quest& quest) const;
    void save(const Quest& quest, const QuestRecord& record);
    /// Counts the quest, and all that lead to it, as cleared. Pays nothing.
    void skipTo(const Quest& quest);

    bool isCleared(int64_t questId) const;
    bool isCleared(const Stage& stage) const;
    bool isOpen(const Quest& quest) const;
    bool isOpen(const Stage& stage) const;
    /// Only for today: who has come as far as the stage before it may look in on its `early` days.
    bool isOpenEarly(const Stage& stage) const;
    bool hasAllAims(const Quest& quest) const;
    /// False for a stage without any.
    bool hasAllTargets(const Stage& stage) const;

    /// What its stamina is multiplied by: 0.5 on a stage's cheap day, 0 for an extra quest until its first
    /// clear.
    double staminaFactor(const Stage& stage) const;
    double staminaFactor(const Quest& quest) const;
    int64_t staminaPrice(const Quest& quest) const;

private:
    Account& account_;
    std::map<int64_t, QuestRecord> records_; // by quest
};

} // namespace server
