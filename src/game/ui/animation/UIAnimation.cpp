#include "game/ui/animation/UIAnimation.h"

#include "engine/director/view.h"
#include "engine/scene/layer.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/UtilButtonAnimationObject.h"

using namespace engine;

namespace {

constexpr Point kScreenWidth{View::kDesign.width, 0};
constexpr Point kScreenHeight{0, View::kDesign.height};

Point sideways(int location)
{
    switch (location) {
    case UIAnimation::kLeft: return -kScreenWidth;
    case UIAnimation::kRight: return kScreenWidth;
    default: return {};
    }
}

void runForAllBelow(Node* node, Ref<Action> (*action)(float))
{
    visit(node, [=](Node* below) {
        if (below != node) below->run(action(UIAnimation::getDefaultDuration()));
    });
}

/// The row that was chosen last.
Weak<Node> answering;

} // namespace

// Moves
// ------------------------------------------------------------------------------------------------------

void UIAnimation::addEaseMoveFrom(Node* node, Point offset, float seconds, float rate, After after)
{
    const Point home = node->position();
    node->setPosition(home + offset);
    node->run(sequence({eased(moveTo(seconds, home), easeOut(rate)), after}));
}

void UIAnimation::addEaseMoveTo(Node* node, Point offset, float seconds, float rate, After after)
{
    node->run(sequence({eased(moveTo(seconds, node->position() + offset), easeOut(rate)), after}));
}

void UIAnimation::slidIn(Node* node, int from)
{
    addEaseMoveFrom(node, sideways(from), getDefaultDuration(), 0.5f);
}

void UIAnimation::slidOut(Node* node, After after, int to)
{
    addEaseMoveTo(node, sideways(to), getDefaultDuration(), 0.5f, after);
}

void UIAnimation::sliding(Node* node, float seconds)
{
    addEaseMoveFrom(node, kScreenWidth, seconds, 0.5f);
}

void UIAnimation::slidingInOrder(Node* node, int index, float secondsEach)
{
    sliding(node, static_cast<float>(index + 1) * secondsEach);
}

void UIAnimation::rollDown(Node* node)
{
    addEaseMoveFrom(node, kScreenHeight, 0.5f, 50);
}

void UIAnimation::rollUp(Node* node)
{
    addEaseMoveTo(node, kScreenHeight, 0.5f, 0.5f);
}

void UIAnimation::grow(Node* node)
{
    addEaseMoveFrom(node, -kScreenHeight, 0.5f, 50);
}

void UIAnimation::shrink(Node* node)
{
    addEaseMoveTo(node, -kScreenHeight, 0.5f, 0.5f);
}

void UIAnimation::scrollUpperScreen(Node* node, After after, float seconds, float rate)
{
    node->run(sequence({eased(moveBy(seconds, kScreenHeight), easeIn(rate)), after}));
}

// Appearing
// --------------------------------------------------------------------------------------------------

void UIAnimation::appearInOrder(Node* node, int index)
{
    node->setVisible(false);
    node->run(sequence({delay(static_cast<float>(index) * 0.025f), show()}));
}

void UIAnimation::fadeIn(Node* node, float seconds)
{
    node->run(engine::fadeIn(seconds));
}

void UIAnimation::fadeOut(Node* node, float seconds)
{
    node->run(engine::fadeOut(seconds));
}

void UIAnimation::fadeInAll(Node* node)
{
    runForAllBelow(node, &engine::fadeIn);
}

void UIAnimation::fadeOutAll(Node* node)
{
    // What was hidden stays so, and what has half come goes from there.
    runForAllBelow(node, [](float seconds) { return fadeTo(seconds, 0); });
}

void UIAnimation::popup(Node* node, After after)
{
    node->setScale(0);
    node->run(sequence({createPopupAction(), after}));
}

Ref<Action> UIAnimation::createPopupAction()
{
    return together({eased(scaleTo(0.3f, 1), elasticOut(1.2f)), engine::fadeIn(0.55f)});
}

