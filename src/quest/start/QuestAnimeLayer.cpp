/*
 * Keeps its animations as children tagged with their `Anime` and finds them by that tag on each
 * call, so a missing one is simply skipped or answers 0 or false. Step 0 holds a player still and
 * step 1 lets it move. Showing an animation also halts it, so `runAnime` has to come after
 * `setAnimeVisible`.
 */
#include "quest/start/QuestAnimeLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/text/fill.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr const char* kMists[] = {"quest_kemuri_01micro_0001.ssd", "quest_kemuri_02small_0001.ssd",
                                  "quest_kemuri_03large_0001.ssd"};

void rewind(GXSSPlayerKemo& player)
{
    // The loops are cleared along with the frame, so that a replay does not start with old ones
    // counted.
    player.clearLoopCount();
    player.setFrameNo(0);
}

} // namespace

Ref<QuestAnimeLayer> QuestAnimeLayer::create(int playerId)
{
    Ref<QuestAnimeLayer> layer = make<QuestAnimeLayer>();
    layer->initLayer(playerId);
    return layer;
}

void QuestAnimeLayer::initLayer(int playerId)
{
    const Ref<GXSSPlayerKemo> walk = GXSSPlayerKemo::create(fill("quest_%04d_walk_anime.ssd", {playerId}), 1);
    walk->setPosition(View::kCentre);
    addChild(walk, 0, kWalk);
    // Finds the walk by its tag, so it has to be a child already.
    setAnimeVisible(kWalk, false);
}

void QuestAnimeLayer::setAnimeVisible(Anime anime, bool visible)
{
    auto* player = child<GXSSPlayerKemo>(anime);
    if (!player) return;
    player->setVisible(visible);
    player->setStep(0);
    if (visible) rewind(*player);
}

float QuestAnimeLayer::runAnime(Anime anime)
{
    auto* player = child<GXSSPlayerKemo>(anime);
    if (!player) return 0;
    player->setStep(1);
    // A player's updates end with its last frame.
    player->play();
    // Starts the updates again for a walk that has already reached its end.
    player->startUpdate();
    return player->getTotalTime();
}

float QuestAnimeLayer::replayAnime(Anime anime)
{
    if (auto* player = child<GXSSPlayerKemo>(anime)) rewind(*player);
    return runAnime(anime);
}

bool QuestAnimeLayer::isRunAnime(Anime anime) const
{
    const auto* player = child<GXSSPlayerKemo>(anime);
    return player && player->isRun();
}

bool QuestAnimeLayer::isStopAnime(Anime anime) const
{
    // Reads the step and not `isRun`, so it is not the opposite of `isRunAnime`: without a player
    // both are false.
    const auto* player = child<GXSSPlayerKemo>(anime);
    return player && player->getStep() == 0;
}

bool QuestAnimeLayer::hasEnded(Anime anime) const
{
    const auto* player = child<GXSSPlayerKemo>(anime);
    return player && player->hasAnimation() && !player->isRun();
}

void QuestAnimeLayer::runMistAnime(int seconds, int size)
{
    // Sizes out of range take the nearest picture: 0 becomes 1 and index 0, 5 becomes 3 and index
    // 2.
    const Ref<GXSSPlayerKemo> mist = GXSSPlayerKemo::create(kMists[std::clamp(size, 1, 3) - 1], 0);
    // Without a child under `kMist`, the queries above treat the mist as missing.
    if (!mist->hasAnimation()) return;
    mist->setPosition(View::kCentre.x, View::kCentre.y - 25);
    mist->setOpacity(0);
    mist->run(fadeTo(static_cast<float>(seconds), 255));
    addChild(mist, 1, kMist);
}
