#include "quest/stages/AnimeStageStrip.h"

#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/time/Clock.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/button/UtilButtonAnimationObject.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "quest/map/StageMapData.h"
#include "quest/stages/StageRows.h"

#include <algorithm>

using namespace engine;
using namespace gorvanApp::ui;
using Stage = MapInfo::StageInfo;

namespace {

constexpr size_t kCellsInSight = 4;
constexpr int kLeadingCells = 2; // seen before the one that matters
constexpr Colour kUnpublished{60, 60, 60}, kClosed{130, 130, 130}, kClosedChest{76, 76, 76};

void addEarlyAccess(Node* cell, const Stage& stage)
{
    put(cell, "qst_4home_previewed.png", {52, 65});
    const int64_t now = gorvanBase::Clock::seconds();
    const auto running = std::ranges::find_if(stage.publications, [&](const Stage::Publication& time) {
        return time.precedingStartAt <= now && now <= time.precedingEndAt;
    });
    if (running == stage.publications.end()) return;
    if (const auto countdown = StageRows::countdownText(running->precedingEndAt - now))
        put(cell,
            KemoLabelTTF::create(*countdown, {.size = 7, .align = Align::Right, .colour = {166, 166, 166}}),
            {64, 12}, Anchor::kRight, 1);
}

} // namespace

std::optional<MapInfo> AnimeStageStrip::findMap(int part)
{
    for (const MapInfo& map : StageMapData::sharedData().duplicateAnimeSPMap())
        if (map.id == part - StagePart::kAnime4 + 1) return map;
    return std::nullopt;
}

bool AnimeStageStrip::isFirstMap() const
{
    return part_ == StagePart::kAnime4;
}

bool AnimeStageStrip::init()
{
    setTexture(fill("qst_%dhome_base_select.png", {part_}));
    setPosition(160, 90);
    addList();
    mCreateStageListIndex();
    addArrows();
    return Sprite::init();
}

size_t AnimeStageStrip::hiddenCells() const
{
    return std::max(map_.stages.size(), kCellsInSight) - kCellsInSight;
}

void AnimeStageStrip::addList()
{
    list_ = put(this, CXHorizontalListView::create({280, 110}), {20, 30}, Anchor::kCentre, 1);
    for (const Stage& stage : map_.stages)
        list_->addItem(createCell(stage));
    list_->registerEventListener(this);

    const auto next = std::ranges::find_if(map_.stages, &Stage::next);
    if (next == map_.stages.end() || hiddenCells() == 0) return;
    const float share =
        static_cast<float>(next - map_.stages.begin() - kLeadingCells) / static_cast<float>(hiddenCells());
    list_->getScrollView()->setScrollPerX(std::clamp(share, 0.f, 1.f));
}

Ref<Node> AnimeStageStrip::createCell(const Stage& stage) const
{
    Ref<Node> cell = Node::create();
    Sprite* button =
        put(cell, ColorBlendSpriteKemo::create("qst_4home_btn_stage.png"), {}, Anchor::kLowerLeft);
    cell->setContentSize({button->contentSize().width, button->contentSize().height + 10});
    if (stage.published && stage.next)
        put(cell, GXSSPlayerKemo::create("qst_4home_btn_stage_anime.ssd", 0), middleOf(button));

    const Colour tint = !stage.published ? kUnpublished : stage.visible ? kWhite : kClosed;
    button->setColour(tint);
    put(cell, fill("qst_%dhome_stage_no_%d.png", {part_, stage.id}), {35, 40}, Anchor::kFoot)
        ->setColour(tint);
    if (!stage.published) return cell;

    KemoLabelTTF* title = put(cell, KemoLabelTTF::create(stage.title, "TT_TelopMin-B", 9), {35, 28});
    title->shortenWidth(56);
    title->setColour(tint);
    addMarks(cell, stage);
    return cell;
}

void AnimeStageStrip::addMarks(Node* cell, const Stage& stage) const
{
    constexpr Point kMark{20, 65};
    if (stage.newer) put(cell, "qst_4home_new.png", kMark);
    if (isFirstMap() && stage.extraCleared)
        put(cell, "qst_4home_clear_ex.png", kMark);
    else if (stage.cleared)
        put(cell, "qst_4home_clear.png", kMark);
    if (!isFirstMap()) return;

    if (const auto chest = StageRows::chestPicture(stage.allQuestRewardComplete, "anime"))
        put(cell, *chest, {35, 8})->setColour(stage.visible ? kWhite : kClosedChest);
    if (stage.preceding) addEarlyAccess(cell, stage);
}

void AnimeStageStrip::mCreateStageListIndex()
{
    std::vector<Ref<MenuItem>> buttons;
    const auto add = [&](size_t number, size_t cell) {
        const Ref<MenuItem> button = MenuItemSpriteButton::create(
            fill("qst_%dhome_btn%02d_on.png", {part_, number}), bind(this, [this, cell] { showFrom(cell); }));
        button->setPosition(55 + 53 * static_cast<float>(buttons.size()), 155);
        buttons.push_back(button);
    };
    for (size_t i = 0; i < map_.stages.size(); ++i) {
        const Stage& stage = map_.stages[i];
        if (stage.published && !stage.preceding && std::ranges::count(map_.shortcuts, stage.id) > 0)
            add(buttons.size() + 1, i);
    }
    constexpr size_t kEarlyAccessButton = 5;
    if (const auto early = std::ranges::find_if(map_.stages, &Stage::preceding);
        isFirstMap() && early != map_.stages.end())
        add(kEarlyAccessButton,
            static_cast<size_t>(std::max<ptrdiff_t>(early - map_.stages.begin() - kLeadingCells, 0)));
    addChild(MenuSpriteButtonKemo::create(buttons));
}

void AnimeStageStrip::addArrows()
{
    const auto arrow = [this](const char* picture, int cells) {
        Ref<MenuItem> button =
            MenuItemSpriteButton::create(picture, bind(this, [this, cells] { moveOn(cells); }));
        button->setPosition(160 + 150 * static_cast<float>(cells), 93);
        return button;
    };
    addChild(
        MenuSpriteButtonKemo::create({arrow("qst_4home_arrow_l.png", -1), arrow("qst_4home_arrow_r.png", 1)}),
        2);
}

/// One cell to either side. A cell that is cut by the left edge is the one to go back to.
void AnimeStageStrip::moveOn(int cells)
{
    const float edge = list_->getScrollView()->getScrollOffsetX();
    const bool goesOn = cells > 0;
    size_t first = 0;
    for (const Ref<CXListViewItem>& item : list_->getItems()) {
        const float left = item->getBoundingBox().x;
        if (goesOn ? left <= edge : left < edge) first = item->getIndex();
    }
    showFrom(goesOn ? first + 1 : first);
}

/// The last cells never leave the right edge.
void AnimeStageStrip::showFrom(size_t cell)
{
    list_->showItem(std::min(cell, hiddenCells()), true);
}

void AnimeStageStrip::itemTouchBegan(CXListView*, CXListViewEventArgs* args)
{
    UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(args->item->getNode());
}

void AnimeStageStrip::itemTouchSelected(CXListView*, CXListViewEventArgs* args)
{
    const Stage& stage = map_.stages[args->item->getIndex()];
    if (stage.visible) chosen_(static_cast<int>(stage.id));
}
