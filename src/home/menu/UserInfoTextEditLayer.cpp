#include "home/menu/UserInfoTextEditLayer.h"

#include "engine/director/view.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/Ny9Sprite.h"

using namespace engine;

UserInfoTextEditLayer* UserInfoTextEditLayer::show(Node* screen, const Looks& looks, const Answers& answers)
{
    const auto editor = make<UserInfoTextEditLayer>(looks, answers);
    editor->takeInput(screen, MainFrame::kHeaderTag);
    screen->addChild(editor, MainFrame::kBarsZ);
    return editor;
}

UserInfoTextEditLayer::UserInfoTextEditLayer(const Looks& looks, const Answers& answers)
    : ModalLayer({.startScale = 1, .fadeInSeconds = 0, .endScale = 1, .shrinkSeconds = 0}), answers_(answers)
{
    constexpr int kDarkness = 190;
    constexpr Size kScreen = View::kDesign;
    addChild(ColorLayer::create(kBlack, kDarkness, kScreen));

    const Ref<EditBox> field = EditBox::create(
        {280, 24}, Ny9Sprite::createWithFile("userinfo_txtarea_0001.png", 48), "TT_NewCezanne-M", 13);
    field->setTextColour(kWhite);
    field->setPlaceholder(looks.placeholder);
    field->setText(looks.text);
    field->setMaxLength(looks.longest);
    field->setKeyboard(Keyboard::Text, ReturnKey::Done);
    field_ = put(this, field, {kScreen.width / 2, kScreen.height - 170}, Anchor::kCentre, 1);
    put(this, KemoLabelTTF::create(looks.note, {.size = 13}), {kScreen.width - 30, kScreen.height - 200},
        Anchor::kLowerRight);

    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, MenuItemSpriteButton::create("cmn_btn_ok.png", bind(this, &UserInfoTextEditLayer::tapOk)),
        {210, kScreen.height - 240});
    put(menu, MenuItemSpriteButton::create("unit_support_btn_cancel.png", answers_.cancelled), {110, 240});
    addChild(menu);
}

void UserInfoTextEditLayer::tapOk()
{
    std::string text = field_->text();
    std::erase_if(text, [](char sign) { return sign == '\r' || sign == '\n'; });
    if (!text.empty()) return answers_.changed(text);
    KemoDialog::createDialogOK("文字を入力してください。")->mShowDialog(this);
}

bool UserInfoTextEditLayer::backKey()
{
    answers_.cancelled();
    return true;
}
