#include "engine/ui/edit_box.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

class EditBoxTest : public StageTest {
protected:
    EditBoxTest()
    {
        box->setPosition(160, 240);
        box->onBegan([this] { heard.push_back("began"); });
        box->onEnded([this] { heard.push_back("ended"); });
        scene->addChild(box);
    }
    std::vector<std::string> take() { return std::exchange(heard, {}); }

    std::vector<std::string> heard;
    Ref<EditBox> box = EditBox::create({200, 30}, nullptr, "body", 12);
};

} // namespace

TEST_F(EditBoxTest, ATapBeginsAndReturnEnds)
{
    Input::get().text("lost: nobody has the cursor");
    Hand::tap({160, 240});
    Hand::frame([](Input& in) {
        in.composition("ゆう");
        in.text("ゆう");
        in.text("き");
        in.editKey(EditKey::Backspace);
        in.returnKey();
    });
    EXPECT_THAT(take(), ElementsAre("began", "ended"));
    EXPECT_EQ(box->text(), "ゆう");
    EXPECT_EQ(TextInput::get().receiver(), nullptr);
}

TEST_F(EditBoxTest, OtherThingsEndTheEditingToo)
{
    struct Case {
        const char* name;
        std::function<void()> end;
    };
    const Case cases[] = {
        {"a tap elsewhere",
         [] {
             Hand::tap({10, 10});
         }},
        {"the back key", [] { Hand::frame([](Input& in) { in.backKey(); }); }},
        {"disabling", [&] { box->setEnabled(false); }},
        {"removal", [&] { box->remove(); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        box->setEnabled(true);
        Hand::tap({160, 240});
        EXPECT_TRUE(box->isEditing());
        take();
        c.end();
        EXPECT_THAT(take(), ElementsAre("ended"));
        EXPECT_FALSE(box->isEditing());
    }
}

TEST_F(EditBoxTest, ATapElsewhereKeepsWhatWasBeingComposed)
{
    box->setText("きつね");
    Hand::tap({160, 240});
    Hand::frame([](Input& in) { in.composition("ねこ"); });
    Hand::tap({10, 10});
    EXPECT_EQ(box->text(), "きつねねこ");
}

TEST_F(EditBoxTest, EditsWhereTheCursorStands)
{
    struct Case {
        const char* name;
        std::vector<EditKey> keys;
        const char* text;
    };
    using enum EditKey;
    const Case cases[] = {
        {"at the end", {}, "あいうx"},
        {"before the last one", {Left}, "あいxう"},
        {"never beyond the beginning", {Home, Left, Backspace}, "xあいう"},
        {"there and back", {Home, Right, End, Right, Delete}, "あいうx"},
        {"behind what was deleted", {Left, Left, Delete}, "あxう"},
        {"in place of the one before", {Left, Backspace}, "あxう"},
    };
    for (const Case& c : cases) {
        box->setText("あいう");
        Hand::tap({160, 240});
        Hand::frame([&](Input& in) {
            for (const EditKey key : c.keys)
                in.editKey(key);
            in.text("x");
            in.returnKey();
        });
        EXPECT_EQ(box->text(), c.text) << c.name;
    }
}

TEST_F(EditBoxTest, KeepsItsGreatestLengthInCharacters)
{
    box->setMaxLength(3);
    box->setText("あいうえ");
    EXPECT_EQ(box->text(), "あいう");
    Hand::tap({160, 240});
    Hand::frame([](Input& in) {
        in.editKey(EditKey::Home);
        in.text("x");
    });
    EXPECT_EQ(box->text(), "あいう");
}

TEST_F(EditBoxTest, TakesFullWidthSignsAsPlainOnesWhereAPhoneHasNoOthers)
{
    struct Case {
        Keyboard keyboard;
        bool isPassword;
        const char* text;
    };
    const Case cases[] = {
        {Keyboard::Text, false, "！９ｚ～ア"},
        {Keyboard::Text, true, "!9z~ア"},
        {Keyboard::Number, false, "!9z~ア"},
    };
    for (const Case& c : cases) {
        box->setText("");
        box->setPassword(c.isPassword);
        box->setKeyboard(c.keyboard);
        Hand::tap({160, 240});
        Hand::frame([](Input& in) {
            in.text("！９ｚ～ア");
            in.returnKey();
        });
        EXPECT_EQ(box->text(), c.text);
    }
}

TEST_F(EditBoxTest, ABoxThatTheEndOfAnotherTakesAwayDoesNotGetTheCursor)
{
    const Ref<EditBox> next = EditBox::create({200, 30}, nullptr, "body", 12);
    scene->addChild(next);
    box->onEnded([&] { next->remove(); });
    box->beginEditing();
    next->beginEditing();
    EXPECT_EQ(TextInput::get().receiver(), nullptr);
}
