#include "home/missions/MissionTarget.h"

#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/PlayerFiles.h"

namespace {

template <int N>
class Place : public gorvanBase::GXScene<Place<N>> {};

const RegisteredScreen<Place<0>> menu("UnitMenuScene");
const RegisteredScreen<Place<1>> lesson("UnitTutorialScene");
const RegisteredScreen<Place<2>> fusion("UnitCompScene");
const RegisteredScreen<Place<3>> teams("UnitDeckEditScene");
const RegisteredScreen<Place<4>> limitBreak("UnitLimitScene");
const RegisteredScreen<Place<8>> slots("AbilitySlotLvUpScene");
const RegisteredScreen<Place<9>> breakSkills("UnitAntiSkillScene");
const RegisteredScreen<Place<10>> variableSlots("UnitVariableScene");
const RegisteredScreen<Place<11>> assistSlot("UnitAASScene");
const RegisteredScreen<Place<12>> items("LimitBreakerListScene");
const RegisteredScreen<Place<13>> sale("UnitSellScene");
const RegisteredScreen<Place<14>> gifts("PresentScene");

class MissionTargets : public engine::StageTest {
    PlayerFiles files_;
};

} // namespace

TEST_F(MissionTargets, AreWhereTheMissionCanBeDone)
{
    const struct {
        int destination;
        const char *first, *later; ///< at the first visit, and from then on
    } kCases[] = {
        {2, "UnitCompScene", "UnitCompScene"},
        {3, "UnitTutorialScene", "UnitDeckEditScene"},
        {4, "UnitTutorialScene", "UnitLimitScene"},
        {8, "UnitTutorialScene", "AbilitySlotLvUpScene"},
        {9, "UnitAntiSkillScene", "UnitAntiSkillScene"},
        {10, "UnitVariableScene", "UnitVariableScene"},
        {11, "UnitAASScene", "UnitAASScene"},
        {12, "LimitBreakerListScene", "LimitBreakerListScene"},
        {13, "UnitSellScene", "UnitSellScene"},
        {14, "PresentScene", "PresentScene"},
    };
    PersonalDatabase& personal = *PersonalDatabase::getInstance();
    for (const bool isFirst : {true, false}) {
        for (auto visit : {&UserAction::isFirstDeckEdit, &UserAction::isFirstUnitLimitVisit,
                           &UserAction::isFirstAbilitySlotLvUp})
            personal.update(visit, isFirst);
        for (const auto& c : kCases) {
            personal.update(&UserAction::unitLimitFilterType, uint64_t{1} << 7);
            MissionTarget::open(c.destination);
            frames(1);
            EXPECT_EQ(ScreenRegister::runningName(), isFirst ? c.first : c.later) << c.destination;
            if (c.destination == 14) continue;
            EXPECT_EQ(personal.userAction().unitLimitFilterType, 0u)
                << c.destination << ": a lesson would wait for ever";
        }
    }
}
