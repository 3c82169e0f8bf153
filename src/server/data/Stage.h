#pragma once

#include "server/data/Kinds.h"
#include "server/data/Reward.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// Stages and their quests, with all that follows from the few lines that they have in the table "stages".

namespace server {

struct Stage;

struct Enemy {
    int64_t id = 0;                 ///< differs within its quest
    const UnitKind* unit = nullptr; ///< never null
    ValueMediator build;            ///< its line of "enemies" in the table "waves"
    bool isBoss = false;
};

struct Wave {
    int number = 0; ///< from 1
    std::vector<Enemy> enemies;
    int lesson = 0; ///< the tutorial that it plays until the quest is first cleared
    std::optional<Reward> lessonDrop;
    ValueMediator line; ///< in the table "waves"
};

struct Drop {
    Reward reward;
    int percent = 0;
};

struct Quest {
    int64_t id = 0;
    const Stage* stage = nullptr; ///< never null
    int number = 0;               ///< its place in the stage, from 1
    std::string title;
    int strength = 0; ///< the attack that it expects of a unit
    int stamina = 0;  ///< by which it pays experience and coins
    /// The quest that must be cleared before it; 0 for none.
    int64_t after = 0;
    /// It's free until its first clear, and its stage counts as cleared without it.
    bool isExtra = false;
    // The only ones that may enter; empty for all.
    std::vector<std::string> elements;
    std::vector<std::string> rarities; ///< "N"
    std::vector<std::string> groups;   ///< as UnitKind::group

    std::vector<Wave> waves;
    std::optional<Reward> target; ///< the drop that is sure the first time
    std::vector<Drop> drops;
    std::vector<Reward> firstRewards; ///< for the first clear
    std::vector<Reward> prizes;       ///< the same, as the page of the quest's mode promises them
    std::optional<Reward> firstTry;   ///< for the first challenge, won or lost
    ValueMediator line;

    /// Null when no wave has one.
    const UnitKind* boss() const;
    /// The bosses of all waves, or all other enemies.
    int64_t countEnemies(bool areBosses) const;
    /// In stamina, on an ordinary day. A ticket's quest costs none.
    int cost() const;
    bool admits(const UnitKind& unit) const;
    /// It's ranked by the number of launches, or against the clock. The table "modes" has the borders.
    bool isLimitBattle() const;
    bool isTimeAttack() const;
    /// It's played for the soul chips of the team.
    bool isSoulPoker() const;
    /// The story scenes around it, by the names of their scripts: "quest_4_boss", "quest_4_end".
    std::vector<std::string> scenes() const;
    /// Each once: the target, the other drops, and the sleepers that may join.
    std::vector<Reward> possibleDrops() const;
};

struct Stage {
    /// Where the game lists it.
    enum class List {
        Story,
        SideMap,
        Special,
        Ticket,
        Random,
        Tutorial ///< nowhere: the game comes with it, and the server hears nothing of it
    };

    int64_t id = 0;
    List list = List::Story;
    int order = 0; ///< its place in the table, from 1
    std::string title;
    int chapter = 0;
    int difficulty = 1;
    int background = 0;
    std::vector<Quest> quests;
    std::optional<Reward> reward;        ///< for clearing all its quests
    std::optional<Reward> targetsReward; ///< for having all their targets
    ValueMediator line;

    /// Who goes: one of the player's own teams, or one that belongs to the quest.
    enum class Teams { Own = 0, OnePerRank = 1, OnePerFloor = 2, OneForAll = 4 };
    Teams teams() const { return static_cast<Teams>(line.getValue("spot/deck_type").asInteger()); }
    /// The quest with whose clear the stage is cleared; null when it has none of its own.
    const Quest* lastQuest() const;
};

} // namespace server
