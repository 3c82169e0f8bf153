#pragma once

#include <cstdint>

enum class kBattleSideId : int32_t { None = 0, Own = 1, Enemy = 2 };

/// Walls and neutral gadgets have no opponent.
constexpr kBattleSideId opposite(kBattleSideId side)
{
    using enum kBattleSideId;
    return side == Own ? Enemy : side == Enemy ? Own : side;
}

/// No element has the number 6.
enum class kElement : int32_t {
    None = 0,
    White = 1,
    Black = 2,
    Green = 3,
    Blue = 4,
    Red = 5,
    Gold = 7,
    Silver = 8
};

constexpr bool isElement(kElement element)
{
    using enum kElement;
    return (element >= White && element <= Red) || element == Gold || element == Silver;
}

/// How an attacker's element fares against a defender's.
enum class kRelation : int32_t { Weak = -1, Neutral = 0, Strong = 1 };

/// Red beats green beats blue beats red. White and black beat each other and are weak against themselves, and
/// so are gold and silver.
constexpr kRelation getElementRelation(kElement attacker, kElement defender)
{
    using enum kElement;
    constexpr struct {
        kElement attacker, beats, losesTo;
    } kRelations[] = {
        {White, Black, White}, {Black, White, Black}, {Green, Blue, Red},     {Blue, Red, Green},
        {Red, Green, Blue},    {Gold, Silver, Gold},  {Silver, Gold, Silver},
    };
    for (const auto& row : kRelations) {
        if (row.attacker == attacker && row.beats == defender) return kRelation::Strong;
        if (row.attacker == attacker && row.losesTo == defender) return kRelation::Weak;
    }
    return kRelation::Neutral;
}

/// What is special about a hit.
enum class kBattleSPHitType : int32_t {
    Normal = 0,
    Miss = 1,
    GadgetBreak = 2,
    Strong = 3,           ///< counts and shows as strong, whatever the elements
    Neutral = 4,          ///< counts and shows as neutral
    NeutralUnblocked = 5, ///< the same, and heals even where the quest forbids healing
    Void = 6,             ///< no damage and no number
};

/// In which capacity a unit holds a skill. (Where a definition stands in its file is
/// `BattleSkillData::kSkillType`.)
enum class kSkillSlot : int32_t {
    None = 0,
    Command = 1,
    Standard = 2,
    Support = 3,
    Round = 4,
    Area = 5,
    AntiArea = 6,
    Leader = 7,
};
