#pragma once

#include "framework/ui/GXListView.h"
#include "home/missions/MissionInfo.h"

#include <functional>

/// The missions of one tab. When all of them are done, it says so.
class MissionIndexLayer : public engine::Layer, private GXListViewEventListener {
public:
    using Chosen = std::function<void(const MissionInfo& mission)>;

    explicit MissionIndexLayer(Chosen chosen) : chosen_(std::move(chosen)) {}

    /// The missions must live as long as they are shown. The list keeps its distance from the top.
    void showMissionIndex(const MissionIndexInfo& missions, int tab);

private:
    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;

    const Chosen chosen_;
    const MissionIndexInfo* missions_ = nullptr;
    GXListView* list_ = nullptr; // child; null without any row
};
