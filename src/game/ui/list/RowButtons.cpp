#include "game/ui/list/RowButtons.h"

#include "game/ui/animation/UIAnimation.h"

using namespace engine;

void RowButtons::itemTouchBegan(GXListView*, GXListViewEventArgs* args)
{
    UIAnimation::runPushDownButtonAnimation(args->item);
}

void RowButtons::itemTouchCancelled(GXListView*, GXListViewEventArgs* args)
{
    UIAnimation::runButtonReleaseAnimation(args->item);
}

void RowButtons::itemTouchEnded(GXListView*, GXListViewEventArgs* args)
{
    UIAnimation::runButtonReleaseAnimation(args->item);
}

void RowButtons::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    UIAnimation::runButtonReleaseAnimation(args->item, call([this](Node* row) { tapped_(*row); }), isRapid_);
}
