// What long lists cost a frame, pixels aside: the window is tiny. Beside the virtual list, with its few nodes
// for any number of cells, stands the plain way: all cells as nodes of the engine's own scroll view.

#include "engine/director/director.h"
#include "engine/sprite/sprite.h"
#include "engine/ui/scroll_view.h"
#include "framework/ui/CXLineListView.h"
#include "framework/ui/CXVirtualListView.h"
#include "framework/ui/GXListView.h"
#include "tests/support/Allocations.h"
#include "tests/support/Headless.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace gorvanApp::ui;

namespace {

constexpr Size kView{320, 400};
constexpr Size kRow{320, 40};
constexpr int kParts = 4; // pictures in a row
constexpr int kCells = 10'000;
constexpr int kRows = 1'000;
constexpr size_t kPool = 16;

Ref<Node> row(const Ref<Texture>& texture)
{
    Ref<Node> row = Node::create();
    row->setContentSize(kRow);
    for (int i = 0; i < kParts; ++i) {
        const Ref<Sprite> part = Sprite::create(texture);
        part->setPosition(40 + static_cast<float>(i) * 80, 20);
        row->addChild(part);
    }
    return row;
}

/// A stage in a window of 32 x 48 pixels.
struct Stage {
    Headless screen{32, 48};
    Director& director = Director::get();
    Ref<Scene> scene = Scene::create();
    Ref<Texture> texture = Texture::create(Image(4, 4, Bytes(64, 200)));

    Stage()
    {
        director.push(scene);
        director.step();
    }
    ~Stage()
    {
        scene = nullptr;
        director.endNow();
    }
};

int nodesBelow(Node* root)
{
    int count = 0;
    visit(root, [&](Node*) { ++count; });
    return count;
}

/// Goes up and down the whole length, 30 points a frame.
template <class Scroll>
void scroll(benchmark::State& state, Stage& stage, float length, Scroll scrollTo)
{
    float place = 0, step = 30;
    const auto frame = [&] {
        place += step;
        if (place < 0 || place > length) step = -step;
        scrollTo(std::clamp(place, 0.0f, length));
        stage.director.step();
    };
    for (int i = 0; i < 100; ++i)
        frame();
    const size_t before = allocations();
    for (auto _ : state)
        frame();
    state.counters["allocations"] = static_cast<double>(allocations() - before);
    state.counters["nodes"] = nodesBelow(stage.scene);
}

/// Keeps a few rows and changes what they show as the list asks.
struct Owner : CXVirtualListViewEventListener {
    std::vector<Ref<Node>> rows;
    void requestedShowItem(CXVirtualListView*, size_t index, Node* node) override
    {
        const Ref<Node>& row = rows[index % rows.size()];
        if (row->parent() != node) node->addChild(row);
        row->children()[0]->setOpacity(static_cast<int>(index % 256));
    }
};

void scrollingTenThousandVirtualCells(benchmark::State& state)
{
    Stage stage;
    Owner owner;
    for (size_t i = 0; i < kPool; ++i)
        owner.rows.push_back(row(stage.texture));
    CXVirtualListViewLayoutParam layout;
    layout.itemCount = kCells;
    layout.itemSize = kRow;
    const Ref<CXVirtualListView> list = CXVirtualListView::create(kView, kPool, layout, &owner);
    stage.scene->addChild(list);
    list->start();
    scroll(state, stage, kCells * kRow.height - kView.height,
           [&](float place) { list->getScrollView()->setScrollOffsetY(place); });
}
BENCHMARK(scrollingTenThousandVirtualCells)->Unit(benchmark::kMicrosecond);

void scrollingTenThousandNodes(benchmark::State& state)
{
    Stage stage;
    const Ref<ScrollView> view = ScrollView::create(kView);
    view->container()->setContentSize({kRow.width, kCells * kRow.height});
    for (int i = 0; i < kCells; ++i) {
        const Ref<Node> cell = row(stage.texture);
        cell->setPosition(0, static_cast<float>(i) * kRow.height);
        view->container()->addChild(cell);
    }
    stage.scene->addChild(view);
    scroll(state, stage, kCells * kRow.height - kView.height, [&](float place) {
        view->setOffset({0, -place});
    });
}
BENCHMARK(scrollingTenThousandNodes)->Unit(benchmark::kMicrosecond);

enum Act { kRest, kScroll };

/// Leaves the list alone, or scrolls it.
void use(benchmark::State& state, Stage& stage, gorvanBase::ui::ScrollBase* view)
{
    const bool scrolls = state.range(0) == kScroll;
    scroll(state, stage, kRows * kRow.height - kView.height, [&](float place) {
        if (scrolls) view->setScrollOffsetY(place);
    });
}

void newerListOfAThousandRows(benchmark::State& state)
{
    Stage stage;
    const Ref<CXVerticalListView> list = CXVerticalListView::create(kView);
    stage.scene->addChild(list);
    for (int i = 0; i < kRows; ++i)
        list->addItem(row(stage.texture));
    use(state, stage, list->getScrollView());
}
BENCHMARK(newerListOfAThousandRows)
    ->ArgName("scrolls")
    ->DenseRange(kRest, kScroll)
    ->Unit(benchmark::kMicrosecond);

void olderListOfAThousandRows(benchmark::State& state)
{
    Stage stage;
    const Ref<GXListView> list = GXListView::create({0, 480}, kView);
    for (int i = 0; i < kRows; ++i)
        list->addItem(row(stage.texture));
    list->buildListView();
    stage.scene->addChild(list);
    use(state, stage, list->getScrollView());
}
BENCHMARK(olderListOfAThousandRows)
    ->ArgName("scrolls")
    ->DenseRange(kRest, kScroll)
    ->Unit(benchmark::kMicrosecond);

void fillingANewerListWithAThousandRows(benchmark::State& state)
{
    Stage stage;
    std::vector<Ref<Node>> rows;
    for (int i = 0; i < kRows; ++i)
        rows.push_back(row(stage.texture));
    for (auto _ : state) {
        const Ref<CXVerticalListView> list = CXVerticalListView::create(kView);
        stage.scene->addChild(list);
        for (const Ref<Node>& row : rows)
            list->addItem(row);
        list->clearListItem();
        list->remove();
    }
}
BENCHMARK(fillingANewerListWithAThousandRows)->Unit(benchmark::kMillisecond);

} // namespace
