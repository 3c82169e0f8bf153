#pragma once

#include "battle/field/Body.h"
#include "battle/kinds/BattleState.h"
#include "battle/unit/CharacterSkillInfo.h"

#include <functional>
#include <list>

struct BattleGadgetData;

namespace Zyn {

/// An empty definition for a plain hit, which has no skill.
const BattleSkillData& definitionOf(const CharacterSkillInfo* skill);

/// The source of a state whose skill a record plays. Look it up again: it may be gone.
struct StateOrigin {
    ZynBattleData* holder = nullptr; ///< null: the record comes from no state
    kBattleState state{};
    uint32_t serial = 0;
};

/// A skill or a plain hit that waits for its turn to be played. Places are view points.
struct SkillEffectPhaseStackData {
    struct TargetInfo {
        ZynBattleData* data = nullptr;
        ZynBattleData* contactData = nullptr; ///< what else took part, such as the wall
    };

    // Who, with what, at whom.
    ZynBattleData* attackData = nullptr;
    /// Whose body it strikes from: mostly the attacker's own, but an owner can strike from its gadget's.
    ZynBattleData* attackBody = nullptr;
    engine::Ref<CharacterSkillInfo> skillInfo; ///< null for a plain hit
    ZynBattleData* triggerData = nullptr;      ///< to whom it happened, when another gets the credit
    ZynBattleData* triggerBody = nullptr;
    const BattleGadgetData* userGadgetData = nullptr; ///< a gadget that carries its owner's attack
    std::vector<TargetInfo> targetInfoList;
    Units bodyList; ///< those whom an ending skill lets go
    StateOrigin stateOrigin;

    // Where.
    engine::Point attackPos;
    engine::Point targetPos;
    engine::Point contactPos;
    engine::Point fieldContactPos;
    bool originAtTarget = false; ///< the skill starts at `attackPos`, not where its user stands
    bool useFieldContactPos = false;

    // What is shown.
    bool showBustup = true;
    bool showPopup = true;
    bool showContactEffect = true;
    bool moveGadgetDamageFlag = false; ///< the full effect, whatever the settings
    bool attackUpEffect = false;       ///< follows a smash, and is none itself
    float minPhaseTime = 0;            ///< seconds

    // How much.
    int64_t presetDamage = 0;  ///< what a counter answers; below 0 a recovery
    int64_t carriedDamage = 0; ///< of a unit that a friend has sent flying
    int repopCount = 0;
    bool fieldDamage = false; ///< dealt by a constraint, from `fieldDamageList`
    std::list<int64_t> fieldDamageList;

    // How it's played.
    bool isSkillEnd = false; ///< its skill is over, which is all that it shows
    bool hasPresetTargets = false;
    bool forceNextTurn = false;
    bool teleportWhenAttacked = false;
    bool teleport = false; ///< the user's node goes to its body first
    bool decrementUseCount = true;

    void mAddAttackedInfo(ZynBattleData& target, ZynBattleData* contacted = nullptr)
    {
        targetInfoList.push_back({&target, contacted});
    }
    engine::Point getMiddlePos() const { return (attackPos + targetPos) / 2; }
    const BattleSkillData& skillData() const { return definitionOf(skillInfo); }
    template <class Test>
    bool anyTarget(Test holds) const
    {
        return std::ranges::any_of(targetInfoList,
                                   [&](auto& target) { return std::invoke(holds, *target.data); });
    }
};

using SkillRecord = SkillEffectPhaseStackData;

} // namespace Zyn
