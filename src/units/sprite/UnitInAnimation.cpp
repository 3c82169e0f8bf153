#include "units/sprite/UnitInAnimation.h"

#include "game/core/text/fill.h"
#include "units/sprite/UnitSpriteCreaterLarge.h"

UnitInAnimation& UnitInAnimation::unit(const UserCardInfo& shown, const Placeholders& places)
{
    const UnitSpriteCreaterLarge pictures(shown);
    if (!places.coin.empty()) mAdd(places.coin, pictures.getCoinImageFileName());
    if (!places.art.empty()) mAdd(places.art, pictures.getCharacterImageFineName());
    if (!places.frame.empty()) mAdd(places.frame, pictures.getRarityFrameImageFileName());
    return *this;
}

UnitInAnimation& UnitInAnimation::number(const std::string& placeholder, int places, const std::string& digit,
                                         int64_t value, Zero zero)
{
    const std::string digits = value == 0 && zero == Zero::Blank ? "" : std::to_string(value);
    for (int place = 1; place <= places; ++place) {
        const auto index = std::ssize(digits) - place;
        mAdd(fill(placeholder, {place}),
             index >= 0 ? fill(digit, {digits.substr(static_cast<size_t>(index), 1)}) : "cmn_blank.png");
    }
    return *this;
}
