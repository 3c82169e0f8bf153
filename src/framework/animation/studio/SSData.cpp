/*
 * Turns the bytes of a compiled animation into the SSData that players share. readSSData takes the
 * header, then the parts, then the frames, with a separate reader for each table, since the header
 * and the frames hold offsets to their data. All readers work on one SSSource: a value that
 * doesn't fit marks it as failed, which stops the loops over parts, frames and entries and makes
 * the result null.
 */
#include "framework/animation/studio/SSData.h"

#include "framework/animation/studio/SSFields.h"

namespace gorvanThirdParty::SpriteStudio {

namespace {

constexpr uint32_t kHierarchy = 8;

enum EntryFlags : uint32_t {
    kFlipX = 0x1,
    kFlipY = 0x2,
    kHidden = 0x4,
    kOriginX = 0x10,
    kOriginY = 0x20,
    kRotation = 0x40,
    kScaleX = 0x80,
    kScaleY = 0x100,
    kOpacity = 0x200,
    kUpperLeftOffset = 0x400,
    kUpperRightOffset = 0x800,
    kLowerLeftOffset = 0x1000,
    kLowerRightOffset = 0x2000,
    kOneColour = 0x4000,
    kUpperLeftColour = 0x8000,
    kUpperRightColour = 0x10000,
    kLowerLeftColour = 0x20000,
    kLowerRightColour = 0x40000,
    kAnyColour = 0x7c000,
};

/// A corner's flags and its place in a Quad, in the order of the file.
constexpr struct {
    uint32_t offset, colour;
    size_t corner;
} kCorners[] = {
    {kUpperLeftOffset, kUpperLeftColour, 2},
    {kUpperRightOffset, kUpperRightColour, 3},
    {kLowerLeftOffset, kLowerLeftColour, 0},
    {kLowerRightOffset, kLowerRightColour, 1},
};

// The file stores signed pixels, so 25 becomes 12.5 points.
float length(SSReader& in)
{
    return float(in.next<int16_t>()) / kPixelsPerPoint;
}

/// The file counts downward.
engine::Point place(SSReader& in)
{
    const float x = length(in);
    return {x, -length(in)};
}

// The single colour goes to all corners first, so that a corner's own colour can replace it. A
// corner with neither stays white with opacity 0, which adds no colour.
SSColourBlend colourBlend(SSReader& in, uint32_t flags, SSSource& source)
{
    SSColourBlend blend;
    blend.type = readBlendType(in.next<uint16_t>(), source);
    blend.colours.fill({engine::kWhite, 0});
    if (flags & kOneColour) blend.colours.fill(readColour(in));
    for (const auto& [offset, colourFlag, corner] : kCorners)
        if (flags & colourFlag) blend.colours[corner] = readColour(in);
    return blend;
}

// The order of reads is the layout of the file. Values with a flag take up room only when it is
// set, so each must be tested in this order or all later ones shift.
SSPartEntry partEntry(SSReader& in, SSSource& source)
{
    SSPartEntry entry;
    const auto flags = in.next<uint32_t>();
    entry.flipX = flags & kFlipX;
    entry.flipY = flags & kFlipY;
    entry.isHidden = flags & kHidden;
    entry.part = in.next<uint16_t>();
    entry.source.x = length(in);
    entry.source.y = length(in);
    entry.source.width = length(in);
    entry.source.height = length(in);
    entry.position = place(in);
    // Without an origin of its own a piece turns about its middle: 40 points wide gives 20.
    entry.origin.x = flags & kOriginX ? length(in) : entry.source.width / 2;
    entry.origin.y = flags & kOriginY ? length(in) : entry.source.height / 2;
    entry.rotation = in.nextIf(flags & kRotation, 0.0f);
    entry.scaleX = in.nextIf(flags & kScaleX, 1.0f);
    entry.scaleY = in.nextIf(flags & kScaleY, 1.0f);
    entry.opacity = in.nextIf<uint16_t>(flags & kOpacity, 255);
    for (const auto& [offset, colourFlag, corner] : kCorners)
        if (flags & offset) entry.offsets[corner] = place(in);
    if (flags & kAnyColour) entry.colours = colourBlend(in, flags, source);
    return entry;
}

SSFrame frame(SSReader& in, size_t partCount, SSSource& source)
{
    SSFrame frame;
    SSReader parts(source, in.next<uint32_t>());
    SSReader data(source, in.next<uint32_t>());
    const auto entryCount = in.next<int16_t>();
    const auto dataCount = in.next<int16_t>();
    // A negative count gives no entries, and a failed source ends the loop however large the count
    // is.
    for (int i = 0; i < entryCount && source.isGood(); ++i) {
        frame.parts.push_back(partEntry(parts, source));
        // The index was read unsigned, so the upper bound is enough. The player later indexes its
        // parts with it unchecked.
        if (size_t(frame.parts.back().part) >= partCount) source.fail();
    }
    for (int i = 0; i < dataCount && source.isGood(); ++i) {
        frame.userData.push_back(readUserData(data, source, partCount, TextPlace::Next));
    }
    return frame;
}

SSPart part(SSReader& in, int index, SSSource& source)
{
    SSPart part;
    part.name = in.pointedText();
    in.skip(2);
    part.parent = in.next<int16_t>();
    part.image = in.next<int16_t>();
    part.type = in.next<int16_t>();
    part.blend = readBlendType(in.next<int16_t>(), source);
    in.skip(2);
    if (index == 0) part.parent = -1;
    // Parents must stand before their children, because the player places all parts in one pass.
    // Part 3 may follow 0, 1 or 2, or nothing when the number is negative; part 0 has just been
    // set to -1 and passes.
    if (part.parent >= index) source.fail();
    return part;
}

} // namespace

SSDataHandle readSSData(std::span<const uint8_t> bytes)
{
    constexpr size_t kUnreadHeader = 12;
    SSSource source(bytes);
    SSReader in(source, kUnreadHeader);
    const auto flags = in.next<uint32_t>();
    SSReader parts(source, in.next<uint32_t>());
    SSReader frames(source, in.next<uint32_t>());
    SSReader images(source, in.next<uint32_t>());
    const auto partCount = in.next<int16_t>();
    const auto frameCount = in.next<int16_t>();

    auto data = std::make_shared<SSData>();
    data->hasHierarchy = flags & kHierarchy;
    data->framesPerSecond = in.next<int16_t>();
    // An offset of zero ends the list of names.
    while (const auto name = images.next<uint32_t>())
        data->images.push_back(SSReader::textAt(source, name));
    for (int i = 0; i < partCount && source.isGood(); ++i)
        data->parts.push_back(part(parts, i, source));
    // Frames come after the parts, as their entries are checked against the number of parts read.
    for (int i = 0; i < frameCount && source.isGood(); ++i)
        data->frames.push_back(frame(frames, data->parts.size(), source));

    // The player shows frame 0 at once and may take the first part without asking, so neither list
    // can be empty.
    const bool canPlay = data->framesPerSecond > 0 && !data->parts.empty() && !data->frames.empty();
    return source.isGood() && canPlay ? data : nullptr;
}

} // namespace gorvanThirdParty::SpriteStudio
