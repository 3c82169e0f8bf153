/*
 * Plays an animation by giving each part a sprite and setting all sprites anew for each shown
 * frame. setAnimation builds the sprites and starts the playhead; update then moves the playhead,
 * which calls back for user data, and shows the frame it stands on. Showing hides all sprites,
 * works out where all parts stand, and then fills in those that the frame lists. Changes of flip,
 * opacity and colour go through the same path.
 */
#include "framework/animation/studio/SSPlayer.h"

#include "framework/animation/studio/SSDataHandleCache.h"

#include <cmath>

using engine::Ref;
using engine::Transform;

namespace gorvanThirdParty::SpriteStudio {

namespace {

/// A part that others follow, and that is never drawn.
constexpr int kPlaceOnly = 1;
constexpr int kDrawn = 0;

// Scales first, then turns counter-clockwise, then moves. With a rotation of 90 and a scaleX of 2,
// the point (1, 0) lands at (0, 2) from the position.
Transform placeOf(const SSPartEntry& entry)
{
    const float angle = engine::radians(entry.rotation);
    const float cosine = std::cos(angle);
    const float sine = std::sin(angle);
    return {cosine * entry.scaleX, sine * entry.scaleX, -sine * entry.scaleY,
            cosine * entry.scaleY, entry.position.x,    entry.position.y};
}

} // namespace

Ref<SSPlayer> SSPlayer::create(const std::string& file, const std::string& directory, int loop)
{
    return create(file, {}, directory, loop);
}

Ref<SSPlayer> SSPlayer::create(const std::string& file, const SSReplacements& replacements,
                               const std::string& directory, int loop)
{
    auto player = create();
    player->setAnimation(SSDataHandleCacheManager::instance().createDataHandle(file), replacements, directory,
                         loop);
    return player;
}

void SSPlayer::setAnimation(SSDataHandle data, const SSReplacements& replacements,
                            const std::string& directory, int loop)
{
    // The old animation is taken down completely before the new data is looked at, so null leaves
    // an empty player that doesn't update.
    stopUpdate();
    for (const Part& part : parts_)
        removeChild(part.sprite.get());
    parts_.clear();
    images_ = nullptr;
    playhead_ = {};
    isPlaying_ = false;
    data_ = std::move(data);
    if (!data_) return;

    images_ = GXSSImageList::create(imagePaths(*data_, replacements, directory));
    parts_.resize(data_->parts.size());
    for (Part& part : parts_) {
        part.sprite = SSSprite::create();
        addChild(part.sprite);
    }
    // The playhead must know the new frames before showFrame asks it for the current one.
    playhead_.begin(int(data_->frames.size()), data_->framesPerSecond, loop);
    isPlaying_ = true;
    showFrame();
    startUpdate();
}

// Playing ---------------------------------------------------------------------------------------------------

void SSPlayer::update(float seconds)
{
    if (!data_ || !isPlaying_) return;
    const bool hasEnded = playhead_.advance(seconds, [this] { return tellUserData(); });
    // Shown before the end is told, so listeners find the last frame already on the sprites.
    showFrame();
    if (!hasEnded) return;
    if (endCallback_)
        endCallback_(this);
    else
        delegates_.each([this](SSPlayerDelegate& delegate) { delegate.onPlayEnd(*this); });
}

/// False when a delegate has moved the player or given it another animation.
bool SSPlayer::tellUserData()
{
    // This handle keeps the user data and names alive while delegates run, as one of them may call
    // setAnimation. It also shows afterwards whether that happened.
    const auto data = data_;
    const int frame = getFrameNo();
    bool goesOn = true;
    for (const SSUserData& userData : data->frames[size_t(frame)].userData) {
        SSUserDataEventArgs arguments{userData, frame, data->parts[size_t(userData.part)].name};
        delegates_.each([&](SSPlayerDelegate& delegate) { delegate.onUserData(*this, arguments); });
        // The rest of the frame's user data is still told after a move; one move is enough to make
        // the result false.
        goesOn = goesOn && !arguments.hasMovedPlayer;
    }
    return goesOn && data_ == data;
}

void SSPlayer::stop()
{
    pause();
    head();
}

// Jumping tells no user data; only update does that.
void SSPlayer::setFrameNo(int frame)
{
    playhead_.setFrame(frame);
    showFrame();
}

// Showing ---------------------------------------------------------------------------------------------------

void SSPlayer::showFrame()
{
    if (!data_) return;
    // Parts that the frame doesn't list stay hidden.
    for (Part& part : parts_)
        part.sprite->setVisible(false);
    const SSFrame& frame = data_->frames[size_t(getFrameNo())];
    placeParts(frame);
    int z = 0;
    for (const SSPartEntry& entry : frame.parts) {
        // The place in the list decides the height, so a part may change its z from frame to
        // frame.
        parts_[size_t(entry.part)].sprite->setZ(z++);
        showPart(entry);
    }
}

// First gives each part its own place, then puts its parent's in front. One pass is enough because
// parents come first and are already finished: a child at (5, 0) under an unturned parent at (10,
// 0) ends at (15, 0).
void SSPlayer::placeParts(const SSFrame& frame)
{
    const Transform flip{flipsX_ ? -1.0f : 1.0f, 0, 0, flipsY_ ? -1.0f : 1.0f};
    for (Part& part : parts_)
        part.toPlayer = {};
    for (const SSPartEntry& entry : frame.parts)
        parts_[size_t(entry.part)].toPlayer = placeOf(entry);

    // In a hierarchy the first part's own entry doesn't move anything; it stands at the player's
    // origin.
    if (data_->hasHierarchy) parts_.front().toPlayer = {};
    for (size_t i = 0; i < parts_.size(); ++i) {
        const int parent = data_->hasHierarchy ? data_->parts[i].parent : -1;
        // The flip enters only at parts without a parent. Children get it through their parent, so
        // it is applied once.
        parts_[i].toPlayer = (parent < 0 ? flip : parts_[size_t(parent)].toPlayer) * parts_[i].toPlayer;
    }
}

void SSPlayer::showPart(const SSPartEntry& entry)
{
    const SSPart& part = data_->parts[size_t(entry.part)];
    engine::Texture* texture = images_->getTexture(part.image);
    // The sprite is still hidden at this point, but the part's place is known, so its children
    // follow it all the same.
    if (!texture || entry.source.empty() || part.type == kPlaceOnly) return;

    SSSprite& sprite = *parts_[size_t(entry.part)].sprite;
    sprite.setVisible(part.type == kDrawn && !entry.isHidden);
    sprite.setFrame(engine::Frame(texture, entry.source));
    sprite.setFlipX(entry.flipX);
    sprite.setFlipY(entry.flipY);
    // Both opacities count: 128 in a player of 128 gives 64.
    sprite.setOpacity(opacity() * entry.opacity / 255);
    sprite.setColour(colour());
    sprite.setLook(part.blend, entry.colours);
    // The box starts at minus the origin, which puts the origin on the part's place: a piece of 40
    // by 20 with its origin at (20, 10) begins at (-20, -10).
    sprite.place(parts_[size_t(entry.part)].toPlayer, engine::Rect(-entry.origin, entry.source.size()),
                 entry.offsets);
}

void SSPlayer::setFlipX(bool flip)
{
    flipsX_ = flip;
    showFrame();
}

void SSPlayer::setFlipY(bool flip)
{
    flipsY_ = flip;
    showFrame();
}

// The sprites carry the product of both opacities, so it has to be worked out again.
void SSPlayer::setOpacity(int opacity)
{
    Sprite::setOpacity(opacity);
    showFrame();
}

void SSPlayer::setColour(engine::Colour colour)
{
    Sprite::setColour(colour);
    showFrame();
}

// Lasts until the next showFrame, which decides visibility afresh.
void SSPlayer::setChildVisibleAll(bool visible)
{
    for (const Part& part : parts_)
        part.sprite->setVisible(visible);
}

// The first part of that name wins. The sprite pointer isn't owned, and setAnimation drops the
// sprite it points to.
std::optional<SSPlayer::PartState> SSPlayer::getPartState(std::string_view name) const
{
    for (size_t i = 0; i < parts_.size(); ++i) {
        if (data_->parts[i].name == name) return PartState{parts_[i].toPlayer, parts_[i].sprite.get()};
    }
    return std::nullopt;
}

const std::vector<SSUserData>& SSPlayer::getFrameUserData(int frame) const
{
    // Lives on between calls, so that a frame out of range can return a reference too.
    static const std::vector<SSUserData> none;
    return frame >= 0 && frame < getTotalFrame() ? data_->frames[size_t(frame)].userData : none;
}

} // namespace gorvanThirdParty::SpriteStudio
