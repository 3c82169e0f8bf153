/*
 * Shows three pictures in a ring and reports when it has come to rest one place away from where it
 * began. The ring's own touch events and quick moves over the frame both go through `turn`, which
 * sets the ring moving; the owner hears of it later, from `cameToRest`. `part_` is fixed, so
 * neighbours are counted from the part that the selector was made for, even after a turn.
 */
#include "quest/stages/WorldSelector.h"

#include "engine/action/actions.h"
#include "game/ui/layer/put.h"
#include "quest/map/MapPlace.h"
#include "quest/map/StageMapData.h"

#include <cmath>

using namespace engine;

namespace {

// The ring's items are added in this order, so its index can be compared with a `World`.
enum World { kStory, kSpecial, kSideMaps, kWorlds };
constexpr const char* kPictures[kWorlds] = {"qst_menu_swipe_glimrock.png", "qst_menu_swipe_special.png",
                                            "qst_menu_swipe_anime.png"};

constexpr float kTapReach = 10; // a finger that goes no further has tapped

World worldOf(int part)
{
    if (StagePart::isAnime(part)) return kSideMaps;
    return part == StagePart::kSpecial || part == StagePart::kTicket ? kSpecial : kStory;
}

World worldAfter(World world, int turn)
{
    // Adding `kWorlds` keeps the sum from going negative: back from story is (0 - 1 + 3) % 3 = 2,
    // the side maps.
    return World((world + turn + kWorlds) % kWorlds);
}

} // namespace

int WorldSelector::partAfter(int part, Turn turn)
{
    switch (worldAfter(worldOf(part), turn)) {
    case kStory: return StagePart::kStory;
    case kSpecial: return StagePart::kSpecial;
    default:
        const int last = MapPlace::sGetLastAnimeQuestId();
        return StagePart::isAnime(last) ? last : StagePart::kAnime4;
    }
}

bool WorldSelector::init()
{
    addRing();
    Sprite* frame = put(this, "qst_header_frame_swipe.png", {160, 480}, Anchor::kTop);
    put(this, "qst_header_frame_switch.png", {160, frame->bounds().y + 8}, Anchor::kTop);

    const bool turns = StageMapData::isFirstStageCompleted();
    setTouchable(turns);
    ring_->setTouchable(turns);
    if (turns) {
        addArrow(frame, "qst_header_frame_arrow_left.png", 5, -4);
        addArrow(frame, "qst_header_frame_arrow_right.png", 286, 4);
    }
    return Layer::init();
}

void WorldSelector::addRing()
{
    const Ref<BannerList> ring = BannerList::create();
    ring->setLine({.gap = 0, .speed = 30});
    ring->setContentSize({320, 76});
    for (const char* picture : kPictures)
        ring->addItem(Sprite::createOrEmpty(picture));
    // Comes before the callback is set, because that reads `ring_`, which is null until the last
    // line here.
    ring->rotateTo(worldOf(part_));
    ring->registerEventHandler(this);
    ring->setMoveCallBack(bind(this, &WorldSelector::cameToRest));
    ring_ = put(this, ring, {165, 442});
}

void WorldSelector::addArrow(Node* frame, const char* picture, float x, float outwards)
{
    put(frame, picture, {x, 16}, Anchor::kLowerLeft)
        ->run(forever(sequence({delay(0.5f), moveBy(0.2f, {outwards, 0}), moveBy(0.2f, {-outwards, 0})})));
}

void WorldSelector::turn(Turn turn)
{
    // A long drag has turned the ring already.
    if (ring_->getIndex() != worldOf(part_)) return ring_->relocate();
    turn == kNext ? ring_->next() : ring_->prev();
}

void WorldSelector::cameToRest()
{
    // With three worlds the next and the previous one differ, so at most one matches. Back at its
    // own world the ring matches neither, and nothing is reported.
    for (const Turn turn : {kNext, kPrevious})
        if (ring_->getIndex() == worldAfter(worldOf(part_), turn)) turned_(turn);
}

void WorldSelector::bannerListTouchEnded(BannerList*, const BannerListEventArgs& args)
{
    const Point way = args.touch->location() - args.touch->start();
    if (std::abs(way.x) > kTapReach) return turn(way.x < 0 ? kNext : kPrevious);

    // Sideways the finger stayed within the reach of a tap. It turns the ring if it also stayed
    // level and ended on a neighbour's picture.
    const Point finger = ring_->toLocal(args.touch->location());
    for (const Turn towards : {kNext, kPrevious})
        if (std::abs(way.y) <= kTapReach &&
            ring_->item(worldAfter(worldOf(part_), towards))->bounds().contains(finger))
            return turn(towards);
    ring_->relocate();
}

/// A quick level swipe over the frame below the ring turns it too.
void WorldSelector::touchesMoved(const Touches& touches)
{
    // These limits hold for a single move event: a step of (-9, 1) at height 400 turns to the next
    // world, one of (-3, 0) does nothing.
    constexpr float kLowest = 370, kLevel = 2.5f, kQuick = 8;
    const Touch* touch = touches.front();
    const Point step = touch->delta();
    if (touch->location().y < kLowest || touch->previous().y < kLowest || std::abs(step.y) > kLevel) return;
    if (std::abs(step.x) > kQuick) turn(step.x < 0 ? kNext : kPrevious);
}
