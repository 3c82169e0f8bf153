#pragma once

#include "game/core/json/JSON.h"

#include <cstdint>
#include <optional>
#include <string>

/// One skill of a unit, as the unit screens describe it.
struct SkillInfo {
    int32_t skillId = 0; ///< 0 without a skill
    int32_t iconNumber = 0;
    bool enabled = false;
    bool special = false;
    bool isLinkSkill = false;
    std::string movementKind;
    std::string effectKind;
    std::string actionKind;
    std::string skillKind;
    int32_t exp = 0;
    int32_t level = 0;
    int32_t levelUpNeedExp = 0;
    int32_t currentLevelStartExp = 0;
    int32_t cost = 0;
    std::string name;
    std::string ruby; ///< how the name is read; when empty, the skill's data file tells it
    std::string description;

    bool isPresent() const { return skillId > 0; }

    // What the server left out is taken from the skill's data file.
    std::string getName() const;
    std::string getRuby() const;
    int32_t getCost() const;
    std::string getExponent() const; ///< what the skill does, with its reserved words replaced

    /// The data file of a skill.
    static std::optional<JSON::Parser> skillJson(int32_t skillId);
    /// The description, or the one of the data file when it is empty, with its reserved words replaced.
    static std::string exponentOf(int32_t skillId, const std::string& description);
};
