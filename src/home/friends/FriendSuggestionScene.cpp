#include "home/friends/FriendSuggestionScene.h"

#include "battle/store/DungeonData.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/handover/FriendCount.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/FadeLayer.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/FillBlankUtil.h"
#include "game/ui/layer/HonorLayer.h"
#include "game/ui/layer/TouchEffectLayer.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/QuestResultTutorialUtility.h"
#include "home/friends/FriendRefusal.h"
#include "units/detail/PlayerPlate.h"

using namespace engine;

namespace {

const RegisteredScreen<FriendSuggestionScene> registered("FriendSuggestionScene");

constexpr const char* kApplied =
    "フレンドを申請しました。\nフレンド申請は一週間経過すると自動で取り下げられます。";
constexpr const char* kFailed = "フレンド処理に失敗しました。";

constexpr int kFadeZ = 100000, kTouchEffectZ = kFadeZ + 1;
constexpr int kSuggestionZ = 1, kMessageZ = 8;
constexpr int kSupporterZ = 1000, kTextZ = 2000; // in the suggestion
constexpr float kMiddle = View::kCentre.x;
/// What hangs from here is raised a little, to leave room for the lesson's message.
constexpr float kFrameY = View::kCentre.y + 28 + 57;

const SupporterInfo& supporter()
{
    return DungeonData::sharedData().getSupporterInfo();
}

} // namespace

FriendSuggestionScene::FriendSuggestionScene()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
}

void FriendSuggestionScene::initScene()
{
    put(this, "srt_bg.png", View::kCentre);
    constexpr int kDarkness = 165;
    addChild(ColorLayer::create(kBlack, kDarkness, View::kDesign));
    addChild(TouchEffectLayer::create(), kTouchEffectZ);
    SoundManager::getAudio()->playBGM(SOUND_BGM::kQuestResult);
    setHearsBackKey(true);

    const Ref<Layer> suggestion = createSuggestion();
    suggestion->setPosition(View::kDesign.width, 0);
    suggestion->run(eased(moveTo(0.3f, {0, 0}), sineInOut));
    addChild(suggestion, kSuggestionZ);

    using namespace QuestResultTutorialUtility;
    if (DungeonData::sharedData().getResultData().resultTutorial)
        addChild(createMessageBox(kFriendRequest, true, false, {kMiddle, 10}), kMessageZ);
}

Ref<Layer> FriendSuggestionScene::createSuggestion()
{
    const Ref<Layer> layer = make<Layer>();
    layer->addChild(
        PopupFrame::create({.top = kFrameY + 55, .height = 245, .title = "助っ人してくれたプレーヤー"}));
    const auto write = [&](const std::string& text, float x, float y, Colour colour = kWhite) {
        put(layer, KemoLabelTTF::create(text, {.size = 14, .colour = colour}), {kMiddle + x, kFrameY + y},
            Anchor::kCentre, kTextZ);
    };
    write("フレンドpt :", -53, -75);
    write(fill("%dpt", {supporter().addPoint}), 15, -75, {232, 165, 56});
    write("獲得！", 63, -75);
    write("フレンドになると\nメリットがたくさんあるぞ！", 0, -99);
    write("フレンド申請しますか？", 0, -130);
    showSupporter(layer);

    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, MenuItemSpriteButton::create("cmn_btn_no.png", bind(this, &FriendSuggestionScene::tapNo)),
        {kMiddle - 60, kFrameY - 170});
    put(menu, MenuItemSpriteButton::create("cmn_btn_yes.png", bind(this, &FriendSuggestionScene::tapYes)),
        {kMiddle + 60, kFrameY - 170});
    layer->addChild(menu, kTextZ);
    answers_ = menu;
    return layer;
}

void FriendSuggestionScene::showSupporter(Node* layer)
{
    const Ref<Sprite> plate =
        PlayerPlate::createSupporter(supporter(), {.pointsX = 252, .iconPlace = {72, 8}});
    put(layer, plate, {kMiddle + 2, 327}, Anchor::kCentre, kSupporterZ);
    put(layer, HonorLayer::create(supporter().honor), {15, 267}, Anchor::kLowerLeft, kSupporterZ + 1);
}

// --- The answer

bool FriendSuggestionScene::backKey()
{
    tapNo();
    return true;
}

bool FriendSuggestionScene::takeAnswer()
{
    setHearsBackKey(false);
    const bool isFirst = answers_->isEnabled();
    answers_->setEnabled(false);
    return isFirst;
}

void FriendSuggestionScene::tapNo()
{
    if (takeAnswer()) mGotoNextScene();
}

void FriendSuggestionScene::tapYes()
{
    if (!takeAnswer()) return;
    if (supporter().userId < 1) return mGotoNextScene();
    if (FriendCount::isFull()) return tellAndLeave(FriendRefusal::kFullList);
    ask(Method::kPost, fill("/users/%lld/fellow_request", {supporter().userId}),
        &FriendSuggestionScene::didApply, {.quiet = true});
}

void FriendSuggestionScene::didApply(JSON::Value answer)
{
    if (const std::optional<Refusal> refusal = FriendRefusal::byStatus(answer))
        return httpRefusedCallback(*refusal);
    tellAndLeave(kApplied);
}

void FriendSuggestionScene::httpRefusedCallback(const Refusal& refusal)
{
    tellAndLeave(refusal.text(FriendRefusal::textsFor(refusal, kFailed)));
}

void FriendSuggestionScene::tellAndLeave(const std::string& text)
{
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(text);
    dialog->mSetTarget(this, &FriendSuggestionScene::mGotoNextScene);
    dialog->mShowDialog(this);
}

void FriendSuggestionScene::mGotoNextScene()
{
    const Ref<FadeLayer> black = FadeLayer::create(kBlack);
    addChild(black, kFadeZ);
    black->end(bind(this, [] {
        SoundManager::getAudio()->stopBGM();
        ScreenRegister::open("QuestSelectScene");
    }));
}
