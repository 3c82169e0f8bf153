/*
 * Builds the developers' menus from constant tables of tags and texts. The main list stays in the
 * tree and is merely hidden while a submenu is open; a submenu's list is made on opening and
 * removed on the way back. A tap comes in through itemTouchSelected(), which hands the tag of the
 * row to menuCallback(). Texts are put together when a list is built, so a changed setting shows
 * only after a rebuild.
 */
#include "debug/screens/DebugScene.h"

#include "debug/screens/DebugAdvMultiScene.h"
#include "engine/director/view.h"
#include "game/core/handover/DebugData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "quest/map/StageMapData.h"

using namespace engine;

static const RegisteredScreen<DebugScene> registered("DebugScene");

namespace {

using Item = DebugScene::Item;

// These two tags have names because textOf() adds the present state to their lines.
constexpr int kAgingModeTag = 7, kRetryTag = 56;
constexpr Item kMainItems[] = {
    {1, "クエストデバッグ"},
    {5, "シナリオパート"},
    {6, "シナリオパートエージング"},
    {kAgingModeTag, "エージングモード:"},
    {9, "Newタップ＆クラッシュ"},
    {10, "利用規約(初回)"},
    {11, "利用規約(変更時)"},
    {12, "チート画面（WebView）へ"},
    {13, "フォントチェック"},
    {14, "全ファイルダウンロード"},
    {15, "リソースDLアニメーションテスト"},
    {16, "限界突破バトルデバックメニュー"},
    {20, "ボタンアニメーションテスト"},
    {21, "チュートリアルデバックメニュー"},
    {43, "lytBuilderテスト"},
    {44, "バトルレジューム"},
    {45, "クエストリザルトレベルアップダイアログ"},
    {46, "初回チュートリアルリセット"},
    {47, "ローカルDB削除"},
    {48, "魂チップ説明リセット"},
    {53, "device"},
    {55, "リソースデータ削除"},
    {kRetryTag, "リトライ "},
    {57, "SSD再生テスト"},
    {58, "ガシャSSD再生テスト"},
    {59, "デバッグサウンドルーム"},
};

// The tables share one set of tags, since menuCallback() isn't told which menu was tapped. A
// number must therefore mean the same in each of them, as 22 does here and in kTutorialItems.
constexpr Item kQuestItems[] = {
    {2, "クエスト前準備リセット"},
    {3, "クエストブリッジ"},
    {4, "クエストリザルト"},
    {22, "ちゅーとりあるむ〜び〜"},
};

constexpr Item kFestivalItems[] = {
    {17, "限界突破バトル一覧"},
    {18, "限界突破バトル 入場準備"},
    {19, "限界突破バトル T&C"},
};

// The dashed lines, 29 and 35, are separators: menuCallback() knows neither tag, so a tap on them
// does nothing.
constexpr Item kTutorialItems[] = {
    {22, "オープニング"},
    {23, "ユニット選択"},
    {24, "1-1戦目(戦闘のみ)"},
    {25, "1-2戦目(戦闘のみ)"},
    {26, "1-3戦目(戦闘のみ)"},
    {27, "強化"},
    {28, "ガシャ"},
    {29, "-------------------"},
    {30, "2-1戦目(戦闘のみ)"},
    {31, "2-2戦目(戦闘のみ)"},
    {32, "2-3戦目(戦闘のみ)"},
    {33, "3-1戦目(戦闘のみ)"},
    {34, "クエストリザルト"},
    {35, "-------------------"},
    {36, "チーム編成"},
    {37, "限界突破"},
    {38, "通し"},
    {39, "クエスト1"},
    {40, "クエスト2"},
    {42, "イントロ"},
};

// With retries switched on, the line of kRetryTag reads "リトライ ON".
std::string textOf(const Item& item)
{
    std::string text = item.text;
    if (item.tag == kAgingModeTag) text += DebugAdvMultiScene::getAgingModeName();
    if (item.tag == kRetryTag) text += gGetDebugData().retries ? "ON" : "OFF";
    return text;
}

} // namespace

using Look = DebugScene::MenuLook;
const Look DebugScene::kMainMenu{"メインデバックメニュー", kMainItems, 16, 70, 90, 29};
const Look DebugScene::kQuestMenu{"クエストデバックメニュー", kQuestItems, 23, 74, 0, 28};
const Look DebugScene::kTutorialMenu{"チュートリアルデバックメニュー", kTutorialItems, 13, 71, 0, 22};
const Look DebugScene::kFestivalMenu{"限界突破バトルデバックメニュー", kFestivalItems, 23, 74, 0, 28};

void DebugScene::initScene()
{
    MainFrame::addBars(this, FooterView::kNone);
    addList(kMainMenu, kMainMenuTag);
    // Looks the main list up by its tag, so addList() has to come first.
    showMainMenu();
    StageMapData::sharedData().setStatus(StageMapData::kNotLoaded); // the quests' screens ask for them anew
}

void DebugScene::addList(const MenuLook& menu, int tag)
{
    constexpr int kBelowBars = 120;
    const Ref<GXListView> list = GXListView::create({0, View::kDesign.height}, View::kDesign);
    list->setMargin(menu.top, menu.left, kBelowBars, 0);
    // The lines are narrower than the view by the left margin, and a text is shortened to 4 less
    // than its line.
    const Size line{View::kDesign.width - static_cast<float>(menu.left), static_cast<float>(menu.height)};
    for (const Item& item : menu.items) {
        const Ref<Node> row = Node::create();
        row->setContentSize(line);
        // The tag is all that a row keeps of its Item; itemTouchSelected() reads it back.
        row->setTag(item.tag);
        put(row, KemoLabelTTF::create(textOf(item), {.size = menu.fontSize}), middleOf(row))
            ->shortenWidth(line.width - 4);
        list->addItem(row);
    }
    list->registerEventHandler(this);
    list->buildListView();
    addChild(list, 0, tag);
}

void DebugScene::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    // Without an item there is no tag to act on, so such an event is passed over.
    if (args->item) menuCallback(args->item->tag());
}

void DebugScene::showMainMenu()
{
    child(kMainMenuTag)->setVisible(true);
    MainFrame::showTitle(this, kMainMenu.title);
    MainFrame::showBareFoot(this)->showBackButton(bind(this, [] { ScreenRegister::open("MenuScene"); }));
}

void DebugScene::showSubMenu(const MenuLook& menu)
{
    child(kMainMenuTag)->setVisible(false);
    addList(menu, kSubMenuTag);
    MainFrame::showTitle(this, menu.title);
    MainFrame::showBareFoot(this)->showBackButton(bind(this, &DebugScene::backToMainDebuglMenu));
}

void DebugScene::backToMainDebuglMenu()
{
    // The list must go, because the next submenu is added under the same tag.
    removeChild(kSubMenuTag);
    showMainMenu();
}
