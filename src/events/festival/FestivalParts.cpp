#include "events/festival/FestivalParts.h"

#include "framework/core/time/Clock.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;
namespace Clock = gorvanBase::Clock;

FestivalRemainingTimeCountLayer::FestivalRemainingTimeCountLayer(uint32_t seconds, float fontSize,
                                                                 Colour colour)
    : end_(Clock::seconds() + seconds)
{
    label_ = put(this, UnitLooks::number("", fontSize, colour), {}, Anchor::kUpperLeft);
    mUpdateRemainingTime();
    every<&FestivalRemainingTimeCountLayer::mUpdateRemainingTime>(1);
}

uint32_t FestivalRemainingTimeCountLayer::mGetCurrentRemainingTime() const
{
    return static_cast<uint32_t>(std::max<int64_t>(0, end_ - Clock::seconds()));
}

std::string FestivalRemainingTimeCountLayer::textFor(uint32_t seconds)
{
    return fill("%02d:%02d:%02d", {seconds / 3600, seconds / 60 % 60, seconds % 60});
}

void FestivalRemainingTimeCountLayer::mUpdateRemainingTime()
{
    label_->setText(textFor(mGetCurrentRemainingTime()));
}

namespace FestivalParts {

KemoLabelTTF* write(Node* parent, const std::string& text, float size, Point place, int z)
{
    return put(parent, KemoLabelTTF::create(text, {.size = size, .align = Align::Left}), place,
               Anchor::kUpperLeft, z);
}

void writeBoxFill(Node* parent, const FestivalInfo& festival, Point place)
{
    put(parent, UnitLooks::number(fill("%d/%d", {festival.boxItemCount, festival.boxMaxCount}), 12), place,
        Anchor::kCentre, 4);
}

UserCardInfo createSampleUnit()
{
    UserCardInfo unit;
    unit.userCardId = 1;
    unit.cardId = 10076;
    unit.number = 76;
    unit.name = "ドングリ";
    unit.level = 1;
    unit.maxLevel = 40;
    unit.rank = 1;
    unit.levelUpNeedExp = 11;
    unit.increaseExp = 25;
    unit.limitBreakMaxCount = 2;
    unit.hitPoint = unit.attack = 1500;
    unit.defense = 2;
    unit.technique = 3;
    unit.critical = 1;
    unit.luck = unit.charm = 2;
    unit.rarity = 200;
    unit.lifePoint = 4;
    unit.mainElement = "green";
    return unit;
}

Ref<Sprite> createSampleCoin()
{
    UnitSpriteCreater creater(createSampleUnit());
    creater.set(UnitSpriteCreater::kRank, false);
    return creater.getThumbnail();
}

} // namespace FestivalParts
