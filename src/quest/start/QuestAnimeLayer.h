#pragma once

#include "engine/scene/layer.h"

/// Somebody on the way to a quest, and the mist that may gather there.
class QuestAnimeLayer : public engine::Layer {
public:
    enum Anime { kWalk = 1, kMist = 2 };

    /// The walk is hidden and stands still at first.
    static engine::Ref<QuestAnimeLayer> create(int playerId);

    /// Also stops it. One that is shown is rewound.
    void setAnimeVisible(Anime anime, bool visible);
    /// Both give the seconds that it plays; 0 without such an animation.
    float runAnime(Anime anime);
    float replayAnime(Anime anime);
    bool isRunAnime(Anime anime) const;
    bool isStopAnime(Anime anime) const;
    /// It has played to its end. A missing one never has.
    bool hasEnded(Anime anime) const;

    /// Fades mist in: size 1 is thin, 3 thick.
    void runMistAnime(int seconds, int size);

private:
    void initLayer(int playerId);
};
