#pragma once

#include "engine/action/action.h"
#include "framework/ui/GXListView.h"

#include <functional>
#include <vector>

/// The scrolling list of a part's stages, the last one at the top. It opens where it was left.
class StageRowList : public engine::Layer, private GXListViewEventListener {
public:
    using Chosen = std::function<void(int stageId)>;

    static engine::Ref<StageRowList> create(int part, Chosen chosen)
    {
        return engine::make<StageRowList>(part, std::move(chosen));
    }
    StageRowList(int part, Chosen chosen) : part_(part), chosen_(std::move(chosen)) {}

    /// For fades.
    void runOnRows(const engine::Ref<engine::Action>& action);

protected:
    bool init() override;

private:
    struct Row {
        engine::Ref<engine::Node> node;
        int stageId = 0; // 0 when it can't be entered
    };

    void createRows();
    void addList();

    void itemTouchBegan(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;
    void listViewDidScroll(GXListView* list, GXScrollView* view) override;

    const int part_;
    const Chosen chosen_;
    std::vector<Row> rows_;
};
