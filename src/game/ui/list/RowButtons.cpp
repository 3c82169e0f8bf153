#include "game/ui/list/RowButtons.h"

#include "engine/director/director.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuItemSpriteButton.h"

using namespace engine;

void SinkingRows::itemTouchBegan(GXListView*, GXListViewEventArgs* args)
{
    args->ignore = !args->item || !sinks(*args->item) || MenuItemSpriteButton::isAnyAnswering();
    if (!args->ignore) UIAnimation::runPushDownButtonAnimation(args->item);
}

void SinkingRows::itemTouchCancelled(GXListView*, GXListViewEventArgs* args)
{
    UIAnimation::runButtonReleaseAnimation(args->item);
}

void SinkingRows::itemTouchEnded(GXListView*, GXListViewEventArgs* args)
{
    UIAnimation::runButtonReleaseAnimation(args->item);
}

void RowButtons::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    const auto answer = [this](Node* row) {
        if (!Director::get().isChangingScene()) tapped_(*row); // else the back key was faster
    };
    UIAnimation::runButtonReleaseAnimation(args->item, call(answer), isRapid_);
}
