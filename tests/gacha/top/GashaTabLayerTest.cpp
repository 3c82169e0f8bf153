#include "gacha/top/GashaTabLayer.h"

#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"

using namespace engine;
using Tabs = GashaTabLayer;

namespace {

class GashaTabs : public StageTest {
protected:
    GashaTabs()
    {
        paintPictures({"gasha_tab_bg_top.png"}, 320, 43);
        paintPictures({"gasha_tab_bg_under.png"}, 320, 6);
        paintPictures({"gasha_tab_shout_on.png", "gasha_tab_shout_off.png", "gasha_tab_ticket_on.png",
                       "gasha_tab_ticket_off.png", "gasha_tab_ring_on.png", "gasha_tab_ring_off.png"},
                      90, 42);
        for (const int tab : {Tabs::kTrading, Tabs::kCeeLo, Tabs::kTicket})
            tabs->addTab(tab, [this, tab] { chosen.push_back(tab); });
        tabs->show();
        scene->addChild(tabs);
        frames(1);
    }
    Point middleOf(int place) const { return {155 + 92.0f * static_cast<float>(place), kHeight}; }

    static constexpr float kHeight = 420;
    Ref<GashaTabLayer> tabs = GashaTabLayer::create({});
    std::vector<int> chosen;
};

} // namespace

TEST_F(GashaTabs, StandInTheirOrderAndAnswerOnceEach)
{
    EXPECT_EQ(tabs->getSelectedTab(), Tabs::kNoTab);
    Hand::tap(middleOf(1));
    Hand::tap({155, kHeight}); // it has moved to the first place, and waits for nothing more
    EXPECT_EQ(chosen, std::vector<int>{Tabs::kTicket});
    Hand::tap(middleOf(1));
    EXPECT_EQ(chosen, (std::vector<int>{Tabs::kTicket, Tabs::kTrading}));
    tabs->setSelectedTab(Tabs::kCeeLo);
    EXPECT_EQ(tabs->getSelectedTab(), Tabs::kCeeLo);
}

TEST_F(GashaTabs, AFingerThatMovesSidewaysOnlyScrolls)
{
    const Point start = middleOf(1);
    Hand::drag(start, start - Point{10, 0}, 3);
    Hand::up(start - Point{10, 0});
    EXPECT_EQ(chosen, std::vector<int>{Tabs::kTicket});
    Hand::drag(start, start - Point{11, 0}, 3);
    Hand::up(start - Point{11, 0});
    Hand::drag(start, start - Point{30, 0}, 3);
    Hand::up(start); // coming back changes nothing
    EXPECT_EQ(chosen.size(), 1U);
}
