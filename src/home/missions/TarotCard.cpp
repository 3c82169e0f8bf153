#include "home/missions/TarotCard.h"

#include "engine/action/actions.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "home/missions/DailyMissions.h"

using namespace engine;

Ref<Sprite> createTarotCard(const DailyMissionCard& card)
{
    const bool isReversed = card.difficult == DailyMissions::kReversed;
    const Ref<Sprite> picture = Sprite::createOrEmpty(fill("daily_tarot_%04d.png", {card.number}));
    put(picture, isReversed ? "daily_mission_outerglow_reverse.png" : "daily_mission_outerglow.png", {-8, -8},
        Anchor::kLowerLeft)
        ->run(forever(sequence({fadeOut(1), fadeIn(1)})));
    if (isReversed) picture->setRotation(180);
    return picture;
}
