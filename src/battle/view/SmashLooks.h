#pragma once

// What is seen and heard of a smash.

#include "battle/kinds/Basics.h"
#include "engine/base/geometry.h"

#include <bitset>

class ZynBattleData;

namespace Zyn {

class Battle;
struct SmashShapeInfo;

/// What a smash has done beside its damage, in the order in which its caption lists it.
struct SmashDeeds : std::bitset<18> {
    enum Deed {
        Heal,
        Drain,
        DefenceUp,
        DefenceDown,
        AttackUp,
        AttackDown,
        WeightUp,
        ReachUp,
        ReachDown,
        BlastOff,
        Pull,
        Delay,
        ItemBroken,
        ItemPlaced,
        GaugeGained,
        Chain,
        ComboReset,
        Shrink,
    };

    /// Empty when it has done none of these.
    std::string caption() const;
};

/// The animations, by what they show.
namespace SmashLook {
// On whom it meets.
inline constexpr char kItemBreaks[] = "zyn_common_0001_item_break_root.ssd";
inline constexpr char kHit[] = "zyn_effect_hit_effect_0001_anime_1.ssd";
inline constexpr char kDrained[] = "zyn_tapskill_absorb_0002_root.ssd";
inline constexpr char kHealed[] = "zyn_tapskill_cure_0002_root.ssd";
inline constexpr char kDefenceUp[] = "zyn_common_0001_up_def_0001_root.ssd";
inline constexpr char kDefenceDown[] = "zyn_common_attack_0011_defdown_0001_root.ssd";
inline constexpr char kAttackUp[] = "zyn_common_0001_up_atk_0001_root.ssd";
inline constexpr char kAttackDown[] = "zyn_common_attack_0011_atkdown_0001_root.ssd";
inline constexpr char kWeightUp[] = "zyn_common_attack_0011_weightup_0001_action_0001_defender.ssd";
inline constexpr char kReachUp[] = "zyn_common_attack_0011_rangeup_0001_root.ssd";
inline constexpr char kReachDown[] = "zyn_common_attack_0011_rangedown_0001_root.ssd";
inline constexpr char kDelayed[] = "zyn_common_attack_0011_countup_0001_action_0001_root.ssd";
inline constexpr char kSentOff[] = "zyn_tapskill_chain_0002_root.ssd";
inline constexpr char kWeakened[] = "zyn_common_attack_0011_atkdown_0002_root.ssd";
inline constexpr char kShrunk[] = "zyn_common_attack_0001_small_0001_root.ssd";
inline constexpr char kItemAppears[] = "zyn_common_attack_0001_itemset_0002_root.ssd";
// On its user.
inline constexpr char kDrains[] = "zyn_tapskill_absorb_0001_root.ssd";
inline constexpr char kDrainSound[] = "zyn_tapskill_absorb_0002_se_0001_root.ssd";
inline constexpr char kHeals[] = "zyn_tapskill_cure_0001_root.ssd";
inline constexpr char kHealSound[] = "zyn_tapskill_cure_0002_se_0001_root.ssd";
inline constexpr char kGivesWeight[] = "zyn_common_attack_0011_weightup_0001_action_0002_attacker.ssd";
inline constexpr char kBlastsOff[] = "zyn_common_attack_0011_tap_blastoff_0001_action_0001_root.ssd";
inline constexpr char kPulls[] = "zyn_common_attack_0011_pullsmash_0001_root.ssd";
inline constexpr char kGivesDefence[] = "zyn_common_attack_0001_up_def_exert_0001_root.ssd";
inline constexpr char kGivesAttack[] = "zyn_common_attack_0001_up_atk_exert_0001_root.ssd";
inline constexpr char kWidened[] = "zyn_common_attack_0011_smashup_0001_root.ssd";
inline constexpr char kSendsOff[] = "zyn_tapskill_chain_0001_root.ssd";
inline constexpr char kPlacesItems[] = "zyn_common_attack_0001_itemset_0001_root.ssd";
inline constexpr char kHitSound[] = "zyn_tapskill_attack_red_se_root.ssd";

/// A hit that a skill has made stronger, against one element or (`None`) against all.
std::string special(kElement against);
} // namespace SmashLook

/// Plays it once where the unit stands.
void showAt(const ZynBattleData& unit, const std::string& look);
/// The same, and it goes where the unit goes.
void showOn(const ZynBattleData& unit, const std::string& look);

void showSmashGaugeGain(Battle& battle);
void showSmashCaption(Battle& battle, const SmashDeeds& deeds);

enum class SmashRing { Plain, Triple, Dark };
/// The wave, and the outline of what it has reached.
void showSmashRing(Battle& battle, engine::Point centre, const SmashShapeInfo& shape, SmashRing look);

} // namespace Zyn
