#include "engine/input/back_key.h"
#include "engine/text/fonts.h"
#include "game/core/loading/HttpLoadingLayer.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UserInfo.h"
#include "game/core/screen/Notice.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/RegulationLayer.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"
#include "tests/support/MemoryAssets.h"

using namespace engine;

namespace {

constexpr Point kYes{215, 205}, kNo{105, 205};
constexpr int kOpening = 32; // frames
constexpr int kClosing = 14;

/// A screen with a list that takes touches and a bar that hears the back key.
class Dialogs : public StageTest {
protected:
    Dialogs()
    {
        paintPictures({"cmn_btn_yes.png", "cmn_btn_no.png", "cmn_btn_ok.png", "cmn_btn_buy.png",
                       "cmn_close_btn.png", "cmn_btn_base_blue.png", "cmn_btn_base_red.png"});
        list->setTouchable(true);
        bar->setHearsBackKey(true);
        screen->addChild(list);
        screen->addChild(bar);
        scene->addChild(screen);
        frames(1);
    }

    Ref<KemoDialog> show(Node* parent = nullptr)
    {
        const Ref<KemoDialog> dialog = KemoDialog::createDialog("?");
        dialog->mSetTarget([this](KemoDialog* sender) { answers.push_back(sender->result()); });
        dialog->mShowDialog(parent ? parent : screen.get());
        return dialog;
    }
    void back()
    {
        pressBackKey();
        frames(1);
    }
    bool isFree() const { return list->isTouchable() && !bar->isTouchable() && bar->hearsBackKey(); }
    bool isLocked() const { return !list->isTouchable() && !bar->isTouchable() && !bar->hearsBackKey(); }

