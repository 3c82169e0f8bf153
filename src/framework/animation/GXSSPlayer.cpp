/*
 * Plays a baked animation by laying out a pool of child sprites anew for each frame. An update
 * moves framePosition_, a frame number with a fraction, then delivers the commands of the frames
 * it skipped and shows the one it reached. Commands run in the middle of this and may pause, move
 * or reload the player, so after them the code checks whether it is still where it was and
 * otherwise gives up the rest of the update. The end callback comes last, after the final frame
 * has been shown.
 */
#include "framework/animation/GXSSPlayer.h"

#include "engine/action/actions.h"
#include "framework/animation/GXSSBinaryLoader.h"
#include "framework/core/log/Log.h"

#include <algorithm>
#include <cmath>
#include <utility>

using engine::Point;
using engine::Ref;
using engine::Sprite;

namespace {

constexpr float kPixelsPerPoint = 2;

/// Sums of frame lengths are a little off; a position this near to a frame is that frame.
constexpr double kToleranceSeconds = 0.0001;

int wholeFrame(double position, int framesPerSecond)
{
    // At 30 frames per second the tolerance is 0.003 frames, so 4.998 is frame 5 but 4.99 is still
    // 4. The cast cuts toward zero, so when playing backward frame 0 lasts until about -1.
    return static_cast<int>(position + std::copysign(kToleranceSeconds * framesPerSecond, position));
}

engine::Rect cellOf(const GXSSEntry& entry)
{
    return {entry.sourceX / kPixelsPerPoint, entry.sourceY / kPixelsPerPoint,
            entry.sourceWidth / kPixelsPerPoint, entry.sourceHeight / kPixelsPerPoint};
}

Point anchorOf(const GXSSEntry& entry)
{
    auto part = [](int origin, int length) {
        // Origin and length are both pixels, so they aren't halved: 16 of 64 gives 0.25. An empty
        // cell gives 0 instead of a division by zero.
        return length != 0 ? static_cast<float>(origin) / length : 0.0f;
    };
    return {part(entry.originX, entry.sourceWidth), part(entry.originY, entry.sourceHeight)};
}

} // namespace

Ref<GXSSPlayer> GXSSPlayer::create(std::shared_ptr<const GXSSData> data, Ref<GXSSImageList> images)
{
    auto player = create();
    player->setAnimation(std::move(data), std::move(images));
    return player;
}

Ref<GXSSPlayer> GXSSPlayer::create(const std::string& path)
{
    auto player = create();
    player->setAnimation(path);
    return player;
}

bool GXSSPlayer::setAnimation(const std::string& path)
{
    auto loader = GXSSBinaryLoader::loadFromFile(path);
    // Nothing has been cleared yet, so after a failure the former animation goes on.
    if (!loader) {
        GX_independence_log(kLogError, "GXSSPlayer", "ssd file load failed. path=%s", path.c_str());
        return false;
    }
    setAnimation(loader->getSSData(), GXSSImageList::create(loader->getImageFiles()));
    return true;
}

void GXSSPlayer::setAnimation(std::shared_ptr<const GXSSData> data, Ref<GXSSImageList> images)
{
    clearAnimation();
    if (!data) return;
    allocParts(data->parts.size());
    data_ = std::move(data);
    images_ = std::move(images);
    // Speed and loop count go back to their defaults here, so a caller has to set them after the
    // animation.
    framePosition_ = 0;
    step_ = 1;
    loop_ = 0;
    loopCount_ = 0;
    playing_ = true;
    startUpdate();
    // The commands of frame 0 are delivered now, since an update delivers only those of frames
    // that it moves to.
    setFrame(0, true);
}

void GXSSPlayer::clearAnimation()
{
    if (!data_) return;
    stopUpdate();
    allocParts(0);
    data_ = nullptr;
    images_ = nullptr;
    playing_ = false;
    // With -1, refresh finds no frame to show and does nothing.
    shownFrame_ = -1;
}

void GXSSPlayer::allocParts(size_t count)
{
    for (auto& part : parts_)
        removeChild(part.sprite.get());
    parts_.assign(count, {});
    for (auto& part : parts_) {
        part.sprite = Sprite::create();
        part.sprite->setColour(colour());
        addChild(part.sprite);
    }
}

void GXSSPlayer::setCallbackForEndOfAnimation(engine::Callback callback, void* data)
{
    endCallback_ = std::move(callback);
    endData_ = data;
}

// Showing ---------------------------------------------------------------------------------------------------

