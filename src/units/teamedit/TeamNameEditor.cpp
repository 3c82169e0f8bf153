/*
 * Shows a modal box with a text field, an OK and a cancel button, and hands the typed name to the
 * caller once it passes the character check. OK runs the check first: a refused name brings a
 * dialog and leaves the editor open, an accepted one closes the editor and then reports the name.
 * Cancel and the back key close it without reporting a name. On each of these ways out `closed` is
 * called, before `named` if there is a name.
 */
#include "units/teamedit/TeamNameEditor.h"

#include "engine/director/view.h"
#include "game/core/text/CharacterCodeManager.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/Ny9Sprite.h"

using namespace engine;

namespace {

constexpr int kZ = 23;
constexpr int kShadeOpacity = 170;
constexpr int kLongest = 100;

} // namespace

void TeamNameEditor::open(Node* screen, const std::string& name, const Named& named, const Callback& closed)
{
    const Ref<TeamNameEditor> editor = make<TeamNameEditor>(name, named, closed);
    editor->takeInput(screen);
    screen->addChild(editor, kZ);
}

TeamNameEditor::TeamNameEditor(const std::string& name, Named named, Callback closed)
    : ModalLayer({}), named_(std::move(named)), closed_(std::move(closed))
{
    addChild(ColorLayer::create(kBlack, kShadeOpacity, View::kDesign), -1);

    const Ref<EditBox> box = EditBox::create(
        {280, 24}, Ny9Sprite::createWithFile("userinfo_txtarea_0001.png", 48), "TT_NewCezanne-M", 14);
    box->setTextColour(kWhite);
    box->setMaxLength(kLongest);
    box->setKeyboard(Keyboard::Text, ReturnKey::Done);
    box->setText(name);
    box_ = put(this, box, {160, 310});

    put(this, KemoLabelTTF::create("※最大10文字です", "TT_NewCezanne-M", 13), {290, 280},
        Anchor::kLowerRight);

    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, MenuItemSpriteButton::create("cmn_btn_ok.png", bind(this, &TeamNameEditor::setDeckName)),
        {210, 240});
    put(menu, MenuItemSpriteButton::create("unit_support_btn_cancel.png", bind(this, &TeamNameEditor::close)),
        {110, 240});
    addChild(menu);
}

void TeamNameEditor::setDeckName()
{
    const std::string name = box_->text();
    // The check decides whether the name is refused. Emptiness merely picks which of the two
    // messages explains it.
    if (CharacterCodeManager::validate(name) != CharacterCodeManager::kValid) {
        const char* why = name.empty()
                              ? "チームネームが入力されていません。\n日本語、英数字で入力して下さい。"
                              : "不正な文字が入力されています。\n日本語、英数字で入力して下さい。";
        return KemoDialog::createDialogOK(why)->mShowDialog(this);
    }
    // Copied to the stack because close() removes the editor, and its members may be gone with it
    // by the time the name is reported. The text was copied above for the same use.
    const Named named = named_;
    close();
    named(name);
}

bool TeamNameEditor::backKey()
{
    close();
    return true;
}

void TeamNameEditor::close()
{
    // The local copy keeps the callback alive should remove() drop the last reference to the
    // editor. Nothing after that call may touch a member.
    const Callback closed = closed_;
    remove();
    closed();
}
