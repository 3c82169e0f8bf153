/*
 * Lists the game's dialogs and popups with sample texts, so that each can be opened from its
 * button and looked at. Most entries give a factory to dialog(), which wraps it in an Exhibit that
 * makes the dialog, sets showNext as its target and shows it in the hall. If the answer is yes,
 * showNext follows with an OK dialog, as a chain of dialogs is a case of its own. The entries at
 * the end show popups, quest dialogs and a notice directly, without showNext.
 */
#include "engine/sprite/sprite.h"
#include "game/core/screen/Notice.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/QuestDialogs.h"
#include "game/ui/dialog/QuestMessagePopupLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "tests/play/gallery/Exhibits.h"

using namespace engine;

namespace {

const char* const kShort = "プレゼントをすべて受け取りますか？";
// The pieces join into one string without line breaks, so wrapping is left to the dialog that
// shows it.
const char* const kLong =
    "星ふりの夜まつりへようこそ！「ちいさな勇者たち」は、ひっぱって、はなすだけのかんたん操作で楽しめる冒険です。"
    "（通信環境のよい場所で遊んでください。）"
    "イベント期間中はログインするだけで、ダイヤ・ゴールド・ガシャチケットが毎日もらえます。"
    "くわしくは、おしらせをごらんください。";

/// Yes gives way to the next dialog, as screens do it.
void showNext(KemoDialog* dialog)
{
    // With any other answer nothing follows.
    if (dialog->result() != KemoDialog::kYes) return;
    // The new dialog takes the place of the old one under the same parent, so the old one must
    // still be in the tree when its target is called. The new one gets no target, which ends the
    // chain.
    KemoDialog::createDialogOK("受け取りました。")->mShowDialog(dialog->parent());
}

// Takes a factory and not a finished dialog, so that each press of the button makes a new one. The
// name must outlive the exhibit, as Exhibit keeps just the pointer.
Exhibit dialog(const char* name, std::function<Ref<KemoDialog>()> make)
{
    // The factory is captured by value, because this lambda runs long after dialog() has returned.
    return {name, [make](Node* hall) {
                const Ref<KemoDialog> dialog = make();
                dialog->mSetTarget(&showNext);
                dialog->mShowDialog(hall);
            }};
}

// A row of three pictures to stand inside a dialog. The factories call it anew each time, since a
// node can have one parent only.
Ref<Node> coins()
{
    Ref<Node> row = Node::create();
    row->setContentSize({180, 50});
    row->setAnchor(0.5f, 0.5f);
    for (int i = 0; i < 3; ++i) {
        Ref<Sprite> coin = Sprite::createOrEmpty("cmn_icon_loading.png");
        // Cuts a single square of 64 out of the picture.
        coin->setTextureRect({0, 0, 64, 64});
        coin->setScale(0.7f);
        // The centres lie at 30, 90 and 150. At a scale of 0.7 a coin is about 45 wide, which
        // leaves some 15 between neighbours and keeps the row within its 180.
        coin->setPosition(30 + 60 * static_cast<float>(i), 25);
        row->addChild(coin);
    }
    return row;
}

// Orange is for amounts of diamonds or gold, red for a shortage and for a note of warning.
constexpr Colour kOrange{232, 165, 56}, kRed{219, 64, 44};

/// A content that stands where it belongs on the screen.
Ref<Node> line()
{
    Ref<KemoLabelTTF> text = KemoLabelTTF::create("メッセージが 3件 届いています。", "TT_NewCezanne-M", 14);
    // 160 is the middle of a screen 320 wide.
    text->setPosition(160, 250);
    return text;
}

// A popup with a title and a content node of its own; setLayer gets the node, its height and its
// place.
void showPopup(Node* hall)
{
    Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle("もちもののくわしい説明");
    // The box sets a width of 260 and leaves the height at 0, as the text decides how many lines
    // it takes.
    Ref<KemoLabelTTF> text = KemoLabelTTF::create(kLong, {.size = 13, .box = {260, 0}, .align = Align::Left});
    popup->setLayer(text, 200, {160, 240});
    popup->showPopup(hall);
}

// The same long text as in showPopup, but handed over as a string, so that the popup makes the
// label itself.
void showBody(Node* hall)
{
    Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setBody(kLong);
    popup->showPopup(hall);
}

void showQuestMessage(Node* hall)
{
    Ref<QuestMessagePopupLayer> popup = QuestMessagePopupLayer::create();
    popup->setTitle("ぼうけんの つづき");
    popup->setTips("※ やめると、つかった行動力はもどりません。");
    popup->showPopup(hall);
    // The content is set after the popup is shown, the other way round from showPopup, so this
    // exhibit also covers filling a popup that is already up.
    popup->setLayer(KemoLabelTTF::create(kShort, {.size = 13, .box = {210, 0}}), 240, {160, 260});
}

} // namespace

