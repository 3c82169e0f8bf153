#include "home/main/HomeBanners.h"

#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

class HomeBannersTest : public StageTest {
protected:
    HomeBannersTest() { scene->addChild(banners); }

    void seconds(float count) { frames(static_cast<int>(count * 60)); }
    int current() const
    {
        for (const Ref<Node>& child : banners->children())
            if (const auto* list = as<BannerList>(child.get())) return list->getIndex();
        return -1;
    }

    Ref<HomeBanners> banners = HomeBanners::create(std::vector<BannerInfo>(4), [](const BannerInfo&) {});
};

} // namespace

TEST_F(HomeBannersTest, ABannerStaysForItsTimeAfterASwipe)
{
    seconds(7.5f);
    EXPECT_EQ(current(), 3) << "the strip turns by itself";

    seconds(6);
    banners->swipe({200, 50}, {100, 50});
    EXPECT_EQ(current(), 0);
    seconds(6);
    EXPECT_EQ(current(), 0) << "after a swipe beside the banner";

    Hand::drag({220, 70}, {215, 100}, 3);
    Hand::up({215, 100});
    EXPECT_EQ(current(), 1);
    seconds(6);
    EXPECT_EQ(current(), 1) << "after one on the banner";
    seconds(1.5f);
    EXPECT_EQ(current(), 0) << "and then turns on";
}
