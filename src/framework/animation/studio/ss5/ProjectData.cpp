/*
 * Reads a whole project from one block of bytes into plain structs. Records refer to each other by
 * offsets, so the functions open further readers at those offsets, all on one SSSource. A bad
 * index, count or parent marks that source as failed, which ends the loops, and readProjectData
 * then gives null instead of a half-filled project. Within a record the reads must stay in the
 * order of the file, because a field that is missed or read twice shifts all that follow it.
 */
#include "framework/animation/studio/ss5/ProjectData.h"

#include "framework/animation/studio/SSFields.h"

namespace gorvanThirdParty::SpriteStudio::ss5 {

namespace {

// Positions are stored in tenths of a pixel: 125 is 12.5 pixels, which kPixelsPerPoint then turns
// into points.
constexpr float kTenths = 10;

// The flags of a part's record in a frame. The first three are values themselves; the others tell
// which fields follow. Fields come in the order of their bits, except that offsets and colours
// stand behind the bounding radius.
enum StateFlags : uint32_t {
    kHidden = 0x1,
    kFlipX = 0x4,
    kFlipY = 0x8,
    kCell = 0x10,
    kPositionX = 0x20,
    kPositionY = 0x40,
    kPivotX = 0x80,
    kPivotY = 0x100,
    kRotationX = 0x200,
    kRotationY = 0x400,
    kRotationZ = 0x800,
    kScaleX = 0x1000,
    kScaleY = 0x2000,
    kOpacity = 0x4000,
    kOffsets = 0x8000,
    kColours = 0x10000,
    kSizeX = 0x20000,
    kSizeY = 0x40000,
    kUvMoveX = 0x80000,
    kUvMoveY = 0x100000,
    kUvRotation = 0x200000,
    kUvScaleX = 0x400000,
    kUvScaleY = 0x800000,
    kBoundingRadius = 0x1000000,
    kReferenceFrame = 0x2000000,
    kStartFrame = 0x4000000,
    kEndFrame = 0x8000000,
    kSpeed = 0x10000000,
    kLoops = 0x20000000,
    kLoopFlags = 0x40000000,
    // For initial states, which have no flags in the file and store all the fields of the
    // functions that get this.
    kEverything = 0xffffffff,
};

/// The corners of a Quad in the order of the file: upper left and right, then lower left and right.
constexpr size_t kCorners[] = {2, 3, 0, 1};

/// Reads the values that the flags name, and leaves the others.
class Fields {
public:
    Fields(SSReader& in, uint32_t flags) : in_(in), flags_(flags) {}

