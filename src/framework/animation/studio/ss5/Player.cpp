/*
 * Turns the frames of an animation into sprites, one for each part. `start` builds the nodes,
 * `update` moves the playhead, and a change of the look or the frame ends in `showFrame`, which
 * works out the poses from parent to child and then sets up each part's sprite or inner player. An
 * inner player takes its frame, pose, opacity and colour from the outer one, so `showFrame` runs
 * down through the nesting. `parts_` has the same indices as the parts of the pack in `anime_`;
 * both are replaced only in `start`.
 */
#include "framework/animation/studio/ss5/Player.h"

#include "framework/core/log/Log.h"

#include <algorithm>

using engine::Ref;
using engine::Transform;

namespace gorvanThirdParty::SpriteStudio::ss5 {

namespace {

/// An animation that plays itself in one of its parts would go on for ever.
constexpr int kMostPlayers = 512;

/// The frame of an animation that an instance part shows, `passed` frames after its beginning.
int innerFrame(const Instance& instance, double passed, int frames)
{
    // Needs at least one frame, as the upper bound would otherwise lie below the lower one. The
    // end is clamped to the start or later, so `length` is never below 1 and can divide.
    const int start = std::clamp(instance.startFrame, 0, frames - 1);
    const int end = std::clamp(instance.endFrame, start, frames - 1);
    const int length = end - start + 1;
    const int loops = std::max(1, instance.loops);

    // Keeps the number within the range of int before it's converted.
    constexpr double kForEver = 1e9;
    const int steps = passed > 0 ? int(std::min(passed, kForEver)) : 0;
    int loop = steps / length;
    int place = steps % length;
    // After its last loop the instance holds the place where that loop ended. With frames 2 to 5,
    // two loops and 9 frames passed, loop 2 and place 1 become loop 1 and place 3: frame 5, or
    // frame 2 with ping-pong, since loop 1 is then turned.
    if (!(instance.loopFlags & Instance::kEndless) && loop >= loops) {
        loop = loops - 1;
        place = length - 1;
    }
    const bool isTurned = (instance.loopFlags & Instance::kPingPong) && loop % 2 == 1;
    // One of the two flags turns the direction, both together cancel out: a reversed ping-pong
    // runs forwards in its odd loops.
    const bool runsBackwards = isTurned != bool(instance.loopFlags & Instance::kReverse);
    return runsBackwards ? end - place : start + place;
}

/// The cell's box around the anchor. Another size stretches it about its centre.
engine::Rect boxOf(const State& state, engine::Size cell)
{
    const engine::Size size{state.size.width > 0 ? state.size.width : cell.width,
                            state.size.height > 0 ? state.size.height : cell.height};
    // The centre comes from the cell's own size, not the stretched one. With the anchor at x = 0,
    // a cell 100 wide and a size of 200, the centre is at 50 and the box goes from -50 to 150.
    const engine::Point centre{(0.5f - state.anchor.x) * cell.width, (0.5f - state.anchor.y) * cell.height};
    return {centre - engine::Point{size.width, size.height} / 2, size};
}

/// How the picture lies in the part: turned and scaled about the cell's centre, then moved.
Transform texelsOf(const State& state, const engine::Rect& cell, engine::Size texture)
{
    const bool isPlain = state.uvMove == engine::Point() && state.uvRotation == 0 && state.uvScaleX == 1 &&
                         state.uvScaleY == 1;
    if (isPlain || texture.width <= 0 || texture.height <= 0) return {};
    const Transform toPoints{texture.width, 0, 0, texture.height, 0, 0};
    const engine::Point centre = cell.centre();
    // Turning is done in points, because a turn in parts of a texture that isn't square would skew
    // the picture. The move comes last and outside, as it is counted in parts of the texture
    // already.
    const Transform turn = (Pose::moved(centre) * Pose::turned(0, 0, state.uvRotation) *
                            Pose::scaled(state.uvScaleX, state.uvScaleY) * Pose::moved(-centre))
                               .flat();
    return Pose::moved(state.uvMove).flat() * toPoints.inverse() * turn * toPoints;
}

} // namespace

Player::Player(ResourceManager& manager) : manager_(manager), playersAlive_(std::make_shared<int>(1)) {}

Player::~Player()
{
    // The count may be shared with the outer players, so each player that goes makes room for
    // another instance.
    --*playersAlive_;
}

bool Player::setData(const std::string& dataKey)
{
    resources_ = manager_.getData(dataKey);
    if (!resources_) GX_independence_log(kLogError, "Player", "Not found data > %s", dataKey.c_str());
    return resources_ != nullptr;
}

bool Player::play(const std::string& animeKey, int loop, int startFrame)
{
    const AnimeRef anime = resources_ ? findAnimation(resources_, animeKey) : AnimeRef();
    if (!anime) GX_independence_log(kLogError, "Player", "Not found animation > anime=%s", animeKey.c_str());
    return anime && start(anime, loop, startFrame);
}

bool Player::play(const std::string& pack, const std::string& name, int loop, int startFrame)
{
    const AnimeRef anime = resources_ ? findAnimation(resources_, pack + "/" + name) : AnimeRef();
    if (!anime) {
        GX_independence_log(kLogError, "Player", "Not found animation > pack=%s, anime=%s", pack.c_str(),
                            name.c_str());
    }
    return anime && start(anime, loop, startFrame);
}

// Drops all that belonged to the old nodes, including other textures and animations chosen for
// parts. The children have to go before `parts_` is cleared, since it's the list of what to
// remove.
bool Player::start(const AnimeRef& anime, int loop, int startFrame)
{
    for (const PartNode& node : parts_) {
        removeChild(node.sprite.get());
        if (node.instance) removeChild(node.instance.get());
    }
    anime_ = anime;
    parts_.clear();
    parts_.resize(anime.pack->parts.size());
    for (PartNode& node : parts_) {
        node.sprite = SSSprite::create();
        addChild(node.sprite);
    }
    // `begin` resets the whole playhead, so a step set before playing is lost and has to be set
    // again. It must come before `setFrame`, which clamps to the new number of frames.
    playhead_.begin(int(anime.animation->frames.size()), anime.animation->framesPerSecond, loop);
    playhead_.setFrame(startFrame);
    isPlaying_ = true;
    startUpdate();
    showFrame();
    return true;
}

// Playing ---------------------------------------------------------------------------------------------------

void Player::update(float seconds)
{
    if (!anime_ || !isPlaying_) return;
    const bool hasEnded = playhead_.advance(seconds, [this] { return tellUserData(); });
    // Comes before `showFrame`, which reads the seconds of independent instances.
    passTime(seconds);
    showFrame();
    if (!hasEnded) return;
    // Cleared before the callback, so that the callback can play something else without having it
    // paused afterwards.
    isPlaying_ = false;
    endCallback_(this);
}

/// False when the delegate has moved the player or begun another animation.
bool Player::tellUserData()
{
    // A copy, because the delegate may begin another animation and `anime_` would then let go of
    // the user data that the loop is still reading.
    const AnimeRef anime = anime_;
    const int told = getFrameNo();
    for (const SSUserData& userData : anime.animation->frames[size_t(told)].userData)
        if (delegate_) delegate_->onUserData(*this, userData, told);
    return anime_.animation == anime.animation && getFrameNo() == told;
}

// Inner players don't update themselves, so the time is handed down to them here. It is plain
// time: the step of this player doesn't change how fast independent instances run.
void Player::passTime(float seconds)
{
    for (PartNode& node : parts_) {
        node.seconds += seconds;
        if (node.instance) node.instance->passTime(seconds);
    }
}

// The loop count stays as it is, so `resume` goes on with the loops that are left.
void Player::stop()
{
    pause();
    head();
}

void Player::setFrameNo(int frame)
{
    playhead_.setFrame(frame);
    showFrame();
}

int Player::getLabelToFrame(std::string_view label) const
{
    if (!anime_) return -1;
    const auto& labels = anime_.animation->labels;
    const auto found = std::ranges::find(labels, label, &std::pair<std::string, int>::first);
    return found == labels.end() ? -1 : found->second;
}

// Showing ---------------------------------------------------------------------------------------------------

std::vector<Pose> Player::poses(const Frame& frame) const
{
    // Part 0 is the root: it takes the outer pose and the flips, and its own state isn't used.
    // Every other part must come after its parent, whose pose is looked up in the list built so
    // far.
    const Pose root = outerPose_ * Pose::scaled(flipsX_ ? -1.0f : 1.0f, flipsY_ ? -1.0f : 1.0f);
    std::vector<Pose> poses{root};
    for (size_t i = 1; i < frame.parts.size(); ++i) {
        const int parent = anime_.pack->parts[i].parent;
        const State& state = frame.parts[i];
        poses.push_back((parent < 0 ? root : poses[size_t(parent)]) * Pose::moved(state.position) *
                        Pose::turned(state.rotationX, state.rotationY, state.rotationZ) *
                        Pose::scaled(state.scaleX, state.scaleY));
    }
    return poses;
}

void Player::showFrame()
{
    if (!anime_) return;
    const Frame& shown = frame(getFrameNo());
    const std::vector<Pose> places = poses(shown);
    int z = 0;
    for (const int index : shown.order) {
        PartNode& node = parts_[size_t(index)];
        const Part& part = anime_.pack->parts[size_t(index)];
        const State& state = shown.parts[size_t(index)];
        node.sprite->setZ(z);
        // Hidden until shown below, so that a part without a cell, a texture or an instance
        // doesn't keep the picture of an earlier frame.
        node.sprite->setVisible(false);
        if (node.instance) {
            node.instance->setZ(z);
            node.instance->setVisible(false);
        }
        ++z;
        if (state.isHidden) continue;
        if (part.type == Part::kInstance)
            showInstance(node, part, state, places[size_t(index)]);
        else
            showCell(node, part, state, places[size_t(index)]);
    }
}

void Player::showCell(PartNode& node, const Part& part, const State& state, const Pose& pose)
{
    const ResourceSet& resources = *anime_.resources;
    if (state.cell < 0 || size_t(state.cell) >= resources.textures.size()) return;
    const engine::Rect& cell = resources.data->cells[size_t(state.cell)].rect;
    // Another texture is cut with the rectangle of the original cell, so it needs the same layout.
    const Ref<engine::Texture>& texture =
        node.texture ? node.texture : resources.textures[size_t(state.cell)];
    if (!texture || cell.empty()) return;

    SSSprite& sprite = *node.sprite;
    sprite.setVisible(true);
    sprite.setFrame(engine::Frame(texture, cell));
    sprite.setFlipX(state.flipX);
    sprite.setFlipY(state.flipY);
    // The sprite gets the product of both: 128 in the player and 128 in the part give 64.
    sprite.setOpacity(opacity() * state.opacity / 255);
    sprite.setColour(colour());
    sprite.setLook(part.blend, state.colours, texelsOf(state, cell, texture->size()));
    sprite.place(pose.flat(), boxOf(state, cell.size()), state.offsets);
}

void Player::showInstance(PartNode& node, const Part& part, const State& state, const Pose& pose)
{
    // If none can be made, it's tried again whenever the part is shown.
    if (!node.instance)
        node.instance = makeInstance(node.otherAnimation.empty() ? part.animation : node.otherAnimation);
    if (!node.instance) return;

    Player& inner = *node.instance;
    const bool isIndependent = state.instance.loopFlags & Instance::kIndependent;
    // An independent instance counts its own time at its own frame rate. Any other follows this
    // player's frame, so jumping to a frame always gives the same picture: at frame 12, with
    // reference frame 10 and speed 2, it has passed 4 frames.
    const double passed = isIndependent ? node.seconds * inner.anime_.animation->framesPerSecond
                                        : getFrameNo() - state.instance.referenceFrame;
    inner.outerPose_ = pose;
    // The base class is called directly, as the player's own setters would show the frame each
    // time. `setFrameNo` does it once, and so must come last.
    inner.Sprite::setOpacity(opacity() * state.opacity / 255);
    inner.Sprite::setColour(colour());
    inner.setVisible(true);
    inner.setFrameNo(innerFrame(state.instance, passed * state.instance.speed, inner.getMaxFrame()));
}

/// Null when there's no such animation.
Ref<Player> Player::makeInstance(const std::string& animeKey)
{
    const AnimeRef anime = findAnimation(anime_.resources, animeKey);
    if (!anime || *playersAlive_ >= kMostPlayers) return nullptr;
    auto instance = create(manager_);
    // Shared and counted before `start`, which shows a frame and may make further instances in
    // there. With a count of its own, each would begin at 1 and the limit would never be reached.
    instance->playersAlive_ = playersAlive_;
    ++*playersAlive_;
    addChild(instance);
    instance->start(anime, 0, 0);
    // Must follow `start`, which turns updating on.
    instance->stopUpdate(); // its frames come from this player
    return instance;
}

// Parts -----------------------------------------------------------------------------------------------------

int Player::indexOfPart(std::string_view name) const
{
    if (!anime_) return -1;
    const auto found = std::ranges::find(anime_.pack->parts, name, &Part::name);
    return found == anime_.pack->parts.end() ? -1 : int(found - anime_.pack->parts.begin());
}

std::string Player::getPartName(int index) const
{
    // Before anything has played `parts_` is empty, so `anime_` isn't touched.
    return index >= 0 && size_t(index) < parts_.size() ? anime_.pack->parts[size_t(index)].name : "";
}

// The pointer holds until the next `start`, which rebuilds the nodes.
Player::PartNode* Player::part(std::string_view name)
{
    const int index = indexOfPart(name);
    return index < 0 ? nullptr : &parts_[size_t(index)];
}

std::optional<Player::PartState> Player::getPartState(std::string_view name, int number) const
{
    const int index = indexOfPart(name);
    if (index < 0 || number < 0 || number >= getMaxFrame()) return std::nullopt;
    // The state refers to the animation's own data, so it shouldn't be kept after another one is
    // played. The transform includes the flips and, in an instance, the outer pose.
    return PartState{frame(number).parts[size_t(index)], poses(frame(number))[size_t(index)].flat()};
}

void Player::changePartTexture(std::string_view name, const Ref<engine::Texture>& texture)
{
    if (PartNode* node = part(name)) node->texture = texture;
    showFrame();
}

bool Player::changeInstancePart(std::string_view name, const std::string& animeKey, bool overwrites)
{
    PartNode* node = part(name);
    const bool isInstance = node && anime_.pack->parts[size_t(indexOfPart(name))].type == Part::kInstance;
    if (!isInstance || !findAnimation(anime_.resources, animeKey)) return false;
    if (!node->otherAnimation.empty() && !overwrites) return false;
    // Only the old player is taken away here; `showInstance` makes the new one when the part is
    // next visible. The seconds go back to 0 so that an independent one starts at its beginning.
    if (node->instance) removeChild(node->instance.get());
    node->instance = nullptr;
    node->otherAnimation = animeKey;
    node->seconds = 0;
    showFrame();
    return true;
}

std::string Player::getInstancePartAnimation(std::string_view name) const
{
    const int index = indexOfPart(name);
    if (index < 0) return "";
    const std::string& other = parts_[size_t(index)].otherAnimation;
    return other.empty() ? anime_.pack->parts[size_t(index)].animation : other;
}

void Player::setFlipX(bool flip)
{
    flipsX_ = flip;
    showFrame();
}

void Player::setFlipY(bool flip)
{
    flipsY_ = flip;
    showFrame();
}

// The player draws nothing itself: its opacity reaches the parts only when `showFrame` multiplies
// it in. The same goes for the colour.
void Player::setOpacity(int opacity)
{
    Sprite::setOpacity(opacity);
    showFrame();
}

void Player::setColour(engine::Colour colour)
{
    Sprite::setColour(colour);
    showFrame();
}

} // namespace gorvanThirdParty::SpriteStudio::ss5
