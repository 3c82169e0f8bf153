/*
 * Puts five buttons on one screen so that three kinds of motion can be tried by touch. A red text
 * above them is itself a menu item, and a tap on it switches the buttons between moving at the
 * press and moving after the release. The switch is a single static flag that the buttons read at
 * each touch event, so they needn't be told of a change.
 */
#include "engine/action/actions.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

namespace {

using AnimKind = MenuItemSpriteButton::AnimKind;

constexpr const char* kFont = "TT_NewCezanne-M";

/// Can wait with its motion until the finger is lifted.
class TestButton : public MenuItemSpriteButton {
public:
    // Shared by the buttons and kept after the screen is gone, so initScene() sets it to a known
    // value again.
    static inline bool movesOnRelease = false;

private:
    // With the flag set, the call goes past the sprite button straight to MenuItem, which leaves
    // out the sprite button's own reaction to the press.
    void selected() override { movesOnRelease ? MenuItem::selected() : MenuItemSpriteButton::selected(); }
    void unselected() override
    {
        movesOnRelease ? MenuItem::unselected() : MenuItemSpriteButton::unselected();
    }
    void activate() override
    {
        // selected() left out the sprite button's reaction, so it is made up for here: pressed at
        // once, and let go by an action after a delay of 0.1.
        if (movesOnRelease) {
            MenuItemSpriteButton::selected();
            run(sequence({delay(0.1f), call(bind(this, [this] { MenuItemSpriteButton::unselected(); }))}));
        }
        // Runs in both modes, and doesn't wait for the delayed action above.
        MenuItemSpriteButton::activate();
    }
};

// Only the label and the number are filled in; the other fields keep their defaults.
UserCardInfo testUnit()
{
    UserCardInfo unit;
    unit.character.label = "enemychar";
    unit.number = 1;
    return unit;
}

/// The plate of another player, as the list of supporters once had it.
Ref<Node> createSupporterPanel()
{
    struct Line {
        std::string text;
        float size;
        Point place, anchor;
    };
    const Ref<Sprite> panel = Sprite::createOrEmpty("supporterFrame.png");
    put(panel, "supporterStatus.png", {106, 32}, Anchor::kLeft);
    // The places are relative to the panel, since the labels become its children. "%02d" with 1
    // gives "01".
    for (const Line& line :
         {Line{"テスト用", 13, {146, 36}, Anchor::kLeft},
          Line{fill("%02d", {1}), 13, {270, 36}, Anchor::kCentre},
          Line{fill("%02d pt", {1}), 12, {256, 12}, Anchor::kCentre},
          Line{"0", 10, {136, 46}, Anchor::kRight}, Line{"0", 10, {136, 31}, Anchor::kRight},
          Line{"0", 10, {136, 17}, Anchor::kRight}})
        put(panel, KemoLabelTTF::create(line.text, kFont, line.size), line.place, line.anchor);
    put(panel, UnitSpriteCreater(testUnit()).getThumbnail(), {42, 34});
    return panel;
}

/// The kinds of motion that a button can have under a finger.
class ButtonAnimationTestScene : public gorvanBase::GXScene<ButtonAnimationTestScene> {
    void initScene() override
    {
        constexpr int kFooterZ = 10000;
        addChild(GlobalFooter::create(this, FooterView::kNone), kFooterZ);

        const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
        // The column is fixed at x = 160, so a caller gives only the height; the calls below go
        // down in steps of 70, from 370 to 90.
        const auto addButton = [&menu](const Ref<Node>& image, float y, AnimKind kind) {
            const Ref<TestButton> button = make<TestButton>();
            button->mSetImage(image);
            button->setAnimKind(kind);
            put(menu, button, {160, y});
        };
        addButton(Sprite::createOrEmpty("cmn_menu_btn_0.png"), 370, AnimKind::PushDown);
        addButton(Sprite::createOrEmpty("cmn_menu_btn_0.png"), 300, AnimKind::Bounce);
        addButton(UnitSpriteCreater(testUnit()).getThumbnail(), 230, AnimKind::WhiteFlash);
        addButton(createSupporterPanel(), 160, AnimKind::WhiteFlash);
        addButton(Sprite::createOrEmpty("info_box.png"), 90, AnimKind::WhiteFlash);

        const Ref<KemoLabelTTF> text =
            KemoLabelTTF::create("", {.font = kFont, .size = 12, .colour = {255, 0, 0}});
        text_ = text;
        pattern_ = put(menu, MenuItem::create(text), {160, 420});
        pattern_->onTap(bind(this, &ButtonAnimationTestScene::changePattern));
        addChild(menu);

        // changePattern() flips the flag before it writes the text, so from false the screen opens
        // with motion on release. It uses text_ and pattern_, so both have to be set by now.
        TestButton::movesOnRelease = false;
        changePattern();
    }

    void changePattern()
    {
        TestButton::movesOnRelease = !TestButton::movesOnRelease;
        text_->setText(TestButton::movesOnRelease
                           ? "この文字をtouchで色々試せます\nボタン離したときにアニメーション"
                           : "この文字をtouchで色々試せます\nボタン押したときにアニメーション");
        // The item was made around an empty label, so it must take over the size of the text after
        // each change.
        pattern_->setContentSize(text_->contentSize());
    }

    // Below it in the tree.
    MenuItem* pattern_ = nullptr;
    KemoLabelTTF* text_ = nullptr;
};

const RegisteredScreen<ButtonAnimationTestScene> registered("ButtonAnimationTestScene");

} // namespace
