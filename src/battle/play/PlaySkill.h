#pragma once

#include "battle/play/ContactRules.h"
#include "battle/play/SkillRecord.h"
#include <optional>

namespace Zyn {

/// A record on its way to become the running activation.
struct Playing {
    /// A unit that the skill throws at another.
    struct Throw {
        ZynBattleData* unit = nullptr;
        engine::Point target;
        std::optional<engine::Point> landing; ///< none: it is used up
    };

    Battle& battle;
    SkillRecord record;

    bool validAttacker = false;
    bool effectsAllowed = true; ///< by the player's options
    bool heals = false;         ///< no combo, and nobody answers
    bool hitMarks = false;
    int comboBefore = 0;
    std::optional<Throw> thrown;
    SourceDamageStateData sourceDamage;
    engine::Point hitPosition; ///< from where the skill strikes
    int delay = 0;             ///< frames that pass before the skill acts
};

enum class Played {
    Runs,    ///< the activation runs, and gets the end that all records share
    Smashed, ///< it runs, and needs nothing more
    Done,    ///< on to the next record
};

/// Makes a record that has passed all gates the running activation. False when the next record may play.
bool playRecord(Battle& battle, SkillRecord record);
/// Books what the record's skill does, and starts what shows it.
Played playSkill(Playing& playing);
/// The middle part of that: damage, states and answers for each target.
void bookSkill(Playing& playing);

/// There is one, and it doesn't stand by.
bool hasValidAttacker(const Battle& battle, const SkillRecord& record);
bool isSmash(const SkillRecord& record);
bool isHealing(const BattleSkillData& data);
/// Adds one to the combo; or takes one, for an attacker who counts down from a hundred.
void countOneHit(Playing& playing);

} // namespace Zyn
