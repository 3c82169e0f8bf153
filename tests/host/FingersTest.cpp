#include "host/Fingers.h"

#include "tests/engine/stage.h"

#include <cmath>

using namespace engine;

namespace {

/// Writes down how many fingers do what, and where the last of them is.
class Ground : public Layer {
public:
    Ground() { setTouchable(true); }
    void touchesBegan(const Touches& touches) override { note("began", touches); }
    void touchesMoved(const Touches& touches) override { note("moved", touches); }
    void touchesEnded(const Touches& touches) override { note("ended", touches); }
    std::string heard;

private:
    void note(const char* what, const Touches& touches)
    {
        const Point at = touches.back()->location();
        heard += std::to_string(touches.size()) + ' ' + what + ' ' + std::to_string(std::lround(at.x)) + ' ' +
                 std::to_string(std::lround(at.y)) + "; ";
    }
};

class FingersTest : public StageTest {
protected:
    FingersTest()
    {
        scene->addChild(ground);
        frames(1);
    }
    std::string heard()
    {
        frames(1);
        return std::exchange(ground->heard, "");
    }

    Ref<Ground> ground = make<Ground>();
    host::Fingers hand{1, 2};
};

} // namespace

TEST_F(FingersTest, TheSecondOneDoesTheSameOnTheOtherSideOfTheMiddle)
{
    hand.setNumber(2);
    hand.press({100, 300});
    EXPECT_EQ(heard(), "2 began 220 300; ");
    hand.moveTo({90, 150});
    EXPECT_EQ(heard(), "2 moved 230 150; ");
    hand.release();
    EXPECT_EQ(heard(), "2 ended 230 150; ");
}

TEST_F(FingersTest, TheSecondOneJoinsAndLeavesAFingerThatIsDown)
{
    hand.press({100, 300});
    EXPECT_EQ(heard(), "1 began 100 300; ");
    hand.setNumber(2);
    EXPECT_EQ(heard(), "1 began 220 300; ");
    hand.setNumber(1);
    EXPECT_EQ(heard(), "1 ended 220 300; ");
    hand.release();
    hand.setNumber(2);
    EXPECT_EQ(heard(), "1 ended 100 300; ");
}
