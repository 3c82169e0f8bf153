#pragma once

#include "game/core/json/JSON.h"
#include "game/core/screen/GXScene.h"

class GXSSTextureChangeDataKemo;
struct GXSSUserData;

/// The picture between a story scene and its quest: who sets out, or which boss waits. Its pictures are named
/// by the scenario's file "qst_bridge_%04d.json". Once it has played, a tap starts the quest.
class QuestBridgeScene : public gorvanBase::GXScene<QuestBridgeScene> {
public:
    enum kType { kStart = 1, kBoss = 2 };

    /// What the next bridge shows.
    static void setType(kType type, int scenarioId);
    /// Sends the next bridge to that screen instead of the quest; for the screen that previews bridges.
    static void returnOnceTo(std::string screen) { sReturnTo = std::move(screen); }

    void initScene() override;
    void update(float seconds) override;
    bool touchBegan(engine::Touch*) override { return true; }
    void touchEnded(engine::Touch*) override { mNextRequested = true; }

private:
    void addTapToStart();
    void setBridge(std::initializer_list<const char*> animations);
    void playSSD(const std::string& file, int z, int tag);
    GXSSTextureChangeDataKemo textureChange(const std::string& file) const;
    void callUserData(engine::Node* player, GXSSUserData* data);
    bool isPlaying() const;
    void nextScene();

    static inline kType sBridgeType = kStart;
    static inline int sQuestID = 0;
    static inline std::string sReturnTo;

    std::optional<JSON::Parser> mBridgeJson;
    bool mNextRequested = false;
};
