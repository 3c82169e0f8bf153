/*
 * Lets a guide talk in message boxes that advance by taps, and between his eighth and ninth
 * message has the player pick a unit from a carousel. The talk starts only once didLoadCards has
 * filled mCards from the server. From then on mMessageState decides whether a tap counts, and the
 * kMessages entry at mCurrentMessage decides what it does. The pick passes from the detail layer
 * through a dialog to a POST, whose answer clears the carousel away and resumes the talk at
 * message 9. The tap on message 10 opens TutorialScene.
 */
#include "tutorial/TutorialSelectUnitScene.h"

#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/json/FieldReader.h"
#include "game/core/net/HttpDataLogger.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/screen/StillPicture.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "tutorial/TutorialDetailUnitLayer.h"

#include <algorithm>

using namespace engine;

static const RegisteredScreen<TutorialSelectUnitScene> registered("TutorialSelectUnitScene");

namespace {

constexpr int64_t kOpens = 30, kShowsUnits = 40; // for the log of progress

// What the tap on a message leads to. mTapInTutorialMessage reads it from the message on show, so
// the flow is changed in kMessages.
enum class OnTap { ShowNext, ShowUnits, Leave };
struct Message {
    OnTap onTap;
    const char* text;
};
/// The player has to tap for each. After the eighth the unit is chosen.
constexpr Message kMessages[] = {
    {OnTap::ShowNext, ""}, // there is no message 0
    {OnTap::ShowNext, "よお！"},
    {OnTap::ShowNext, "はじめましてだな\nまずは自己紹介を\nさせてくれ"},
    {OnTap::ShowNext, "俺は　案内役の\nハルヴォース！\nあんた　この辺じゃ見ない顔だな"},
    {OnTap::ShowNext,
     "最近は何だかわかんねえが\nこの辺もおかしなことが起こっててな\nふらふらしてると危ないぜ？"},
    {OnTap::ShowNext, "あん？そいつを探りに来ただって？\nなんだあんた　訳ありか？\n"
                      "ったく　一人にさせるのも心配だし\nこの俺がついてってやるぜッ！"},
    {OnTap::ShowNext, "む……噂をすればってやつか\nきな臭い感じがしてきたからよ\n戦いの準備をしておきな"},
    {OnTap::ShowNext, "なにぃ？戦い方がわからない？\nおいおい　しっかりしてくれよッ！\n"
                      "あんたの仲間となるユニットと\nともに戦うんだろ！"},
    {OnTap::ShowUnits, "ほら、あんたの後ろにいるじゃないか？\n \n（そこに仲間が立っている）"},
    {OnTap::ShowNext, "よーし！\nそれじゃあ行こうか！"},
    {OnTap::Leave, "仲間のユニットとともに\n敵を迎え撃つぜッ！"},
};
// Both are indexes into kMessages and have to move with it. He says his name in message 3, so the
// label reads ？？？ up to there and shows the name from 4 on.
constexpr int kNamesHimself = 4, kFirstAfterChoice = 9;
constexpr float kSecondsUntilTap = 0.5f; // who taps sooner means the message before

constexpr FontDefinition kMessageText{
    .font = "TT_TelopMin-H", .size = 14, .align = Align::Left, .colour = kBlack};
constexpr FontDefinition kValue{.font = "TT_TelopMin-H", .size = 16, .align = Align::Left};

/// What the guide says of a unit that can be chosen first. The order is that of its pictures.
struct Starter {
    // Compared with TutorialCard::number, not with the cardId that is sent to the server.
    int32_t number;
    const char* comment;
};
constexpr Starter kStarters[] = {
    {2, "彼は礼儀正しくて\n頼れる剣士だぜッ！"},
    {35, "こいつは考えるより先に\n突っ込むヤツだ！"},
    {76, "口数は少ないが\n守りの堅いヤツだ！"},
    {395, "ふだんはのんびり屋だが\n怒らせると手ごわいヤツだ！"},
    {794, "旅の途中で加わった\n身の軽い少年だ！"},
};

/// -1 for one that has no pictures.
int lookOf(const TutorialSelectUnitScene::TutorialCard& card)
{
    // Number 76 is third in kStarters, so the result is 2. Callers add 1 for the number in a file
    // name, here trl_name_vuzo3.png, so a new entry in the middle would shift the pictures of
    // those after it.
    const auto found = std::ranges::find(kStarters, card.number, &Starter::number);
    return found == std::end(kStarters) ? -1 : static_cast<int>(found - std::begin(kStarters));
}

void readCard(JSON::Value json, TutorialSelectUnitScene::TutorialCard& card)
{
    const JSON::FieldReader read(json);
    read("card_id", card.cardId);
    read("name", card.name);
    read("number", card.number);
    read("attack", card.attack);
    read("hit_point", card.hitPoint);
    read("text", card.text);
}

} // namespace

