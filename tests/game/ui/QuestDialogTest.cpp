#include "engine/input/back_key.h"
#include "engine/text/fonts.h"
#include "game/ui/dialog/QuestDialogs.h"
#include "game/ui/dialog/QuestMessagePopupLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"

using namespace engine;

namespace {

class QuestDialogs : public StageTest {
protected:
    QuestDialogs()
    {
        paintPictures(
            {"quest_map_layout_0005.png", "quest_map_layout_0006.png", "cmn_btn_no.png", "cmn_btn_yes.png"});
        map->setTouchable(true);
        map->setHearsBackKey(true);
        scene->addChild(map);
        frames(1);
    }
    bool isFree() const { return map->isTouchable() && map->hearsBackKey(); }

    /// How the dialog is answered, and the result.
    struct Case {
        std::optional<Point> tap; // else the back key
        int result;
    };
    void expectAnswers(const std::function<Ref<QuestDialog>()>& create, std::initializer_list<Case> cases)
    {
        for (const auto& [tap, result] : cases) {
            const Ref<QuestDialog> dialog = create();
            int answers = 0;
            dialog->mSetTarget(count(answers));
            dialog->mShowDialog(map);
            frames(2);
            EXPECT_FALSE(isFree());
            tap ? Hand::tap(*tap) : pressBackKey();
            frames(40);
            EXPECT_EQ(dialog->result(), result);
            EXPECT_EQ(answers, 1);
            EXPECT_EQ(dialog->parent(), nullptr);
            EXPECT_TRUE(isFree());
        }
    }

    Ref<Layer> map = Layer::create();
};

} // namespace

TEST_F(QuestDialogs, TellWhetherTheQuestBegins)
{
    expectAnswers([] { return QuestStartDialog::createDialog(); }, {{Point{100, 225}, QuestStartDialog::kYes},
                                                                    {Point{205, 225}, QuestStartDialog::kNo},
                                                                    {std::nullopt, QuestStartDialog::kNo}});
}

TEST_F(QuestDialogs, TellTheChosenLine)
{
    Fonts::add("TT_NewCezanne-M", "/usr/share/fonts/opentype/mplus/Mplus1-Medium.otf");
    const float height = KemoLabelTTF::create("行き先", "TT_NewCezanne-M", 25)->contentSize().height;
    const float firstLine = 380 - height - 20 - 8;
    expectAnswers(
        [] {
            return QuestStageDialog::createDialog("行き先", {"もりの みち", "うみの みち"});
        },
        {{Point{160, firstLine}, 0},
         {Point{160, firstLine - 35}, 1},
         {Point{160, 120}, QuestStageDialog::kNone},
         {std::nullopt, QuestStageDialog::kNone}});
    expectAnswers([] { return QuestStageDialog::createDialog("行き先", {}); },
                  {{Point{160, 120}, QuestStageDialog::kNone}});
}

TEST_F(QuestDialogs, AMessageClosesOnEitherSide)
{
    const std::pair<std::function<void(QuestMessagePopupLayer&)>, const char*> cases[] = {
        {[](auto&) {
             Hand::tap({104, 160});
         },
         "left "},
        {[](auto&) {
             Hand::tap({216, 160});
         },
         "right "},
        {[](auto&) { pressBackKey(); }, "left "},
        {[](auto& popup) { popup.noAnimationClose(); }, "left right "},
    };
    for (const auto& [close, expected] : cases) {
        std::string sides;
        const Ref<QuestMessagePopupLayer> popup = QuestMessagePopupLayer::create();
        popup->setCloseButtonCallbackLeft([&] { sides += "left "; });
        popup->setCloseButtonCallbackRight([&] { sides += "right "; });
        popup->showPopup(map);
        popup->setLayer(Node::create(), 200, {160, 240});
        frames(40);
        EXPECT_FALSE(isFree());
        close(*popup);
        close(*popup);
        frames(60);
        EXPECT_EQ(sides, expected);
        EXPECT_EQ(popup->parent(), nullptr);
        EXPECT_TRUE(isFree());
    }
}
