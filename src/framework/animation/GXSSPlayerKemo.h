#pragma once

#include "framework/animation/GXSSPlayer.h"
#include "framework/animation/GXSSTextureChangeDataKemo.h"

/// The animation player of all screens:
///
///     auto coin = GXSSPlayerKemo::create("coin_get.ssd", 1);
///     coin->setPosition(160, 240);
///     coin->setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
///     addChild(coin);
///
/// It can wait before it starts, follow other nodes, show other pictures than the animation's own, and it
/// carries out the commands that the animation brings along.
///
/// Whoever waits for its end is called in every case: when the file is missing, on the next frame. A player
/// that was never given a file stays silent.
class GXSSPlayerKemo : public GXSSPlayer {
public:
    static engine::Ref<GXSSPlayerKemo> create() { return engine::make<GXSSPlayerKemo>(); }
    /// Plays `loop` times, endlessly with 0 or less. Never null: without its file it shows nothing.
    static engine::Ref<GXSSPlayerKemo> create(const std::string& path, int loop,
                                              const GXSSTextureChangeDataKemo* change = nullptr);

    bool setAnimation(const std::string& path, int loop, const GXSSTextureChangeDataKemo* change = nullptr);

    /// Removes the player: for `setCallbackForEndOfAnimation`.
    static void autoReleaseCallBack(engine::Node* player);
    /// Stands still, and hidden unless `keepVisible`, for that long. Set again, the new delay counts.
    void setDelayPlay(float seconds, bool keepVisible = false);
    /// In frames of the animation.
    void setDelayPlayByFrame(int frames);
    /// Shortens a delay, at most to the next update.
    void decDelayTime(float seconds);

    int getFps() const { return getFramesPerSecond(); }
    /// Seconds of one loop at the present speed; 0 without an animation.
    float getTotalTime() const;
    /// An endless animation always runs, a missing one never.
    bool isRun() const { return hasAnimation() && !isEndOfAnimation(); }
    bool isInfinityLoop() const { return getLoop() == 0; }
    /// Shows the frame again and carries out its commands again.
    void reloadFlame() { setFrame(getFrameNo(), true); }

    /// The player goes where the node goes. Null ends it.
    void mSetPosTraceNode(engine::Node* node);
    /// With both set, the player's scale is the product of theirs.
    void mSetScaleTraceLayerNode(engine::Node* node);
    void mSetScaleTraceSpriteNode(engine::Node* node);
    /// Ends whichever of the two goes by that node.
    void stopTracing(const engine::Node& node);
    /// Kept for those who turn the player themselves.
    void setTraceAngle(int type) { traceAngle_ = type; }
    int getTraceAngle() const { return traceAngle_; }
    bool isTraceAngle() const { return traceAngle_ != 0; }

    void update(float seconds) override;

    // Pictures loaded ahead -------------------------------------------------------------------------------
    //
    // A loading screen lists what its animations need, loads it, and polls until it's there.

    static void addTextureCacheFromList(const std::vector<std::string>& names);
    static void addTextureCacheListFromSSD(const std::string& path);
    static bool isExistTextureList(const std::string& name);
    static void createTextureCache(bool asynchronous);
    static bool isTextureCacheLoaded();
    static double getTextureCashLoadProgress();
    /// Takes listed pictures from the engine's cache. They stay listed.
    static void deleteTextureCacheFromList(const std::vector<std::string>& names);
    static void deleteTextureCacheListFromSSD(const std::string& path);
    /// Forgets the list and empties the caches of animations and textures.
    static void resetTextureCache();
    /// Takes pictures out of their archives ahead of time; the storage then finds them as files.
    static void addArchiveCache(const std::vector<std::string>& names);
    static void addArchiveCacheFromSSD(const std::string& path);
    /// Loads the pictures of one animation at once, also those that its commands will show.
    static void createTextureCache(const std::string& path,
                                   const GXSSTextureChangeDataKemo* change = nullptr);

protected:
    /// Carries out the animation's command, then tells the game.
    void callFuncUserData(GXSSUserData& data) override;

private:
    void follow();

    float delay_ = 0;
    bool failed_ = false; // the end is still to be told
    engine::Weak<engine::Node> positionNode_;
    engine::Weak<engine::Node> scaleLayer_;
    engine::Weak<engine::Node> scaleSprite_;
    int traceAngle_ = 0;
};