bool GXSSPlayer::setFrame(int frame, bool fire)
{
    // A frame outside the animation counts as success, because no command has led elsewhere.
    if (frame < 0 || frame >= getTotalFrame()) return true;
    shownFrame_ = frame;
    const auto& entries = data_->frames[frame];
    // Sprite k shows the k-th entry in drawing order, not part k. If a frame lists parts 3 and 0,
    // they use sprites 0 and 1, while their textures and positions are kept in parts_[3] and
    // parts_[0].
    for (size_t k = 0; k < parts_.size(); ++k) {
        if (k < entries.size())
            showEntry(*parts_[k].sprite, entries[k]);
        else
            parts_[k].sprite->setVisible(false);
    }
    if (!fire || std::ranges::none_of(entries, [](const auto& entry) { return bool(entry.userData); }))
        return true;
    // The copy also keeps the entries alive while their commands run; without it the loop could
    // read a frame that has been freed.
    const auto data = data_; // a command may load another animation
    for (auto& entry : entries) {
        if (!entry.userData) continue;
        callFuncUserData(*entry.userData);
        if (data_ != data) return false;
    }
    return true;
}

void GXSSPlayer::showEntry(Sprite& sprite, const GXSSEntry& entry)
{
    Part& part = parts_[entry.part];
    // Asked for again at each showing until it's there, so a part whose picture is still loading
    // appears later by itself.
    if (!part.texture && images_) part.texture = images_->getTexture(data_->parts[entry.part].image);
    sprite.setVisible(part.texture != nullptr);
    if (!part.texture) return;

    const engine::Frame frame(part.texture.get(), cellOf(entry));
    if (sprite.frame() != frame) sprite.setFrame(frame);
    // An opacity of 128 and an alpha of 128 give 64.
    sprite.setOpacity(opacity() * entry.alpha / 255);
    sprite.setAnchor(anchorOf(entry));
    sprite.setFlipX(entry.flags & GXSSEntry::kFlipX);
    sprite.setFlipY(entry.flags & GXSSEntry::kFlipY);

    const float mirrorX = reverseX_ ? -1.0f : 1.0f;
    const float mirrorY = reverseY_ ? -1.0f : 1.0f;
    // The entry's y runs downward, so it changes its sign: (40, 20) becomes (20, -10), and (-20,
    // -10) with reverseX_.
    const Point position{mirrorX * entry.x / kPixelsPerPoint, -mirrorY * entry.y / kPixelsPerPoint};
    // Mirroring one axis turns the rotation the other way; mirroring both leaves it as it was.
    sprite.setRotation(-mirrorX * mirrorY * entry.rotation);
    sprite.setScale(mirrorX * entry.scaleX, mirrorY * entry.scaleY);
    sprite.setPosition(position);
    part.lastPosition = position;
}

void GXSSPlayer::refresh()
{
    // Lays out the same frame again without delivering its commands a second time.
    setFrame(shownFrame_, false);
}

void GXSSPlayer::setOpacity(int opacity)
{
    if (opacity == this->opacity()) return;
    Sprite::setOpacity(opacity);
    refresh();
}

void GXSSPlayer::setColour(engine::Colour colour)
{
    Sprite::setColour(colour);
    // No refresh is needed, as showEntry leaves the colour alone.
    for (auto& part : parts_)
        part.sprite->setColour(colour);
}

void GXSSPlayer::setReverseX(bool reverse)
{
    reverseX_ = reverse;
    refresh();
}

void GXSSPlayer::setReverseY(bool reverse)
{
    reverseY_ = reverse;
    refresh();
}

void GXSSPlayer::setChildVisibleAll(bool visible)
{
    // Lasts only until a frame is laid out again, which sets the visibility of each sprite itself.
    for (auto& part : parts_)
        part.sprite->setVisible(visible);
}

void GXSSPlayer::runFadeIn(float seconds, int opacity)
{
    if (opacity >= this->opacity()) run(engine::fadeTo(seconds, opacity));
}

void GXSSPlayer::runFadeOut(float seconds, int opacity)
{
    if (opacity <= this->opacity()) run(engine::fadeTo(seconds, opacity));
}

// Playing ---------------------------------------------------------------------------------------------------

void GXSSPlayer::update(float seconds)
{
    if (!data_) return;
    const int before = getFrameNo(), loops = loopCount_;
    const bool ended = playing_ && advance(seconds);
    const int now = getFrameNo();
    // The last loop counts when all of it has been shown: a command may still lead away from its end.
    const bool isOver = loopCount_ != loops && isEndOfAnimation();
    // While commands run, the last loop isn't counted yet. The early returns below leave it so;
    // only an undisturbed update puts the new count back.
    const int loopsAtEnd = isOver ? std::exchange(loopCount_, loops) : loops;

    if (now != before) {
        // passFrames sets the position to each whole frame in turn, so the exact place, such as
        // 6.4, is put back before the new frame is shown.
        const double place = framePosition_;
        if (!passSkippedFrames(before, now)) return;
        framePosition_ = place;
        if (!setFrame(now, true) || framePosition_ != place || !playing_) return;
    } else if (now != shownFrame_) {
        // Reached when the position was changed between updates, as by head or tail: the picture
        // follows, but no commands are delivered.
        setFrame(now, false);
    }
    if (isOver) loopCount_ = loopsAtEnd;
    if (ended) finish();
}