    Ref<Layer> screen = Layer::create(), list = Layer::create(), bar = Layer::create();
    std::vector<int> answers;
};

TEST_F(Dialogs, TellTheAnswerOnceWhenTheScreenHasItsInputBack)
{
    const std::pair<std::function<void()>, int> cases[] = {
        {[] { Hand::tap(kYes); }, KemoDialog::kYes},
        {[] { Hand::tap(kNo); }, KemoDialog::kNo},
        {[this] { back(); }, KemoDialog::kNo},
    };
    for (const auto& [answer, expected] : cases) {
        answers.clear();
        bool wasFree = false;
        const Ref<KemoDialog> dialog = show();
        dialog->mSetTarget([&](KemoDialog* sender) {
            wasFree = isFree();
            answers.push_back(sender->result());
        });
        answer(); // too early
        frames(kOpening);
        EXPECT_TRUE(isLocked());
        EXPECT_EQ(dialog->result(), KemoDialog::kUnanswered);
        answer();
        answer();
        frames(kClosing + 4);
        EXPECT_EQ(answers, std::vector{expected});
        EXPECT_TRUE(wasFree);
        EXPECT_EQ(dialog->parent(), nullptr);
    }
}

TEST_F(Dialogs, LeaveTheScreenAloneOnceTheyAreAnswered)
{
    const Ref<KemoDialog> dialog = show();
    dialog->mSetTarget([this] { list->setTouchable(false); });
    frames(kOpening);
    back();
    frames(kClosing + 4);
    EXPECT_FALSE(list->isTouchable());
}

TEST_F(Dialogs, GiveTheInputBackInWhateverOrderTheyEnd)
{
    for (const bool lowerFirst : {true, false}) {
        Ref<KemoDialog> lower = show(), upper = show();
        frames(kOpening);
        (lowerFirst ? lower : upper)->remove();
        frames(1);
        EXPECT_TRUE(isLocked());
        (lowerFirst ? upper : lower)->remove();
        frames(1);
        EXPECT_TRUE(isFree());
    }
    EXPECT_TRUE(answers.empty()) << "who is taken away calls nobody";
}

TEST_F(Dialogs, CanBeAnsweredWhenAnotherOpensBelowThem)
{
    for (const bool byKey : {false, true}) {
        const Ref<KemoDialog> upper = show(), lower = KemoDialog::createDialog("したの といかけ");
        frames(kOpening);
        lower->mShowDialog(upper->parent(), upper->z() - 1, upper->tag());
        frames(kOpening);
        for (const Ref<KemoDialog>& answered : {upper, lower}) {
            EXPECT_TRUE(isLocked());
            EXPECT_EQ(lower->result(), KemoDialog::kUnanswered);
            frames(24); // or the second answer would be a double tap
            byKey ? void(back()) : void(Hand::tap(kYes));
            frames(kClosing + 4);
            EXPECT_EQ(answered->parent(), nullptr);
        }
        EXPECT_TRUE(isFree());
    }
}

TEST_F(Dialogs, AnswerByOpeningTheNext)
{
    const Ref<KemoDialog> first = show();
    first->mSetTarget([this] { show(); });
    frames(kOpening);
    Hand::tap(kYes);
    frames(kClosing + 4 + kOpening);
    EXPECT_TRUE(isLocked());
    Hand::tap(kYes);
    frames(kClosing + 4);
    EXPECT_EQ(answers, std::vector{KemoDialog::kYes});
    EXPECT_TRUE(isFree());
}

TEST_F(Dialogs, AlsoKeepOutWhatComesToTheScreenMeanwhile)
{
    const Ref<KemoDialog> dialog = show();
    frames(2);
    const Ref<Layer> row = Layer::create();
    row->setTouchable(true);
    row->setHearsBackKey(true);
    list->addChild(row);
    frames(kOpening);
    EXPECT_FALSE(row->isTouchable());
    back();
    frames(kClosing);
    EXPECT_TRUE(row->isTouchable());
    EXPECT_TRUE(row->hearsBackKey());
    EXPECT_EQ(answers, std::vector{KemoDialog::kNo});
}

TEST_F(Dialogs, AlsoKeepOutWhatTheScreenSwitchesOnMeanwhile)
{
    show();
    frames(kOpening);
    show();
    frames(kOpening);
    for (Layer* layer : {screen.get(), bar.get()})
        layer->setTouchable(true);
    frames(1);
    EXPECT_TRUE(isLocked());
    EXPECT_FALSE(screen->isTouchable());
    for (int dialog = 0; dialog < 2; ++dialog) {
        back();
        frames(kClosing + 1);
        EXPECT_EQ(bar->isTouchable(), dialog == 1);
        EXPECT_EQ(screen->isTouchable(), dialog == 1);
    }
}

/// Requests that wait behind a failed one keep the screen veiled until the player has said what to do.
TEST_F(Dialogs, CanBeAnsweredOverALoadingScreen)
{
    for (const bool veilFirst : {true, false}) {
        const Ref<HttpLoadingLayer> veil = HttpLoadingLayer::create();
        if (veilFirst) screen->addChild(veil, 99'999'990);
        const Ref<KemoDialog> dialog = show();
        if (!veilFirst) screen->addChild(veil, 99'999'990);
        frames(kOpening);
        Hand::tap(kYes);
        frames(kClosing + 4);
        EXPECT_EQ(dialog->result(), KemoDialog::kYes);
        EXPECT_TRUE(veil->isTouchable());
        EXPECT_TRUE(veil->hearsBackKey());
        veil->remove();
    }
}

TEST_F(Dialogs, WithoutInputControlLeaveTheScreenAsItIs)
{
    const Ref<KemoDialog> note =
        KemoDialog::createDialogWithoutButton("フレンド申請はありません。", "フレンド");
    note->mSetInteractionControl(false);
    note->mShowDialog(screen);
    EXPECT_TRUE(isFree());
    frames(kOpening);
    back();
    frames(kClosing);
    EXPECT_EQ(note->parent(), screen);
    EXPECT_EQ(note->result(), KemoDialog::kUnanswered);
}

TEST_F(Dialogs, GrowWithTheirMessage)
{
    Fonts::add("TT_NewCezanne-M", "/usr/share/fonts/opentype/mplus/Mplus1-Medium.otf");
    const auto buttonLine = [](const std::string& message) {
        const Ref<KemoDialog> dialog = KemoDialog::createDialogWithTitle(message, "題名");
        return dialog->child(KemoDialog::kMenuTag)->position().y;
    };
    std::string message = "一行目";
    EXPECT_EQ(buttonLine(message), 0);
    for (int line = 2; line < 12; ++line)
        message += "\n次の行";
    EXPECT_LT(buttonLine(message), -40);
    for (int line = 12; line < 100; ++line)
        message += "\n次の行";
    EXPECT_GT(buttonLine(message), -160) << "still on the screen";
    const Ref<KemoDialog> longest = KemoDialog::createDialogOK(message);
    const Node* menu = longest->child(KemoDialog::kMenuTag);
    EXPECT_GT(longest->child(KemoDialog::kTextTag)->bounds().y,
              menu->toWorld(menu->child(KemoDialog::kYesTag)->position()).y);

    const auto priceLine = [](const std::string& question) {
        const Ref<KemoDialog> dialog =
            KemoDialog::createDialogGashaConfirm({"題名", question, "所有ダイヤ： ", {"1 個"}});
        return dialog->child(KemoDialog::kMenuTag)->position().y;
    };
    EXPECT_EQ(priceLine("一行目\n次の行"), 0);
    EXPECT_LT(priceLine("一行目\n次の行\n次の行\n次の行\n次の行\n次の行"), -10) << "the price is seen";
}

TEST_F(Dialogs, HideTheWayToTheShopFromWhoMayNotPay)
{
    const auto result = [this](const char* picture) {
        const Ref<KemoDialog> dialog = KemoDialog::createDialogGashaConfirm(
            {"ガシャ", "ダイヤが足りません", "所有ダイヤ： ", {"0 個"}}, {.yes = picture});
        dialog->mShowDialog(screen);
        frames(kOpening);
        const Node* button = dialog->child(KemoDialog::kMenuTag)->child(KemoDialog::kYesTag);
        Hand::tap(button->parent()->toWorld(button->position()));
        frames(kClosing + 4);
        dialog->remove();
        return dialog->result();
    };
    UserInfo& user = GameStruct::sCurrentUserReservdword;
    EXPECT_EQ(result("cmn_btn_buy.png"), KemoDialog::kYes);
    user.disablePayment = true;
    EXPECT_EQ(result("cmn_btn_buy.png"), KemoDialog::kUnanswered);
    EXPECT_EQ(result("cmn_btn_ok.png"), KemoDialog::kYes);
    user.disablePayment = false;
}

TEST_F(Dialogs, ShowTheNoticesOfTheRequestLayer)
{
    const Notice notices[] = {{.message = "切断されました。", .hasFrame = false},
                              {.message = "もう一度？", .buttons = {"リトライ", "やめる"}}};
    for (Notice notice : notices) {
        int answer = -1;
        notice.answered = [&](int result) { answer = result; };
        EXPECT_TRUE(notice.show(screen));
        frames(kOpening);
        back();
        frames(kClosing);
        EXPECT_EQ(answer, Notice::kNo);
    }
}

TEST_F(Dialogs, APopupOverADialogGivesItBack)
{
    const Ref<KemoDialog> dialog = show();
    frames(kOpening);
    int closed = 0;
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setLayer(Layer::create(), 200, {});
    popup->setCloseButtonCallback(count(closed));
    popup->showPopup(dialog);
    back(); // it's still opening
    frames(kOpening + 4);
    Hand::tap(kYes);
    popup->updateInteractionExclusiveControlState(); // leaves its own button alone
    EXPECT_EQ(dialog->result(), KemoDialog::kUnanswered);
    Hand::tap({160, 240 - 100 - 25});
    frames(30);
    EXPECT_EQ(closed, 1);
    Hand::tap(kYes);
    frames(kClosing + 4);
    EXPECT_EQ(answers, std::vector{KemoDialog::kYes});
    EXPECT_TRUE(isFree());
}

/// What lies over the home screen, for example.
class Card : public ModalLayer {
public:
    Card() : ModalLayer({}) {}
    void show(Node* parent)
    {
        takeInput(parent);
        parent->addChild(this, 1);
    }
};

TEST_F(Dialogs, AnOverlayKeepsTheBackKeyFromItsScreen)
{
    struct Home : Layer {
        int left = 0;
        bool backKey() override { return ++left; }
    };
    const Ref<Home> home = make<Home>();
    home->setHearsBackKey(true);
    scene->addChild(home);
    const Ref<Card> card = make<Card>();
    card->show(home);
    frames(1);
    back();
    EXPECT_EQ(home->left, 0);
    card->remove();
    frames(1);
    back();
    EXPECT_EQ(home->left, 1);
}

TEST_F(Dialogs, APopupOpensOnce)
{
    int opened = 0;
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setOpenedCallback(count(opened));
    popup->setLayer(Layer::create(), 200, {});
    popup->showPopup(screen);
    frames(10);
    popup->setChangeLayer(Layer::create(), 100, {}); // while it still opens
    frames(kOpening + 4);
    EXPECT_EQ(opened, 1);
    popup->setChangeLayer(Layer::create(), 200, {});
    popup->scaleClose();
    frames(kOpening + 4);
    EXPECT_EQ(opened, 1);
    EXPECT_TRUE(isFree());
}

TEST_F(Dialogs, APopupThatIsClosedWhileItComesDoesntFlashUp)
{
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setLayer(Layer::create(), 200, {});
    popup->showPopup(screen);
    frames(6);
    int seen = popup->opacity();
    ASSERT_LT(seen, 128);
    popup->scaleClose();
    for (int frame = 0; frame < kClosing; ++frame) {
        frames(1);
        EXPECT_LE(popup->opacity(), seen);
        seen = popup->opacity();
    }
    EXPECT_EQ(seen, 0);
}

TEST_F(Dialogs, APopupMayBeBuiltWithItsScreen)
{
    const Ref<Scene> next = Scene::create();
    const Ref<Layer> late = Layer::create();
    late->setHearsBackKey(true);
    next->addChild(late);
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setBody("ようこそ");
    popup->showPopup(late);
    EXPECT_FALSE(late->hearsBackKey());
    EXPECT_TRUE(isFree()) << "the old screen isn't concerned";
    director.replace(next);
    frames(kOpening + 4);
    back();
    frames(30);
    EXPECT_TRUE(late->hearsBackKey());
    EXPECT_EQ(popup->parent(), nullptr);
}

TEST_F(Dialogs, NameTheLawOnDiamondsAsTheDictionaryDoes)
{
    const MemoryAssets texts{{{"dictionary_common.json", R"({"diamond_regulation": "ダイヤの きまり"})"}}};
    const Ref<CommonPopupLayer> notice = ShopRegulationLayer::show(screen);
    std::string shown;
    visit(notice, [&](Node* node) {
        if (const auto* label = as<Label>(node)) shown += label->text();
    });
    EXPECT_EQ(shown, "ダイヤの きまり");
}

} // namespace
