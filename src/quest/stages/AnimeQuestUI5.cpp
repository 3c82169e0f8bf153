#include "quest/stages/AnimeQuestUI5.h"

#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "quest/map/StageMapInfo.h"

using namespace engine;

namespace {

constexpr int kScenes = 5;

/// Stages 3801 to 3899 are the episodes 1 to 99; 0 when none of them is out.
int64_t latestEpisode(const MapInfo& map)
{
    int64_t episode = 0;
    for (const MapInfo::StageInfo& stage : map.stages)
        if (stage.published && stage.id > 3800 && stage.id < 3900) episode = stage.id - 3800;
    return episode;
}

} // namespace

Ref<Node> AnimeQuestUI5::create(AnimeStageStrip::Chosen chosen)
{
    Ref<Node> home = Node::create();
    const std::optional<MapInfo> map = AnimeStageStrip::findMap(StagePart::kAnime5);
    if (!map) return home;

    const int64_t episode = latestEpisode(*map);
    GXSSTextureChangeDataKemo change;
    for (int scene = 1; scene <= kScenes; ++scene)
        change.mAdd(fill("part5_top_anime_%04d.png", {scene}),
                    fill("part5_top_anime_50%02d_%d.png", {episode, scene}));
    change.mAdd("qst_parte5_arrow_dummy.png", fill("qst_5event_arrow_%d.png", {episode}));

    put(home, GXSSPlayerKemo::create("parte5_top_0001_anime.ssd", 1, &change), View::kCentre + Point{0, 32});
    put(home, GXSSPlayerKemo::create("parte5_top_arrow_anime.ssd", 1, &change),
        {View::kDesign.width, View::kCentre.y - 48});
    home->addChild(AnimeStageStrip::create(StagePart::kAnime5, *map, std::move(chosen)));
    return home;
}
