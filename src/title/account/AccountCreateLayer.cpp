#include "title/account/AccountCreateLayer.h"

#include "engine/director/view.h"
#include "engine/sprite/sprite.h"
#include "framework/platform/SystemDispatchers.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr Point kCentre = View::kCentre;
constexpr float kMargin = 25;
constexpr Colour kHeading = {232, 165, 56};

struct Paragraph {
    const char* text;
    float gap; ///< below it
    bool isHeading = false;
};
constexpr Paragraph kExplanation[] = {
    {"現在プレイ中のデータを別の端末に移行するための「パスワード」を発行いたします。\n注意事項をご確認の上、"
     "ご利用下さい。",
     25},
    {"【注意事項】", 5},
    {"■パスワードのお取り扱い", 5, true},
    {"ゲームデータを移行するための大切な情報です。\n・メモやスクリーンショット等で必ずお控え下さい。\n"
     "・第三者へ教えたり、公開したりしないで下さい。",
     5},
    {"※一度パスワードを設定した後に、再度パスワードを発行されますと、"
     "古いパスワードは無効となります。ご注意ください。",
     5},
    {"※データ移行の詳細は、画面右下のヘルプボタンよりご確認いただけます。", 5},
    {"※異なるOS間でデータ移行を行った場合「ダイヤ」を引き継ぐ事ができません。\n"
     "詳しくはヘルプをご確認ください。",
     5},
};

constexpr FontDefinition kText{.size = 11,
                               .box = {View::kDesign.width - 2 * kMargin, 0},
                               .align = Align::Left,
                               .vertical = VerticalAlign::Top};

} // namespace

Ref<AccountCreateLayer> AccountCreateLayer::create(const Callback& issue)
{
    Ref<AccountCreateLayer> layer = make<AccountCreateLayer>();
    layer->issue_ = issue;
    layer->mShowText();
    layer->mShowButtons();
    return layer;
}

Node* AccountCreateLayer::mShowBackgroundImage()
{
    Ref<Sprite> panel = Sprite::createOrEmpty("data_convert_bg_0001.png");
    panel->setAnchor(0.5f, 1);
    panel->setPosition(kCentre.x, View::kDesign.height - 77);
    addChild(panel);
    return panel;
}

void AccountCreateLayer::mShowText()
{
    constexpr float kIndent = 5, kFootMargin = 10;

    Node* panel = mShowBackgroundImage();
    const float top = panel->contentSize().height - kMargin;
    Node* column = put(panel, Node::create(), {kMargin - panel->bounds().x, top});
    float height = 0;
    for (const Paragraph& paragraph : kExplanation) {
        FontDefinition looks = kText;
        looks.shadow = kStandardShadow;
        if (paragraph.isHeading) looks.colour = kHeading;
        const Ref<KemoLabelTTF> text = KemoLabelTTF::create(paragraph.text, looks);
        put(column, text, {paragraph.isHeading ? kIndent : 0, -height}, Anchor::kUpperLeft);
        height += text->contentSize().height + paragraph.gap;
    }
    // With some fonts the last lines would lie under the button.
    column->setScaleY(std::min(1.0f, (top - kFootMargin) / height));
}

void AccountCreateLayer::mShowButtons()
{
    Ref<MenuItemSpriteButton> issue = MenuItemSpriteButton::create(
        "data_convert_btn_0004.png", bind(this, &AccountCreateLayer::askToIssue));
    issue->setPosition(kCentre.x, 110);
    addChild(MenuSpriteButtonKemo::create({issue}), 1);
}

void AccountCreateLayer::askToIssue()
{
    Ref<KemoDialog> dialog =
        KemoDialog::createDialogWithTitle("パスワードを発行しますか？", "パスワードの発行");
    dialog->mSetTarget([issue = issue_](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes) issue();
    });
    dialog->mShowDialog(parent());
}

void AccountCreateLayer::setResult(const std::string& userCode, const std::string& password)
{
    userCode_ = userCode;
    password_ = password;
    removeAllChildren();

    Node* panel = mShowBackgroundImage();
    const Size size = panel->contentSize();
    const float left = kMargin - panel->bounds().x;
    Ref<KemoLabelTTF> how =
        KemoLabelTTF::create("ゲームTOPの引き継ぎ画面にて、下記のユーザーIDと\n"
                             "パスワードを入力することで、データを引き継ぐことが可能になります。",
                             kText);
    how->setAnchor(0, 1);
    how->setPosition(left, size.height - kMargin);
    panel->addChild(how);
    Ref<KemoLabelTTF> keep =
        KemoLabelTTF::create("ユーザーIDとパスワードはスクリーンショットを撮影するか、"
                             "下記のボタンからID・パスワードをコピーやメール送信するなどして、"
                             "必ず控えをお取りください",
                             kText);
    keep->setAnchor(0, 0);
    keep->setPosition(left, 18);
    panel->addChild(keep);

    const auto showValue = [this](const std::string& caption, const std::string& value, float y) {
        Ref<KemoLabelTTF> name = KemoLabelTTF::create(caption, "TT_NewCezanne-M", 10);
        name->setAnchor(0, 0);
        name->setPosition(49, y + 15);
        addChild(name);
        Ref<Sprite> field = Sprite::createOrEmpty("data_convert_textarea01.png");
        field->setScaleX(1.1f);
        field->setPosition(kCentre.x, y);
        addChild(field);
        Ref<KemoLabelTTF> text = KemoLabelTTF::create(value, "TT_NewCezanne-M", 12);
        text->setPosition(kCentre.x, y);
        addChild(text);
    };
    showValue("あなたのユーザーID", userCode, kCentre.y + 45);
    showValue("あなたのパスワード", password, kCentre.y - 20);
    mShowResultButtons();
}

void AccountCreateLayer::mShowResultButtons()
{
    const auto button = [](const char* picture, float anchor, float x, const Callback& tapped) {
        Ref<MenuItemSpriteButton> made = MenuItemSpriteButton::create(picture, tapped);
        made->setAnchor(anchor, 0.5f);
        made->setPosition(x, 115);
        return made;
    };
    addChild(MenuSpriteButtonKemo::create({
                 button("data_convert_btn_0005.png", 1, kCentre.x - 10,
                        bind(this, &AccountCreateLayer::copyClipBoard)),
                 button("data_convert_btn_0006.png", 0, kCentre.x + 10,
                        bind(this, &AccountCreateLayer::nativeCallMail)),
             }),
             1);
}

void AccountCreateLayer::copyClipBoard()
{
    gorvanBase::setStringToClipboard("ID: " + userCode_ + "; Password: " + password_);
    KemoDialog::createDialogOK("ID・パスワードをコピーしました。")->mShowDialog(parent());
}

void AccountCreateLayer::nativeCallMail()
{
    // 【ユーザーID・パスワード】
    constexpr const char* kSubject = "%E3%80%90%E3%83%A6%E3%83%BC%E3%82%B6%E3%83%BCID%E3%83%BB%E3%83%91%E3%"
                                     "82%B9%E3%83%AF%E3%83%BC%E3%83%89%"
                                     "E3%80%91";
    gorvanBase::execUrlScheme(std::string("mailto:?subject=") + kSubject + "&body=ID:%20" + userCode_ +
                              ";%20Password:%20" + password_);
}
