/*
 * Reads the values that animation files have in common: colours, blend types and user data. Bad
 * numbers are reported through the shared SSSource, not by the return value.
 */
#include "framework/animation/studio/SSFields.h"

namespace gorvanThirdParty::SpriteStudio {

// 0x80ff0000 is pure red with an opacity of 128.
engine::CornerColour readColour(SSReader& in)
{
    const auto argb = in.next<uint32_t>();
    return {engine::Colour(argb >> 16 & 255, argb >> 8 & 255, argb & 255), uint8_t(argb >> 24)};
}

SSBlendType readBlendType(int type, SSSource& source)
{
    if (type < int(SSBlendType::Mix) || type > int(SSBlendType::Subtract)) source.fail();
    // A bad source yields Mix, so that no number outside the enum gets out.
    return source.isGood() ? SSBlendType(type) : SSBlendType::Mix;
}

SSUserData readUserData(SSReader& in, SSSource& source, size_t partCount, TextPlace textPlace)
{
    enum Flags { kInteger = 1, kRect = 2, kPoint = 4, kText = 8 };
    const auto number = [&in] { return float(in.next<int32_t>()); };
    SSUserData data;
    const auto flags = in.next<uint16_t>();
    data.part = in.next<uint16_t>();
    if (size_t(data.part) >= partCount) source.fail();
    if (flags & kInteger) data.integer = in.next<int32_t>();
    if (flags & kRect) {
        auto& rect = data.rect.emplace();
        for (float* value : {&rect.x, &rect.y, &rect.width, &rect.height})
            *value = number();
    }
    if (flags & kPoint) {
        auto& point = data.point.emplace();
        point.x = number();
        point.y = number();
    }
    if (flags & kText) {
        const auto length = in.next<uint16_t>();
        if (textPlace == TextPlace::Next) {
            data.text = in.text(length);
            // A text of 5 bytes is followed by one to skip, one of 4 by none.
            in.skip(length % 2); // filled up to whole words
        } else {
            // A second reader fetches the text, so the first moves only past the length and the
            // offset.
            data.text = SSReader(source, in.next<uint32_t>()).text(length);
        }
    }
    return data;
}

} // namespace gorvanThirdParty::SpriteStudio
