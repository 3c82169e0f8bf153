#include "battle/unit/SkillQueries.h"
#include "tests/battle/SkillTest.h"

using namespace Zyn;

namespace {

enum Blow { kPlain, kFromBehind, kCarried, kBySkill, kByFriend };

struct Case {
    const char* name;
    const char* keys;
    Blow blow;
    bool answers;
};
const Case kCases[] = {
    {"AnyHitOfAnOpponent", R"("action_type": 16)", kBySkill, true},
    {"NotOfAFriend", R"("action_type": 16)", kByFriend, false},
    {"AlsoOfAFriend", R"("action_type": 225)", kByFriend, true},
    {"PlainBlow", R"("action_type": 17)", kFromBehind, true},
    {"NotASkill", R"("action_type": 17)", kBySkill, false},
    {"NotACarriedUnit", R"("action_type": 17)", kCarried, false},
    {"NotWhenUnseen", R"("action_type": 17, "not_action_backattack": true)", kFromBehind, false},
    {"NotWithoutLuck", R"("action_type": 17, "action_rate": 0)", kPlain, false},
    {"OnlyFromTheFront", R"("action_type": 45)", kFromBehind, false},
    {"OfItsColour", R"("action_type": 57, "action_type_param": 0)", kPlain, true},
    {"NotOfAnother", R"("action_type": 57, "action_type_param": 1)", kPlain, false},
    {"HpAbove", R"("action_type": 114, "action_type_param": 49)", kPlain, true},
    {"HpNotAbove", R"("action_type": 114, "action_type_param": 50)", kPlain, false},
    {"HpBelow", R"("action_type": 115, "action_type_param": 51)", kPlain, true},
    {"HpNotBelow", R"("action_type": 115, "action_type_param": 50)", kPlain, false},
    {"WithUses", R"("action_type": 316, "time_type": 3, "use_count": 1)", kBySkill, true},
    {"WithoutUses", R"("action_type": 345)", kPlain, false},
    {"UnmarkedAttacker", R"("action_type": 378, "action_type_param": 16)", kPlain, true},
    {"OnlyAtTheFirstContact", R"("action_type": 401, "action_type_param": 1)", kPlain, false},
};
using Counter = SkillTable<Case>;
INSTANTIATE_TEST_SUITE_P(, Counter, testing::ValuesIn(kCases), Counter::nameOf);

TEST_P(Counter, AnswersOnlyItsKindOfHit)
{
    const Blow blow = GetParam().blow;
    unit("hero").mSetCurrentHp(500);
    const auto& skill = learnt("hero", std::string("{") + GetParam().keys + "}");
    const Rolled rolled(unit("hero"));
    const HitToCounter hit{.skill = blow == kBySkill ? &skill : nullptr,
                           .attacker = &unit(blow == kByFriend ? "friend" : "ogre"),
                           .isCarried = blow == kCarried,
                           .isBackAttack = blow == kFromBehind};
    EXPECT_EQ(!mGetCounterSkill(unit("hero"), hit).empty(), GetParam().answers);
}

class GadgetTouch : public SkillTest {};

TEST_F(GadgetTouch, SomeSkillsAnswerOnlyOnce)
{
    const auto& once = learnt("hero", R"({"action_type": 326})");
    learn("hero", R"({"action_type": 310, "action_type_param": 1, "action_type_param_sub": 5})");
    const auto answers = [&] {
        return mGetEnemyContactGadgetSkill(unit("hero"), unit("ogre"), unit("ogre").body()).size();
    };
    EXPECT_EQ(answers(), 1u) << "the other one waits for its own gadget";
    unit("hero").skills.mSetEnemyContactGadgetSkillIds(once.data().battleSkillId);
    EXPECT_EQ(answers(), 0u);
}

} // namespace