void GXSSPlayer::finish()
{
    // Stopped before the callback, which may load a new animation; stopping afterwards would halt
    // that one.
    stopUpdate();
    endCallback_(this, endData_);
}

/// True when the last loop has just ended and somebody waits for it.
bool GXSSPlayer::advance(float seconds)
{
    const int total = getTotalFrame();
    if (total == 0 || isEndOfAnimation()) return false;
    framePosition_ += seconds * static_cast<double>(getFramesPerSecond()) * step_;

    const int frame = getFrameNo();
    const bool forward = step_ >= 0;
    if (forward ? frame < total : frame >= 0) return false;
    // With 10 frames, going forward to 23 adds 2 loops and goes on at frame 3; going backward to
    // -1 adds 1 and goes on at 9.
    loopCount_ += forward ? frame / total : 1 - frame / total;
    if (isEndOfAnimation()) {
        // After the last loop the player rests on the frame where it ended instead of wrapping
        // round.
        framePosition_ = forward ? total - 1 : 0;
        return static_cast<bool>(endCallback_);
    }
    framePosition_ = (frame % total + total) % total;
    return false;
}

/// Delivers the user data of the frames between two updates. At the end of a loop the frame that was shown
/// counts again. False when a command has led elsewhere.
bool GXSSPlayer::passSkippedFrames(int before, int now)
{
    const int last = getTotalFrame() - 1;
    if (step_ >= 0) {
        // From 3 to 6 this passes 4 and 5, as update shows 6 itself. From 8 to 2 of 10 frames it
        // passes 8, 9, 0 and 1.
        if (now > before) return passFrames(before + 1, now - 1, 1);
        return passFrames(before, last, 1) && passFrames(0, now - 1, 1);
    }
    if (now < before) return passFrames(before - 1, now + 1, -1);
    return passFrames(before, 0, -1) && passFrames(last, now + 1, -1);
}

/// False when a command has moved or paused the player, or changed its animation: then it goes on from there.
bool GXSSPlayer::passFrames(int from, int to, int direction)
{
    // Multiplying by the direction lets one condition serve both ways; a range from 5 to 4 going
    // forward is empty.
    for (int frame = from; (to - frame) * direction >= 0; frame += direction) {
        // Set first, so that a command which asks for the frame number gets its own frame.
        framePosition_ = frame;
        if (!setFrame(frame, true) || framePosition_ != frame || !playing_) return false;
    }
    return true;
}

int GXSSPlayer::getFrameNo() const
{
    return wholeFrame(framePosition_, getFramesPerSecond());
}

void GXSSPlayer::setLoop(int loop)
{
    if (loop >= 0) loop_ = loop;
}

void GXSSPlayer::stop()
{
    pause();
    head();
}

int GXSSPlayer::head()
{
    loopCount_ = 0;
    framePosition_ = 0;
    return 0;
}

int GXSSPlayer::tail()
{
    // Without frames this stays at 0 instead of -1. All loops then count as played.
    framePosition_ = std::max(0, getTotalFrame() - 1);
    loopCount_ = loop_;
    return getFrameNo();
}

int GXSSPlayer::next()
{
    framePosition_ += 1;
    if (getFrameNo() >= getTotalFrame()) {
        ++loopCount_;
        // Past the last frame it starts again at 0, or stays on the last one when the loops are
        // used up.
        framePosition_ = isEndOfAnimation() ? std::max(0, getTotalFrame() - 1) : 0;
    }
    return getFrameNo();
}

int GXSSPlayer::prev()
{
    framePosition_ -= 1;
    if (framePosition_ < 0) {
        ++loopCount_;
        framePosition_ = isEndOfAnimation() ? 0 : std::max(0, getTotalFrame() - 1);
    }
    return getFrameNo();
}

std::optional<Point> GXSSPlayer::getPartState(std::string_view partName) const
{
    if (!data_) return std::nullopt;
    auto found = std::find_if(data_->parts.begin(), data_->parts.end(),
                              [&](const GXSSPart& part) { return part.name == partName; });
    if (found == data_->parts.end()) return std::nullopt;
    // parts_ is allocated with one place for each part of the data, so the index fits both. A part
    // that is hidden now gives the place where it was last drawn.
    return parts_[found - data_->parts.begin()].lastPosition;
}

std::vector<std::string> GXSSPlayer::getUserData(int frame) const
{
    std::vector<std::string> texts;
    if (frame < 0 || frame >= getTotalFrame()) return texts;
    for (auto& entry : data_->frames[frame])
        if (entry.userData) texts.push_back(entry.userData->text);
    return texts;
}
