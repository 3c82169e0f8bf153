/*
 * Shows a reward's animation with a caption strip over a screen, and runs the caller's callback
 * once the player taps it away. show() builds the layer, takes the input and adds itself one level
 * above the quest popup. The tap area only comes with acceptTap(), two seconds later, so the
 * reward can't be skipped by accident before that. close() gives the input back before the
 * callback runs, so whatever that opens can take it.
 */
#include "quest/rewards/RewardMessage.h"

#include "engine/director/view.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/rewards/QuestPopup.h"

using namespace engine;

namespace {

constexpr float kReadingSeconds = 2;
// The caption, the gift box note and the triangle are all placed from this height, at 97, 71 and
// 36, so the strip moves as one.
constexpr float kStripTop = 107;
constexpr FontDefinition kText{.size = 16, .colour = {255, 255, 200}};

} // namespace

RewardMessage::RewardMessage(Callback read) : ModalLayer({}), read_(std::move(read)) {}

void RewardMessage::show(Node* screen, const Ref<GXSSPlayerKemo>& animation, const Words& words,
                         const Callback& read)
{
    Ref<RewardMessage> message = make<RewardMessage>(read);
    put(message, animation, View::kCentre, Anchor::kLowerLeft);
    message->addStrip(words);
    message->takeInput(screen);
    screen->addChild(message, QuestPopup::kZ + 1);
    message->after<&RewardMessage::acceptTap>(kReadingSeconds);
    SoundManager::getAudio()->playJIN(SOUND_JIN::kDropCompleteGet);
}

void RewardMessage::addStrip(const Words& words)
{
    addChild(PopupFrame::create({.top = kStripTop, .height = 30}));
    put(this, KemoLabelTTF::create(words.text, kText), {160, kStripTop - 10})->shortenWidth(286);
    if (words.sentToGiftBox)
        put(this, KemoLabelTTF::create("※メッセージBOXに送りました。", {.size = 10}), {215, kStripTop - 36});
}

void RewardMessage::acceptTap()
{
    put(this, GXSSPlayerKemo::create("cmn_next_triangle_anime.ssd", 1), {283, kStripTop - 71})
        ->setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
    addChild(Guide::createTapArea(bind(this, &RewardMessage::close)));
}

void RewardMessage::close()
{
    giveTouchesBack();
    giveBackKeyBack();
    remove();
    read_();
}
