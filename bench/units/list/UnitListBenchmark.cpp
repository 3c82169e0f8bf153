// What the list of units costs with a full box of 2,000, pixels aside: the window is tiny. Beside it stand
// the plain ways: records that are sorted by themselves, and a coin for every unit in a scroll view.

#include "engine/director/director.h"
#include "engine/ui/scroll_view.h"
#include "game/core/text/fill.h"
#include "tests/game/ui/Pictures.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/support/Headless.h"
#include "units/list/UnitTableLayer.h"
#include "units/list/UnitTableSort.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <tuple>

using namespace engine;

namespace {

constexpr int kUnits = 2'000;
constexpr int kKinds = 200;
constexpr float kRow = 98;

/// A stage in a window of 32 x 48 pixels, with pictures of one point.
struct Stage {
    Headless screen{32, 48};
    PlayerFiles files;
    Director& director = Director::get();
    Ref<Scene> scene = Scene::create();
    Ref<Layer> host = Layer::create();

    Stage()
    {
        for (const char* rarity : {"n", "r", "sr", "ssr"})
            for (const std::string& name :
                 {fill("coin_s_%s.png", {rarity}), fill("unit_listicon_%s.png", {rarity}),
                  fill("unit_listicon_%s_0000.png", {rarity})})
                paintPictures({name.c_str()}, 1, 1);
        for (const char* element : {"white", "black", "green", "blue", "red"})
            for (const char* name : {"unit_skillcolor_%s.png", "unit_listicon_sort_box_%s.png",
                                     "unit_listicon_sort_box_only_%s.png"})
                paintPictures({fill(name, {element}).c_str()}, 1, 1);
        for (int kind = 0; kind < kKinds; ++kind)
            paintPictures({fill("zyn_piece_%d.png", {kind}).c_str()}, 1, 1);
        paintPictures({"unit_listicon_gray.png", "unit_listicon_selected.png",
                       "unit_listicon_rank_number.png", "unit_bg_brakeskill_icon.png", "unit_listicon_lv.png",
                       "unit_listicon_deck.png", "unit_favorite_set_icon.png", "chara_zombie_top.png",
                       "chara_zombie_bottom.png"},
                      1, 1);
        scene->addChild(host);
        director.push(scene);
        director.step();
    }
    ~Stage()
    {
        host = nullptr;
        scene = nullptr;
        director.endNow();
    }
};

std::vector<UserCardInfo> fullBox()
{
    constexpr const char* kElements[] = {"white", "black", "green", "blue", "red"};
    std::vector<UserCardInfo> units;
    for (int i = 0; i < kUnits; ++i) {
        const int mixed = i * 7919 % kUnits;
        UserCardInfo& unit = units.emplace_back();
        unit.userCardId = 1'000 + i;
        unit.cardId = unit.number = mixed % kKinds;
        unit.name = fill("かがやく ゆうしゃ %d", {i});
        unit.level = mixed % 80;
        unit.maxLevel = 80;
        unit.rank = mixed % 5;
        unit.rarity = 100 * (1 + mixed % 4);
        unit.attack = unit.hitPoint = mixed;
        unit.mainElementNumber = 1 + mixed % 5;
        unit.mainElement = kElements[mixed % 5];
        unit.commandSkill = unit.supportSkill = {
            .skillId = 3001001, .cost = 2, .name = "とっておき", .description = "つよい"};
    }
    return units;
}

UnitTableLayer* open(Stage& stage, const std::vector<UserCardInfo>& units)
{
    Ref<UnitTableLayer> list = UnitTableLayer::create(stage.host, UnitTableFilter::kUnits);
    stage.host->addChild(list);
    list->setUnits(units);
    list->setLabelDeckUnits({1'001, 1'002, 1'003, 1'004});
    list->setFavoriteUnits(false);
    list->sortByStoredSortType();
    return list;
}

void openingTheList(benchmark::State& state)
{
    Stage stage;
    const std::vector<UserCardInfo> units = fullBox();
    // The first time of all the renderer makes room for pictures, and the player's records are read.
    UnitTableLayer* first = open(stage, units);
    stage.director.step();
    first->remove();
    for (auto _ : state) {
        UnitTableLayer* list = open(stage, units);
        stage.director.step();
        state.PauseTiming();
        list->remove();
        stage.director.step();
        state.ResumeTiming();
    }
}
BENCHMARK(openingTheList)->Unit(benchmark::kMillisecond);

void aCoinForEveryUnit(benchmark::State& state)
{
    Stage stage;
    const std::vector<UserCardInfo> units = fullBox();
    for (auto _ : state) {
        const Ref<Node> all = Node::create();
        for (const UserCardInfo& unit : units)
            all->addChild(UnitSpriteCreater::createLevelThumbnail(unit));
        stage.host->addChild(all);
        stage.director.step();
        state.PauseTiming();
        all->remove();
        state.ResumeTiming();
    }
}
BENCHMARK(aCoinForEveryUnit)->Unit(benchmark::kMillisecond);

void sortingAnew(benchmark::State& state)
{
    Stage stage;
    UnitTableLayer* list = open(stage, fullBox());
    int type = UnitTableSort::kLevel;
    for (auto _ : state) {
        list->sortBy(type);
        type = UnitTableSort::kLevel + UnitTableSort::kAttack - type;
        stage.director.step();
    }
}
BENCHMARK(sortingAnew)->Unit(benchmark::kMillisecond);

void filteringAnew(benchmark::State& state)
{
    Stage stage;
    UnitTableLayer* list = open(stage, fullBox());
    auto* filter = UnitTableFilter::getInstance();
    bool isOn = false;
    for (auto _ : state) {
        isOn = !isOn;
        const uint64_t reds = UnitTableFilter::flag(UnitTableFilter::kRed);
        isOn ? filter->onFilterFlag(reds) : filter->offFilterFlag(reds);
        list->sortBy(UnitTableSort::kLevel);
        stage.director.step();
    }
}
BENCHMARK(filteringAnew)->Unit(benchmark::kMillisecond);

/// The records move about while they are compared.
void sortingTheRecords(benchmark::State& state)
{
    std::vector<UserCardInfo> units = fullBox();
    bool byLevel = true;
    const auto keys = [&](const UserCardInfo& unit) {
        return std::tuple(byLevel ? -unit.level : -unit.attack, unit.mainElementNumber, -unit.rarity,
                          -unit.userCardId);
    };
    for (auto _ : state) {
        byLevel = !byLevel;
        std::ranges::sort(units, {}, keys);
    }
}
BENCHMARK(sortingTheRecords)->Unit(benchmark::kMillisecond);

/// Goes down by 30 points a frame, and begins anew at the end.
template <class Move>
void scroll(benchmark::State& state, Stage& stage, float length, Move moveTo)
{
    float place = 0;
    for (auto _ : state) {
        place += 30;
        if (place > length) place = 0;
        moveTo(place);
        stage.director.step();
    }
}

/// Whether the list has made them before.
enum Coins { kKnown, kNew };

void scrollingTheList(benchmark::State& state)
{
    Stage stage;
    UnitTableLayer* list = open(stage, fullBox());
    const auto* first = list->getScrollView();
    const float length = first->getMaxOffsetSize().height;
    const auto moveTo = [&](float place) {
        if (place == 0 && state.range(0) == kNew) {
            state.PauseTiming();
            list->sortBy(UnitTableSort::kLevel);
            state.ResumeTiming();
        }
        list->getScrollView()->updateContainerPosition({0, length - place}, false);
    };
    if (state.range(0) == kKnown)
        for (float place = 0; place < length; place += 30)
            moveTo(place);
    scroll(state, stage, length, moveTo);
}
BENCHMARK(scrollingTheList)->ArgName("new")->DenseRange(kKnown, kNew)->Unit(benchmark::kMicrosecond);

void scrollingACoinForEveryUnit(benchmark::State& state)
{
    Stage stage;
    const std::vector<UserCardInfo> units = fullBox();
    const Ref<ScrollView> view = ScrollView::create({320, 480});
    const float length = kRow * kUnits / 4;
    view->container()->setContentSize({320, length});
    for (int i = 0; i < kUnits; ++i) {
        const Ref<Sprite> coin = UnitSpriteCreater::createLevelThumbnail(units[i]);
        coin->setPosition(45 + 76 * static_cast<float>(i % 4),
                          length - kRow * (0.5f + static_cast<float>(i / 4)));
        view->container()->addChild(coin);
    }
    stage.host->addChild(view);
    scroll(state, stage, length - 480, [&](float place) { view->setOffset({0, place + 480 - length}); });
}
BENCHMARK(scrollingACoinForEveryUnit)->Unit(benchmark::kMicrosecond);

} // namespace
