/*
 * Takes a visit through its opening steps before the main contents.
 * showBeforeMainContentsDisplayIfNeeded picks the next step from the event in
 * PointEventData::today(), and the opening and the help both call it again when they end. What has
 * been shown is cleared in that shared event first, so the next call passes on to the following
 * step. The gift ends the chain with a request for the start rewards. showLentUnit stands apart
 * from the chain: it plays an animation, then a dialog, then opens the gift box.
 */
#include "events/point/PointEventScene.h"

#include "events/rewards/RewardPictures.h"
#include "framework/animation/SSPlayLayer.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/help/HelpImageLayer.h"
#include "units/sprite/UnitInAnimation.h"

using namespace engine;

// A visit may begin with the event's opening, then its help, then a gift. Each step leads on to the next.

namespace {

constexpr int kEffectZ = 8;

std::string eventText(const char* key, const char* otherwise)
{
    return LiteralReader::create("event_scene").getString(key, otherwise);
}

} // namespace

void PointEventScene::showBeforeMainContentsDisplayIfNeeded()
{
    tPointEventInfo& event = PointEventData::today().event;
    if (event.effectType != 0) return showEventEffect();
    // exchange clears the flag while reading it, so the call made when the help closes goes on to
    // the gift instead of opening the help again.
    if (std::exchange(event.showFirstHelp, false)) {
        HelpImageLayer::create(eventPicture("point_help_%04d.png", event.pointEventId))
            ->showHelp(this, nullptr, bind(this, &PointEventScene::showBeforeMainContentsDisplayIfNeeded));
        return;
    }
    if (!event.firstTransaction || !PointEventData::today().startReward()) return;
    // A custom event asks for its reward at once, while others wait until the player has closed
    // the dialog.
    if (event.pointType == tPointEventInfo::kCustom)
        receiveFirstReward();
    else
        announceFirstReward();
}

void PointEventScene::showEventEffect()
{
    tPointEventInfo& event = PointEventData::today().event;
    const std::string file = fill("event_effect_%04d_%04d.ssd", {event.pointEventId, event.effectType});
    // Without the animation the step counts as done. effectType must become 0 before the call, or
    // the two functions would call each other without end.
    if (!UtilFunc::isFileExist(file)) {
        event.effectType = 0;
        return showBeforeMainContentsDisplayIfNeeded();
    }
    const Ref<SSPlayLayer> effect = SSPlayLayer::create(file, 1);
    effect->setTarget(bind(this, &PointEventScene::didShowEventEffect));
    effect->show(this, kEffectZ, kNoTag);
}

void PointEventScene::didShowEventEffect()
{
    tPointEventInfo& event = PointEventData::today().event;
    // The path needs effectType, so the request is made before the reset: event 12 with effect 3
    // puts to /point_events/12/event_effects/3/invisible.
    ask(Method::kPut,
        fill("/point_events/%d/event_effects/%d/invisible", {event.pointEventId, event.effectType}), {},
        {.quiet = true});
    event.effectType = 0;
    showBeforeMainContentsDisplayIfNeeded();
}

void PointEventScene::announceFirstReward()
{
    // A text under this key has to keep one %s, which takes the reward's text.
    const std::string text =
        eventText("first_reward_msg_sp", "キャンペーン開始報酬として、「%s」をお送りいたします。");
    // The start reward is used here without a null check, so callers must have made sure that
    // there is one.
    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogOK(fill(text, {PointEventData::today().startReward()->text}));
    dialog->mSetTarget(bind(this, &PointEventScene::receiveFirstReward));
    dialog->mShowDialog(this);
}

void PointEventScene::receiveFirstReward()
{
    httpPointEventGetReward(PointEventData::today().startRewards());
}

/// It waits in the gift box, and the player is led there.
void PointEventScene::showLentUnit()
{
    const tRewardInfo* reward = PointEventData::today().startReward();
    if (!reward) return;
    const UnitInAnimation unit(reward->cardInfo);
    const Ref<SSPlayLayer> effect = SSPlayLayer::create("custom_cp_unit_get_anime.ssd", 1, &unit);
    // The dialog waits for the end of the animation, and PresentScene opens from the dialog's own
    // callback.
    effect->setTarget(bind(this, [this] {
        const Ref<KemoDialog> dialog =
            KemoDialog::createDialogOK(eventText("goto_message_box", "メッセージBOXへ移動します。"));
        dialog->mSetTarget([] { ScreenRegister::open("PresentScene", ScreenChange::Push); });
        dialog->mShowDialog(this);
    }));
    effect->show(this, kEffectZ, kNoTag);
}
