#include "game/ui/list/RowButtons.h"

#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/UtilButtonAnimationObject.h"

using namespace engine;

bool RowButtons::isAnswering() const
{
    return answering_ && answering_->isRunning(UtilButtonAnimationObject::kRelease);
}

void RowButtons::itemTouchBegan(GXListView*, GXListViewEventArgs* args)
{
    if (!isAnswering()) UIAnimation::runPushDownButtonAnimation(args->item);
}

void RowButtons::itemTouchCancelled(GXListView*, GXListViewEventArgs* args)
{
    if (!isAnswering()) UIAnimation::runButtonReleaseAnimation(args->item);
}

void RowButtons::itemTouchEnded(GXListView* list, GXListViewEventArgs* args)
{
    itemTouchCancelled(list, args);
}

void RowButtons::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    if (isAnswering()) return;
    answering_ = args->item;
    const auto answer = [this](Node* row) {
        answering_ = nullptr;
        tapped_(*row);
    };
    UIAnimation::runButtonReleaseAnimation(args->item, call(answer), isRapid_);
}
