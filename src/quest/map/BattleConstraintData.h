#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/CharacterGroups.h"

#include <bitset>
#include <cstdint>
#include <string>
#include <vector>

class LiteralReader;
enum class kBattleConstraint : int32_t; // the battle knows the kinds

/// A rule that soul poker deals out like a card: a row of the quest's table, or one that is in force.
struct BattleConstraintData {
    /// How the parameter joins that of an equal constraint which is in force already.
    enum Overlap : int32_t { kSum = 0, kProduct = 1, kMaximum = 2, kMinimum = 3, kReplace = 4 };

    /// Whom it concerns.
    struct TargetData {
        enum Element { kRed, kBlue, kGreen, kWhite, kBlack, kGold, kSilver, kElements };

        int32_t side = 0; ///< 0: any
        bool checksElement = false;
        std::bitset<kElements> elements;
        bool checksType = false;
        CharacterGroups types;
    };

    int32_t masterId = 0; ///< the same for all that are the same rule
    int32_t id = 0;
    int32_t difficulty = 0;
    kBattleConstraint type{};
    int32_t typeParam = 0; ///< a percentage or a number of hits
    int32_t meritType = 0; ///< chooses its card's picture
    Overlap overlapType = kSum;
    float originParam = 0; ///< as it was dealt
    float param = 0;       ///< with its children
    int32_t turn = 0;      ///< left; with 0 or less it doesn't run out
    bool active = true;
    bool onceOnly = false;     ///< dealt at most once in a battle
    bool instantApply = false; ///< acts when it is dealt and doesn't stay
    std::string name;
    int32_t viewPriority = 0;
    TargetData target;
    std::vector<BattleConstraintData> children; ///< equal ones, stacked on this one

    /// From an entry of "soul_poker_constraints".
    static void read(JSON::Value json, BattleConstraintData& constraint);

    /// Joins the children's parameters with its own.
    void UpdateConstraintParam();
    /// It ends with its last turn. One without turns stays as it is.
    void DecreaseTurn(int32_t turns);

    /// The same rule, or one that does the same to the same units.
    bool CheckSameConstraint(const BattleConstraintData* other) const;
    bool CheckSameElement(const TargetData& other) const;
    bool CheckSameType(const TargetData& other) const;

    /// The whole sentence: for how long, for whom, and what.
    std::string GetConstraintTargetNameData(const LiteralReader* texts);
    std::string GetConstraintTurnName() const;
    std::string GetTargetElementName() const;
    /// The names of the elements that are selected, or of those that aren't.
    std::string GetTargetElementNameParts(bool selected) const;
    std::string GetTargetTypeName() const;
    /// Becomes its `name`. Without texts it is the name that it has.
    std::string GetEffectName(const LiteralReader* texts);
};
