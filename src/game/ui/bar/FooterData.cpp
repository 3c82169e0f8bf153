#include "game/ui/bar/FooterData.h"

#include "engine/base/immortal.h"
#include "framework/core/time/GXDateTime.h"

using gorvanBase::util::GXDateTime;

FooterData& FooterData::getData()
{
    static FooterData& data = engine::immortal<FooterData>();
    return data;
}

bool FooterData::isGashaLastDay() const
{
    if (gashaLastDay_ == 0) return false;
    const GXDateTime end(gashaLastDay_);
    const GXDateTime now;
    return end.year() == now.year() && end.month() == now.month() && end.day() == now.day() &&
           end.hour() >= now.hour();
}
