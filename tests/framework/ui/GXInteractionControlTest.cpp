#include "framework/ui/GXInteractionControl.h"

#include "framework/ui/KeypadInteractionControl.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <set>

using engine::Layer;
using engine::Ref;
using gorvanBase::InteractionControl;

namespace {

constexpr int kDialog = 7;

Ref<Layer> layer(bool touchable, int tag = engine::kNoTag)
{
    Ref<Layer> made = Layer::create();
    made->setTouchable(touchable);
    made->setTag(tag);
    return made;
}

class Locks : public testing::Test {
protected:
    Locks()
    {
        screen->addChild(list);
        screen->addChild(picture);
    }

    std::vector<bool> flags() const
    {
        return {screen->isTouchable(), list->isTouchable(), picture->isTouchable()};
    }

    Ref<Layer> screen = layer(true);
    Ref<Layer> list = layer(true);
    Ref<Layer> picture = layer(false);
    const std::vector<bool> atFirst = flags();
    const std::vector<bool> locked = {false, false, false};
};

TEST_F(Locks, LeaveOnlyOneTagTouchable)
{
    Ref<Layer> dialog = layer(false, kDialog);
    screen->addChild(dialog);
    InteractionControl control;
    control.beginInteractionExclusiveControl(true, kDialog, screen);
    EXPECT_EQ(flags(), locked);
    EXPECT_TRUE(dialog->isTouchable());
    control.endInteractionExclusiveControl();
    EXPECT_EQ(flags(), atFirst);
}

TEST_F(Locks, KeepTheFlagOfLayersThatCameLater)
{
    InteractionControl control;
    control.beginInteractionExclusiveControl(true, kDialog, screen);
    Ref<Layer> late = layer(true);
    screen->addChild(late);
    control.endInteractionExclusiveControl();
    EXPECT_TRUE(late->isTouchable());
}

/// An overlay goes while the dialog that opened above it is still up, or the other way round, and some are
/// told to go twice.
TEST_F(Locks, EndInAnyOrder)
{
    Ref<Layer> dialog = layer(false, kDialog);
    screen->addChild(dialog);
    std::array order = {0, 0, 1, 1, 2, 2};
    do {
        std::array<InteractionControl, 3> locks;
        for (InteractionControl& lock : locks)
            lock.beginInteractionExclusiveControl(true, kDialog, screen);
        std::set<int> ended;
        for (const int index : order) {
            locks.at(index).endInteractionExclusiveControl();
            ended.insert(index);
            const bool isLocked = ended.size() < locks.size();
            EXPECT_EQ(flags(), isLocked ? locked : atFirst) << testing::PrintToString(order);
            EXPECT_EQ(dialog->isTouchable(), isLocked) << testing::PrintToString(order);
        }
    } while (std::ranges::next_permutation(order).found);
}

/// A list comes under a dialog, and the curtain over it takes it first.
TEST_F(Locks, OfWhatCameLaterEndInAnyOrder)
{
    for (bool dialogEndsFirst : {true, false}) {
        InteractionControl dialog, curtain;
        dialog.beginInteractionExclusiveControl(true, kDialog, screen);
        Ref<Layer> late = layer(true);
        screen->addChild(late);
        curtain.beginInteractionExclusiveControl(true, kDialog, screen);
        dialog.extendInteractionExclusiveControl(true, kDialog, late);
        (dialogEndsFirst ? dialog : curtain).endInteractionExclusiveControl();
        EXPECT_FALSE(late->isTouchable());
        (dialogEndsFirst ? curtain : dialog).endInteractionExclusiveControl();
        EXPECT_TRUE(late->isTouchable());
    }
}

TEST_F(Locks, EndWithTheirOwner)
{
    {
        InteractionControl popup;
        popup.beginInteractionExclusiveControl(true, kDialog, screen);
    }
    EXPECT_EQ(flags(), atFirst);
}

TEST_F(Locks, CanGiveBackTwice)
{
    InteractionControl control;
    control.beginInteractionExclusiveControl(true, kDialog, screen);
    control.endInteractionExclusiveControl();
    list->setTouchable(false);
    control.endInteractionExclusiveControl();
    EXPECT_EQ(flags(), atFirst);
}

/// The same memory, for the other input. A popup goes while the one that opened above it is still up, or the
/// other way round.
TEST_F(Locks, OfTheBackKeyEndInAnyOrder)
{
    screen->setHearsBackKey(true);
    list->setHearsBackKey(true);
    for (bool firstEndsFirst : {true, false}) {
        KeypadControl popup, dialog;
        popup.mDisableHardKeypadEventRecursive(screen);
        dialog.mDisableHardKeypadEventRecursive(screen);
        (firstEndsFirst ? popup : dialog).mLoadKeypadInteraction();
        EXPECT_FALSE(list->hearsBackKey());
        (firstEndsFirst ? dialog : popup).mLoadKeypadInteraction();
        EXPECT_TRUE(list->hearsBackKey());
        EXPECT_TRUE(screen->hearsBackKey()); // it never was locked
        EXPECT_FALSE(picture->hearsBackKey());
        EXPECT_EQ(flags(), atFirst);
    }
}

} // namespace
