#include "battle/field/Field.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitSkills.h"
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
};

const Idle kIdle[] = {
    {"UnusedCommand", kMovementType::Command, kSkillSlot::Command, [](auto&) {}},
    {"AbilityThatIsOver", kMovementType::FromStart, kSkillSlot::Support,
     [](auto& skill) { skill.mMovementEnd(false); }},
    {"AbilityWithoutStarts", kMovementType::OnTrigger, kSkillSlot::Support,
     [](auto& skill) { skill.mMovementEnd(false); }},
};

/// Skills of all kinds that don't run, hundreds at once: a story goes on as without them.
class IdleSkills : public Story, public testing::WithParamInterface<Idle> {
protected:
    struct Named {
        std::string name;
        int id;
    };
    using Span = std::span<const Named>;

    void give(const Named& named, kSkillSlot slot)
    {
        const BattleSkillData* data = gAddBattleSkillData(named.id);
        ASSERT_TRUE(data);
        for (ZynBattleData& one : battle().field.ordinary()) {
            if (one.getSide() != kBattleSideId::Own && slot == kSkillSlot::Command) continue;
            one.skills.mAddSkill(data, slot, static_cast<int>(one.skills.all().size()));
            GetParam().rest(*one.skills.all().back());
        }
    }

    std::string tellWith(Span skills)
    {
        atWave = [&] {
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
    std::vector<Named> skills;
    for (const auto& [family, key] :
         {std::pair{"ActionType", "action_type"}, std::pair{"EffectType", "effect_type"}})
        for (const NamedKind& kind : kindsOf(family)) {
            skills.push_back({std::string(family) + " " + kind.name, skill("{}")});
            file(fileOf(skills.back().id), random.skillWith({{"battle_skill_id", skills.back().id},
                                                             {"action_rate", 100},
                                                             {"movement_use_max", 1},
                                                             {"movement_type", numberOf(GetParam().movement)},
                                                             {key, kind.number}}));
        }

    callsCommand = false;
    const std::string plain = tellWith({});
    std::set<std::string> noticed;
    findNoticed(skills, plain, noticed);
    EXPECT_THAT(noticed, testing::IsEmpty());
}

} // namespace
