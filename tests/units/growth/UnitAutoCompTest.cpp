#include "units/growth/UnitAutoCompManageLayer.h"

#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/PlayerFiles.h"

using namespace engine;
using Card = UnitAutoCompLayer::Card;

namespace {

class UnitAutoComp : public StageTest {
protected:
    /// Taps well beyond the end, and gives the number of units that were shown.
    int play(const std::vector<Card>& cards, bool skipsAll = false)
    {
        const Ref<UnitAutoCompManageLayer> all = UnitAutoCompManageLayer::create();
        all->setCallbak(count(ends));
        all->setUnitData(cards);
        all->setAutoCompEffectSkip(skipsAll);
        scene->addChild(all);

        std::vector<Ref<Node>> shown;
        for (int tap = 0; tap < 400; ++tap) {
            for (Node* child : all->children())
                if (as<UnitAutoCompLayer>(child) && (shown.empty() || shown.back().get() != child))
                    shown.emplace_back(child);
            Hand::tap({160, 30});
        }
        return static_cast<int>(shown.size());
    }

    static Card grown(int32_t rarity) { return {.autoCompositionTimes = 1, .card = {.rarity = rarity}}; }

    PlayerFiles files;
    int ends = 0;
};

} // namespace

TEST_F(UnitAutoComp, ShowsEachUnitThatHasGrownAndEndsOnce)
{
    EXPECT_EQ(play({grown(300), {}, grown(100)}), 2);
    EXPECT_EQ(ends, 1);
}

TEST_F(UnitAutoComp, SkippingSparesTheRarest)
{
    EXPECT_EQ(play({grown(300), grown(300), grown(400), grown(200)}, true), 2);
    EXPECT_EQ(ends, 1);
}

TEST_F(UnitAutoComp, EndsWhenThereIsNothingToShow)
{
    EXPECT_EQ(play({}), 0);
    EXPECT_EQ(play({Card{}}), 0);
    EXPECT_EQ(ends, 2);
}

/// A lesson may go on over what is still to see.
TEST_F(UnitAutoComp, WhoIsDoneAsksForNoTap)
{
    struct Grown : Presentation {
        void waitForTap() { addFullScreenButton(bind(this, &Grown::endExecute), NextMark::Shown); }
    };
    const Ref<Grown> grown = make<Grown>();
    grown->setCallbak(count(ends));
    scene->addChild(grown);
    grown->waitForTap();
    EXPECT_FALSE(grown->children().empty());
    Hand::tap({160, 30});
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(grown->children().empty());
}
