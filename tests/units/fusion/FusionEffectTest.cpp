#include "units/fusion/UnitCompResultLayer.h"

#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/units/Shown.h"
#include "units/growth/RingGotMessageLayer.h"
#include "units/growth/UnitAutoCompManageLayer.h"

using namespace engine;

namespace {

class FusionEffect : public StageTest {
protected:
    FusionEffect()
    {
        result.beforeCard.userCardId = result.afterCard.userCardId = 7;
        result.beforeCard.level = 3;
        result.afterCard.level = 5;
        result.slaveCards = {{.userCardId = 8}};
    }
    void start(const std::vector<std::string>& lesson = {})
    {
        effect = make<UnitCompResultLayer>(result, lesson);
        effect->setCallbak(count(ends));
        scene->addChild(effect);
    }
    /// Taps as fast as it goes until the effect is over, or such a layer is there.
    template <class T = Node>
    T* tapUntil()
    {
        for (int tap = 0; tap < 600 && ends == 0; ++tap) {
            Hand::tap({160, 300});
            frames(1);
            for (Node* child : effect->children())
                if (auto* found = as<T>(child); found && !std::is_same_v<T, Node>) return found;
        }
        return nullptr;
    }

    PlayerFiles files;
    FusionResult result;
    Ref<UnitCompResultLayer> effect;
    int ends = 0;
};

} // namespace

TEST_F(FusionEffect, ItEndsOnceHoweverThePlayerHurries)
{
    start();
    tapUntil();
    frames(200);
    EXPECT_EQ(ends, 1);
}

TEST_F(FusionEffect, ATapAlsoHurriesAGaugeThatIsFilling)
{
    result.afterCard.level = 33; // which takes 12 s
    start();
    frames(60);
    Hand::tap({160, 300});
    frames(240);
    Hand::tap({160, 300});
    frames(60);
    EXPECT_EQ(ends, 1);
}

TEST_F(FusionEffect, ItEndsAlsoWhenTheServerTellsOfAbsurdLevels)
{
    result.afterCard.level = 1'000'000;
    start();
    tapUntil();
    EXPECT_EQ(ends, 1);
}

TEST_F(FusionEffect, ItWaitsAtTheNumbersForATap)
{
    start();
    frames(1200);
    EXPECT_EQ(ends, 0);
    tapUntil();
    EXPECT_EQ(ends, 1);
}

TEST_F(FusionEffect, PromotionsShowTheNewRankAndNoGauges)
{
    result.allHasRankUpEffect = true;
    result.rankUpCard = result.afterCard;
    result.rankUpCard->rank = result.afterCard.rank + 1;
    start();
    EXPECT_NE(tapUntil<UnitAutoCompManageLayer>(), nullptr);
    tapUntil();
    EXPECT_EQ(ends, 1);
}

TEST_F(FusionEffect, PromotionsOfAUnitAtTheHighestRankShowItsNewNumbers)
{
    result.allHasRankUpEffect = true;
    start();
    frames(1200);
    EXPECT_EQ(ends, 0) << "the numbers wait for a tap";
    tapUntil();
    EXPECT_EQ(ends, 1);
}

TEST_F(FusionEffect, ANewRankIsShownAlsoAfterNewSoulChips)
{
    result.afterCard.lifePoint = result.beforeCard.lifePoint + 1;
    result.rankUpCard = result.afterCard;
    result.rankUpCard->rank = result.afterCard.rank + 1;
    start();
    EXPECT_NE(tapUntil<UnitAutoCompManageLayer>(), nullptr);
    tapUntil();
    EXPECT_EQ(ends, 1);
}

TEST_F(FusionEffect, RingsAreToldBeforeTheEnd)
{
    result.gotRingQuantity = 3;
    start();
    RingGotMessageLayer* message = tapUntil<RingGotMessageLayer>();
    ASSERT_NE(message, nullptr);
    EXPECT_NE(textsIn(message).find("3|"), std::string::npos);
    frames(60);
    EXPECT_EQ(ends, 0);
}

TEST_F(FusionEffect, InALessonTheGuideHasTheLastWord)
{
    result.gotRingQuantity = 3;
    start({"ひとつ", "ふたつ"});
    frames(1200);
    for (const char* said : {"ひとつ", "ふたつ"}) {
        Hand::tap({160, 300});
        frames(2);
        EXPECT_NE(textsIn(effect).find(said), std::string::npos) << said;
        EXPECT_EQ(ends, 0);
    }
    Hand::tap({160, 300});
    frames(2);
    EXPECT_EQ(ends, 1) << "without rings";
}