std::vector<Exhibit> dialogExhibits()
{
    using D = KemoDialog;
    // kShort and kLong come back in many entries, so that differences between two dialogs come
    // from their kind and not from their text.
    return {
        dialog("question", [] { return D::createDialog(kShort); }),
        dialog("long question", [] { return D::createDialog(kLong); }),
        dialog("titled", [] { return D::createDialogWithTitle(kShort, "プレゼント"); }),
        dialog("long titled",
               [] { return D::createDialogWithTitle(kLong, "とても長い題名もちゃんと一行におさまります"); }),
        dialog("labels", [] { return D::createDialog(kShort, "リトライをする", "タイトルへ戻る"); }),
        dialog("titled labels", [] { return D::createDialogWithTitle(kShort, "確認", "はい", "いいえ"); }),
        dialog("node", [] { return D::createDialogWithTitleAndNode("", "この仲間にする？", coins()); }),
        dialog("base view", [] { return D::createDialogWithBaseViewAndTitle(coins(), "この仲間にする？"); }),
        dialog("tokusho", [] { return D::createDialogWithTitleAndTokusho(kShort, "ダイヤを使う"); }),
        dialog("ok", [] { return D::createDialogOK("受け取りました。"); }),
        dialog("ok label", [] { return D::createDialogOK(kLong, "もう一度つなぐ"); }),
        dialog("ok titled", [] { return D::createDialogOKWithTitle(kShort, "おしらせ"); }),
        dialog("ok tips",
               [] {
                   // The tip brings its own colour, a light yellow.
                   return D::createDialogOKWithTips(kShort, "※ 有効期限があります。", {255, 214, 80});
               }),
        dialog("no frame", [] { return D::createDialogOKWithoutFrame(kLong); }),
        dialog("no button",
               [] { return D::createDialogWithoutButton("フレンド申請はありません。", "フレンド"); }),
        dialog("scroll", [] { return D::createDialogScrollViewSpriteOK(kLong); }),
        dialog("scroll yes", [] { return D::createDialogScrollViewSpriteYesNo(kLong); }),
        dialog("scroll titled",
               [] { return D::createDialogScrollViewSpriteYesNoWithTitle(kLong, "おしらせ"); }),
        dialog("shop",
               [] { return D::createDialogWithTitleShop("行動力を全回復しますか？", "回復", 1, "stamina"); }),
        dialog("tutorial",
               [] { return D::createDialogTutorial("おぼえているかい？\n仲間は「ポンタ」だったかい？"); }),
        dialog("exchange",
               [] {
                   return D::createDialogItemExchangeConfirm(
                       kShort, "アイテム交換", "※ 交換したアイテムは元に戻せません。ご注意ください。");
               }),
        dialog("old", [] { return D::createDialogOld(kShort, "OK", "やめる"); }),
        dialog("costs",
               [] {
                   // The parts go by place here: heading, question, label, and the amount with its
                   // colour. The shortage entry below writes such parts by name.
                   return D::createDialogGashaConfirm({"レアガシャ",
                                                       "ダイヤ5個で\nガシャを1回まわしますか？",
                                                       "所有ダイヤ： ",
                                                       {"12 個", kOrange}});
               }),
        dialog("shortage",
               [] {
                   // The text asks for 15 diamonds and the value says 2, which is why an error is
                   // given. Both are plain texts written here; if one number changes, the other
                   // has to be changed by hand to fit.
                   return D::createDialogTrialGashaConfirm(
                       {.title = "お試し3連ガシャ",
                        .message = "ダイヤを15個使用してユニットを取得しますか?",
                        .label = "所有ダイヤ： ",
                        .value = {"2 個", kOrange},
                        .error = {"ダイヤが足りません", kRed}},
                       {"※ユニットは3枚全てを入手します", kRed},
                       {.yes = "cmn_btn_buy.png", .no = "gasha_btn_cancel.png"});
               }),
        dialog("chip",
               [] {
                   // The amount is the price here, not what the player owns.
                   return D::createDialogSoulChipRecovery({"魂チップ回復",
                                                           "Goldを使用して\n魂チップをひとつ回復しますか？",
                                                           "必要Gold：",
                                                           {"12000", kOrange}});
               }),
        dialog("heading",
               [] {
                   return D::createDialogTipsYesNo("BOXガシャ", "BOXをリセットしますか？",
                                                   "リセットすると、のこりの景品は引けなくなります。",
                                                   {"cmn_btn_yes.png"}, {"unit_support_btn_cancel.png"},
                                                   Align::Left, 10, 65);
               }),
        dialog("message",
               [] { return D::createDialogMessage("メッセージ", "", "cmn_btn_ok.png", line(), 160); }),
        dialog("message 2",
               [] {
                   // Unlike the entry above, this one passes a second button picture, so the
                   // player can also decline.
                   return D::createDialogMessage("下記アイテムを受け取りますか？",
                                                 "上限数を超えているものは受け取れません", "cmn_btn_ok.png",
                                                 "unit_support_btn_cancel.png", line(), 200);
               }),
        dialog("mission",
               [] {
                   // The icon is the same square that coins() cuts out, here already cut when the
                   // sprite is made.
                   return D::createDialogMission("きょうのミッション", kShort,
                                                 Sprite::create("cmn_icon_loading.png", {0, 0, 64, 64}),
                                                 "ダイヤ 3個", 240);
               }),
        {"popup", &showPopup},
        {"popup text", &showBody},
        {"quest start", [](Node* hall) { QuestStartDialog::createDialog()->mShowDialog(hall); }},
        {"quest stages",
         [](Node* hall) {
             // Three names to choose from, under one heading.
             QuestStageDialog::createDialog("行き先",
                                            {"ひだまりの もり", "しずくの どうくつ", "ほしみの おか"})
                 ->mShowDialog(hall);
         }},
        {"quest message", &showQuestMessage},
        {"notice",
         [](Node* hall) {
             // The Notice is a temporary that is gone after this statement, so show() must leave
             // behind whatever its dialog needs.
             Notice{.message = "サーバーとの接続が切断されました。", .buttons = {"リトライ", "問い合わせ"}}
                 .show(hall);
         }},
    };
}
