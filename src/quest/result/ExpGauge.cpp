#include "quest/result/ExpGauge.h"

#include "battle/store/DungeonData.h"
#include "game/core/sound/SoundManager.h"
#include "quest/result/ResultMotions.h"

#include <algorithm>

using namespace engine;
using namespace ResultMotions;

ExpGauge::ExpGauge(const Looks& looks) : looks_(looks), bar_(ProgressBar::create(looks.picture))
{
    put(this, bar_, {0, 0});
    fadeInAfter(bar_, 0);
}

ExpGauge* ExpGauge::addTo(Node* frame, const Looks& looks, int percent)
{
    ExpGauge* gauge = put(frame, make<ExpGauge>(looks), middleOf(frame) + looks.offset, Anchor::kCentre, 16);
    gauge->bar_->setPercent(static_cast<float>(percent));
    return gauge;
}

int ExpGauge::percentage(int64_t exp, int64_t levelStart, int64_t nextLevel)
{
    const int64_t span = nextLevel - levelStart;
    return span > 0 ? static_cast<int>(std::clamp<int64_t>(exp - levelStart, 0, span) * 100 / span) : 0;
}

void ExpGauge::fill(int64_t levels, int percent, const Callback& filled)
{
    constexpr int64_t kMostLaps = 99; // nobody rises higher in one quest, whatever the answer says
    const int64_t laps = std::min(levels, kMostLaps);
    const auto target = static_cast<float>(percent);
    std::vector<Ref<Action>> growth, flight;
    for (int64_t lap = 0; lap < laps; ++lap) {
        growth.push_back(eased(progressTo(1, 100), sineInOut));
        flight.insert(flight.end(), {glideTo(1, placeOf(100)), place(placeOf(0))});
    }
    growth.insert(growth.end(), {eased(progressTo(1, target), sineInOut), call(bind(this, [this, filled] {
                                     fadeAway(spark_, 0.5f);
                                     spark_ = nullptr;
                                     filled();
                                 }))});
    flight.push_back(glideTo(looks_.sparkSeconds, placeOf(target)));

    if (target > (laps > 0 ? 0 : bar_->percent())) {
        spark_ = playForever(this, {"rst_07_gauge_top_anime_1.ssd", placeOf(bar_->percent()), 1});
        spark_->setScale(looks_.sparkScale);
        spark_->run(sequence(flight));
    }
    bar_->run(sequence(growth));
}

void ExpGauge::setPaused(bool paused)
{
    for (Node* part : std::initializer_list<Node*>{bar_, spark_})
        if (part) paused ? part->pauseActions() : part->resumeActions();
}

void ExpGauge::jumpTo(int percent)
{
    bar_->stopActions();
    bar_->setOpacity(255);
    bar_->setPercent(static_cast<float>(percent));
    if (spark_) spark_->remove();
}

Point ExpGauge::placeOf(float percent) const
{
    return {bar_->contentSize().width * (percent / 100 - 0.5f), 0};
}

void GaugeSound::setTicking(bool ticks)
{
    stopTimers();
    if (ticks && DungeonData::sharedData().getResultData().exp > 0)
        every<&GaugeSound::playExpGaugeSeTimer>(0.07f);
}

void GaugeSound::playExpGaugeSeTimer()
{
    SoundManager::getAudio()->playSE(SOUND_SE::kExperienceGauge);
}
