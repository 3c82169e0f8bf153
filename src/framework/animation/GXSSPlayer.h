#pragma once

#include "engine/base/callback.h"
#include "engine/sprite/sprite.h"
#include "framework/animation/GXSSData.h"
#include "framework/animation/GXSSImageList.h"

#include <optional>
#include <string_view>

/// Plays one baked animation. It draws nothing itself: its children are one sprite for each part, and every
/// frame says what they show and where.
///
/// Position, scale, opacity and colour of the player act on the whole animation. It advances while it's on
/// the stage. The game's screens use GXSSPlayerKemo.
class GXSSPlayer : public engine::Sprite {
public:
    static engine::Ref<GXSSPlayer> create() { return engine::make<GXSSPlayer>(); }
    static engine::Ref<GXSSPlayer> create(std::shared_ptr<const GXSSData> data,
                                          engine::Ref<GXSSImageList> images);
    /// Without an animation when the file is missing.
    static engine::Ref<GXSSPlayer> create(const std::string& path);

    /// Shows the first frame and plays from there, endlessly unless `setLoop` says otherwise.
    void setAnimation(std::shared_ptr<const GXSSData> data, engine::Ref<GXSSImageList> images);
    /// False, and no change, when the file is missing or broken.
    bool setAnimation(const std::string& path);
    bool hasAnimation() const { return data_ != nullptr; }
    void clearAnimation();

    /// Called with the player and `data` when the last loop has ended; the last frame stays. A new animation
    /// may be started there.
    void setCallbackForEndOfAnimation(engine::Callback callback, void* data = nullptr);
    /// Called with the player and the GXSSUserData of every frame that the player passes or reaches.
    void setCallbackForUserdata(engine::Callback callback) { userDataCallback_ = std::move(callback); }

    void play() { playing_ = true; }
    void pause() { playing_ = false; }
    void stop(); ///< pauses at the first frame
    int head();
    int tail();
    int next();
    int prev();

    int getFrameNo() const;
    /// Shown at the next update.
    void setFrameNo(int frame) { framePosition_ = frame; }
    int getFramesPerSecond() const { return data_ ? data_->framesPerSecond : 0; }
    int getTotalFrame() const { return data_ ? static_cast<int>(data_->frames.size()) : 0; }
    /// The speed: 1 is normal, 0 stands still, below 0 runs backwards.
    float getStep() const { return step_; }
    void setStep(float step) { step_ = step; }
    /// How often it plays; 0 is endless. Negative numbers change nothing.
    int getLoop() const { return loop_; }
    void setLoop(int loop);
    int getLoopCount() const { return loopCount_; }
    void clearLoopCount() { loopCount_ = 0; }
    bool isEndOfAnimation() const { return loop_ != 0 && loopCount_ >= loop_; }

    /// Shows a frame at once; with `fire` its user data is delivered. False when a command in it has changed
    /// the animation.
    bool setFrame(int frame, bool fire);
    void setReverseX(bool reverse);
    void setReverseY(bool reverse);
    bool getReverseX() const { return reverseX_; }
    bool getReverseY() const { return reverseY_; }

    void setChildVisibleAll(bool visible);
    void setOpacity(int opacity) override;
    void setColour(engine::Colour colour) override;
    void setColor(int r, int g, int b) { setColour({r, g, b}); }
    void clearColor() { setColour(engine::kWhite); }
    /// Fades up to an opacity; does nothing when it's above that already. `runFadeOut` is the opposite.
    void runFadeIn(float seconds, int opacity);
    void runFadeOut(float seconds, int opacity);

    /// Where a part was last seen, in the player's own space.
    std::optional<engine::Point> getPartState(std::string_view partName) const;
    /// The user-data texts of a frame.
    std::vector<std::string> getUserData(int frame) const;
    std::vector<std::string> getUserData() const { return getUserData(getFrameNo()); }

    void update(float seconds) override;

protected:
    void draw(engine::Renderer& renderer) override {}
    std::optional<engine::Rect> drawnBox() const override { return engine::Rect(); }

    virtual void callFuncUserData(GXSSUserData& data) { userDataCallback_(this, &data); }
    /// Stops the updates, then calls back, so that an animation started there goes on.
    void finish();

private:
    struct Part {
        // Draws the entry of the same place in the frame, not the same part.
        engine::Ref<engine::Sprite> sprite;
        // The others belong to the part of this index.
        engine::Ref<engine::Texture> texture; // null until it's loaded
        engine::Point lastPosition;
    };

    void allocParts(size_t count);
    void showEntry(engine::Sprite& sprite, const GXSSEntry& entry);
    bool advance(float seconds);
    bool passFrames(int from, int to, int direction);
    bool passSkippedFrames(int before, int now);
    void refresh();

    std::shared_ptr<const GXSSData> data_;
    engine::Ref<GXSSImageList> images_;
    std::vector<Part> parts_;

    double framePosition_ = 0;
    int shownFrame_ = -1;
    float step_ = 0;
    int loop_ = 0;
    int loopCount_ = 0;
    bool playing_ = false;
    bool reverseX_ = false;
    bool reverseY_ = false;

    engine::Callback endCallback_;
    void* endData_ = nullptr;
    engine::Callback userDataCallback_;
};
