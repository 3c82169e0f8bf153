#include "events/festival/FestivalVornBoxDetailLayer.h"

#include "engine/director/view.h"
#include "events/festival/FestivalParts.h"
#include "events/festival/FestivalVornBoxDetailManipulationLayer.h"
#include "framework/core/util/Random.h"
#include "framework/ui/GXListView.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"

using namespace engine;
using FestivalParts::write;
namespace Random = gorvanBase::Random;

namespace {

constexpr Point kMiddle = View::kCentre;
constexpr float kWidth = View::kDesign.width, kTop = View::kDesign.height;

struct Content {
    const char* icon;
    const char* name;
    const char* description;
    int count;
    int most;
};
constexpr Content kContentList[] = {
    {"festival_vornbox_list_icon_0001.png", "VORN魂チップ(VORNの心臓)",
     "入手するとヴォルンを完全撃破\nできるッ！", 1, 1},
    {"festival_vornbox_list_icon_0002.png", "限界突破アイテム(仮)",
     "バトルに挑んだユニットを\n限界突破させることができるッ！", 6, 9},
    {"festival_vornbox_list_icon_0003.png", "SRカードほげほげ", "もらえるSRはランダムだッ！", 10, 90},
    {"festival_vornbox_list_icon_0004.png", "限界突破アイテム",
     "限界突破アイテムの中から\nランダムでどれかほげほげッ！", 150, 200},
    {"festival_vornbox_list_icon_0004.png", "限界突破アイテム2",
     "限界突破アイテムの中から\nランダムでどれかげほげほッ！", 999, 999},
    {"festival_vornbox_list_icon_0004.png", "限界突破アイテム3",
     "限界突破アイテムの中から\nランダムでどれかHogeHogeッ！", 999, 999},
    {"festival_vornbox_list_icon_0004.png", "限界突破アイテム4",
     "限界突破アイテムの中から\nランダムでどれかGehoGehoッ！", 999, 999},
    {"festival_vornbox_list_icon_0004.png", "限界突破アイテム5",
     "限界突破アイテムの中から\nランダムでどれかホゲホゲッ！", 999, 999},
};

Ref<Node> createRow(const Ref<Sprite>& icon, const std::string& name, const std::string& description)
{
    constexpr float kGap = 10;
    const Ref<Sprite> ground = Sprite::createOrEmpty("festival_parts_0005.png");
    const Ref<Node> row = Node::create();
    const Size size = ground->contentSize();
    row->setContentSize({size.width + kGap, size.height + kGap});
    put(row, ground, {0, 0}, Anchor::kLowerLeft);
    fitHeight(icon, 46);
    put(ground, icon, {29, 28}, Anchor::kCentre, 2);
    write(ground, name, 12, {70, 50}, 3);
    write(ground, description, 10, {70, 30}, 4);
    return row;
}

Ref<Layer> createList(const std::vector<Ref<Node>>& rows)
{
    const Ref<GXListView> list = GXListView::create({9, kTop - 120}, {kWidth - 16, kTop - 158});
    list->setMargin(9, 5, 8, 0);
    list->setItemIntervalV(5);
    for (const Ref<Node>& row : rows)
        list->addItem(row);
    list->buildListView();
    UtilFunc::setScrollViewConfiguration(list->getScrollView());
    list->getScrollView()->addChild(UtilFunc::makeGXScrollBar(list->getScrollView()));
    return list;
}

Ref<Layer> createContents()
{
    std::vector<Ref<Node>> rows;
    for (const Content& content : kContentList) {
        Node* ground = rows.emplace_back(createRow(Sprite::createOrEmpty(content.icon), content.name,
                                                   content.description))
                           ->children()[0];
        put(ground, KemoLabelTTF::create(std::to_string(content.count), {.size = 15}), {245, 27},
            Anchor::kTop, 5)
            ->shortenWidth(23);
        put(ground, KemoLabelTTF::create(fill("/%d", {content.most}), {.size = 13}), {285, 25},
            Anchor::kUpperRight, 5)
            ->shortenWidth(27);
    }
    return createList(rows);
}

Ref<Layer> createHistory()
{
    constexpr int kEntries = 123;
    std::vector<Ref<Node>> rows;
    for (int i = 0; i < kEntries; ++i) {
        const std::string name = fill("ユーザー名ほげほげほげ%d", {Random::between(0, 99'999'999)});
        rows.push_back(createRow(FestivalParts::createSampleCoin(), name,
                                 fill("[%s]が\nBOXをhogehogeしました。", {name})));
    }
    return createList(rows);
}

TabBar::Tab tab(int number, float x)
{
    return {fill("festival_vornbox_tab_%04d_on.png", {number}),
            fill("festival_vornbox_tab_%04d_off.png", {number}), kMiddle + Point{x, 134}};
}

} // namespace

FestivalVornBoxDetailLayer::FestivalVornBoxDetailLayer(const FestivalInfo& festival)
{
    Sprite* plate = put(this, "festival_parts_0002.png", {kMiddle.x - 55, kTop - 68}, Anchor::kCentre, 1);
    FestivalParts::writeBoxFill(plate, festival, {135, 21});
    Sprite* owner = put(this, "festival_parts_0003.png", {kMiddle.x + 85, kTop - 68}, Anchor::kCentre, 3);
    write(owner, "権限太郎Admin", 10, {18, 25}, 4);

    put(this, "cmn_tab_bg_0002.png", kMiddle + Point{0, 134}, Anchor::kCentre, 5);
    addChild(TabBar::create({tab(1, -95), tab(2, 0), tab(3, 95)}, kContents,
                            [this](int page) { mShowPage(page); }),
             5);

    const Ref<Layer> pages[] = {createContents(), make<FestivalVornBoxDetailManipulationLayer>(),
                                createHistory()};
    for (size_t page = 0; page < pages_.size(); ++page) {
        addChild(pages[page]);
        pages_[page] = pages[page];
    }
    mShowPage(kContents);
}

void FestivalVornBoxDetailLayer::mShowPage(int page)
{
    for (int i = 0; i < std::ssize(pages_); ++i)
        pages_[static_cast<size_t>(i)]->setVisible(i == page);
}