    // Number is the type in the file, and unit divides it. A field without its flag takes no bytes
    // there, so nothing may be skipped for it.
    template <class Number, class Value>
    void read(uint32_t flag, Value& value, float unit = 1)
    {
        if (flags_ & flag) value = Value(float(in_.next<Number>()) / unit);
    }

private:
    // A reference, so that the next Fields on the same reader goes on where this one stopped.
    SSReader& in_;
    uint32_t flags_;
};

/// The values that a part begins with and a frame may change, in the order of the file.
void readPlace(SSReader& in, uint32_t flags, State& state)
{
    Fields fields(in, flags);
    fields.read<int16_t>(kCell, state.cell);
    fields.read<int16_t>(kPositionX, state.position.x, kTenths * kPixelsPerPoint);
    fields.read<int16_t>(kPositionY, state.position.y, kTenths * kPixelsPerPoint);
}

void readShape(SSReader& in, uint32_t flags, State& state)
{
    Fields fields(in, flags);
    float pivot = 1 - state.anchor.y; // from the top
    fields.read<float>(kPivotX, state.anchor.x);
    fields.read<float>(kPivotY, pivot);
    state.anchor.y = 1 - pivot;
    fields.read<float>(kRotationX, state.rotationX);
    fields.read<float>(kRotationY, state.rotationY);
    fields.read<float>(kRotationZ, state.rotationZ);
    fields.read<float>(kScaleX, state.scaleX);
    fields.read<float>(kScaleY, state.scaleY);
}

// The size is in pixels and becomes points; the other values are taken as they are.
void readPicture(SSReader& in, uint32_t flags, State& state)
{
    Fields fields(in, flags);
    fields.read<float>(kSizeX, state.size.width, kPixelsPerPoint);
    fields.read<float>(kSizeY, state.size.height, kPixelsPerPoint);
    fields.read<float>(kUvMoveX, state.uvMove.x);
    fields.read<float>(kUvMoveY, state.uvMove.y);
    fields.read<float>(kUvRotation, state.uvRotation);
    fields.read<float>(kUvScaleX, state.uvScaleX);
    fields.read<float>(kUvScaleY, state.uvScaleY);
    fields.read<float>(kBoundingRadius, state.boundingRadius);
}

// Bit i of the mask announces a pair of numbers for corner i in the order of the file. Mask 5 has
// bits 0 and 2, so two pairs follow, for upper left (index 2) and lower left (index 0). Other
// corners keep their offsets.
void readOffsets(SSReader& in, SSOffsets& offsets)
{
    const auto mask = in.next<uint16_t>();
    for (int i = 0; i < 4; ++i) {
        if (!(mask & 1 << i)) continue;
        engine::Point& offset = offsets[kCorners[i]];
        offset.x = float(in.next<int16_t>()) / kPixelsPerPoint;
        offset.y = float(in.next<int16_t>()) / kPixelsPerPoint;
    }
}

// The low byte of the first number is the blend type, the high byte the mask of corners: 0x0302
// means type 2 and colours for both upper corners, 0x1002 type 2 and one colour for all four.
SSColourBlend readColours(SSReader& in, SSSource& source)
{
    constexpr int kOneForAll = 0x10;
    // The rate before the colour replaces the opacity that readColour gave: 0.5 becomes 127. Rates
    // above 1 count as 1. Zero, negative and NaN rates fail the comparison and give 0, so that
    // none of them reaches the cast.
    const auto colour = [&in] {
        const auto rate = in.next<float>();
        engine::CornerColour colour = readColour(in);
        colour.opacity = rate > 0 ? uint8_t(std::min(rate, 1.0f) * 255) : 0;
        return colour;
    };
    const auto kind = in.next<uint16_t>();
    const int mask = kind >> 8;
    SSColourBlend blend;
    blend.type = readBlendType(kind & 255, source);
    // Corners without a bit in the mask stay white with opacity 0.
    blend.colours.fill({engine::kWhite, 0});
    // A single colour is stored in this case, whatever the lower bits say.
    if (mask & kOneForAll) {
        blend.colours.fill(colour());
        return blend;
    }
    for (int i = 0; i < 4; ++i)
        if (mask & 1 << i) blend.colours[kCorners[i]] = colour();
    return blend;
}

// Runs for instance parts alone. Fields without a flag keep the defaults of Instance, since
// initial states don't contain these values.
void readInstance(SSReader& in, uint32_t flags, Instance& instance)
{
    Fields fields(in, flags);
    fields.read<int16_t>(kReferenceFrame, instance.referenceFrame);
    fields.read<int16_t>(kStartFrame, instance.startFrame);
    fields.read<int16_t>(kEndFrame, instance.endFrame);
    fields.read<float>(kSpeed, instance.speed);
    fields.read<int16_t>(kLoops, instance.loops);
    fields.read<uint16_t>(kLoopFlags, instance.loopFlags);
}

// Takes a fixed run of fields. Opacity comes before the pivot here, while in a frame's record it
// comes after the scale, so the two readers can't share that step.
State initialState(SSReader& in)
{
    State state;
    in.skip(8);
    readPlace(in, kEverything, state);
    state.opacity = in.next<uint16_t>();
    readShape(in, kEverything, state);
    readPicture(in, kEverything, state);
    return state;
}

/// Changes what the frame says about one part, and gives the part's index.
int readState(SSReader& in, const AnimePack& pack, std::vector<State>& states, SSSource& source)
{
    const auto index = in.next<int16_t>();
    const auto flags = in.next<uint32_t>();
    // Must come before the index is used. The 0 returned after a failure may land in a frame's
    // order, but that project is never handed out.
    if (index < 0 || size_t(index) >= states.size()) source.fail();
    if (!source.isGood()) return 0;

    State& state = states[size_t(index)];
    // Set from the flags both ways, so a missing bit clears them.
    state.isHidden = flags & kHidden;
    state.flipX = flags & kFlipX;
    state.flipY = flags & kFlipY;
    readPlace(in, flags, state);
    readShape(in, flags, state);
    state.opacity = in.nextIf<uint16_t>(flags & kOpacity, uint16_t(state.opacity));
    readPicture(in, flags, state);
    if (flags & kOffsets) readOffsets(in, state.offsets);
    if (flags & kColours) state.colours = readColours(in, source);
    if (pack.parts[size_t(index)].type == Part::kInstance) readInstance(in, flags, state.instance);
    return index;
}

// Starts from a copy of the initial states, so changes don't add up from frame to frame. There are
// as many records as parts, and their sequence is the drawing order: records for parts 2, 0, 1
// give the order {2, 0, 1}.
Frame readFrame(SSReader in, const AnimePack& pack, const std::vector<State>& initial, SSSource& source)
{
    Frame frame;
    frame.parts = initial;
    for (size_t i = 0; i < initial.size() && source.isGood(); ++i)
        frame.order.push_back(readState(in, pack, frame.parts, source));
    return frame;
}

std::vector<SSUserData> readFrameUserData(SSReader in, size_t partCount, SSSource& source)
{
    std::vector<SSUserData> userData;
    const auto count = in.next<uint16_t>();
    for (int i = 0; i < count && source.isGood(); ++i)
        userData.push_back(readUserData(in, source, partCount, TextPlace::Elsewhere));
    return userData;
}

// The reader stands at the next animation's record afterwards, which readPack relies on; hence the
// skip behind the last count.
Animation readAnimation(SSReader& in, const AnimePack& pack, SSSource& source)
{
    Animation animation;
    animation.name = in.pointedText();
    SSReader initial(source, in.next<uint32_t>());
    SSReader frames(source, in.next<uint32_t>());
    // Zero when no frame of the animation has user data. The table must not be read then, as its
    // reader would stand at the start of the file.
    const auto userDataTable = in.next<uint32_t>();
    SSReader userData(source, userDataTable);
    SSReader labels(source, in.next<uint32_t>());
    const auto frameCount = in.next<int16_t>();
    animation.framesPerSecond = in.next<int16_t>();
    const auto labelCount = in.next<int16_t>();
    in.skip(2);

    // Built once, with one state for each part, and copied into all frames.
    std::vector<State> states;
    for (size_t i = 0; i < pack.parts.size() && source.isGood(); ++i)
        states.push_back(initialState(initial));
    for (int i = 0; i < frameCount && source.isGood(); ++i) {
        animation.frames.push_back(readFrame({source, frames.next<uint32_t>()}, pack, states, source));
        const uint32_t told = userDataTable ? userData.next<uint32_t>() : 0;
        if (told) animation.frames.back().userData = readFrameUserData({source, told}, states.size(), source);
    }
    for (int i = 0; i < labelCount && source.isGood(); ++i) {
        SSReader label(source, labels.next<uint32_t>());
        // Read in a statement of its own: as arguments of one call, name and frame could be read
        // in either order.
        std::string name = label.pointedText();
        animation.labels.emplace_back(std::move(name), label.next<uint16_t>());
    }
    // A count of zero or less skips the loop above and so ends up here too.
    if (animation.frames.empty() || animation.framesPerSecond <= 0) source.fail();
    return animation;
}

// Parents have lower indices than their children, so one pass forward can resolve them and no
// cycle can form: part 3 may name 0, 1 or 2, but 3 fails. Part 0 is the root, whatever the file
// says.
Part readPart(SSReader& in, int index, SSSource& source)
{
    Part part;
    part.name = in.pointedText();
    in.skip(2);
    part.parent = in.next<int16_t>();
    part.type = in.next<int16_t>();
    in.skip(2);
    part.blend = readBlendType(in.next<int16_t>(), source);
    in.skip(2);
    // Taken for all types to keep the reader in step, but followed for instance parts alone.
    const auto animation = in.next<uint32_t>();
    if (part.type == Part::kInstance) part.animation = SSReader::textAt(source, animation);
    if (index == 0) part.parent = -1;
    if (part.parent >= index) source.fail();
    return part;
}

// Parts come first, because readAnimation makes its states from them.
AnimePack readPack(SSReader& in, SSSource& source)
{
    AnimePack pack;
    pack.name = in.pointedText();
    SSReader parts(source, in.next<uint32_t>());
    SSReader animations(source, in.next<uint32_t>());
    const auto partCount = in.next<int16_t>();
    const auto animationCount = in.next<int16_t>();
    if (partCount < 1 || partCount > AnimePack::kMostParts) source.fail();
    for (int i = 0; i < partCount && source.isGood(); ++i)
        pack.parts.push_back(readPart(parts, i, source));
    for (int i = 0; i < animationCount && source.isGood(); ++i)
        pack.animations.push_back(readAnimation(animations, pack, source));
    return pack;
}

Cell readCell(SSReader& in, SSSource& source)
{
    Cell cell;
    cell.name = in.pointedText();
    // The cell points to a record of its picture, which in turn points to the picture's name.
    SSReader map(source, in.next<uint32_t>());
    map.skip(4);
    cell.image = map.pointedText();
    in.skip(2);
    cell.rect.x = float(in.next<int16_t>()) / kPixelsPerPoint;
    cell.rect.y = float(in.next<int16_t>()) / kPixelsPerPoint;
    // Sizes are unsigned, unlike the corner above.
    cell.rect.width = float(in.next<uint16_t>()) / kPixelsPerPoint;
    cell.rect.height = float(in.next<uint16_t>()) / kPixelsPerPoint;
    in.skip(2);
    return cell;
}

} // namespace

std::shared_ptr<const ProjectData> readProjectData(std::span<const uint8_t> bytes)
{
    constexpr size_t kUnreadHeader = 12;
    SSSource source(bytes);
    SSReader in(source, kUnreadHeader);
    auto data = std::make_shared<ProjectData>();
    // Without an offset the directory stays empty, and the loader chooses another.
    if (const auto directory = in.next<uint32_t>())
        data->imageDirectory = SSReader::textAt(source, directory);
    SSReader cells(source, in.next<uint32_t>());
    SSReader packs(source, in.next<uint32_t>());
    const auto cellCount = in.next<int16_t>();
    const auto packCount = in.next<int16_t>();
    for (int i = 0; i < cellCount && source.isGood(); ++i)
        data->cells.push_back(readCell(cells, source));
    for (int i = 0; i < packCount && source.isGood(); ++i)
        data->packs.push_back(readPack(packs, source));
    return source.isGood() ? data : nullptr;
}

} // namespace gorvanThirdParty::SpriteStudio::ss5
