/*
 * Turns a motion into the frame-by-frame form of an animation file. instancesOf() first multiplies
 * the parts into their copies, and addParts() gives the drawn ones a part in the file. For each
 * frame, placeOf() then combines the tracks of a copy with the place of its parent, and entryOf()
 * turns that place into the file's numbers. addMessages() comes last, because it adds to frames
 * that must already be there. Lengths are points with y upwards until entryOf() doubles them into
 * pixels and turns the y axis over.
 */
#include "content/motion/Motion.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace motion {
namespace {

constexpr float kPixelsPerPoint = 2;
constexpr float kCircle = 2 * std::numbers::pi_v<float>;

float bounced(float t)
{
    struct Hop {
        float until, middle, low;
    };
    constexpr Hop kHops[] = {{1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {2.75f, 2.625f, 0.984375f}};
    t *= 2.75f;
    auto* hop = kHops;
    // Stops at the last hop, so a t that rounding has pushed over 2.75 still has one.
    while (t > hop->until && hop != std::end(kHops) - 1)
        ++hop;
    return (t - hop->middle) * (t - hop->middle) + hop->low;
}

// Maps the share of time between two keys to the share of the way. Back and Spring can go past 1:
// Back gives 1.0875 at t = 0.5. Hold stays at 0, so the old value lasts until the frame of the
// next key.
float eased(Ease ease, float t)
{
    float left = 1 - t;
    switch (ease) {
    case Ease::Linear: return t;
    case Ease::In: return t * t * t;
    case Ease::Out: return 1 - left * left * left;
    case Ease::Both: return t * t * (3 - 2 * t);
    case Ease::Back: return 1 - left * left * (2.7f * left - 1.7f);
    case Ease::Bounce: return bounced(t);
    case Ease::Spring: return 1 - std::exp2(-10 * t) * std::cos(t * kCircle * 3) * left;
    case Ease::Hold: return 0;
    }
    return t;
}

struct Point {
    float x = 0, y = 0;
};

// Blends the key before the frame with the first one after it, using the easing of the later one.
// Before the first key and after the last, both are the same key, so the length is 0 and its value
// holds. `otherwise` stands in for a track without keys, and a wave is added on top in either
// case.
Point valueAt(const Track& track, float frame, Point otherwise)
{
    Point value = otherwise;
    auto next = std::find_if(track.keys.begin(), track.keys.end(), [&](auto& k) { return k.frame > frame; });
    if (!track.keys.empty()) {
        const Key& to = next == track.keys.end() ? track.keys.back() : *next;
        const Key& from = next == track.keys.begin() ? to : *(next - 1);
        float length = to.frame - from.frame;
        float p = length > 0 ? eased(to.ease, (frame - from.frame) / length) : 1;
        value = {std::lerp(from.value[0], to.value[0], p), std::lerp(from.value[1], to.value[1], p)};
    }
    if (track.waveSize != 0) {
        // The phase counts in frames: with a period of 60 and a phase of 15, frame 0 is already at
        // the crest.
        float wave = track.waveSize * std::sin((frame + track.wavePhase) / track.wavePeriod * kCircle);
        value.x += wave;
        value.y += wave;
    }
    return value;
}

/// Where a part is, what its children inherit.
struct Place {
    float time = 0;
    Point at;
    Point scale{1, 1};
    float turn = 0; // clockwise
    float alpha = 1;
};

// Clockwise with y upwards: (0, 1) turned by 90 is (1, 0).
Point turned(Point p, float degrees)
{
    float a = degrees / 360 * kCircle;
    return {p.x * std::cos(a) + p.y * std::sin(a), p.y * std::cos(a) - p.x * std::sin(a)};
}

/// One copy of a part below one copy of its parent.
struct Instance {
    const Part* part;
    int parent; // instance
    int copy;
};

/// From -1 to 1, always the same for the same copy, so that a motion looks alike in every build.
float chance(const Instance& instance, uint32_t salt)
{
    // Each use needs a salt of its own, or its values would follow those of another. Copy numbers
    // start again below each parent, so the same copy below two parents gets the same value.
    uint32_t hash = 2166136261u ^ salt;
    for (char c : instance.part->name)
        hash = (hash ^ static_cast<uint8_t>(c)) * 16777619u;
    hash = (hash ^ static_cast<uint32_t>(instance.copy)) * 2654435761u;
    hash = (hash ^ (hash >> 15)) * 2246822519u;
    hash ^= hash >> 13;
    // The low 16 bits run from 0 to 65535: 0 gives -1, and 65535 gives 1.
    return static_cast<float>(hash & 0xFFFF) / 32767.5f - 1;
}

Place placeOf(const Instance& instance, const Place& parent, const Motion& motion)
{
    const Part& part = *instance.part;
    const Copies& copies = part.copies;
    Place place;
    place.time = parent.time - copies.delay * instance.copy;
    bool begun = place.time >= 0;
    // In a loop, a time before the start moves on by whole rounds: with 60 frames, -70 becomes 50.
    if (!begun && motion.loops) place.time += motion.frames * std::ceil(-place.time / motion.frames);

    float way = 1 + copies.vary * chance(instance, 1);
    float size = 1 + copies.vary * chance(instance, 2);
    float spread = copies.turn * instance.copy;
    // With a turn of 90, a move of (0, 10) goes up, right, down and left for copies 0 to 3. Steps
    // and scatter are added afterwards, so they don't turn with the copy, but they do follow the
    // scale and turn of the parent.
    Point move = turned(valueAt(part.tracks[kMove], place.time, {0, 0}), spread);
    move.x = move.x * way + copies.step[0] * instance.copy + copies.scatter[0] * chance(instance, 3);
    move.y = move.y * way + copies.step[1] * instance.copy + copies.scatter[1] * chance(instance, 4);
    move = {move.x * parent.scale.x, move.y * parent.scale.y};
    move = turned(move, parent.turn);
    place.at = {parent.at.x + move.x, parent.at.y + move.y};

    Point scale = valueAt(part.tracks[kScale], place.time, {1, 1});
    place.scale = {scale.x * size * parent.scale.x, scale.y * size * parent.scale.y};
    // An upright part still travels around with its turning parent, but keeps only the turn of its
    // own track.
    place.turn =
        (part.isUpright ? 0 : parent.turn + spread) + valueAt(part.tracks[kTurn], place.time, {0, 0}).x;
    float alpha = std::clamp(valueAt(part.tracks[kAlpha], place.time, {255, 255}).x / 255, 0.f, 1.f);
    // Without a loop, a late copy stays hidden until its time comes, and its children with it,
    // since they multiply by this alpha.
    place.alpha = begun || motion.loops ? alpha * parent.alpha : 0;
    return place;
}

int16_t pixels(float points)
{
    // Clamped before the cast, or a long way would wrap round: 20000 points end at 32767 and not
    // at a negative pixel.
    return static_cast<int16_t>(std::clamp(std::lround(points * kPixelsPerPoint), -32768l, 32767l));
}

GXSSEntry entryOf(const Part& part, const Place& place)
{
    GXSSEntry entry;
    // Drops the fraction and wraps round: of 6 cells, 7.9 is cell 1. In 4 columns, cell 5 is
    // column 1 of row 1.
    int cell = std::max(0, static_cast<int>(valueAt(part.tracks[kCell], place.time, {0, 0}).x)) % part.cells;
    entry.flags = static_cast<uint16_t>(part.flip);
    entry.sourceX = pixels(part.corner[0] + cell % part.columns * part.size[0]);
    entry.sourceY = pixels(part.corner[1] + cell / part.columns * part.size[1]);
    entry.sourceWidth = pixels(part.size[0]);
    entry.sourceHeight = pixels(part.size[1]);
    entry.x = pixels(place.at.x);
    entry.y = pixels(-place.at.y);
    entry.originX = pixels(part.anchor[0] * part.size[0]);
    entry.originY = pixels(part.anchor[1] * part.size[1]);
    entry.alpha = static_cast<int16_t>(std::lround(place.alpha * 255));
    entry.rotation = -place.turn;
    entry.scaleX = place.scale.x;
    entry.scaleY = place.scale.y;
    return entry;
}

bool shows(const GXSSEntry& entry)
{
    // Sizes are compared without their sign, so a mirrored part still shows.
    return entry.alpha > 0 && std::abs(entry.scaleX) > 0.001f && std::abs(entry.scaleY) > 0.001f;
}

/// Parents come before their children, as in the text.
std::vector<Instance> instancesOf(const Motion& motion)
{
    // Copies multiply down the tree: 2 copies below 3 copies of the parent are 6 instances. They
    // point into motion.parts, so the motion has to stay alive and unchanged while they are used.
    std::vector<Instance> instances;
    std::vector<std::vector<int>> ofPart;
    for (auto& part : motion.parts) {
        // A copy and not a reference, because the emplace_back() below can move the lists of
        // `ofPart`.
        auto parents = part.parent < 0 ? std::vector<int>{-1} : ofPart[part.parent];
        auto& own = ofPart.emplace_back();
        for (int parent : parents) {
            for (int copy = 0; copy < part.copies.count; ++copy) {
                own.push_back(static_cast<int>(instances.size()));
                instances.push_back({&part, parent, copy});
            }
        }
    }
    return instances;
}

int16_t indexOf(std::vector<std::string>& names, const std::string& name)
{
    auto found = std::find(names.begin(), names.end(), name);
    // New names go to the end, so indexes given out before stay right.
    if (found == names.end()) found = names.insert(found, name);
    return static_cast<int16_t>(found - names.begin());
}

/// "a_{01}.png" is "a_03.png" for the third copy.
std::string pictureOf(const Instance& instance)
{
    const std::string& picture = instance.part->picture;
    const size_t open = picture.find('{'), close = picture.find('}');
    if (open == std::string::npos || close == std::string::npos) return picture;
    const std::string first = picture.substr(open + 1, close - open - 1);
    const std::string number = std::to_string(std::atoi(first.c_str()) + instance.copy);
    // The digits in the braces set the least width: {08} gives 10 for the third copy. {9} gives 10
    // for the second, where min() keeps the subtraction from falling below 0.
    const std::string zeros(first.size() - std::min(first.size(), number.size()), '0');
    return picture.substr(0, open) + zeros + number + picture.substr(close + 1);
}

/// The file has one part for each copy; the first one keeps the name by which the game asks for it.
std::vector<int16_t> addParts(SSFile& file, const std::vector<Instance>& instances)
{
    std::vector<int16_t> partOf;
    std::map<std::string, int> used;
    for (auto& instance : instances) {
        auto& part = *instance.part;
        // Noted for groups too, so that the list has the same indexes as `instances`; bake() skips
        // a group before it would use its number.
        partOf.push_back(static_cast<int16_t>(file.data.parts.size()));
        if (part.picture.empty()) continue;
        int number = ++used[part.name];
        auto name = number == 1 ? part.name : part.name + "_" + std::to_string(number);
        file.data.parts.push_back({0, 0, indexOf(file.images, pictureOf(instance)), name});
    }
    return partOf;
}

/// Messages travel on a part of their own that shows nothing.
void addMessages(SSFile& file, const Motion& motion)
{
    if (motion.messages.empty()) return;
    auto carrier = static_cast<int16_t>(file.data.parts.size());
    file.data.parts.push_back({0, 0, -1, "messages"});
    for (auto& message : motion.messages) {
        GXSSEntry entry;
        entry.part = carrier;
        entry.alpha = 0;
        entry.userData = std::make_unique<GXSSUserData>(GXSSUserData{{}, message.text});
        // A frame outside the motion moves to the nearest end: with 60 frames, a message for 90
        // goes out on 59.
        file.data.frames[std::clamp(message.frame, 0, motion.frames - 1)].push_back(std::move(entry));
    }
}

} // namespace

SSFile bake(const Motion& motion)
{
    SSFile file;
    file.data.framesPerSecond = static_cast<int16_t>(motion.framesPerSecond);
    auto instances = instancesOf(motion);
    auto partOf = addParts(file, instances);

    std::vector<Place> places(instances.size());
    for (int frame = 0; frame < motion.frames; ++frame) {
        // A frame in which nothing shows still gets its list, so that the index stays the frame
        // number.
        auto& entries = file.data.frames.emplace_back();
        Place stage;
        stage.time = static_cast<float>(frame);
        for (size_t i = 0; i < instances.size(); ++i) {
            auto& [part, parent, copy] = instances[i];
            // Parents stand earlier in the list, so theirs is already the place for this frame.
            // Groups need a place for their children, and are skipped only after this.
            places[i] = placeOf(instances[i], parent < 0 ? stage : places[parent], motion);
            if (part->picture.empty()) continue;
            auto entry = entryOf(*part, places[i]);
            entry.part = partOf[i];
            if (shows(entry)) entries.push_back(std::move(entry));
        }
    }
    addMessages(file, motion);
    return file;
}

} // namespace motion

// Gives nothing back on failure and leaves the reason in `error`, either from read() or from here
// when writeSSFile() yields no bytes.
std::optional<std::vector<uint8_t>> compileMotion(std::string_view text, std::string& error,
                                                  const motion::Values& values)
{
    auto motion = motion::read(text, values, error);
    if (!motion) return std::nullopt;
    auto bytes = writeSSFile(motion::bake(*motion));
    if (!bytes) error = "the animation is too large for its format";
    return bytes;
}