void TutorialSelectUnitScene::initScene()
{
    // Covers the wait for the server, as the scene's own contents come only with showContents.
    showStillPicture(this, Director::get().running());
    SoundManager::getAudio()->playBGM(SOUND_BGM::kQuestSelectScenario);
    ask(Method::kGet, "/tutorials/card_list", &TutorialSelectUnitScene::didLoadCards);
    HttpDataLogger::tutorial(kOpens);
}

void TutorialSelectUnitScene::didLoadCards(JSON::Value answer)
{
    const JSON::FieldReader read(answer);
    read("cards", mCards, readCard);
    // An empty list is handled like a refused request. mCards is empty in both cases, so both lead
    // to TopScene.
    if (mCards.empty()) return httpRefusedCallback({});
    showContents();
}

/// Before the units have come there's nothing to go on with.
void TutorialSelectUnitScene::httpRefusedCallback(const Refusal& refusal)
{
    // The test tells the two requests apart when the callback runs. If the list failed, mCards is
    // empty and TopScene opens. If the POST of the choice failed, mCards is filled, so no other
    // screen opens and the carousel stays, as only didSelectCard takes it away.
    refusal.tell(this, {}, bind(this, [this] {
                     if (mCards.empty()) ScreenRegister::open("TopScene");
                 }));
}

void TutorialSelectUnitScene::showContents()
{
    removeAllChildren(); // the picture of the screen before
    addChild(BackgroundLayer::create(BG_IMAGE::kMyPage), 0);
    setTouchable(true);
    mSetTutorialMessage(1);
}

// What the guide says
// ----------------------------------------------------------------------------------------------------

void TutorialSelectUnitScene::mSetTutorialMessage(int message)
{
    // Message 1 opens the box, and 2 to 8 only replace its contents. The tap on 8 removes it, so
    // message 9 finds none and opens one of the other kind, which 10 uses again.
    mCurrentMessage = message;
    Node* box = child(kMessageTag);
    if (box)
        box->removeAllChildren();
    else
        box = openMessageBox(message);

    const std::string text = kMessages[message].text;
    if (message >= kFirstAfterChoice) {
        put(box, KemoLabelTTF::create(text, kMessageText), {10, middleOf(box).y}, Anchor::kLeft);
    } else {
        put(box, KemoLabelTTF::create(text, kMessageText), {15, 80}, Anchor::kUpperLeft);
        const char* name = message < kNamesHimself ? "？？？" : "ハルヴォース";
        put(box, KemoLabelTTF::create(name, "TT_NewCezanne-M", 14), {72, 100});
    }
    put(box, GXSSPlayerKemo::create("cmn_next_triangle_anime.ssd", 0), {277, 23}, Anchor::kLowerLeft)
        ->setDelayPlay(0.5f);

    // Taps are dropped until waitForTap runs half a second later. As a tap moves on only in
    // kWaitsForTap, the timer of the message before has run out by now.
    mMessageState = kAppears;
    after<&TutorialSelectUnitScene::waitForTap>(kSecondsUntilTap);
}

/// Before the choice the guide stands behind his words.
Node* TutorialSelectUnitScene::openMessageBox(int message)
{
    // Far above the other layers of this scene, such as the detail layer at 5, which didSelectCard
    // leaves in place behind the last messages.
    constexpr int kBoxZ = 1'000'000;
    const bool isAfterChoice = message >= kFirstAfterChoice;
    if (!isAfterChoice) put(this, "znf.png", View::kCentre, Anchor::kCentre, 0, kGuideTag);
    Node* box = put(this, isAfterChoice ? "znf_waku_white.png" : "trl_select.png",
                    isAfterChoice ? View::kCentre - Point{0, 180} : Point{View::kCentre.x, 65},
                    Anchor::kCentre, kBoxZ, kMessageTag);
    UIAnimation::grow(box);
    UIAnimation::fadeInAll(box);
    return box;
}

void TutorialSelectUnitScene::touchesBegan(const Touches&)
{
    // A tap while a message is still appearing, or during the choice, does nothing here. The
    // carousel and the buttons have callbacks of their own.
    if (mMessageState == kWaitsForTap) mTapInTutorialMessage();
}

void TutorialSelectUnitScene::mTapInTutorialMessage()
{
    switch (kMessages[mCurrentMessage].onTap) {
    case OnTap::ShowNext: return mSetTutorialMessage(mCurrentMessage + 1);
    case OnTap::ShowUnits:
        removeChild(kMessageTag);
        removeChild(kGuideTag);
        // Turns the scene's own taps off and lets circleViewTouchSelected answer. This lasts until
        // message 9 sets the state again.
        mMessageState = kChoosing;
        HttpDataLogger::tutorial(kShowsUnits);
        return mShowCharactors();
    case OnTap::Leave: ScreenRegister::open("TutorialScene");
    }
}