void UIAnimation::backGroundGrayOut(Node* node)
{
    Ref<ColorLayer> shade = ColorLayer::create(kBlack, 0);
    shade->run(eased(fadeTo(0.9f, 115), expoInOut));
    node->addChild(shade, -1);
}

// Calls for attention
// ----------------------------------------------------------------------------------------

void UIAnimation::flashForever(Node* node)
{
    node->run(forever(sequence({fadeTo(0.7f, 255), fadeTo(0.7f, 128)})));
}

void UIAnimation::flashForeverAlternateFirst(Node* node)
{
    node->run(forever(sequence({show(), fadeTo(0.7f, 255), fadeTo(0.7f, 0), hide(), delay(1.4f)})));
}

void UIAnimation::flashForeverAlternateSecond(Node* node)
{
    node->run(
        forever(sequence({hide(), delay(1.4f), fadeTo(0, 0), show(), fadeTo(0.7f, 255), fadeTo(0.7f, 0)})));
}

void UIAnimation::fadeAwayRepeatForever(Node* node)
{
    node->run(
        forever(sequence({together({engine::fadeOut(0.3f), scaleTo(0.3f, 1.8f)}), scaleTo(0, 1), delay(1)})));
}

void UIAnimation::keepJumping(Node* node)
{
    node->run(forever(sequence({eased(moveBy(0.5f, {0, 3}), easeOut(2)), moveBy(0, {0, -3})})));
}

void UIAnimation::keepPointToRight(Node* node)
{
    node->run(forever(sequence({moveBy(0, {3, 0}), eased(moveBy(0.5f, {-3, 0}), easeOut(2))})));
}

void UIAnimation::pointThisWayX(Node* node, float distance)
{
    node->run(forever(sequence({moveBy(0.15f, {distance, 0}), moveBy(0.15f, {-distance, 0}), delay(0.5f)})));
}

void UIAnimation::pointThisWayY(Node* node, float distance)
{
    node->run(forever(sequence({moveBy(0.15f, {0, distance}), moveBy(0.15f, {0, -distance}), delay(0.5f)})));
}

// Marquees
// ---------------------------------------------------------------------------------------------------

void UIAnimation::scrollMarqueeUnitInfoSkill(Node* label, float areaWidth)
{
    constexpr float kPointsPerSecond = 44;
    const Point home = label->position();
    const float length = label->contentSize().width;
    label->run(forever(sequence(
        {hide(), place(home + Point{areaWidth, 0}), show(), delay(0.5f), moveBy(0.75f, {4 - areaWidth, 0}),
         delay(2), moveBy(length / kPointsPerSecond, {-length, 0}), hide(), delay(0.1f), place(home)})));
}

void UIAnimation::scrollMarqueeBottomNaviBar(Node* label, float there, float back, After meanwhile)
{
    label->run(forever(sequence({delay(1.5f), moveBy(0.75f, {there + back, 0}), delay(1.5f),
                                 moveBy(6, {there - back, 0}), meanwhile, delay(1)})));
}

// Rows of lists
// ----------------------------------------------------------------------------------------------

using Press = UtilButtonAnimationObject;

Node* UIAnimation::answeringRow()
{
    Node* row = answering;
    return row && row->isOnStage() && row->isRunning(Press::kRelease) ? row : nullptr;
}

void UIAnimation::runPushDownButtonAnimation(Node* row)
{
    if (row != answeringRow()) Press::mRunPushDownButtonAnimation(row, nullptr, Press::kPress);
}

void UIAnimation::runButtonReleaseAnimation(Node* row, After after, bool isRapid)
{
    if (!row || row == answeringRow()) return; // it's springing back, and will do what it says
    if (row == answering) answering = nullptr; // that was the last time
    if (row->isRunning(Press::kRelease)) {
        SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
        row->stopAction(Press::kRelease);
    }
    const bool answers = after && !MenuItemSpriteButton::isAnyAnswering();
    if (answers) answering = row;
    Press::mRunPushDownButtonAnimation(row, answers ? after : nullptr, Press::kRelease, isRapid);
}
