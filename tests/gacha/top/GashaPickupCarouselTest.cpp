#include "gacha/top/GashaPickupCarouselLayer.h"

#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

class PickupCarousel : public StageTest {
protected:
    PickupCarousel()
    {
        paintPictures({"zyn_turnc_ally_1.png", "zyn_turnc_ally_2.png", "zyn_turnc_ally_3.png",
                       "zyn_turnc_ally_4.png", "zyn_turnc_ally_5.png"},
                      55, 45);
    }
    std::vector<float> placesOf(const std::vector<int32_t>& units, int seconds)
    {
        const Ref<GashaPickupCarouselLayer> layer = GashaPickupCarouselLayer::create();
        scene->addChild(layer);
        layer->show(units);
        frames(60 * seconds);
        std::vector<float> places;
        for (Node* unit : layer->children())
            places.push_back(unit->position().x);
        layer->remove();
        return places;
    }
};

} // namespace

TEST_F(PickupCarousel, MoreThanFourGoRound)
{
    using testing::ElementsAre;
    // From right to left, each 40 points further.
    EXPECT_THAT(placesOf({1, 2, 3, 4}, 2), ElementsAre(215, 175, 135, 95));
    // Three or fewer stand on the left. One without a picture leaves no gap.
    EXPECT_THAT(placesOf({1, 99, 2}, 2), ElementsAre(95, 55));
    // Five go twice, and after one step the first has come back behind the last.
    const std::vector<float> ten = placesOf({1, 2, 3, 4, 5}, 0);
    EXPECT_EQ(ten.size(), 10U);
    const std::vector<float> later = placesOf({1, 2, 3, 4, 5}, 4);
    EXPECT_EQ(later[0], ten[9] + 40);
    EXPECT_EQ(later[1], ten[1] + 80);
}

TEST_F(PickupCarousel, FourThatStandStillAreWhole)
{
    const Ref<GashaPickupCarouselLayer> layer = GashaPickupCarouselLayer::create();
    layer->show({1, 2, 3, 4});
    EXPECT_FALSE(layer->clips()) << "the last one reaches over the edge";
}