// The choice
// ----------------------------------------------------------------------------------------------------

void TutorialSelectUnitScene::mShowCharactors()
{
    mShowSelectUnitHeadImage();
    Ref<TutorialGXCircleListView> carousel = TutorialGXCircleListView::create(View::kDesign, 100, 1, 0.9f);
    carousel->registerEventHandler(this);
    // Set before the carousel is built, because its touch callback comes back to it through
    // selected().
    mCircleListView = carousel;
    for (size_t i = 0; i < mCards.size(); ++i) {
        Ref<ColorBlendSpriteKemo> figure =
            ColorBlendSpriteKemo::create(fill("tutorial_chara_%d.png", {mCards[i].number}));
        // The tag is the index into mCards. reorderdZOrder compares it with the carousel's index
        // to find the unit in front.
        figure->setTag(static_cast<int>(i));
        figure->setOpacity(0);
        figure->run(fadeIn(1));
        carousel->addItem(figure);
    }
    carousel->buildItem();
    addChild(carousel);
    mShowButtons();
}

void TutorialSelectUnitScene::mShowSelectUnitHeadImage()
{
    Node* head =
        put(this, "trl_head.png", {View::kCentre.x, View::kDesign.height}, Anchor::kTop, 4, kHeadTag);
    put(head, "trl_tx.png", {0, 36}, Anchor::kLowerLeft);
}

void TutorialSelectUnitScene::mShowButtons()
{
    Ref<MenuItemSpriteButton> detail = MenuItemSpriteButton::create(
        "btn_select.png", bind(this, &TutorialSelectUnitScene::mDetailButtomCallBack));
    detail->setPosition(View::kCentre.x, 10 + detail->contentSize().height / 2);
    mDetailMenu = put(this, MenuSpriteButtonKemo::create({detail}), {}, Anchor::kLowerLeft, 3);

    std::vector<Ref<MenuItem>> arrows;
    for (const auto& [picture, x, step] :
         {std::tuple("trl_bk.png", 30.0f, -1), std::tuple("trl_nt.png", View::kDesign.width - 30, 1)}) {
        // The step is copied into the callback, since the loop's tuple is gone by the time the
        // arrow is tapped.
        Ref<MenuItemSpriteButton> arrow = MenuItemSpriteButton::create(
            picture, bind(this, [this, step = step] {
                const int count = mCircleListView->itemCount();
                // Adding count keeps the sum from going negative. With 5 units, index 0 and step
                // -1 give 4, and index 4 and step 1 give 0.
                mCircleListView->setIndex((mCircleListView->index() + step + count) % count);
            }));
        arrow->setPosition(x, View::kCentre.y);
        arrow->setIsRapid(true);
        arrows.push_back(arrow);
    }
    mArrowMenu = put(this, MenuSpriteButtonKemo::create(arrows), {}, Anchor::kLowerLeft, 3);
}

/// The farther back, the smaller and darker.
void TutorialSelectUnitScene::reorderdZOrder(TutorialGXCircleListView& view, const std::vector<Node*>& sorted)
{
    const float top = view.getOrigin().y + view.height();
    for (Node* item : sorted) {
        // An item at the top edge gets scale 0.5, one at the lower edge 0.75, and one a full
        // height below that 1. With top and height both 480, y = 240 gives 0.5 + 0.5 * 240 / 960 =
        // 0.625.
        item->setScale(0.5f + 0.5f * (top - item->position().y) / (2 * view.height()));
        const bool isFront = item->tag() == view.index();
        constexpr Colour kDark{102, 102, 102};
        as<ColorBlendSpriteKemo>(item)->setBlendColour(isFront ? kWhite : kDark, isFront ? 0 : 0.4f);
    }
    mSetCharactorNameLabel(view.index());
}

void TutorialSelectUnitScene::circleViewTouchSelected(TutorialGXCircleListView&, const Args&)
{
    const int look = lookOf(selected());
    if (mMessageState != kChoosing || look < 0) return;
    // A further tap replaces the running animation instead of laying a second one over it.
    removeChild(kReactionTag);
    put(this, GXSSPlayerKemo::create(fill("mypage_chara_tap_gion_0001_good_%04d_root.ssd", {look + 1}), 1),
        View::kCentre + Point{0, 70}, Anchor::kCentre, 3, kReactionTag);
}

