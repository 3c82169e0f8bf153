#include "battle/view/BattleFlowMessage.h"
#include "battle/view/SkillGauge.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

using GaugeAndMessageTest = BattleTest;

TEST_F(GaugeAndMessageTest, TheGaugeSettlesWithinItsLimitsAfterHalfASecond)
{
    const auto gauge = SkillGauge::create(300, 1000, 1000);
    const struct {
        int delta, overMax, settled;
    } steps[] = {{200, 1000, 500}, {900, 1000, 1000}, {900, 1250, 1250}, {100, 1000, 1250}, {-2000, 0, 0}};
    for (const auto& step : steps) {
        const int before = gauge->value();
        gauge->mAddCount(step.delta, step.overMax);
        gauge->update(0.4f);
        EXPECT_EQ(gauge->value(), before);
        gauge->update(0.2f);
        EXPECT_EQ(gauge->value(), step.settled);
    }

    gauge->mAddCount(100, 0);
    gauge->mAddCount(50, 0);
    gauge->update(0.5f);
    EXPECT_EQ(gauge->value(), 150) << "a change in the middle of another loses nothing";
}

TEST_F(GaugeAndMessageTest, AMessageTakesThePlaceOfTheLastAndComesFromItsSide)
{
    const auto message = BattleFlowMessage::create();
    message->add("first", "", 0, kBattleSideId::Own);
    EXPECT_LT(message->child(BattleFlowMessage::kTextsTag)->position().x, 0);

    message->add("second", "with a line below", 0, kBattleSideId::Enemy);
    const engine::Node& texts = *message->child(BattleFlowMessage::kTextsTag);
    EXPECT_GT(texts.position().x, 0);
    EXPECT_EQ(texts.children().size(), 2u);
    EXPECT_EQ(message->children().size(), 2u);
}

} // namespace
