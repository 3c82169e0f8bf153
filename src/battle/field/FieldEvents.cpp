#include "battle/field/FieldEvents.h"

#include "battle/Battle.h"
#include "battle/field/Geometry.h"
#include "battle/kinds/KnownIds.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitSetup.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"
#include "game/core/text/fill.h"

using namespace engine;

namespace Zyn {
namespace {

using Gimmick = DungeonData::StageGimmickInfo::StageGimmickDesc;

constexpr int kEventFrames = 100;
constexpr int kFallFrames = 70;

const DungeonData::BattleData* presentWave()
{
    return DungeonData::sharedData().getCurrentZYNBattle();
}

void fallFromAbove(ZynBattleData& gadget)
{
    const Point fall{0, kFieldSize.height};
    gadget.node().setPosition(gadget.position() + fall);
    gadget.node().run(moveBy(seconds(kFallFrames), -fall));
}

/// In points with the slant put in.
Point cornerOf(const Gimmick& gimmick)
{
    constexpr Point kCorners[] = {{0, 0}, {0, 463}, {320, 463}, {320, 0}};
    return kCorners[gimmick.positionIndex < std::size(kCorners) ? gimmick.positionIndex : 0];
}

BattleGadgetData shapedAs(const Gimmick& gimmick, BattleGadgetData block)
{
    constexpr struct {
        int angle;
        float w, h;
    } kSlopes[] = {{15, 109, 27}, {30, 104, 59}, {45, 100, 100}, {60, 59, 103}, {75, 27, 107}};
    for (const auto& slope : kSlopes)
        if (slope.angle == gimmick.angle) std::tie(block.w, block.h) = std::pair(slope.w, slope.h);
    block.w *= gimmick.magnification;
    block.h *= gimmick.magnification;
    block.spriteScale = gimmick.magnification;
    block.neutralFileName = block.friendFileName = block.enemyFileName = gimmick.imageFile;
    block.useNextRoundKind = 0; // this definition ends with the wave
    return block;
}

} // namespace

void FieldEvents::schedule()
{
    if (globals().sDisableFieldEvent) return;
    if (globals().mFieldEventMode > 0) {
        const BattleFieldEventData& guide = *gGetBattleFieldEventData(kGuideDrop);
        events_.push_back({kGuideDrop, guide.interval, guide.count});
    }
    if (!presentWave()) return;
    // A wave that is resumed has what fell in the turns before. Each of them counted twice: when it gave out
    // the order, and as it ended.
    const int counted = 2 * (battle_.turn.mTurnNumber - 1);
    for (const DungeonData::ItemUnit& item : presentWave()->items) {
        const int left = item.turn - 1 - counted;
        if (left >= 0) events_.push_back({.kind = kItemDrop, .waitTurns = left, .itemUnit = item});
        if (globals().sTutorialMode == kTutorialBoss) break;
    }
}

void FieldEvents::initStageGimmick()
{
    if (!presentWave() || !presentWave()->hasStageGimmicks) return;
    const BattleGadgetData* model = gAddGadgetData(KnownGadget::kCornerBlock);
    if (!model) return;
    for (const Gimmick& gimmick : presentWave()->stageGimmicks)
        initGadget(battle_, cornerOf(gimmick), cornerBlocks_.emplace_back(shapedAs(gimmick, *model)),
                   kBattleSideId::None, {.gimmick = &gimmick});
}

void FieldEvents::mTurnUpdateFieldEvent()
{
    for (FieldEventData& event : events_)
        countDownToZero(event.waitTurns);
}

bool FieldEvents::mCheckMovementFieldEvent()
{
    if (globals().sTutorialMode == kTutorialBoss && battle_.turn.mTurnNumber == 1) return false;
    const auto due = std::ranges::find(events_, 0, &FieldEventData::waitTurns);
    if (due == events_.end()) return false;
    startFieldEvent(*due);
    return true;
}

void FieldEvents::startFieldEvent(FieldEventData& event)
{
    secondsLeft_ = seconds(kEventFrames);
    running_ = &event;
    event.kind == kGuideDrop ? dropGuideItem() : dropItem(event.itemUnit);
}

bool FieldEvents::stepFieldEvent(float seconds)
{
    if (!running_ || secondsLeft_ <= 0) return false;
    secondsLeft_ = std::max(secondsLeft_ - seconds, 0.0f);
    if (secondsLeft_ == 0) endFieldEvent();
    return true;
}

void FieldEvents::endFieldEvent()
{
    FieldEventData* event = std::exchange(running_, nullptr);
    if (!event) return;
    if (event->repeatCount < 0)
        event->waitTurns = gGetBattleFieldEventData(event->kind)->interval;
    else if (--event->repeatCount <= 0)
        events_.remove_if([&](const FieldEventData& other) { return &other == event; });
}

void FieldEvents::dropGuideItem()
{
    const BattleZNFData& items = gGetBattleZNFData();
    if (items.empty()) return;
    const BattleGadgetData* item =
        gAddGadgetData(items[getRandom(0, static_cast<int>(items.size()) - 1)].first);
    if (!item) return;

    Layer& field = battle_.stage.mainLayer();
    const int part = DungeonData::sharedData().getQuestInfo().chapterId;
    playOnce(field, fill("zyn_cutin_%02dhalvorth_0001_root.ssd", {part >= 1 ? part : getRandom(1, 3)}),
             {.at = centreOf(battle_.stage.screen()), .z = 9});

    const Point landing = gGetRandomFieldPos(item->w, item->h);
    fallFromAbove(initGadget(battle_, viewToPhysics(landing), *item, kBattleSideId::None));
    playOnce(field, "zyn_cutin_halvorth_0002_anime_1.ssd",
             {.at = landing, .z = gGetPieceZ(landing.y) - 1, .delay = kFallFrames});
    battle_.hud.mUpdateZNFView();
}

void FieldEvents::dropItem(const DungeonData::ItemUnit& item)
{
    const BattleGadgetData* data = gAddGadgetData(item.itemId);
    if (!data) return;
    const auto whole = [](float cell) { return std::max(toInteger<int>(cell), 0); };
    // The slant goes in twice, and the waves' rows are written for that: row 10 lands on row 12.
    const Point place = viewToPhysics(getFieldPosition(whole(item.position.x), whole(item.position.y)));
    fallFromAbove(initGadget(battle_, place, *data, kBattleSideId{item.side}));
}

} // namespace Zyn
