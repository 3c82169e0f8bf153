#include "battle/field/Field.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "tests/battle/sweep/Kinds.h"
#include "tests/battle/sweep/RandomSkills.h"
#include "tests/battle/sweep/Story.h"

#include <gmock/gmock.h>

#include <functional>
#include <set>
#include <span>
#include <vector>

using namespace Zyn;

namespace {

/// A way in which a skill doesn't run.
struct Idle {
    const char* name;
    kMovementType movement;
    kSkillSlot slot;
    std::function<void(CharacterSkillInfo&)> rest;
    bool isSealed = false; ///< it runs, but its unit's abilities are sealed
};

constexpr int kForGood = 99; // turns

/// Boosts go by the skill's own seal. Whoever seals a unit gives one to each skill that runs.
void sealBoost(CharacterSkillInfo& skill)
{
    using enum kEffectType;
    if (isOneOf(skill.data().effectType, {AttackBoost, DamageBoost, ReachBoost, SizeBoost}))
        skill.mSetSeal(kForGood, 0, 0);
}

const Idle kIdle[] = {
    {"UnusedCommand", kMovementType::Command, kSkillSlot::Command, [](auto&) {}},
    {"AbilityThatIsOver", kMovementType::FromStart, kSkillSlot::Support,
     [](auto& skill) { skill.mMovementEnd(false); }},
    {"AbilityWithoutStarts", kMovementType::OnTrigger, kSkillSlot::Support,
     [](auto& skill) { skill.mMovementEnd(false); }},
    {"SealedAbility", kMovementType::FromStart, kSkillSlot::Support, sealBoost, true},
};

/// Skills of all kinds that don't run, hundreds at once: a story goes on as without them.
class IdleSkills : public Story, public testing::WithParamInterface<Idle> {
protected:
    struct Named {
        std::string name;
        int id;
    };
    using Span = std::span<const Named>;

    /// Skills that run cost time, so one unit of each side has those.
    static bool takes(const ZynBattleData& unit)
    {
        const std::string& name = unit.card().name;
        if (GetParam().isSealed) return name == "hero" || name == "ogre";
        return unit.getSide() == kBattleSideId::Own || GetParam().slot != kSkillSlot::Command;
    }

    void give(const Named& named, kSkillSlot slot)
    {
        const BattleSkillData* data = gAddBattleSkillData(named.id);
        ASSERT_TRUE(data);
        for (ZynBattleData& one : battle().field.ordinary()) {
            if (!takes(one)) continue;
            one.skills.mAddSkill(data, slot, static_cast<int>(one.skills.all().size()));
            GetParam().rest(*one.skills.all().back());
        }
    }

    void sealAll()
    {
        for (ZynBattleData& one : battle().field.ordinary())
            one.states.mSetState(kBattleState::AbilitiesSealed, {.turns = kForGood, .giver = &one});
    }

    /// What runs rolls its chance, sealed or not: so each draw gives the same.
    void evenLuck()
    {
        static constexpr int32_t kMiddle = 1 << 30;
        static constexpr size_t kEnough = 20'000; // for a frame
        leavesOut = [](const std::string& line) {
            return line.starts_with("queue") || line.starts_with("drop"); // the queue drops what is sealed
        };
        atFrame = [] {
            std::deque<int32_t>& luck = getRandomList();
            if (luck.size() < kEnough || luck.front() != kMiddle) luck.assign(2 * kEnough, kMiddle);
        };
    }

    std::string tellWith(Span skills)
    {
        atWave = [&] {
            if (GetParam().isSealed) sealAll();
            for (const Named& skill : skills)
                give(skill, GetParam().slot);
        };
        return tell({});
    }

    void findNoticed(Span skills, const std::string& plain, std::set<std::string>& noticed)
    {
        if (skills.empty() || tellWith(skills) == plain) return;
        if (skills.size() == 1) {
            noticed.insert(skills.front().name);
            return;
        }
        findNoticed(skills.first(skills.size() / 2), plain, noticed);
        findNoticed(skills.subspan(skills.size() / 2), plain, noticed);
    }
};
INSTANTIATE_TEST_SUITE_P(, IdleSkills, testing::ValuesIn(kIdle),
                         [](const auto& info) { return info.param.name; });

TEST_P(IdleSkills, ChangeNothing)
{
    RandomSkills random(1);
    const auto fileWith = [&](const RandomSkills::Object& keys) {
        if (!GetParam().isSealed) return random.skillWith(keys);
        // Ways to move and the like aren't sealed.
        RandomSkills::Object plain = {
            {"action_type", numberOf(kActionType::Contact)},
            {"action_type_param", 1},
            {"effect_type", numberOf(kEffectType::Damage)},
            {"damage_rate", 0.5},
            {"attack_area", RandomSkills::Object{{"area_type", 0}, {"target_side", 4}}}};
        for (const auto& [key, value] : keys)
            plain[key] = value;
        return *gorvanApp::util::CXJsonValue(plain).serialize();
    };
    std::vector<Named> skills;
    for (const auto& [family, key] :
         {std::pair{"ActionType", "action_type"}, std::pair{"EffectType", "effect_type"}})
        for (const NamedKind& kind : kindsOf(family)) {
            skills.push_back({std::string(family) + " " + kind.name, skill("{}")});
            file(fileOf(skills.back().id), fileWith({{"battle_skill_id", skills.back().id},
                                                     {"action_rate", 100},
                                                     {"movement_use_max", 1},
                                                     {"movement_type", numberOf(GetParam().movement)},
                                                     {key, kind.number}}));
        }

    callsCommand = false;
    if (GetParam().isSealed) evenLuck();
    const std::string plain = tellWith({});
    std::set<std::string> noticed;
    findNoticed(skills, plain, noticed);
    EXPECT_THAT(noticed, testing::IsEmpty());
}

} // namespace
