#include "tutorial/TutorialIntroScene.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/Ny9Sprite.h"
#include "quest/map/StageListState.h"

using namespace engine;

static const RegisteredScreen<TutorialIntroScene> registered("TutorialIntroScene");

namespace {

constexpr Point kCentre = View::kCentre;
constexpr const char* kTerms[] = {
    "本サービスは、規約に同意して利用を開始してください。",
    "また、未成年の方は、親権者の同意が必要です。",
    "※ないようがわからないかたは\nおうちのひとにがめんをみせてください。",
};
constexpr FontDefinition kTermsText{.size = 10, .box = {225, 0}};
constexpr FontDefinition kConsent{.size = 9, .colour = {0, 191, 255}};
constexpr FontDefinition kError{.size = 8, .colour = {255, 0, 0}};

Ref<MenuItem> createButton(const char* picture, Point place, const Callback& tapped)
{
    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(picture, tapped);
    button->setPosition(place);
    return button;
}

} // namespace

void TutorialIntroScene::initScene()
{
    SoundManager::getAudio()->playBGM(SOUND_BGM::kOpening);
    const Ref<BackgroundLayer> ground = BackgroundLayer::create(BG_IMAGE::kDefault);
    ground->setScale(1.03f); // beyond the edges, for a refused name shakes the screen
    addChild(ground, 0);
    mAddBackground();
    mShowContents();
    mShowNicknameForm();
}

void TutorialIntroScene::mAddBackground()
{
    constexpr float kHeight = 400, kWider = 1.2f;
    Node* middle = put(this, "cmn_popup_bg_middle.png", kCentre);
    if (const float height = middle->contentSize().height; height > 0) middle->setScaleY(kHeight / height);
    Node* top = put(this, "cmn_popup_bg_up.png", kCentre + Point{0, kHeight / 2}, Anchor::kFoot);
    Node* foot = put(this, "cmn_popup_bg_under.png", kCentre - Point{0, kHeight / 2}, Anchor::kTop);
    for (Node* piece : {middle, top, foot})
        piece->setScaleX(kWider);
}

/// Each text stands below the one before.
void TutorialIntroScene::mShowContents()
{
    constexpr float kGap = 10, kHalfButton = 15;
    float y = kCentre.y - 83;
    for (const char* text : kTerms) {
        const Node* label = put(this, KemoLabelTTF::create(text, kTermsText), {kCentre.x, y}, Anchor::kTop);
        y -= label->contentSize().height + kGap;
    }
    y -= kHalfButton;
    addChild(MenuSpriteButtonKemo::create(
        {createButton("kiyaku_btn_0001.png", {kCentre.x, y},
                      bind(this, [] { ScreenRegister::open("RegulationScene", ScreenChange::Push); }))}));
}

void TutorialIntroScene::mShowNicknameForm()
{
    guide_ = put(this, "trl_znf.png", kCentre + Point{0, 90}, Anchor::kCentre, 2);
    const Node* frame = put(this, "trl_name.png", kCentre + Point{0, 10}, Anchor::kCentre, 3);
    put(this, KemoLabelTTF::create("規約に同意の上、本サービスの利用を開始する。", kConsent),
        kCentre - Point{0, 14}, Anchor::kCentre, 5);

    Ref<EditBox> nickname = EditBox::create(
        frame->contentSize(), Ny9Sprite::createWithFile("pop_name_foam.png", 33), "TT_NewCezanne-M", 13);
    nickname->setTextColour(kBlack);
    nickname->setKeyboard(Keyboard::Text, ReturnKey::Done);
    nickname->onEnded(bind(this, [this] { mNickname = nickname_->text(); }));
    nickname_ = put(this, nickname, frame->position(), Anchor::kCentre, 4);

    addChild(MenuSpriteButtonKemo::create({createButton("cmn_btn_ok.png", kCentre - Point{0, 40},
                                                        bind(this, &TutorialIntroScene::mSubmitNickname))}),
             6);
    error_ = put(this, KemoLabelTTF::create("", kError), kCentre - Point{0, 62}, Anchor::kCentre, 5);
    error_->setStroke(kWhite, 1.5f); // red alone is lost on the frame
    error_->setOpacity(0);
    put(this, "cmn_line_0002.png", kCentre - Point{0, 70})->setScaleX(3);
}

void TutorialIntroScene::mSubmitNickname()
{
    if (!nickname_->isEnabled()) return; // the name has been accepted
    nickname_->setEnabled(false);        // which also ends the editing
    ask(Method::kPost, "/users", {{"nickname", mNickname}}, &TutorialIntroScene::didSubmit,
        {.mayBeEmpty = true, .refused = [](TutorialIntroScene& screen, const Refusal& refusal) {
             screen.didRefuse(refusal.message);
         }});
}

/// Only a clear yes counts: without a name the player would never be asked for one again.
void TutorialIntroScene::didSubmit(JSON::Value answer)
{
    if (JSON::getString(answer, "status") != "ok") return didRefuse(JSON::getString(answer, "message"));
    HeaderData::getData().setNickname(mNickname);
    nickname_->setText("");
    error_->setVisible(false);
    TutorialDatabase::getInstance()->finishTutee(TutorialDatabase::kIntroduction);
    // Home leads to the map first, and only from there to the gacha.
    StageListState::sZNFAdvice = LiteralReader::create("stage_list").getString("advice_first_gacha");
    guide_->run(sequence({scaleTo(0.1f, 1.5f), scaleTo(0.15f, 0),
                          call(bind(this, [] { ScreenRegister::open("TutorialScene"); }))}));
}

void TutorialIntroScene::didRefuse(const std::string& message)
{
    if (!message.empty()) {
        error_->setText(message);
        error_->run(sequence({fadeOut(0.1f), fadeIn(0.2f)}));
    }
    run(shake(0.2f, 4));
    nickname_->setEnabled(true);
}
