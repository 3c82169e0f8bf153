#pragma once

#include "engine/sprite/sprite.h"
#include "engine/ui/menu.h"
#include "framework/ui/CXLineListView.h"
#include "game/core/records/MapInfo.h"

#include <functional>
#include <optional>

/// The row of stages at the foot of a side map, with arrows and shortcuts. It opens at the next one to play.
class AnimeStageStrip : public engine::Sprite, private gorvanApp::ui::CXListViewEventListener {
public:
    using Chosen = std::function<void(int stageId)>;

    /// The side map that the `StagePart` stands for; nothing while the server doesn't list it.
    static std::optional<MapInfo> findMap(int part);

    static engine::Ref<AnimeStageStrip> create(int part, const MapInfo& map, Chosen chosen)
    {
        return engine::make<AnimeStageStrip>(part, map, std::move(chosen));
    }
    AnimeStageStrip(int part, MapInfo map, Chosen chosen)
        : part_(part), map_(std::move(map)), chosen_(std::move(chosen))
    {
    }

protected:
    bool init() override;

private:
    /// Only the first side map has chests, extra quests and early access.
    bool isFirstMap() const;

    void addList();
    engine::Ref<engine::Node> createCell(const MapInfo::StageInfo& stage) const;
    void addMarks(engine::Node* cell, const MapInfo::StageInfo& stage) const;
    void mCreateStageListIndex();
    void addArrows();
    void moveOn(int cells);
    void showFrom(size_t cell);
    size_t hiddenCells() const;

    void itemTouchBegan(gorvanApp::ui::CXListView* list, gorvanApp::ui::CXListViewEventArgs* args) override;
    void itemTouchSelected(gorvanApp::ui::CXListView* list,
                           gorvanApp::ui::CXListViewEventArgs* args) override;

    const int part_;
    const MapInfo map_;
    const Chosen chosen_;
    gorvanApp::ui::CXHorizontalListView* list_ = nullptr; // child
};
