#pragma once

#include "engine/base/callback.h"
#include "framework/animation/GXSSImageList.h"
#include "framework/animation/studio/SSImagePaths.h"
#include "framework/animation/studio/SSPlayhead.h"
#include "framework/animation/studio/SSSprite.h"
#include "framework/core/util/Listeners.h"

#include <optional>
#include <string>
#include <string_view>

namespace gorvanThirdParty::SpriteStudio {

class SSPlayer;

struct SSUserDataEventArgs {
    const SSUserData& userData;
    int frame;
    const std::string& partName;
    /// For a delegate that has moved the player to another frame: it goes on from there.
    bool hasMovedPlayer = false;
};

class SSPlayerDelegate {
public:
    virtual ~SSPlayerDelegate() = default;
    virtual void onUserData(SSPlayer& player, SSUserDataEventArgs& arguments) {}
    /// Not called when the player has an end callback.
    virtual void onPlayEnd(SSPlayer& player) {}
};

/// Plays an animation whose parts can follow each other, be bent at their corners and take on colours. Its
/// children are one sprite for each part.
///
/// Position, scale, opacity and colour of the player act on the whole.
class SSPlayer : public engine::Sprite {
public:
    static engine::Ref<SSPlayer> create() { return engine::make<SSPlayer>(); }
    /// Empty when the file is missing or broken.
    static engine::Ref<SSPlayer> create(const std::string& file, const std::string& directory = "",
                                        int loop = 0);
    static engine::Ref<SSPlayer> create(const std::string& file, const SSReplacements& replacements,
                                        const std::string& directory = "", int loop = 0);

    /// Shows the first frame and plays from there; a loop of 0 is endless. Null takes the old animation away.
    void setAnimation(SSDataHandle data, const SSReplacements& replacements = {},
                      const std::string& directory = "", int loop = 0);
    const SSDataHandle& data() const { return data_; }

    void play() { isPlaying_ = true; }
    void pause() { isPlaying_ = false; }
    bool isPlaying() const { return isPlaying_; }
    void stop(); ///< pauses at the first frame
    void head() { setFrameNo(0); }
    void tail() { setFrameNo(getTotalFrame() - 1); }
    void next() { setFrameNo(getFrameNo() + 1); }
    void prev() { setFrameNo(getFrameNo() - 1); }
    int getFrameNo() const { return playhead_.frame(); }
    void setFrameNo(int frame);
    int getTotalFrame() const { return playhead_.frames(); }

    /// See SSPlayhead.
    void setStep(float step) { playhead_.setStep(step); }
    void setLoop(int loop) { playhead_.setLoop(loop); }
    int getLoopCount() const { return playhead_.loopCount(); }
    void clearLoopCount() { playhead_.clearLoopCount(); }

    /// Mirrors the whole animation.
    void setFlipX(bool flip);
    void setFlipY(bool flip);
    void setOpacity(int opacity) override;
    void setColour(engine::Colour colour) override;
    void setChildVisibleAll(bool visible);

    /// Delegates aren't owned.
    void addDelegate(SSPlayerDelegate* delegate) { delegates_.add(delegate); }
    void removeDelegate(SSPlayerDelegate* delegate) { delegates_.remove(delegate); }
    /// Called with the player after the last loop.
    void setPlayEndCallback(engine::Callback callback) { endCallback_ = std::move(callback); }

    /// Where a part stands in the shown frame.
    struct PartState {
        engine::Transform toPlayer;
        engine::Point position() const { return {toPlayer.tx, toPlayer.ty}; }
        SSSprite* sprite = nullptr;
    };
    std::optional<PartState> getPartState(std::string_view name) const;
    const std::vector<SSUserData>& getFrameUserData(int frame) const;

    void update(float seconds) override;

protected:
    void draw(engine::Renderer&) override {}
    std::optional<engine::Rect> drawnBox() const override { return engine::Rect(); }

private:
    struct Part {
        engine::Ref<SSSprite> sprite;
        engine::Transform toPlayer;
    };
    bool tellUserData();
    void showFrame();
    void placeParts(const SSFrame& frame);
    void showPart(const SSPartEntry& entry);

    SSDataHandle data_;
    engine::Ref<GXSSImageList> images_;
    std::vector<Part> parts_;
    SSPlayhead playhead_;
    bool isPlaying_ = false;
    bool flipsX_ = false;
    bool flipsY_ = false;
    gorvanBase::util::Listeners<SSPlayerDelegate> delegates_;
    engine::Callback endCallback_;
};

} // namespace gorvanThirdParty::SpriteStudio
