#include "framework/ui/GXListView.h"
#include "home/gifts/ReceiveDataDetailPopup.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

class ReceivedGifts : public StageTest {
protected:
    /// What the list scrolls in.
    GXScrollView* show(size_t gifts)
    {
        scene->removeAllChildren();
        ReceiveDataDetailPopup::show(
            scene,
            {.receivedCount = static_cast<int32_t>(gifts), .receivedGifts = std::vector<std::string>(gifts)},
            {});
        GXScrollView* view = nullptr;
        visit(scene, [&](Node* node) {
            if (auto* found = as<GXScrollView>(node)) view = found;
        });
        frames(40);
        return view;
    }
};

} // namespace

TEST_F(ReceivedGifts, ALongListShowsItsEndBeforeThePlayerMovesIt)
{
    EXPECT_TRUE(show(3)->isTouchable()) << "nothing is hidden";
    for (const bool isHasty : {false, true}) {
        GXScrollView* view = show(40);
        EXPECT_FALSE(view->isTouchable());
        isHasty ? Hand::tap({160, 240}) : frames(60);
        EXPECT_TRUE(view->isTouchable());
        EXPECT_EQ(view->getScrollPerY(), 0);
    }
}
