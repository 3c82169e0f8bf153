#include "units/sprite/UnitInAnimation.h"

#include "game/core/text/fill.h"
#include "units/sprite/UnitSpriteCreaterLarge.h"

#include <algorithm>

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
    std::string digits = value == 0 && zero == Zero::Blank ? "" : std::to_string(value);
    if (std::ssize(digits) > places) digits.assign(static_cast<size_t>(places), '9');
    for (int place = 1; place <= places; ++place) {
        const auto index = std::ssize(digits) - place;
        mAdd(fill(placeholder, {place}),
             index >= 0 ? fill(digit, {digits.substr(static_cast<size_t>(index), 1)}) : "cmn_blank.png");
    }
    return *this;
}

UnitInAnimation& UnitInAnimation::growth(const std::string& name, int64_t before, int64_t after)
{
    constexpr int kPlaces = 5;
    const std::pair<const char*, int64_t> kinds[] = {
        {"before", before}, {"after", after}, {"rise", std::max<int64_t>(after - before, 0)}};
    for (const auto& [kind, value] : kinds) {
        const std::string stem = fill("unit_enhance_anime_parts_no_%s_", {kind});
        number(stem + name + "_%02d.png", kPlaces, stem + "000%s.png", value);
    }
    return *this;
}
