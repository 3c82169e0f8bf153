// The pieces that the screens of a kind have in common.

#include "engine/director/director.h"
#include "game/core/screen/GXScene.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/button/QuantityPicker.h"
#include "game/ui/dialog/ItemListDialog.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/gift/RewardRow.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "tests/play/gallery/Exhibits.h"

using namespace engine;

namespace {

/// A little exchange that has one of each.
class PiecesScene : public gorvanBase::GXScene<PiecesScene> {
    // The callbacks made in addTabs() and addOffers() write to said_, which is null until the last
    // line here. They must not run before this method has ended.
    void initScene() override
    {
        MainFrame::build(this, "point_event_background.png", FooterView::kNone);
        MainFrame::showTitle(this, "こうかん所");
        MainFrame::showFoot(this, "menu", "present");
        addTabs();
        addOffers();
        said_ = put(this, KemoLabelTTF::create("", {.size = 14}), {160, 187});
    }

    void addTabs()
    {
        std::vector<TabBar::Tab> tabs;
        for (const char* caption : {"ユニット", "アイテム", "チケット"})
            tabs.push_back({"cmn_tab_on.png",
                            "cmn_tab_off.png",
                            {53.5f + 107 * static_cast<float>(tabs.size()), 392},
                            caption});
        Ref<TabBar> bar = TabBar::create(tabs, 0, [this](int tab) { said_->setText(fill("tab %d", {tab})); });
        bar->setCount(2, 3);
        addChild(bar);
    }

    void addOffers()
    {
        // With its top at 325 and a height of 150 the frame reaches down to 175. The two rows, the
        // picker and the label at 187 all have to fit in between.
        Ref<PopupFrame> frame = PopupFrame::create({.top = 325, .height = 150, .title = "ごほうび"});
        addChild(frame);
        addChild(frame->createCloseMenu(bind(this, &PiecesScene::listItems), "cmn_btn_ok.png"));
        put(this, RewardRow::create({.contentType = "GiftItem::Money"}, "ゴールド x3000"), {160, 298});
        put(this, RewardRow::create({.contentType = "Card", .number = 1, .rarity = 300}, "たびのなかま SR"),
            {160, 254});
        put(this,
            QuantityPicker::create({.limit = 12},
                                   [this](int count) { said_->setText(fill("count %d", {count})); }),
            {160, 215});
    }

    // Runs on a tap on the frame's OK button and shows the dialog over this scene.
    void listItems()
    {
        ItemListDialog::create(
            {"こうかん", "つぎのものを つかいます。", {{"ほしのかけら", 3}, {"ゴールド", 12000}}})
            ->mShowDialog(this);
    }

    // A plain pointer that does not own the label; the scene it was put in keeps it.
    KemoLabelTTF* said_ = nullptr;
};

// Two steps over the hall itself. The second also passes a function that adds a pointing finger to
// its page.
void showLesson(Node* hall)
{
    const auto point = [](Node* page) { page->addChild(Guide::createFinger({160, 300})); };
    Guide::show(hall, {{{"ここは ギャラリーだ！\nゲームの部品が ならんでいるぜ！"}},
                       {{"すきなボタンを おしてみな！", Guide::kAbove, Guide::Entrance::Slide}, point}});
}

} // namespace

std::vector<Exhibit> pieceExhibits()
{
    // The first entry ignores the hall and pushes a scene, while the second needs the hall to draw
    // on.
    return {{"pieces", [](Node*) { Director::get().push(PiecesScene::scene()); }}, {"guide", &showLesson}};
}