void TutorialSelectUnitScene::mSetCharactorNameLabel(int index)
{
    // reorderdZOrder may come here repeatedly with the same unit in front, and a new panel each
    // time would start its animations over. The field begins at -1, so the first unit gets
    // through.
    if (index == mShownStatusIndex) return;
    removeChild(kStatusTag);
    removeChild(kReactionTag); // it was another's
    const TutorialCard& card = mCards[index];
    const int look = lookOf(card);
    if (look < 0) return;

    Ref<Node> panel = Node::create();
    // Slides in from x = 561 to 320 in 0.3 seconds. The values below wait just as long before they
    // fade in.
    put(panel, "tutorial_chara_select_para_bg.png", {561, 73}, Anchor::kLowerRight)
        ->run(moveTo(0.3f, {320, 73}));
    Node* name = put(panel, fill("trl_name_vuzo%d.png", {look + 1}), {10, 145}, Anchor::kLowerLeft);
    name->setOpacity(0);
    name->run(fadeIn(0.5f));
    UIAnimation::slidingInOrder(name, 0);

    int row = 1;
    for (const auto& [text, place] : {std::pair(fill("ATK %d", {card.attack}), Point{130, 125}),
                                      std::pair(fill("HP %d", {card.hitPoint}), Point{220, 125}),
                                      std::pair(card.text, Point{130, 105})}) {
        // Each text is added twice, black at its place and white 2 to the left and 2 higher, so
        // that the black one looks like a shadow. For ATK that means (130, 125) and (128, 127).
        // Both copies share a row number and so slide in together.
        for (const auto& [colour, offset] : {std::pair(kBlack, Point()), std::pair(kWhite, Point{-2, 2})}) {
            Ref<KemoLabelTTF> value = KemoLabelTTF::create(text, kValue);
            value->setFontColor(colour);
            // The text has to fit between place.x and the right edge, less a margin of 4.
            value->shortenWidth(View::kDesign.width - place.x - 4);
            value->setOpacity(0);
            value->run(sequence({delay(0.3f), fadeIn(0.9f)}));
            put(panel, value, place + offset, Anchor::kLowerLeft);
            UIAnimation::slidingInOrder(value, row);
        }
        ++row;
    }
    addChild(panel, 2, kStatusTag);
    mShownStatusIndex = index;
}

void TutorialSelectUnitScene::mDetailButtomCallBack()
{
    constexpr int kZ = 5;
    // The layer gets 1 to 5 for the units in kStarters, and 0 for another, whose look is -1.
    detail_ = TutorialDetailUnitLayer::show(this, kZ, kDetailTag, selected(), lookOf(selected()) + 1,
                                            bind(this, &TutorialSelectUnitScene::mShowDialog));
}

void TutorialSelectUnitScene::mShowDialog()
{
    const TutorialCard& card = selected();
    const int look = lookOf(card);
    // The unit is read from the carousel again here and in mDialogCallback, not handed on. The
    // detail layer, the question and the request agree only if the carousel stands still
    // meanwhile. For a unit that isn't in kStarters the first line stays empty.
    Ref<KemoDialog> dialog = KemoDialog::createDialogTutorial(
        fill("%s\n仲間は「%s」だったかい？", {look < 0 ? "" : kStarters[look].comment, card.name}));
    dialog->mSetTarget(this, &TutorialSelectUnitScene::mDialogCallback);
    dialog->mShowDialog(this);
}

void TutorialSelectUnitScene::mDialogCallback(KemoDialog* dialog)
{
    if (dialog->result() != KemoDialog::kYes) return;
    const int32_t cardId = selected().cardId;
    TutorialDatabase::getInstance()->setFirstCardId(cardId);
    // The step is marked as finished only in didSelectCard, so a refused request doesn't count as
    // a choice made.
    ask(Method::kPost, "/tutorials/select_card", {{"card_id", cardId}},
        &TutorialSelectUnitScene::didSelectCard);
}

void TutorialSelectUnitScene::didSelectCard()
{
    TutorialDatabase::getInstance()->finishTutee(TutorialDatabase::kFirstUnit);
    // After this selected() must not be called, as it goes through mCircleListView, which is null
    // from then on.
    removeCharaSelect();
    // This point is reached only by way of the dialog that the detail layer opens, so detail_ has
    // been set.
    detail_->becomePicture();
    mSetTutorialMessage(kFirstAfterChoice);
}

void TutorialSelectUnitScene::removeCharaSelect()
{
    // The cast gives all elements of the list one type, which the loop needs. The status panel can
    // be missing, as a unit without pictures gets none, so the parts are tested for null.
    for (Node* part :
         {static_cast<Node*>(mCircleListView), mDetailMenu, mArrowMenu, child(kHeadTag), child(kStatusTag)})
        if (part) part->remove();
    // These are plain pointers to children that have just been removed, so they must not be kept.
    mCircleListView = nullptr;
    mDetailMenu = mArrowMenu = nullptr;
}
