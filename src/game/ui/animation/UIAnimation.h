#pragma once

#include "engine/action/actions.h"

/// How things on the game's screens come and go, ask for attention, and scroll. Every screen takes its
/// motions from here, so that all of them move alike:
///
///     UIAnimation::rollDown(titleBar);
///     UIAnimation::popup(balloon, call(bind(this, &Lesson::balloonOpened)));
///
/// Where an action is called `after`, it runs when the motion has ended.
class UIAnimation {
    using Node = engine::Node;
    using After = const engine::Ref<engine::Action>&;

public:
    enum kLocation { kLeft = 0, kRight = 1, kInPlace = 2 };

    static constexpr float getDefaultDuration() { return 0.25f; }

    // To and from where the node stands. `rate`: the higher, the more of the way is done at once.
    static void addEaseMoveFrom(Node* node, engine::Point offset, float seconds, float rate,
                                After after = {});
    static void addEaseMoveTo(Node* node, engine::Point offset, float seconds, float rate, After after = {});

    // Across an edge of the screen
    static void slidIn(Node* node, int from = kRight);
    static void slidOut(Node* node, After after, int to = kLeft);
    static void sliding(Node* node, float seconds = getDefaultDuration());
    /// Rows come one after the other.
    static void slidingInOrder(Node* node, int index, float secondsEach = 0.07f);
    static void rollDown(Node* node); ///< comes from above
    static void rollUp(Node* node);   ///< leaves upward
    static void grow(Node* node);     ///< comes from below
    static void shrink(Node* node);   ///< leaves downward
    static void scrollUpperScreen(Node* node, After after, float seconds, float rate);

    // Appearing
    static void appearInOrder(Node* node, int index);
    static void fadeIn(Node* node, float seconds);
    static void fadeOut(Node* node, float seconds);
    /// All that lies below the node fades, not the node itself.
    static void fadeInAll(Node* node);
    static void fadeOutAll(Node* node);
    static void popup(Node* node, After after = {});
    static engine::Ref<engine::Action> createPopupAction();
    /// Darkens everything behind the node.
    static void backGroundGrayOut(Node* node);

    // Endless calls for attention
    static void flashForever(Node* node);
    /// Two nodes take turns: the one is seen while the other isn't.
    static void flashForeverAlternateFirst(Node* node);
    static void flashForeverAlternateSecond(Node* node);
    static void fadeAwayRepeatForever(Node* node);
    static void keepJumping(Node* node);
    static void keepPointToRight(Node* node);
    static void pointThisWayX(Node* node, float distance);
    static void pointThisWayY(Node* node, float distance);

    // Texts that are wider than their place
    /// Slides in from the right edge of an area that wide, rests, and goes on to the left.
    static void scrollMarqueeUnitInfoSkill(Node* label, float areaWidth);
    static void scrollMarqueeBottomNaviBar(Node* label, float there, float back, After meanwhile);

    // Rows of a list, as their events tell of them: null does nothing.
    static void runPushDownButtonAnimation(Node* row);
    /// A row that is chosen right after its release sounds like a button. `after` is what it says: until then
    /// no other row and no button answers, and a second tap changes nothing.
    static void runButtonReleaseAnimation(Node* row, After after = {}, bool isRapid = false);
    /// The row that is about to do what it says; null when there's none.
    static Node* answeringRow();
};
