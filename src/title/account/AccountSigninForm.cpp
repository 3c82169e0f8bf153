#include "title/account/AccountSigninForm.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/sprite/nine_slice.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/sprite/Ny9Sprite.h"

using namespace engine;

namespace {

constexpr Point kCentre = View::kCentre;
constexpr int kLongestEntry = 250;
constexpr float kWidest = 276;

Node* addPicture(Node* parent, const char* picture, Point anchor, Point position, int z = 0)
{
    Ref<Sprite> sprite = Sprite::createOrEmpty(picture);
    sprite->setAnchor(anchor);
    sprite->setPosition(position);
    parent->addChild(sprite, z);
    return sprite;
}

KemoLabelTTF* addText(Node* parent, const std::string& text, Point anchor, Point position, int z)
{
    constexpr FontDefinition kLooks{.size = 12, .align = Align::Left};
    Ref<KemoLabelTTF> label = KemoLabelTTF::create(text, kLooks);
    label->shortenWidth(kWidest);
    label->setAnchor(anchor);
    label->setPosition(position);
    parent->addChild(label, z);
    return label;
}

Ref<MenuItem> button(const char* picture, Point position, const Callback& tapped)
{
    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(picture, tapped);
    button->setPosition(position);
    return button;
}

} // namespace

Ref<AccountSigninForm> AccountSigninForm::createEditBox(AccountSigninFormListener* listener)
{
    return make<AccountSigninForm>(listener);
}

bool AccountSigninForm::init()
{
    constexpr int kShade = 145;
    setOpacity(kShade);
    showConfirmDialog();
    entry_ = Node::create();
    addChild(entry_, 1);
    showNotice();
    showField("あなたのユーザーID", 320, kUserTag);
    showField("あなたのパスワード", 270, kPasswordTag);
    showButtonSprite();
    return ColorLayer::init();
}

void AccountSigninForm::showConfirmDialog()
{
    constexpr float kHalf = 160;
    const Point top = kCentre + Point{0, kHalf};
    addPicture(this, "cmn_frame_title.png", {0.5f, 0}, top);
    Node* middle = addPicture(this, "cmn_frame_middle.png", {0.5f, 1}, top);
    if (const float height = middle->contentSize().height; height > 0) middle->setScaleY(2 * kHalf / height);
    addPicture(this, "cmn_frame_under.png", {0.5f, 1}, kCentre - Point{0, kHalf});
    Ref<KemoLabelTTF> title = KemoLabelTTF::create("データ引き継ぎ", "TT_NewCezanne-M", 13);
    title->setPosition(kCentre + Point{0, 178});
    addChild(title, 4);
}

void AccountSigninForm::showNotice()
{
    constexpr Point kTopCentre = {0.5f, 1};
    const auto add = [&](const std::string& text, Point anchor, Point position) {
        KemoLabelTTF* label = addText(entry_, text, anchor, position, 3);
        label->run(fadeIn(0.55f));
        return label;
    };
    add("登録したユーザーIDとパスワードを入力すること\n"
        "で、他の端末でゲームデータを引き継いで遊ぶことが\nできます。\n",
        kTopCentre, kCentre + Point{0, 160});
    add("【注意事項】", kTopCentre, {50, kCentre.y - 5});
    const KemoLabelTTF* first =
        add("※異なるOS間でデータ移行を行った場合、「ダイヤ」\nを引き継ぐことはできません。ご注意ください。",
            kTopCentre, kCentre - Point{0, 20});
    add("※データ引継ぎをするとユニットの「お気に入り」が\n"
        "解除されます。お手数ですが移行後に再度「お気に入\nり」を指定してください。",
        kTopCentre, {kCentre.x, first->bounds().y - 5});

    for (float y : {118.0f, 0.0f, -105.0f})
        addPicture(entry_, "cmn_line_0002.png", {0.5f, 0.5f}, kCentre + Point{0, y}, 3)->setScaleX(4);
}

void AccountSigninForm::showField(const std::string& caption, float y, int tag)
{
    addText(entry_, caption, {0, 0}, {70, y + 20}, 2);
    Ref<EditBox> box = EditBox::create({200, 27}, Ny9Sprite::createWithFile("data_convert_textarea.png", 33),
                                       "TT_NewCezanne-M", 13);
    box->setPosition(kCentre.x, y);
    box->setTextColour(kBlack);
    box->setMaxLength(kLongestEntry);
    const bool isPassword = tag == kPasswordTag;
    box->setPassword(isPassword);
    box->setKeyboard(isPassword ? Keyboard::Text : Keyboard::Number, ReturnKey::Done);
    entry_->addChild(box, 2, tag);
}

void AccountSigninForm::showButtonSprite()
{
    const auto tell = [this](void (AccountSigninFormListener::*tapped)()) {
        return bind(this, [this, tapped] { (listener_->*tapped)(); });
    };
    entry_->addChild(
        MenuSpriteButtonKemo::create({
            button("unit_support_btn_cancel.png", {110, 100},
                   tell(&AccountSigninFormListener::onCancelButton)),
            button("cmn_btn_ok.png", {210, 100}, tell(&AccountSigninFormListener::onSubmitButton)),
        }),
        4);
}

std::string AccountSigninForm::textOf(int tag) const
{
    const EditBox* box = entry_ ? entry_->child<EditBox>(tag) : nullptr;
    return box ? box->text() : std::string();
}

void AccountSigninForm::showErrorMessage(const std::string& text)
{
    if (!entry_) return;
    entry_->removeChildren(kErrorTag);
    KemoLabelTTF* label = addText(entry_, text, {0.5f, 0.5f}, {kCentre.x, 250}, 2);
    label->setFontColor(kBlack);
    label->setStroke(kWhite, 1.5f); // black alone is lost on the frame
    label->setTag(kErrorTag);
}

void AccountSigninForm::showSuccess(const std::string& text)
{
    if (!entry_) return;
    entry_->remove();
    entry_ = nullptr;
    addText(this, text, {0.5f, 0.5f}, {kCentre.x, 280}, 2);
    addChild(MenuSpriteButtonKemo::create({button("cmn_btn_ok.png", {kCentre.x, 180},
                                                  bind(this, [this] { listener_->onSuccessButton(); }))}),
             1);
}
