#include "engine/ui/slider.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

#include <cmath>

using namespace engine;

namespace {

Ref<Sprite> bar(Size size)
{
    Ref<Sprite> sprite = Sprite::create();
    sprite->setTextureRect(Rect({}, size));
    return sprite;
}

class SliderTest : public StageTest {
protected:
    SliderTest()
    {
        slider->setPosition(160, 100); // from x 110 to 210
        slider->setRange(0, 10);
        scene->addChild(slider);
    }
    Ref<Slider> slider = Slider::create(bar({100, 10}), bar({100, 10}), bar({20, 20}));
};

} // namespace

TEST_F(SliderTest, FollowsTheFingerAndCallsAtEachRealChange)
{
    int calls = 0;
    slider->onChange(count(calls));
    Hand::down({160, 100});
    EXPECT_FLOAT_EQ(slider->value(), 5);
    Hand::move({160, 130});
    Hand::move({400, 130});
    Hand::move({500, 130});
    EXPECT_FLOAT_EQ(slider->value(), 10);
    EXPECT_EQ(calls, 2);
    slider->setValue(3);
    slider->setValue(3);
    EXPECT_EQ(calls, 3);
    Hand::up({500, 130});
}

TEST_F(SliderTest, TellsThatItWasReleased)
{
    int releases = 0;
    slider->onRelease(count(releases));
    Hand::tap({160, 100});
    Hand::down({160, 100});
    Hand::up({160, 300});
    EXPECT_EQ(releases, 2);
}

TEST_F(SliderTest, AValueSetInsideTheCallIsCalledToo)
{
    std::vector<float> heard;
    slider->onChange([&](Slider* sender) {
        heard.push_back(sender->value());
        sender->setValue(std::round(sender->value()));
    });
    slider->setValue(2.4f);
    EXPECT_EQ(heard, (std::vector{2.4f, 2.0f}));
}
