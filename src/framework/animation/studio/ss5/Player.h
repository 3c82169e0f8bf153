#pragma once

#include "engine/base/callback.h"
#include "framework/animation/studio/SSPlayhead.h"
#include "framework/animation/studio/SSSprite.h"
#include "framework/animation/studio/ss5/Pose.h"
#include "framework/animation/studio/ss5/ResourceManager.h"

#include <optional>
#include <string>
#include <string_view>

namespace gorvanThirdParty::SpriteStudio::ss5 {

class Player;

class PlayerDelegate {
public:
    virtual ~PlayerDelegate() = default;
    virtual void onUserData(Player& player, const SSUserData& userData, int frame) = 0;
};

/// Plays the animations of a project: their parts turn in three dimensions, move their picture within them,
/// and can play other animations. Its children are one sprite for each part.
///
/// Position, scale, opacity and colour of the player act on the whole.
class Player : public engine::Sprite {
public:
    /// The manager must outlive the player.
    static engine::Ref<Player> create(ResourceManager& manager = ResourceManager::getInstance())
    {
        return engine::make<Player>(manager);
    }
    explicit Player(ResourceManager& manager);
    ~Player() override;

    /// Chooses the project, by its key. False, and a line in the log, when there's none.
    bool setData(const std::string& dataKey);
    /// "pack/animation", or the animation's name alone; a loop of 0 is endless. False, and a line in the log,
    /// when there's none.
    bool play(const std::string& animeKey, int loop = 0, int startFrame = 0);
    bool play(const std::string& pack, const std::string& anime, int loop = 0, int startFrame = 0);
    void pause() { isPlaying_ = false; }
    void resume() { isPlaying_ = true; }
    bool isPlaying() const { return isPlaying_; }
    void stop(); ///< pauses at the first frame
    void head() { setFrameNo(0); }
    void tail() { setFrameNo(getMaxFrame() - 1); }
    void next() { setFrameNo(getFrameNo() + 1); }
    void prev() { setFrameNo(getFrameNo() - 1); }
    int getFrameNo() const { return playhead_.frame(); }
    void setFrameNo(int frame);
    int getMaxFrame() const { return playhead_.frames(); }
    std::string getPlayPackName() const { return anime_ ? anime_.pack->name : ""; }
    std::string getPlayAnimeName() const { return anime_ ? anime_.animation->name : ""; }
    /// -1 when there's no such label.
    int getLabelToFrame(std::string_view label) const;

    /// See SSPlayhead.
    void setStep(float step) { playhead_.setStep(step); }
    void setLoop(int loop) { playhead_.setLoop(loop); }
    int getLoopCount() const { return playhead_.loopCount(); }

    /// Not owned; null for none.
    void setDelegate(PlayerDelegate* delegate) { delegate_ = delegate; }
    /// Called with the player after the last loop.
    void setPlayEndCallback(engine::Callback callback) { endCallback_ = std::move(callback); }

    /// -1 when there's no such part.
    int indexOfPart(std::string_view name) const;
    std::string getPartName(int index) const;
    struct PartState {
        const State& state;
        engine::Transform toPlayer;
    };
    /// Where a part stands in a frame.
    std::optional<PartState> getPartState(std::string_view name, int frame) const;
    /// Draws the part with another texture; null for its own.
    void changePartTexture(std::string_view name, const engine::Ref<engine::Texture>& texture);
    /// Lets an instance part play another animation of the project. Without `overwrites` only one that hasn't
    /// been changed yet. False when nothing changes.
    bool changeInstancePart(std::string_view name, const std::string& animeKey, bool overwrites);
    std::string getInstancePartAnimation(std::string_view name) const;

    /// Mirrors the whole animation.
    void setFlipX(bool flip);
    void setFlipY(bool flip);
    void setOpacity(int opacity) override;
    void setColour(engine::Colour colour) override;

    void update(float seconds) override;

protected:
    void draw(engine::Renderer&) override {}
    std::optional<engine::Rect> drawnBox() const override { return engine::Rect(); }

private:
    struct PartNode {
        engine::Ref<SSSprite> sprite;
        engine::Ref<engine::Texture> texture; // in place of the cell's
        engine::Ref<Player> instance;         // made when it's first seen
        std::string otherAnimation;
        double seconds = 0; // that an independent instance has played
    };

    bool start(const AnimeRef& anime, int loop, int startFrame);
    bool tellUserData();
    const Frame& frame(int number) const { return anime_.animation->frames[size_t(number)]; }
    PartNode* part(std::string_view name);
    std::vector<Pose> poses(const Frame& frame) const;
    void showFrame();
    void showCell(PartNode& node, const Part& part, const State& state, const Pose& pose);
    void showInstance(PartNode& node, const Part& part, const State& state, const Pose& pose);
    engine::Ref<Player> makeInstance(const std::string& animeKey);
    void passTime(float seconds);

    ResourceManager& manager_;
    std::shared_ptr<const ResourceSet> resources_;
    AnimeRef anime_; // keeps the project that it's from, whatever `setData` chooses
    std::vector<PartNode> parts_;
    SSPlayhead playhead_;
    bool isPlaying_ = false;
    PlayerDelegate* delegate_ = nullptr;
    engine::Callback endCallback_;
    bool flipsX_ = false;
    bool flipsY_ = false;
    Pose outerPose_;                    // of the part that this player is an instance in
    std::shared_ptr<int> playersAlive_; // the outermost one and all within it
};

} // namespace gorvanThirdParty::SpriteStudio::ss5
