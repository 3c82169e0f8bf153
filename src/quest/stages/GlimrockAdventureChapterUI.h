#pragma once

#include "engine/scene/node.h"
#include "quest/map/StageMapInfo.h"

#include <memory>

class GXSSPlayerKemo;

/// How one part of the story draws its map: a foot, a row for each stage, and a header at the top. Chapters 1
/// and 2 look much alike; the sections of chapter 3 have a look of their own.
class GlimrockAdventureChapterUIBase {
public:
    /// A stage and its place on the map.
    struct Row {
        GlimrockAdventureDispInfo stage;
        int index = 0;              ///< from the foot; the plates of even rows stand on the right
        bool followsClosed = false; ///< the stage before it is closed too
    };

    /// Of what lies on a row, or on the header or the foot.
    enum Tag { kOpenPlateTag = 301, kMapPieceTag = 302, kClosedPlateTag = 305, kClearEffectTag = 310 };
    /// Of a header that shows the chapter's rewards when it is tapped.
    static constexpr int kCompletedHeaderTag = 200;
    /// Of the map in its rows.
    static constexpr float kMiddle = 140;

    /// Null when there is no such part, or when its files are missing.
    static std::unique_ptr<GlimrockAdventureChapterUIBase> create(int partIndex);
    virtual ~GlimrockAdventureChapterUIBase() = default;

    /// These three also give the node its size. A stage that is about to open is drawn `asClosed`.
    virtual void setupItem(const Row& row, engine::Node* node, bool asClosed) const = 0;
    virtual void setupHeader(engine::Node* header, bool isCompleted) const = 0;
    virtual void setupFooter(engine::Node* foot) const = 0;

    // A stage opens.
    virtual int getShowNextStageEffectZOrder(const engine::Node* row) const { return 901; }
    virtual float getShowNextStageEffectPositionY() const { return 0.5f; }
    virtual float getShowNextStageEffectFlashPositionY() const { return 1; }
    /// The steps that lead to the row, to lie on the row below; null for none.
    virtual engine::Ref<engine::Node> createNextStageEffect(int rowIndex) const { return nullptr; }

    /// What plays on the foot at the first visit; null for nothing.
    virtual GXSSPlayerKemo* setupChapterStartEffect(engine::Node* foot) const { return nullptr; }

    // The part is cleared.
    /// Draws on the emptied header. Gives the animation to wait for, which may lack its file.
    virtual GXSSPlayerKemo* showChapterClearEffect(engine::Node* header) const = 0;
    /// The frame at which the rewards are shown.
    virtual int getChapterClearEffectPauseFrame() const = 0;
    /// Whether it fades from there on; else it stands still.
    virtual bool fadesChapterClearEffect() const { return true; }
};
